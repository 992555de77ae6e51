/*
 * Drives Pkcs11Kart against a scripted PKCS#11 driver and checks which driver calls it makes, in
 * which order, and which errors come out. Tests set the replies, slots and objects in
 * SahteSurucu's static state, run an operation and then read the recorded calls. Time comes from a
 * clock moved by hand, so waits and remembered results can be stepped through exactly. The cases
 * cover session clean-up, the refusal of exchanged cards, when an unrecognised card is asked about
 * again, the choice among several drivers, and the match of keys to certificates.
 */
#include "Deneme/Dongu.h"
#include "Deneme/Kart/SahteSertifika.h"
#include "KovenarImza/Cades/X509Ayrintisi.h"
#include "KovenarImza/Kart/Pkcs11Kart.h"
#include "SahteSurucu.h"
#include "Testler/Ciftler/ElleSaat.h"
#include "Testler/Ciftler/HataBekle.h"
#include "Testler/Ciftler/Pinler.h"

#include <gtest/gtest.h>

#include <QDateTime>

#include <openssl/ec.h>

using namespace kovenar;
using namespace kovenar::imza;
using deneme::bekle;
using deneme::dondur;
using deneme::elle;

namespace {

// What a start of the driver records with a card in slot 0. The space at the end lets the expected
// rest be appended.
const QString acilis = u"C_Initialize C_GetTokenInfo:0 "_s;

class Kart : public ::testing::Test
{
public:
    Kart()
    {
        // The fake driver's state is static and would otherwise carry over from the test before.
        SahteSurucu::sifirla();
        // kart_ is already built here. The value still reaches it because kesif() hands out a
        // lambda that reads ortam_ when asked.
        ortam_.insert(u"TZ_KART_TANIMA_BEKLE_MS"_s, u"250"_s);
    }

    // Drivers by file name; "bozuk" cannot be loaded.
    SurucuKesfi kesif()
    {
        // A driver exists only directly in /usr/lib: "/usr/lib/libeToken.so" has three slashes and
        // counts, while a copy one directory deeper has four and doesn't.
        return {[this](const QString& yol) {
                    return suruculer_.contains(yol.section(u'/', -1)) && yol.count(u'/') == 3 &&
                           yol.startsWith(u"/usr/lib/");
                },
                [this] { return ortam_; }, SurucuTablosu::linux_()};
    }
    static std::shared_ptr<const Pkcs11Kutuphanesi> yukle(const QString& yol)
    {
        SahteSurucu::cagrilar.append(u"yukle:"_s + yol.section(u'/', -1));
        // A file name with "akis" in it plays the driver that fails to load; the others share the
        // one fake library.
        if (yol.contains(u"akis"))
            throw KovenarHatasi(u"SURUCU_YUKLENEMEDI"_s, u"bozuk"_s, 500);
        return SahteSurucu::kutuphane();
    }

    Gorev<int> dene(std::optional<KartPini> pin = std::nullopt)
    {
        return kart_.oturumAc(std::move(pin), true, [](KartOturumu& oturum) -> Gorev<int> {
            // Leaves a mark such as "AKIS/00" among the driver's calls, which shows when the
            // operation ran between login and logout. The 5 shows that its result comes back to
            // the caller.
            SahteSurucu::cagrilar.append(oturum.kart().label + u'/' + oturum.kart().serial.left(2));
            co_return 5;
        });
    }
    QString hataKodu(std::optional<KartPini> pin = std::nullopt)
    {
        try {
            bekle(dene(std::move(pin)));
            // An empty code means success.
            return {};
        } catch (const KovenarHatasi& hata) {
            return hata.kod;
        }
    }
    // What the driver saw since the last question, without loading.
    static QString cagrilar()
    {
        const std::scoped_lock tut(SahteSurucu::kilit);
        // Reading empties the list, load entries included. A test that asks about "yukle:" must
        // therefore look at SahteSurucu::cagrilar itself, before calling this.
        QStringList liste = std::exchange(SahteSurucu::cagrilar, {});
        liste.removeIf([](const QString& c) { return c.startsWith(u"yukle"); });
        return liste.join(u' ');
    }

    QStringList suruculer_{u"libeToken.so"_s};
    QProcessEnvironment ortam_;
    deneme::ElleSaat saat_;
    // Last, because kesif() captures this fixture: the drivers, environment and clock must exist
    // before the card and outlive it.
    Pkcs11Kart kart_{kesif(), saat_, &Kart::yukle};
};

} // namespace

