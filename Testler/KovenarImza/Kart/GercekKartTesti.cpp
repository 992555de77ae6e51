/*
 * Signs with a software token through all the layers used for a real card. A PIN goes to
 * PinKoruma, which hands it on to Pkcs11Kart. Inside the session that this opens, the certificate
 * is chosen and CadesBes signs with the token's key. The tests then look at the result from
 * outside: whether OpenSSL accepts the signature, what a wrong PIN leaves behind in guard and
 * card, and whether our own cryptography still works afterwards.
 */
#include "Deneme/Dongu.h"
#include "Deneme/Kart/SahteKart.h"
#include "KovenarImza/Cades/CadesBes.h"
#include "KovenarImza/Cades/CmsDogrulama.h"
#include "KovenarImza/Kart/PinKoruma.h"
#include "KovenarImza/Kart/Pkcs11Kart.h"
#include "KovenarImza/Kart/SertifikaSecimi.h"
#include "KovenarTemel/Kripto/AesGcm.h"
#include "KovenarTemel/Kripto/Rastgele.h"
#include "Testler/Ciftler/CmsYardimcisi.h"
#include "Testler/Ciftler/Pinler.h"

#include <gtest/gtest.h>

#include <QFileInfo>

using namespace kovenar;
using namespace kovenar::imza;
using deneme::bekle;
using deneme::elle;
using deneme::hatirlanan;

namespace {

// The whole way to the card: guard, port, driver, SoftHSM.
class SoftCard : public ::testing::Test
{
public:
    Gorev<QByteArray> cadesImzala(std::optional<QString> pin)
    {
        return koruma.kilitli(pin ? std::optional(elle(*pin)) : std::nullopt, [this](KartPini p) {
            // girdi is copied into the lambda and again into the coroutine's frame, so a suspended
            // signature doesn't depend on the fixture's later settings. The session goes by
            // reference and has to outlive the signing.
            return port.oturumAc(std::move(p), true,
                                 [g = girdi](KartOturumu& oturum) { return oturumdaImzala(oturum, g); });
        });
    }
    static Gorev<TakiliKart> ilkKart(Pkcs11Kart& kart) { co_return (co_await kart.takililar()).first(); }
    static Gorev<QByteArray> oturumdaImzala(KartOturumu& oturum, CadesBes::Girdi g)
    {
        const auto sertifika =
            SertifikaSecimi::sec(SertifikaSecimi::imzaSertifikalari(co_await oturum.sertifikalar()));
        // The certificate is known only once the session is open, so it is filled in here, in the
        // coroutine's own copy.
        g.sertifikaDer = sertifika->der;
        co_return co_await CadesBes::imzala(
            g, [&oturum, sertifika](QByteArray veri) { return oturum.ozetleyipImzala(veri, *sertifika); });
    }
    QString hataKodu(std::optional<QString> pin)
    {
        try {
            bekle(cadesImzala(std::move(pin)));
            return {};
        } catch (const KovenarHatasi& hata) {
            return hata.kod;
        }
    }

    deneme::SahteKart kart;
    QTemporaryDir klasor;
    SistemSaati saat;
    std::shared_ptr<BellekPinKasasi> kasa = std::make_shared<BellekPinKasasi>();
    Pkcs11Kart port{SurucuKesfi::sistem(), saat};
    // Declared after klasor, kasa, saat and port because it uses them: members are built in this
    // order and destroyed in reverse.
    PinKoruma koruma{klasor.filePath(u"pin-koruma.json"_s), kasa, [this] { return port.pinBayraklari(); },
                     [this](const HedefIstegi&) { return ilkKart(port); }, saat};
    CadesBes::Girdi girdi{{}, QByteArray("Dava dilekçesi"), {}, saat.simdiMs()};
};

} // namespace

TEST_F(SoftCard, SignsWhatOtherSoftwareAccepts)
{
    for (const auto profil : {CadesBes::Profil::genel, CadesBes::Profil::uets}) {
        for (const bool ayrik : {true, false}) {
            girdi.profil = profil;
            girdi.ayrik = ayrik;
            const QByteArray cms = bekle(cadesImzala(kart.pin()));
            // A detached signature doesn't carry the text, so OpenSSL must be given it. Otherwise
            // it gets nothing and has to find the text inside the CMS.
            const auto icerik = ayrik ? girdi.icerik : std::nullopt;
            EXPECT_EQ(deneme::opensslDogrula(cms, kart.sertifika(), icerik), girdi.icerik);
            EXPECT_TRUE(CmsDogrulama::dogrula(cms, *girdi.icerik).valid);
        }
    }
    EXPECT_EQ(tcKimlikCikar(kart.sertifika()), u"10000000146"_s);
    bekle(port.pinBayraklari()); // has finalised the driver, which the next line starts
    EXPECT_EQ(deneme::SahteKart({}, QFileInfo(kart.ortam()[u"SOFTHSM2_CONF"_s]).path()).sertifika(),
              kart.sertifika());
}

TEST_F(SoftCard, AWrongPinReachesTheCardOnce)
{
    EXPECT_EQ(hataKodu(u"000000"_s), u"CKR_PIN_INCORRECT"_s);
    EXPECT_EQ(bekle(port.pinBayraklari()).countLow, true);
    // The same wrong PIN now stops at the guard, which the code shows: PIN_KORUMA instead of the
    // card's CKR_PIN_INCORRECT.
    EXPECT_EQ(hataKodu(u"000000"_s), u"PIN_KORUMA"_s);
    kasa->pinKaydet(hatirlanan(u"111111"_s));
    // Nor does a different, remembered PIN get through, and the count of errors stays at 1.
    EXPECT_EQ(hataKodu(std::nullopt), u"PIN_KORUMA"_s);
    EXPECT_EQ(koruma.durum().ardisikHata, 1);

    // The right PIN, given explicitly, still passes. It lifts the guard's stop and clears the
    // card's low-count flag.
    EXPECT_EQ(hataKodu(kart.pin()), QString());
    EXPECT_FALSE(koruma.durum().otomatikDurdu);
    EXPECT_EQ(bekle(port.pinBayraklari()).countLow, false);
}

// The driver shares our process and its OpenSSL, and is finalised after every operation.
TEST_F(SoftCard, LeavesOurOwnCryptographyAlone)
{
    const QByteArray anahtar = rastgeleBaytlar(32);
    const QByteArray muhurlu = aesGcmMuhurle(anahtar, "gizli");
    const auto rsa = deneme::anahtarUret();
    // Line for line the same input must give the same bytes in each round below, so this signature
    // serves as the reference.
    const QByteArray ilkImza = deneme::hamImza(rsa, "x");
    for (int i = 0; i < 5; ++i) {
        EXPECT_TRUE(bekle(port.pinBayraklari()).okundu);
        EXPECT_EQ(aesGcmAc(anahtar, muhurlu), "gizli");
        EXPECT_EQ(sha256("x").toHex(), "2d711642b726b04401627ca9fbac32f5c8530fb1903cc4db02258717921a4881");
        const QByteArray cms = bekle(cadesImzala(kart.pin()));
        EXPECT_TRUE(CmsDogrulama::dogrula(cms, *girdi.icerik).valid);
        EXPECT_EQ(deneme::hamImza(rsa, "x"), ilkImza);
        EXPECT_NE(rastgeleBaytlar(32), anahtar);
    }
}
