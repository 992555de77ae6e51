// Two programs share one card: the owner's runs beside the test, the colleague's inside it.
#include "AjanTesti.h"

#include "Deneme/Bilgisayar.h"
#include "Deneme/DenemeDunyasi.h"
#include "KovenarAlan/Json/JSONOkuma.h"
#include "KovenarAlan/Ortak/OrtakUyap.h"
#include "KovenarTemel/Metin/Base64.h"

#include <QApplication>
#include <QTimer>
#include <QWidget>

using namespace kovenar;
using deneme::bekle;
using Nesne = JSONDegeri::Nesne;

namespace {

const QString evrakYolu = u"/dava_acilis_evrak_gonder_brd.ajx"_s;
const QByteArray icerik = "<?xml version=\"1.0\" encoding=\"UTF-8\"?><template format_id=\"1.8\"><content>"
                          "<![CDATA[Beyan\n]]></content><elements/></template>";

// The colleague's agent runs inside the test process, through iste() and ajan; the owner's is a
// child process reached over HTTP by sahipte(). Both sides' portal traffic ends in one portal()
// log, so a test can count what really arrived. SetUp() leaves the station listening and the
// permission offered, but not accepted, and no computer paired: the tests call kabulEt() and
// baglan() in the order they need.
class OrtakImzaTesti : public AjanTesti
{
protected:
    void SetUp() override
    {
        altyapi::DosyaAyarDeposu(veriKlasoru()).guncelle([&](Ayarlar& a) { a.apiKoku = sunucu.kok(); });
        altyapi::AnahtarZinciriKasasi().metinYaz(meslektas.belirtec, KasaHesabi::cihazBelirteci);
        // Tests compare this list's size with 0 and 1, so it has to start empty.
        portal().kalem.alinanlar.clear();
        sahibiBaslat();
        baslat();
        eslestir();
        // Until the pairing reply fills sahipAnahtari, requests carry an empty bearer. /health
        // answers 200 even so, which makes it the sign that the child process is up.
        ASSERT_TRUE(olana([&] { return sahipte(u"/health"_s).durum == 200; }));
        sahipAnahtari =
            metinYaDaBos(sahipte(u"/eslesme/iste"_s, Nesne{{u"kod"_s, u"123456"_s}}).govde[u"anahtar"]);
        sahipte(u"/rele/belirtec"_s, Nesne{{u"belirtec"_s, sahip.belirtec}});
        ASSERT_TRUE(olana([&] { return bayrak(sahipte(u"/uyap/tarif/durum"_s).govde[u"yuklu"]); }));
        const Nesne pin{{u"pin"_s, dunya.kart().pin()}};
        sahipte(u"/esign/pin/save"_s, pin);
        ASSERT_EQ(sahipte(u"/uyap/login-eimza"_s, pin).durum, 200);

        const auto izin = sunucuda(sahip, u"/ortak-imza/belirtec"_s, {}).govde[u"belirtec"];
        istasyon = sahipte(u"/ortak/istasyon/ac"_s,
                           Nesne{{u"belirtec"_s, izin}, {u"api"_s, sunucu.kok()}, {u"port"_s, kapi}})
                       .govde[u"istasyon"];
        ASSERT_TRUE(bayrak(istasyon[u"dinliyor"]));
        // The grant has no effect until the colleague's kabulEt(); before that a search returns
        // ORTAK_YETKI_ONAY_BEKLIYOR.
        sunucuda(sahip, u"/ortak-imza/yetki"_s,
                 {{u"eposta"_s, meslektas.eposta}, {u"sorgu"_s, true}, {u"imza"_s, true}, {u"uzak"_s, true}});
    }

