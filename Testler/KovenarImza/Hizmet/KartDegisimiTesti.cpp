/*
 * Checks which of several cards a PIN goes to when the PKCS#11 driver and the separate signing
 * application see different cards, or when the cards are exchanged midway. The fixture joins the
 * signing service to a fake reader, a fake application and a PIN store in memory: tak() sets what
 * both sides show, imzala() signs, and imzalayan() reads the signer out of the CMS. What one step
 * teaches the service about a PIN is used by later steps, so their order matters. Outside the
 * locking test the wrong-try counters must stay at zero.
 */
#include "Deneme/Kart/SahteAdaletEImza.h"
#include "Deneme/Kart/SahteKart.h"
#include "KovenarImza/Cades/CmsDogrulama.h"
#include "KovenarImza/Hizmet/ImzaHizmeti.h"
#include "KovenarImza/Kart/Pkcs11Kart.h"
#include "KovenarTemel/Http/HTTPIstemcisi.h"
#include "KovenarTemel/Metin/Base64.h"
#include "Testler/Ciftler/CmsYardimcisi.h"
#include "Testler/Ciftler/HataBekle.h"
#include "Testler/Ciftler/Pinler.h"

#include <gtest/gtest.h>

#include <QTimer>

#include <random>

using namespace kovenar;
using namespace kovenar::imza;
using deneme::bekle;
using deneme::elle;
using deneme::hatasi;
using deneme::hatirlanan;

namespace {

const QByteArray belge = "<template></template>";

// Takes both arguments by value, because a coroutine's frame then owns them: the string from which
// the caller made the bytes may be gone by the time the wait ends.
Gorev<QByteArray> sonraVer(Bekleyis<void> an, QByteArray veri)
{
    co_await an;
    co_return veri;
}

// Lets a log-in run in the background and fail there. Errors of other kinds than KovenarHatasi
// still come through.
Gorev<void> yut(Gorev<UetsGirisImzasi> giris)
{
    try {
        co_await std::move(giris);
    } catch (const KovenarHatasi&) {
        // Its card is out.
    }
}

// Two lawyers' cards, each with a PIN of its own, for the driver and for the signing application.
class TwoCards : public ::testing::Test
{
public:
    using Kartlar = QList<const deneme::SahteKart*>;
    using Secim = ImzaHizmeti::PinSecimi;

    TwoCards()
    {
        // The body runs after the members are built, so okuyucu has the last word over the
        // environment that ayse and ece set. The store starts with ayse's PIN; a test that wants
        // it empty calls pinSil() first.
        okuyucuyuKur();
        kasa->pinKaydet(hatirlanan(ayse.pin()));
    }

    // Each new card sets itself up as the one reader.
    void okuyucuyuKur() const
    {
        // The settings live in the process environment, so a test that builds a third card has to
        // call this again before it uses tak().
        const auto ortam = okuyucu.ortam();
        for (auto o = ortam.begin(); o != ortam.end(); ++o)
            qputenv(o.key().toLatin1().constData(), o.value().toUtf8());
    }
    void tak(const Kartlar& surucude, const Kartlar& uygulamada)
    {
        // The two lists are independent and in slot order; an empty one means that this side shows
        // no card. secilen becomes the application's first card, or null where it has none, and
        // takili the driver's list.
        okuyucu.tak(surucude);
        QList<deneme::SahteAdaletEImza::Kart> kartlar;
        // Any card but ece is handed over with ayse's certificate, so the extra cards of single
        // tests count as hers on this side.
        for (const auto* k : uygulamada)
            kartlar.append({anahtar, k == &ece ? eceninki : ayseninki, k->bilgiler(), k->pin(), k->sayac()});
        uygulama.tak(kartlar);
        secilen = uygulamada.value(0);
        takili = surucude;
    }
    // A document, or a log-in, which the application alone signs.
    Gorev<QByteArray> imzala(Secim secim, bool belgeMi)
    {
        // Both ways end in the bare CMS bytes, so imzalayan() can treat them alike; the log-in's
        // arrive as Base64 and are decoded first.
        if (belgeMi)
            co_return (co_await hizmet.udfImzala(belge, std::move(secim))).imza;
        co_return base64Coz((co_await hizmet.uyapGirisImzasi(std::move(secim))).signedData).value();
    }
    Sahip imzalayan(Secim secim, bool belgeMi = true)
    {
        // The result names a person and not a card. Where one person has two cards, the wrong-try
        // counters have to show which of them was asked.
        const auto imza = bekle(imzala(std::move(secim), belgeMi));
        return tcKimlikCikar(CmsDogrulama::imzaciSertifikasi(imza).value());
    }
    // Counts for the fixture's own two cards; a test with a third one adds that card's counter
    // itself.
    int yanlislar() const { return ayse.sayac().yanlislar() + ece.sayac().yanlislar(); }

