/*
 * Drives the portal client through whole sessions: log-in by card or window, reads, writes and
 * documents, expiry, disconnect and automatic log-in. A test sets how the portal, the card or the
 * page behaves, starts a task on the client, and compares its error code, the client's state and
 * what reached the portal. Time is a clock moved by hand and tasks get on as the event loop is
 * turned, so the order of advancing, turning and releasing decides which case is met. Steps within
 * a test build on the session and counts left by the steps before.
 */
#include "KovenarUyap/Avukat/UyapHatalari.h"
#include "Testler/Ciftler/HazirOlan.h"
#include "Testler/Ciftler/PortalOrtami.h"

#include <gtest/gtest.h>

#include <QUrlQuery>

using namespace kovenar;
using namespace kovenar::uyap;
using deneme::dondur;
using deneme::elle;
using deneme::SahtePortal;
using Ariza = SahtePortal::Ariza;

namespace {

const QString pin = u"123456"_s;

// The client with its page in a session that speaks real HTTP to the stand-in portal.
struct UyapAvukat : testing::Test, deneme::PortalOrtami
{
    UyapAvukat() { tarifle(); }

    // The pointer to the client is fetched anew after the restart and the recipe loaded again, so
    // a test goes on using istemci as before.
    void yenidenBaslat()
    {
        PortalOrtami::yenidenBaslat();
        tarifle();
    }
    void tarifle()
    {
        istemci = &modul->avukat();
        istemci->tarifYukle(deneme::SahtePortalVerileri::tarif(), YerelIstek::Kapsam::tarayici);
    }
    // The code of the error, or its text when it has none.
    template <class T>
    QString hatasi(Gorev<T> gorev)
    {
        // An empty string stands for success. The task's result is dropped, and an exception that
        // is not a UyapHatasi goes on to fail the test.
        try {
            calistir(std::move(gorev));
            return {};
        } catch (const UyapHatasi& h) {
            return h.kod.value_or(h.ileti);
        }
    }
    void bekle(qint64 ms)
    {
        // The clock moves one second at a time with the loop turned after each, so a timer set by
        // code that woke in one step can still fire in a later one. Part of a second counts as a
        // whole: 1,500 would advance 2,000.
        for (qint64 gecen = 0; gecen < ms; gecen += 1'000) {
            saat.ilerlet(1'000);
            dondur();
        }
    }
    UyapJSON durum(const QString& uye) { return calistir(istemci->oturumDurumu(false))[uye]; }
    static UyapFetchGirdisi oku(const QString& yol = u"/dosya_listesi_sorgula_brd.ajx"_s)
    {
        return UyapFetchGirdisi(yol, u"post"_s, UyapJSON::Nesne());
    }
    // The write these tests use: a file upload, which the client must not send twice.
    static UyapFetchGirdisi yaz()
    {
        UyapFetchGirdisi girdi(u"/dosyaya_evrak_gonder_brd.ajx"_s, u"POST"_s);
        girdi.multipart = UyapJSON::Nesne{{u"file_1"_s, UyapJSON::Nesne{{u"base64"_s, u"AAAA"_s}}}};
        return girdi;
    }

    UyapAvukatIstemcisi* istemci = nullptr;
};

} // namespace

TEST_F(UyapAvukat, kartlaGirerDosyaVeEvrakOkurCikar)
{
    // The stream is taken before the log-in, so the changes of the whole test gather in it and are
    // compared in order at the end.
    Akis<PortalOturumBilgisi> oturumlar = istemci->oturumAkisi();
    std::optional<KartPini> sonrakiPin;
    istemci->eimzaGirisiSonrasiAyarla([&](KartPini p, bool) -> Gorev<void> {
        sonrakiPin = p;
        // The log-in below must still report CONNECTED, so a failure in this hook may not spoil
        // it. The co_return after the throw is not reached, but it makes the lambda a coroutine;
        // without it the exception would leave at the call instead of through the task.
        throw std::runtime_error("unheard");
        co_return;
    });
    const KartHedefi kart{KartYolu::surucu, u"42"_s};
    EXPECT_EQ(calistir(istemci->eimzaIleGiris(elle(pin).hedefle(kart)))[u"status"], UyapJSON(u"CONNECTED"_s));
    // What the hook receives is not the typed PIN as it came: the text is the same, but the target
    // now carries the identity number of the card's owner and the PIN no longer counts as typed by
    // hand.
    EXPECT_EQ(sonrakiPin->metin(), pin);
    EXPECT_EQ(sonrakiPin->hedef(), (KartHedefi{KartYolu::surucu, u"42"_s, eimza->tcKimlikNo}));
    EXPECT_FALSE(sonrakiPin->elleMi());
    EXPECT_EQ(calistir(istemci->kartaBagla(elle(pin))).sahip(), eimza->tcKimlikNo);
    ASSERT_EQ(portal.yollar().first(2), (QStringList{u"/web1.uyap"_s, u"/login.uyap"_s}));
    // Gives a copy of the first request for the path. The path must have been requested already,
    // since the result of find is dereferenced unchecked; the ASSERT above sees to that for the
    // two log-in steps.
    const auto istek = [&](const QString& yol) {
        return *std::ranges::find(portal.istekler(), yol, [](const auto& i) { return i.yol; });
    };
    const auto dogrulama = istek(u"/web1.uyap"_s);
    // The signature holds characters that mean something else in a query, so plus, slash and
    // equals sign must arrive as %2B, %2F and %3D, and the space in txId as %20.
    EXPECT_EQ(dogrulama.sorgu, u"signature=imza%2B%2F%3DQWRh&txId=tx%201"_s);
    EXPECT_EQ(dogrulama.referer, u"/giris"_s);
    EXPECT_EQ(istek(u"/login.uyap"_s).govde, "{}");
    EXPECT_EQ(durum(u"oturumTuru"_s), UyapJSON(u"eimza"_s));

    const auto liste = calistir(istemci->fetch(oku())).yanitJSON();
    EXPECT_EQ(liste[u"data"].dizi().value(0).dizi().size(), 5);
    EXPECT_EQ(portal.istekler().back().referer, u"/dosya-sorgulama"_s);
    const auto belge = [&](const std::optional<QString>& format) {
        // The file's id is 2^53 + 1, the first whole number a double cannot hold, so it stays
        // exact only as text. The document's id comes with quotation marks around it and must work
        // all the same.
        return calistir(istemci->belge(u"\"710001\""_s, u"9007199254740993"_s, format, [] { return false; }));
    };
    EXPECT_TRUE(belge({})[u"base64"].metinDegeri()->startsWith("JVBERi"_L1));
    const auto udf = belge(u"udf"_s);
    EXPECT_EQ(udf[u"contentType"], UyapJSON(u"application/octet-stream"_s));
    EXPECT_TRUE(udf[u"base64"].metinDegeri()->startsWith("UEsDB"_L1));

    calistir(istemci->kes());
    EXPECT_FALSE(portal.oturumVar());
    EXPECT_TRUE(sayfa().kapali);
    using enum BaglantiDurumu;
    const Sahip sahip = eimza->tcKimlikNo;
    // The number goes from 0 to 1 when the log-in starts and stays 1 after the close, so it tells
    // sessions apart and not states. The owner is known as soon as the session is connected; the
    // name follows as a change of its own.
    for (const auto& beklenen :
         {PortalOturumBilgisi{kapali, 0}, PortalOturumBilgisi{baglaniyor, 1},
          PortalOturumBilgisi{bagli, 1, sahip}, PortalOturumBilgisi{bagli, 1, sahip, u"Deniz Örnek"_s},
          PortalOturumBilgisi{kapali, 1}})
        EXPECT_EQ(deneme::hazirOlan(oturumlar), beklenen);
    EXPECT_FALSE(deneme::hazirOlan(oturumlar));
}

TEST_F(UyapAvukat, girisHatalariniAnlatir)
{
    // A PIN this short is turned down before a page is opened or the card is asked.
    EXPECT_EQ(hatasi(istemci->eimzaIleGiris(elle(u"123"_s))), u"NO_PIN"_s);
    EXPECT_TRUE(web->oturumlar.empty());

    EXPECT_EQ(hatasi(istemci->eimzaIleGiris(elle(u"yanlis"_s))), u"SIGN_FAIL"_s);
    EXPECT_EQ(durum(u"hata"_s), UyapJSON(u"İmza alınamadı (PIN yanlış olabilir): PIN hatalı"_s));
    EXPECT_TRUE(sayfa().kapali);

    // From here each fault is set just before the attempt that is to meet it, and the failed
    // attempt uses it up. The same WEB1_FAIL comes with different texts, so the text in the status
    // is compared as well.
    portal.arizala(u"/web1.uyap"_s, Ariza::htmlSayfa);
    EXPECT_EQ(hatasi(istemci->eimzaIleGiris(elle(pin))), u"WEB1_FAIL"_s);
    EXPECT_EQ(durum(u"hata"_s), UyapJSON(u"UYAP imza doğrulaması başarısız."_s));
    portal.arizala(u"/web1.uyap"_s, Ariza::icHata);
    EXPECT_EQ(hatasi(istemci->eimzaIleGiris(elle(pin))), u"WEB1_FAIL"_s);
    EXPECT_EQ(durum(u"hata"_s), UyapJSON(u"UYAP'ın giriş adresi HTTP 500 verdi. Beklenmeyen hata."_s));
    portal.arizala(u"/login.uyap"_s, Ariza::kopuk);
    EXPECT_EQ(hatasi(istemci->eimzaIleGiris(elle(pin))), u"NO_SESSION"_s);
    portal.arizala(u"/web1.uyap"_s, Ariza::robot);
    // This attempt goes through the guarded log-in, unlike those before it. That is why the guard
    // has seen exactly one error although several attempts have failed by now.
    EXPECT_EQ(hatasi(istemci->korumaliGiris(elle(pin))), u"ROBOT"_s);
    EXPECT_EQ(durum(u"soguma"_s)[u"kod"], UyapJSON(u"ROBOT"_s));
    EXPECT_EQ(pinKoruma->gorulenHatalar.size(), 1U) << "the guard must recognise the error";

    // The page is tried four times in all. With three drops the fourth try succeeds, and the
    // status still shows the notice of the last retry, 3/4; with four drops, as set further down,
    // no try is left and the log-in fails.
    portal.arizala(u"/"_s, Ariza::kopuk, 3);
    EXPECT_EQ(hatasi(istemci->eimzaIleGiris(elle(pin))), u""_s) << "the fourth try loads the page";
    EXPECT_EQ(durum(u"hata"_s), UyapJSON(u"UYAP bağlantısı geçici koptu — yeniden deneniyor (3/4)…"_s));
    EXPECT_EQ(durum(u"soguma"_s), UyapJSON()) << "a log-in ends the rest after a robot check";
    portal.arizala(u"/"_s, Ariza::kopuk, 4);
    EXPECT_EQ(hatasi(istemci->eimzaIleGiris(elle(pin))), u"UYAP_ULASILAMADI"_s);

    const int imzalar = eimza->imzaSayisi;
    // The page opens as usual but ends up at an address outside the portal. Comparing the count of
    // signatures from before shows that the card was not asked.
    web->hazirla = [this](deneme::SahteWebOturumu& o) {
        deneme::PortalaBagliOturum::bagla(o, http);
        o.yonlendirilen = QUrl(u"https://duyuru.ornek.invalid/bakim"_s);
    };
    EXPECT_EQ(hatasi(istemci->eimzaIleGiris(elle(pin))), u"UYAP_ULASILAMADI"_s);
    EXPECT_EQ(eimza->imzaSayisi, imzalar) << "the card signs only for the portal's own page";
}

TEST_F(UyapAvukat, gecilenGirisKendiSayfasiniKapatir)
{
    const Bekleyis<void> ilkKart;
    // Only the first signature is held up. The count is already 1 while the card is busy, so the
    // second log-in finds 2, does not wait, and can overtake the first.
    eimza->imzalarken = [&]() -> Gorev<void> {
        if (eimza->imzaSayisi == 1)
            co_await ilkKart;
    };
    GorevKapsami kapsam;
    Gorev<UyapJSON> ilk = kapsam.yurut(istemci->eimzaIleGiris(elle(pin)));
    ASSERT_TRUE(dondur([&] { return eimza->imzaSayisi == 1; }));
    EXPECT_EQ(hatasi(istemci->eimzaIleGiris(elle(pin))), u""_s);
    // The card answers the first log-in only now, when the second has a session. The late one must
    // end as cancelled and close its own page, the first, without touching the page of the session
    // in use.
    ilkKart.coz();
    EXPECT_EQ(hatasi(std::move(ilk)), u"GIRIS_IPTAL"_s);
    ASSERT_EQ(web->oturumlar.size(), 2U);
    EXPECT_TRUE(web->oturumlar[0]->kapali);
    EXPECT_FALSE(web->oturumlar[1]->kapali);
    EXPECT_EQ(istemci->durum(), UyapOturumDurumu::bagli);

    // The user gives up while the card refuses the PIN: the guard must hear of it all the same.
    const Bekleyis<void> sonKart;
    eimza->imzalarken = [&]() -> Gorev<void> { co_await sonKart; };
    Gorev<void> yanlis = kapsam.yurut(istemci->korumaliGiris(elle(u"yanlis"_s)));
    // The third signature of this test: the overtaken log-in, the one that overtook it, and now
    // the wrong PIN.
    ASSERT_TRUE(dondur([&] { return eimza->imzaSayisi == 3; }));
    // The disconnect begins while the card is still busy, and only then does the card refuse. The
    // log-in must end with SIGN_FAIL and not as cancelled, because the guard learns of a wrong PIN
    // from that code.
    Gorev<UyapJSON> kesilen = kapsam.yurut(istemci->kes());
    dondur();
    sonKart.coz();
    calistir(std::move(kesilen));
    EXPECT_EQ(hatasi(std::move(yanlis)), u"SIGN_FAIL"_s);
    ASSERT_FALSE(pinKoruma->gorulenHatalar.empty());
    EXPECT_EQ(pinKoruma->gorulenHatalar.back().kod, u"SIGN_FAIL"_s);

    // A card that never answers.
    eimza->imzalarken = []() -> Gorev<void> { co_return; };
    portal.arizala(u"/login.uyap"_s, Ariza::yavas);
    Gorev<UyapJSON> ikinci = kapsam.yurut(istemci->eimzaIleGiris(elle(pin)));
    // The second request for this address: the log-in that overtook the first made one, while the
    // cancelled one and the one with the wrong PIN did not get this far. The card signs at once
    // here; it is the portal's answer that is awaited when the disconnect comes.
    ASSERT_TRUE(dondur([&] { return portal.kacKez(u"/login.uyap"_s) == 2; }));
    calistir(istemci->kes());
    EXPECT_EQ(istemci->durum(), UyapOturumDurumu::bagliDegil);
    EXPECT_TRUE(sayfa().kapali);
}

TEST_F(UyapAvukat, pencereGirisiniIzler)
{
    istemci->onbellek().yaz(u"X"_s, u"1"_s, u"safahat"_s, 1);
    EXPECT_EQ(calistir(istemci->baglan())[u"status"], UyapJSON(u"CONNECTING"_s));
    EXPECT_TRUE(web->oturumlar[0]->gorunur);
    web->oturumlar[0]->kullaniciKapatti();
    bekle(3'000);
    EXPECT_EQ(durum(u"hata"_s), UyapJSON(u"Giriş penceresi kapatıldı."_s));
    EXPECT_EQ(istemci->durum(), UyapOturumDurumu::bagliDegil);

    calistir(istemci->baglan());
    auto& sayfa = *web->oturumlar[1];
    // A session cookie alone is no log-in, nor is a page at another host. The window counts as
    // logged in once the cookie is there and the page is one of the portal's own past the log-in
    // page; the steps below add these one by one.
    sayfa.cerezKutusu.push_back({u"x-jsessionid"_s, u"1"_s, {}, {}, false, false, {}});
    bekle(4'000);
    EXPECT_EQ(istemci->durum(), UyapOturumDurumu::baglaniyor) << "still on the log-in page";
    sayfa.adres = QUrl(u"https://kimlik.ornek.invalid/onay"_s);
    bekle(4'000);
    EXPECT_EQ(istemci->durum(), UyapOturumDurumu::baglaniyor) << "on the way, at somebody else's page";
    sayfa.adres = QUrl(portal.koken() + u"/anasayfa"_s);
    // The portal has its bad moment: it is asked again.
    int soru = 0;
    // The first answer has no identity number, the later ones do. So the session is connected
    // while its owner is still unknown, and the second question, asked within the next 20 seconds,
    // fills in the owner. The count of 2 below shows that the asking then stops.
    sayfa.yanitla = [&soru](SayfaIstegi istek) -> Gorev<SayfaYaniti> {
        const QByteArray govde = soru++ ? R"({"tcKimlikNo":"10000000146"})" : R"({"message":"Bakım"})";
        co_return SayfaYaniti{200, istek.url, {}, govde};
    };
    bekle(3'000);
    EXPECT_EQ(istemci->durum(), UyapOturumDurumu::bagli);
    sayfa.kullaniciKapatti();
    EXPECT_FALSE(sayfa.kapali) << "closing the window only hides it now";
    EXPECT_FALSE(istemci->oturum().sahip) << "anyone may have logged in";
    bekle(20'000);
    EXPECT_EQ(istemci->oturum().sahip, u"10000000146"_s);
    EXPECT_EQ(istemci->onbellek().sahip(), u"10000000146"_s);
    EXPECT_EQ(soru, 2);

    calistir(istemci->baglan());
    // Fifteen minutes are 900 seconds; the ten on top let the watching step that follows the
    // deadline run.
    bekle(910'000);
    EXPECT_EQ(durum(u"hata"_s), UyapJSON(u"Giriş süresi doldu (15 dakika)."_s));
}

TEST_F(UyapAvukat, pencereninOturumuBaskaSitedeDeSurer)
{
    // The same walk is made twice, with the window left open and with it closed by the user, which
    // only hides it. Up to the return to the log-in page both must behave alike.
    for (const bool acik : {true, false}) {
        calistir(istemci->baglan());
        auto& s = sayfa();
        s.yanitla = [](SayfaIstegi istek) -> Gorev<SayfaYaniti> {
            co_return SayfaYaniti{200, istek.url, {}, R"({"tcKimlikNo":"10000000146"})"};
        };
        s.cerezKutusu.push_back({u"JSESSIONID"_s, u"1"_s, {}, {}, false, false, {}});
        s.adres = QUrl(portal.koken() + u"/anasayfa"_s);
        bekle(3'000);
        if (!acik)
            s.kullaniciKapatti();
        // Both the address and the event are needed: the client can read the one at any time and
        // is told of the move by the other.
        const auto gez = [&](const QString& adres) {
            s.adres = QUrl(adres);
            s.olay(SayfaGezindi{*s.adres});
            dondur();
        };
        gez(u"https://haberler.ornek.invalid/giris"_s);
        EXPECT_EQ(istemci->durum(), UyapOturumDurumu::bagli);
        EXPECT_EQ(calistir(istemci->fetch(oku())).status, 200);
        // One opened page means that the read went out from where she is, without the client
        // taking the window back to the portal.
        EXPECT_EQ(s.acilanlar.size(), 1u) << "the page is hers";
        gez(portal.koken() + u"/giris"_s);
        // With the window open she can log in again herself, so the session simply ends; with it
        // hidden it counts as expired.
        EXPECT_EQ(istemci->durum(), acik ? UyapOturumDurumu::bagliDegil : UyapOturumDurumu::suresiDoldu)
            << "nothing logs in by itself beside the user";
        if (!acik)
            continue;
        gez(u"https://haberler.ornek.invalid/"_s);
        EXPECT_EQ(istemci->durum(), UyapOturumDurumu::bagliDegil);
        // Leaving for another site did not bring the session back, but a portal page after the
        // log-in page does, once the watch has had its three seconds.
        gez(portal.koken() + u"/anasayfa"_s);
        bekle(3'000);
        EXPECT_EQ(istemci->durum(), UyapOturumDurumu::bagli) << "she has logged in again in the same window";
    }
}

TEST_F(UyapAvukat, theWindowAtWhichSheWorksIsLeftToHerAndItsNextLogInIsFollowed)
{
    // With a PIN stored, automatic log-in has what it needs, so a refusal below comes from the
    // state of the window.
    pinKoruma->sakliPin = pin;
    calistir(istemci->baglan());
    auto& s = sayfa();
    bool bitti = false;
    // While bitti is set, each answer claims to come from the log-in page, as after a redirect.
    // The next request then tells the client that the session is over, though the window has not
    // moved.
    s.yanitla = [&](SayfaIstegi istek) -> Gorev<SayfaYaniti> {
        const QUrl giris(portal.koken() + u"/giris"_s);
        co_return SayfaYaniti{200, bitti ? giris : istek.url, {}, R"({"tcKimlikNo":"10000000146"})"};
    };
    s.cerezKutusu.push_back({u"JSESSIONID"_s, u"1"_s, {}, {}, false, false, {}});
    const auto gez = [&](const QString& yol) {
        s.adres = QUrl(portal.koken() + yol);
        s.olay(SayfaGezindi{*s.adres});
        bekle(3'000);
    };
    gez(u"/anasayfa"_s);
    // Lets the session expire by a request and not by a move of the window. A failed ASSERT leaves
    // only this lambda, not the test.
    const auto biter = [&] {
        ASSERT_EQ(istemci->durum(), UyapOturumDurumu::bagli);
        bitti = true;
        calistir(istemci->fetch(oku()));
        ASSERT_EQ(istemci->durum(), UyapOturumDurumu::suresiDoldu) << "the program knows first";
    };
    const auto kendiBaglanir = [&] { return calistir(istemci->otoBaglan())[u"ok"] == UyapJSON(true); };

    biter();
    // A window she is merely looking at keeps automatic log-in away but not one she asks for.
    s.isi = PencereIsi::bakiyor;
    EXPECT_FALSE(kendiBaglanir());
    EXPECT_NO_THROW(istemci->korunanGiris()) << "she has pressed a notification's button";
    // With work half done in the window even the log-in she asks for is refused, until the window
    // itself shows the log-in page further down; there is nothing left to lose then, though isi is
    // unchanged.
    s.isi = PencereIsi::yarim;
    EXPECT_FALSE(kendiBaglanir());
    EXPECT_THROW(istemci->korunanGiris(), KovenarHatasi) << "nor does a click elsewhere take it away";
    // No log-in page has been seen since the expiry, so an inner page proves nothing. The same
    // kind of page counts as a new log-in below, after the window has passed through the log-in
    // page.
    gez(u"/dosya-sorgulama"_s);
    EXPECT_EQ(istemci->durum(), UyapOturumDurumu::suresiDoldu) << "only a page of before";
    gez(u"/giris"_s);
    EXPECT_FALSE(kendiBaglanir());
    EXPECT_NO_THROW(istemci->korunanGiris()) << "she would rather use her card";
    bitti = false;
    gez(u"/anasayfa"_s);
    EXPECT_EQ(istemci->durum(), UyapOturumDurumu::bagli);
    // The session came back through the window alone; the card was not used.
    EXPECT_EQ(eimza->imzaSayisi, 0);

    // She reads in another window what this one shows.
    s.isi = PencereIsi::yok;
    // A request reported by the page is a sign of use just as isi is. It keeps automatic log-in
    // away even with isi at yok, until five minutes have gone by without another; then the page
    // may be closed for a log-in by card.
    s.olay(SayfaIletisi{u"uyapYakala"_s, UyapJSON::Nesne{{u"url"_s, portal.koken() + u"/x.ajx"_s}}});
    dondur();
    biter();
    EXPECT_FALSE(kendiBaglanir());
    EXPECT_FALSE(s.kapali);
    bekle(300'000);
    EXPECT_TRUE(kendiBaglanir());
    EXPECT_TRUE(s.kapali);
}

TEST_F(UyapAvukat, aLogInInTheSameWindowGetsNoneOfTheFormerRequests)
{
    calistir(istemci->baglan());
    auto& s = sayfa();
    const Bekleyis<void> kopus;
    s.yanitla = [&](SayfaIstegi istek) -> Gorev<SayfaYaniti> {
        // The first read stays in the page until kopus is released, and then fails as a dropped
        // connection. Other paths are answered at once, so the window's new log-in can be
        // recognised in the meantime.
        if (istek.url.path() == *oku().path) {
            co_await kopus;
            throw SayfaHatasi::ag(u"Failed to fetch"_s);
        }
        co_return SayfaYaniti{200, istek.url, {}, R"({"tcKimlikNo":"10000000146"})"};
    };
    s.cerezKutusu.push_back({u"JSESSIONID"_s, u"1"_s, {}, {}, false, false, {}});
    const auto gez = [&](const QString& yol) {
        s.adres = QUrl(portal.koken() + yol);
        s.olay(SayfaGezindi{*s.adres});
        bekle(3'000);
    };
    gez(u"/anasayfa"_s);
    ASSERT_EQ(istemci->durum(), UyapOturumDurumu::bagli);
    GorevKapsami kapsam;
    auto okuma = kapsam.yurut(istemci->fetch(oku()));
    auto sirada = kapsam.yurut(istemci->fetch(oku(u"/durusma_sorgula_brd.ajx"_s)));
    dondur();
    // One read is in the page and the other waits behind it. Everything the page is asked after
    // this point belongs to the new log-in.
    const std::size_t once = s.istekler.size();
    gez(u"/giris"_s);
    gez(u"/anasayfa"_s);
    ASSERT_EQ(istemci->durum(), UyapOturumDurumu::bagli);
    // A dropped read is normally sent again. Here the session it belonged to is gone, so both
    // reads must end with OTURUM_YOK, and the only requests since then may be the questions about
    // who has logged in.
    kopus.coz();
    EXPECT_EQ(hatasi(std::move(okuma)), u"OTURUM_YOK"_s);
    EXPECT_EQ(hatasi(std::move(sirada)), u"OTURUM_YOK"_s);
    for (std::size_t i = once; i < s.istekler.size(); ++i)
        EXPECT_EQ(s.istekler[i].url.path(), UcTarifi::kisiselBilgiler);
}

TEST_F(UyapAvukat, portalinKotuGunlerinde)
{
    const struct
    {
        Ariza ariza;
        int kez;
        QString okuma;   // code of the read's error or class
        int okumaSayisi; // how often it reached the portal
        QString yazma;   // the same for a write, which is never repeated
        bool oturumBiter;
    } ornekler[] = {
        {Ariza::yavas, 1, u""_s, 1, u""_s, false},
        {Ariza::giriseAt, 1, u"OTURUM"_s, 1, u"BELIRSIZ"_s, true},
        {Ariza::yetkisiz, 1, u"OTURUM"_s, 1, u"OTURUM"_s, true},
        {Ariza::oturumYok, 1, u"OTURUM"_s, 1, u"BELIRSIZ"_s, true},
        {Ariza::htmlSayfa, 1, u""_s, 1, u"BELIRSIZ"_s, false},
        {Ariza::kopuk, 2, u""_s, 3, u"BELIRSIZ"_s, false},
        {Ariza::kopuk, 3, u"UYAP sunucusuna ulaşılamadı. Bağlantınızı kontrol edip tekrar deneyin."_s, 3,
         u"BELIRSIZ"_s, false},
        {Ariza::yarim, 1, u""_s, 2, u"BELIRSIZ"_s, false},
        {Ariza::kota, 1, u"KOTA"_s, 1, u"KOTA"_s, false},
        {Ariza::robot, 1, u"ROBOT"_s, 1, u"BELIRSIZ"_s, false},
        {Ariza::bakim, 1, u"BAKIM"_s, 1, u"BELIRSIZ"_s, false},
        {Ariza::icHata, 1, u"DIGER"_s, 1, u"BELIRSIZ"_s, false},
        {Ariza::gecitSuresi, 1, u"BAKIM"_s, 1, u"BELIRSIZ"_s, false},
        {Ariza::gecitHatasi, 1, u"BAKIM"_s, 1, u"BELIRSIZ"_s, false},
        {Ariza::bosYanit, 1, u""_s, 1, u"BELIRSIZ"_s, false},
    };
    for (const auto& o : ornekler) {
        SCOPED_TRACE(int(o.ariza));
        const auto sonuc = [&](const UyapFetchGirdisi& girdi) {
            UyapHamYanit yanit;
            // The client, the input and the result are parameters and not captures, because the
            // closure is a temporary and a coroutine keeps its parameters, but not the closure,
            // across suspension.
            const QString hata = hatasi([](auto& i, auto g, auto& y) -> Gorev<void> {
                y = co_await i.fetch(g);
            }(*istemci, girdi, yanit));
            // Troubles come in two ways, as an exception or as an error class in an answer that
            // did arrive. The class wins when there is one.
            return yanit.uyapHata ? yanit.uyapHata->kod : hata;
        };
        for (const bool yazma : {false, true}) {
            // Each case gets a fresh log-in, since the one before may have ended the session. The
            // log is cleared only afterwards, so the log-in's own requests stay out of the counts.
            calistir(istemci->eimzaIleGiris(elle(pin)));
            const auto girdi = yazma ? yaz() : oku();
            portal.gunlukSil();
            portal.arizala(*girdi.path, o.ariza, o.kez);
            EXPECT_EQ(sonuc(girdi), yazma ? o.yazma : o.okuma);
            EXPECT_EQ(portal.kacKez(*girdi.path), yazma ? 1 : o.okumaSayisi);
            if (o.ariza != Ariza::oturumYok || !yazma)
                EXPECT_EQ(istemci->durum() == UyapOturumDurumu::suresiDoldu, o.oturumBiter);
            portal.arizala(*girdi.path, Ariza::yavas);
        }
    }
}

TEST_F(UyapAvukat, documentsLeaveOnlyForAPortalThatAnswers)
{
    const struct
    {
        Ariza ariza;
        int kez;
        QString hata;
    } ornekler[] = {{Ariza::giriseAt, 1, u"EXPIRED"_s}, {Ariza::bakim, 3, u"BAKIM"_s},
                    {Ariza::gecitHatasi, 1, u""_s},     {Ariza::kopuk, 3, UyapHatalari::ulasilamadiMesaji},
                    {Ariza::kopuk, 2, u""_s},           {Ariza::yavas, 1, u""_s}};
    for (const auto& o : ornekler) {
        SCOPED_TRACE(int(o.ariza));
        baglan();
        // The fault hits the probe that precedes an upload, not the upload. With two drops the
        // third probe gets through and the document leaves; with three it stays.
        portal.arizala(UcTarifi::yoklama, o.ariza, o.kez);
        EXPECT_EQ(hatasi(istemci->fetch(yaz())), o.hata);
        // The expected count is the truth of the comparison: 1 when no error is awaited, 0
        // otherwise.
        EXPECT_EQ(portal.kacKez(*yaz().path), o.hata.isEmpty());
    }
    // One log-in page from a living session.
    baglan();
    bool sapti = false;
    // The former handler is copied before it is replaced, as the new one passes on to it all but
    // the first request. A single stray log-in page must lead to another probe and not to expiry.
    const auto asil = sayfa().yanitla;
    sayfa().yanitla = [&](SayfaIstegi istek) -> Gorev<SayfaYaniti> {
        if (!std::exchange(sapti, true))
            co_return SayfaYaniti{200, QUrl(portal.koken() + u"/giris"_s), {}, "<html>Giriş</html>"};
        co_return co_await asil(std::move(istek));
    };
    EXPECT_EQ(hatasi(istemci->fetch(yaz())), QString());
    EXPECT_EQ(istemci->durum(), UyapOturumDurumu::bagli);
}

TEST_F(UyapAvukat, passwordLeavesAtNoDepth)
{
    calistir(istemci->eimzaIleGiris(elle(pin)));
    // The password must go from a nested object, under a key spelled with an escape, from JSON cut
    // off halfway, and from JSON kept as text inside a string, whole or cut. The name beside it
    // must stay, so dropping the whole answer would not pass.
    for (const QByteArray govde :
         {R"([{"a":{"sifre":"gizli"},"ad":"Ali"}])", R"({"\u0073ifre":"gizli","ad":"Ali"})",
          R"({"ad":"Ali","sifre": "g\"gizli","kesi)", R"({"ad":"Ali","ic":"[{\"\u0073ifre\":\"gizli\"}]"})",
          R"({"ad":"Ali","ic":"{\"sifre\":\"gizli\",\"kesi)"}) {
        // The answer is handed to the inner coroutine by value. Its frame then owns it, whatever
        // becomes of the handler and its capture.
        sayfa().yanitla = [govde](SayfaIstegi istek) {
            return [](SayfaYaniti y) -> Gorev<SayfaYaniti> { co_return y; }({200, istek.url, {}, govde});
        };
        const QString yanit = calistir(istemci->fetch(oku())).hamJSON().jsonMetni();
        EXPECT_TRUE(yanit.contains(u"Ali") && !yanit.contains(u"gizli")) << yanit.toStdString();
    }
}

TEST_F(UyapAvukat, somebodyElseInThePageEndsTheSession)
{
    const QString kisisel = u"/avukatKisiselBilgileriSorgula.ajx"_s;
    web->hazirla = [this](deneme::SahteWebOturumu& o) {
        deneme::PortalaBagliOturum::bagla(o, http);
        // The page lands on the log-in page when it opens, so the card's log-in begins there and
        // the first moves reported below may still belong to the way in.
        o.yonlendirilen = QUrl(portal.koken() + u"/giris"_s);
    };
    calistir(istemci->eimzaIleGiris(elle(pin)));
    const auto gez = [&](const QString& yol) {
        sayfa().olay(SayfaGezindi{QUrl(portal.koken() + yol)});
        dondur();
    };
    gez(u"/giris"_s);
    gez(u"/anasayfa"_s);
    EXPECT_EQ(istemci->durum(), UyapOturumDurumu::bagli) << "on its way in";
    // The second visit comes after an inner page was reached, so it can no longer be part of the
    // way in and ends the session. The inner page that follows does not revive it.
    gez(u"/giris"_s);
    EXPECT_EQ(istemci->durum(), UyapOturumDurumu::suresiDoldu);
    gez(u"/anasayfa"_s);
    EXPECT_EQ(hatasi(istemci->fetch(oku())), u"OTURUM_YOK"_s);

    const auto ilk = istemci->oturum();
    calistir(istemci->eimzaIleGiris(elle(pin)));
    EXPECT_EQ(istemci->oturum().sahip, ilk.sahip);
    EXPECT_NE(istemci->oturum().no, ilk.no) << "hers too, but another one";
    // Answers the question for personal details with the given identity number, as if that person
    // were logged in to the page.
    const auto portalDer = [&](const QByteArray& tc) {
        sayfa().yanitla = [tc](SayfaIstegi istek) {
            return [](SayfaYaniti y) -> Gorev<SayfaYaniti> {
                co_return y;
            }({200, istek.url, {}, R"({"tcKimlikNo":")" + tc + R"("})"});
        };
        return calistir(istemci->fetch(oku(kisisel)));
    };
    EXPECT_TRUE(portalDer("1*********6").json) << "masked, it tells nobody's";
    // Another person's number ends the session, and the answer is withheld: expired is set and
    // there is no JSON, so these details do not reach the caller under the former owner's session.
    const auto yanit = portalDer("20000000282");
    EXPECT_TRUE(yanit.expired && !yanit.json);
    EXPECT_EQ(istemci->durum(), UyapOturumDurumu::suresiDoldu);
}

TEST_F(UyapAvukat, whatWaitsAtTheEndOfTheSessionDoesNotLeave)
{
    const Bekleyis<void> serbest;
    calistir(istemci->eimzaIleGiris(elle(pin)));
    // This read is not released in the test. It keeps its place at the portal, so the write
    // started after it has to wait in the queue when the disconnect comes.
    portal.beklet(*oku().path, serbest);
    GorevKapsami kapsam;
    auto okuma = kapsam.yurut(istemci->fetch(oku()));
    ASSERT_TRUE(dondur([&] { return portal.kacKez(*oku().path) == 1; }));
    auto yazma = kapsam.yurut(istemci->fetch(yaz()));
    dondur();
    const qint64 an = saat.simdiMs();
    calistir(istemci->kes());
    EXPECT_LE(saat.simdiMs(), an + 5'000) << "a silent portal holds nobody in her session";
    EXPECT_EQ(hatasi(std::move(yazma)), u"OTURUM_YOK"_s);
    // The read had already left, so it ends without an error of its own, but it is not sent again:
    // the count stays at 1 ten seconds later.
    EXPECT_EQ(hatasi(std::move(okuma)), u""_s);
    bekle(10'000);
    EXPECT_EQ(portal.kacKez(*oku().path), 1);
    calistir(istemci->eimzaIleGiris(elle(pin)));

    // Nor does the next step of what holds the queue.
    UyapFetchGirdisi adim = yaz();
    // Holding the queue lets several requests follow one another without others between them. The
    // step on its way when the disconnect starts may finish; the next is refused although it still
    // has its place.
    adim.sira = calistir(istemci->sirayiTut(PortalOnceligi::avukat, [] { return false; }));
    const Bekleyis<void> ilkAdiminki;
    portal.beklet(*adim.path, ilkAdiminki);
    auto ilkAdim = kapsam.yurut(istemci->fetch(adim));
    ASSERT_TRUE(dondur([&] { return portal.kacKez(*adim.path) == 1; }));
    auto kesme = kapsam.yurut(istemci->kes());
    dondur();
    ilkAdiminki.coz();
    EXPECT_EQ(hatasi(std::move(ilkAdim)), u""_s);
    EXPECT_EQ(hatasi(istemci->fetch(adim)), u"OTURUM_YOK"_s);
    // The place is given up before the disconnect is awaited, so nothing holds the queue any
    // longer while the disconnect runs to its end.
    adim.sira.reset();
    calistir(std::move(kesme));
    EXPECT_EQ(portal.kacKez(*adim.path), 1);
}

TEST_F(UyapAvukat, nextLogInKnowsNothingOfTheFormerSession)
{
    const QString benzer = u"/yurtdisi_cikis_yasagi_sorgula.ajx"_s;
    calistir(istemci->eimzaIleGiris(elle(pin)));
    // The page only reports this address; the test does not request it. The single call counted at
    // the end thus comes from closing the first session, and the second session, closed by kes,
    // must not have inherited it.
    sayfa().olay(SayfaIletisi{u"uyapYakala"_s, UyapJSON::Nesne{{u"url"_s, portal.koken() + benzer}}});
    istemci->onbellek().yaz(u"X"_s, u"1"_s, u"safahat"_s, UyapJSON::Dizi{1});
    ASSERT_TRUE(istemci->onbellek().oku(u"X"_s, u"1"_s, u"safahat"_s));
    deneme::dondur();

    calistir(istemci->baglan());
    EXPECT_FALSE(portal.oturumVar());
    EXPECT_FALSE(istemci->onbellek().oku(u"X"_s, u"1"_s, u"safahat"_s)) << "while the window log-in runs";
    calistir(istemci->eimzaIleGiris(elle(pin)));
    calistir(istemci->kes());
    EXPECT_EQ(portal.kacKez(benzer), 1);
}

TEST_F(UyapAvukat, belgeYerineGeleniBelgeSaymaz)
{
    const struct
    {
        Ariza ariza;
        QString kod;
    } ornekler[] = {{Ariza::htmlSayfa, u"BELGE_DEGIL"_s},
                    {Ariza::bosYanit, u"BELGE_BOS"_s},
                    {Ariza::kota, u"KOTA"_s},
                    {Ariza::robot, u"ROBOT"_s},
                    {Ariza::yarim, u"network TypeError: Failed to fetch"_s},
                    {Ariza::giriseAt, u"EXPIRED"_s}};
    calistir(istemci->eimzaIleGiris(elle(pin)));
    const QString yol = u"/view_document_brd.uyap"_s;
    const auto belge = [&](const QString& evrak) {
        return istemci->belge(evrak, u"820114"_s, {}, [] { return false; });
    };
    // Unlike an ordinary read, a document is asked for once even when its answer breaks off. The
    // case that ends the session stands last, as the others need a live one.
    for (const auto& o : ornekler) {
        portal.gunlukSil();
        portal.arizala(yol, o.ariza);
        EXPECT_EQ(hatasi(belge(u"820201"_s)), o.kod);
        EXPECT_EQ(portal.kacKez(yol), 1);
    }
    EXPECT_EQ(hatasi(belge(u"820201"_s)), u"OTURUM_YOK"_s);
    // There is no session at this point, yet the complaint is about the missing id: the arguments
    // are checked first.
    EXPECT_EQ(hatasi(belge(u""_s)), u"evrakId ve dosyaId gerekli."_s);
}

TEST_F(UyapAvukat, gonderilmemesiGerekeniGondermez)
{
    const auto girdi = [](auto duzenle) {
        UyapFetchGirdisi g = oku();
        duzenle(g);
        return g;
    };
    const struct
    {
        UyapFetchGirdisi girdi;
        QString kod;
    } ornekler[] = {
        {girdi([&](auto& g) { g.sonGecerlilik = 5; }), u"GONDERILMEDI_SURE"_s},
        {girdi([](auto& g) { g.path = u"Undefined/x"_s; }), u"UC_YOK"_s},
        {girdi([](auto& g) {
             g.path = u"/x%74alep.ajx"_s;
             g.kapsam = YerelIstek::Kapsam::mcp;
         }),
         u"MCP_YAZMA_YASAK"_s},
        {girdi([](auto& g) { g.path = u"https://ornek.invalid/x"_s; }),
         u"İzin verilmeyen adres (yalnız UYAP)."_s},
        {girdi([](auto& g) { g.path = u"@ornek.invalid/x"_s; }), u"İzin verilmeyen adres (yalnız UYAP)."_s},
        {girdi([](auto& g) { g.referer = u"dosya-sorgulama"_s; }),
         u"İzin verilmeyen referer (yalnız UYAP)."_s},
        {girdi([](auto& g) { g.istemciAyrildi = [] { return true; }; }), u"ISTEMCI_AYRILDI"_s},
    };
    EXPECT_EQ(hatasi(istemci->fetch(oku())), u"OTURUM_YOK"_s);
    calistir(istemci->eimzaIleGiris(elle(pin)));
    portal.gunlukSil();
    for (const auto& o : ornekler)
        EXPECT_EQ(hatasi(istemci->fetch(o.girdi)), o.kod);
    EXPECT_TRUE(portal.istekler().empty());

    // The outcome of a write whose caller left is kept for the status.
    bool gitti = false;
    UyapFetchGirdisi yazma = yaz();
    // The flag says that the caller has left, and the reset further down destroys the caller's
    // task as well. The write is at the portal by then, so it must run on without either and leave
    // its result in the status.
    yazma.istemciAyrildi = [&] { return gitti; };
    portal.arizala(*yazma.path, Ariza::yavas);
    GorevKapsami kapsam;
    std::optional<Gorev<UyapHamYanit>> cagiran = kapsam.yurut(istemci->fetch(yazma));
    ASSERT_TRUE(dondur([&] { return portal.kacKez(*yazma.path) == 1; }));
    gitti = true;
    cagiran.reset();
    bekle(4'000);
    ASSERT_TRUE(dondur([&] { return durum(u"iletilemeyenYazma"_s).dizi().size() == 1; }));
    const auto kayit = durum(u"iletilemeyenYazma"_s).dizi()[0];
    EXPECT_EQ(kayit[u"sonuc"], UyapJSON(u"yanıt alındı"_s));
    EXPECT_EQ(kayit[u"yol"], UyapJSON(*yazma.path));
    EXPECT_EQ(portal.kacKez(*yazma.path), 1);
}

TEST_F(UyapAvukat, whatHasBecomeUselessInTheQueueDoesNotLeave)
{
    calistir(istemci->eimzaIleGiris(elle(pin)));
    const Bekleyis<void> serbest;
    portal.beklet(*oku().path, serbest);
    GorevKapsami kapsam;
    // The first read occupies the queue so that both writes are accepted while still valid and
    // spoil only while waiting.
    auto ondeki = kapsam.yurut(istemci->fetch(oku()));
    ASSERT_TRUE(dondur([&] { return portal.kacKez(*oku().path) == 1; }));
    bool gitti = false;
    UyapFetchGirdisi suresiDolan = yaz(), cagiraniGiden = yaz();
    suresiDolan.sonGecerlilik = saat.simdiMs() + 1'000;
    cagiraniGiden.istemciAyrildi = [&] { return gitti; };
    auto gec = kapsam.yurut(istemci->fetch(suresiDolan));
    auto sahipsiz = kapsam.yurut(istemci->fetch(cagiraniGiden));
    dondur();
    // One millisecond past the deadline. Expiry and departure come before the queue is released,
    // so both writes must be judged again when their turn comes and not only when they are handed
    // in.
    saat.ilerlet(1'001);
    gitti = true;
    serbest.coz();
    EXPECT_EQ(hatasi(std::move(gec)), u"GONDERILMEDI_SURE"_s);
    EXPECT_EQ(hatasi(std::move(sahipsiz)), u"ISTEMCI_AYRILDI"_s);
    EXPECT_EQ(hatasi(istemci->belge(u"1"_s, u"2"_s, {}, [&] { return gitti; })), u"ISTEMCI_AYRILDI"_s);
    EXPECT_EQ(portal.kacKez(*yaz().path), 0);
    EXPECT_EQ(hatasi(std::move(ondeki)), u""_s);
}

TEST_F(UyapAvukat, ofManyDocumentsAskedForAtOnceAFewAreOnTheirWay)
{
    baglan();
    int yolda = 0, enCok = 0;
    QStringList gelenler;
    sayfa().yanitla = [&](SayfaIstegi istek) -> Gorev<SayfaYaniti> {
        const QString evrak = QUrlQuery(istek.url).queryItemValue(u"evrakId"_s);
        enCok = std::max(enCok, ++yolda);
        // Document 0 takes 300 seconds, the others 50. It keeps one of the four places while the
        // other eleven pass through the remaining three in four rounds, 200 seconds, so it must
        // arrive last. Were they sent in fixed groups of four, eight of them would have to wait
        // for it.
        co_await saat.bekle(evrak == u"0" ? 300'000 : 50'000);
        --yolda;
        gelenler << evrak;
        co_return SayfaYaniti{200, istek.url, {{u"content-length"_s, u"8"_s}}, "%PDF-1.4"};
    };
    GorevKapsami kapsam;
    std::vector<Gorev<UyapJSON>> belgeler;
    for (int i = 0; i < 12; ++i)
        belgeler.push_back(
            kapsam.yurut(istemci->belge(QString::number(i), u"820114"_s, {}, [] { return false; })));
    for (auto& belge : belgeler)
        EXPECT_EQ(hatasi(std::move(belge)), u""_s);
    EXPECT_EQ(enCok, 4);
    EXPECT_EQ(gelenler.last(), u"0") << "the others wait for any place, not for the slowest's";
}

TEST_F(UyapAvukat, cancelledTaskSendsNothing)
{
    baglan();
    const std::size_t once = sayfa().istekler.size();
    UyapFetchGirdisi odeme = oku(u"/harc_odeme.ajx"_s);
    odeme.yazma = true;

    // The task cancels itself through its own handle and only then awaits the client, so the
    // request begins in a task that is already cancelled.
    const auto iptalden = [](auto gorev, const GorevTutamaci* kendi) -> Gorev<void> {
        kendi->iptalEt();
        co_await std::move(gorev);
    };
    GorevKapsami kapsam;
    GorevTutamaci kendi;
    const auto dene = [&](auto gorev) {
        kapsam.baslat(iptalden(std::move(gorev), &kendi), &kendi);
        ASSERT_TRUE(dondur([&] { return kapsam.bos(); }));
    };
    dene(istemci->fetch(odeme));
    dene(istemci->belge(u"1"_s, u"2"_s, {}, [] { return false; }));
    EXPECT_EQ(sayfa().istekler.size(), once);
    // The same request without cancellation does go out, which shows that it was the cancellation
    // that held it back.
    calistir(istemci->fetch(odeme));
    EXPECT_EQ(portal.kacKez(*odeme.path), 1);
}

TEST_F(UyapAvukat, oturumunYasadiginiAzSorar)
{
    const QString yol = u"/odeme_tipleri_sorgula.ajx"_s;
    EXPECT_FALSE(calistir(istemci->canliMi()));
    calistir(istemci->eimzaIleGiris(elle(pin)));
    EXPECT_TRUE(calistir(istemci->canliMi()));
    EXPECT_EQ(portal.kacKez(yol), 0) << "the log-in is evidence enough";
    saat.ilerlet(45'000);
    GorevKapsami kapsam;
    // The 45 seconds make the last evidence too old, so the portal has to be asked. Two questions
    // at the same moment must share one request.
    Gorev<bool> oteki = kapsam.yurut(istemci->canliMi());
    EXPECT_TRUE(calistir(istemci->canliMi()));
    EXPECT_TRUE(calistir(std::move(oteki)));
    EXPECT_EQ(portal.kacKez(yol), 1);
    saat.ilerlet(45'000);
    portal.arizala(yol, Ariza::oturumYok);
    EXPECT_EQ(calistir(istemci->oturumDurumu(true))[u"status"], UyapJSON(u"EXPIRED"_s));

    // Both may have any address.
    const char* const bakim = "<html><p>Sistem bakımı nedeniyle hizmet verilememektedir.</p></html>";
    // The page's content decides along with its address. A maintenance text at the log-in address
    // keeps the session, but with an input field or a script there the page counts as the log-in
    // form. At another address a script beside the maintenance text changes nothing.
    const struct
    {
        QString yol;
        QByteArray sayfa;
        UyapOturumDurumu beklenen;
    } ornekler[] = {
        {u"/uye/oturum-ac.uyap"_s, "<html>Giriş</html>", UyapOturumDurumu::suresiDoldu},
        {u"/bakim.html"_s, bakim, UyapOturumDurumu::bagli},
        {u"/bakim.html"_s, QByteArray(bakim) + "<script src=sayac.js></script>", UyapOturumDurumu::bagli},
        {u"/giris"_s, bakim, UyapOturumDurumu::bagli},
        {u"/giris"_s, QByteArray(bakim) + "<form><INPUT name=pin></form>", UyapOturumDurumu::suresiDoldu},
        {u"/giris"_s, QByteArray(bakim) + "<script src=giris.js></script>", UyapOturumDurumu::suresiDoldu}};
    for (const auto& o : ornekler) {
        baglan();
        saat.ilerlet(45'000);
        sayfa().yanitla = [&](SayfaIstegi) -> Gorev<SayfaYaniti> {
            co_return SayfaYaniti{200, QUrl(portal.koken() + o.yol), {}, o.sayfa};
        };
        calistir(istemci->oturumDurumu(true));
        EXPECT_EQ(istemci->durum(), o.beklenen) << qPrintable(o.yol) << o.sayfa.constData();
    }
}

TEST_F(UyapAvukat, aReadThatMeetsOneLogInPageInALivingSessionIsSentAgain)
{
    baglan();
    int sapan = 0;
    const auto asil = sayfa().yanitla;
    sayfa().yanitla = [&](SayfaIstegi istek) -> Gorev<SayfaYaniti> {
        // Only reads of this path use up the counter, as the path is compared first. With 1 the
        // repeat gets the real answer, 200; with 2 the repeat is diverted too and the caller gets
        // 401. The session stays connected, since other requests are still answered normally.
        if (istek.url.path() == oku().path && --sapan >= 0)
            co_return SayfaYaniti{200, QUrl(portal.koken() + u"/giris"_s), {}, "<html>Giriş</html>"};
        co_return co_await asil(std::move(istek));
    };
    for (const auto& [kez, durum] : {std::pair(1, 200), std::pair(2, 401)}) {
        sapan = kez;
        EXPECT_EQ(calistir(istemci->fetch(oku())).status, durum);
        EXPECT_EQ(istemci->durum(), UyapOturumDurumu::bagli);
    }
}

TEST_F(UyapAvukat, sayfasiKapaninca)
{
    calistir(istemci->eimzaIleGiris(elle(pin)));
    portal.arizala(yaz().path.value(), Ariza::yavas);
    auto& sayfa = *web->oturumlar.back();
    sayfa.yanitla = [&](SayfaIstegi istek) -> Gorev<SayfaYaniti> {
        if (istek.url.path() != yaz().path)
            co_return SayfaYaniti{200, istek.url, {}, "[]"};
        // Closing normally hides the window, so that is switched off first to make the page really
        // go while the write is in it. Whether the write arrived cannot be known, hence BELIRSIZ.
        sayfa.gizleKapatinca = false;
        sayfa.kullaniciKapatti();
        throw SayfaHatasi::kapandi();
    };
    EXPECT_EQ(hatasi(istemci->fetch(yaz())), u"BELIRSIZ"_s);
    EXPECT_EQ(istemci->durum(), UyapOturumDurumu::suresiDoldu);

    calistir(istemci->eimzaIleGiris(elle(pin)));
    // The base is named because the local variable sayfa, which still means the page that closed,
    // hides the method. The reported address is kept with its %20 as written and is called on
    // disconnect.
    PortalOrtami::sayfa().olay(SayfaIletisi{
        u"uyapYakala"_s, UyapJSON::Nesne{{u"url"_s, portal.koken() + u"/Log%20Out.uyap?a=1"_s}}});
    dondur();
    EXPECT_EQ(istemci->yakalanan(), UyapJSON::oku(R"([{"method":"GET","path":"/Log%20Out.uyap?a=1","status":0,
        "ctype":""}])")
                                        .dizi());
    calistir(istemci->kes());
    EXPECT_EQ(portal.kacKez(u"/Log%20Out.uyap"_s), 1) << "the portal's own way out";
}

TEST_F(UyapAvukat, kendiligindenBaglanirkenKartiVeHesabiKorur)
{
    const auto dene = [this] { return calistir(istemci->otoBaglan()); };
    saat.ilerlet(8 * 3'600'000); // away from the night
    EXPECT_EQ(dene()[u"engel"], UyapJSON(u"PIN_YOK"_s));
    pinKoruma->sakliPin = pin;
    eimza->hazirlik = AdaletEimzaOnKontrol::kartYok;
    EXPECT_EQ(dene()[u"mesaj"], UyapJSON(u"E-imza kartı takılı değil."_s));
    eimza->hazirlik = AdaletEimzaOnKontrol::hazir;
    EXPECT_EQ(dene()[u"ok"], UyapJSON(true));

    // The name arrives by a later request of its own. Once it is there, the read below is what
    // meets the ended session.
    ASSERT_TRUE(dondur([this] { return istemci->oturum().ad.has_value(); }));
    portal.oturumlariBitir();
    calistir(istemci->fetch(oku()));
    EXPECT_EQ(istemci->durum(), UyapOturumDurumu::suresiDoldu);
    saat.ilerlet(300'000);
    pinKoruma->sakliPin = u"yanlis"_s;
    const int once = eimza->imzaSayisi;
    // One attempt with the wrong stored PIN is made, and the next is put off without asking the
    // card. The signature count, up by one for two calls, proves that the card is not worn down by
    // repeated tries.
    EXPECT_EQ(dene()[u"otoBaglan"][u"sonHataKodu"], UyapJSON(u"SIGN_FAIL"_s));
    EXPECT_EQ(dene()[u"engel"], UyapJSON(u"BEKLEME"_s));
    EXPECT_EQ(eimza->imzaSayisi, once + 1);

    // The user's disconnect and a running rest outlive the program; that she has gone is none.
    calistir(istemci->kesVeUnut());
    EXPECT_EQ(dene()[u"otoBaglan"][u"elleKesildi"], UyapJSON(false));
    calistir(istemci->kes());
    // The disconnect by hand must still block automatic log-in after a restart, until it is reset
    // below.
    yenidenBaslat();
    EXPECT_EQ(dene()[u"engel"], UyapJSON(u"ELLE_KESILDI"_s));
    istemci->otoBaglanSifirla();
    calistir(istemci->eimzaIleGiris(elle(pin)));
    EXPECT_FALSE(istemci->arkaPlanDenetle(u"/uyap/document"_s));
    // The quota answer starts the rest. The client is then stopped in an orderly way before the
    // restart, and both the rest and the count of the hour's requests must be there again.
    portal.arizala(*oku().path, Ariza::kota);
    calistir(istemci->fetch(oku()));
    calistir(istemci->durdur());
    yenidenBaslat();
    EXPECT_EQ(dene()[u"engel"], UyapJSON(u"SOGUMA"_s));
    EXPECT_EQ(istemci->arkaPlanDenetle(u"/uyap/dosya/ara"_s)->sebep, u"soguma"_s);
    EXPECT_EQ(istemci->tempoDurumu()[u"sonSaat"], UyapJSON(1));
}
