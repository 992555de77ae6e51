#include "KovenarAlan/Portal/AvukatDosyaAyristirici.h"
#include "Testler/Ciftler/BulutOrtami.h"
#include "Testler/Ciftler/Json.h"

#include <gtest/gtest.h>

using namespace kovenar;
using namespace kovenar::deneme;
using namespace kovenar::hizmet;

namespace {

using Durum = BulutOzeti::Durum;
const QString& ayse = KurguPortal::ayse;

Gorev<std::optional<Cevap>> yanitla(std::optional<Cevap> cevap)
{
    co_return cevap;
}

Gorev<std::optional<Cevap>> beklet(Bekleyis<void> kapi)
{
    co_await kapi;
    co_return std::nullopt;
}

// The server has answered, but the answer is held up on its way.
Gorev<std::optional<Cevap>> geciktir(std::optional<Cevap> cevap, Bekleyis<void> kapi)
{
    co_await kapi;
    co_return cevap;
}

class BulutSenkronTesti : public testing::Test
{
protected:
    BulutSenkronTesti()
    {
        evraklariKoy(3);
        klasor = o.baglan(ayse);
    }
    void evraklariKoy(int adet)
    {
        KurguPortal::Dosya dosya{u"2024/771"_s};
        for (int i = 1; i <= adet; ++i)
            dosya.evraklar.append({i, u"Karar"_s, u"01.02.2024"_s, QString::number(i)});
        o.portal.dosyalar[ayse] = {dosya};
    }
    void oku(const QList<int>& siralar)
    {
        o.dosyalar();
        o.evraklar(o.portal.dosyaId(0));
        for (const int sira : siralar)
            o.belge(o.portal.dosyaId(0), o.portal.evrakId(sira));
    }
    Durum ac()
    {
        o.bulut().acikAyarla(true);
        return o.esitle();
    }
    void bulutunki(const QList<int>& siralar)
    {
        QList<QByteArray> beklenen, gelen = o.bulutta(ayse).icerikler.values();
        for (const int sira : siralar)
            beklenen << KurguPortal::icerik(ayse, sira);
        EXPECT_TRUE(std::ranges::is_permutation(gelen, beklenen)) << gelen.size();
        EXPECT_EQ(o.bulut().ozet().toplamBulutta, siralar.size());
    }
    void yuklemelere(Cevap cevap)
    {
        o.araya = [cevap](const HTTPIstegi& istek) {
            return yanitla(istek.yontem == u"PUT" ? std::optional(cevap) : std::nullopt);
        };
    }
    void yuklemeleriTut()
    {
        o.araya = [this](const HTTPIstegi& istek) {
            return istek.yontem == u"PUT" ? beklet(kapilar.emplaceBack()) : yanitla({});
        };
    }
    void yuklemeleriBirak()
    {
        o.araya = {};
        for (const auto& kapi : std::exchange(kapilar, {}))
            kapi.coz();
    }
    qsizetype yuklemeler() const { return o.istekler.filter(u"PUT "_s).size(); }

    ElleSaat saat;
    BulutluArsiv o{saat};
    QString klasor;
    QList<Bekleyis<void>> kapilar;
};

} // namespace