TEST_F(Kart, OpensAndClosesTheCardAroundEachOperation)
{
    EXPECT_EQ(bekle(dene(elle(u"1234"_s))), 5);
    // With a PIN the token is asked about once more between opening and login. Without one, as in
    // the next case, that question, the login and the logout are all absent.
    EXPECT_EQ(cagrilar(),
              acilis +
                  u"C_OpenSession C_GetTokenInfo:0 C_Login AKIS/00 C_Logout C_CloseSession C_Finalize"_s);
    EXPECT_EQ(SahteSurucu::pin, "1234");

    // The co_return is never reached, but it makes the lambda a coroutine, so the exception
    // appears when the operation is awaited and not when it is called.
    const auto atan = [](KartOturumu&) -> Gorev<void> {
        throw KovenarHatasi(u"X"_s, u"x"_s, 500);
        co_return;
    };
    EXPECT_THROW(bekle(kart_.oturumAc(std::nullopt, false, atan)), KovenarHatasi);
    EXPECT_EQ(cagrilar(), acilis + u"C_OpenSession:ro C_CloseSession C_Finalize"_s);

    // A refused login leaves nothing to log out from, so C_Logout is missing while the session is
    // still closed.
    SahteSurucu::yanitlar = {{u"C_Login"_s, 0xa0}};
    EXPECT_EQ(hataKodu(elle(u"ş234"_s)), u"CKR_PIN_INCORRECT"_s);
    EXPECT_EQ(SahteSurucu::pin, u"ş234"_s.toUtf8());
    EXPECT_EQ(cagrilar(), acilis + u"C_OpenSession C_GetTokenInfo:0 C_Login C_CloseSession C_Finalize"_s);

    // No session was opened, so none is closed; the driver is finalised all the same.
    SahteSurucu::yanitlar = {{u"C_OpenSession"_s, 0x3}};
    EXPECT_EQ(hataKodu(), u"CKR_SLOT_ID_INVALID"_s);
    EXPECT_EQ(cagrilar(), acilis + u"C_OpenSession C_Finalize"_s);

    // Already initialised, already logged in: both go on.
    SahteSurucu::yanitlar = {{u"C_Initialize"_s, 0x191}, {u"C_Login"_s, 0x100}};
    EXPECT_EQ(hataKodu(elle(u"ü234"_s)), QString());
    // ü fits Latin-1 and goes out as the single byte fc, whereas the ş above doesn't fit and went
    // as UTF-8. The literal is split because the digits after \xfc would be read as part of the
    // escape.
    EXPECT_EQ(SahteSurucu::pin, "\xfc"
                                "234");
}

TEST_F(Kart, StartsItsDriverOnceForTheLookAndTheOperation)
{
    {
        // One start serves this look and the operation made while takili still exists.
        // pinBayraklari, after the block, makes the second, hence the counts of 2.
        const TakiliKart takili = bekle(kart_.takililar()).first();
        EXPECT_EQ(takili.hedef, (KartHedefi{KartYolu::surucu, u"00 42"_s}));
        bekle(dene(elle(u"1234"_s).hedefle(takili.hedef)));
    }
    bekle(kart_.pinBayraklari());
    const QString gorulen = cagrilar();
    EXPECT_EQ(gorulen.count(u"C_Initialize"_s), 2) << qPrintable(gorulen);
    EXPECT_EQ(gorulen.count(u"C_Finalize"_s), 2) << qPrintable(gorulen);

    // Another card has taken its place.
    EXPECT_EQ(hataKodu(elle(u"1234"_s).hedefle({KartYolu::surucu, u"00 43"_s})), u"PIN_KORUMA"_s);
    EXPECT_FALSE(cagrilar().contains(u"C_Login"_s));
}

// Else the signing application, which shows the new one, would be believed to know who hides there.
TEST_F(Kart, ACardThatIsExchangedWhileItIsReadIsNobodys)
{
    // The serial changes while the session opens, so the card seen before isn't the one that was
    // read. The hook stays set but writes the same serial again, which is why the second look
    // finds nothing changed and succeeds.
    SahteSurucu::acilirken = [] { strcpy(SahteSurucu::seriNo, "00 43"); };
    EXPECT_EQ(deneme::hatasi(kart_.takililar()).kod, u"PIN_KORUMA"_s);
    EXPECT_EQ(bekle(kart_.takililar()).first().hedef.seriNo, u"00 43"_s);
}

