#pragma once

#include "KovenarAlan/Taslak/Gonderim.h"
#include "KovenarAlan/YerelApi/IstekBaglami.h"

namespace kovenar::hizmet {

// What an answer proves about a filing. Whatever proves nothing is uncertain.
struct GonderimHukmu
{
    using Sonuc = YerelGonderimKaydi::Sonuc;

    Sonuc sonuc = Sonuc::belirsiz;
    QString mesaj = {};
    QStringList isEmriNolari = {};
    // The beginning of the portal's own answer.
    std::optional<QString> hamOzet = {};
    // There exactly when the court certainly has nothing.
    std::optional<GonderimHatasi> hata = {};

    static GonderimHukmu yanittan(const YerelYanit& yanit);
    static GonderimHukmu hatadan(const std::exception& hata);
    static GonderimHukmu gitmedi(const GonderimHatasi& hata);

    std::optional<QString> isEmriNo() const;
};

} // namespace kovenar::hizmet
