#include "KovenarAltyapi/Istemciler/HesapIstemcisi.h"

#include "KovenarAltyapi/Depo/CihazBelirteci.h"
#include "KovenarAltyapi/Depo/SirSilme.h"
#include "KovenarTemel/Kripto/Ozet.h"
#include "KovenarTemel/Kripto/Rastgele.h"
#include "KovenarTemel/Metin/Base64.h"

namespace kovenar::altyapi {

namespace {

KovenarHatasi sunucuHatasi(const AgYaniti& yanit)
{
    if (yanit.basarili() && !yanit.hataBildirir())
        return sunucuYanitiOkunamadi(u"HESAP_YANIT"_s);
    const QString genel = u"Kovenar sunucusu isteği tamamlayamadı (HTTP %1)."_s.arg(yanit.durum);
    if (const auto kod = yanit.hataKodu())
        return {*kod, yanit.hataIletisi().value_or(genel), yanit.hataDurumu()};
    const QString yok =
        u"Kovenar sunucusu bu işlemi henüz desteklemiyor (HTTP 404). Daha sonra yeniden deneyin."_s;
    return {yanit.kod(), yanit.durum == 404 ? yok : genel, yanit.hataDurumu()};
}

std::optional<BaglanmaSonucu::Tur> baglanmaTuru(const AgYaniti& yanit)
{
    using Tur = BaglanmaSonucu::Tur;
    const QString kod = yanit.hataKodu().value_or(QString());
    if (yanit.durum == 428)
        return Tur::bekliyor;
    if (yanit.durum == 403 && kod == "REDDEDILDI"_L1)
        return Tur::reddedildi;
    if (yanit.durum == 410)
        return kod == "KULLANILDI"_L1 ? Tur::kullanildi : Tur::sureDoldu;
    if (yanit.durum == 400 && kod == "DOGRULAYICI"_L1)
        return Tur::dogrulayiciHatali;
    return std::nullopt;
}

// It goes into headers.
void gecerliOlmali(const QString& belirtec)
{
    if (std::ranges::any_of(belirtec, [](QChar c) { return c.category() == QChar::Other_Control; }))
        throw KovenarHatasi(u"BELIRTEC_GECERSIZ"_s, u"Cihaz belirteci geçersiz karakter içeriyor."_s, 400);
}

} // namespace

HesapIstemcisi::HesapIstemcisi(const AgIstemcisi& ag, KasaPortu& kasa, UygulamaKimligi kimlik)
    : ag_(ag)
    , kasa_(kasa)
    , kimlik_(std::move(kimlik))
{}

std::optional<QString> HesapIstemcisi::belirtec() const
{
    return cihazBelirteci(kasa_);
}

BaglanmisCihaz HesapIstemcisi::belirteciYanittanKaydet(const std::optional<JSONDegeri>& yanit)
{
    const JSONDegeri govde = yanit.value_or(JSONDegeri());
    const auto belirtec = govde[u"belirtec"].metinDegeri();
    const auto cihazId = govde[u"cihazId"].esnekMetin();
    if (!belirtec || belirtec->isEmpty() || !cihazId)
        throw sunucuYanitiOkunamadi(u"HESAP_YANIT"_s);
    belirteciKaydet(*belirtec);
    return {*cihazId, *belirtec, govde[u"releAdresi"].metinDegeri(),
            HesapKullanicisi::coz(govde[u"kullanici"])};
}

void HesapIstemcisi::belirteciKaydet(const QString& belirtec)
{
    gecerliOlmali(belirtec);
    kasa_.metinYaz(belirtec, KasaHesabi::cihazBelirteci);
}

bool HesapIstemcisi::belirteciSil()
{
    return sirriSil(kasa_, KasaHesabi::cihazBelirteci);
}

Gorev<AgYaniti> HesapIstemcisi::yetkiliIstek(QString yontem, QString yol, std::optional<JSONDegeri> govde,
                                             std::optional<QString> aday)
{
    const QString kayitli = aday ? *aday : gerekliBelirtec(kasa_);
    AgYaniti yanit = co_await ag_.istek(yontem, yol, govde, kayitli);
    // A proxy's page does not remove this computer from the account.
    if (yanit.durum == 401 && (yanit.bos || yanit.govde)) {
        // This computer keeps the token that it has.
        if (aday)
            throw KovenarHatasi(u"BELIRTEC_GECERSIZ"_s,
                                u"Kovenar sunucusu yeni oturum anahtarını kabul etmedi; bu bilgisayarın "
                                u"bağlantısı değişmedi. Yeniden giriş yapıp tekrar deneyin."_s,
                                401);
        throw KovenarHatasi(HataKodlari::hesapIptal, u"Bu bilgisayarın Kovenar bağlantısı kaldırıldı."_s,
                            401);
    }
    co_return yanit;
}

Gorev<CihazBaglanmaIstegi> HesapIstemcisi::baglanmayiBaslat(QString cihazAd)
{
    const QString dogrulayici = base64UrlYaz(rastgeleBaytlar(32));
    const JSONDegeri govde = JSONDegeri::Nesne{{u"cihazAd"_s, cihazAd},
                                               {u"platform"_s, kimlik_.platform},
                                               {u"surum"_s, kimlik_.surum},
                                               {u"ozet"_s, ozet(dogrulayici)}};
    const AgYaniti yanit = co_await yalnizSor(ag_.istek(u"POST"_s, u"/uygulama/baglan/baslat"_s, govde));
    const auto istek = yanit[u"istek"].metinDegeri();
    const auto kod = yanit[u"kullaniciKodu"].metinDegeri();
    const QUrl adres(yanit[u"dogrulamaUrl"].metinDegeri().value_or(QString()), QUrl::StrictMode);
    if (yanit.durum != 200 || !istek || !kod || !adres.isValid())
        throw sunucuHatasi(yanit);
    co_return CihazBaglanmaIstegi{*istek,
                                  *kod,
                                  adres,
                                  yanit[u"aralikSn"].tamsayiDegeri().value_or(2),
                                  yanit[u"sureSn"].tamsayiDegeri().value_or(600),
                                  dogrulayici};
}

Gorev<BaglanmaSonucu> HesapIstemcisi::baglanmaSonucu(CihazBaglanmaIstegi istek)
{
    const JSONDegeri govde =
        JSONDegeri::Nesne{{u"istek"_s, istek.istek}, {u"dogrulayici"_s, istek.dogrulayici}};
    const AgYaniti yanit = co_await yalnizSor(ag_.istek(u"POST"_s, u"/uygulama/baglan/al"_s, govde));
    if (yanit.durum == 200)
        co_return BaglanmaSonucu{BaglanmaSonucu::Tur::tamam, belirteciYanittanKaydet(yanit.govde)};
    const auto tur = baglanmaTuru(yanit);
    if (!tur)
        throw sunucuHatasi(yanit);
    co_return BaglanmaSonucu{*tur, std::nullopt};
}

Gorev<void> HesapIstemcisi::cikis(QString belirtec)
{
    try {
        co_await ag_.istek(u"POST"_s, u"/uygulama/cikis"_s, std::nullopt, belirtec);
    } catch (const KovenarHatasi&) {
        // Signed out here all the same; the account's list of computers can drop this one later.
    }
}

Gorev<HesapBilgisi> HesapIstemcisi::ben(std::optional<QString> aday)
{
    if (aday)
        gecerliOlmali(*aday);
    const AgYaniti yanit = co_await yetkiliIstek(u"GET"_s, benYolu, std::nullopt, aday);
    // An answer without an owner would read as another account's.
    const auto icerik = yanit.icerik();
    if (!icerik || !(*icerik)[u"kullanici"][u"id"].esnekMetin())
        throw sunucuHatasi(yanit);
    co_return HesapBilgisi::coz(*icerik);
}

Gorev<WebGirisKodu> HesapIstemcisi::webGirisKodu()
{
    const AgYaniti yanit = co_await yalnizSor(
        yetkiliIstek(u"POST"_s, u"/uygulama/web-giris"_s, JSONDegeri(JSONDegeri::Nesne{})));
    const auto kod = yanit[u"kod"].metinDegeri();
    if (!yanit.icerik() || !kod)
        throw sunucuHatasi(yanit);
    co_return WebGirisKodu{*kod, yanit[u"sureSn"].tamsayiDegeri().value_or(60)};
}

Gorev<McpOnayIstegi> HesapIstemcisi::mcpOnayIstegi(QString kimlik)
{
    const AgYaniti yanit = co_await yetkiliIstek(u"GET"_s, u"/oauth/istek/"_s + kimlik);
    const auto icerik = yanit.icerik();
    const auto istek = icerik ? McpOnayIstegi::coz(*icerik) : std::nullopt;
    if (!istek)
        throw sunucuHatasi(yanit);
    co_return *istek;
}

Gorev<void> HesapIstemcisi::mcpOnayKarari(QString kimlik, bool onay, std::optional<QString> kvkkSurum)
{
    JSONDegeri govde = JSONDegeri::Nesne{{u"istek_id"_s, kimlik}, {u"karar"_s, onay ? u"onay"_s : u"red"_s}};
    if (onay && kvkkSurum)
        govde.ayarla(u"kvkk_onay_surum"_s, *kvkkSurum);
    const AgYaniti yanit = co_await yetkiliIstek(u"POST"_s, u"/oauth/onay"_s, govde);
    if (!yanit.yapildi())
        throw yazmaHatasi(sunucuHatasi(yanit), yanit);
}

QString HesapIstemcisi::ozet(const QString& dogrulayici)
{
    return base64UrlYaz(sha256(dogrulayici.toUtf8()));
}

} // namespace kovenar::altyapi
