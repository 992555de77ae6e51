/*
 * Runs the application core, its status centre, the finder of an older agent and the update rule
 * against doubles for server, keyring, clock, log and notifications. Most core tests build an
 * Ortam, script the server's answers, put a token into the keyring if someone is to be signed in,
 * and only then start the core. bekle runs one task to its end, while kapsam holds tasks that must
 * go on beside the test and dondur turns the event loop until a condition holds. Timers are driven
 * by moving the clock by hand, so the order of clock steps and loop turns decides what a test
 * proves.
 */
#include "KovenarAlan/Bildirim.h"
#include "KovenarAlan/Portal/AvukatDosyaOnbellegi.h"
#include "KovenarAltyapi/Depo/SozluKasa.h"
#include "KovenarHizmetler/Cekirdek/EskiArac.h"
#include "KovenarHizmetler/Cekirdek/GuncellemePolitikasi.h"
#include "KovenarHizmetler/Cekirdek/UygulamaCekirdegi.h"
#include "KovenarTemel/Zaman/IstanbulSaati.h"

#include "Deneme/Dongu.h"
#include "Testler/Ciftler/ElleSaat.h"
#include "Testler/Ciftler/GunlukDefteri.h"
#include "Testler/Ciftler/HazirOlan.h"
#include "Testler/Ciftler/SahteUretici.h"
#include "Testler/Ciftler/SunucuOrtami.h"

#include <gtest/gtest.h>

#include <QTcpServer>
#include <QTemporaryDir>
#include <QWebSocketCorsAuthenticator>

#include <atomic>

using namespace kovenar;
using namespace kovenar::hizmet;
using deneme::bekle;
using deneme::dondur;

namespace {

// Keeps only the identifiers, in the order they came, so a test can compare exactly what was
// announced and empty the list between steps.
class SahteBildirim : public BildirimPortu
{
public:
    Gorev<void> bildir(Bildirim bildirim) override
    {
        kimlikler << bildirim.kimlik;
        co_return;
    }
    QStringList kimlikler;
};

// Stands in for the portal module. It answers each operation at once with an empty success, and
// records what was asked and how often the session was closed. Status changes go the other way: a
// test writes them into olaylar and the core receives them through durumAkisi.
class SahteUyap : public UyapIstemciPortu
{
public:
    Gorev<YerelYanit> isle(UyapIslemi islem, JSONDegeri, IstekBaglami) override
    {
        islemler << hamDeger(islem);
        co_return YerelYanit::tamam({});
    }
    Gorev<void> oturumuKapat() override
    {
        ++kapanis;
        co_return;
    }
    Akis<BilesenOlayi> durumAkisi() override { return olaylar.akis(); }
    QStringList islemler;
    int kapanis = 0;
    AkisYazari<BilesenOlayi> olaylar;
};

// A keyring that answers only when it is let; the event loop must not ask it before.
class AgirKasa : public altyapi::BellekKasasi
{
public:
    // On the main thread waiting would hang the test, since that same thread sets acik later, so
    // an early call is only counted. Any other thread sleeps in steps of 1 ms until acik is true,
    // so a test must open the keyring before it stops a core that may be reading.
    std::optional<QByteArray> oku(const QString& hesap) override
    {
        if (QThread::currentThread() == qApp->thread())
            beklettigi += acik ? 0 : 1;
        else
            while (!acik)
                QThread::msleep(1);
        return BellekKasasi::oku(hesap);
    }
    // Atomic because the test's thread writes it while a worker thread polls it. beklettigi needs
    // no such care, as only the main thread changes it.
    std::atomic<bool> acik = false;
    int beklettigi = 0;
};

// Listening without a port number lets the system choose one. The socket closes on return, so the
// port is free but not reserved; it also serves as an address where nobody answers.
int bosPort()
{
    QTcpServer sunucu;
    sunucu.listen(QHostAddress::LocalHost);
    return sunucu.serverPort();
}

// The tests lean on these values: the id k1 tells accounts apart, the kind avukat can later be
// lost, and the client's name A shows up as the detail of the assistants' status.
const char* const hesapMetni =
    R"({"kullanici":{"id":"k1","eposta":"a@b.example","hesapTuru":"avukat"},"mcp":{"istemciler":[{"ad":"A"}]}})";

// The order of the members matters. portlar and the core use the doubles above them, so those must
// be built first and destroyed last. kapsam comes last and therefore goes first, before the core
// that its tasks work on.
struct Ortam
{
    deneme::ElleSaat saat;
    deneme::SunucuOrtami dis;
    deneme::GunlukDefteri gunluk;
    SahteBildirim bildirim;
    SahteUyap uyap;
    // uyap is handed over as a pointer and may be left out, as some tests below do; the other
    // ports are given as objects.
    CekirdekPortlari portlar{.uyap = &uyap,
                             .bildirim = bildirim,
                             .kasa = dis.kasa,
                             .ayarlar = dis.ayarlar,
                             .gunluk = gunluk,
                             .saat = saat,
                             .http = dis.http};
    std::unique_ptr<UygulamaCekirdegi> cekirdek;
    GorevKapsami kapsam;

    // Scripts the account and the catalogue, then builds the core without starting it or signing
    // anyone in. By default the older agent's port is a free one, so no agent is found. Answers a
    // test adds for the same path come after the one given here.
    explicit Ortam(const char* hesap = hesapMetni, int eskiAracPortu = bosPort())
    {
        dis.sunucu.yanitla(u"GET /uygulama/ben"_s, 200, JSONDegeri::oku(hesap));
        dis.sunucu.yanitla(u"GET /agent/tarif"_s, 200, JSONDegeri::Nesne{{u"ep"_s, JSONDegeri::Nesne{}}});
        cekirdek = std::make_unique<UygulamaCekirdegi>(
            portlar, CekirdekYapilandirmasi{dis.kimlik, u"Ofis"_s, bosPort(), u"/tmp"_s, eskiAracPortu});
    }
    // Acts as a restart of the application: keyring, settings and server stay, the core is new.
    // The new core is built before the old one is destroyed, so the old one must have stopped by
    // then. Callbacks set on the old core are gone and the new one is not started yet.
    void yenidenBaslat()
    {
        bekle(cekirdek->durdur());
        cekirdek = std::make_unique<UygulamaCekirdegi>(
            portlar, CekirdekYapilandirmasi{dis.kimlik, u"Ofis"_s, bosPort(), u"/tmp"_s, bosPort()});
    }
    BilesenDurumu durum(Bilesen b) const { return cekirdek->durumMerkezi().durum(b); }
};

} // namespace

