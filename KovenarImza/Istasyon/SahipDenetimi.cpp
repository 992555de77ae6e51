#include "KovenarImza/Istasyon/SahipDenetimi.h"

#include "KovenarImza/Kanal/OrtakHatalari.h"
#include "KovenarTemel/Gorev/GorevAraclari.h"

namespace kovenar::imza::SahipDenetimi {

namespace {

// A station that was opened before its holder was kept learns of her when card and portal session are one
// person's: a guest's card alone would shut the owner out.
Gorev<Sahip> istasyonunSahibi(const IstasyonOrtami& ortam)
{
    const auto istasyon = ortam.acikIstasyon().value_or(OrtakIstasyonAyari());
    if (istasyon.kartTc)
        co_return istasyon.kartTc;
    const Sahip karttaki = co_await ortam.b.kartTc();
    if (!karttaki || ortam.b.uyapOturumu().sahip != karttaki)
        co_return std::nullopt;
    ortam.kaynak.degistir([&](OrtakAyar& ayar) {
        if (ayar.istasyon && ayar.istasyon->id == istasyon.id && !ayar.istasyon->kartTc)
            ayar.istasyon->kartTc = karttaki;
    });
    ortam.kaynak.arkaPlandaKaydet();
    co_return karttaki;
}

Gorev<std::optional<KovenarHatasi>> sahipEngeli(const IstasyonOrtami& ortam, UcSinifi sinif)
{
    if (sinif == UcSinifi::cihaz)
        co_return std::nullopt;
    if (sinif == UcSinifi::imza)
        co_return co_await kartBaskasinin(ortam) ? std::optional(OrtakHatalari::baskaKisi()) : std::nullopt;
    const auto onun = co_await portalSahibinin(ortam, sinif);
    if (!onun)
        co_return OrtakHatalari::oturumYok();
    co_return *onun ? std::nullopt : std::optional(OrtakHatalari::baskaKisi());
}

} // namespace

Gorev<Sahip> acilista(const IstasyonOrtami& ortam, Sahip onceki)
{
    const Sahip karttaki = co_await ortam.b.kartTc();
    const Sahip portaldaki = ortam.b.uyapOturumu().sahip;
    if (baskasiMi(onceki, karttaki) && (ortam.acikIstasyon() || baskasiMi(portaldaki, karttaki)))
        throw OrtakHatalari::baskaKisi();
    if (!onceki && !karttaki)
        throw OrtakHatalari::kartYok();
    co_return karttaki ? karttaki : onceki;
}

Gorev<bool> kartBaskasinin(const IstasyonOrtami& ortam)
{
    const Sahip sahip = co_await istasyonunSahibi(ortam);
    co_return baskasiMi(sahip, co_await ortam.b.kartTc());
}

Gorev<std::optional<bool>> portalSahibinin(const IstasyonOrtami& ortam, UcSinifi sinif)
{
    const Sahip sahip = co_await istasyonunSahibi(ortam);
    const PortalOturumBilgisi oturum = ortam.b.uyapOturumu();
    if (sahip && oturum.durum != BaglantiDurumu::bagli && sinif == UcSinifi::sorgu)
        co_return co_await ortam.b.arsivOnunMu(*sahip);
    if (!sahip || !oturum.sahip)
        co_return std::nullopt;
    co_return sahip == oturum.sahip;
}

Gorev<std::optional<KovenarHatasi>> engel(const IstasyonOrtami& ortam, UcSinifi sinif)
{
    const auto hata = co_await iptalsiz(sahipEngeli(ortam, sinif));
    // The card may have been busy for long.
    if ((co_await iptalBayragi()).kurulu())
        co_return OrtakHatalari::siradanCikarildi();
    co_return hata;
}

} // namespace kovenar::imza::SahipDenetimi
