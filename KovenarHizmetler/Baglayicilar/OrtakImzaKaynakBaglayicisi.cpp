/*
 * Turns each typed call of the shared-signature port into one request to the signature port and
 * parses the JSON of its answer into a typed result. Plain reads go through `oku` as GET and
 * changes through `gonder` as POST; both end in `sor`, which puts the answer through `yanitiOku`
 * before anything is parsed. Two calls need more than a route and a body, so they build their own
 * context and go to `sor` directly. Nothing is kept here between calls.
 */
#include "KovenarHizmetler/Baglayicilar/OrtakImzaKaynakBaglayicisi.h"

#include "KovenarAlan/Json/JSONOkuma.h"
#include "KovenarHizmetler/Baglayicilar/KaynakYaniti.h"

namespace kovenar::hizmet {

using Nesne = JSONDegeri::Nesne;

Gorev<OrtakDurum> OrtakImzaKaynakBaglayicisi::durum()
{
    co_return OrtakDurum::coz(co_await oku(ImzaIslemi::ortakDurum));
}

// An absent `ad` reaches `olanlar` as an empty optional and not as an empty text, so the two stay
// distinct up to there.
Gorev<OrtakDurum> OrtakImzaKaynakBaglayicisi::istasyonAc(QString belirtec, QString api,
                                                         std::optional<QString> ad)
{
    co_return OrtakDurum::coz(
        co_await gonder(ImzaIslemi::ortakIstasyonAc,
                        Nesne::olanlar({{u"belirtec"_s, belirtec}, {u"api"_s, api}, {u"ad"_s, ad}})));
}

Gorev<OrtakDurum> OrtakImzaKaynakBaglayicisi::istasyonKapat(bool cihazlariSil)
{
    co_return OrtakDurum::coz(
        co_await gonder(ImzaIslemi::ortakIstasyonKapat, Nesne{{u"cihazlariSil"_s, cihazlariSil}}));
}

Gorev<OrtakEslesmeKodu> OrtakImzaKaynakBaglayicisi::eslesmeKoduUret()
{
    co_return OrtakEslesmeKodu::coz(co_await gonder(ImzaIslemi::ortakIstasyonEslesmeKodu));
}

// The answer's body is dropped, but it is still awaited and read, so that an error in it reaches
// the caller.
Gorev<void> OrtakImzaKaynakBaglayicisi::cihazKaldir(QString id)
{
    co_await gonder(ImzaIslemi::ortakIstasyonCihazKaldir, Nesne{{u"id"_s, id}});
}

Gorev<QList<OrtakKayit>> OrtakImzaKaynakBaglayicisi::kayitlar(int adet)
{
    // `oku` makes its own context and leaves no room for a query. With `adet` 20 the query holds
    // the text "20" and the body stays empty.
    auto baglam = kaynakBaglami(u"GET"_s, hamDeger(ImzaIslemi::ortakIstasyonKayit));
    baglam.sorgu.insert(u"adet"_s, QString::number(adet));
    const auto yanit = co_await sor(ImzaIslemi::ortakIstasyonKayit, {}, baglam);
    co_return nesneDizisi<OrtakKayit>(yanit[u"kayitlar"]);
}

Gorev<OrtakSira> OrtakImzaKaynakBaglayicisi::sira()
{
    co_return OrtakSira::coz(co_await oku(ImzaIslemi::ortakSira));
}

Gorev<void> OrtakImzaKaynakBaglayicisi::siradanCikar(QString id)
{
    co_await gonder(ImzaIslemi::ortakSiraIptal, Nesne{{u"id"_s, id}});
}

Gorev<OrtakDurum> OrtakImzaKaynakBaglayicisi::istasyonaBaglan(QString adres, QString kod, QString cihazAd)
{
    Nesne govde{{u"adres"_s, adres}, {u"kod"_s, kod}};
    // An empty device name leaves the key out of the body altogether.
    if (!cihazAd.isEmpty())
        govde.ayarla(u"cihazAd"_s, cihazAd);
    co_return OrtakDurum::coz(co_await gonder(ImzaIslemi::ortakIstemciEslestir, govde));
}

Gorev<OrtakDurum> OrtakImzaKaynakBaglayicisi::istasyondanAyril()
{
    co_return OrtakDurum::coz(co_await gonder(ImzaIslemi::ortakIstemciAyril));
}

Gorev<OrtakUyapAcYaniti> OrtakImzaKaynakBaglayicisi::uyapAc(std::optional<QString> belirtec)
{
    auto baglam = kaynakBaglami(u"POST"_s, hamDeger(ImzaIslemi::ortakUyapAc));
    // The token travels in the context and not in the body, which is why `gonder` does not serve
    // here.
    baglam.ortakBelirtec = belirtec;
    co_return OrtakUyapAcYaniti::coz(co_await sor(ImzaIslemi::ortakUyapAc, {}, baglam));
}

Gorev<OrtakUyapOturumlari> OrtakImzaKaynakBaglayicisi::uyapOturumlari()
{
    co_return OrtakUyapOturumlari::coz(co_await oku(ImzaIslemi::ortakUyapOturumlar));
}

Gorev<OrtakUyapOturumlari> OrtakImzaKaynakBaglayicisi::uyapKapat(QString pencereId)
{
    co_return OrtakUyapOturumlari::coz(
        co_await gonder(ImzaIslemi::ortakUyapKapat, Nesne{{u"pencereId"_s, pencereId}}));
}

Gorev<OrtakDurum> OrtakImzaKaynakBaglayicisi::bulutAyarla(std::optional<bool> acik,
                                                          std::optional<bool> uzakOnay)
{
    co_return OrtakDurum::coz(co_await gonder(
        ImzaIslemi::ortakIstasyonBulut, Nesne::olanlar({{u"acik"_s, acik}, {u"uzakOnay"_s, uzakOnay}})));
}

Gorev<JSONDegeri> OrtakImzaKaynakBaglayicisi::oku(ImzaIslemi islem)
{
    return sor(islem, {}, kaynakBaglami(u"GET"_s, hamDeger(islem)));
}

Gorev<JSONDegeri> OrtakImzaKaynakBaglayicisi::gonder(ImzaIslemi islem, Nesne govde)
{
    return sor(islem, std::move(govde), kaynakBaglami(u"POST"_s, hamDeger(islem)));
}

// `oku` and `gonder` are plain functions that return this task, so the arguments are taken by
// value: they must live on in the coroutine after those two have returned.
Gorev<JSONDegeri> OrtakImzaKaynakBaglayicisi::sor(ImzaIslemi islem, Nesne govde, IstekBaglami baglam)
{
    co_return yanitiOku(co_await port_.isle(islem, govde, baglam));
}

} // namespace kovenar::hizmet
