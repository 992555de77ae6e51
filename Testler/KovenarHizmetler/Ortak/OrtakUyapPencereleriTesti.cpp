#include "KovenarHizmetler/Ortak/OrtakUyapPencereleri.h"

#include "KovenarHizmetler/Ortak/OrtakPencereHatasi.h"
#include "Testler/Ciftler/ElleSaat.h"
#include "Testler/Ciftler/HataBekle.h"
#include "Testler/Ciftler/Json.h"
#include "Testler/Ciftler/SahteWebOturumu.h"

#include <gtest/gtest.h>

namespace kovenar::hizmet {
namespace {

using namespace deneme;
using namespace uyap;

class OrtakUyapPencereleriTesti : public testing::Test, public HTTPIstemciPortu
{
protected:
    OrtakUyapPencereleriTesti()
    {
        // The inner lambda keeps a reference to the page, so a page must outlive its requests; the
        // tests reach the pages through web->oturumlar.
        web->hazirla = [this](SahteWebOturumu& sayfa) {
            sayfa.yanitla = [this, &sayfa](SayfaIstegi istek) { return portal(sayfa, std::move(istek)); };
        };
    }

    // Any path but the log-in page gets status 200 with web1 as its body, the log-out included.
    // The log-in page itself never answers: it fills the cookie jar if cerezVerir is set and then
    // fails.
    Gorev<SayfaYaniti> portal(SahteWebOturumu& sayfa, SayfaIstegi istek)
    {
        // Nobody else holds this fresh Bekleyis, so the request hangs for good, like a portal that
        // has stopped answering.
        if (hepsiSusar)
            co_await Bekleyis<void>();
        if (istek.url.path() != u"/login.uyap")
            co_return SayfaYaniti{200, istek.url, {}, web1};
        // The lower-case name and the leading dot of the domain are deliberate variations: a
        // log-in has to recognise this cookie as the session of avukat.uyap.example.
        if (cerezVerir)
            sayfa.cerezKutusu = {{.ad = u"jsessionid"_s, .deger = u"ilk"_s, .alan = u".uyap.example"_s}};
        // The failure comes after the cookie is set, so a log-in that succeeds must have been
        // judged by the cookie jar and not by this page's answer.
        throw SayfaHatasi::ag(u"koptu"_s);
    }
    Gorev<GelenYanit> gonder(GidenIstek istek) override
    {
        disaridan.push_back(istek);
        co_return GelenYanit();
    }
    Gorev<OrtakGirisImzasi> imzaIste(QString id)
    {
        // Noted before the wait, so a test can read the id of a window whose signature is still on
        // its way.
        imzalananlar << id;
        if (imzaGelince)
            co_await *imzaGelince;
        // The characters +, / and = change their meaning in a query, which shows whether the
        // signature gets percent-encoded.
        co_return OrtakGirisImzasi{u"a+/="_s, u"7"_s, {}};
    }
    Gorev<JSONDegeri> bildir(QStringList acik)
    {
        bildirilenler << acik;
        if (hepsiSusar)
            co_await Bekleyis<void>();
        // The exchange empties the field before waiting, so one report is held back and those
        // after it pass straight through.
        if (const auto yolda = std::exchange(bildirimGelince, std::nullopt))
            co_await *yolda;
        co_return JSONDegeri::Nesne{{u"toplam"_s, acik.size()}};
    }
    QString ac() { return *bekle(pencereler.ac(u"b"_s))[u"pencereId"].metinDegeri(); }
    template <class T>
    void baslat(Gorev<T> gorev)
    {
        // The task is a parameter and not a capture, because the lambda object is gone before the
        // coroutine ends while parameters live in its frame. The counter rises only if the task
        // ends without an exception.
        kapsam.baslat([](Gorev<T> g, int& sayac) -> Gorev<void> {
            co_await std::move(g);
            ++sayac;
        }(std::move(gorev), biten));
        dondur();
    }