    const deneme::SahteKart ayse{{}, {}, u"111111"_s};
    const deneme::SahteKart ece{deneme::meslektasinSertifikasi, {}, u"222222"_s};
    const Sahip ayseTc = deneme::SertifikaBilgileri().tcKimlikNo;
    const Sahip eceTc = deneme::meslektasinSertifikasi.tcKimlikNo;
    const deneme::SahteOkuyucu okuyucu;
    // Comes before the certificates and the application, which are initialised from it. One key
    // serves both certificates here, so only the certificate tells whose signature it is.
    const deneme::Anahtar anahtar = deneme::anahtarUret();
    const QByteArray ayseninki = deneme::sertifikaYap(anahtar);
    const QByteArray eceninki = deneme::sertifikaYap(anahtar, deneme::meslektasinSertifikasi);
    deneme::SahteAdaletEImza uygulama{anahtar, ayseninki};
    Kartlar takili;
    const deneme::SahteKart* secilen = nullptr;

    // Members are destroyed in reverse order. The service is built from kart, adalet, kasa, klasor
    // and saat, so it stands last and goes first.
    SistemSaati saat;
    HTTPIstemcisi http;
    DogrudanTasiyici tasiyici{http};
    AdaletEImzaIstemcisi adalet{tasiyici, uygulama.adres()};
    Pkcs11Kart kart{SurucuKesfi::sistem(), saat};
    std::shared_ptr<BellekPinKasasi> kasa = std::make_shared<BellekPinKasasi>();
    QTemporaryDir klasor;
    ImzaHizmeti hizmet{{.kart = kart,
                        .adalet = adalet,
                        .kasa = kasa,
                        .korumaDosyasi = klasor.filePath(u"pin-koruma.json"_s),
                        .saat = saat}};
};

} // namespace

// One service lives through the whole walk: a typed PIN that nobody can place is refused with
// COK_KART, and after it has opened a card, or has been remembered, the same PIN finds its holder
// without a named signer.
TEST_F(TwoCards, EachPinFindsItsHoldersCard)
{
    kasa->pinSil();
    // The application looked last, perhaps after her card was exchanged.
    tak({&ayse}, {&ece});
    // The log-in goes through the application, which shows ece's card alone, while the driver
    // shows ayse's. Trying the PIN there would cost ece one of her tries.
    EXPECT_EQ(hatasi(imzala({.acik = elle(ayse.pin())}, false)).kod, u"COK_KART"_s);
    tak({&ece, &ayse}, {&ayse});
    // Nobody knows whose it is.
    for (const bool belgeMi : {true, false})
        EXPECT_EQ(hatasi(imzala({.acik = elle(ayse.pin())}, belgeMi)).kod, u"COK_KART"_s);
    kasa->pinKaydet(hatirlanan(ayse.pin()));
    EXPECT_EQ(imzalayan({.sakliKullan = true}), ayseTc) << "the second slot";
    EXPECT_EQ(imzalayan({.sakliKullan = true}, false), ayseTc);
    // Naming the signer is enough to place a PIN that has not been used before, even with both
    // cards in the driver.
    EXPECT_EQ(imzalayan({.acik = elle(ece.pin()), .imzaci = eceTc}), eceTc);
    EXPECT_EQ(imzalayan({.acik = elle(ayse.pin())}, false), ayseTc) << "it has opened her card before";
    tak({&ece}, {&ayse});
    EXPECT_EQ(imzalayan({.acik = elle(ayse.pin())}, false), ayseTc) << "it has opened her card before";
    // As after the log-in to the lawyer portal, also beside another person's remembered PIN.
    tak({&ece}, {&ece});
    EXPECT_TRUE(bekle(hizmet.pinKaydet(ece.pin())).ok);
    tak({&ece, &ayse}, {&ayse});
    // The store holds ece's PIN at this point. The PIN given with the call has to win over it, and
    // the log-in must report ayse's number.
    const auto giris = bekle(hizmet.uetsTekImza(
        {.acik = hatirlanan(ayse.pin())}, [](QString tc) -> Gorev<QByteArray> { co_return tc.toUtf8(); }));
    EXPECT_EQ(giris.tc, ayseTc);
    kasa->pinKaydet(hatirlanan(ayse.pin()));

    tak({&ece}, {&ece, &ayse});
    EXPECT_EQ(imzalayan({.sakliKullan = true}, false), ayseTc) << "not the chosen device's";
    // Her card is in the application's second place, but a stored PIN for a document is still
    // refused while the driver shows ece's card.
    EXPECT_EQ(hatasi(imzala({.sakliKullan = true}, true)).ayrinti[u"sebep"_s], u"BASKA_KART"_s);

    // In her session no other card signs, whoever types what.
    tak({&ece}, {&ece});
    for (const bool belgeMi : {true, false}) {
        // The first choice holds the right PIN for the card in the reader, so the refusal can rest
        // on the named signer alone.
        for (const Secim& secim :
             {Secim{.acik = elle(ece.pin()), .imzaci = ayseTc}, Secim{.sakliKullan = true, .imzaci = ayseTc}})
            EXPECT_EQ(hatasi(imzala(secim, belgeMi)).kod, u"BASKA_KISI"_s);
    }
    EXPECT_EQ(yanlislar(), 0);
}

