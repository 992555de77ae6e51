/*
 * Runs the whole program against a fake lawyers' portal and a fake signing service. Requests go in
 * by path, as a client would send them, or through the relay, and the tests compare the codes that
 * come back with the requests the portal and the signing service have seen. Faults are armed at
 * the portal just before the call that shall meet them. Much of it turns on what must not happen:
 * a write sent twice, a wrong PIN tried again, or a reconnection after the user has disconnected.
 */
#include "AjanTesti.h"

#include "Deneme/Kart/SahteAdaletEImza.h"

#include <QApplication>
#include <QTimer>
#include <QWidget>

#include <algorithm>

using namespace kovenar;
using Ariza = deneme::SahtePortal::Ariza;

namespace {

const QString liste = u"/dosya_listesi_sorgula_brd.ajx"_s;

class UyapTesti : public AjanTesti
{
protected:
    UyapTesti()
    {
        // The program learns the service's address from the environment, so this precedes
        // baslat(). adalet is a member and therefore already exists when the constructor's body
        // runs.
        qputenv("TZ_ESIGN_APP", adalet.adres().toUtf8());
        girisYapilmis();
        baslat();
        eslestir();
        // An EXPECT, since a constructor cannot hold googletest's ASSERT macros, which return from
        // the function.
        EXPECT_TRUE(tarifBekle());
    }
    // Reads adalet.pin at the time of the call, so a test that changes the service's PIN still
    // logs in with the right one.
    Yanit baglan() { return iste(u"/uyap/login-eimza"_s, JSONDegeri::Nesne{{u"pin"_s, adalet.pin}}); }
    Yanit dosyalar() const { return iste(u"/uyap/dosya/ara"_s, JSONDegeri::Nesne{}); }
    // The case's number is 2 to the 53rd plus 1 and travels as text. As a double it would turn
    // into 9007199254740992 and name another case.
    Yanit belge() const
    {
        return iste(u"/uyap/document"_s,
                    JSONDegeri::Nesne{{u"evrakId"_s, u"710001"_s}, {u"dosyaId"_s, u"9007199254740993"_s}});
    }
    JSONDegeri oturum() const { return iste(u"/uyap/session"_s).govde; }

    // Declared before adalet, whose initialiser uses the key twice.
    const deneme::Anahtar anahtari = deneme::anahtarUret();
    deneme::SahteAdaletEImza adalet{anahtari, deneme::sertifikaYap(anahtari)};
};

} // namespace

