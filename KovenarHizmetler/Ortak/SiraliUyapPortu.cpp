#include "KovenarHizmetler/Ortak/SiraliUyapPortu.h"

#include "KovenarAlan/Portal/UyapSiniflama.h"
#include "KovenarImza/Kanal/OrtakHatalari.h"
#include "KovenarUyap/GovdedenPin.h"

namespace kovenar::hizmet {

Gorev<YerelYanit> SiraliUyapPortu::isle(UyapIslemi islem, JSONDegeri govde, IstekBaglami baglam)
{
    // A session can be ended while the portal owes an answer.
    if (islem == UyapIslemi::baglantiyiKes) {
        sira_.bekleyenleriGeriCevir();
        co_return co_await ic_.isle(islem, std::move(govde), std::move(baglam));
    }
    if (!(etkin_() || baglam.ortakIc) || !baglam.yol.startsWith(u"/uyap/") ||
        UyapSiniflama::sinifla(baglam.yol, govde) == UcSinifi::cihaz)
        co_return co_await ic_.isle(islem, std::move(govde), std::move(baglam));
    // Its card may be exchanged while the PIN waits here.
    const auto pin = baglam.pin ? std::nullopt : uyap::govdedenPin(govde);
    if (pin) {
        const bool giris = islem == UyapIslemi::eimzaIleGiris;
        const auto yol = giris ? std::optional(KartYolu::uygulama) : std::nullopt;
        const Sahip imzaci = giris ? std::nullopt : oturum_().sahip;
        baglam.pin = std::make_shared<const KartPini>(co_await kartaBagla_(*pin, yol, imzaci));
    }
    co_return co_await sira_.sirayla(baglam, [this, islem, govde, baglam, sahip = sahip_()] {
        return sirasiGelince(islem, govde, baglam, sahip);
    });
}

Gorev<YerelYanit> SiraliUyapPortu::sirasiGelince(UyapIslemi islem, JSONDegeri govde, IstekBaglami baglam,
                                                 Sahip sahip)
{
    const PortalOturumBilgisi oturum = oturum_();
    const bool baskasinin = sahip && oturum.durum == BaglantiDurumu::bagli && oturum.sahip != sahip;
    if (baglam.ortakIc && (!etkin_() || sahip != sahip_() || baskasinin))
        throw imza::OrtakHatalari::baskaKisi();
    return ic_.isle(islem, std::move(govde), std::move(baglam));
}

} // namespace kovenar::hizmet
