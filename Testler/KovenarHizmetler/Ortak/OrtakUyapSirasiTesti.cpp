/*
 * The tests here check the queue that SiraliUyapPortu puts in front of the portal, with
 * OrtakUyapSirasi keeping the order. iste() starts a call as the owner, a colleague or the
 * background, and sor() files its answer or error under the caller's name. Portal notes each
 * arrival and holds it until yanitla() resolves the latest one, so gelenler() shows what was let
 * through and in which order. The clock is moved by hand, because calls are spaced 1,200 ms from
 * start to start.
 */
#include "KovenarAlan/Hesap/KartPini.h"
#include "KovenarHizmetler/Ortak/SiraliUyapPortu.h"

#include "Testler/Ciftler/ElleSaat.h"
#include "Testler/Ciftler/HataBekle.h"
#include "Testler/Ciftler/Json.h"

#include <gtest/gtest.h>

namespace kovenar::hizmet {
namespace {

using deneme::dondur;

// Answers when the test says so.
struct Portal final : UyapIstemciPortu
{
    QStringList gelenler;
    // Only the latest call can be answered from a test; an earlier one still open when the next
    // arrives stays unanswered.
    Bekleyis<YerelYanit> sonuncu;
    std::shared_ptr<const KartPini> sonPin;

    Gorev<YerelYanit> isle(UyapIslemi, JSONDegeri govde, IstekBaglami baglam) override
    {
        // The body is normally the caller's name; a body that is no text, such as the one with a
        // PIN, is noted as "pinli".
        gelenler << govde.metinDegeri().value_or(u"pinli"_s);
        sonPin = baglam.pin;
        // A copy of its own, since the next call overwrites sonuncu while this one still waits.
        const Bekleyis<YerelYanit> yanit;
        sonuncu = yanit;
        co_return co_await yanit;
    }
};

class OrtakUyapSirasiTesti : public testing::Test
{
protected:
    enum Kim { sahip, uzak, arkaPlan };

    Gorev<void> sor(QString ad, IstekBaglami baglam, JSONDegeri govde = {}, UyapIslemi islem = {})
    {
        try {
            // Without a body of its own the call carries its name, which is how the portal's list
            // tells the callers apart.
            yanitlar[ad] = co_await port.isle(islem, govde.nullMu() ? JSONDegeri(ad) : govde, baglam);
        } catch (const KovenarHatasi& hata) {
            // A refusal thrown as an exception becomes an answer with its status and no body, so
            // tests read both kinds alike.
            yanitlar[ad] = {hata.httpDurum, {}};
        }
    }
    GorevTutamaci iste(const QString& ad, Kim kim = sahip, const QString& yol = u"/uyap/connect"_s)
    {
        const auto tutamac = kapsam.baslat(
            sor(ad, {.yontem = u"POST"_s, .yol = yol, .arkaPlan = kim == arkaPlan, .ortakIc = kim == uzak}));
        // The call has reached the queue or the portal before iste() returns, so the order of
        // iste() calls is the order of arrival.
        dondur();
        return tutamac;
    }
    void yanitla(const char* govde = "{}")
    {
        portal.sonuncu.coz(YerelYanit::tamam(json(govde)));
        dondur();
    }
    void ilerlet(qint64 ms)
    {
        saat.ilerlet(ms);
        dondur();
    }
    QString gelenler() const { return portal.gelenler.join(u' '); }

