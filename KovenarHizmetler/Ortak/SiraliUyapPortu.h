#pragma once

#include "KovenarAlan/Portal/PortalOturumBilgisi.h"
#include "KovenarAlan/Portlar.h"
#include "KovenarHizmetler/Ortak/OrtakUyapSirasi.h"

namespace kovenar::hizmet {

// Sends what reaches the portal through the station's queue, while this computer is a station. A client's
// call may have waited while the station was closed, or became somebody else's.
class SiraliUyapPortu final : public UyapIstemciPortu
{
public:
    // With the one way to the card that will do, and whose signature is wanted.
    using KartaBagla = std::function<Gorev<KartPini>(KartPini, std::optional<KartYolu>, Sahip)>;

    // `sahip`: whose station it is; `oturum`: the portal session here.
    SiraliUyapPortu(UyapIstemciPortu& ic, OrtakUyapSirasi& sira, std::function<bool()> etkin,
                    std::function<Sahip()> sahip, std::function<PortalOturumBilgisi()> oturum,
                    KartaBagla kartaBagla)
        : ic_(ic)
        , sira_(sira)
        , etkin_(std::move(etkin))
        , sahip_(std::move(sahip))
        , oturum_(std::move(oturum))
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
    // `sahip`: whose station the call came to.
    Gorev<YerelYanit> sirasiGelince(UyapIslemi islem, JSONDegeri govde, IstekBaglami baglam, Sahip sahip);

    UyapIstemciPortu& ic_;
    OrtakUyapSirasi& sira_;
    const std::function<bool()> etkin_;
    const std::function<Sahip()> sahip_;
    const std::function<PortalOturumBilgisi()> oturum_;
    const KartaBagla kartaBagla_;
};

} // namespace kovenar::hizmet
