#pragma once

#include "KovenarAlan/Portlar.h"
#include "KovenarHizmetler/Ortak/OrtakUyapSirasi.h"

namespace kovenar::hizmet {

// Sends what reaches the portal through the station's queue, while this computer is a station.
class SiraliUyapPortu final : public UyapIstemciPortu
{
public:
    SiraliUyapPortu(UyapIstemciPortu& ic, OrtakUyapSirasi& sira, std::function<bool()> etkin)
        : ic_(ic)
        , sira_(sira)
        , etkin_(std::move(etkin))
    {}

    Gorev<YerelYanit> isle(UyapIslemi islem, JSONDegeri govde, IstekBaglami baglam) override;
    Gorev<SaglikAlanlari> saglikAlanlari(bool yoklama) override { return ic_.saglikAlanlari(yoklama); }
    Akis<BilesenOlayi> durumAkisi() override { return ic_.durumAkisi(); }
    Gorev<void> oturumuKapat() override { return ic_.oturumuKapat(); }

private:
    UyapIstemciPortu& ic_;
    OrtakUyapSirasi& sira_;
    const std::function<bool()> etkin_;
};

} // namespace kovenar::hizmet
