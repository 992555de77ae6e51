#pragma once

#include "KovenarImza/Istasyon/IstasyonOrtami.h"
#include "KovenarImza/Istasyon/OrtakImzaSirasi.h"

namespace kovenar::imza {

// What a paired computer learns of the station: its portal session, its card, its queue.
class UzakDurumYaniti
{
public:
    UzakDurumYaniti(const IstasyonOrtami& ortam, const OrtakImzaSirasi& sira)
        : ortam_(ortam)
        , sira_(sira)
    {}
    Gorev<JsonDeger> al();

private:
    Gorev<JsonDeger> uyap() const;
    Gorev<JsonDeger> kart();
    Gorev<std::optional<QString>> kartSahibiAdi();

    const IstasyonOrtami& ortam_;
    const OrtakImzaSirasi& sira_;
    std::optional<QString> kartSahibi_;
    std::optional<qint64> kartSahibiZamani_;
};

} // namespace kovenar::imza