TEST(Cekirdek, SignsInWithACodeAndOutAgain)
{
    Ortam o;
    bekle(o.cekirdek->baslat());
    EXPECT_FALSE(*o.cekirdek->hesap);
    o.dis.sunucu.yanitla(
        u"POST /uygulama/baglan/baslat"_s, 200,
        JSONDegeri::oku(R"({"istek":"i","kullaniciKodu":"AB12","dogrulamaUrl":"https://k.example/b"})"));
    // The first question is told to wait with 428 and the second brings the token, so the sign-in
    // must ask twice.
    o.dis.sunucu.yanitla(u"POST /uygulama/baglan/al"_s, 428, JSONDegeri::oku(R"({"kod":"BEKLIYOR"})"));
    o.dis.sunucu.yanitla(u"POST /uygulama/baglan/al"_s, 200,
                         JSONDegeri::oku(R"({"cihazId":"c","belirtec":"yeni","kullanici":{"id":"k1"}})"));
    o.dis.sunucu.yanitla(u"POST /uygulama/cikis"_s, 200, {});

    EXPECT_EQ(bekle(o.cekirdek->girisBaslat()).kullaniciKodu, u"AB12"_s);
    std::optional<HesapBilgisi> hesap;
    // The started core may already have waiters on the clock. Only a count above this one shows
    // that the sign-in has asked once and now waits to ask again.
    const auto bekleyen = o.saat.bekleyenSayisi();
    // The lambda captures nothing and takes the core and the result as parameters. A coroutine's
    // captures live in the closure, which is a temporary here and would be gone when the task
    // resumes.
    o.kapsam.baslat([](UygulamaCekirdegi& c, std::optional<HesapBilgisi>& h) -> Gorev<void> {
        h = co_await c.girisTamamla();
    }(*o.cekirdek, hesap));
    // Only as far as the next question: later the core reads the account by itself.
    ASSERT_TRUE(dondur([&] { return o.saat.bekleyenSayisi() > bekleyen; }));
    // Two seconds are enough to bring the second question, which is answered with 200.
    o.saat.ilerlet(2'000);
    ASSERT_TRUE(dondur([&] { return hesap.has_value(); }));
    EXPECT_EQ(hesap->kullanici.eposta, u"a@b.example"_s);
    EXPECT_EQ(o.durum(Bilesen::hesap).durum, BaglantiDurumu::bagli);
    EXPECT_EQ(o.durum(Bilesen::asistanlar).ayrinti, u"A"_s);
    EXPECT_EQ(o.uyap.islemler, QStringList(u"/uyap/tarif"_s));
    // The exchange also sets the counter back to zero, so that the 1 expected after the sign-out
    // is the sign-out's own.
    EXPECT_EQ(std::exchange(o.uyap.kapanis, 0), 1) << "a session of whoever was here with nobody signed in";

    bekle(o.cekirdek->cikisYap());
    EXPECT_FALSE(*o.cekirdek->hesap);
    EXPECT_FALSE(o.cekirdek->belirtecVar());
    EXPECT_EQ(o.uyap.kapanis, 1);
    EXPECT_EQ(o.durum(Bilesen::hesap).durum, BaglantiDurumu::kapali);
    // With no sign-in under way there is nothing to finish, and the call throws instead of
    // waiting.
    EXPECT_THROW(bekle(o.cekirdek->girisTamamla()), KovenarHatasi);
}

TEST(Cekirdek, CountsAsConnectingUntilItKnowsWhoIsSignedIn)
{
    Ortam o;
    // Started in kapsam and not with bekle, which would run to the end and hide the state in
    // between. The first check comes before the loop has turned; the second comes after the empty
    // keyring has been read.
    const auto baslangic = o.kapsam.baslat(o.cekirdek->baslat());
    EXPECT_EQ(o.durum(Bilesen::hesap).durum, BaglantiDurumu::baglaniyor);
    ASSERT_TRUE(dondur([&] { return !baslangic.suruyor(); }));
    EXPECT_EQ(o.durum(Bilesen::hesap).durum, BaglantiDurumu::kapali);
}

TEST(Cekirdek, NotificationsDoNotSpeakForHearings)
{
    // The last results of hearings and of notifications, and what the calendar's dot tells.
    const std::tuple<QByteArray, QByteArray, BaglantiDurumu> durumlar[] = {
        {"tamam", "uets_bagli_degil", BaglantiDurumu::bagli},
        {"uyap_bagli_degil", "tamam", BaglantiDurumu::kapali},
        {"uyap_bagli_degil", "hata", BaglantiDurumu::kopuk},
        {"hata", "tamam", BaglantiDurumu::kopuk}};
    // Success of the notifications does not lift closed hearings in row two, nor failed ones in
    // row four. They are not ignored altogether: in row three their failure turns closed into
    // broken.
    for (const auto& [durusma, uets, beklenen] : durumlar) {
        const QByteArray hesap = R"({"kullanici":{"id":"k1"},"esitleme":{"durusma":{"sonuc":")" + durusma +
                                 R"("},"uets":{"sonuc":")" + uets + R"("}}})";
        Ortam o(hesap.constData());
        o.dis.girisYapilmis();
        bekle(o.cekirdek->baslat());
        EXPECT_TRUE(dondur([&] { return o.durum(Bilesen::esitleme).durum == beklenen; }))
            << durusma.constData();
    }
}