    // On its terminal the owner answers every question with `sahibinYaniti`.
    void sahibiBaslat()
    {
        auto ortam = dunya.ortam();
        ortam.insert(u"TZ_UYAP_KOKU"_s, portal().koken());
        // The browser engine frees its own objects with a wrong size.
        ortam.insert(u"ASAN_OPTIONS"_s, u"new_delete_type_mismatch=0"_s);
        // emplace() destroys a previous QProcess, so the same call also restarts the program after
        // a kill. Environment and port stay the same, and the tests go on using the old
        // sahipAnahtari.
        program.emplace(ortam, QStringLiteral(DENEME_PROGRAMI),
                        QStringList{u"--dunyasiz"_s, u"--port"_s, QString::number(sahipPortu)});
        program->setProcessChannelMode(QProcess::ForwardedErrorChannel);
        QObject::connect(&*program, &QProcess::readyRead, [this] {
            // The answer is read at the moment of the question, which lets a test change
            // sahibinYaniti midway; sonSoru keeps the text so that a test can check who was named.
            if (const auto yazi = program->readAll(); yazi.contains("[e/h]")) {
                sonSoru = QString::fromUtf8(yazi);
                program->write(sahibinYaniti);
            }
        });
        program->start();
    }
    Yanit gonder(const QString& adres, const QString& anahtari, const std::optional<JSONDegeri>& govde)
    {
        // A body makes it a POST, and an empty Nesne counts as a body: sahipte(yol, Nesne{}) posts
        // while sahipte(yol) gets.
        GidenIstek istek{
            .yontem = govde ? "POST" : "GET", .adres = adres, .sessizlikSiniri = std::chrono::seconds(90)};
        istek.basliklar = {{"authorization", "Bearer " + anahtari.toUtf8()},
                           {"origin", sunucu.kok().toUtf8()}};
        if (govde)
            istek.govde = govde->veri();
        try {
            const auto gelen = bekle(http.gonder(istek), 90'000);
            return {gelen.durum, JSONDegeri::ayristir(gelen.govde).value_or(JSONDegeri())};
        } catch (const TasimaHatasi&) {
            // A failed connection is an ordinary state while the program starts or after a kill.
            // The caller gets a default Yanit instead of an exception, and the pause keeps olana()
            // from hammering a closed port.
            QThread::msleep(100);
            return {};
        }
    }
    Yanit sahipte(const QString& yol, const std::optional<JSONDegeri>& govde = {})
    {
        return gonder(u"http://127.0.0.1:%1%2"_s.arg(sahipPortu).arg(yol), sahipAnahtari, govde);
    }
    Yanit sunucuda(const deneme::DenemeHesabi& hesap, const QString& yol, const Nesne& govde)
    {
        return gonder(sunucu.kok() + yol, hesap.belirtec, govde);
    }

    void kabulEt() { sunucuda(meslektas, u"/ortak-imza/bana-verilen/%1/kabul"_s.arg(sahip.id), {}); }
    // The colleague types the address and the code that the station shows.
    void baglan(const QString& adres)
    {
        // Both ends must show the same six-character check value. cihaz() reads the first device
        // in the station's list, so an earlier pairing has to be removed there before baglan() is
        // called again. A failing ASSERT leaves this function but not the test that called it.
        const auto kod = sahipte(u"/ortak/istasyon/eslesme-kodu"_s, Nesne{}).govde[u"kod"];
        const auto yanit = iste(u"/ortak/istemci/eslestir"_s,
                                Nesne{{u"adres"_s, adres}, {u"kod"_s, kod}, {u"cihazAd"_s, u"Yan oda"_s}});
        ASSERT_EQ(yanit.durum, 200) << yanit.govde.veri().constData();
        EXPECT_EQ(metinYaDaBos(yanit.govde[u"dogrulama"]).size(), 6);
        EXPECT_EQ(yanit.govde[u"dogrulama"], cihaz()[u"dogrulama"]);
        EXPECT_TRUE(olana([&] { return durum(Bilesen::uyapAvukat).durum == BaglantiDurumu::bagli; }));
    }
    JSONDegeri cihaz() { return sahipte(u"/ortak/durum"_s).govde[u"istasyon"][u"cihazlar"].dizi().value(0); }
    Yanit dosyalar() const { return iste(u"/uyap/dosya/ara?_yalnizCanli=1"_s, Nesne{}); }
    // With a PIN that would lock the card if it arrived.
    Yanit imzala() const
    {
        return iste(u"/uyap/evrak/imzala"_s,
                    Nesne{{u"icerikB64"_s, base64Yaz(icerik)}, {u"pin"_s, u"999999"_s}});
    }
    // Takes the first row of a live search, resolves it to a target, looks for an earlier filing
    // with the same type code, then sends. The target goes into the approval, and so does the
    // kimlik of an earlier filing if there is one.
    GonderimSonucu dosyayaGonder()
    {
        const auto dosya = dosyalar().govde[u"data"].dizi().value(0).dizi().value(0);
        const TaslakDosyasi aranan{.birim = metinYaDaBos(dosya[u"birimAdi"]),
                                   .dosyaNo = metinYaDaBos(dosya[u"dosyaNo"])};
        GonderimOnayi onay{bekle(ajan->gonderim().gonderimHedefiBul(aranan), 90'000).dosya};
        if (const auto onceki =
                bekle(ajan->gonderim().mukerrerBul(onay.dosya.birimAdi, onay.dosya.dosyaNo, u"101"_s)))
            onay.mukerrer = onceki->kimlik;
        return bekle(ajan->gonderim().yerelBelgeGonder(icerik, u"Beyan"_s, aranan, u"101"_s, onay, {}),
                     90'000);
    }
    // Files once, and says what the colleague is told and how often the portal got it. `yolda` runs while the
    // portal has it.
    QString yaz(const std::function<void()>& yolda = {})
    {
        portal().gunlukSil();
        QTimer gozcu;
        if (yolda) {
            // The slow portal holds the request long enough for the 5 ms poll to see it arrive.
            // The timer fires in the event loop that runs while iste() waits, and it stops before
            // yolda(), which could otherwise be entered again on a later tick.
            portal().arizala(evrakYolu, deneme::SahtePortal::Ariza::yavas);
            gozcu.callOnTimeout([&] {
                if (portal().kacKez(evrakYolu) == 0)
                    return;
                gozcu.stop();
                yolda();
            });
            gozcu.start(5);
        }
        const auto yanit =
            iste(u"/uyap/yazma/evrak-gonder"_s, Nesne{{u"onay"_s, true}, {u"dosyaId"_s, u"1"_s}});
        // It waits in the station's line behind any second try.
        sahipte(u"/uyap/dosya/ara?_yalnizCanli=1"_s, Nesne{});
        // belirsiz is tested first and ok last, so a doubtful filing is not reported as gitti.
        // "belirsiz 1" means that the portal got it once and the colleague was told the outcome is
        // unknown. A reply with none of the three is returned whole, so that the failed comparison
        // shows it.
        const QString soz = bayrak(yanit.govde[u"belirsiz"])       ? u"belirsiz"_s
                            : bayrak(yanit.govde[u"gonderilmedi"]) ? u"gonderilmedi"_s
                            : bayrak(yanit.govde[u"ok"])           ? u"gitti"_s
                                                                   : yanit.govde.jsonMetni();
        return soz + u' ' + QString::number(portal().kacKez(evrakYolu));
    }
    static QList<QWidget*> portalPencereleri()
    {
        auto pencereler = QApplication::topLevelWidgets();
        pencereler.removeIf(
            [](QWidget* w) { return !w->isVisible() || !w->windowTitle().startsWith(u"UYAP"); });
        return pencereler;
    }

    deneme::DenemeDunyasi dunya{klasor.filePath(u"sahip"_s)};
    deneme::DenemeSunucusu& sunucu = dunya.sunucu();
    // Both accounts are copies taken from sunucu, which itself refers into dunya, so these members
    // must stay in this order.
    const deneme::DenemeHesabi sahip = sunucu.hesaplar().avukat();
    const deneme::DenemeHesabi meslektas = sunucu.hesaplar().meslektas();
    const int sahipPortu = bosPort();
    const int kapi = bosPort();
    HTTPIstemcisi http;
    QString sahipAnahtari;
    JSONDegeri istasyon;
    QByteArray sahibinYaniti = "e\n";
    QString sonSoru;
    // Declared last and so destroyed first: QProcess kills a child that still runs, while dunya
    // and the strings used by its handler still exist.
    std::optional<deneme::Bilgisayar> program;
};

} // namespace

TEST_F(OrtakImzaTesti, AColleagueReadsSignsAndFilesOnTheOfficeNetworkUntilTheComputerIsRemoved)
{
    // Here pairing comes before acceptance, to show that a paired computer alone gets nothing and
    // is told that nothing was sent.
    baglan(u"127.0.0.1:%1"_s.arg(kapi));
    const auto erken = dosyalar();
    EXPECT_EQ(erken.kod(), u"ORTAK_YETKI_ONAY_BEKLIYOR");
    EXPECT_TRUE(bayrak(erken.govde[u"gonderilmedi"]));
    kabulEt();

    // No second baglan() follows, so the pairing has to survive the restart of the colleague's
    // agent.
    yenidenBaslat();
    EXPECT_TRUE(olana([&] { return durum(Bilesen::eimza).durum == BaglantiDurumu::bagli; }));
    EXPECT_TRUE(bekle(ajan->eimzaBilgisi()).ortakIstemci);
    EXPECT_TRUE(bekle(ajan->uyapBilgisi()).adaletEimzaCalisiyor) << "nothing to start on this computer";
    EXPECT_NO_THROW(bekle(ajan->uyapBaglan(), 60'000)) << "the station connects";
    EXPECT_EQ(iste(u"/esign/pin/save"_s, Nesne{{u"pin"_s, u"999999"_s}}).kod(), u"ORTAK_ISTEMCI");
    const auto imzali = imzala().govde;
    EXPECT_TRUE(bayrak(imzali[u"ok"]));

    // The station logs in anew between the colleague's search and her filing.
    const auto bulunan = dosyalar().govde;
    const Nesne gonderim{{u"onay"_s, true},
                         {u"oturum"_s, bulunan[u"oturum"]},
                         {u"dosyaAdi"_s, u"a.udf"_s},
                         {u"turKodu"_s, 101},
                         {u"udfB64"_s, imzali[u"udfB64"]}};
    // The row found above still carries the former `oturum`. Filing with it must stop short of the
    // portal: OTURUM_DEGISTI, gonderilmedi, and nothing received.
    sahipte(u"/uyap/disconnect"_s, Nesne{});
    ASSERT_EQ(sahipte(u"/uyap/login-eimza"_s, Nesne{{u"pin"_s, dunya.kart().pin()}}).durum, 200);
    const auto eski = iste(u"/uyap/evrak/gonder"_s, bulunan[u"data"].dizi()[0].dizi()[0].birlestir(gonderim));
    EXPECT_TRUE(bayrak(eski.govde[u"gonderilmedi"])) << eski.govde.veri().constData();
    EXPECT_EQ(eski.kod(), u"OTURUM_DEGISTI");
    EXPECT_EQ(portal().kalem.alinanlar.size(), 0);

    // dosyayaGonder() searches afresh and so files in the new session, which takes the count from
    // 0 to 1.
    EXPECT_EQ(dosyayaGonder().sonuc, GonderimSonucu::Tur::gonderildi);
    EXPECT_EQ(portal().kalem.alinanlar.size(), 1);
    EXPECT_EQ(iste(u"/ortak/sira"_s).govde[u"uzunluk"], JSONDegeri(0));

    const auto kayitlar =
        nesneDizisi<OrtakKayit>(sahipte(u"/ortak/istasyon/kayit?adet=1"_s).govde[u"kayitlar"]);
    ASSERT_EQ(kayitlar.size(), 1);
    // z, dosya and isEmriNo cannot be known beforehand, so they are copied from the record itself;
    // the check below it makes sure that the last two are set.
    EXPECT_EQ(kayitlar[0],
              (OrtakKayit{kayitlar[0].z, u"bitti"_s, meslektas.ad, u"Yan oda"_s, u"/uyap/evrak/gonder"_s,
                          u"tamam"_s, kayitlar[0].dosya, kayitlar[0].isEmriNo}));
    EXPECT_TRUE(kayitlar[0].dosya && kayitlar[0].isEmriNo) << "the owner sees what was filed where";

    // The kill follows the removal at once, with no orderly exit, so the removal must already be
    // stored by then. waitForFinished() lets the old process give up its ports before the new one
    // wants them. The station then has to listen again without another /ortak/istasyon/ac.
    sahipte(u"/ortak/istasyon/cihaz-kaldir"_s, Nesne{{u"id"_s, cihaz()[u"id"]}});
    program->kill();
    program->waitForFinished();
    sahibiBaslat();
    ASSERT_TRUE(olana([&] { return bayrak(sahipte(u"/ortak/durum"_s).govde[u"istasyon"][u"dinliyor"]); }));
    EXPECT_EQ(imzala().kod(), u"ORTAK_ESLESME_GECERSIZ");
}

TEST_F(OrtakImzaTesti, TheColleaguesPortalWindowsLogInWithTheStationsCardAndEndWithThePairingOrTheAccount)
{
    kabulEt();
    baglan(u"127.0.0.1:%1"_s.arg(kapi));
    // An open window brings the session count to 2, and closing it brings it back to 1. The log is
    // cleared last, so a logout that cikildi() finds came after this opening.
    const auto ac = [&] {
        const auto yanit = iste(u"/ortak/uyap-ac"_s, Nesne{});
        EXPECT_EQ(yanit.govde[u"oturum"][u"toplam"], JSONDegeri(2)) << yanit.govde.veri().constData();
        EXPECT_EQ(portalPencereleri().size(), 1);
        portal().gunlukSil();
    };
    // A vanished window is not enough: the portal must also have received a logout request that
    // carried a session.
    const auto cikildi = [&] {
        return olana([&] {
            return portalPencereleri().isEmpty() &&
                   std::ranges::any_of(portal().istekler(), [](const auto& i) {
                       return i.yol == u"/kill_session.uyap" && i.oturumlu;
                   });
        });
    };
    ac();
    ASSERT_FALSE(portalPencereleri().isEmpty());
    portalPencereleri()[0]->close();
    EXPECT_TRUE(cikildi());
    EXPECT_TRUE(
        olana([&] { return iste(u"/ortak/uyap-oturumlar"_s).govde[u"oturum"][u"toplam"] == JSONDegeri(1); }));

    ac();
    EXPECT_EQ(iste(u"/ortak/istemci/ayril"_s, Nesne{}).govde[u"mod"], u"kapali"_s);
    EXPECT_TRUE(cikildi());
    EXPECT_EQ(dosyalar().kod(), u"OTURUM_YOK");

    // The former device goes first, so that cihaz() inside baglan() finds the new one.
    sahipte(u"/ortak/istasyon/cihaz-kaldir"_s, Nesne{{u"id"_s, cihaz()[u"id"]}});
    baglan(u"127.0.0.1:%1"_s.arg(kapi));
    ac();
    bekle(ajan->cikisYap());
    EXPECT_TRUE(cikildi());
    eslestir();
    EXPECT_TRUE(bayrak(imzala().govde[u"gonderilmedi"])) << "the permission went with its user";
}

TEST_F(OrtakImzaTesti, APairedComputerOpensTheOwnersArchiveOnlyToAUserWithAGrant)
{
    const auto arsivde = [&] {
        return bekle(ajan->arsiv().dosyaListesiBilgisi(hizmet::ArsivTuru::avukat)).has_value();
    };
    kabulEt();
    baglan(u"127.0.0.1:%1"_s.arg(kapi));
    dosyalar();
    ASSERT_TRUE(arsivde());

    // The computer is still paired and its link comes back up, yet after the sign-out the archive
    // stays shut, and a search must not show the owner's file number either.
    bekle(ajan->cikisYap());
    yenidenBaslat();
    ASSERT_TRUE(olana([&] { return durum(Bilesen::uyapAvukat).durum == BaglantiDurumu::bagli; }));
    EXPECT_FALSE(arsivde());
    EXPECT_FALSE(iste(u"/uyap/dosya/ara"_s, Nesne{}).govde.jsonMetni().contains(u"2025/412"_s));

    // This changes the server's own account, which the const copy `meslektas` cannot do.
    sunucu.hesaplar().meslektas().oturumAcik = true;
    iste(u"/rele/belirtec"_s, Nesne{{u"belirtec"_s, meslektas.belirtec}});
    dosyalar();
    EXPECT_TRUE(arsivde());

    sahipte(u"/ortak/istasyon/cihaz-kaldir"_s, Nesne{{u"id"_s, cihaz()[u"id"]}});
    // The removal happens at the station and may take a moment to show here, so it is polled.
    // Leaving from this side is checked at once further down.
    EXPECT_TRUE(olana([&] { return !arsivde(); }));
    baglan(u"127.0.0.1:%1"_s.arg(kapi));
    dosyalar();
    EXPECT_TRUE(arsivde());
    iste(u"/ortak/istemci/ayril"_s, Nesne{});
    EXPECT_FALSE(arsivde());
}

TEST_F(OrtakImzaTesti, AnotherLawyersCardAndSessionAtTheStationServeNoColleague)
{
    const Nesne pin{{u"pin"_s, dunya.kart().pin()}};
    kabulEt();
    baglan(u"127.0.0.1:%1"_s.arg(kapi));
    EXPECT_TRUE(bayrak(dosyalar().govde[u"ok"]));

    // Signing is tried before anybody logs in anew, so the swapped card alone has to cause the
    // refusal. The search is tried after the other lawyer's login, when the session has changed
    // too.
    dunya.kartiDegistir();
    EXPECT_EQ(imzala().kod(), u"ORTAK_BASKA_KISI");
    ASSERT_EQ(sahipte(u"/uyap/login-eimza"_s, Nesne{{u"pin"_s, dunya.meslektasinKarti().pin()}}).durum, 200);
    EXPECT_EQ(dosyalar().kod(), u"ORTAK_BASKA_KISI");
    EXPECT_TRUE(olana([&] { return durum(Bilesen::uyapAvukat).durum != BaglantiDurumu::bagli; }));

    dunya.kartiDegistir();
    ASSERT_EQ(sahipte(u"/uyap/login-eimza"_s, pin).durum, 200);
    EXPECT_TRUE(olana([&] { return bayrak(dosyalar().govde[u"ok"]); }));
}

TEST_F(OrtakImzaTesti, AFilingThatIsCutOnTheOfficeNetworkReachesThePortalAtMostOnce)
{
    kabulEt();
    // Pairing with the port of `hat` puts a line between the computers that the test can cut. The
    // line works again after kopar(): the next filing reaches the portal through it.
    deneme::KesikHat hat{quint16(kapi)};
    baglan(u"127.0.0.1:%1"_s.arg(hat.port()));
    EXPECT_EQ(yaz(), u"gitti 1");
    // The portal has the filing but the answer is lost. A count of 1 shows that nobody tried again
    // on their own; a retry would make it 2.
    EXPECT_EQ(yaz([&] { hat.kopar(); }), u"belirsiz 1");
    portal().arizala(evrakYolu, deneme::SahtePortal::Ariza::kopuk);
    EXPECT_EQ(yaz(), u"belirsiz 1");
    sahipte(u"/ortak/istasyon/cihaz-kaldir"_s, Nesne{{u"id"_s, cihaz()[u"id"]}});

    baglan(u"127.0.0.1:%1"_s.arg(kapi));
    EXPECT_EQ(yaz([&] { program->kill(); }), u"belirsiz 1");
    // With the station down the filing cannot have left, so the colleague gets a firm gonderilmedi
    // instead of a doubt.
    EXPECT_EQ(yaz(), u"gonderilmedi 0");
    sahibiBaslat();
    ASSERT_TRUE(olana([&] { return sahipte(u"/health"_s).durum == 200; }));
    // The last filing never reached the station, so the record asked for is that of the filing cut
    // by the kill. It must have outlived the process and say belirsiz.
    const auto kayitlar =
        nesneDizisi<OrtakKayit>(sahipte(u"/ortak/istasyon/kayit?adet=1"_s).govde[u"kayitlar"]);
    EXPECT_EQ(kayitlar.value(0).olay, u"belirsiz");
}

TEST_F(OrtakImzaTesti, ThroughTheServerTheOwnerApprovesEachSignatureAndACutFilingGoesOutAtMostOnce)
{
    kabulEt();
    sahipte(u"/ortak/istasyon/bulut"_s, Nesne{{u"acik"_s, true}, {u"uzakOnay"_s, true}});
    const auto releBagli = [&] { return olana([&] { return sunucu.rele().bagli(sahip.id); }); };
    ASSERT_TRUE(releBagli());
    baglan(metinYaDaBos(istasyon[u"bulutAdres"]));
    EXPECT_EQ(iste(u"/ortak/uyap-ac"_s, Nesne{}).kod(), u"ORTAK_UZAK_PENCERE_YOK");
    // The owner has signed in at home.
    sunucu.rele().baskasiAlir(sahip.id);
    ASSERT_TRUE(releBagli());

    // A no at the owner's terminal reaches the colleague as ORTAK_UZAK_RED. The answer goes back
    // to yes before the filings below.
    sahibinYaniti = "h\n";
    EXPECT_EQ(imzala().kod(), u"ORTAK_UZAK_RED");
    EXPECT_TRUE(sonSoru.contains(meslektas.ad));
    sahibinYaniti = "e\n";
    EXPECT_EQ(dosyayaGonder().sonuc, GonderimSonucu::Tur::gonderildi);
    EXPECT_EQ(portal().kalem.alinanlar.size(), 1);

    using Ariza = deneme::OrtakImzaSunucusu::Ariza;
    // Whether the server's running requests or the relay itself breaks while the portal has the
    // filing, the result must be the same: outcome unknown, one arrival.
    for (const auto ariza : {Ariza::yanitKaybi, Ariza::vekilSayfasi})
        EXPECT_EQ(yaz([&] { sunucu.ortakImza().surenleriBoz(ariza); }), u"belirsiz 1");
    EXPECT_EQ(yaz([&] { sunucu.rele().kopar(sahip.id); }), u"belirsiz 1");
    // The relay must be up again before bulut is switched off; otherwise gonderilmedi could come
    // from the broken line and prove nothing about the switch.
    ASSERT_TRUE(releBagli());
    sahipte(u"/ortak/istasyon/bulut"_s, Nesne{{u"acik"_s, false}});
    EXPECT_EQ(yaz(), u"gonderilmedi 0");
}
