/*
 * Exercises PinKoruma, the guard that decides whether a card PIN may be sent, with a simulated
 * card, a clock moved by hand, a vault in memory and a state file in a temporary folder. dene()
 * calls kilitli() with a typed PIN, or with none so that the remembered one is tried. The guard
 * looks for the card through hedefSec() and passes a KartPini to kartaGonder(), which compares its
 * digits with dogruPin. Tests change fixture fields between calls, then read the error, the file
 * and gonderilen, which shows what was really sent. Earlier successes and refusals influence later
 * ones, so the order of steps matters.
 */
#include "Deneme/Dongu.h"
#include "KovenarImza/Kart/PinKoruma.h"
#include "KovenarImza/Kart/Pkcs11Hatalari.h"
#include "Testler/Ciftler/ElleSaat.h"
#include "Testler/Ciftler/HataBekle.h"
#include "Testler/Ciftler/Pinler.h"

#include <gtest/gtest.h>

#include <QDir>
#include <QFile>
#include <QSemaphore>
#include <QTemporaryDir>
#include <QThread>

using namespace kovenar;
using namespace kovenar::imza;
using deneme::bekle;
using deneme::elle;
using deneme::hatasi;
using deneme::hatirlanan;

namespace {

// A PIN made by hatirlanan() counts as this holder's: while the card of ece is in, even the same
// digits typed by hand end in BASKA_KART.
const QString ayse = deneme::SertifikaBilgileri().tcKimlikNo;
const QString ece = deneme::meslektasinSertifikasi.tcKimlikNo;

// The callbacks given to the guard capture this and read the fields only when they are called. A
// test can therefore exchange the card or its flags by assigning a field, without building a new
// guard.
class PinGuard : public ::testing::Test
{
public:
    // A card that knows one PIN.
    Gorev<QString> kartaGonder(KartPini pin)
    {
        // karta() throws if the card that is in now is not one that this PIN may go to. The PIN is
        // then not appended, so gonderilen lists only what was given out.
        gonderilen.append(pin.karta(karttaki()));
        if (gonderilen.last() != dogruPin)
            throw KovenarHatasi(
                redKodu, redKodu, 500,
                {redSebebi.isEmpty() ? std::pair(u"rv"_s, u"160"_s) : std::pair(u"sebep"_s, redSebebi)});
        co_return u"imza"_s;
    }
    // The code of the error; the reason instead when the guard itself refused. Empty: it worked.
    QString dene(std::optional<QString> pin = std::nullopt)
    {
        try {
            // A missing PIN becomes an empty optional, which makes this an automatic try with the
            // remembered PIN. A typed one goes through elle(), and many of the guard's rules
            // differ between the two.
            bekle(koruma.kilitli(pin ? std::optional(elle(*pin)) : std::nullopt,
                                 [this](KartPini p) { return kartaGonder(p); }));
            return {};
        } catch (const KovenarHatasi& hata) {
            sonHata = hata;
            return hata.kod == u"PIN_KORUMA" ? hata.ayrinti[u"sebep"_s] : hata.kod;
        }
    }
    // Returns void because ASSERT_TRUE needs that. A failed assertion leaves only this function,
    // not the test that called it.
    void dosyayaYaz(const QByteArray& metin)
    {
        QFile f(dosya);
        ASSERT_TRUE(f.open(QIODevice::WriteOnly));
        f.write(metin);
    }
    // A missing file and an empty one both give an empty array; tests that care about the
    // difference ask QFile::exists().
    QByteArray dosyadaki() const
    {
        QFile f(dosya);
        return f.open(QIODevice::ReadOnly) ? f.readAll() : QByteArray();
    }

    QTemporaryDir klasor;
    // The folder "alt" does not exist at first, so the guard has to create it before its first
    // write. A test that writes the file itself must do so too.
    QString dosya = klasor.filePath(u"alt/pin-koruma.json"_s);
    std::shared_ptr<BellekPinKasasi> kasa = std::make_shared<BellekPinKasasi>();
    PinKoruma::BayrakOku bayrakOku()
    {
        return [this] { return ver(kartBayraklari); };
    }

    // The returned TakiliKart holds the only strong reference to the started driver, while surucu
    // merely watches it. So surucu expires at the moment when the guard lets go of the card it was
    // given.
    PinKoruma::HedefSec hedefSec()
    {
        return [this](const HedefIstegi&) {
            if (bos)
                throw Pkcs11Hatalari::kartYok();
            const auto baslatilan = std::make_shared<int>();
            surucu = baslatilan;
            return ver(TakiliKart{karttaki(), kartBayraklari, baslatilan});
        };
    }
    // The value is taken by copy, as a coroutine's parameters live in its frame. A reference to a
    // temporary could be dangling by the time the result is fetched.
    template <class X>
    static Gorev<X> ver(X deger)
    {
        co_return deger;
    }
    // The second field identifies the card by its holder's number with ikinci appended. The same
    // holder with ikinci "-2" is thus another card, and without a holder only ikinci is left.
    KartHedefi karttaki() const { return {yol, takili.value_or(QString()) + ikinci, takili, {}, bitis, {}}; }

    // Simulates a restart of the program: the guard's memory goes, while dosya and kasa stay. The
    // arguments must match those in the initializer of koruma, since the new object takes its
    // place in the same storage.
    void yenidenBaslat()
    {
        std::destroy_at(&koruma);
        std::construct_at(&koruma, dosya, kasa, bayrakOku(), hedefSec(), saat);
    }