TEST_F(BulutSenkronTesti, NothingLeavesUntilSwitchedOnAndNothingLeavesTwice)
{
    oku({1, 2});
    EXPECT_EQ(o.esitle(), Durum::kapali);
    EXPECT_EQ(o.istekler, QStringList{u"GET /bulut/durum"_s}) << "there may be a copy from another computer";
    EXPECT_EQ(ac(), Durum::bosta);
    bulutunki({1, 2});
    EXPECT_EQ(o.bulutta(ayse).dosyalar.size(), 1);
    o.gecir(60'000);
    EXPECT_GT(o.bulut().ozet().sunucu->kullanilanBayt, 0) << "she would think that nothing was copied";
    o.belge(o.portal.dosyaId(0), o.portal.evrakId(3));
    o.esitle();
    bulutunki({1, 2, 3});
    EXPECT_EQ(yuklemeler(), 3);

    bekle(o.bulut().durdur());
    o.yenidenBaslat();
    o.istekler.clear();
    o.bulutuKur();
    EXPECT_EQ(o.esitle(), Durum::bosta);
    EXPECT_EQ(o.istekler, QStringList{u"GET /bulut/durum"_s});
    bulutunki({1, 2, 3});
    EXPECT_EQ(aciktaKalanlar(o.veriKlasoru, {ayse, u"2024/771"_s, o.belirtec}), QStringList());
}

TEST_F(BulutSenkronTesti, ADamagedRecordCostsListsButNoDocument)
{
    oku({1, 2});
    ac();
    bekle(o.bulut().durdur());
    o.yenidenBaslat();
    QFile::resize(o.hizmet->arsiv.kok() + u"/bulut.json"_s, 20);
    o.bulutuKur();
    o.baglan(ayse);
    EXPECT_EQ(o.esitle(), Durum::kapali);
    ac();
    bulutunki({1, 2});
    EXPECT_EQ(yuklemeler(), 2);
}

TEST_F(BulutSenkronTesti, ADocumentWrittenWhileItsListIsOnTheWayGoesUpOnce)
{
    ac();
    QList<int> gidenler;
    for (const bool yuklemeSurerken : {true, false}) {
        const Bekleyis<void> listeKapisi;
        o.araya = [&](const HTTPIstegi& istek) {
            if (istek.yol().endsWith(u"/evraklar"))
                return geciktir(o.sunucu.isle(istek, JSONDegeri::oku(istek.govde.bayt)), listeKapisi);
            return istek.yontem == u"PUT" && yuklemeSurerken ? beklet(kapilar.emplaceBack()) : yanitla({});
        };
        saat.ilerlet(1000);
        oku({});
        o.durul();
        gidenler << int(gidenler.size()) + 1;
        o.belge(o.portal.dosyaId(0), o.portal.evrakId(gidenler.last()));
        o.durul();
        listeKapisi.coz();
        o.durul();
        yuklemeleriBirak();
        EXPECT_EQ(o.esitle(), Durum::bosta);
        bulutunki(gidenler);
        EXPECT_EQ(yuklemeler(), gidenler.size());
    }
}

TEST_F(BulutSenkronTesti, AnotherDocumentInAnUploadedOnesPlaceFollowsItWheneverItWasWritten)
{
    const auto yerineGelsin = [&](int sira) {
        o.portal.dosyalar[ayse][0].evraklar = {{sira, u"Ek"_s}};
        oku({sira});
    };
    yerineGelsin(1);
    ac();
    o.bulut().acikAyarla(false);
    yerineGelsin(2);
    ac();
    bulutunki({2});

    yuklemeleriTut();
    yerineGelsin(3);
    o.durul();
    o.yenidenBaslat();
    yuklemeleriBirak();
    o.bulutuKur();
    o.esitle();
    bulutunki({3});

    const qsizetype once = yuklemeler();
    o.baglan(ayse);
    EXPECT_EQ(o.esitle(), Durum::bosta);
    EXPECT_EQ(yuklemeler(), once);
}

TEST_F(BulutSenkronTesti, ARefusalWithStatus200RecordsNothing)
{
    oku({1});
    for (const char* govde : {R"({"ok":false,"hata":"Bakım"})", "null", R"("OK")"}) {
        o.araya = [govde](const HTTPIstegi& istek) {
            return yanitla(istek.yol().endsWith(u"/evraklar") ? std::optional(Cevap{200, json(govde)})
                                                              : std::nullopt);
        };
        EXPECT_EQ(ac(), Durum::agBekliyor) << govde;
        bulutunki({});
    }
    o.araya = {};
    ac();
    bulutunki({1});
}

TEST_F(BulutSenkronTesti, EveryAnswerToALongListCounts)
{
    evraklariKoy(2100);
    oku({1, 1000, 2100});
    ac();
    EXPECT_EQ(o.istekler.count(u"POST /bulut/senkron/evraklar"_s), 2);
    bulutunki({1, 1000, 2100});
}

TEST_F(BulutSenkronTesti, OpenedNotificationsGoWithTheirParts)
{
    auto& arsiv = o.hizmet->arsiv;
    bekle(arsiv.yaz(klasor, ArsivAdi::tebligatlar, json(R"({"liste":[{"id":"7"},{"id":"8"}],
        "detaylar":{"7":{"detay":{"detay":{"id":"7"},"parcalar":[{"id":"a"},{"id":"b"}]}}}})")));
    ac();
    EXPECT_EQ(o.bulutta(ayse).bilinenler, (QSet{u"7/0"_s, u"7/1"_s}));
    bekle(arsiv.belgeYaz(klasor, ArsivAdi::tebligatParcasi(u"7"_s, u"b"_s), {"%PDF", JSONDegeri::Nesne{}}));
    o.esitle();
    EXPECT_EQ(o.bulutta(ayse).icerikler, (QHash<QString, QByteArray>{{u"7/1"_s, "%PDF"}}));
}

TEST_F(BulutSenkronTesti, AServerThatDoesNotSayWhatItLacksGetsAllThatWaits)
{
    auto& arsiv = o.hizmet->arsiv;
    bekle(arsiv.yaz(klasor, ArsivAdi::tebligatlar, json(R"({"liste":[{"id":"7"}],
        "detaylar":{"7":{"detay":{"detay":{"id":"7"},"parcalar":[{"id":"a"}]}}}})")));
    bekle(arsiv.belgeYaz(klasor, ArsivAdi::tebligatParcasi(u"7"_s, u"a"_s), {"%PDF", JSONDegeri::Nesne{}}));
    o.araya = [&](const HTTPIstegi& istek) {
        if (!istek.yol().contains(u"/senkron/"))
            return yanitla({});
        o.sunucu.isle(istek, JSONDegeri::oku(istek.govde.bayt));
        return yanitla(Cevap{200, JSONDegeri::Nesne{}});
    };
    oku({1, 2});
    EXPECT_EQ(ac(), Durum::bosta);
    EXPECT_EQ(o.bulutta(ayse).icerikler.size(), 3);
    const qsizetype istekler = o.istekler.size();
    EXPECT_EQ(o.esitle(), Durum::bosta);
    EXPECT_EQ(o.istekler.size(), istekler) << "once";
}

TEST_F(BulutSenkronTesti, ARefusalStopsOrSkipsAndResumingMendsIt)
{
    const std::tuple<int, QString, Durum> durumlar[] = {{413, u"BULUT_KOTA"_s, Durum::kotaDoldu},
                                                        {401, {}, Durum::hesapYok},
                                                        {503, {}, Durum::agBekliyor},
                                                        {400, {}, Durum::bosta},
                                                        {403, u"BULUT_ORTAK_YETKI"_s, Durum::bosta},
                                                        {503, u"BULUT_YAPILANDIRILMADI"_s, Durum::kilitli}};
    evraklariKoy(6);
    ac();
    QList<int> gidenler;
    for (const auto& [http, kod, durum] : durumlar) {
        SCOPED_TRACE(http);
        oku({});
        o.esitle();
        yuklemelere({http, JSONDegeri::Nesne{{u"kod"_s, kod}, {u"hata"_s, u"Olmadı."_s}}});
        o.belge(o.portal.dosyaId(0), o.portal.evrakId(int(gidenler.size()) + 1));
        EXPECT_EQ(o.esitle(), durum);
        bulutunki(gidenler);
        EXPECT_EQ(o.bulut().ozet().metin(0).contains(u"1 öge eksik"), http == 400);
        o.araya = {};
        o.girisYap(o.belirtec);
        o.bulut().devamEt();
        EXPECT_EQ(o.esitle(), Durum::bosta);
        bulutunki(gidenler << int(gidenler.size()) + 1);
    }
    EXPECT_EQ(o.bulut().ozet().atlanan, 0);
}

TEST_F(BulutSenkronTesti, TheWaitDoublesUpToFiveMinutesAndASuccessEndsIt)
{
    oku({});
    ac();
    for (const int sira : {1, 2}) {
        yuklemelere({502});
        o.belge(o.portal.dosyaId(0), o.portal.evrakId(sira));
        o.durul();
        for (const qint64 sn : {2, 4, 8, 16, 32, 64, 128, 256, 300, 300}) {
            EXPECT_EQ(o.bulut().ozet().sonrakiDeneme, saat.simdiMs() + sn * 1000);
            const qsizetype once = yuklemeler();
            o.gecir(sn * 1000 - 1);
            EXPECT_EQ(yuklemeler(), once);
            o.gecir(1);
        }
        EXPECT_TRUE(o.bulut().ozet().sonHata);
        o.araya = {};
        o.gecir(300'000);
        EXPECT_FALSE(o.bulut().ozet().sonHata);
    }
    bulutunki({1, 2});
}

TEST_F(BulutSenkronTesti, FourAtATimeAndAHundredAMinute)
{
    evraklariKoy(120);
    QList<int> hepsi(120);
    std::iota(hepsi.begin(), hepsi.end(), 1);
    oku(hepsi);
    yuklemeleriTut();
    o.bulut().acikAyarla(true);
    o.durul(100);
    EXPECT_EQ(yuklemeler(), 4);
    o.bulut().duraklat();
    yuklemeleriBirak();
    EXPECT_EQ(o.esitle(), Durum::duraklatildi);
    EXPECT_EQ(yuklemeler(), 4);
    o.bulut().devamEt();
    o.durul(600);
    EXPECT_EQ(o.istekler.size() - o.istekler.count(u"GET /bulut/durum"_s), 100);
    o.esitle();
    bulutunki(hepsi);
}

TEST_F(BulutSenkronTesti, AnUploadUnderWayDoesNotUndoADeletion)
{
    oku({1});
    ac();
    yuklemeleriTut();
    o.belge(o.portal.dosyaId(0), o.portal.evrakId(2));
    o.durul();
    ASSERT_EQ(yuklemeler(), 2);
    bekle(o.bulut().kimlikSil(o.hesap().firstKey()));
    yuklemeleriBirak();
    oku({3});
    o.bulut().devamEt();
    o.esitle();
    EXPECT_TRUE(o.hesap().isEmpty());
    o.kop();
    o.baglan(ayse);
    o.esitle();
    EXPECT_TRUE(o.hesap().isEmpty());
    o.bulut().acikAyarla(false);
    ac();
    bulutunki({1, 2, 3});
}

TEST_F(BulutSenkronTesti, WhatWasDeletedOnAnotherComputerStaysAwayUntilSwitchedOnAnew)
{
    oku({1, 2});
    ac();
    // It is noticed at a change, at a connection, and while the uploads are off.
    for (const int yol : {0, 1, 2}) {
        SCOPED_TRACE(yol);
        o.hesap().clear();
        if (yol == 0)
            oku({3});
        if (yol == 2)
            o.bulut().acikAyarla(false);
        else
            o.baglan(ayse);
        o.esitle();
        EXPECT_TRUE(o.hesap().isEmpty());
        if (yol == 1) {
            bekle(o.bulut().durdur());
            o.yenidenBaslat();
            o.bulutuKur();
            o.baglan(ayse);
            o.esitle();
            EXPECT_TRUE(o.hesap().isEmpty());
        }
        if (yol < 2) {
            ASSERT_EQ(o.bulut().ozet().kimlikler.size(), 1);
            EXPECT_TRUE(o.bulut().ozet().kimlikler[0].hata->startsWith(u"Buluttan silindi"));
            o.bulut().acikAyarla(false);
            o.esitle();
        }
        EXPECT_EQ(ac(), Durum::bosta);
        bulutunki({1, 2, 3});
    }
}

TEST_F(BulutSenkronTesti, TheNextAccountGetsNothingBeforeANewConnection)
{
    oku({1});
    ac();
    for (const bool yenidenBaslat : {false, true}) {
        yuklemeleriTut();
        oku({yenidenBaslat ? 3 : 2});
        o.durul();
        if (yenidenBaslat) {
            bekle(o.bulut().durdur());
            o.yenidenBaslat();
            o.belirtec = u"sonuncu"_s;
            o.bulutuKur();
        } else {
            o.bulut().izinGuncelle({});
            o.girisYap(u"ikinci"_s);
        }
        yuklemeleriBirak();
        EXPECT_EQ(o.esitle(), Durum::kapali);
        o.bulut().acikAyarla(true);
        EXPECT_EQ(o.esitle(), Durum::bosta);
        EXPECT_TRUE(o.hesap().isEmpty());
        EXPECT_TRUE(o.bulut().ozet().kimlikler.isEmpty());
        o.kop();
        o.baglan(ayse);
        o.esitle();
        bulutunki(yenidenBaslat ? QList{1, 2, 3} : QList{1, 2});
    }
    // Who comes back finds the switch as she left it.
    o.bulut().acikAyarla(false);
    for (const auto& [hesap, durum] : {std::pair(u"ikinci"_s, Durum::bosta), {u"sonuncu"_s, Durum::kapali}}) {
        o.bulut().izinGuncelle({});
        o.girisYap(hesap);
        EXPECT_EQ(o.esitle(), durum);
    }
}
