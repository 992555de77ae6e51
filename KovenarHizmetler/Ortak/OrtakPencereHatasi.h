#pragma once

#include "KovenarAlan/KovenarHatasi.h"
#include "KovenarAlan/YerelApi/IstekBaglami.h"

namespace kovenar::hizmet {

// Why a client computer's portal window did not open; `oturum` tells of the sessions that are open.
class OrtakPencereHatasi : public KovenarHatasi
{
public:
    OrtakPencereHatasi(QString kodu, QString iletisi, int durumu, std::optional<JSONDegeri> oturumu = {})
        : KovenarHatasi(std::move(kodu), std::move(iletisi), durumu)
        , oturum(std::move(oturumu))
    {}

    YerelYanit yanit() const
    {
        return YerelYanit::hata(httpDurum, kod, ileti, JSONDegeri::Nesne::olanlar({{u"oturum"_s, oturum}}));
    }

    std::optional<JSONDegeri> oturum;
};

} // namespace kovenar::hizmet