    bool bos = false;
    // Whose card is in the reader.
    Sahip takili = ayse;
    // Not empty: her other one.
    QString ikinci;
    KartYolu yol = KartYolu::surucu;
    std::optional<qint64> bitis;
    // The driver that the last look has started.
    std::weak_ptr<const void> surucu;
    PinBayraklari kartBayraklari = PinBayraklari::okunan(0);
    // In UTC this is 2025-10-09T08:53:20.123Z. The odd 123 ms show that the file keeps
    // milliseconds.
    deneme::ElleSaat saat{1'760'000'000'123};
    QString dogruPin = u"1234"_s;
    QString redKodu = u"CKR_PIN_INCORRECT"_s;
    QString redSebebi;
    QStringList gonderilen;
    // A success does not clear it, so it is meaningful only after a call that has failed.
    std::optional<KovenarHatasi> sonHata;
    // Must stay the last member: its initializer uses dosya, kasa and saat, which are built before
    // it and destroyed after it.
    PinKoruma koruma{dosya, kasa, bayrakOku(), hedefSec(), saat};
};

} // namespace

// A refused typed PIN also empties the vault and stops automatic tries. Saving a PIN again does
// not lift that; only a typed PIN that works does, and it sets the file back to a count of 0.
TEST_F(PinGuard, SendsAWrongPinOnceAndRestsUntilATypedOneWorks)
{
    kasa->pinKaydet(hatirlanan(u"1234"_s));
    EXPECT_EQ(dene(u"0000"_s), u"CKR_PIN_INCORRECT"_s);
    EXPECT_EQ(sonHata->ileti, u"CKR_PIN_INCORRECT"_s);
    EXPECT_FALSE(kasa->pinVar());
    EXPECT_EQ(dosyadaki(),
              "{\"ardisikHata\":1,\"sebep\":\"PIN_HATASI\",\"sonHataKodu\":\"CKR_PIN_INCORRECT\","
              "\"sonHataZamani\":\"2025-10-09T08:53:20.123Z\"}");
    EXPECT_EQ(QFile::permissions(dosya),
              QFile::ReadOwner | QFile::WriteOwner | QFile::ReadUser | QFile::WriteUser);

    // The same digits are turned away by the guard after 14 minutes without reaching the card, as
    // gonderilen shows below.
    saat.ilerlet(14 * 60'000);
    EXPECT_EQ(dene(u"0000"_s), u"AYNI_YANLIS_PIN"_s);
    kasa->pinKaydet(hatirlanan(u"1234"_s));
    EXPECT_EQ(dene(), u"PIN_HATASI"_s);
    EXPECT_EQ(sonHata->ayrinti[u"pinKoruma"_s], u"true"_s);
    EXPECT_EQ(gonderilen, QStringList{u"0000"_s});
    EXPECT_EQ(koruma.durum(), (PinKoruma::Durum{true, u"PIN_HATASI"_s, PinKoruma::durduMesaji, 1,
                                                u"2025-10-09T08:53:20.123Z"_s}));

    EXPECT_EQ(dene(u"1234"_s), QString());
    EXPECT_EQ(dosyadaki(), "{\"ardisikHata\":0}");
    EXPECT_EQ(dene(u"123"_s), QString()); // too short to be one: the remembered PIN
    EXPECT_EQ(gonderilen, (QStringList{u"0000"_s, u"1234"_s, u"1234"_s}));

    // Her card was given that PIN since, with its PUK.
    dogruPin = u"0000"_s;
    // Together with the 14 minutes above this makes 15 since the refusal, and the PIN may be sent
    // once more.
    saat.ilerlet(60'000);
    EXPECT_EQ(dene(dogruPin), QString());
}

// Unlike a typed PIN's error, which passes unchanged, this one gets durduMesaji as its message and
// the detail pinKoruma, since the user has typed nothing and needs to be told why signing stopped.
// The code and the card's own rv are kept.
TEST_F(PinGuard, AnAutomaticFailureIsExplainedAndForgetsThePin)
{
    EXPECT_EQ(dene(), u"NO_PIN"_s);
    kasa->pinKaydet(hatirlanan(u"9999"_s));
    EXPECT_EQ(dene(), u"CKR_PIN_INCORRECT"_s);
    EXPECT_EQ(*sonHata, KovenarHatasi(u"CKR_PIN_INCORRECT"_s, PinKoruma::durduMesaji, 500,
                                      {{u"rv"_s, u"160"_s}, {u"pinKoruma"_s, u"true"_s}}));
    EXPECT_FALSE(kasa->pinVar());
    kasa->pinKaydet(hatirlanan(u"9999"_s));
    EXPECT_EQ(dene(), u"PIN_HATASI"_s);
    EXPECT_EQ(gonderilen.size(), 1);
}

// A locked card would refuse the right PIN as well, so CKR_PIN_LOCKED says nothing about the
// digits. They are not marked as wrong and may be sent again at once.
TEST_F(PinGuard, TheRightPinWorksAgainAfterTheCardWasUnlocked)
{
    redKodu = u"CKR_PIN_LOCKED"_s;
    dogruPin = u"kilitli"_s;
    EXPECT_EQ(dene(u"1234"_s), u"CKR_PIN_LOCKED"_s);
    dogruPin = u"1234"_s;
    EXPECT_EQ(dene(u"1234"_s), QString());
}

TEST_F(PinGuard, CountsOnlyPinFailures)
{
    // Some codes count as they stand. Under the general code HATA the message is searched, but one
    // that names the unknown CKR_PIN_OTHER first gives nothing.
    const std::pair<KovenarHatasi, std::optional<QString>> durumlar[] = {
        {{u"SIGN_FAIL"_s, u""_s, 500}, u"SIGN_FAIL"_s},
        {{u"CKR_PIN_LEN_RANGE"_s, u""_s, 500}, u"CKR_PIN_LEN_RANGE"_s},
        {{u"HATA"_s, u"C_Login -> CKR_PIN_LOCKED."_s, 500}, u"CKR_PIN_LOCKED"_s},
        {{u"HATA"_s, u"CKR_PIN_OTHER, CKR_PIN_LOCKED"_s, 500}, std::nullopt},
        {{u"CADES_FAIL"_s, u"CAdES oluşturulamadı."_s, 500}, std::nullopt},
        {{u"CKR_DEVICE_REMOVED"_s, u""_s, 500}, std::nullopt},
    };
    for (const auto& [hata, kod] : durumlar)
        EXPECT_EQ(PinKoruma::pinHataKodu(hata), kod);

    // An error that is not about the PIN neither rests it nor leaves a file, so both calls reach
    // the card.
    redKodu = u"CKR_DEVICE_REMOVED"_s;
    EXPECT_EQ(dene(u"0000"_s), redKodu);
    EXPECT_EQ(dene(u"0000"_s), redKodu);
    EXPECT_FALSE(QFile::exists(dosya));
}

// Under SIGN_FAIL a quoted CKR_PIN_INCORRECT rests the PIN, be it in the message or in the detail.
// The mere remark that the PIN may be wrong does not, so of six calls four are sent: 0000 and 1111
// once, 1234 twice.
TEST_F(PinGuard, BelievesTheCardThatTheSigningApplicationQuotes)
{
    const auto imzala = [this](const QString& pin, const QString& tani, const QString& sebep = {}) {
        EXPECT_THROW(
            bekle(koruma.kilitli(elle(pin),
                                 [this, tani, sebep](KartPini p) -> Gorev<void> {
                                     gonderilen.append(p.karta(karttaki()));
                                     throw KovenarHatasi(u"SIGN_FAIL"_s, tani, 500, {{u"sebep"_s, sebep}});
                                     // Never reached, but without it the lambda would be no
                                     // coroutine and could not return a Gorev.
                                     co_return;
                                 })),
            KovenarHatasi);
    };
    for (int i = 0; i < 2; ++i) {
        imzala(u"0000"_s, u"İmza alınamadı (PIN yanlış olabilir): {\"message\":\"CKR_PIN_INCORRECT\"}"_s);
        imzala(u"1111"_s, u"İmza alınamadı (PIN yanlış olabilir)."_s, u"CKR_PIN_INCORRECT"_s);
        imzala(u"1234"_s, u"İmza alınamadı (PIN yanlış olabilir)."_s);
    }
    EXPECT_EQ(gonderilen, (QStringList{u"0000"_s, u"1111"_s, u"1234"_s, u"1234"_s}));
}

// After a timeout nobody knows whether the card has counted a wrong PIN. While its flags cannot be
// read either, automatic tries stop, and the typed 5555 that gets no verdict changes nothing.
// Flags that were read as 0 allow a new try, and so does a typed PIN that works.
TEST_F(PinGuard, APinWithoutAnAnswerIsNotSentAgainBlindly)
{
    kasa->pinKaydet(hatirlanan(u"0000"_s));
    kartBayraklari = PinBayraklari::okunmadi(u"NO_DRIVER"_s);
    redKodu = u"IMZA_ZAMAN_ASIMI"_s;
    dene();
    EXPECT_EQ(sonHata->kod, redKodu);
    dene();
    EXPECT_EQ(sonHata->kod, u"PIN_KORUMA"_s);
    redKodu = u"ADALET_EIMZA_KAPALI"_s; // tells nothing about the first one
    dene(u"5555"_s);
    dene();
    EXPECT_EQ(sonHata->kod, u"PIN_KORUMA"_s);
    EXPECT_EQ(gonderilen.size(), 2);

    kartBayraklari = PinBayraklari::okunan(0); // the card has seen no wrong PIN
    dene();
    EXPECT_EQ(gonderilen.size(), 3);
    kartBayraklari = PinBayraklari::okunmadi(u"NO_DRIVER"_s);
    EXPECT_EQ(dene(dogruPin), QString());
    dene();
    EXPECT_EQ(gonderilen.size(), 5);
}

TEST_F(PinGuard, TheCardsWarningsStopAutomaticTriesOnly)
{
    kasa->pinKaydet(hatirlanan(u"1234"_s));
    // The PKCS#11 flags add up and the gravest one decides: 0x30000 is count low plus final try,
    // 0x70000 has locked as well. 0x80000, a PIN that is to be changed, stops nothing.
    const std::pair<quint64, QString> durumlar[] = {
        {0x10000, u"countLow"_s}, {0x30000, u"finalTry"_s}, {0x70000, u"locked"_s}, {0x80000, QString()}};
    for (const auto& [bayrak, sebep] : durumlar) {
        kartBayraklari = PinBayraklari::okunan(bayrak);
        EXPECT_EQ(dene(), sebep);
        EXPECT_EQ(dene(u"1234"_s), QString());
    }
    kartBayraklari = PinBayraklari::okunmadi(u"NO_TOKEN"_s);
    EXPECT_EQ(dene(), QString());
    // Warnings are judged afresh from the flags at each try and are not stored as failures.
    EXPECT_FALSE(QFile::exists(dosya));

    // Stopped by wrong PINs, too, they say when the next one is the card's last.
    dene(u"0000"_s);
    const std::pair<quint64, QString> metinler[] = {
        {0x10000, PinKoruma::durduMesaji}, {0x30000, u"YALNIZ BİR deneme"_s}, {0x70000, u"KİLİTLİ"_s}};
    for (const auto& [bayrak, metin] : metinler) {
        kartBayraklari = PinBayraklari::okunan(bayrak);
        EXPECT_EQ(dene(), u"PIN_HATASI"_s);
        EXPECT_TRUE(sonHata->ileti.contains(metin)) << metin.toStdString();
    }
}

// An unreadable state counts as one failure, not as none, since otherwise a damaged file would
// lift a stop. The next wrong PIN therefore makes 2.
TEST_F(PinGuard, ADamagedFileStopsAutomaticTriesUntilATypedPinWorks)
{
    kasa->pinKaydet(hatirlanan(u"1234"_s));
    QDir().mkpath(QFileInfo(dosya).path());
    for (const char* bozuk : {"{}", "", "{\"ardisikHata\":\"1\"}", "{\"ardisikHata\":0,\"sebep\":5}"}) {
        dosyayaYaz(bozuk);
        EXPECT_EQ(dene(), u"DURUM_OKUNAMADI"_s) << bozuk;
        EXPECT_EQ(koruma.durum().ardisikHata, 1);
    }
    redKodu = u"CKR_PIN_INVALID"_s;
    dene(u"0000"_s);
    EXPECT_EQ(koruma.durum().ardisikHata, 2);
    EXPECT_EQ(dene(u"1234"_s), QString());
    // Readable in spite of its oddities: a negative count means no failures, a null reason is no
    // reason, and an unknown key is ignored.
    dosyayaYaz("{\"ardisikHata\":-3,\"sebep\":null,\"yeni\":1}");
    // Saved again because the wrong PIN typed above has emptied the vault.
    kasa->pinKaydet(hatirlanan(u"1234"_s));
    EXPECT_EQ(dene(), QString());
}

TEST_F(PinGuard, ACancelledCallerSendsNoPin)
{
    GorevKapsami kapsam;
    // The lambda captures nothing and gets all it needs as parameters: its closure ends with this
    // statement, while the coroutine may run on. It cancels its own scope first, so kilitli() is
    // entered by a caller that is already cancelled.
    kapsam.baslat([](PinGuard& t, GorevKapsami& kendi) -> Gorev<void> {
        kendi.iptalEt();
        co_await t.koruma.kilitli(elle(u"0000"_s), [&t](KartPini p) { return t.kartaGonder(p); });
    }(*this, kapsam));
    ASSERT_TRUE(deneme::dondur([&] { return kapsam.bos(); }));
    EXPECT_TRUE(gonderilen.isEmpty());
}

// The first caller's look hangs while the second caller's would be answered at once. Neither may
// send in the meantime, and afterwards they go in the order in which they called.
TEST_F(PinGuard, ASlowLookForTheCardCostsNobodyHerPlace)
{
    const Bekleyis<void> ilkBakis;
    int bakis = 0;
    PinKoruma sirali(
        dosya, kasa, bayrakOku(),
        [&](const HedefIstegi&) -> Gorev<TakiliKart> {
            if (++bakis == 1)
                co_await ilkBakis;
            co_return TakiliKart{karttaki(), kartBayraklari};
        },
        saat);
    QStringList gelenler;
    const auto yaz = [&gelenler](QString ad) {
        return [&gelenler, ad](KartPini) -> Gorev<void> {
            gelenler << ad;
            co_return;
        };
    };
    GorevKapsami kapsam;
    kapsam.baslat(sirali.kilitli(elle(dogruPin), yaz(u"ilk"_s)));
    kapsam.baslat(sirali.kilitli(elle(dogruPin), yaz(u"ikinci"_s)));
    EXPECT_FALSE(deneme::dondur([&] { return !gelenler.isEmpty(); }, 100));
    ilkBakis.coz();
    ASSERT_TRUE(deneme::dondur([&] { return kapsam.bos(); }, 5'000));
    EXPECT_EQ(gelenler.join(u' '), u"ilk ikinci"_s);
}

// The scope of the caller is destroyed while the card is still working. The guard has to wait for
// the answer all the same, or a refusal would go uncounted and the same wrong PIN could be sent
// again.
TEST_F(PinGuard, TheCardsAnswerIsHeardWhenTheCallerHasGone)
{
    const Bekleyis<int> kart;
    bool gitti = false;
    auto cagiran = std::make_unique<GorevKapsami>();
    cagiran->baslat([](PinKoruma& k, Bekleyis<int> yanit, bool& g) -> Gorev<void> {
        co_await k.kilitli(elle(u"0000"_s), [yanit, &g](KartPini) -> Gorev<void> {
            g = true;
            co_await yanit.iptalde([] {}); // as a call that cannot be interrupted
            throw KovenarHatasi(u"CKR_PIN_INCORRECT"_s, u""_s, 500);
        });
    }(koruma, kart, gitti));
    ASSERT_TRUE(deneme::dondur([&] { return gitti; }));
    // The card is still held by the first call, so bayraklar() gives up with MESGUL once the clock
    // has moved on by 3000 ms, instead of waiting for the end of that call.
    const auto mesgul = bekle([](PinKoruma& k, deneme::ElleSaat& s) -> Gorev<PinBayraklari> {
        anaDongude([&s] { s.ilerlet(3000); });
        co_return co_await k.bayraklar();
    }(koruma, saat));
    EXPECT_EQ(mesgul, PinBayraklari::okunmadi(u"MESGUL"_s));

    cagiran.reset();
    kart.coz(0);
    ASSERT_TRUE(deneme::dondur([this] { return koruma.durum().ardisikHata == 1; }));
    EXPECT_EQ(dene(u"0000"_s), u"AYNI_YANLIS_PIN"_s);
}

// A driver that isn't started anew may go on showing the card that was in before.
TEST_F(PinGuard, ADriverStaysStartedForTheNextOperationOnly)
{
    const auto gonder = [this](KartPini p) {
        EXPECT_FALSE(surucu.expired());
        return kartaGonder(std::move(p));
    };
    EXPECT_EQ(bekle(koruma.kilitli(elle(dogruPin), gonder)), u"imza"_s);

    const Bekleyis<void> oncekininIsi;
    GorevKapsami kapsam;
    const auto calistir = [](PinKoruma& k, Bekleyis<void> is) -> Gorev<void> {
        co_await k.kilitli(elle(u"1234"_s), [is](KartPini) -> Gorev<void> { co_await is; });
    };
    // The first operation runs and keeps its driver. The second has to wait behind it, and no
    // driver may be held for it meanwhile, because the card could be exchanged before its turn
    // comes.
    for (int i = 0; i < 2; ++i) {
        surucu.reset();
        kapsam.baslat(calistir(koruma, oncekininIsi));
        deneme::dondur();
        EXPECT_EQ(surucu.expired(), i == 1);
    }
    oncekininIsi.coz();
    EXPECT_TRUE(deneme::dondur([&] { return kapsam.bos(); }));
}

// hatirla() ties the PIN to the card that is in. With another card, or one without a known holder,
// the guard refuses before anything is sent, and such a refusal does not count as a wrong PIN.
TEST_F(PinGuard, ARememberedPinReachesItsHoldersCardOnly)
{
    bekle(koruma.hatirla(elle(u"1234"_s)));
    takili = ece;
    EXPECT_EQ(dene(), u"BASKA_KART"_s);
    takili.reset(); // of a make that nobody here can read
    EXPECT_EQ(dene(), u"BASKA_KART"_s);
    EXPECT_TRUE(gonderilen.isEmpty());
    takili = ayse;
    EXPECT_EQ(dene(), QString());

    // Exchanged between the look at the card and the log-in.
    QString sebep;
    // The guard has looked while the right card was in, so the exchange is noticed only by
    // karta(), the last check before the digits are given out.
    const auto kartDegisir = [this](KartPini p) -> Gorev<void> {
        takili = ece;
        p.karta(karttaki());
        co_return;
    };
    try {
        bekle(koruma.kilitli({}, kartDegisir));
    } catch (const KovenarHatasi& hata) {
        sebep = hata.ayrinti[u"sebep"_s];
    }
    EXPECT_EQ(sebep, u"BASKA_KART"_s);
    EXPECT_FALSE(koruma.durum().otomatikDurdu);

    // Saved beside a card that opens with another, or without one: nobody's, until it has worked somewhere.
    takili = ayse;
    // Her card is known to open with 1234 by now, so 5678 cannot be its PIN, although it is saved
    // while that card is in.
    bekle(koruma.hatirla(elle(u"5678"_s)));
    EXPECT_EQ(dene(), u"BASKA_KART"_s);
    takili.reset();
    bekle(koruma.hatirla(elle(u"5678"_s)));
    takili = ece;
    EXPECT_EQ(dene(), u"BASKA_KART"_s);
    dogruPin = u"5678"_s;
    EXPECT_EQ(dene(u"5678"_s), QString());
    EXPECT_EQ(dene(), QString());
    takili = ayse;
    EXPECT_EQ(dene(), u"BASKA_KART"_s);
}

// It may ask the user to unlock it, and is slow.
TEST_F(PinGuard, TheKeyringIsReadOnceForTypedPins)
{
    // Counts the reads that reach the vault. The counter is mutable as pinOku() is const, and
    // atomic so that it may be raised on another thread.
    struct Sayan : BellekPinKasasi
    {
        std::optional<KartPini> pinOku() const override
        {
            ++okumalar;
            return BellekPinKasasi::pinOku();
        }
        mutable std::atomic<int> okumalar = 0;
    };
    const auto sayan = std::make_shared<Sayan>();
    PinKoruma k(dosya, sayan, bayrakOku(), hedefSec(), saat);
    // Set to 0 before each signature, so that reads made by hatirla() in between are not counted.
    // Even the success that has to clear a failure from the file needs no new read.
    const auto okumalar = [&] {
        sayan->okumalar = 0;
        bekle(k.kilitli(elle(dogruPin), [this](KartPini p) { return kartaGonder(p); }));
        return sayan->okumalar.load();
    };
    EXPECT_EQ(okumalar(), 1);
    EXPECT_EQ(okumalar(), 0);
    bekle(k.hatirla(elle(dogruPin)));
    dosyayaYaz("{\"ardisikHata\":1}");
    EXPECT_EQ(okumalar(), 0);
}

// By habit, while a colleague's card is in.
TEST_F(PinGuard, ARememberedPinIsKnownToBeHersFromTheStart)
{
    kasa->pinKaydet(hatirlanan(dogruPin));
    dogruPin = u"9999"_s;
    takili = ece;
    EXPECT_EQ(dene(u"1234"_s), u"BASKA_KART"_s);
    EXPECT_TRUE(gonderilen.isEmpty());
    EXPECT_TRUE(kasa->pinVar());
    takili = ayse;
    dogruPin = u"1234"_s;
    EXPECT_EQ(dene(dogruPin), QString());
    takili = ece;
    EXPECT_EQ(dene(u"1234"_s), u"BASKA_KART"_s) << "typed again only counts at once";
}

// The first try with the other card is refused as a possible mix-up, the repetition is taken as
// intended. In the loop dogruPin would let 5678 open the second card too, so BASKA_KART can only
// come from the guard, which knows 1234 as that card's PIN.
TEST_F(PinGuard, APinThatOpensOneCardReachesAnotherOnlyWhenItIsTypedAgain)
{
    EXPECT_EQ(dene(u"1234"_s), QString());
    takili = ece; // exchanged before the program has looked, or two persons with one PIN
    EXPECT_EQ(dene(u"1234"_s), u"BASKA_KART"_s);
    EXPECT_EQ(gonderilen.size(), 1);
    EXPECT_EQ(dene(u"1234"_s), QString());

    takili = ayse;
    dogruPin = u"5678"_s;
    EXPECT_EQ(dene(u"5678"_s), QString());
    for (int i = 0; i < 2; ++i) {
        takili = ayse;
        EXPECT_EQ(dene(u"5678"_s), QString());
        takili = ece;
        EXPECT_EQ(dene(u"5678"_s), u"BASKA_KART"_s) << "this card's PIN is known to be another one";
    }
}

// Refusals, successes and unanswered tries are kept for each card. A PIN that was wrong for one
// may go to the other, and a success with one does not release a PIN that the other has left
// unanswered.
TEST_F(PinGuard, AnotherPersonsCardNeitherRefusesNorClearsAPin)
{
    takili = ece;
    dogruPin = u"9999"_s;
    EXPECT_EQ(dene(u"1234"_s), u"CKR_PIN_INCORRECT"_s);
    takili = ayse;
    dogruPin = u"1234"_s;
    EXPECT_EQ(dene(u"1234"_s), QString()) << "the right PIN of this card";

    kasa->pinKaydet(hatirlanan(u"0000"_s));
    kartBayraklari = PinBayraklari::okunmadi(u"NO_DRIVER"_s);
    redKodu = u"IMZA_ZAMAN_ASIMI"_s;
    dene();
    takili = ece;
    dogruPin = u"9999"_s;
    EXPECT_EQ(dene(dogruPin), QString());
    takili = ayse;
    // A new timeout would give the same text; the count on the next line proves that the guard has
    // refused and the PIN went out only once.
    EXPECT_EQ(dene(), u"IMZA_ZAMAN_ASIMI"_s);
    EXPECT_EQ(gonderilen.count(u"0000"_s), 1);

    // Typed for her card before it was known whose signature is wanted.
    const auto imzala = [this](KartPini p) { return kartaGonder(std::move(p)); };
    EXPECT_EQ(hatasi(koruma.kilitli(elle(dogruPin).hedefle(karttaki()), imzala, {.imzaci = ece})).kod,
              u"BASKA_KISI"_s);
}

// Repeating 1234 does not help here, unlike with a card whose PIN is unknown: 5678 has already
// opened the second one.
TEST_F(PinGuard, HerSecondCardIsAnother)
{
    EXPECT_EQ(dene(u"1234"_s), QString());
    bekle(koruma.hatirla(elle(u"1234"_s)));
    ikinci = u"-2"_s;
    dogruPin = u"5678"_s;
    EXPECT_EQ(dene(), u"BASKA_KART"_s);
    EXPECT_EQ(dene(u"5678"_s), QString());
    for (int i = 0; i < 2; ++i)
        EXPECT_EQ(dene(u"1234"_s), u"BASKA_KART"_s) << "each has a PIN of its own";
    EXPECT_EQ(gonderilen, (QStringList{u"1234"_s, u"5678"_s}));

    EXPECT_EQ(dene(u"0000"_s), u"CKR_PIN_INCORRECT"_s);
    ikinci.clear();
    dogruPin = u"0000"_s;
    EXPECT_EQ(dene(u"0000"_s), QString()) << "wrong for the other one only";
}

// The remembered PIN follows the card that it has opened last. bitis is not set, so the second
// card cannot pass for a renewed one and the PIN has to be typed twice; going back to the first
// needs no repetition.
TEST_F(PinGuard, OnePinOfHerTwoCardsIsRememberedForTheOneThatItOpensNext)
{
    EXPECT_EQ(dene(dogruPin), QString());
    bekle(koruma.hatirla(elle(dogruPin)));
    ikinci = u"-2"_s;
    EXPECT_EQ(dene(), u"BASKA_KART"_s);
    EXPECT_EQ(dene(dogruPin), u"BASKA_KART"_s);
    EXPECT_EQ(dene(dogruPin), QString()) << "typed again";
    EXPECT_EQ(dene(), QString());
    ikinci.clear();
    EXPECT_EQ(dene(), u"BASKA_KART"_s);
    EXPECT_EQ(dene(dogruPin), QString()) << "it is known to open both";
    EXPECT_EQ(dene(), QString());
}

TEST_F(PinGuard, ASavedPinIsForTheCardThatIsIn)
{
    struct Kart
    {
        Sahip kimin;
        QString no;
        int yil;
        QString pin;
    };
    const Kart onun{ayse, {}, 3, u"1234"_s}, yenilenen{ayse, u"-2"_s, 6, u"1234"_s},
        pukSonrasi{ayse, {}, 3, u"5678"_s}, ecenin{ece, {}, 3, u"1234"_s}, baska{ece, {}, 3, u"9999"_s},
        yok{};
    // Typed or saved with that card in; without a PIN the remembered one signs.
    const auto yaz = true, sakla = false;
    // By default a step is an automatic try that must succeed. With sakla it calls hatirla()
    // instead, and sonuc is not looked at.
    struct Adim
    {
        const Kart& kart;
        QString pin = {};
        bool yazilir = true;
        QString sonuc = {};
    };
    const QString baskaKart = u"BASKA_KART"_s, yanlis = u"CKR_PIN_INCORRECT"_s;
    // Each row plays a sequence of cards. In the first, 1234 opens the old card and is saved while
    // the renewed one is in: from then on it signs there, and the old card gets BASKA_KART.
    const std::pair<const char*, QList<Adim>> durumlar[] = {
        {"her renewed card",
         {{onun, u"1234"_s}, {yenilenen, u"1234"_s, sakla}, {yenilenen}, {onun, {}, yaz, baskaKart}}},
        {"one PIN for two persons, his card first",
         {{ecenin, u"1234"_s}, {onun, u"1234"_s, sakla}, {onun}, {ecenin, {}, yaz, baskaKart}, {onun}}},
        {"their cards in turn",
         {{onun, u"1234"_s},
          {ecenin, u"1234"_s, yaz, baskaKart},
          {ecenin, u"1234"_s},
          {onun, u"1234"_s, sakla},
          {ecenin, {}, yaz, baskaKart},
          {ecenin, u"1234"_s},
          {onun, u"1234"_s},
          {ecenin, {}, yaz, baskaKart},
          {onun}}},
        {"no card in",
         {{ecenin, u"1234"_s},
          {onun, u"1234"_s, yaz, baskaKart},
          {onun, u"1234"_s},
          {yok, u"1234"_s, sakla},
          {ecenin, {}, yaz, baskaKart},
          {onun}}},
        {"a new PIN after a PUK",
         {{onun, u"1234"_s},
          {pukSonrasi, u"1234"_s, yaz, yanlis},
          {pukSonrasi, u"5678"_s},
          {pukSonrasi, u"5678"_s, sakla},
          {pukSonrasi}}},
        {"a card that refused it",
         {{baska, u"1234"_s, yaz, yanlis},
          {baska, u"1234"_s, sakla},
          {baska, u"9999"_s},
          {baska, {}, yaz, baskaKart},
          {onun, u"1234"_s},
          {onun}}},
    };
    for (const KartYolu way : {KartYolu::surucu, KartYolu::uygulama}) {
        yol = way;
        for (const auto& [ad, adimlar] : durumlar) {
            // The file is not removed between the rows. That works because in each row with a
            // refused PIN a typed one succeeds later and clears the count.
            kasa->pinSil();
            yenidenBaslat();
            for (qsizetype i = 0; i < adimlar.size(); ++i) {
                const auto& [kart, pin, yazilir, sonuc] = adimlar[i];
                // Compared by address, which is why Adim holds a reference and not a copy of the
                // card.
                bos = &kart == &yok;
                takili = kart.kimin;
                ikinci = kart.no;
                // The LL keeps the product out of int: 3 years are 1095 days or 94'608'000'000 ms.
                bitis = 1'800'000'000'000 + kart.yil * 365 * 86'400'000LL;
                dogruPin = kart.pin;
                if (yazilir)
                    EXPECT_EQ(dene(pin.isEmpty() ? std::nullopt : std::optional(pin)), sonuc) << ad << i;
                else
                    bekle(koruma.hatirla(elle(pin)));
            }
        }
    }
}

// A panel that goes on sending her old PIN, for hours.
TEST_F(PinGuard, ARefusedPinGetsNoThirdTry)
{
    const QString eski = u"0000"_s;
    const auto denenen = [&] {
        gonderilen.clear();
        for (int dakika = 0; dakika < 600; dakika += 5) {
            dene(eski);
            saat.ilerlet(5 * 60'000);
        }
        return gonderilen.count(eski);
    };
    const std::tuple<KartYolu, QString, QString> yollar[] = {
        {KartYolu::surucu, u"CKR_PIN_INCORRECT"_s, {}},
        {KartYolu::uygulama, u"SIGN_FAIL"_s, u"CKR_PIN_INCORRECT"_s},
        {KartYolu::uygulama, u"SIGN_FAIL"_s, PinKoruma::pinYanlisDenildi}};
    for (const auto& [way, kod, sebep] : yollar) {
        yol = way;
        redKodu = kod;
        redSebebi = sebep;
        ikinci.clear();
        bitis = 1'800'000'000'000;
        dogruPin = u"1234"_s;
        yenidenBaslat();
        EXPECT_EQ(denenen(), 2);
        EXPECT_EQ(dene(dogruPin), QString());
        EXPECT_EQ(denenen(), 1) << "the card counts anew, and may have got that PIN back";
        yenidenBaslat();
        EXPECT_EQ(denenen(), 2);

        // Her renewed card has it.
        ikinci = u"-2"_s;
        bitis = 1'900'000'000'000;
        dogruPin = eski;
        EXPECT_EQ(dene(eski), QString());
    }
}

// Many keep their PIN when the card is renewed.
TEST_F(PinGuard, ATypedPinOpensHerRenewedCardAtOnce)
{
    bitis = 1'800'000'000'000;
    EXPECT_EQ(dene(dogruPin), QString());
    ikinci = u"-2"_s;
    *bitis += 1'000 * 86'400'000LL;
    EXPECT_EQ(dene(dogruPin), QString());
}

// The refusal of a card that tells no holder counts for that card alone.
TEST_F(PinGuard, AnUnknownCardRefusesNothingInHerCardsName)
{
    takili.reset();
    ikinci = u"00000000"_s;
    dogruPin = u"9999"_s;
    for (const QString& sonuc : {u"CKR_PIN_INCORRECT"_s, u"AYNI_YANLIS_PIN"_s})
        EXPECT_EQ(dene(u"1234"_s), sonuc);
    takili = ayse;
    dogruPin = u"1234"_s;
    yol = KartYolu::uygulama;
    EXPECT_EQ(dene(u"1234"_s), QString());
}

TEST_F(PinGuard, APinThatIsForgottenWhileItIsBeingSavedStaysForgotten)
{
    const Bekleyis<void> bakis;
    PinKoruma yavas(
        dosya, kasa, bayrakOku(),
        [&](const HedefIstegi&) -> Gorev<TakiliKart> {
            // Holds hatirla() in its look at the card until unut() is through. The save must not
            // be completed afterwards.
            co_await bakis;
            co_return TakiliKart{karttaki(), kartBayraklari};
        },
        saat);
    GorevKapsami kapsam;
    kapsam.baslat(yavas.hatirla(elle(dogruPin)));
    deneme::dondur();
    bekle(yavas.unut());
    bakis.coz();
    ASSERT_TRUE(deneme::dondur([&] { return kapsam.bos(); }));
    EXPECT_FALSE(kasa->pinVar());

    // A keyring that waits to be unlocked, at the user's wish or after a signature.
    struct Kilitli : BellekPinKasasi
    {
        std::optional<KartPini> pinOku() const override
        {
            // Fetched before the wait, so the guard receives a PIN that unut() was told to drop in
            // the meantime, and must not write it back.
            const auto pin = BellekPinKasasi::pinOku();
            bekle(okurken);
            return pin;
        }
        void pinKaydet(KartPini pin) override
        {
            bekle(yazarken);
            BellekPinKasasi::pinKaydet(std::move(pin));
        }
        void bekle(bool burada) const
        {
            if (!burada)
                return;
            geldi.release();
            acildi.acquire();
        }
        bool okurken = false, yazarken = false;
        mutable QSemaphore geldi, acildi;
    };
    for (const bool imzadanSonra : {false, true}) {
        const auto kilitli = std::make_shared<Kilitli>();
        PinKoruma k(dosya, kilitli, bayrakOku(), hedefSec(), saat);
        if (imzadanSonra)
            kilitli->pinKaydet(hatirlanan(dogruPin));
        (imzadanSonra ? kilitli->okurken : kilitli->yazarken) = true;
        const auto imza = [this](KartPini p) -> Gorev<void> { co_await kartaGonder(std::move(p)); };
        kapsam.baslat(imzadanSonra ? k.kilitli(elle(dogruPin), imza) : k.hatirla(elle(dogruPin)));
        ASSERT_TRUE(deneme::dondur([&] { return kilitli->geldi.tryAcquire(); }));
        kapsam.baslat(k.unut());
        kilitli->acildi.release();
        ASSERT_TRUE(deneme::dondur([&] { return kapsam.bos(); }));
        kilitli->okurken = false;
        EXPECT_FALSE(kilitli->pinVar()) << imzadanSonra;
    }
}

// The block ends while one read is under way and a second caller waits. Its scope goes first, then
// the guard, which must let the running read finish and start no other: any later one would
// dereference the emptied anahtarlik.
TEST_F(PinGuard, TheVaultIsNotAskedAnyMoreOnceTheGuardHasGone)
{
    struct Odunc : BellekPinKasasi
    {
        std::optional<KartPini> pinOku() const override
        {
            geldi.release();
            QThread::msleep(50);
            return hatirlanan(*anahtarlik);
        }
        mutable QSemaphore geldi;
        // Goes with the program, however slow it is.
        std::unique_ptr<QString> anahtarlik = std::make_unique<QString>(u"1234"_s);
    };
    const auto odunc = std::make_shared<Odunc>();
    {
        PinKoruma k(dosya, odunc, bayrakOku(), hedefSec(), saat);
        GorevKapsami cagiranlar;
        const auto imza = [this](KartPini p) -> Gorev<void> { co_await kartaGonder(std::move(p)); };
        cagiranlar.baslat(k.kilitli({}, imza));
        cagiranlar.baslat(k.kilitli(elle(dogruPin), imza));
        ASSERT_TRUE(deneme::dondur([&] { return odunc->geldi.tryAcquire(); }));
    }
    odunc->anahtarlik.reset();
    QThreadPool::globalInstance()->waitForDone();
}

TEST_F(PinGuard, APinWithoutAnAnswerRestsOverARestart)
{
    kasa->pinKaydet(hatirlanan(u"0000"_s));
    kartBayraklari = PinBayraklari::okunmadi(u"NO_DRIVER"_s);
    redKodu = u"IMZA_ZAMAN_ASIMI"_s;
    dene();
    // A second guard on the same file and vault stands for the restarted program. True means that
    // it would not sign automatically.
    const auto yenidenBaslat = [this] {
        PinKoruma yeni(dosya, kasa, bayrakOku(), hedefSec(), saat);
        return bekle(yeni.otomatikKontrol()).has_value();
    };
    EXPECT_TRUE(yenidenBaslat());
    EXPECT_EQ(dene(dogruPin), QString());
    EXPECT_FALSE(yenidenBaslat());

    // The program is killed while the card has the PIN.
    bekle(koruma.kilitli(elle(dogruPin), [&](KartPini p) -> Gorev<void> {
        p.karta(karttaki());
        EXPECT_TRUE(yenidenBaslat());
        co_return;
    }));
    EXPECT_FALSE(yenidenBaslat());

    // The program ends before the card has answered.
    {
        PinKoruma biten(dosya, kasa, bayrakOku(), hedefSec(), saat);
        GorevKapsami kapsam;
        bool gitti = false;
        kapsam.baslat([](PinKoruma& k, bool& g) -> Gorev<void> {
            co_await k.kilitli({}, [&g](KartPini p) -> Gorev<void> {
                p.karta({KartYolu::surucu, ayse, ayse});
                g = true;
                // Never resolved: the card gives no answer before the scope and the guard are
                // destroyed, and the try has to stay recorded as open.
                co_await Bekleyis<void>();
            });
        }(biten, gitti));
        ASSERT_TRUE(deneme::dondur([&] { return gitti; }));
    }
    EXPECT_TRUE(yenidenBaslat());
}