TEST_F(UyapTesti, LogsInReadsAndTellsWhatWentWrong)
{
    EXPECT_EQ(dosyalar().kod(), u"OTURUM_YOK"_s);
    const auto giris = baglan();
    ASSERT_EQ(giris.durum, 200) << giris.govde.veri().constData();
    // The archive asks who has logged in.
    const QString kisi = u"/avukatKisiselBilgileriSorgula.ajx"_s;
    EXPECT_TRUE(olana([&] { return portal().kacKez(kisi) > 0; }));
    // The list is exact, so it also shows that the search before the log-in was refused without a
    // request to the portal.
    EXPECT_EQ(portal().yollar(), (QStringList{u"/web1.uyap"_s, u"/login.uyap"_s, kisi}));
    for (const auto& istek : portal().istekler()) {
        if (istek.yol != kisi)
            EXPECT_EQ(istek.referer, istek.yol.contains(u".uyap"_s) ? u"/giris"_s : u""_s)
                << qPrintable(istek.yol);
    }
    EXPECT_TRUE(olana([&] { return durum(Bilesen::uyapAvukat).durum == BaglantiDurumu::bagli; }));

    EXPECT_EQ(dosyalar().govde[u"data"].dizi().value(0).dizi().size(), 5);
    EXPECT_EQ(portal().istekler().back().referer, u"/dosya-sorgulama"_s);
    const auto evrak = belge();
    EXPECT_EQ(evrak.govde[u"contentType"].metinDegeri(), u"application/pdf"_s);
    EXPECT_TRUE(evrak.govde[u"base64"].metinHali().startsWith(u"JVBERi"_s));

    // A page of HTML in place of the document must become an error and not be handed on as the
    // document.
    portal().arizala(u"/view_document_brd.uyap"_s, Ariza::htmlSayfa);
    EXPECT_EQ(belge().kod(), u"BELGE_DEGIL"_s);

    const QString gonder = u"/dava_acilis_evrak_gonder_brd.ajx"_s;
    // The write may have reached the portal before the line broke. It is told as uncertain and
    // sent just once, as repeating it could file the same thing twice.
    portal().arizala(gonder, Ariza::kopuk);
    const auto yazma =
        iste(u"/uyap/yazma/evrak-gonder"_s, JSONDegeri::Nesne{{u"onay"_s, true}, {u"dosyaId"_s, u"1"_s}});
    EXPECT_EQ(yazma.kod(), u"BELIRSIZ"_s) << yazma.govde.veri().constData();
    EXPECT_EQ(yazma.govde[u"belirsiz"], JSONDegeri(true));
    EXPECT_EQ(portal().kacKez(gonder), 1);

    // The portal sends the program back to the log-in. The list still comes, marked as a stored
    // copy from the earlier search, while the session itself is told as expired.
    portal().arizala(liste, Ariza::giriseAt);
    EXPECT_EQ(dosyalar().govde[u"onbellek"], JSONDegeri(true));
    EXPECT_EQ(oturum()[u"status"].metinDegeri(), u"EXPIRED"_s);
    const auto oto = iste(u"/uyap/oto-baglan"_s, JSONDegeri::Nesne{}).govde;
    // The log-in above carried its PIN in the request and did not store it, so reconnecting has
    // nothing to work with until the PIN is saved.
    EXPECT_EQ(oto[u"engel"].metinDegeri(), u"PIN_YOK"_s);
    EXPECT_EQ(oto[u"mesaj"].metinDegeri(), u"Otomatik bağlantı için kayıtlı PIN yok."_s);
    // With a remembered PIN the session comes back by itself.
    EXPECT_EQ(iste(u"/esign/pin/save"_s, JSONDegeri::Nesne{{u"pin"_s, adalet.pin}}).govde[u"ok"],
              JSONDegeri(true));
    EXPECT_EQ(iste(u"/uyap/oto-baglan"_s, JSONDegeri::Nesne{}).govde[u"status"].metinDegeri(),
              u"CONNECTED"_s);
    // The archive asks the new session whose it is; that must not be what finds it ended.
    dosyalar();
    // Unlike the list, the document is not answered from a copy, although it was read earlier: the
    // caller learns that the session has ended.
    portal().oturumlariBitir();
    EXPECT_EQ(belge().kod(), u"EXPIRED"_s);
}

// The service expects 654321 and 111111 is stored. Both rounds ask for a connection, yet the
// service sees one signature in all, because the first refusal also makes the program forget the
// PIN.
TEST_F(UyapTesti, TriesAWrongRememberedPinOnce)
{
    adalet.pin = u"654321"_s;
    EXPECT_EQ(iste(u"/esign/pin/save"_s, JSONDegeri::Nesne{{u"pin"_s, u"111111"_s}}).govde[u"ok"],
              JSONDegeri(true));
    for (int i = 0; i < 2; ++i) {
        iste(u"/uyap/oto-baglan"_s, JSONDegeri::Nesne{});
        EXPECT_EQ(std::ranges::count_if(adalet.istekler,
                                        [](const auto& i) { return i.yol().endsWith(u"/signature/sign"_s); }),
                  1);
    }
    QFile koruma(veriKlasoru() + u"/pin-koruma.json"_s);
    ASSERT_TRUE(koruma.open(QIODevice::ReadOnly));
    EXPECT_EQ(JSONDegeri::oku(koruma.readAll())[u"ardisikHata"].tamsayiDegeri(), 1);
    EXPECT_EQ(oturum()[u"pinVar"], JSONDegeri(false)) << "it is not remembered any longer";
    EXPECT_EQ(baglan().durum, 200);
}

