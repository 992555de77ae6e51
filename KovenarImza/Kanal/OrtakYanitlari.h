#pragma once

#include "KovenarAlan/KovenarHatasi.h"
#include "KovenarAlan/YerelApi/IstekBaglami.h"
#include "KovenarImza/JsonDeger.h"

namespace kovenar::imza {

// {"ok": false, "error", "code"}. Of the details only "belirsiz" and "gonderilmedi" travel: they decide
// whether the call may be made again.
JsonDeger::Nesne ortakHataUyeleri(const KovenarHatasi& hata);
// The answer to a call that has not begun: it may be made again.
YerelYanit baslamadiYaniti(const KovenarHatasi& neden);

// The answer to a call inside the sealed channel.
struct OrtakIcYanit
{
    int kod = 200;
    std::optional<QByteArray> json;

    static OrtakIcYanit tamam(const JsonDeger& govde) { return {200, govde.veri()}; }
    static OrtakIcYanit yerelden(const YerelYanit& yanit);
    static OrtakIcYanit hata(const KovenarHatasi& hata);
    JsonDeger jsonDegeri() const;
    bool operator==(const OrtakIcYanit&) const = default;
};

// The station's answer to another computer.
struct OrtakAgYaniti
{
    int durum = 200;
    JsonDeger govde;

    static OrtakAgYaniti hata(const KovenarHatasi& hata) { return {hata.httpDurum, ortakHataUyeleri(hata)}; }
    bool operator==(const OrtakAgYaniti&) const = default;
};

} // namespace kovenar::imza
