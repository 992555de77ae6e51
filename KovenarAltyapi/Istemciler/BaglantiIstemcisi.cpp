#include "KovenarAltyapi/Istemciler/BaglantiIstemcisi.h"

#include "KovenarAlan/Json/JSONOkuma.h"
#include "KovenarAlan/Ortak/OrtakImzaMetinleri.h"
#include "KovenarTemel/Metin/YuzdeKodlama.h"

#include <algorithm>
#include <cmath>
#include <limits>

namespace kovenar::altyapi {

namespace {

const QString tamamlanamadi = u"İşlem tamamlanamadı. Lütfen tekrar deneyin."_s;
const QString yetkiAlinamadi = u"Ortak e-imza yetkisi alınamadı."_s;
constexpr qint64 belirtecOmru = 300'000;

QString yol(QLatin1StringView bas, const QString& kimlik)
{
    return bas + sorguDegeriKodla(kimlik);
}

// The server's refusals of a station permission, as the screens know them.
KovenarHatasi belirtecHatasi(const KovenarHatasi& hata)
{
    if (hata.kod == OrtakImzaMetinleri::yetkiOnayBekliyorKodu())
        return {hata.kod, OrtakImzaMetinleri::yetkiOnayBekliyorIpucu(), hata.httpDurum};
    if (hata.httpDurum == 403 && hata.kod.startsWith("HTTP_"_L1))
        return {u"ORTAK_YETKI_YOK"_s, hata.ileti, 403};
    return hata;
}

} // namespace

BaglantiIstemcisi::BaglantiIstemcisi(const AgIstemcisi& ag, KasaPortu& kasa, SaatPortu& saat)
    : cagri_(ag, kasa)
    , saat_(saat)
{}

Gorev<BaglantiHesapDurumu> BaglantiIstemcisi::durum()
{
    co_return BaglantiHesapDurumu::coz(
        co_await cagri_.istek(u"GET"_s, u"/baglantilar/durum"_s, {}, u"Hesap durumu okunamadı."_s));
}

Gorev<ApiAnahtarListesi> BaglantiIstemcisi::apiAnahtarlari()
{
    const auto yanit =
        co_await cagri_.istek(u"GET"_s, u"/baglantilar/api-anahtari"_s, {}, u"API anahtarları okunamadı."_s);
    listeOlmali(yanit[u"anahtarlar"]);
    co_return ApiAnahtarListesi::coz(yanit);
}

Gorev<UretilenApiAnahtari> BaglantiIstemcisi::apiAnahtariUret(QString ad)
{
    const JSONDegeri govde = JSONDegeri::Nesne{{u"ad"_s, ad}};
    const auto yanit =
        co_await cagri_.yaz(u"POST"_s, u"/baglantilar/api-anahtari"_s, govde, u"Anahtar üretilemedi."_s);
    const auto anahtar = duzMetin(yanit[u"anahtar"]);
    if (!anahtar)
        throw yazmaHatasi(sunucuYanitiOkunamadi(u"KAYNAK_YANIT"_s), {.durum = 200});
    co_return UretilenApiAnahtari{duzMetin(yanit[u"kayit"][u"ad"]).value_or(ad), *anahtar};
}

Gorev<void> BaglantiIstemcisi::apiAnahtariSil(QString id)
{
    co_await cagri_.yaz(u"DELETE"_s, yol("/baglantilar/api-anahtari/"_L1, id), {},
                        u"Anahtar iptal edilemedi."_s);
}

Gorev<QList<BagliUygulama>> BaglantiIstemcisi::bagliUygulamalar()
{
    const auto yanit =
        co_await cagri_.istek(u"GET"_s, u"/baglantilar/uygulamalar"_s, {}, u"Bağlı uygulamalar okunamadı."_s);
    co_return nesneDizisi<BagliUygulama>(listeOlmali(yanit[u"uygulamalar"]));
}

Gorev<void> BaglantiIstemcisi::bagliUygulamaSil(QString istemciId)
{
    co_await cagri_.yaz(u"DELETE"_s, yol("/baglantilar/uygulamalar/"_L1, istemciId), {},
                        u"Erişim kaldırılamadı."_s);
}

Gorev<bool> BaglantiIstemcisi::tcknMaskesi()
{
    const auto yanit = co_await cagri_.istek(u"GET"_s, u"/baglantilar/ayarlar"_s, {}, u"Ayar okunamadı."_s);
    co_return yanit[u"tcknMaske"].mantiksalDegeri().value_or(true);
}

Gorev<bool> BaglantiIstemcisi::tcknMaskesiKaydet(bool acik)
{
    const JSONDegeri govde = JSONDegeri::Nesne{{u"tcknMaske"_s, acik}};
    const auto yanit =
        co_await cagri_.yaz(u"POST"_s, u"/baglantilar/ayarlar"_s, govde, u"Ayar kaydedilemedi."_s);
    co_return yanit[u"tcknMaske"].mantiksalDegeri().value_or(acik);
}

Gorev<QList<HesapCihazi>> BaglantiIstemcisi::cihazlar()
{
    const auto yanit =
        co_await cagri_.istek(u"GET"_s, u"/arac/cihazlar"_s, {}, u"Bağlı bilgisayarlar okunamadı."_s);
    co_return nesneDizisi<HesapCihazi>(listeOlmali(yanit[u"cihazlar"]));
}

Gorev<void> BaglantiIstemcisi::cihazSil(QString id)
{
    co_await cagri_.yaz(u"DELETE"_s, yol("/arac/cihazlar/"_L1, id), {}, u"Bilgisayar kaldırılamadı."_s);
}

Gorev<OrtakBelirteci> BaglantiIstemcisi::ortakBelirtec(std::optional<QString> sahipId)
{
    try {
        co_return co_await belirtecAl(sahipId);
    } catch (const KovenarHatasi& hata) {
        throw belirtecHatasi(hata);
    }
}

Gorev<OrtakBelirteci> BaglantiIstemcisi::belirtecAl(std::optional<QString> sahipId)
{
    JSONDegeri govde = JSONDegeri::Nesne{};
    if (sahipId)
        govde.ayarla(u"sahipId"_s, *sahipId);
    const auto yanit = co_await cagri_.istek(u"POST"_s, u"/ortak-imza/belirtec"_s, govde, yetkiAlinamadi);
    const auto belirtec = duzMetin(yanit[u"belirtec"]);
    if (!belirtec)
        throw KovenarHatasi(u"ORTAK_YETKI_YOK"_s, yetkiAlinamadi, 502);
    co_return OrtakBelirteci{*belirtec,
                             yanit[u"bitis"].sayiDegeri().value_or(double(saat_.simdiMs() + belirtecOmru))};
}

Gorev<QList<OrtakYetkiSatiri>> BaglantiIstemcisi::ortakYetkiler()
{
    const auto yanit = co_await cagri_.istek(u"GET"_s, u"/ortak-imza/yetki"_s, {}, tamamlanamadi);
    co_return nesneDizisi<OrtakYetkiSatiri>(listeOlmali(yanit[u"kullanicilar"]));
}

Gorev<void> BaglantiIstemcisi::ortakYetkiEkle(QString eposta, bool sorgu, bool imza)
{
    const JSONDegeri govde = JSONDegeri::Nesne{{u"eposta"_s, eposta}, {u"sorgu"_s, sorgu}, {u"imza"_s, imza}};
    co_await cagri_.yaz(u"POST"_s, u"/ortak-imza/yetki"_s, govde, u"Yetki verilemedi."_s);
}

Gorev<OrtakYetkiSatiri::Yetkiler> BaglantiIstemcisi::ortakYetkiVer(QString kullaniciId, bool sorgu, bool imza)
{
    const JSONDegeri govde = JSONDegeri::Nesne{{u"sorgu"_s, sorgu}, {u"imza"_s, imza}};
    const auto yanit =
        co_await cagri_.yaz(u"PUT"_s, yol("/ortak-imza/yetki/"_L1, kullaniciId), govde, tamamlanamadi);
    co_return OrtakYetkiSatiri::Yetkiler{yanit[u"sorgu"].mantiksalDegeri().value_or(sorgu),
                                         yanit[u"imza"].mantiksalDegeri().value_or(imza)};
}

Gorev<OrtakBanaVerilen> BaglantiIstemcisi::ortakBanaVerilen()
{
    const auto yanit = co_await cagri_.istek(u"GET"_s, u"/ortak-imza/bana-verilen"_s, {}, tamamlanamadi);
    listeOlmali(yanit.diziDegeri() ? yanit : yanit[u"yetkiler"]);
    co_return OrtakBanaVerilen::coz(yanit);
}

Gorev<int> BaglantiIstemcisi::ortakBekleyenYetkiSayisi()
{
    const auto yanit = co_await cagri_.istek(u"GET"_s, u"/ortak-imza/bana-verilen/sayi"_s, {},
                                             u"Bekleyen yetkiler okunamadı."_s);
    const auto sayi = ilkOkunan(yanit, {u"sayi", u"beklemede", u"bekleyen"}, &JSONDegeri::tamsayiDegeri);
    co_return int(std::clamp<qint64>(sayi.value_or(0), 0, std::numeric_limits<int>::max()));
}

Gorev<void> BaglantiIstemcisi::ortakYetkiKabul(QString sahipId)
{
    co_await cagri_.yaz(u"POST"_s, yol("/ortak-imza/bana-verilen/"_L1, sahipId) + u"/kabul"_s, {},
                        u"Yetki kabul edilemedi."_s);
}

Gorev<void> BaglantiIstemcisi::ortakYetkiBirak(QString sahipId)
{
    co_await cagri_.yaz(u"DELETE"_s, yol("/ortak-imza/bana-verilen/"_L1, sahipId), {}, tamamlanamadi);
}

Gorev<bool> BaglantiIstemcisi::ortakYetkiUzak(QString kullaniciId, bool sorgu, bool imza, bool uzak)
{
    const JSONDegeri govde = JSONDegeri::Nesne{{u"sorgu"_s, sorgu}, {u"imza"_s, imza}, {u"uzak"_s, uzak}};
    const auto yanit = co_await cagri_.yaz(u"PUT"_s, yol("/ortak-imza/yetki/"_L1, kullaniciId), govde,
                                           u"Uzaktan kullanım ayarlanamadı."_s);
    co_return yanit[u"uzak"].mantiksalDegeri().value_or(uzak);
}

Gorev<void> BaglantiIstemcisi::ortakIstasyonBulut(QString istasyonId, QString ad, bool acik)
{
    const JSONDegeri govde =
        JSONDegeri::Nesne{{u"istasyonId"_s, istasyonId}, {u"ad"_s, ad}, {u"acik"_s, acik}};
    co_await cagri_.yaz(u"POST"_s, u"/ortak-imza/istasyon/bulut"_s, govde,
                        u"İstasyon buluta kaydedilemedi."_s);
}

Gorev<BaglantiPortu::UzakYanit> BaglantiIstemcisi::ortakUzak(QString istasyonId, QString uc,
                                                             std::optional<QByteArray> govde,
                                                             double zamanAsimiSn)
{
    const auto icerik = govde ? JSONDegeri::ayristir(*govde) : std::nullopt;
    const JSONDegeri istek = JSONDegeri::Nesne{{u"yol"_s, uc}, {u"govde"_s, icerik.value_or(JSONDegeri())}};
    const AgYaniti yanit = co_await cagri_.gonder(u"POST"_s, yol("/ortak-imza/uzak/"_L1, istasyonId), istek,
                                                  std::llround(zamanAsimiSn * 1000));
    co_return UzakYanit{yanit.durum, yanit.govde.value_or(JSONDegeri()).veri()};
}

} // namespace kovenar::altyapi