TEST_F(UyapTesti, TellsThatTheUserClosedTheWindowOfALogIn)
{
    ASSERT_EQ(iste(u"/uyap/connect"_s, JSONDegeri::Nesne{}).govde[u"status"].metinDegeri(), u"CONNECTING"_s);
    // The list is kept in a variable because the iterator found in it is used further down.
    const auto pencereler = QApplication::topLevelWidgets();
    const auto pencere = std::ranges::find_if(
        pencereler, [](const QWidget* w) { return w->windowTitle().startsWith(u"UYAP Avukat Portalı"_s); });
    ASSERT_NE(pencere, pencereler.end());
    EXPECT_TRUE((*pencere)->isVisible());
    (*pencere)->close();
    ASSERT_TRUE(olana([&] { return oturum()[u"status"].metinDegeri() == u"DISCONNECTED"_s; }));
    EXPECT_EQ(oturum()[u"hata"].metinDegeri(), u"Giriş penceresi kapatıldı."_s);
}

// The window wanders through the portal and off it, and the session that began there has to serve
// requests all the same.
TEST_F(UyapTesti, ASessionFromTheWindowHoldsOnAnOrdinarySite)
{
    portal().huylar = deneme::SiteHuylari::hepsi();
    ASSERT_EQ(iste(u"/uyap/connect"_s, JSONDegeri::Nesne{}).govde[u"status"].metinDegeri(), u"CONNECTING"_s);
    QWidget* sayfa = portalSayfasi(u"UYAP Avukat Portalı"_s);
    ASSERT_TRUE(sayfa);
    // Goes through the widget's url property, so the test needs to know no more than a QWidget.
    const auto git = [&](const QString& adres) { sayfa->setProperty("url", QUrl(adres)); };
    // Counted after the page has opened and before the log-in, so the comparison shows any further
    // load of the start page.
    const int acilis = portal().kacKez(u"/giris"_s);
    git(portal().koken() + portal().girisYolu);
    ASSERT_TRUE(olana([&] { return oturum()[u"status"].metinDegeri() == u"CONNECTED"_s; }));
    EXPECT_EQ(portal().kacKez(u"/giris"_s), acilis) << "a window is never loaded anew under her hands";

    // Leaving for another address must not end the session: the write, the list and the status
    // after it still have to succeed.
    git(deneme::SiteHuylari::disAdres(portal().port()));
    const auto yazma =
        iste(u"/uyap/yazma/evrak-gonder"_s, JSONDegeri::Nesne{{u"onay"_s, true}, {u"dosyaId"_s, u"1"_s}});
    EXPECT_EQ(yazma.durum, 200) << yazma.govde.veri().constData();
    EXPECT_EQ(dosyalar().govde[u"data"].dizi().value(0).dizi().size(), 5);
    EXPECT_EQ(oturum()[u"status"].metinDegeri(), u"CONNECTED"_s);
    EXPECT_EQ(iste(u"/uyap/disconnect"_s, JSONDegeri::Nesne{}).durum, 200);
    EXPECT_FALSE(portal().oturumVar());
}

