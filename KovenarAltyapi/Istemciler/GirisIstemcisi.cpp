#include "KovenarAltyapi/Istemciler/GirisIstemcisi.h"

#include "KovenarAltyapi/Istemciler/PanelHatasi.h"

namespace kovenar::altyapi {

namespace {

JSONDegeri oturumYanitiDenetle(JSONDegeri yanit)
{
    if (yanit[u"belirtec"].metinDegeri().value_or(QString()).isEmpty() || !yanit[u"cihazId"].esnekMetin())
        throw sunucuYanitiOkunamadi(u"HESAP_YANIT"_s);
    return yanit;
}

GirisSonucu girisSonucuCoz(JSONDegeri yanit, const QString& yedekEposta)
{
    if (yanit[u"dogrulamaGerekli"].jsDogru())
        return DogrulamaGerekli{yanit[u"eposta"].metinDegeri().value_or(yedekEposta)};
    return GirisTamam{oturumYanitiDenetle(std::move(yanit))};
}

std::optional<JSONDegeri> doluysa(const std::optional<QString>& metin)
{
    return metin && !metin->isEmpty() ? std::optional<JSONDegeri>(*metin) : std::nullopt;
}

std::optional<JSONDegeri> dogruysa(bool deger)
{
    return deger ? std::optional<JSONDegeri>(true) : std::nullopt;
}

} // namespace

GirisIstemcisi::GirisIstemcisi(const AgIstemcisi& ag, UygulamaKimligi kimlik, QString cihazAd)
    : ag_(ag)
    , kimlik_(std::move(kimlik))
    , cihazAd_(std::move(cihazAd))
{}

JSONDegeri
GirisIstemcisi::cihazla(std::initializer_list<std::pair<QString, std::optional<JSONDegeri>>> uyeler) const
{
    const JSONDegeri cihaz = JSONDegeri::Nesne{
        {u"cihazAd"_s, cihazAd_}, {u"platform"_s, kimlik_.platform}, {u"surum"_s, kimlik_.surum}};
    return cihaz.birlestir(JSONDegeri::Nesne::olanlar(uyeler));
}

Gorev<AgYaniti> GirisIstemcisi::gonder(QString yol, JSONDegeri govde) const
{
    AgYaniti yanit = co_await ag_.istek(u"POST"_s, yol, govde);
    if (!yanit.basarili() || yanit.hataBildirir())
        throw hataEslestir(yanit.hataDurumu(), yanit.govde.value_or(JSONDegeri()));
    co_return yanit;
}

Gorev<void> GirisIstemcisi::yap(QString yol, JSONDegeri govde) const
{
    if (!(co_await gonder(yol, govde)).yapildi())
        throw sunucuYanitiOkunamadi(u"HESAP_YANIT"_s);
}

Gorev<JSONDegeri> GirisIstemcisi::al(QString yol, JSONDegeri govde) const
{
    const auto icerik = (co_await gonder(yol, govde)).icerik();
    if (!icerik)
        throw sunucuYanitiOkunamadi(u"HESAP_YANIT"_s);
    co_return *icerik;
}

Gorev<GirisSonucu> GirisIstemcisi::epostaIleGiris(QString eposta, QString sifre) const
{
    const JSONDegeri govde = cihazla({{u"eposta"_s, eposta}, {u"sifre"_s, sifre}});
    try {
        co_return girisSonucuCoz(co_await yalnizSor(al(u"/uygulama/giris/eposta"_s, govde)), eposta);
    } catch (const KovenarHatasi& hata) {
        if (hata.kod != "EPOSTA_DOGRULANMADI"_L1)
            throw;
        co_return DogrulamaGerekli{hata.ayrinti.value(u"eposta"_s, eposta)};
    }
}

Gorev<GirisSonucu> GirisIstemcisi::sosyalGiris(SosyalGirdi girdi) const
{
    const bool apple = girdi.saglayici == SosyalGirdi::Saglayici::apple;
    const auto tur = girdi.hesapTuru ? std::optional<JSONDegeri>(hamDeger(*girdi.hesapTuru)) : std::nullopt;
    const JSONDegeri govde =
        cihazla({{apple ? u"identityToken"_s : u"idToken"_s, girdi.jeton},
                 {u"nonce"_s, girdi.nonce},
                 {u"ad"_s, doluysa(girdi.ad)},
                 {u"authorizationCode"_s, apple ? doluysa(girdi.yetkiKodu) : std::nullopt},
                 {u"onay"_s, dogruysa(girdi.onay)},
                 {u"acikRiza"_s, dogruysa(girdi.acikRiza)},
                 {u"hesapTuru"_s, tur}});
    co_return girisSonucuCoz(co_await yalnizSor(al(u"/uygulama/giris/"_s + hamDeger(girdi.saglayici), govde)),
                             {});
}

Gorev<GirisSonucu> GirisIstemcisi::kayit(KayitGirdisi girdi) const
{
    const JSONDegeri govde = cihazla({{u"ad"_s, doluysa(girdi.ad)},
                                      {u"eposta"_s, girdi.eposta},
                                      {u"sifre"_s, girdi.sifre},
                                      {u"hesapTuru"_s, hamDeger(girdi.hesapTuru)},
                                      {u"onay"_s, girdi.onay},
                                      {u"acikRiza"_s, girdi.acikRiza}});
    co_return girisSonucuCoz(co_await al(u"/uygulama/kayit"_s, govde), girdi.eposta);
}

Gorev<JSONDegeri> GirisIstemcisi::kayitDogrula(QString eposta, QString kod) const
{
    const JSONDegeri govde = cihazla({{u"eposta"_s, eposta}, {u"kod"_s, kod}});
    co_return oturumYanitiDenetle(co_await al(u"/uygulama/kayit/dogrula"_s, govde));
}

Gorev<void> GirisIstemcisi::koduYenidenGonder(QString eposta) const
{
    const JSONDegeri govde = JSONDegeri::Nesne{{u"eposta"_s, eposta}};
    co_await yap(u"/auth/kod-yenile"_s, govde);
}

Gorev<void> GirisIstemcisi::sifreSifirlamaIste(QString eposta) const
{
    const JSONDegeri govde = JSONDegeri::Nesne{{u"eposta"_s, eposta}};
    co_await yap(u"/auth/sifre-sifirla-iste"_s, govde);
}

} // namespace kovenar::altyapi
