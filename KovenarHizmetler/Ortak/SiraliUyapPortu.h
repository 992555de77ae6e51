#pragma once

#include "KovenarAlan/Portlar.h"
#include "KovenarHizmetler/Ortak/OrtakUyapSirasi.h"

namespace kovenar::hizmet {

// Sends what reaches the portal through the station's queue, while this computer is a station. A client's
// call may have waited there while somebody else connected.
class SiraliUyapPortu final : public UyapIstemciPortu
{
public:
    using KartaBagla = std::function<Gorev<KartPini>(KartPini)>;

    SiraliUyapPortu(
        UyapIstemciPortu& ic, OrtakUyapSirasi& sira, std::function<bool()> etkin,
        std::function<bool()> oturumBaskasinin = [] { return false; }, KartaBagla kartaBagla = {})
        : ic_(ic)
        , sira_(sira)
        , etkin_(std::move(etkin))
        , oturumBaskasinin_(std::move(oturumBaskasinin))
        , kartaBagla_(std::move(kartaBagla))
    {}

    Gorev<YerelYanit> isle(UyapIslemi islem, JSONDegeri govde, IstekBaglami baglam) override;
    Gorev<SaglikAlanlari> saglikAlanlari(bool yoklama) override { return ic_.saglikAlanlari(yoklama); }
    Akis<BilesenOlayi> durumAkisi() override { return ic_.durumAkisi(); }
    Gorev<void> oturumuKapat() override
    {
        sira_.bekleyenleriGeriCevir();
        return ic_.oturumuKapat();
    }

private:
    Gorev<YerelYanit> sirasiGelince(UyapIslemi islem, JSONDegeri govde, IstekBaglami baglam);

    UyapIstemciPortu& ic_;
    OrtakUyapSirasi& sira_;
    const std::function<bool()> etkin_;
    const std::function<bool()> oturumBaskasinin_;
    const KartaBagla kartaBagla_;
};

} // namespace kovenar::hizmet