TEST(Cekirdek, ARemovedComputerSaysSoUntilTheNextSignIn)
{
    Ortam o;
    o.dis.girisYapilmis();
    bekle(o.cekirdek->baslat());
    ASSERT_TRUE(*o.cekirdek->hesap);
    o.dis.sunucu.yanitla(u"GET /uygulama/ben"_s, 401, {});
    // A further answer follows the 401 because the last one scripted for a path is given again and
    // again. Without it each later read would be refused too.
    o.dis.sunucu.yanitla(u"GET /uygulama/ben"_s, 200, JSONDegeri::oku(hesapMetni));
    bekle(o.cekirdek->hesabiYenile());
    // The first reload may still get the answer from the constructor, which leaves the account in
    // place. Then it takes one more read to reach the 401.
    if (*o.cekirdek->hesap)
        bekle(o.cekirdek->hesabiYenile());
    EXPECT_EQ((*o.cekirdek->ozelDurum)->tur, OzelDurum::Tur::baglantiKaldirildi);
    EXPECT_EQ(o.durum(Bilesen::hesap).ayrinti, u"Yeniden giriş yapın."_s);
    EXPECT_FALSE(o.cekirdek->belirtecVar());

    const auto oturum = JSONDegeri::oku(R"({"cihazId":"c","belirtec":"b","kullanici":{"id":"k1"}})");
    // Applies a session directly, without the questions of a sign-in by code. That alone must take
    // the notice away.
    bekle(o.cekirdek->oturumuUygula(oturum));
    EXPECT_FALSE(*o.cekirdek->ozelDurum);
}

TEST(Cekirdek, ATokenThatAnyPageFindsRefusedEndsTheSessionAtOnce)
{
    Ortam o;
    o.dis.girisYapilmis();
    bekle(o.cekirdek->baslat());
    const auto sor = [&] { bekle(o.cekirdek->ag().istek(u"GET"_s, u"/takvim"_s, {}, u"b"_s)); };
    // A wrong password is refused in the same way.
    o.dis.sunucu.yanitla(u"GET /takvim"_s, 401, {});
    sor();
    // The account can still be read with 200 here, so a page's 401 does not end the session. Only
    // when the account's own address refuses the token as well is the computer taken for removed.
    EXPECT_FALSE(dondur([&] { return o.cekirdek->ozelDurum->has_value(); }, 100));
    o.dis.sunucu.yanitla(u"GET /uygulama/ben"_s, 401, {});
    // The answer before it may come once more.
    for (int i = 0; i < 50 && !*o.cekirdek->ozelDurum; ++i) {
        sor();
        dondur();
    }
    ASSERT_TRUE(*o.cekirdek->ozelDurum);
    EXPECT_EQ((*o.cekirdek->ozelDurum)->tur, OzelDurum::Tur::baglantiKaldirildi);
}

TEST(Cekirdek, ALateAccountReadDoesNotBringASignedOutAccountBack)
{
    Ortam o;
    o.dis.girisYapilmis(u"eski"_s);
    o.kapsam.baslat(o.cekirdek->hesabiYenile());
    // The token is deleted before the loop turns, so the answer to the read can only arrive after
    // the sign-out.
    ASSERT_TRUE(o.cekirdek->hesapIstemcisi().belirteciSil());
    // Waits until the server has been asked and the task is over. Checked earlier, the account
    // would be empty simply because no answer had come.
    dondur([&] { return o.dis.sunucu.sayi(u"GET /uygulama/ben"_s) == 1 && o.kapsam.bos(); });
    EXPECT_FALSE(*o.cekirdek->hesap);
}

TEST(Cekirdek, KeepsNoCaseFilesFromOnePortalSessionToTheNext)
{
    Ortam o;
    bekle(o.cekirdek->baslat());
    auto& dosyalar = AvukatDosyaOnbellegi::paylasilan();
    for (const auto durum : {BaglantiDurumu::bagli, BaglantiDurumu::kopuk}) {
        // The cache is shared and not the core's own, so each round puts the entry in again. The
        // event bagli must leave it there and kopuk must clear it, by the time the new status can
        // be seen.
        dosyalar.kaydet({}, YargiTuru::hukuk, u"0920"_s, true);
        o.uyap.olaylar.yaz({.bilesen = Bilesen::uyapAvukat, .durum = durum});
        ASSERT_TRUE(dondur([&] { return o.durum(Bilesen::uyapAvukat).durum == durum; }));
        EXPECT_EQ(dosyalar.bul(YargiTuru::hukuk, u"0920"_s, true).has_value(),
                  durum == BaglantiDurumu::bagli);
    }
}

TEST(Cekirdek, AsksForAnUpdateWhenTheServerNoLongerTakesThisVersion)
{
    Ortam o(R"({"kullanici":{"id":"k"},"uygulama":{"enDusukSurum":"2.0"}})");
    o.dis.girisYapilmis();
    bekle(o.cekirdek->baslat());
    EXPECT_TRUE(*o.cekirdek->guncellemeGerekli);
    // The extra parentheses are needed: the macro would otherwise split its arguments at the comma
    // inside the braces.
    EXPECT_EQ(*o.cekirdek->ozelDurum, (OzelDurum{OzelDurum::Tur::guncellemeGerekli, u"2.0"_s}));
}

TEST(Cekirdek, TellsWhichComponentsHaveNoModule)
{
    Ortam o;
    // The core has not been started, so these states come from its construction. The portal has a
    // double and counts as closed; uets has no port in portlar and counts as unsupported. Neither
    // is worth a notification.
    EXPECT_EQ(o.durum(Bilesen::uyapAvukat).durum, BaglantiDurumu::kapali);
    EXPECT_EQ(o.durum(Bilesen::uets).durum, BaglantiDurumu::desteklenmiyor);
    EXPECT_TRUE(o.bildirim.kimlikler.isEmpty());
}

TEST(Cekirdek, ReportsATakenPortAndTriesAgain)
{
    QTcpServer dolu;
    dolu.listen(QHostAddress::LocalHost);
    Ortam o;
    // Replaces the core of Ortam with one whose port dolu is already listening on. The older
    // agent's port is left at its default.
    o.cekirdek = std::make_unique<UygulamaCekirdegi>(
        o.portlar, CekirdekYapilandirmasi{o.dis.kimlik, u"Ofis"_s, dolu.serverPort(), u"/tmp"_s});
    bekle(o.cekirdek->baslat());
    ASSERT_TRUE(*o.cekirdek->sunucuHatasi);
    EXPECT_EQ((*o.cekirdek->sunucuHatasi)->kod, u"PORT_DOLU"_s);
    dolu.close();
    // The same core must be able to try again once the port is free, without being built anew.
    bekle(o.cekirdek->baslatmayiYenidenDene());
    EXPECT_FALSE(*o.cekirdek->sunucuHatasi);
    bekle(o.cekirdek->durdur());
}

