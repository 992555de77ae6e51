#pragma once

#include "KovenarAlan/Taslak/Gonderim.h"

namespace kovenar::hizmet {

// What became of a filing, with what the lawyer is told of it.
struct GonderimHukmu
{
    YazmaHukmu sonuc = YazmaHukmu::belirsiz;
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