    ElleSaat saat;
    const std::shared_ptr<SahteWebOturumFabrikasi> web = std::make_shared<SahteWebOturumFabrikasi>();
    QByteArray web1 = R"({"success":true})";
    bool cerezVerir = true;
    bool hepsiSusar = false;
    // Empty means an answer at once; a value holds the answer back until the test resolves it.
    std::optional<Bekleyis<void>> imzaGelince, bildirimGelince;
    QStringList imzalananlar;
    QList<QStringList> bildirilenler;
    std::vector<GidenIstek> disaridan;
    int biten = 0;
    // The two slashes at the end of the address must not show up in the requests, which are
    // expected with a single one.
    OrtakUyapPencereleri pencereler{{saat, *this, web, u"https://avukat.uyap.example//"_s,
                                     [this](QString id, QString) { return imzaIste(id); },
                                     [this](QStringList acik) { return bildir(acik); }}};
    // Declared last and so destroyed first, before the members that its tasks still refer to.
    GorevKapsami kapsam;
};

TEST_F(OrtakUyapPencereleriTesti, upToFiveWindowsLogInWithTheStationsSignature)
{
    const auto yanit = bekle(pencereler.ac(u"b"_s));
    EXPECT_EQ(yanit, json(R"({"ok":true,"yerel":1,"sinir":5,"oturum":{"toplam":1}})")
                         .birlestir({{u"pencereId"_s, imzalananlar[0]}}));
    const auto& sayfa = *web->oturumlar[0];
    EXPECT_EQ(sayfa.istekler[0].url.toEncoded(),
              "https://avukat.uyap.example/web1.uyap?signature=a%2B%2F%3D&txId=7");
    EXPECT_EQ(sayfa.istekler[1].referer, u"https://avukat.uyap.example/"_s);
    EXPECT_TRUE(sayfa.gorunur);

    for (int i = 0; i < 4; ++i)
        ac();
    // One window plus the four from the loop make five, so this sixth is refused, and before a web
    // session is created for it: the factory still counts five.
    const auto hata = hatasi<OrtakPencereHatasi>(pencereler.ac(u"b"_s));
    EXPECT_EQ(hata.kod, u"UYAP_OTURUM_SINIRI");
    EXPECT_EQ((*hata.yanit().govde)[u"oturum"], json(R"({"yerel":5,"sinir":5})"));
    EXPECT_EQ(web->oturumlar.size(), 5u);
    EXPECT_EQ(bildirilenler.last(), imzalananlar);
    EXPECT_EQ(bekle(pencereler.durum())[u"pencereler"].dizi()[0][u"acilis"], u"2025-10-09T08:53:20.000Z"_s);
}

TEST_F(OrtakUyapPencereleriTesti, aFailedLogInLeavesNoWindowAndFreesItsPlaceAtTheStation)
{
    const QString genel = u"UYAP imza doğrulaması başarısız."_s;
    // Each row is a body for the signature request and the error it must lead to. Success has to
    // be the boolean true, not the text "true"; a message of 400 characters is cut to 300; a
    // message about the session limit gets the limit's own code. The last row is accepted by the
    // portal but brings no cookie.
    const struct
    {
        QByteArray web1;
        QString kod, ileti;
    } haller[]{
        {"<html>", u"WEB1_FAIL"_s, genel},
        {R"({"success":"true"})", u"WEB1_FAIL"_s, genel},
        {R"({"message":")" + QByteArray(400, 'x') + "\"}", u"WEB1_FAIL"_s, QString(300, u'x')},
        {R"({"message":"OTURUM SINIRI aşıldı"})", u"UYAP_OTURUM_SINIRI"_s,
         u"UYAP oturum sınırına ulaşıldı (5). Önce bir oturumu kapatın."_s},
        {R"({"success":true})", u"NO_SESSION"_s, u"UYAP oturumu kurulamadı."_s},
    };
    cerezVerir = false;
    for (const auto& hal : haller) {
        web1 = hal.web1;
        bildirilenler.clear();
        const auto hata = hatasi(pencereler.ac(u"b"_s));
        dondur();
        EXPECT_EQ(hata.kod, hal.kod);
        EXPECT_EQ(hata.ileti, hal.ileti);
        EXPECT_TRUE(web->oturumlar.back()->kapali);
        // A list holding one empty list: exactly one report went out after the failure, and it
        // names no window.
        EXPECT_EQ(bildirilenler, QList<QStringList>(1));
    }
}

TEST_F(OrtakUyapPencereleriTesti, noReportLetsTheStationForgetAWindowThatIsLoggingIn)
{
    // Copies share one state, so resolving this one releases the report that waits on the copy in
    // bildirimGelince.
    const Bekleyis<void> eskiBildirim;
    bildirimGelince = eskiBildirim;
    baslat(pencereler.durum());
    imzaGelince.emplace();
    baslat(pencereler.ac(u"b"_s));
    // The report under way was made before this window existed. Were the signature asked for now,
    // that older list could reach the station later and wipe out the new window's place.
    EXPECT_TRUE(imzalananlar.isEmpty());
    eskiBildirim.coz();
    dondur();
    ASSERT_EQ(imzalananlar.size(), 1);

    EXPECT_EQ(hatasi(pencereler.ac(u"b"_s)).kod, u"UYAP_AC_SURUYOR");
    EXPECT_EQ(bekle(pencereler.durum())[u"aciliyor"], JSONDegeri(true));
    // The window counts as open in reports while it still waits for its signature.
    EXPECT_EQ(bildirilenler.last(), imzalananlar);

    // Leaving the station takes that window along.
    bekle(pencereler.tumunuKapat());
    dondur();
    EXPECT_TRUE(web->oturumlar[0]->kapali);
    EXPECT_TRUE(web->oturumlar[0]->istekler.empty());
}

TEST_F(OrtakUyapPencereleriTesti, aWindowLogsOutOnceFromInsideOrWithItsCookies)
{
    const QString birinci = ac(), ikinci = ac();
    auto& elle = *web->oturumlar[1];
    // The second domain is a textual ending of avukat.uyap.example but does not start at a dot, so
    // its cookie must not be sent along.
    elle.cerezKutusu = {{.ad = u"JSESSIONID"_s, .deger = u"yeni"_s, .alan = u"avukat.uyap.example"_s},
                        {.ad = u"yabanci"_s, .deger = u"x"_s, .alan = u"ap.example"_s}};
    bildirilenler.clear();
    // After a minute one report names both windows. The log-out below still sends the value "yeni"
    // from a jar emptied by then, so the cookies have to be copied before that.
    saat.ilerlet(60'000);
    dondur();
    EXPECT_EQ(bildirilenler, (QList<QStringList>{{birinci, ikinci}}));

    elle.cerezKutusu.clear();
    elle.kullaniciKapatti();
    // The user's closing and this call concern the same window, yet one log-out goes out.
    baslat(pencereler.kapat(ikinci));
    ASSERT_EQ(disaridan.size(), 1u);
    EXPECT_EQ(disaridan[0].adres, u"https://avukat.uyap.example/kill_session.uyap");
    EXPECT_EQ(disaridan[0].basliklar[1].second, "JSESSIONID=yeni");
    EXPECT_EQ(bildirilenler.last(), QStringList{birinci});

    // This window is still open, so it logs out through its own page and the number of outside
    // requests stays at one.
    bekle(pencereler.kapat(birinci));
    EXPECT_EQ(web->oturumlar[0]->istekler.back().url.path(), u"/kill_session.uyap");
    EXPECT_TRUE(web->oturumlar[0]->kapali);
    EXPECT_EQ(disaridan.size(), 1u);
    dondur();
    EXPECT_EQ(saat.bekleyenSayisi(), 0u);
}

TEST_F(OrtakUyapPencereleriTesti, fiveWindowsAndADeadStationHoldUpQuittingForFourSeconds)
{
    for (int i = 0; i < 5; ++i)
        ac();
    hepsiSusar = true;
    baslat(pencereler.tumunuKapat());
    // All five log-outs are sent before the clock moves; one after another, their waits would add
    // up.
    for (const auto& sayfa : web->oturumlar)
        EXPECT_EQ(sayfa->istekler.back().url.path(), u"/kill_session.uyap");
    // Together 4,000 ms. dondur() runs between the steps so that a wait begun after the first can
    // run out in the second.
    for (const qint64 ms : {3'000, 1'000}) {
        saat.ilerlet(ms);
        dondur();
    }
    EXPECT_EQ(biten, 1);
    for (const auto& sayfa : web->oturumlar)
        EXPECT_TRUE(sayfa->kapali);
}

} // namespace
} // namespace kovenar::hizmet