TEST(Cekirdek, ShowsAnOlderAgentUntilItIsClosed)
{
    deneme::SahteSunucu eski;
    eski.yanitla(u"GET /health?probe=0"_s, 200,
                 JSONDegeri::oku(R"({"name":"tz-desktop-agent","version":"0.9"})"));
    Ortam o(hesapMetni, eski.port());
    bekle(o.cekirdek->baslat());
    EXPECT_EQ(*o.cekirdek->ozelDurum, (OzelDurum{OzelDurum::Tur::eskiAracCalisiyor, u"Kovenar Aracı 0.9"_s}));
    // degistir puts the new answer in place of the old one, whereas yanitla would queue it behind.
    // The next probe therefore sees the 404 and takes the agent for closed.
    eski.degistir(u"GET /health?probe=0"_s, 404, {});
    bekle(o.cekirdek->baslatmayiYenidenDene());
    EXPECT_FALSE(*o.cekirdek->ozelDurum);
}

TEST(Cekirdek, AnotherAccountsTokenEndsThePortalSessions)
{
    Ortam o;
    o.dis.sunucu.yanitla(u"GET /uygulama/ben"_s, 200, JSONDegeri::oku(hesapMetni));
    o.dis.sunucu.yanitla(u"GET /uygulama/ben"_s, 200, JSONDegeri::oku(R"({"kullanici":{"id":"k2"}})"));
    o.dis.girisYapilmis();
    // The three reads give k1 from the constructor, k1 again and then k2. Reading the same account
    // twice closes nothing; the change of id closes the portal session once.
    for (const int kapanis : {0, 0, 1}) {
        bekle(o.cekirdek->hesabiYenile());
        EXPECT_EQ(o.uyap.kapanis, kapanis);
    }
}

TEST(Cekirdek, EndsWhatAnAccountOfAnotherKindNoLongerHas)
{
    Ortam o;
    o.dis.sunucu.yanitla(u"GET /uygulama/ben"_s, 200, JSONDegeri::oku(hesapMetni));
    o.dis.sunucu.yanitla(u"GET /uygulama/ben"_s, 200,
                         JSONDegeri::oku(R"({"kullanici":{"id":"k1","hesapTuru":"vatandas"}})"));
    o.dis.girisYapilmis();
    int biten = 0;
    o.cekirdek->avukatlikBitince = [&] { ++biten; };
    // The id stays k1 and only the kind changes, with the third read. The fourth gets that same
    // answer again and must not end anything a second time, so both counters stay at 1.
    for (const int kapanis : {0, 0, 1, 1}) {
        bekle(o.cekirdek->hesabiYenile());
        EXPECT_EQ(o.uyap.kapanis, kapanis);
        EXPECT_EQ(biten, kapanis);
    }
}

TEST(Cekirdek, KnowsWhoseTheTokenIsBeforeTheServerAnswers)
{
    Ortam o;
    o.dis.girisYapilmis();
    bekle(o.cekirdek->baslat());
    const auto kisi = *o.cekirdek->kisi;
    ASSERT_TRUE(kisi);
    o.yenidenBaslat();
    // With 503 the account cannot be read after the restart. What kisi holds then can only come
    // from what was kept beside the token at the first start.
    o.dis.sunucu.degistir(u"GET /uygulama/ben"_s, 503, {});
    bekle(o.cekirdek->baslat());
    EXPECT_FALSE(*o.cekirdek->hesap);
    EXPECT_EQ(*o.cekirdek->kisi, kisi);
    // Not that of a token that came meanwhile.
    o.dis.girisYapilmis(u"baskasinin"_s);
    o.yenidenBaslat();
    bekle(o.cekirdek->baslat());
    EXPECT_FALSE(*o.cekirdek->kisi);
}

// An update must not hide what its owner had, nor give it to whoever signs in later.
TEST(Cekirdek, OnlyAnAccountFromBeforeTheRecordsOwnsWhatHasNoOwner)
{
    for (const bool guncellendi : {true, false}) {
        Ortam o;
        QStringList sahipler;
        // The callback has to be set before the start and again for each new core, since
        // yenidenBaslat replaces the object that held it.
        const auto baslat = [&] {
            o.cekirdek->sahipsizlerinSahibi = [&](const QString& kisi) { sahipler << kisi; };
            bekle(o.cekirdek->baslat());
        };
        // A token that is there before the first start stands for an account older than the
        // records. In the other round it arrives after that start, so whoever it belongs to is a
        // later arrival and gets nothing.
        if (guncellendi)
            o.dis.girisYapilmis();
        baslat();
        if (!guncellendi)
            o.dis.girisYapilmis();
        bekle(o.cekirdek->hesabiYenile());
        ASSERT_TRUE(*o.cekirdek->kisi);
        EXPECT_EQ(sahipler, guncellendi ? QStringList{**o.cekirdek->kisi} : QStringList());
        sahipler.clear();
        // The question is settled by the first run. After a restart nobody is named an owner
        // again, in either round.
        o.yenidenBaslat();
        baslat();
        EXPECT_EQ(sahipler, QStringList());
    }
}