TEST_F(UyapTesti, AWriteThatStaysUnansweredWhileTheProgramQuitsIsToldAsUncertain)
{
    ASSERT_EQ(baglan().durum, 200);
    const QString gonder = u"/dava_acilis_evrak_gonder_brd.ajx"_s;
    // Nothing ever completes this, so the portal holds its answer back for good and only the
    // program's end can settle the write.
    const Bekleyis<void> hic;
    portal().beklet(gonder, hic);
    // Set up before the request, because iste() waits for its answer and the timer fires during
    // that wait. The program is stopped only once the portal has the write; earlier, the outcome
    // would not be uncertain.
    QTimer::singleShot(0, [&] {
        EXPECT_TRUE(olana([&] { return portal().kacKez(gonder) == 1; }));
        durdur();
    });
    const auto yanit =
        iste(u"/uyap/yazma/evrak-gonder"_s, JSONDegeri::Nesne{{u"onay"_s, true}, {u"dosyaId"_s, u"1"_s}});
    EXPECT_EQ(yanit.kod(), u"BELIRSIZ"_s);
    // The answer can arrive before the stop is complete, so the end of the program is waited for
    // separately.
    EXPECT_TRUE(olana([&] { return !ajan; }));
}

TEST_F(UyapTesti, RunsTwoRequestsOfTheRelayAndRefusesTheThird)
{
    ASSERT_EQ(baglan().durum, 200);
    ASSERT_TRUE(releBekle(ReleDurumu::bagli));
    // Slow answers keep the first two requests running while the third arrives, which is what
    // makes it one too many.
    portal().arizala(liste, Ariza::yavas);
    for (const auto& id : {u"1"_s, u"2"_s, u"3"_s})
        uretici.rele.gonder(JSONDegeri::Nesne{{u"t"_s, u"istek"_s},
                                              {u"id"_s, id},
                                              {u"yol"_s, u"/uyap/dosya/ara"_s},
                                              {u"govde"_s, JSONDegeri::Nesne{}}});
    // They run side by side.
    ASSERT_TRUE(
        olana([&] { return !uretici.rele.yanit(u"1"_s).nullMu() && !uretici.rele.yanit(u"2"_s).nullMu(); }));
    // The third was not waited for: its refusal has to be there by the time the two slow ones are
    // done.
    EXPECT_EQ(uretici.rele.yanit(u"1"_s)[u"durum"].tamsayiDegeri(), 200);
    EXPECT_EQ(uretici.rele.yanit(u"2"_s)[u"durum"].tamsayiDegeri(), 200);
    EXPECT_EQ(uretici.rele.yanit(u"3"_s)[u"durum"].tamsayiDegeri(), 429);
    EXPECT_EQ(uretici.rele.yanit(u"3"_s)[u"govde"][u"code"].metinDegeri(), u"RELE_MESGUL"_s);
}

TEST_F(UyapTesti, RemembersTheUsersDisconnectAndThePortalsPatience)
{
    const auto otoBaglan = [&] {
        return iste(u"/uyap/oto-baglan"_s, JSONDegeri::Nesne{}).govde[u"engel"].metinHali();
    };
    ASSERT_EQ(baglan().durum, 200);
    portal().arizala(liste, Ariza::kota);
    EXPECT_EQ(dosyalar().govde[u"uyapHata"][u"kod"].metinDegeri(), u"KOTA"_s);
    // The end of the pause is remembered so that it can be compared after the restart. The same
    // moment must come back, neither forgotten nor counted anew.
    const auto bitis = oturum()[u"soguma"][u"bitis"];
    EXPECT_FALSE(bitis.nullMu());

    // Quitting logs out of the portal, and is no disconnect of the user's.
    yenidenBaslat();
    EXPECT_EQ(portal().kacKez(u"/kill_session.uyap"_s), 1);
    EXPECT_EQ(oturum()[u"soguma"][u"bitis"], bitis);
    EXPECT_EQ(oturum()[u"otoBaglan"][u"elleKesildi"], JSONDegeri(false));
    // The pause alone holds the program back here. After the user's own disconnect the reason
    // given changes to that, and it too has to outlast a restart.
    EXPECT_EQ(otoBaglan(), u"SOGUMA"_s);

    ASSERT_EQ(iste(u"/uyap/disconnect"_s, JSONDegeri::Nesne{}).durum, 200);
    yenidenBaslat();
    EXPECT_EQ(otoBaglan(), u"ELLE_KESILDI"_s);
}