// Her card has no driver here; a colleague's in the other reader has one, and was opened with another PIN.
TEST_F(TwoCards, APinForACardThatTheApplicationAloneShowsStaysFromTheDrivers)
{
    kasa->pinSil();
    tak({&ece}, {&ece, &ayse});
    EXPECT_EQ(imzalayan({.acik = elle(ece.pin()), .imzaci = eceTc}), eceTc);
    // The driver shows one card, and that one is known to open with another PIN. Still the typed
    // PIN is not tried on it, and the error says that there are several cards.
    EXPECT_EQ(hatasi(imzala({.acik = elle(ayse.pin())}, true)).kod, u"COK_KART"_s);
    // The same refusal, but cades() puts the code into its answer where imzala() throws.
    EXPECT_EQ(bekle(hizmet.cades({.pin = ayse.pin(), .dataBase64 = u"YQ=="_s})).code, u"COK_KART"_s);
    EXPECT_EQ(yanlislar(), 0);
    EXPECT_EQ(imzalayan({.acik = elle(ayse.pin()), .imzaci = ayseTc}), ayseTc) << "in her session";
}

TEST_F(TwoCards, APinTypedWhileTheCardIsBusyDoesNotGoToTheOneThatTakesItsPlace)
{
    // The driver knows a card when it has been in before its start.
    tak({&ece}, {});
    // The cases are: both sides show the card, the driver alone shows it, and both show it while
    // ece is named as the signer. An empty Sahip means that nobody is named.
    for (const auto& [uygulamaAcik, imzaci] : {std::pair(true, Sahip()), {false, {}}, {true, eceTc}}) {
        tak({&ayse}, uygulamaAcik ? Kartlar{&ayse} : Kartlar());
        const Bekleyis<void> portal;
        bool mesgul = false;
        // Declared after portal and mesgul, so it is destroyed before the variables that its task
        // refers to.
        GorevKapsami giris;
        giris.baslat(yut(hizmet.uetsTekImza({.sakliKullan = true}, [&](const QString& tc) {
            mesgul = true;
            return sonraVer(portal, tc.toUtf8());
        })));
        // The callback has run now, so the log-in is under way and stays so until portal is
        // resolved. A signature started earlier could get to the card first and would test
        // nothing.
        ASSERT_TRUE(deneme::dondur([&] { return mesgul; }));
        QTimer degisim;
        degisim.setSingleShot(true);
        QObject::connect(&degisim, &QTimer::timeout, [&] {
            // The exchange comes before portal is resolved, so the waiting signature gets its turn
            // with ece's card in the reader.
            tak({&ece}, uygulamaAcik ? Kartlar{&ece} : Kartlar());
            portal.coz();
        });
        // By then the card that the PIN is for has been read, on a busy machine too.
        degisim.start(1'000);
        const auto hata = hatasi(imzala({.acik = elle(ayse.pin()), .imzaci = imzaci}, true));
        // The PIN is ayse's in every case. With ece named the refusal speaks of another person,
        // otherwise of the PIN protection, and neither card has counted a wrong try.
        EXPECT_EQ(hata.kod, imzaci ? u"BASKA_KISI"_s : u"PIN_KORUMA"_s) << uygulamaAcik;
        EXPECT_EQ(yanlislar(), 0);
    }
}

TEST_F(TwoCards, ARememberedPinServesACardThatShowsItsCertificateOnlyAfterALogIn)
{
    // Apart from being hidden, its certificate has the default data and therefore ayse's number.
    // That is why ayseTc is the expected signer although the PIN is not that of ayse.
    const deneme::SahteKart gizli{{.gizli = true}, {}, u"444444"_s};
    okuyucuyuKur();
    tak({&gizli}, {});
    EXPECT_TRUE(bekle(hizmet.pinKaydet(gizli.pin())).ok);
    EXPECT_EQ(imzalayan({.sakliKullan = true}), ayseTc);
    tak({&ayse}, {});
    // The holder is the same but the card is not: the stored 444444 belongs to the hidden card and
    // must not be tried on the one with 111111.
    EXPECT_EQ(hatasi(imzala({.sakliKullan = true}, true)).ayrinti[u"sebep"_s], u"BASKA_KART"_s);
    // Whose it is nobody can see: beside another's it may be either that a typed PIN is for.
    tak({&ece, &gizli}, {});
    // One digit off from 444444, so it fits neither card. It must be refused without being tried
    // on either.
    EXPECT_EQ(hatasi(imzala({.acik = elle(u"444445"_s)}, true)).kod, u"COK_KART"_s);
    EXPECT_EQ(imzalayan({.acik = elle(gizli.pin())}), ayseTc) << "it has opened this card before";
    EXPECT_EQ(yanlislar(), 0);
}

// Her renewed card has another PIN than the one before.
TEST_F(TwoCards, ARenewedCardDoesNotGetTheOldOnesPin)
{
    // Same holder, other end of validity, other PIN: a check by the holder's number alone would
    // take it for the old card.
    const deneme::SahteKart yeni{{.bitisGunu = 1'000}, {}, u"333333"_s};
    okuyucuyuKur();
    for (const auto& [surucuVar, belgeMi] :
         {std::pair(true, true), {true, false}, {false, true}, {false, false}}) {
        // Remembered by a version that wrote down its holder alone.
        kasa->pinKaydet(hatirlanan(ayse.pin()));
        tak(surucuVar ? Kartlar{&ayse} : Kartlar(), {&ayse});
        // This signature ties the stored PIN to the old card. Both kinds of signing must then
        // refuse the new one, whichever kind made the tie.
        EXPECT_EQ(imzalayan({.sakliKullan = true}, belgeMi), ayseTc);
        tak(surucuVar ? Kartlar{&yeni} : Kartlar(), {&yeni});
        for (const bool sonraki : {false, true})
            EXPECT_EQ(hatasi(imzala({.sakliKullan = true}, sonraki)).ayrinti[u"sebep"_s], u"BASKA_KART"_s);
        EXPECT_EQ(yeni.sayac().yanlislar(), 0);
    }
    // Nor where only one of the two ways shows a card.
    for (const bool surucudenOnce : {true, false}) {
        // Shows the card on exactly one side. The PIN is learned on the one side, must still work
        // for the same card on the other, and must be refused there for the renewed card.
        const auto gecir = [&](const deneme::SahteKart* k, bool surucude) {
            tak(surucude ? Kartlar{k} : Kartlar(), surucude ? Kartlar() : Kartlar{k});
        };
        gecir(&ayse, surucudenOnce);
        EXPECT_EQ(imzalayan({.acik = elle(ayse.pin())}), ayseTc);
        EXPECT_TRUE(bekle(hizmet.pinKaydet(ayse.pin())).ok);
        gecir(&ayse, !surucudenOnce);
        EXPECT_EQ(imzalayan({.sakliKullan = true}), ayseTc);
        gecir(&yeni, !surucudenOnce);
        EXPECT_EQ(hatasi(imzala({.sakliKullan = true}, true)).ayrinti[u"sebep"_s], u"BASKA_KART"_s);
        EXPECT_EQ(yeni.sayac().yanlislar(), 0);
    }
}

TEST_F(TwoCards, OfOnePersonsTwoCardsEachGetsItsOwnPin)
{
    const deneme::SahteKart ikinci{{.bitisGunu = 1'000}, {}, u"333333"_s};
    okuyucuyuKur();
    tak({&ayse}, {&ayse});
    // The plain name, taken while one card is in view; the later names are compared with it.
    const QString ad = bekle(hizmet.kartSec()).ad;
    EXPECT_EQ(imzalayan({.acik = elle(ayse.pin())}), ayseTc);

    // The application keeps both cards throughout and the argument changes the driver's list
    // alone. For each card and each kind of signing the PIN is typed, saved, and then used from
    // the store, so each save has to replace the other card's PIN.
    const auto hepsi = [&](const Kartlar& surucude) {
        tak(surucude, {&ayse, &ikinci});
        for (const auto* kart : {&ikinci, &ayse}) {
            for (const bool belgeMi : {true, false}) {
                EXPECT_EQ(imzalayan({.acik = elle(kart->pin())}, belgeMi), ayseTc);
                EXPECT_TRUE(bekle(hizmet.pinKaydet(kart->pin())).ok);
                EXPECT_EQ(imzalayan({.sakliKullan = true}, belgeMi), ayseTc);
            }
        }
        EXPECT_EQ(yanlislar() + ikinci.sayac().yanlislar(), 0);
        return bekle(hizmet.kartSec());
    };
    const KartHedefi ilk = hepsi({&ayse, &ikinci});
    // With two cards of one person in view the name alone no longer tells them apart, so the end
    // of the certificate's validity is added to it.
    EXPECT_TRUE(ilk.ad.startsWith(ad + u" (sertifika bitişi "_s));
    // The application may know one of them alone.
    tak({&ikinci, &ayse}, {&ayse});
    EXPECT_TRUE(bekle(hizmet.pinKaydet(ikinci.pin())).ok);
    EXPECT_EQ(hatasi(imzala({.sakliKullan = true}, false)).ayrinti[u"sebep"_s], u"BASKA_KART"_s);
    EXPECT_EQ(yanlislar(), 0);
    EXPECT_TRUE(hepsi({}).ad.startsWith(ad + u" (sertifika bitişi "_s));

    // Or one that the driver doesn't show.
    tak({&ikinci}, {&ayse});
    EXPECT_TRUE(bekle(hizmet.pinKaydet(ikinci.pin())).ok);
    // Each side holds another of the two cards. The PIN of ikinci works for a document, which the
    // driver can sign, and is refused for a log-in; with ayse's PIN stored it is the other way
    // round.
    EXPECT_EQ(hatasi(imzala({.sakliKullan = true}, false)).ayrinti[u"sebep"_s], u"BASKA_KART"_s);
    EXPECT_EQ(imzalayan({.sakliKullan = true}), ayseTc);
    EXPECT_EQ(hatasi(imzala({.acik = elle(ikinci.pin())}, false)).ayrinti[u"sebep"_s], u"BASKA_KART"_s);
    EXPECT_EQ(imzalayan({.acik = elle(ayse.pin())}, false), ayseTc);
    EXPECT_TRUE(bekle(hizmet.pinKaydet(ayse.pin())).ok);
    EXPECT_EQ(hatasi(imzala({.sakliKullan = true}, true)).ayrinti[u"sebep"_s], u"BASKA_KART"_s);
    EXPECT_EQ(imzalayan({.sakliKullan = true}, false), ayseTc);
    EXPECT_EQ(yanlislar() + ikinci.sayac().yanlislar(), 0);
}

// It shows data, and no certificate.
TEST_F(TwoCards, ASecurityKeyGetsNoPinAndBlocksNothing)
{
    const deneme::SahteKart anahtarlik{{.sertifikasiz = true}, {}, u"555555"_s};
    okuyucuyuKur();
    // Alone, beside her card, and beside one that the application alone knows.
    tak({&anahtarlik}, {});
    EXPECT_EQ(hatasi(imzala({.acik = elle(ayse.pin())}, true)).kod, u"NO_TOKEN"_s);
    EXPECT_EQ(bekle(hizmet.pinKartDurum()).bayraklar.neden, u"NO_CERT"_s);
    // In the first round the driver shows her card as well, in the second it shows the key alone
    // and her card is to be found through the application.
    for (const Kartlar& surucude : {Kartlar{&anahtarlik, &ayse}, Kartlar{&anahtarlik}}) {
        tak(surucude, {&ayse});
        for (const bool belgeMi : {true, false}) {
            EXPECT_EQ(imzalayan({.acik = elle(ayse.pin())}, belgeMi), ayseTc);
            EXPECT_TRUE(bekle(hizmet.pinKaydet(ayse.pin())).ok);
            EXPECT_EQ(imzalayan({.sakliKullan = true}, belgeMi), ayseTc);
        }
    }
    tak({&anahtarlik, &ayse}, {});
    EXPECT_EQ(bekle(hizmet.kartSertifikalari()).certs.value().size(), 1);
    EXPECT_EQ(yanlislar() + anahtarlik.sayac().yanlislar(), 0);
}

// Nobody knows yet which of the two a PIN opens.
TEST_F(TwoCards, ATypedPinGoesToTheCardWhoseCertificateIsValid)
{
    // Its validity ended five days ago. It is put in the first place on both sides, so simply
    // taking the first card would cost it a try.
    const deneme::SahteKart biten{{.baslangicGunu = -800, .bitisGunu = -5}, {}, u"333333"_s};
    okuyucuyuKur();
    for (const Kartlar& surucude : {Kartlar{&biten, &ayse}, Kartlar()}) {
        tak(surucude, {&biten, &ayse});
        EXPECT_EQ(imzalayan({.acik = elle(ayse.pin())}), ayseTc);
        EXPECT_EQ(biten.sayac().yanlislar(), 0);
    }
}

TEST_F(TwoCards, ACardLocksAfterThreeWrongPinsAndTheOtherStaysUsable)
{
    tak({&ece}, {&ece});
    for (const QString& pin : {u"000001"_s, u"000002"_s, u"000003"_s})
        EXPECT_EQ(hatasi(hizmet.udfImzala(belge, {.acik = elle(pin)})).kod, u"CKR_PIN_INCORRECT"_s);
    // The fourth PIN is the right one. The three wrong ones have locked the card, so it is refused
    // too.
    EXPECT_EQ(hatasi(hizmet.udfImzala(belge, {.acik = elle(ece.pin())})).kod, u"CKR_PIN_LOCKED"_s);
    tak({&ayse}, {&ayse});
    EXPECT_EQ(imzalayan({.acik = elle(ayse.pin())}), ayseTc);
}

TEST_F(TwoCards, NoCardLosesATryToAnothersPinWhileTheyAreExchanged)
{
    const QList<Kartlar> duzenler{{&ayse}, {&ece}, {&ayse, &ece}, {&ece, &ayse}, {}};
    // The seed is fixed, but the timer's exchanges draw from the same generator, so later draws
    // depend on how often it fired. The modulus must not be zero, hence the check for an empty
    // takili below.
    std::mt19937 zar(7);
    const auto sec = [&](auto sayi) { return qsizetype(zar() % unsigned(sayi)); };
    const auto karistir = [&] { tak(duzenler[sec(duzenler.size())], duzenler[sec(duzenler.size())]); };
    int imzalar = 0;
    // From here on it is known whose each PIN is, however late the program looks at the cards.
    for (const auto* kart : {&ayse, &ece}) {
        tak({kart}, {kart});
        imzalayan({.acik = elle(kart->pin())});
    }
    for (int tur = 0; tur < 300; ++tur) {
        karistir();
        // Each round starts without the protection file and with ayse's PIN in the store; the
        // service itself goes on from round to round.
        QFile::remove(klasor.filePath(u"pin-koruma.json"_s));
        kasa->pinKaydet(hatirlanan(ayse.pin()));

        const bool yerel = sec(2);
        Secim secim{.sakliKullan = true};
        if (sec(2))
            secim.imzaci = sec(2) ? ayseTc : eceTc;
        // Who is asked types her own PIN.
        const auto* yazan = secim.imzaci ? (secim.imzaci == ayseTc ? &ayse : &ece)
                            : !yerel     ? secilen
                                         : takili.value(takili.isEmpty() ? 0 : sec(takili.size()));
        if (sec(2) && yazan)
            secim.acik = elle(yazan->pin());

        QTimer degisim;
        QObject::connect(&degisim, &QTimer::timeout, karistir);
        // Every third time they stay: how many signatures come through must not depend on the computer's
        // speed.
        if (tur % 3)
            degisim.start(int(1 + sec(20)));
        try {
            const auto imza = bekle(imzala(secim, yerel));
            const Sahip kim = tcKimlikCikar(CmsDogrulama::imzaciSertifikasi(imza).value());
            EXPECT_FALSE(baskasiMi(secim.imzaci, kim));
            ++imzalar;
        } catch (const KovenarHatasi&) {
            // The cards' answers say enough.
        }
        ASSERT_EQ(yanlislar(), 0) << "round " << tur;
        deneme::dondur();
    }
    // Without this a service that refuses everything would pass. A hundred of the 300 rounds keep
    // their cards in place, which is where these signatures can be counted on.
    EXPECT_GT(imzalar, 20);
}