// The question for the keyring's password is answered long after the sign-out.
TEST(Cekirdek, ASignOutWithALockedKeyringStaysOne)
{
    Ortam o;
    const QTemporaryDir klasor;
    // Wraps the double of the keyring, so that a deletion the keyring refuses now is made good
    // later. The folder is declared first and so outlives both the wrapper and the core.
    altyapi::SozluKasa kasa(o.dis.kasa, klasor.filePath(u"silinecekler"_s));
    const CekirdekPortlari portlar{.bildirim = o.bildirim,
                                   .kasa = kasa,
                                   .ayarlar = o.dis.ayarlar,
                                   .gunluk = o.gunluk,
                                   .saat = o.saat,
                                   .http = o.dis.http};
    UygulamaCekirdegi cekirdek(portlar, {o.dis.kimlik, u"Ofis"_s, bosPort(), u"/tmp"_s, bosPort()});
    o.dis.girisYapilmis();
    // The token is stored before the keyring is locked; afterwards it could not be written.
    // Locked, the start can only tell that it is still connecting, not that nobody is signed in.
    o.dis.kasa.okumaz = o.dis.kasa.yazmaz = o.dis.kasa.silmez = true;
    bekle(cekirdek.baslat());
    const auto durum = [&] { return cekirdek.durumMerkezi().durum(Bilesen::hesap).durum; };
    EXPECT_EQ(durum(), BaglantiDurumu::baglaniyor);
    bekle(cekirdek.cikisYap());
    EXPECT_EQ(durum(), BaglantiDurumu::kapali);

    o.dis.kasa.okumaz = o.dis.kasa.yazmaz = o.dis.kasa.silmez = false;
    // Each turn moves the clock by 3 s to bring the next try. The condition asks the inner keyring
    // itself, because the wrapper could report the token gone while it is still stored.
    EXPECT_TRUE(dondur([&] {
        o.saat.ilerlet(3'000);
        return !o.dis.kasa.oku(KasaHesabi::cihazBelirteci);
    }));
    // The opened keyring held the token for a while, and a retried read could have found it. The
    // sign-out must win over that.
    EXPECT_FALSE(cekirdek.belirtecVar());
    EXPECT_FALSE(*cekirdek.hesap);
    EXPECT_EQ(durum(), BaglantiDurumu::kapali);
    bekle(cekirdek.durdur());
}

TEST(Cekirdek, IsSignedInAsSoonAsALockedVaultOpens)
{
    Ortam o;
    const deneme::SahteUretici uretici;
    o.dis.girisYapilmis();
    o.dis.sunucuKoku(uretici.kok());
    o.dis.kasa.okumaz = o.dis.kasa.yazmaz = o.dis.kasa.silmez = true;
    bekle(o.cekirdek->baslat());
    // Lets several tries meet the locked keyring. Without them the single log line expected
    // further down would prove nothing.
    ASSERT_TRUE(dondur([&] {
        o.saat.ilerlet(3'000);
        return o.dis.kasa.yabanciOkuma >= 4;
    }));
    EXPECT_EQ((*o.cekirdek->releDurumu).durum, ReleDurumu::belirtecYok);
    EXPECT_EQ(o.durum(Bilesen::hesap).durum, BaglantiDurumu::baglaniyor) << "locked is not signed out";
    // Only reading is allowed again. Being signed in must not depend on being able to write.
    o.dis.kasa.okumaz = false;
    EXPECT_TRUE(dondur([&] {
        // The clock moves only while the relay still lacks its token. Further jumps would also
        // drive the timers of a relay that is already connecting.
        if ((*o.cekirdek->releDurumu).durum == ReleDurumu::belirtecYok)
            o.saat.ilerlet(1'000);
        return (*o.cekirdek->releDurumu).durum == ReleDurumu::bagli &&
               uretici.http.sayi(u"GET /uygulama/ben"_s) > 0;
    }));
    EXPECT_EQ(o.gunluk.satirlar.filter(u"geçici anahtar"_s).size(), 1) << "not once for every try";
    bekle(o.cekirdek->durdur());
}

TEST(Cekirdek, SignsOutWhenTheServerSaysSoAlsoWhileItReadsTheAccount)
{
    Ortam o;
    deneme::SahteUretici uretici;
    // The account's address stays silent, so the read begun at the start is still open when the
    // relay says CIKIS. For the same reason the start runs in kapsam and is not waited for.
    uretici.http.sus(u"GET /uygulama/ben"_s);
    o.dis.girisYapilmis();
    o.dis.sunucuKoku(uretici.kok());
    o.kapsam.baslat(o.cekirdek->baslat());
    ASSERT_TRUE(dondur([&] { return (*o.cekirdek->releDurumu).durum == ReleDurumu::bagli; }));
    uretici.rele.gonder(JSONDegeri::oku(R"({"t":"kapat","kod":"CIKIS"})"));
    EXPECT_TRUE(dondur([&] { return !o.cekirdek->belirtecVar(); }));
    bekle(o.cekirdek->durdur());
}

TEST(Cekirdek, TellsOfTheOtherComputerOnlyUntilTheRelayIsBackByWhicheverRoad)
{
    Ortam o;
    deneme::SahteUretici uretici;
    o.dis.girisYapilmis();
    o.dis.sunucuKoku(uretici.kok());
    o.kapsam.baslat(o.cekirdek->baslat());
    ASSERT_TRUE(dondur([&] { return (*o.cekirdek->releDurumu).durum == ReleDurumu::bagli; }));
    // BASKA_CIHAZ means that another computer has taken the relay. The token stays and only the
    // notice appears, unlike with CIKIS above.
    uretici.rele.gonder(JSONDegeri::oku(R"({"t":"kapat","kod":"BASKA_CIHAZ"})"));
    ASSERT_TRUE(dondur([&] { return o.cekirdek->ozelDurum->has_value(); }));
    // As the switch in the settings and the panel do.
    o.cekirdek->releAcikAyarla(true);
    EXPECT_TRUE(dondur([&] { return !*o.cekirdek->ozelDurum; }));
    EXPECT_EQ((*o.cekirdek->releDurumu).durum, ReleDurumu::bagli);
    bekle(o.cekirdek->durdur());
}

TEST(Cekirdek, AStationThatIsReachedThroughTheRelayTakesItBackAtOnceAndThenOnceAMinute)
{
    Ortam o;
    deneme::SahteUretici uretici;
    o.dis.girisYapilmis();
    o.dis.sunucuKoku(uretici.kok());
    o.cekirdek->istasyonBulutta = [] { return true; };
    // The card must count as connected, or the station would not take the relay back.
    o.cekirdek->durumMerkezi().guncelle(Bilesen::eimza, BaglantiDurumu::bagli, {}, false);
    o.kapsam.baslat(o.cekirdek->baslat());
    const auto& acilislar = uretici.rele.acilislar;
    // Asks for the exact number of openings, so one reconnection too many fails as well as one too
    // few.
    const auto bagli = [&](qsizetype kacinci) {
        return acilislar.size() == kacinci && (*o.cekirdek->releDurumu).durum == ReleDurumu::bagli;
    };
    const auto baskasiAlir = [&] {
        uretici.rele.gonder(JSONDegeri::oku(R"({"t":"kapat","kod":"BASKA_CIHAZ"})"));
    };
    ASSERT_TRUE(dondur([&] { return bagli(1); }));
    int haber = 0;
    const auto abonelik = o.cekirdek->ozelDurum.dinle([&] { ++haber; });
    // The clock is not moved after this first loss, so the relay must come back without any
    // waiting. haber stays 0: the notice may not even flash up in between.
    baskasiAlir();
    ASSERT_TRUE(dondur([&] { return bagli(2); }));
    EXPECT_EQ(haber, 0);

    baskasiAlir();
    ASSERT_TRUE(dondur([&] { return o.cekirdek->ozelDurum->has_value(); }));
    // The second loss falls within the minute. Three steps of 15 s make 45 s, in which no third
    // opening may come.
    for (int saniye = 0; saniye < 45; saniye += 15) {
        o.saat.ilerlet(15'000);
        EXPECT_FALSE(dondur([&] { return acilislar.size() > 2; }, 50));
    }
    // The next step makes 60 s and allows the third opening. The clock then stands still, so that
    // the new connection is not disturbed.
    ASSERT_TRUE(dondur([&] {
        if (acilislar.size() == 2)
            o.saat.ilerlet(15'000);
        return bagli(3);
    }));
    EXPECT_TRUE(dondur([&] { return !*o.cekirdek->ozelDurum; }));
    bekle(o.cekirdek->durdur());
}

TEST(Cekirdek, AfterARestartOnlyAnOpenStationWithItsCardTakesALostRelayBack)
{
    struct Hal
    {
        const char* ad;
        bool bulutta = true;
        bool kart = true;
        bool releAcik = true;
    };
    for (const Hal& hal :
         {Hal{"open"}, Hal{.ad = "closed", .bulutta = false}, Hal{.ad = "without its card", .kart = false},
          Hal{.ad = "relay switched off", .releAcik = false}}) {
        SCOPED_TRACE(hal.ad);
        Ortam o;
        deneme::SahteUretici uretici;
        o.dis.girisYapilmis();
        o.dis.sunucuKoku(uretici.kok());
        // The settings tell of a loss before the restart, so the notice is there from the start
        // although no relay message has come in this run.
        o.dis.ayarlar.guncelle([&](Ayarlar& a) {
            a.releBaskaCihazdaKapatildi = true;
            a.releAcik = hal.releAcik;
        });
        bekle(o.cekirdek->baslat());
        ASSERT_TRUE(*o.cekirdek->ozelDurum);
        // Set after the start, when the notice already stands. The core has to ask again at its
        // next check, which the 15 s below bring.
        o.cekirdek->istasyonBulutta = [&] { return hal.bulutta; };
        if (hal.kart)
            o.cekirdek->durumMerkezi().guncelle(Bilesen::eimza, BaglantiDurumu::bagli, {}, false);
        o.saat.ilerlet(15'000);
        const bool alir = hal.bulutta && hal.kart && hal.releAcik;
        // Where the relay should return, up to 5 s are allowed and the wait ends as soon as it
        // does. Where it should not, the full time passes, so 200 ms must do.
        EXPECT_EQ(dondur([&] { return !*o.cekirdek->ozelDurum; }, alir ? 5'000 : 200), alir);
        EXPECT_EQ(uretici.rele.acilislar.size(), alir ? 1 : 0);
        bekle(o.cekirdek->durdur());
    }
}

TEST(Cekirdek, ConnectsARefusedRelayAgainOnceTheServerHasTakenTheTokenForTheAccount)
{
    for (const bool hesapOkunur : {true, false}) {
        Ortam o;
        deneme::SahteUretici uretici;
        if (hesapOkunur)
            uretici.http.yanitla(u"GET /uygulama/ben"_s, 200, JSONDegeri::oku(hesapMetni));
        // An office's gateway answers the first two with 403.
        int acilis = 0;
        // The counter rises with each opening: 1 and 2 are refused, 3 is let in. The lambda runs
        // directly inside the signal, which is where the server expects the decision.
        QObject::connect(&uretici.rele.yuvalar(), &QWebSocketServer::originAuthenticationRequired,
                         [&](QWebSocketCorsAuthenticator* yanit) { yanit->setAllowed(++acilis > 2); });
        o.dis.girisYapilmis();
        o.dis.sunucuKoku(uretici.kok());
        o.kapsam.baslat(o.cekirdek->baslat());
        const auto durum = [&] { return (*o.cekirdek->releDurumu).durum; };
        if (hesapOkunur) {
            // The account was read with this token, so a refusal of the relay cannot be the
            // token's fault and is tried again. Small steps of the clock bring those tries.
            EXPECT_TRUE(dondur([&] {
                o.saat.ilerlet(100);
                return durum() == ReleDurumu::bagli;
            }));
        } else {
            // No account answer is scripted in this round. The server is asked twice for it, but
            // nothing vouches for the token, so even a minute later the relay stays refused after
            // its single opening.
            EXPECT_TRUE(dondur([&] { return uretici.http.sayi(u"GET /uygulama/ben"_s) == 2; }));
            o.saat.ilerlet(60'000);
            dondur();
            EXPECT_EQ(durum(), ReleDurumu::reddedildi);
        }
        EXPECT_EQ(acilis, hesapOkunur ? 3 : 1);
        bekle(o.cekirdek->durdur());
    }
}

TEST(Cekirdek, ARemovedComputerThatCannotForgetItsTokenLeavesTheServerAlone)
{
    Ortam o;
    deneme::SahteUretici uretici;
    const auto ben = u"GET /uygulama/ben"_s;
    uretici.http.yanitla(ben, 401, {});
    o.dis.girisYapilmis();
    o.dis.sunucuKoku(uretici.kok());
    // Reading still works, so the refused token stays in the keyring and could be found again at
    // each try.
    o.dis.kasa.yazmaz = o.dis.kasa.silmez = true;
    bekle(o.cekirdek->baslat());
    ASSERT_TRUE(dondur([&] { return uretici.http.sayi(ben) == 2; })) << "at the start and with the relay";
    // A core that went by the stored token alone would ask, be refused and ask again without end.
    // It must remember the refusal itself.
    EXPECT_FALSE(dondur([&] { return uretici.http.sayi(ben) > 2; }, 300));
    EXPECT_EQ((*o.cekirdek->ozelDurum)->tur, OzelDurum::Tur::baglantiKaldirildi);
    bekle(o.cekirdek->durdur());
}

TEST(Cekirdek, WhoShowsAKeyWaitsForASlowKeyringAndNobodyElse)
{
    Ortam o;
    AgirKasa kasa;
    const int port = bosPort();
    CekirdekPortlari portlar{.bildirim = o.bildirim,
                             .kasa = kasa,
                             .ayarlar = o.dis.ayarlar,
                             .gunluk = o.gunluk,
                             .saat = o.saat,
                             .http = o.dis.http};
    UygulamaCekirdegi cekirdek(portlar,
                               CekirdekYapilandirmasi{o.dis.kimlik, u"Ofis"_s, port, u"/tmp"_s, bosPort()});
    o.kapsam.baslat(cekirdek.baslat());
    int durum = 0;
    // As a coroutine it takes all it needs as parameters and captures nothing. The key is passed
    // by value because it must outlive the call that starts the task.
    const auto sor = [](HTTPIstemciPortu& http, int port, QByteArray anahtar, int& durum) -> Gorev<void> {
        GidenIstek istek{.adres = u"http://127.0.0.1:%1/uyap/session"_s.arg(port)};
        if (!anahtar.isEmpty())
            istek.baslikKoy("authorization", anahtar);
        durum = (co_await http.gonder(istek)).durum;
    };
    // Without a key the answer is 401 at once, although the keyring is still closed: there is
    // nothing to compare.
    bekle(sor(o.dis.http, port, {}, durum));
    EXPECT_EQ(std::exchange(durum, 0), 401);
    o.kapsam.baslat(sor(o.dis.http, port, "baska", durum));
    // A key that is shown must be compared with the stored one, so this request waits. The loop
    // itself keeps turning, and beklettigi at 0 shows that it did not ask the keyring.
    EXPECT_FALSE(dondur([&] { return durum != 0; }, 200));
    EXPECT_EQ(kasa.beklettigi, 0);
    // Lets the waiting read return. This must come before durdur, because a thread inside
    // AgirKasa::oku ends only when acik is true.
    kasa.acik = true;
    EXPECT_TRUE(dondur([&] { return durum == 401; }));
    bekle(cekirdek.durdur());
}

TEST(Cekirdek, APageAsksForConsentOnlyWhoeverWasSignedInThen)
{
    for (const bool baskasiGeldi : {false, true}) {
        Ortam o;
        o.dis.girisYapilmis();
        // A server of its own is needed because something must happen in the middle of a request:
        // the token changes hands after the core has asked about the consent and before it gets
        // the answer. Other paths get 503.
        HTTPSunucusu uretici([&](HTTPIstegi istek) -> Gorev<HTTPYaniti> {
            if (!istek.hedef.startsWith("/oauth/istek/"_L1))
                co_return HTTPYaniti{503, {}, {}};
            if (baskasiGeldi)
                o.dis.girisYapilmis(u"baskasinin"_s);
            co_return HTTPYaniti{200, {}, R"({"istek":{"id":"ist_123456"},"kvkk":{"surum":"1"},
                                              "istemci":{"ad":"A","yonlendirmeKonak":"a.example"}})"};
        });
        uretici.baslat();
        const QString kok = u"http://127.0.0.1:%1"_s.arg(uretici.port());
        o.dis.sunucuKoku(kok);
        const int port = bosPort();
        UygulamaCekirdegi cekirdek(o.portlar, {o.dis.kimlik, u"Ofis"_s, port, u"/tmp"_s, bosPort()});
        bekle(cekirdek.baslat());
        // Taken before the request is sent, so that an event raised while it is handled is not
        // missed.
        auto olaylar = cekirdek.olaylar();
        GidenIstek istek{.yontem = "POST",
                         .adres = u"http://127.0.0.1:%1/hesap/mcp-onay"_s.arg(port),
                         .govde = R"({"istek":"ist_123456"})"};
        istek.baslikKoy("origin", kok.toUtf8());
        istek.baslikKoy("content-type", "application/json");
        // The page gets 200 in both rounds, so only the event shows whether anyone was asked.
        EXPECT_EQ(bekle(o.dis.http.gonder(istek)).durum, 200);
        bool soruldu = false;
        // Takes out all events that are ready and remembers whether one of them was the question;
        // others may stand before or after it.
        while (const auto olay = deneme::hazirOlan(olaylar))
            soruldu |= std::holds_alternative<cekirdek_olayi::McpOnayIstendi>(*olay);
        EXPECT_NE(soruldu, baskasiGeldi);
        bekle(cekirdek.durdur());
    }
}

TEST(EskiArac, IsKnownByItsHealthAnswer)
{
    // The name alone is not enough: another marka or a field uygulama rules the answer out, and so
    // does an array in place of an object. A version is optional and is cut to 40 characters, so
    // the dots of the last row fall away.
    const std::pair<const char*, std::optional<QString>> ornekler[] = {
        {R"({"name":"tz-desktop-agent","version":"0.9"})", u"Kovenar Aracı 0.9"_s},
        {R"({"name":"tz-desktop-agent","marka":"kovenar"})", u"Kovenar Aracı"_s},
        {R"({"name":"tz-desktop-agent","marka":"tarsimvel"})", {}},
        {R"({"name":"tz-desktop-agent","uygulama":"kovenar"})", {}},
        {R"({"name":"baska"})", {}},
        {"[]", {}},
        {R"({"name":"tz-desktop-agent","version":"0123456789012345678901234567890123456789..."})",
         u"Kovenar Aracı 0123456789012345678901234567890123456789"_s},
    };
    for (const auto& [yanit, ad] : ornekler)
        EXPECT_EQ(EskiArac::tani(JSONDegeri::oku(yanit)), ad) << yanit;
    deneme::SunucuOrtami dis;
    dis.sunucu.yanitla(u"GET /health?probe=0"_s, 200, JSONDegeri::oku(ornekler[0].first));
    EXPECT_EQ(bekle(EskiArac::ara(dis.http, QUrl(dis.sunucu.kok()).port())), ornekler[0].second);
    // Nobody listens on this port. A failed connection counts as no agent and does not throw.
    EXPECT_EQ(bekle(EskiArac::ara(dis.http, bosPort())), std::nullopt);
}

TEST(DurumMerkezi, AnnouncesUnexpectedLossesSparingly)
{
    deneme::ElleSaat saat;
    SahteBildirim bildirim;
    deneme::GunlukDefteri gunluk;
    DurumMerkezi merkez(bildirim, saat, gunluk);
    // Makes one loss, from connected to broken, and returns what it announced while emptying the
    // list. istek marks a loss that was asked for.
    const auto dusur = [&](Bilesen b, bool istek = false) {
        merkez.guncelle(b, BaglantiDurumu::bagli, std::nullopt, false);
        merkez.guncelle(b, BaglantiDurumu::kopuk, std::nullopt, istek);
        return std::exchange(bildirim.kimlikler, {});
    };
    EXPECT_EQ(dusur(Bilesen::uyapVatandas), QStringList(u"kopuk-uyapVatandas"_s));
    // Nine failed tries after the loss must add neither a notification nor a line to the log, as
    // the connection was not back in between.
    for (int i = 0; i < 9; ++i) {
        merkez.guncelle(Bilesen::uyapVatandas, BaglantiDurumu::baglaniyor, std::nullopt, false);
        merkez.guncelle(Bilesen::uyapVatandas, BaglantiDurumu::kopuk, std::nullopt, false);
    }
    merkez.guncelle(Bilesen::hesap, BaglantiDurumu::baglaniyor, u"anahtarlık kilitli"_s, false);
    merkez.guncelle(Bilesen::hesap, BaglantiDurumu::bagli, u"Ayşe"_s, false);
    // The detail is logged while connecting but not once connected, which keeps the account's name
    // out of the log.
    EXPECT_EQ(gunluk.satirlar,
              (QStringList{u"INFO uyapVatandas: bagli"_s, u"INFO uyapVatandas: kopuk"_s,
                           u"INFO hesap: baglaniyor (anahtarlık kilitli)"_s, u"INFO hesap: bagli"_s}));
    // Five minutes after the notification another loss stays silent. At ten minutes a loss that
    // was asked for is silent too and does not use up the turn: the next one speaks.
    saat.ilerlet(300'000);
    EXPECT_TRUE(dusur(Bilesen::uyapVatandas).isEmpty());
    saat.ilerlet(300'000);
    EXPECT_TRUE(dusur(Bilesen::uyapVatandas, true).isEmpty());
    EXPECT_EQ(dusur(Bilesen::uyapVatandas).size(), 1);
    // The last notification now lies three hours ahead. Counted plainly, the time since then would
    // be negative and would silence the component for hours.
    saat.ilerlet(-3 * 3'600'000);
    EXPECT_EQ(dusur(Bilesen::uyapVatandas).size(), 1) << "the clock was set back";
    EXPECT_TRUE(dusur(Bilesen::esitleme).isEmpty());

    // Those that connect again by themselves must stay away for two minutes, counted from the first loss.
    EXPECT_TRUE(dusur(Bilesen::rele).isEmpty());
    EXPECT_TRUE(dusur(Bilesen::uyapAvukat).isEmpty());
    EXPECT_TRUE(dusur(Bilesen::uets).isEmpty());
    // Closing ends the wait for uets, so it is not announced later even though it never came back.
    merkez.guncelle(Bilesen::uets, BaglantiDurumu::kapali, std::nullopt, false);
    saat.ilerlet(60'000);
    // A failed try in between must not start the two minutes anew. At 119 s nothing is said, and
    // at 120 s only rele is, since uyapAvukat came back at 60 s.
    merkez.guncelle(Bilesen::rele, BaglantiDurumu::baglaniyor, std::nullopt, false);
    merkez.guncelle(Bilesen::rele, BaglantiDurumu::kopuk, std::nullopt, false);
    merkez.guncelle(Bilesen::uyapAvukat, BaglantiDurumu::bagli, std::nullopt, false);
    saat.ilerlet(59'000);
    merkez.kopuslariDenetle();
    EXPECT_TRUE(bildirim.kimlikler.isEmpty());
    saat.ilerlet(1'000);
    merkez.kopuslariDenetle();
    EXPECT_EQ(bildirim.kimlikler, QStringList(u"kopuk-rele"_s));

    // A new log-in, which fails here, closes the old session first.
    dusur(Bilesen::uyapAvukat);
    // Unlike the closing of uets above, these closings belong to a log-in that ends broken, so the
    // loss still counts. The entry for rele is gone from the list because dusur emptied it.
    for (const auto durum :
         {BaglantiDurumu::kapali, BaglantiDurumu::baglaniyor, BaglantiDurumu::kapali, BaglantiDurumu::kopuk})
        merkez.guncelle(Bilesen::uyapAvukat, durum, std::nullopt, false);
    saat.ilerlet(120'000);
    merkez.kopuslariDenetle();
    EXPECT_EQ(bildirim.kimlikler, QStringList(u"kopuk-uyapAvukat"_s));

    // Switched off meanwhile, and on again without a line.
    saat.ilerlet(600'000);
    // Ten minutes have passed first, so the silence expected below cannot come from the pause
    // between two notifications.
    dusur(Bilesen::rele);
    // After the closing there was no connected state, so the last kopuk is no loss of a connection
    // and is not announced even after two minutes.
    for (const auto durum : {BaglantiDurumu::kapali, BaglantiDurumu::baglaniyor, BaglantiDurumu::kopuk})
        merkez.guncelle(Bilesen::rele, durum, std::nullopt, false);
    saat.ilerlet(120'000);
    merkez.kopuslariDenetle();
    EXPECT_TRUE(bildirim.kimlikler.isEmpty());
}

TEST(GuncellemePolitikasi, InstallsAtNightAfterADayWhenIdle)
{
    // Builds times of one fixed day on Istanbul's clock, so the result does not depend on the time
    // zone of the machine.
    const auto an = [](int saat, int dakika) {
        return andanMs(
            QDateTime(QDate(2026, 3, 4), QTime(saat, dakika), istanbulDilimi()).toMSecsSinceEpoch());
    };
    const auto dun = an(0, 0) - std::chrono::hours(24);
    // Well over a day has passed since dun in these four, so only the hour decides. The window
    // takes in 2:00 and leaves out 5:00.
    EXPECT_FALSE(GuncellemePolitikasi::kurulabilirMi(dun, an(1, 59), false));
    EXPECT_TRUE(GuncellemePolitikasi::kurulabilirMi(dun, an(2, 0), false));
    EXPECT_TRUE(GuncellemePolitikasi::kurulabilirMi(dun, an(4, 59), false));
    EXPECT_FALSE(GuncellemePolitikasi::kurulabilirMi(dun, an(5, 0), false));
    // The hour and the waiting time would allow it here, but the last argument says that the
    // application is in use.
    EXPECT_FALSE(GuncellemePolitikasi::kurulabilirMi(dun, an(3, 0), true));
    // The hour is right, but only three hours have passed since midnight, which is less than the
    // day required.
    EXPECT_FALSE(GuncellemePolitikasi::kurulabilirMi(an(0, 0), an(3, 0), false));
}
