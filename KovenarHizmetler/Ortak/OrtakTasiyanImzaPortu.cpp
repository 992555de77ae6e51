#include "KovenarHizmetler/Ortak/OrtakTasiyanImzaPortu.h"

#include "KovenarAlan/Json/JSONOkuma.h"
#include "KovenarAlan/Ortak/OrtakImzaMetinleri.h"

namespace kovenar::hizmet {

using Nesne = JSONDegeri::Nesne;

namespace {

OrtakDurumAkisi::Gorunum istasyondakiKart(const std::optional<JSONDegeri>& uzak)
{
    const auto hazir = uzak ? std::optional(bayrak((*uzak)[u"esign"][u"ready"])) : std::nullopt;
    const auto [durum, ayrinti] = OrtakImzaMetinleri::istemciEimzaDurumu(hazir);
    return {durum, ayrinti};
}

} // namespace

OrtakTasiyanImzaPortu::OrtakTasiyanImzaPortu(ImzaPortu& ic, OrtakImzaModulu& ortak, SaatPortu& saat,
                                             GirisImzalayici girisImzala)
    : ic_(ic)
    , ortak_(ortak)
    , girisImzala_(std::move(girisImzala))
    , akis_(ortak.istemci(), saat, Bilesen::eimza, istasyondakiKart)
{}

Gorev<YerelYanit> OrtakTasiyanImzaPortu::isle(ImzaIslemi islem, JSONDegeri govde, IstekBaglami baglam)
{
    if (islem == ImzaIslemi::ortakIcUyapGirisImza && ortak_.icCagriIzinli(baglam))
        return istemciIcinImzala();
    if (hamDeger(islem).startsWith(u"/ortak"))
        return ortak_.calistir(islem, std::move(govde), std::move(baglam));
    if (ortak_.iletilirMi(baglam))
        return ortak_.istemci().ilet(std::move(govde), std::move(baglam));
    return ic_.isle(islem, std::move(govde), std::move(baglam));
}

Gorev<YerelYanit> OrtakTasiyanImzaPortu::istemciIcinImzala()
{
    try {
        const auto imza = co_await girisImzala_();
        co_return YerelYanit::tamam(
            Nesne{{u"ok"_s, true}, {u"imzaliVeri"_s, imza.imzaliVeri}, {u"txId"_s, imza.txId}});
    } catch (const IptalEdildi&) {
        throw;
    } catch (const KovenarHatasi& hata) {
        const bool koruma = hata.kod == u"PIN_KORUMA" || hata.ayrinti.value(u"pinKoruma"_s) == u"true";
        co_return YerelYanit::hata(200, hata.kod, hata.ileti,
                                   koruma ? Nesne{{u"pinKoruma"_s, true}} : Nesne());
    } catch (const std::exception&) {
        co_return YerelYanit::hata(200, u"SIGN_FAIL"_s, u"UYAP giriş imzası alınamadı."_s);
    }
}

Gorev<SaglikAlanlari> OrtakTasiyanImzaPortu::saglikAlanlari()
{
    if (const auto uzak = co_await ortak_.istemci().uzakDurum()) {
        const JSONDegeri kart = uzak->veri.value_or(JSONDegeri())[u"esign"];
        co_return SaglikAlanlari{
            {u"esign"_s, Nesne{{u"ready"_s, bayrak(kart[u"ready"])}, {u"driver"_s, kart[u"driver"]}}},
            {u"ortakImza"_s, ortak_.istemci().ortakOzeti(*uzak)}};
    }
    SaglikAlanlari alanlar = co_await ic_.saglikAlanlari();
    alanlar.ayarla(u"ortakImza"_s, Nesne{{u"mod"_s, ortak_.istasyonMu() ? u"istasyon"_s : u"kapali"_s}});
    co_return alanlar;
}

} // namespace kovenar::hizmet
