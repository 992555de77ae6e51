/*
 * Tests the service that brings together a PIN, a certificate and a way to sign, either the card's
 * driver or the signing application. Everything around it is a double: a made-up card, a fake
 * application, a PIN store in memory, a clock moved by hand and two ports that play the user. A
 * test arranges these, runs the service's tasks, and looks at the result and at the traces left in
 * the doubles: PINs that reached the card, questions asked, requests received, and the state of
 * the PIN guard. Tests that need another card or application build a second service with a guard
 * file of its own, which shares the store and the clock.
 */
#include "Deneme/Kart/SahteAdaletEImza.h"
#include "KovenarAlan/Portal/UyapGirisMetni.h"
#include "KovenarImza/Cades/CmsDogrulama.h"
#include "KovenarImza/Cades/Udf.h"
#include "KovenarImza/Hizmet/ImzaHizmeti.h"
#include "KovenarTemel/Http/HTTPIstemcisi.h"
#include "KovenarTemel/Metin/Base64.h"
#include "KovenarTemel/Zaman/IstanbulSaati.h"
#include "Testler/Ciftler/CmsYardimcisi.h"
#include "Testler/Ciftler/ElleSaat.h"
#include "Testler/Ciftler/HataBekle.h"
#include "Testler/Ciftler/KurguKart.h"
#include "Testler/Ciftler/Pinler.h"

#include <gtest/gtest.h>

#include <QTemporaryDir>
#include <QTimer>

using namespace kovenar;
using namespace kovenar::imza;
using deneme::bekle;
using deneme::elle;
using deneme::hatasi;
using deneme::hatirlanan;

namespace {

// Plays the user at the PIN prompt. The questions pile up until the object is reset, so a test can
// count them.
struct Soran : PinPortu
{
    Gorev<PinYaniti> pinIste(QString gerekce, std::optional<QString> hata) override
    {
        // Noted before the answer, so a question that stays open is visible as well.
        sorular.append({gerekce, hata});
        // Nothing resolves this temporary, so the task stays suspended until its owner drops it.
        if (!yanit)
            co_await Bekleyis<void>();
        co_return *yanit;
    }
    // Without one the user never answers.
    std::optional<PinYaniti> yanit;
    QList<PinTalebi> sorular;
};

// Plays the user who picks a card or a certificate. Both questions write to sorulan, names for
// cards and ids for certificates, and clear it first, so it shows the last question only.
struct Secen : SertifikaSecimPortu
{
    Gorev<std::optional<qsizetype>> kartSec(QList<KartHedefi> kartlar) override
    {
        sorulan.clear();
        for (const auto& kart : kartlar)
            sorulan.append(kart.ad);
        co_return secilenKart;
    }
    Gorev<std::optional<QString>> sec(QList<SertifikaOgesi> adaylar) override
    {
        sorulan.clear();
        adlar.clear();
        for (const auto& aday : adaylar) {
            sorulan.append(aday.id);
            // Each candidate must have a cn; it is read without a check.
            adlar.append(*aday.cn);
        }
        // Runs while the question is open and before its answer is returned, which lets a test
        // swap the card under the service.
        if (sorulunca)
            sorulunca();
        if (susar)
            co_await Bekleyis<void>();
        co_return yanit;
    }
    // Left empty, the user has declined to choose.
    std::optional<QString> yanit;
    // An index into the list of cards just offered.
    std::optional<qsizetype> secilenKart;
    bool susar = false;
    std::function<void()> sorulunca;
    QStringList sorulan;
    QStringList adlar;
};

class SignatureService : public ::testing::Test
{
public:
    using Secim = ImzaHizmeti::PinSecimi;

    // Runs after the service has been built, so the service has to read the card when it is used,
    // not when it is created. The tests that change the card later rely on the same.
    SignatureService() { kart.ekle(u"01"_s); }

    // The PIN that reaches the card, or the error's code.
    QString gelenPin(Secim secim)
    {
        // The work passed in returns the PIN it was given instead of signing, so the test sees the
        // service's choice directly.
        try {
            return bekle(hizmet.pinIleCalistir(
                std::move(secim), [](KartPini pin) -> Gorev<QString> { co_return pin.metin(); }));
        } catch (const KovenarHatasi& hata) {
            return hata.kod;
        }
    }
    // Signs one byte and gives the id of the certificate that did it, found by comparing the
    // returned certificate with those on the card. imzala reports failure in its answer rather
    // than by throwing, so a refusal comes back as its code, and "?" means a certificate that is
    // not on the card.
    QString imzalayan(std::optional<QString> istenen = {})
    {
        const auto yanit =
            bekle(hizmet.imzala({.pin = kart.pin, .dataBase64 = u"YQ=="_s, .certId = std::move(istenen)}));
        if (!yanit.ok)
            return yanit.code.value_or(QString());
        for (const auto& sertifika : kart.sertifikalar) {
            if (base64Yaz(sertifika.der) == yanit.certBase64)
                return sertifika.id;
        }
        return u"?"_s;
    }