    deneme::ElleSaat saat;
    Portal portal;
    bool istasyon = true;
    // Who opened the station is kept apart from takili, the owner of the inserted card, so a test
    // can change one without the other.
    Sahip acan = u"10000000146"_s;
    PortalOturumBilgisi oturum;
    OrtakUyapSirasi sira{saat};
    Sahip takili = u"10000000146"_s;
    // The lambdas read the fixture's fields when called, so a test can change the station, its
    // owner or the session while calls wait.
    SiraliUyapPortu port{
        portal,
        sira,
        [this] { return istasyon; },
        [this] { return acan; },
        [this] { return oturum; },
        [this](KartPini pin, auto...) -> Gorev<KartPini> { co_return pin.hedefle({.sahip = takili}); }};
    QMap<QString, YerelYanit> yanitlar;
    GorevKapsami kapsam;
};

TEST_F(OrtakUyapSirasiTesti,
       requestsStartOneByOneSpacedFromStartToStartByTurnsOfOwnerAndColleaguesAndTheBackgroundLast)
{
    iste(u"a"_s);
    iste(u"arka1"_s, arkaPlan);
    iste(u"arka2"_s, arkaPlan);
    iste(u"b"_s, uzak);
    iste(u"c"_s, uzak);
    iste(u"sahip"_s);
    ilerlet(200);
    yanitla();
    // The clock is now at 1,199 ms. Counted from the answer at 200 ms, b would have to wait until
    // 1,400; counted from the start of a, it goes at 1,200.
    ilerlet(999);
    EXPECT_EQ(gelenler(), u"a");
    ilerlet(1);
    EXPECT_EQ(gelenler(), u"a b");
    // The interval has long passed, but b has no answer yet, so the next ordinary call stays back.
    ilerlet(2'000);
    EXPECT_EQ(gelenler(), u"a b");
    for (int i = 0; i < 3; ++i) {
        yanitla();
        ilerlet(1'200);
    }
    // The owner's a is followed by a colleague, then the owner, then a colleague again. Background
    // calls come when neither waits, and arka2 is the one left over.
    EXPECT_EQ(gelenler(), u"a b sahip c arka1");
    EXPECT_EQ(sira.bekleyenSayisi(), 1u);
}

TEST_F(OrtakUyapSirasiTesti, whatIsSlowOnItsWayHoldsUpOnlyItsOwnKind)
{
    iste(u"arka1"_s, arkaPlan);
    iste(u"arka2"_s, arkaPlan);
    iste(u"tarama"_s, uzak, u"/uyap/document"_s);
    iste(u"sahip"_s);
    iste(u"uzak"_s, uzak);
    for (int i = 0; i < 4; ++i)
        ilerlet(1'200);
    // None of the three has an answer. arka2 waits for arka1 and uzak for sahip, while the
    // document call blocks neither kind.
    EXPECT_EQ(gelenler(), u"arka1 tarama sahip");
    yanitla();
    ilerlet(1'200);
    EXPECT_EQ(gelenler(), u"arka1 tarama sahip uzak");
}

TEST_F(OrtakUyapSirasiTesti, aLimitRefusesTheOtherComputersForHalfAnHourAndLetsTheOwnerOn)
{
    iste(u"a"_s);
    iste(u"bekleyen"_s, uzak);
    iste(u"sahip"_s);
    // The limit is recognised in the body of an answer with status 200. The caller gets that
    // answer unchanged; the waiting colleague is refused without being sent.
    yanitla(R"({"code":"COK_OTURUM","uyapHata":{"kod":"KOTA"}})");
    EXPECT_EQ(yanitlar[u"a"_s].durum, 200);
    EXPECT_EQ(
        yanitlar[u"bekleyen"_s],
        (YerelYanit{503, json(R"json({"ok":false,"code":"ORTAK_UYAP_SINIR","kalanMs":1800000,"uyapKod":"KOTA",
        "gonderilmedi":true,"error":"UYAP istek sınırına ulaşıldı (KOTA); istasyon UYAP isteklerini 30 dk durdurdu. İşlem yapılmadı; 30 dk sonra tekrar deneyin."})json")}));

    ilerlet(1'200);
    // A limit can also arrive as an error, and it starts the half hour afresh under its own code.
    portal.sonuncu.hataVer(KovenarHatasi(u"ROBOT"_s, {}, 429));
    ilerlet(0);
    EXPECT_EQ(yanitlar[u"sahip"_s].durum, 429);
    // This leaves 61,000 ms of the pause, which the message rounds up to 2 minutes.
    ilerlet(1'800'000 - 61'000);
    iste(u"gec"_s, uzak);
    EXPECT_TRUE((*yanitlar[u"gec"_s].govde)[u"error"].metinDegeri()->contains(
        u"(ROBOT); istasyon UYAP isteklerini 2 dk"));
    // A colleague's session query passes during the pause, and though it is never answered it does
    // not hold up "sonra".
    iste(u"cihaz"_s, uzak, u"/uyap/session"_s);
    ilerlet(61'000);
    iste(u"sonra"_s, uzak);
    EXPECT_EQ(gelenler(), u"a sahip cihaz sonra");

    yanitla(R"({"uyapHata":{"kod":"KOTA"}})");
    // The clock goes back a day just after a new pause began. The pause must not grow by that day,
    // so the colleague's call still goes out.
    saat.ilerlet(-86'400'000);
    iste(u"saatGeriAlindi"_s, uzak);
    ilerlet(1'200);
    EXPECT_EQ(gelenler(), u"a sahip cihaz sonra saatGeriAlindi");
}

TEST_F(OrtakUyapSirasiTesti, aColleaguesCallIsForTheOpenStationThatItCameTo)
{
    iste(u"a"_s);
    iste(u"bekleyen"_s, uzak);
    // The call was queued under the previous owner, so it must be refused when its turn comes, not
    // sent in the new owner's name.
    acan = u"30000000014"_s;
    yanitla();
    ilerlet(1'200);
    istasyon = false;
    iste(u"kapaliya"_s, uzak);
    ilerlet(1'200);
    istasyon = true;
    // The station is open again, but the portal session belongs to someone other than acan, so the
    // colleague may not use it.
    oturum = {BaglantiDurumu::bagli, 1, u"10000000146"_s};
    iste(u"baskasininOturumuna"_s, uzak);
    ilerlet(1'200);
    EXPECT_EQ(gelenler(), u"a");
    for (const auto& ad : {u"bekleyen"_s, u"kapaliya"_s, u"baskasininOturumuna"_s})
        EXPECT_EQ(yanitlar[ad].durum, 403) << qPrintable(ad);
}

TEST_F(OrtakUyapSirasiTesti, aPinStaysWithTheCardThatWasInWhenItCame)
{
    iste(u"a"_s);
    kapsam.baslat(sor(u"giris"_s, {.yontem = u"POST"_s, .yol = u"/uyap/login-eimza"_s},
                      JSONDegeri::Nesne{{u"pin"_s, u"123456"_s}}));
    dondur();
    // The card is swapped while the log-in waits behind a. Tied to a card only on sending, the PIN
    // would go to the new one.
    const Sahip yazan = std::exchange(takili, u"30000000014"_s);
    yanitla();
    ilerlet(1'200);
    ASSERT_TRUE(portal.sonPin);
    EXPECT_EQ(portal.sonPin->sahip(), yazan);
}

TEST_F(OrtakUyapSirasiTesti, aCallerThatLeavesNeverReachesThePortalNorKeepsTheTurn)
{
    // A scope of its own, so that dropping it ends the caller of a while the portal still holds
    // its call.
    auto giden = std::make_unique<GorevKapsami>();
    giden->baslat(sor(u"a"_s, {.yontem = u"POST"_s, .yol = u"/uyap/connect"_s}));
    const auto aralikta = iste(u"aralikta"_s);
    iste(u"sirada"_s).iptalEt();
    iste(u"b"_s);
    // The turn passes to aralikta, which has to sit out the interval and is then cancelled in the
    // middle of it. Either departure would block b if the turn were not given back.
    giden.reset();
    dondur();
    aralikta.iptalEt();
    dondur();
    ilerlet(1'200);
    EXPECT_EQ(gelenler(), u"a b");
}

TEST_F(OrtakUyapSirasiTesti, aDisconnectWaitsForNoAnswerAndNothingThatWaitedFollowsIt)
{
    const auto kes = [this] {
        kapsam.baslat(sor(u"kes"_s, {.yontem = u"POST"_s, .yol = u"/uyap/disconnect"_s}, {},
                          UyapIslemi::baglantiyiKes));
        dondur();
    };
    iste(u"a"_s);
    yanitla();
    iste(u"aralikta"_s);
    iste(u"sirada"_s, uzak);
    kes();
    // Two intervals, enough for both waiting calls to show up if they had been kept.
    ilerlet(1'200);
    ilerlet(1'200);
    EXPECT_EQ(gelenler(), u"a kes");
    for (const auto& ad : {u"aralikta"_s, u"sirada"_s})
        EXPECT_EQ(yanitlar[ad].govde.value_or(JSONDegeri())[u"gonderilmedi"], JSONDegeri(true))
            << qPrintable(ad);
    iste(u"yanitsiz"_s);
    kes();
    // The clock has not moved since yanitsiz was sent and it has no answer, so the disconnect
    // waits for neither the spacing nor the reply.
    EXPECT_EQ(gelenler(), u"a kes yanitsiz kes");
}

TEST_F(OrtakUyapSirasiTesti, aComputerThatIsNoStationQueuesNothing)
{
    istasyon = false;
    iste(u"a"_s);
    iste(u"b"_s);
    // Both arrive with no answer and no clock step between them: away from a station there is no
    // queue.
    EXPECT_EQ(gelenler(), u"a b");
}

} // namespace
} // namespace kovenar::hizmet