// Some makers give all their cards one.
TEST_F(Kart, TellsTwoPersonsCardsWithOneNumberApart)
{
    const auto tak = [](const deneme::SertifikaBilgileri& kimin) {
        SahteSurucu::nesneler = {
            {CKO_CERTIFICATE, {{CKA_VALUE, deneme::sertifikaYap(deneme::anahtarUret(), kimin)}}}};
    };
    const auto takili = [this] { return bekle(kart_.takililar()).first().hedef; };
    tak({});
    // The target keeps the owner as well as the serial, and the owner is what tells the two cards
    // apart here.
    const KartPini pin = elle(u"1234"_s).hedefle(takili());
    EXPECT_EQ(hataKodu(pin), QString());
    tak(deneme::meslektasinSertifikasi);
    // Drops the calls of the successful login, which would otherwise fail the check for C_Login
    // below.
    cagrilar();
    EXPECT_EQ(hataKodu(pin), u"PIN_KORUMA"_s);
    EXPECT_FALSE(cagrilar().contains(u"C_Login"_s));

    // After a minute the look reads the certificates anew and names the second person. A target
    // taken from that look is accepted.
    saat_.ilerlet(60'000);
    EXPECT_EQ(takili().sahip, deneme::meslektasinSertifikasi.tcKimlikNo);
    EXPECT_EQ(hataKodu(elle(u"1234"_s).hedefle(takili())), QString());
}

// The signing application may show any of a card's certificates, and write their ends in its own way.
TEST_F(Kart, IsAnotherThanTheApplicationsOnlyWhenItShowsAllItsCertificates)
{
    const auto anahtar = deneme::anahtarUret();
    // The certificates share one key and differ in their end, in days from now, and in their key
    // usage.
    const auto sertifika = [&](int gun, const QByteArray& kullanim = "critical,nonRepudiation") {
        return deneme::sertifikaYap(anahtar, {.bitisGunu = gun, .anahtarKullanimi = kullanim});
    };
    const auto yetkili = deneme::sertifikaYap(anahtar, {.bitisGunu = 900, .yetkili = true});
    struct Durum
    {
        const char* ne;
        QList<QByteArray> karttakiler;
        std::optional<int> uygulamadaki;
        bool ayni;
    };
    // The cards count as different only if everything on this one could be read, nothing suggests
    // a hidden certificate, and no end matches. In the last row the application shows 900 days;
    // the card has 365, -5 and a yetkili certificate with 900, which doesn't count as a match.
    const Durum durumlar[] = {
        {"its only one", {sertifika(365)}, 365, true},
        {"a day apart", {sertifika(365)}, 364, true},
        {"its second", {sertifika(365), sertifika(900)}, 900, true},
        {"the old one beside the renewed", {sertifika(-5), sertifika(900)}, -5, true},
        {"without an end", {sertifika(365)}, {}, true},
        {"one may be hidden", {sertifika(365, "critical,digitalSignature")}, 900, true},
        {"one can't be read", {sertifika(365), "?"}, 900, true},
        {"none of its own", {sertifika(365), sertifika(-5), yetkili}, 900, false},
    };
    // The application's ends are reckoned from the system clock below, so the manual clock is
    // brought level with it first.
    saat_.ilerlet(QDateTime::currentMSecsSinceEpoch() - saat_.simdiMs());
    for (const Durum& d : durumlar) {
        SahteSurucu::nesneler.clear();
        for (const QByteArray& der : d.karttakiler)
            SahteSurucu::nesneler.push_back({CKO_CERTIFICATE, {{CKA_VALUE, der}}});
        // Far enough that the certificates of the row before aren't taken from memory.
        saat_.ilerlet(60'000);
        KartHedefi uygulamadaki{.yol = KartYolu::uygulama, .sahip = deneme::SertifikaBilgileri().tcKimlikNo};
        // Without a value the end stays unset, as in the row "without an end". The LL keeps the
        // product in 64 bits: 900 days are 77,760,000,000 ms, too many for a 32-bit int.
        if (d.uygulamadaki)
            uygulamadaki.bitis = QDateTime::currentMSecsSinceEpoch() + *d.uygulamadaki * 86'400'000LL;
        const KartHedefi kart = bekle(kart_.takililar()).first().hedef;
        // The comparison must give the same answer whichever card comes first.
        EXPECT_EQ(ayniKartMi(kart, uygulamadaki), d.ayni) << d.ne;
        EXPECT_EQ(ayniKartMi(uygulamadaki, kart), d.ayni) << d.ne;
    }
}

TEST_F(Kart, GivesACardThatIsNotRecognisedTimeToSettle)
{
    // One reply for each slot: here a single slot that answers CKR_TOKEN_NOT_RECOGNIZED.
    SahteSurucu::yuvalar = {0xe1};
    GorevKapsami kapsam;
    QString kod;
    // The lambda captures nothing and takes parameters instead: those are kept in the coroutine's
    // frame, while captures would vanish with the temporary lambda at the first suspension.
    kapsam.baslat([](Kart* k, QString& sonuc) -> Gorev<void> {
        try {
            co_await k->dene();
        } catch (const KovenarHatasi& hata) {
            sonuc = hata.kod;
        }
    }(this, kod));
    // Two waits of 250 ms, as set in the constructor, lie between three attempts, hence three
    // C_Finalize. After 249 ms the wait must still be pending; one more ends it.
    for (int i = 0; i < 2; ++i) {
        ASSERT_TRUE(dondur([&] { return saat_.bekleyenSayisi() == 1; }));
        saat_.ilerlet(249);
        EXPECT_EQ(saat_.bekleyenSayisi(), 1u);
        saat_.ilerlet(1);
    }
    ASSERT_TRUE(dondur([&] { return !kod.isEmpty(); }));
    EXPECT_EQ(kod, u"CKR_TOKEN_NOT_RECOGNIZED"_s);
    EXPECT_EQ(cagrilar().count(u"C_Finalize"_s), 3);

    // The flags are read in one pass.
    const auto taninmadi = PinBayraklari::okunmadi(u"CKR_TOKEN_NOT_RECOGNIZED"_s);
    // Nobody moves the clock while bekle runs, so a wait in here would never end.
    EXPECT_EQ(bekle(kart_.pinBayraklari()), taninmadi);
    // A security key beside it isn't the card that was meant.
    SahteSurucu::yuvalar = {CKR_OK, 0xe1};
    // The first slot answers well but holds no certificate, so the unrecognised card in the second
    // is still what gets reported.
    SahteSurucu::nesneler = {{CKO_DATA, {}}};
    EXPECT_EQ(bekle(kart_.pinBayraklari()), taninmadi);
}

// Some put dozens of questions to such a card at every start.
TEST_F(Kart, ADriverIsNotAskedAgainAboutACardThatItDoesNotKnow)
{
    for (const QString& surucu : {u"opensc-pkcs11.so"_s, u"libeToken.so"_s}) {
        suruculer_ = {surucu};
        AkilliKartOkuyucu::Izler okuyucular{{u"okuyucu"_s, "1"}};
        // The reader marks are fetched through a reference, so changing okuyucular later looks to
        // the card like something happening at the reader.
        Pkcs11Kart kart(kesif(), saat_, &Kart::yukle, [&] { return okuyucular; });
        // Tells whether a look put any question to the driver; the look itself has to fail each
        // time.
        const auto sorulur = [&] {
            cagrilar();
            EXPECT_FALSE(bekle(kart.pinBayraklari()).okundu);
            return !cagrilar().isEmpty();
        };
        // Another program holds it: that says nothing about the card.
        SahteSurucu::yuvalar = {0x30};
        EXPECT_TRUE(sorulur());
        SahteSurucu::yuvalar = {0xe1};
        EXPECT_TRUE(sorulur());
        // Not every driver knows a card at once.
        EXPECT_EQ(sorulur(), surucu == u"libeToken.so");
        // Half a second later one more look may ask, with its result left open. From then on the
        // driver is left alone.
        saat_.ilerlet(500);
        sorulur();
        EXPECT_FALSE(sorulur());
        // The remembered answer is still reported as an error, without a single driver call.
        EXPECT_EQ(deneme::hatasi(kart.takililar()).kod, u"CKR_TOKEN_NOT_RECOGNIZED"_s);
        EXPECT_EQ(cagrilar(), QString());
        // A changed mark means that another card may be there, so what was remembered no longer
        // holds.
        okuyucular = {{u"okuyucu"_s, "2"}};
        EXPECT_TRUE(sorulur());
        // A security key beside it isn't the card that was meant.
        okuyucular = {{u"okuyucu"_s, "3"}};
        SahteSurucu::yuvalar = {CKR_OK, 0xe1};
        SahteSurucu::nesneler = {{CKO_DATA, {}}};
        EXPECT_TRUE(sorulur());
        saat_.ilerlet(500);
        sorulur();
        EXPECT_FALSE(sorulur());
        // Static state again: the data object would otherwise stay for the second driver's round.
        SahteSurucu::nesneler.clear();
    }
}

TEST_F(Kart, ThatNeedsAMomentIsFoundByALaterLookAndNoSignatureWaitsForThat)
{
    for (const QString& surucu : {u"opensc-pkcs11.so"_s, u"libeToken.so"_s}) {
        suruculer_ = {surucu};
        SahteSurucu::yuvalar = {0xe1};
        Pkcs11Kart kart(kesif(), saat_, &Kart::yukle, [] {
            // The mark never changes in this test, so nothing but time can make the driver be
            // asked again.
            return AkilliKartOkuyucu::Izler{{u"o"_s, "+ 1"}};
        });
        const auto bak = [&](qint64 sonra) {
            saat_.ilerlet(sonra);
            return bekle(kart.pinBayraklari()).okundu;
        };
        bak(0);
        EXPECT_FALSE(bak(500));
        SahteSurucu::yuvalar = {CKR_OK};
        // The card would answer now, but the failure remembered from 500 ms still holds.
        EXPECT_FALSE(bak(0));
        // Now 5,000 ms after the first look. takililar, which a signature waits for, still answers
        // from memory; the flag look that follows asks again and finds the card.
        saat_.ilerlet(4'500);
        cagrilar();
        EXPECT_EQ(deneme::hatasi(kart.takililar()).kod, u"CKR_TOKEN_NOT_RECOGNIZED"_s);
        EXPECT_EQ(cagrilar(), QString());
        EXPECT_TRUE(bak(0));
        EXPECT_EQ(bekle(kart.takililar()).size(), 1);

        // After hours it fails one look, when another program lets it go.
        saat_.ilerlet(5 * 3'600'000);
        // A card that was recognised before isn't written off for one failed look: as soon as it
        // answers, the next look finds it with no time passed.
        for (const CK_RV yanit : {0x30, 0xe1}) {
            SahteSurucu::yuvalar = {yanit};
            EXPECT_FALSE(bak(0));
        }
        SahteSurucu::yuvalar = {CKR_OK};
        EXPECT_TRUE(bak(0)) << qPrintable(surucu);
        // Or a few: the window looks right after the watch.
        saat_.ilerlet(3 * 3'600'000);
        SahteSurucu::yuvalar = {0xe1};
        // Failed looks at 0, 10 and 2,010 ms, then one at 7,010 ms that must find the card again.
        for (const qint64 sonra : {0, 10, 2'000})
            EXPECT_FALSE(bak(sonra));
        SahteSurucu::yuvalar = {CKR_OK};
        EXPECT_TRUE(bak(5'000)) << qPrintable(surucu);

        // Beside a colleague's.
        SahteSurucu::yuvalar = {CKR_OK, CKR_OK};
        EXPECT_EQ(bekle(kart.takililar()).size(), 2);
        saat_.ilerlet(5 * 3'600'000);
        // With one good card left the look succeeds, but the missing one must not be forgotten: it
        // is back at the very next look.
        SahteSurucu::yuvalar = {CKR_OK, 0xe1};
        EXPECT_EQ(bekle(kart.takililar()).size(), 1);
        SahteSurucu::yuvalar = {CKR_OK, CKR_OK};
        EXPECT_EQ(bekle(kart.takililar()).size(), 2) << qPrintable(surucu);
    }
}

// As a bank card in a second reader.
TEST_F(Kart, AnUnknownOneBesideHersIsAskedOnce)
{
    suruculer_ = {u"opensc-pkcs11.so"_s};
    // The unknown card is in slot 0 and hers in slot 1, so each C_GetTokenInfo:0 is a question
    // about the unknown one.
    SahteSurucu::yuvalar = {0xe1, CKR_OK};
    AkilliKartOkuyucu::Izler okuyucular{{u"o"_s, "+ 1"}};
    Pkcs11Kart kart(kesif(), saat_, &Kart::yukle, [&] { return okuyucular; });
    const auto imzala = [&] {
        cagrilar();
        const auto takili = bekle(kart.takililar());
        bekle(kart.oturumAc(elle(u"1234"_s).hedefle(takili.first().hedef), true,
                            [](KartOturumu&) -> Gorev<void> { co_return; }));
        return cagrilar();
    };
    // Asked once for look and signature together; the next signature, with the mark unchanged,
    // doesn't ask at all.
    EXPECT_EQ(imzala().count(u"C_GetTokenInfo:0"_s), 1);
    const QString sonraki = imzala();
    EXPECT_FALSE(sonraki.contains(u"C_GetTokenInfo:0"_s)) << qPrintable(sonraki);
    EXPECT_EQ(sonraki.count(u"C_Initialize"_s), 1);
    okuyucular = {{u"o"_s, "+ 2"}};
    EXPECT_TRUE(imzala().contains(u"C_GetTokenInfo:0"_s));

    // Each of these questions may keep a signature waiting.
    saat_.ilerlet(4 * 3'600'000);
    // This look may ask about slot 0 once more after the hours, so its calls are thrown away
    // before counting.
    bekle(kart.pinBayraklari());
    cagrilar();
    // 20 looks, 5 minutes apart: 100 minutes without a question about the unknown card. The list
    // isn't emptied before the final check, which therefore covers these looks and the two after
    // them.
    for (int i = 0; i < 20; ++i) {
        saat_.ilerlet(5 * 60'000);
        EXPECT_TRUE(bekle(kart.pinBayraklari()).okundu);
    }
    // Nor while another program holds hers.
    SahteSurucu::yuvalar = {0xe1, 0x30};
    for (int i = 0; i < 2; ++i)
        EXPECT_FALSE(bekle(kart.pinBayraklari()).okundu);
    EXPECT_FALSE(cagrilar().contains(u"C_GetTokenInfo:0"_s));
}

// Its driver lacks a library, or its path is misspelt.
TEST_F(Kart, IsSaidToHaveADriverThatDoesNotStart)
{
    AkilliKartOkuyucu::Izler okuyucular{{u"o"_s, "+ 1"}};
    Pkcs11Kart kart(kesif(), saat_, &Kart::yukle, [&] { return okuyucular; });
    suruculer_ = {u"libakisp11.so"_s, u"opensc-pkcs11.so"_s};
    SahteSurucu::yuvalar = {0xe1};
    // The first driver fails to load and the second doesn't know the card. The load error is
    // reported because it says more about what is missing.
    EXPECT_EQ(deneme::hatasi(kart.takililar()).ileti, u"bozuk"_s);
    EXPECT_EQ(bekle(kart.pinBayraklari()).surucuHatasi, u"bozuk"_s);
    suruculer_ = {};
    // A driver path set in the environment that doesn't exist must be named in the message.
    ortam_.insert(QString::fromLatin1(SurucuKesfi::ortamDegiskeni), u"/yok/yanlis.so"_s);
    EXPECT_TRUE(deneme::hatasi(kart.takililar()).ileti.contains(u"/yok/yanlis.so"_s));
    // Without a card that isn't what she waits for.
    suruculer_ = {u"libakisp11.so"_s, u"libeToken.so"_s};
    // The mark now says that the reader is empty, so the failed load gives way to NO_TOKEN, even
    // when no other driver is left, as in the last check.
    okuyucular = {{u"o"_s, "- 2"}};
    SahteSurucu::yuvalar = {0xe0};
    EXPECT_EQ(deneme::hatasi(kart.takililar()).kod, u"NO_TOKEN"_s);
    suruculer_ = {u"libakisp11.so"_s};
    EXPECT_EQ(deneme::hatasi(kart.takililar()).kod, u"NO_TOKEN"_s);
}

// It puts these questions at its start, and again at each of the next two calls.
TEST_F(Kart, OpenScHasStartedWhenACardComes)
{
    const QString basla = u"C_Initialize C_GetTokenInfo:0"_s;
    const QString bak = u"C_GetTokenInfo:0"_s;
    struct Bakis
    {
        const char* ne;
        QString okuyucu;
        CK_RV yanit;
        QString cagrilar;
    };
    // The rows run in order on one card object, and each starts from the state the row before
    // left. After "no card" the driver stays started, so the next rows only ask. Reader "2" forces
    // a restart. The reply 0x5 leads to a restart and then a stop, so the following row has to
    // start it again.
    const Bakis bakislar[] = {
        {"no card", u"1"_s, 0xe0, basla},
        {"one that it doesn't know", u"1"_s, 0xe1, bak},
        {"another one", u"1"_s, 0xe1, bak},
        {"in a new reader", u"2"_s, 0xe1, u"C_Finalize "_s + basla},
        {"the card service has started anew", u"2"_s, 0x5,
         bak + u" C_Finalize "_s + basla + u" C_Finalize"_s},
        {"no card", u"2"_s, 0xe0, basla},
        {"one that it knows", u"2"_s, CKR_OK,
         bak + u' ' + bak + u" C_OpenSession:ro C_CloseSession C_Finalize"_s},
    };
    suruculer_ = {u"opensc-pkcs11.so"_s};
    AkilliKartOkuyucu::Izler okuyucular;
    Pkcs11Kart kart(kesif(), saat_, &Kart::yukle, [&] { return okuyucular; });
    for (int i = 0; const Bakis& b : bakislar) {
        // Counting up gives each row a fresh mark, so no answer is taken from memory.
        okuyucular = {{b.okuyucu, QByteArray::number(++i)}};
        SahteSurucu::yuvalar = {b.yanit};
        cagrilar();
        EXPECT_EQ(bekle(kart.pinBayraklari()).okundu, b.yanit == CKR_OK) << b.ne;
        EXPECT_EQ(cagrilar(), b.cagrilar) << b.ne;
    }
}

TEST_F(Kart, IsFoundByADriverThatLooksForReadersOnlyWhenItCountsThem)
{
    // Succeeds only if the slots are counted before they are listed.
    SahteSurucu::sorulmadanBakmaz = true;
    EXPECT_EQ(hataKodu(), QString());
}

TEST_F(Kart, TakesTheFirstCardAndReportsTheErrorThatTellsMost)
{
    suruculer_ = {u"libakisp11.so"_s, u"libeToken.so"_s};
    SahteSurucu::yuvalar = {};
    // With nothing found yet, the first driver in the list counts as the active one, although it
    // can't be loaded.
    EXPECT_EQ(kart_.aktifSurucu()->brand, u"AKIS"_s);
    EXPECT_EQ(hataKodu(), u"NO_TOKEN"_s);
    EXPECT_EQ(bekle(kart_.pinBayraklari()), PinBayraklari::okunmadi(u"NO_TOKEN"_s));

    SahteSurucu::yuvalar = {0xe0, CKR_OK};
    bekle(kart_.pinBayraklari());
    cagrilar();
    // What is on it was looked at the first time.
    auto bayraklar = bekle(kart_.pinBayraklari());
    // The card's own data is checked for content and taken out, so that the rest can be compared
    // with plain flags.
    EXPECT_FALSE(std::exchange(bayraklar.kart, {}).isEmpty());
    EXPECT_EQ(bayraklar, (PinBayraklari{true, true, false, false, true, std::nullopt}));
    // No C_OpenSession: the certificates are known from the look before. Slot 0 is empty and slot
    // 1 has the card, and both are asked.
    EXPECT_EQ(cagrilar(), (u"C_Initialize C_GetTokenInfo:0 C_GetTokenInfo:1 C_Finalize"_s));
    EXPECT_EQ(kart_.aktifSurucu()->brand, u"SAFENET"_s);
    bekle(dene());
    EXPECT_FALSE(SahteSurucu::cagrilar.contains(u"yukle:libakisp11.so"_s));
    // A colleague's card may be in the reader that this driver calls empty.
    for (const bool bosVar : {false, true}) {
        SahteSurucu::yuvalar = {CKR_OK};
        SahteSurucu::bosYuvalar = bosVar;
        bekle(kart_.takililar());
        EXPECT_EQ(SahteSurucu::cagrilar.contains(u"yukle:libakisp11.so"_s), bosVar);
    }

    suruculer_.clear();
    EXPECT_EQ(hataKodu(), u"NO_DRIVER"_s);
    EXPECT_EQ(bekle(kart_.pinBayraklari()), PinBayraklari::okunmadi(u"NO_DRIVER"_s));
}

TEST_F(Kart, IsClosedWhenTheCallerGoesAway)
{
    // Nobody ever answers this, so the first operation stays suspended with its session open and
    // the PIN entered.
    const Bekleyis<int> kullanici;
    auto kapsam = std::make_unique<GorevKapsami>();
    kapsam->baslat([](Kart* k, Bekleyis<int> secim) -> Gorev<void> {
        co_await k->kart_.oturumAc(elle(u"1234"_s), true, [secim](KartOturumu&) -> Gorev<void> {
            SahteSurucu::cagrilar.append(u"seçim"_s);
            co_await secim;
        });
    }(this, kullanici));
    ASSERT_TRUE(dondur([] { return SahteSurucu::cagrilar.contains(u"seçim"_s); }));

    GorevKapsami ikinci;
    bool bitti = false;
    ikinci.baslat([](Kart* k, bool& b) -> Gorev<void> { b = co_await k->dene() == 5; }(this, bitti));
    dondur();
    // The second operation must wait its turn: no driver call may follow the mark of the first.
    EXPECT_EQ(cagrilar().section(u' ', -1), u"seçim"_s);
    // Destroying the scope cancels the first operation. Its logout, close and finalise have to
    // come before the second one's C_Initialize.
    kapsam.reset();
    ASSERT_TRUE(dondur([&] { return bitti; }));
    EXPECT_EQ(cagrilar().section(u' ', 0, 3), (u"C_Logout C_CloseSession C_Finalize C_Initialize"_s));
}

TEST_F(Kart, IsClosedWhenItsAnswerArrivesAfterEverythingHasGone)
{
    {
        GorevKapsami kapsam;
        // Declared after the scope and so destroyed before it, while the look may still be
        // running. Even then the session must be closed and the driver finalised.
        const auto kart = std::make_unique<Pkcs11Kart>(kesif(), saat_, &Kart::yukle);
        kapsam.baslat([](Pkcs11Kart& k) -> Gorev<void> { co_await k.pinBayraklari(); }(*kart));
    }
    dondur();
    EXPECT_EQ(cagrilar(), acilis + u"C_OpenSession:ro C_CloseSession C_Finalize"_s);
}

TEST_F(Kart, ListsCertificatesAndSignsWithTheKeyThatBelongsToThem)
{
    const auto anahtar = deneme::anahtarUret();
    const QByteArray der = deneme::sertifikaYap(anahtar);
    const QByteArray acik = X509Ayrintisi::oku(der).acikAnahtarDer;
    // For a 2048-bit RSA key the DER ends with the 256-byte modulus and 5 bytes for the exponent
    // 65537 (02 03 01 00 01), so the modulus starts 261 bytes before the end.
    const QByteArray modul = acik.mid(acik.size() - 261, 256);
    // The position here is the number seen in C_SignInit. Key 2 has the right id but a foreign
    // modulus, key 3 has the right modulus behind a leading zero byte and no id, and key 6 has
    // both.
    SahteSurucu::nesneler = {
        {CKO_CERTIFICATE, {{CKA_VALUE, der}, {CKA_ID, "\x0a\x1b"}, {CKA_LABEL, "İmza"}}},
        {CKO_PRIVATE_KEY, {{CKA_ID, "\x01"}, {CKA_MODULUS, QByteArray(256, 'm')}}},
        {CKO_PRIVATE_KEY, {{CKA_ID, "\x0a\x1b"}, {CKA_MODULUS, QByteArray(256, 'm')}}},
        {CKO_PRIVATE_KEY, {{CKA_MODULUS, '\0' + modul}}},
        {CKO_CERTIFICATE, {{CKA_VALUE, der}}},
        {CKO_CERTIFICATE, {{CKA_LABEL, "boş"}}},
        {CKO_PRIVATE_KEY, {{CKA_ID, "\x0a\x1b"}, {CKA_MODULUS, modul}}},
    };
    // The fake can't compute a signature, so it gets the genuine one for "veri" in advance and
    // returns it whichever key is chosen.
    SahteSurucu::atilanImza = deneme::hamImza(anahtar, digestInfo(OzetAlgoritmasi::sha256, "veri"));
    const auto liste =
        bekle(kart_.oturumAc(std::nullopt, false, [](KartOturumu& oturum) { return oturum.sertifikalar(); }));
    ASSERT_EQ(liste.size(), 3);
    EXPECT_EQ(liste[0], KartSertifikasi::oku(der, u"0a1b"_s, u"İmza"_s, saat_.simdiMs()));
    EXPECT_EQ(liste[1].id, QString());
    // A certificate object without a value stays in the list, with empty details.
    EXPECT_EQ(liste[2].bilgi, SertifikaBilgisi());

    const auto imzala = [this](const KartSertifikasi& sertifika) {
        SahteSurucu::cagrilar.clear();
        EXPECT_EQ(bekle(kart_.oturumAc(elle(u"1234"_s), true,
                                       [sertifika](KartOturumu& oturum) {
                                           return oturum.ozetleyipImzala("veri", sertifika);
                                       })),
                  SahteSurucu::atilanImza);
        return SahteSurucu::cagrilar.filter(u"C_SignInit"_s).join(u' ');
    };
    EXPECT_EQ(imzala(liste[0]), u"C_SignInit:6"_s) << "of two keys with its id";
    EXPECT_EQ(SahteSurucu::imzalanan, digestInfo(OzetAlgoritmasi::sha256, "veri"));
    // Without an id the key tells itself by its modulus, and no other key signs.
    EXPECT_EQ(imzala(liste[1]), u"C_SignInit:3"_s);
    // With neither id nor certificate there is nothing to find a key by.
    EXPECT_THROW(imzala(liste[2]), KovenarHatasi);
    const deneme::Anahtar egri(EVP_EC_gen("P-256"), EVP_PKEY_free);
    // The id would lead to keys 2 and 6, but those are RSA and this certificate is for an elliptic
    // curve key.
    const auto baskaTur = KartSertifikasi::oku(deneme::sertifikaYap(egri), u"0a1b"_s, {}, 0);
    EXPECT_EQ(
        deneme::hatasi(kart_.oturumAc(elle(u"1234"_s), true,
                                      [&](KartOturumu& oturum) { return oturum.imzala("x", baskaTur); }))
            .kod,
        u"ANAHTAR_TURU"_s);
    // Key 6 no longer tells its modulus, yet it is still chosen, since the modulus of key 2
    // contradicts the certificate.
    SahteSurucu::nesneler[6].ozellikler.erase(CKA_MODULUS);
    EXPECT_EQ(imzala(liste[0]), u"C_SignInit:6"_s);
    // One flipped bit is enough: the signature is checked against the certificate before it is
    // handed out.
    SahteSurucu::atilanImza[9] ^= 1;
    EXPECT_THROW(imzala(liste[0]), KovenarHatasi) << "a signature that verifies nowhere";
}