    deneme::KurguKart kart;
    // Holds the same key as the card, so the same checks fit a signature from either way.
    deneme::SahteAdaletEImza uygulama{kart.anahtar(), deneme::sertifikaYap(kart.anahtar())};
    HTTPIstemcisi http;
    DogrudanTasiyici tasiyici{http};
    AdaletEImzaIstemcisi adalet{tasiyici, uygulama.adres()};
    std::shared_ptr<BellekPinKasasi> kasa = std::make_shared<BellekPinKasasi>();
    QTemporaryDir klasor;
    deneme::ElleSaat saat;
    Soran soran;
    Secen secen;
    // Declared last because it works with the objects above: they exist before it and are
    // destroyed after it.
    ImzaHizmeti hizmet{{.kart = kart,
                        .adalet = adalet,
                        .kasa = kasa,
                        .korumaDosyasi = klasor.filePath(u"pin-koruma.json"_s),
                        .saat = saat,
                        .pinPortu = &soran,
                        .secimPortu = &secen}};
};

// An application whose card takes its time.
struct YavasTasiyici final : HttpTasiyici
{
    // The list is answered at once, but the signing request hangs until the test resolves yanit.
    Gorev<HttpYanit> gonder(GidenIstek istek, std::chrono::milliseconds) override
    {
        if (istek.yontem == "GET")
            co_return HttpYanit{
                200, R"({"data":[{"certificates":[{"certificateId":"7","subjectSerial":"10000000146"}]}]})"};
        // Set before the wait, so a test can tell that the PIN is already on its way.
        gonderildi = true;
        co_return co_await yanit;
    }
    bool gonderildi = false;
    Bekleyis<HttpYanit> yanit;
};

const QByteArray belge = "<template><content>Dava dilekçesi</content></template>";

} // namespace

TEST_F(SignatureService, TakesThePinFromWhereItMay)
{
    const QString sakli = u"123456"_s;
    const QString yazilan = u"9999"_s;
    const QString neden = u"İmza için"_s;
    struct Durum
    {
        Secim secim;
        bool saklanmis;
        QString yanit;
        QString beklenen;
        int soru;
    };
    // A given PIN comes first, then the remembered one if sakliKullan allows it, then a question
    // if sor gives a reason for it. With none of these the result is NO_PIN, even when a PIN is
    // stored. Three digits are too few, whether given or typed, while four will do.
    const Durum durumlar[] = {
        {{.acik = elle(u"1234"_s), .sakliKullan = true, .sor = neden}, true, yazilan, u"1234"_s, 0},
        {{.acik = elle(u"123"_s)}, true, yazilan, u"NO_PIN"_s, 0},
        {{.sakliKullan = true, .sor = neden}, true, yazilan, sakli, 0},
        {{.sakliKullan = true, .sor = neden}, false, yazilan, yazilan, 1},
        {{.sakliKullan = true}, false, yazilan, u"NO_PIN"_s, 0},
        {{.sor = neden}, true, yazilan, yazilan, 1},
        {{.sor = neden}, true, u"999"_s, u"NO_PIN"_s, 1},
    };
    for (const Durum& durum : durumlar) {
        durum.saklanmis ? kasa->pinKaydet(hatirlanan(sakli)) : kasa->pinSil();
        // Clears the questions and the answer in place; the service keeps pointing at this same
        // object.
        soran = {};
        soran.yanit = PinYaniti{durum.yanit, false};
        EXPECT_EQ(gelenPin(durum.secim), durum.beklenen);
        EXPECT_EQ(soran.sorular.size(), durum.soru);
    }
    // A warning on the card keeps the remembered PIN back, and the user learns why.
    kasa->pinKaydet(hatirlanan(sakli));
    kart.bayraklar = PinBayraklari::okunan(0x10000);
    soran.yanit = PinYaniti{yazilan, false};
    EXPECT_EQ(gelenPin({.sakliKullan = true, .sor = neden}), yazilan);
    // The service adds the card holder's name on a second line, so the user sees which card the
    // PIN is for.
    EXPECT_EQ(soran.sorular.last().gerekce, neden + u"\nKart: DENİZ ÖRNEK"_s);
    EXPECT_TRUE(soran.sorular.last().hata->startsWith(u"Kartta daha önce yanlış PIN girilmiş"));
}

TEST_F(SignatureService, RemembersATypedPinOnlyWhereTheUserWantsItAndOnceItHasWorked)
{
    const Secim sor{.sor = u"İmza için"_s};
    // The user wants this PIN kept, but the card refuses it, so it must not reach the store.
    soran.yanit = PinYaniti{u"0000"_s, true};
    EXPECT_EQ(hatasi(hizmet.udfImzala(belge, sor)).kod, u"CKR_PIN_INCORRECT"_s);
    soran.yanit = PinYaniti{kart.pin, false};
    bekle(hizmet.udfImzala(belge, sor));
    // Covers both attempts so far: the wrong PIN with the wish to keep it, and the right one
    // without.
    EXPECT_FALSE(kasa->pinVar());
    soran.yanit = PinYaniti{kart.pin, true};
    bekle(hizmet.udfImzala(belge, sor));
    EXPECT_EQ(kasa->pinOku()->metin(), kart.pin);
    // The holder is stored along with the PIN, which ties it to one person's card.
    EXPECT_EQ(kasa->pinOku()->sahip(), kart.hedef().sahip);
}

TEST_F(SignatureService, GivesUpOnAUserWhoDoesNotAnswer)
{
    QTimer nabiz;
    // The clock stands still until the question has been asked and then leaps two minutes at each
    // tick. So only the wait for the user can run out, not an earlier step.
    QObject::connect(&nabiz, &QTimer::timeout,
                     [this] { saat.ilerlet(soran.sorular.isEmpty() ? 0 : 120'000); });
    nabiz.start(1);
    const auto hata = hatasi(hizmet.udfImzala(belge, {.sor = u"İmza için"_s}));
    EXPECT_EQ(hata.kod, u"PIN_ZAMAN_ASIMI"_s);
    EXPECT_EQ(hata.httpDurum, 408);
    // Without an answer no PIN may reach the card.
    EXPECT_TRUE(kart.gelenPinler.isEmpty());
}

TEST_F(SignatureService, SignsWithTheRightCertificate)
{
    // A certificate for signing other certificates is not picked by itself, so 01 signs without a
    // question. Asked for by its id, it is used all the same.
    kart.ekle(u"02"_s, {.anahtarKullanimi = "critical,keyCertSign", .yetkili = true});
    EXPECT_EQ(imzalayan(), u"01"_s);
    EXPECT_EQ(imzalayan(u"02"_s), u"02"_s);
    EXPECT_EQ(imzalayan(u"03"_s), u"NO_CERT"_s);
    EXPECT_TRUE(secen.sorulan.isEmpty());

    // Now two certificates fit, so the user is asked. 02 is still not offered, and an empty answer
    // ends in SERTIFIKA_SECILMEDI.
    kart.ekle(u"03"_s, {.seriNo = 7});
    EXPECT_EQ(imzalayan(), u"SERTIFIKA_SECILMEDI"_s);
    EXPECT_EQ(secen.sorulan, (QStringList{u"01"_s, u"03"_s}));
    secen.yanit = u"02"_s; // was not among the candidates
    EXPECT_EQ(imzalayan(), u"SERTIFIKA_SECILMEDI"_s);
    secen.yanit = u"03"_s;
    EXPECT_EQ(imzalayan(), u"03"_s);
    // Both candidates carry the same name and expire together, so the serial number is added to
    // tell them apart.
    EXPECT_TRUE(secen.adlar.last().endsWith(u", seri no 07"_s)) << qPrintable(secen.adlar.last());
    // A choice that was not made, or not valid, must not count as a wrong PIN.
    EXPECT_EQ(hizmet.pinKoruma().durum().ardisikHata, 0);

    // Two certificates without an id: the one that the user picked signs.
    kart.sertifikalar.clear();
    kart.ekle({}, {.seriNo = 8});
    kart.ekle({}, {.seriNo = 9});
    EXPECT_EQ(imzalayan(), u"SERTIFIKA_SECILMEDI"_s);
    // The service has to offer distinct ids of its own here, as the certificates have none. The
    // last one offered belongs to the second certificate.
    secen.yanit = secen.sorulan.last();
    const auto secilen = bekle(hizmet.imzala({.pin = kart.pin, .dataBase64 = u"YQ=="_s}));
    // The certificate itself is compared, since imzalayan would give the same empty id for both.
    EXPECT_EQ(secilen.certBase64, base64Yaz(kart.sertifikalar.last().der));

    kart.sertifikalar.clear();
    EXPECT_EQ(imzalayan(), u"NO_CERT"_s);
}

TEST_F(SignatureService, AsksForACertificateOnlyWhoIsThereAndNotForLong)
{
    kart.ekle(u"02"_s, {.seriNo = 7});
    // A question would now hang, so the two calls below can finish only if they do not ask.
    secen.susar = true;
    kasa->pinKaydet(hatirlanan(kart.pin));
    bekle(hizmet.udfImzala(belge, {.sakliKullan = true, .sertifikaSorulur = false}));
    bekle(hizmet.uetsTekImza({.sakliKullan = true}, [](QString) -> Gorev<QByteArray> { co_return "giriş"; }));
    EXPECT_TRUE(secen.sorulan.isEmpty());

    GorevKapsami kapsam;
    // A scope that can be destroyed early, to play a caller who leaves while the question is open.
    auto giden = std::make_unique<GorevKapsami>();
    const auto imzala = [](ImzaHizmeti& h, QString& kod) -> Gorev<void> {
        try {
            co_await h.udfImzala(belge, {.sakliKullan = true});
        } catch (const KovenarHatasi& hata) {
            kod = hata.kod;
        }
    };
    QString giden_, kalan;
    giden->baslat(imzala(hizmet, giden_));
    kapsam.baslat(imzala(hizmet, kalan));
    // Of the two tasks only one may ask at a time; the other waits for its turn.
    ASSERT_TRUE(deneme::dondur([&] { return !secen.sorulan.isEmpty(); }));
    EXPECT_EQ(imzalayan(u"01"_s), u"01"_s) << "the card is free meanwhile";
    // Emptied so that the next entry can come only from the second task's question.
    secen.sorulan.clear();
    // Dropping the scope ends the first task in the middle of its question, which must make room
    // for the waiting one.
    giden.reset();
    ASSERT_TRUE(deneme::dondur([&] { return !secen.sorulan.isEmpty(); }))
        << "the question outlived its caller";
    // A minute without an answer ends the question as if nothing had been chosen.
    saat.ilerlet(60'000);
    ASSERT_TRUE(deneme::dondur([&] { return kapsam.bos(); }));
    EXPECT_EQ(kalan, u"SERTIFIKA_SECILMEDI"_s);
}

TEST_F(SignatureService, ACardThatComesWhileACertificateIsChosenGetsNoPin)
{
    kart.ekle(u"02"_s, {.seriNo = 7, .bitisGunu = 30});
    secen.yanit = u"02"_s;
    // The colleague's certificate has the very id that the user is about to choose, so the id
    // alone cannot show that the card has changed.
    secen.sorulunca = [this] {
        kart.sertifikalar.clear();
        kart.ekle(u"02"_s, deneme::meslektasinSertifikasi);
    };
    EXPECT_EQ(imzalayan(), u"PIN_KORUMA"_s);
    // The single PIN went to the first card before the question; the exchanged card received none.
    EXPECT_EQ(kart.gelenPinler.size(), 1);
    // These candidates expire on different days, so the date is enough and no serial number is
    // shown.
    EXPECT_TRUE(secen.adlar.last().contains(u", bitişi "_s) && !secen.adlar.last().contains(u"seri no"_s))
        << qPrintable(secen.adlar.last());
}

TEST_F(SignatureService, OnlyTheChosenCertificateSigns)
{
    kart.ekle(u"02"_s, {.seriNo = 7});
    secen.yanit = u"02"_s;
    // The chosen 02 is gone when the answer comes. The 03 that is left could sign, but the user
    // did not choose it, so the call must fail.
    secen.sorulunca = [this] {
        kart.sertifikalar.clear();
        kart.ekle(u"03"_s, {.seriNo = 8});
    };
    EXPECT_EQ(imzalayan(), u"SERTIFIKA_SECILMEDI"_s);
}

TEST_F(SignatureService, SignsDocumentsEitherWay)
{
    // With the card plugged in the driver signs, and without it the application does. The caller
    // gets the same kind of file and can tell the way only by imzaKaynak.
    for (const bool yerel : {true, false}) {
        kart.takili = yerel;
        const UdfImzasi imza = bekle(hizmet.udfImzala(belge, {.acik = elle(kart.pin)}));
        EXPECT_EQ(imza.imzaKaynak, yerel ? u"local-cades"_s : u"5975"_s);
        // Comparing the whole list fixes the order of the two entries and rules out a third.
        EXPECT_EQ(Udf::dosyalar(imza.udf),
                  (QList<Udf::Dosya>{{u"content.xml"_s, belge}, {u"sign.sgn"_s, imza.imza}}));
        EXPECT_TRUE(CmsDogrulama::dogrula(imza.imza, belge).valid);
    }
    kart.gelenPinler.clear();
    // Empty content and a web page, such as a log-in form delivered in place of the document, are
    // refused before the PIN is used.
    for (const char* belgeDegil : {"", "<!DOCTYPE html><form action=login>"})
        EXPECT_EQ(hatasi(hizmet.udfImzala(belgeDegil, {.acik = elle(kart.pin)})).kod, u"NO_DATA"_s);
    EXPECT_TRUE(kart.gelenPinler.isEmpty());

    // Raw signatures are still to be had from an expired certificate.
    const qint64 gun = 86'400'000;
    // ilerlet takes a distance, so the clock's present time is subtracted to land 366 days after
    // the real now. The certificate was made by the real clock.
    saat.ilerlet(QDateTime::currentMSecsSinceEpoch() + 366 * gun - saat.simdiMs());
    for (const bool yerel : {true, false}) {
        kart.takili = yerel;
        const auto hata = hatasi(hizmet.udfImzala(belge, {.acik = elle(kart.pin)}));
        EXPECT_EQ(hata.kod, u"SERTIFIKA_SURESI_DOLDU"_s);
        // The message names the day of expiry, one day before the clock's time, because the
        // certificate runs for 365 days.
        EXPECT_TRUE(hata.ileti.contains(istanbulTarihi(saat.simdiMs() - gun))) << qPrintable(hata.ileti);
    }
    EXPECT_TRUE(bekle(hizmet.onKontrol()).message.contains(u"süresi"_s));
    kart.takili = true;
    EXPECT_TRUE(bekle(hizmet.imzala({.pin = kart.pin, .dataBase64 = u"YQ=="_s})).ok);
    // imzala makes the raw signature and still works, whereas cades refuses the expired
    // certificate just as udfImzala does.
    EXPECT_EQ(bekle(hizmet.cades({.pin = kart.pin, .dataBase64 = u"YQ=="_s})).code,
              u"SERTIFIKA_SURESI_DOLDU"_s);
}

TEST_F(SignatureService, AWrongAnswerOfTheApplicationIsNoSignatureAndNoWrongPin)
{
    kart.takili = false;
    kasa->pinKaydet(hatirlanan(uygulama.pin));
    const QByteArray baskasinin =
        deneme::cmsImzala(kart.anahtar(), kart.sertifikalar[0].der, sha256("başka"));
    const auto dogru = deneme::cmsImzala(kart.anahtar(), kart.sertifikalar[0].der, sha256(belge));
    // Four answers that are no signature of this document: a proper one over other content, bytes
    // that are no CMS, a right one cut off after 200 bytes, and the bare digest sent back.
    for (const QByteArray& yanit : {baskasinin, QByteArray("imza"), dogru.first(200), sha256(belge)}) {
        const JSONDegeri govde =
            JSONDegeri::Nesne{{u"data"_s, JSONDegeri::Nesne{{u"signedData"_s, base64Yaz(yanit)}}}};
        uygulama.yanitlar[u"/api/v1/docsignature/signdigest"_s] = {200, {}, govde.veri()};
        EXPECT_EQ(hatasi(hizmet.udfImzala(belge, {.sakliKullan = true})).kod, u"CADES_FAIL"_s);
    }
    // The PIN was not at fault in any of these, so it stays in the store and may still be used
    // unattended.
    EXPECT_FALSE(hizmet.pinKoruma().durum().otomatikDurdu);
    EXPECT_TRUE(kasa->pinVar());

    // A refusal does count.
    uygulama.yanitlar.clear();
    // The application now expects another PIN and refuses the stored one. That single refusal
    // stops unattended use and erases the PIN.
    uygulama.pin = u"değişti"_s;
    EXPECT_EQ(hatasi(hizmet.udfImzala(belge, {.sakliKullan = true})).kod, u"SIGN_FAIL"_s);
    EXPECT_TRUE(hizmet.pinKoruma().durum().otomatikDurdu);
    EXPECT_FALSE(kasa->pinVar());
}

TEST_F(SignatureService, HearsOfAWrongPinWhenTheCallerHasGone)
{
    kart.takili = false;
    YavasTasiyici yavas;
    AdaletEImzaIstemcisi yavasAdalet(yavas, uygulama.adres());
    ImzaHizmeti yavasHizmet({.kart = kart,
                             .adalet = yavasAdalet,
                             .kasa = kasa,
                             .korumaDosyasi = klasor.filePath(u"yavas.json"_s),
                             .saat = saat});
    kasa->pinKaydet(hatirlanan(u"0000"_s));
    auto cagiran = std::make_unique<GorevKapsami>();
    // The lambda is a temporary and dies at the end of this statement, while the coroutine lives
    // on. The service is therefore passed as a parameter, which the coroutine keeps; a captured
    // reference would be gone.
    cagiran->baslat([](ImzaHizmeti& h) -> Gorev<void> {
        co_await h.udfImzala(belge, {.sakliKullan = true});
    }(yavasHizmet));
    ASSERT_TRUE(deneme::dondur([&] { return yavas.gonderildi; }));
    // The caller leaves after the PIN has been sent, so its outcome is still open.
    cagiran.reset();
    // An answer without a signature counts as a refusal. The service must still hear it, or it
    // would offer the same wrong PIN again next time.
    yavas.yanit.coz(HttpYanit{200, "{}"});
    EXPECT_TRUE(deneme::dondur([&] { return yavasHizmet.pinKoruma().durum().otomatikDurdu; }));
    EXPECT_TRUE(deneme::dondur([&] { return !kasa->pinVar(); }));
}

TEST_F(SignatureService, SignsTheLogInSentenceThroughTheApplication)
{
    const auto imza = bekle(hizmet.uyapGirisImzasi({.acik = elle(uygulama.pin)}));
    EXPECT_TRUE(
        CmsDogrulama::dogrula(base64Coz(imza.signedData).value(), QByteArrayView(uyapGirisMetni)).valid);
    // Empty text is refused before the user is asked, so nobody types a PIN for nothing.
    EXPECT_EQ(hatasi(hizmet.adaletMetinImzala({}, {.sor = u"İmza için"_s})).kod, u"NO_DATA"_s);
    EXPECT_TRUE(soran.sorular.isEmpty());
}

TEST_F(SignatureService, AsksForNoPinWhereTheApplicationMustSignAndIsClosed)
{
    // Nothing is expected to listen at this address, so each request to the application fails at
    // once.
    AdaletEImzaIstemcisi kapali(tasiyici, u"http://127.0.0.1:1/api/v1"_s);
    ImzaHizmeti yeni({.kart = kart,
                      .adalet = kapali,
                      .kasa = kasa,
                      .korumaDosyasi = klasor.filePath(u"kapali.json"_s),
                      .saat = saat,
                      .pinPortu = &soran});
    soran.yanit = PinYaniti{kart.pin, false};
    // A stored PIN is allowed and a question too, yet the closed application is noticed before
    // either is needed.
    EXPECT_EQ(hatasi(yeni.uyapGirisImzasi({.sakliKullan = true, .sor = u"UYAP için"_s})).kod,
              HataKodlari::adaletEimzaKapali);
    EXPECT_TRUE(soran.sorular.isEmpty());
    // A document does not need the application: the card signs it alone, and the holder can be
    // read from it as well.
    bekle(yeni.udfImzala(belge, {.sor = u"İmza için"_s}));
    EXPECT_EQ(bekle(yeni.kartSahibi()), kart.hedef().sahip);
}

// With the card, and through the application when the card's driver is for another kind of computer.
TEST_F(SignatureService, SignsNotificationLogIns)
{
    QFile yabanci(klasor.filePath(u"libkart.so"_s));
    ASSERT_TRUE(yabanci.open(QIODevice::WriteOnly));
    yabanci.write(QByteArray::fromHex("cefaedfe07000000"));
    // Closing writes out the buffered bytes, so the file has its content when the service looks at
    // it.
    yabanci.close();
    for (const QString& yol : {kart.surucu.path, yabanci.fileName()}) {
        kart.surucu.path = yol;
        kart.takili = yol != yabanci.fileName();
        kart.gelenPinler.clear();
        // The service passes the holder's identity number to the callback and signs the bytes that
        // come back, so the text can contain the number.
        const auto giris =
            bekle(hizmet.uetsTekImza({.acik = elle(kart.pin)}, [](QString tc) -> Gorev<QByteArray> {
                co_return "giriş " + tc.toUtf8();
            }));
        EXPECT_EQ(giris.tc, u"10000000146"_s);
        EXPECT_EQ(tcKimlikCikar(giris.sertifikaDer), giris.tc);
        EXPECT_TRUE(CmsDogrulama::dogrula(giris.cms, "giriş 10000000146").valid);
        // The signed text must be inside the signature, not only match it.
        EXPECT_TRUE(giris.cms.contains("giriş 10000000146"));
        // In the round with the foreign driver the card gets no PIN, because the application
        // signs.
        EXPECT_EQ(kart.gelenPinler.isEmpty(), yol == yabanci.fileName());
    }
    EXPECT_EQ(bekle(hizmet.kartHazirMi()).value_or(false), false);

    kart.surucu.path = u"/yok/libkart.so"_s;
    kart.takili = true;
    kart.sertifikalar.clear();
    // The only certificate left has no usable identity number. The null callback shows that the
    // service gives up with NO_CERT before it would ask for the text.
    kart.ekle(u"01"_s, {.tcKimlikNo = u"yok"_s});
    uygulama.tak({});
    EXPECT_EQ(hatasi(hizmet.uetsTekImza({.acik = elle(kart.pin)}, nullptr)).kod, u"NO_CERT"_s);
}

TEST_F(SignatureService, OfTwoPersonsCardsNamesTheOneThatSignsUnattended)
{
    const auto& digeri = deneme::meslektasinSertifikasi;
    uygulama.kartTak(kart.anahtar(), deneme::sertifikaYap(kart.anahtar(), digeri), digeri);
    // With two holders in sight and no stored PIN there is no telling who is meant, so no name is
    // given.
    EXPECT_EQ(bekle(hizmet.kartSahibi()), std::nullopt);
    kasa->pinKaydet(hatirlanan(kart.pin, digeri.tcKimlikNo));
    // The stored PIN belongs to the colleague, so the colleague's card is the one that would sign.
    EXPECT_EQ(bekle(hizmet.kartSahibi()), digeri.tcKimlikNo);
}

TEST_F(SignatureService, ATypedPinIsKeptFromTheCardThatCameWhileTheApplicationWasSlow)
{
    struct Degisen : deneme::KurguKart
    {
        Gorev<QList<TakiliKart>> takililar() override
        {
            if (okunurken)
                throw baskaKartinPini(elle({}));
            // The first call shows the colleague's card and puts the fixture's own in its place,
            // so from the second call on another person's card is plugged in.
            co_return QList{TakiliKart{std::exchange(ilk, hedef())}};
        }
        bool okunurken = false;
        KartHedefi ilk{KartYolu::surucu, u"7"_s, deneme::meslektasinSertifikasi.tcKimlikNo};
    } degisen;
    degisen.ekle(u"01"_s);
    ImzaHizmeti yeni({.kart = degisen,
                      .adalet = adalet,
                      .kasa = kasa,
                      .korumaDosyasi = klasor.filePath(u"baska-koruma.json"_s),
                      .saat = saat});
    const auto hata = hatasi(yeni.uyapGirisImzasi({.acik = elle(u"654321"_s)}));
    // The typed PIN could belong to either card, so the service stops instead of guessing.
    EXPECT_EQ(hata.kod, u"COK_KART"_s) << qPrintable(hata.ileti);
    degisen.okunurken = true;
    // This time the error arises while the cards are being read, and it must come through instead
    // of being taken for an empty reader.
    EXPECT_EQ(hatasi(yeni.uyapGirisImzasi({.acik = elle(u"654321"_s)})).kod, u"PIN_KORUMA"_s);
    // Neither attempt may have sent a signing request, since that request would carry the PIN.
    for (const auto& istek : uygulama.istekler)
        EXPECT_FALSE(istek.yol().endsWith(u"/sign"_s));
}

// The clock stands still: whatever waited for the application would hang here.
TEST_F(SignatureService, ASilentApplicationDelaysNothingThatTheDriverCanDo)
{
    // With -1 the fake takes requests and does not answer them.
    uygulama.beklemeMs = -1;
    EXPECT_TRUE(bekle(hizmet.cades({.pin = kart.pin, .dataBase64 = u"YQ=="_s})).ok);
    // The PIN saved here is the one that the unattended signature at the end uses.
    EXPECT_TRUE(bekle(hizmet.pinKaydet(kart.pin)).ok);
    EXPECT_TRUE(bekle(hizmet.sertifikalar({})).ok);
    bekle(hizmet.udfImzala(belge, {.sakliKullan = true}));
}

TEST_F(SignatureService, AnApplicationThatWasSilentSignsAsSoonAsItAnswers)
{
    kart.takili = false;
    uygulama.beklemeMs = -1;
    QTimer nabiz;
    // Each tick moves the clock by a second, so the service's waiting for the silent application
    // runs out quickly.
    QObject::connect(&nabiz, &QTimer::timeout, [this] { saat.ilerlet(1'000); });
    nabiz.start(1);
    EXPECT_EQ(hatasi(hizmet.udfImzala(belge, {.acik = elle(kart.pin)})).kod, u"NO_TOKEN"_s);
    // Stopped before the second attempt, so no time limit can pass while the application answers.
    nabiz.stop();
    uygulama.beklemeMs = 0;
    // The earlier silence must not be remembered: the next request goes to the application again
    // and succeeds.
    EXPECT_EQ(bekle(hizmet.udfImzala(belge, {.acik = elle(kart.pin)})).imzaKaynak, u"5975"_s);
}

TEST_F(SignatureService, SaysWhyThereIsNoCard)
{
    struct Okunmaz : deneme::KurguKart
    {
        Gorev<QList<TakiliKart>> takililar() override
        {
            throw KovenarHatasi(neden, Pkcs11Hatalari::kartYokMesaji, 500);
            // Not reached, but it makes the function a coroutine. Without it the error would be
            // thrown at the call and not when the task is awaited.
            co_return {};
        }
        QString neden;
    } okunmaz;
    std::optional<AkilliKartOkuyucu::Durum> okuyucu;
    AdaletEImzaIstemcisi kapali(tasiyici, u"http://127.0.0.1:1/api/v1"_s);
    ImzaHizmeti yeni(
        {.kart = okunmaz,
         .adalet = kapali,
         .kasa = kasa,
         .korumaDosyasi = klasor.filePath(u"okunmaz.json"_s),
         .saat = saat,
         .okuyucu = [&]() -> Gorev<std::optional<AkilliKartOkuyucu::Durum>> { co_return okuyucu; }});
    using Okuyucu = AkilliKartOkuyucu::Durum;
    // The driver's code alone does not tell the user what to do, so the reader's state is added:
    // no state at all, no reader, a reader without a card, or a card that is seen but has no
    // driver. In the last row NO_TOKEN agrees with the empty reader, and the usual message stays.
    const std::tuple<QString, std::optional<Okuyucu>, QString> durumlar[] = {
        {u"NO_TOKEN"_s, std::nullopt, u"Akıllı kart hizmeti çalışmıyor."_s},
        {u"NO_DRIVER"_s, Okuyucu{}, u"Kart okuyucu bağlı değil."_s},
        {u"NO_DRIVER"_s, Okuyucu{u"O"_s, false}, u"Kart takılı değil."_s},
        {u"NO_DRIVER"_s, Okuyucu{u"O"_s, true}, u"Kart görünüyor, sürücüsü eksik."_s},
        {u"CKR_DEVICE_ERROR"_s, Okuyucu{u"O"_s, true},
         u"Kart yanıt vermiyor; başka bir program kullanıyor olabilir."_s},
        {u"NO_TOKEN"_s, Okuyucu{u"O"_s, false}, Pkcs11Hatalari::kartYokMesaji},
    };
    for (const auto& [neden, durum, metin] : durumlar) {
        okunmaz.neden = neden;
        okuyucu = durum;
        EXPECT_EQ(hatasi(yeni.udfImzala(belge, {.acik = elle(kart.pin)})).ileti, metin);
    }
}

TEST_F(SignatureService, InTheWindowTheUserChoosesBetweenSeveralCards)
{
    struct IkiKart : deneme::KurguKart
    {
        Gorev<QList<TakiliKart>> takililar() override
        {
            // The other person's card comes first, so index 1 below means the fixture's card.
            co_return QList{TakiliKart{oteki}, TakiliKart{hedef()}};
        }
        KartHedefi oteki{KartYolu::surucu, u"7"_s, u"30000000014"_s, u"ECE MİSAL"_s};
    } iki;
    iki.ekle(u"01"_s);
    ImzaHizmeti yeni({.kart = iki,
                      .adalet = adalet,
                      .kasa = kasa,
                      .korumaDosyasi = klasor.filePath(u"iki.json"_s),
                      .saat = saat,
                      .pinPortu = &soran,
                      .secimPortu = &secen});
    soran.yanit = PinYaniti{kart.pin, true};
    // Without a choice the call ends before the PIN prompt; the count of questions further down
    // confirms it.
    EXPECT_EQ(hatasi(yeni.udfImzala(belge, {.sor = u"İmza için"_s})).kod, u"KART_SECILMEDI"_s);
    EXPECT_EQ(secen.sorulan, (QStringList{u"ECE MİSAL"_s, u"DENİZ ÖRNEK"_s}));
    secen.secilenKart = 1;
    bekle(yeni.udfImzala(belge, {.sor = u"İmza için"_s}));
    EXPECT_EQ(soran.sorular.last().gerekce, u"İmza için\nKart: DENİZ ÖRNEK"_s);
    // The PIN is kept with the serial number of the chosen card, which later picks the card
    // without a question.
    EXPECT_EQ(kasa->pinOku()->hedef()->seriNo, u"42"_s);
    // From now on nobody need be asked, nor choose.
    secen.secilenKart.reset();
    bekle(yeni.udfImzala(belge, {.sakliKullan = true, .sor = u"İmza için"_s}));
    // One question in three calls: the first had no card, the second asked, and the third used the
    // stored PIN.
    EXPECT_EQ(soran.sorular.size(), 1);

    // Between her own two as well.
    iki.oteki = {KartYolu::surucu, u"7"_s, iki.hedef().sahip, iki.hedef().ad};
    secen.secilenKart = 0;
    EXPECT_EQ(bekle(yeni.kartSec()).seriNo, u"7"_s);
    EXPECT_EQ(secen.sorulan, (QStringList{u"DENİZ ÖRNEK (kart no 7)"_s, u"DENİZ ÖRNEK (kart no 42)"_s}));
    // Where the application signs, only one that it knows.
    iki.oteki.bitis = saat.simdiMs() + 1'000 * 86'400'000LL;
    bekle(yeni.uyapGirisImzasi({.sor = u"UYAP için"_s}));
    // The prompt names card 42 although secilenKart is still 0, which meant card 7 in the last
    // question. A card that the application does not list cannot be used on this way.
    EXPECT_EQ(soran.sorular.last().gerekce, u"UYAP için\nKart: DENİZ ÖRNEK (kart no 42)"_s);
}

TEST_F(SignatureService, ALargeRequestIsNotOvertaken)
{
    kart.ekle(u"02"_s);
    kart.ekle(u"03"_s);
    // The request is taken by value and moved on, so the coroutine owns it for as long as it runs.
    const auto imzalat = [this](CadesIstegi istek) -> Gorev<void> {
        EXPECT_TRUE((co_await hizmet.cades(std::move(istek))).ok);
    };
    GorevKapsami kapsam;
    // Four million characters decode to three million bytes that must be hashed first. The next
    // request brings a finished digest and could easily reach the card sooner.
    kapsam.baslat(imzalat({.pin = kart.pin, .dataBase64 = QString(4'000'000, u'A'), .certId = u"01"_s}));
    kapsam.baslat(
        imzalat({.pin = kart.pin, .digestBase64 = base64Yaz(QByteArray(32, 'x')), .certId = u"02"_s}));
    kapsam.baslat(imzalat({.pin = kart.pin, .dataBase64 = u"YQ=="_s, .certId = u"03"_s}));
    // The wait is given its own limit because of the large request.
    ASSERT_TRUE(deneme::dondur([&] { return kapsam.bos(); }, 30'000));
    // The card's order: answers that are ready at the same time may be heard in another.
    EXPECT_EQ(kart.imzalayanlar.join(u' '), u"01 02 03"_s);
}
