/*
 * Builds CAdES signatures with CadesBes and has OpenSSL judge them, then lets CmsDogrulama read
 * signatures made by OpenSSL, so that neither side is tested against itself alone. The usual path
 * is that girdi() describes what to sign, imzalanacakVeri() gives the signed attributes, the test
 * key signs their digest, and paketle() wraps the result in CMS. Other tests compare exact DER
 * bytes, add content to a detached signature and check the nonce of a time stamp request. One key
 * and certificate are shared through imzaci().
 */
#include "Deneme/Dongu.h"
#include "KovenarImza/Cades/CadesBes.h"
#include "KovenarImza/Cades/CmsDogrulama.h"
#include "KovenarImza/Cades/ZamanDamgasiIstegi.h"
#include "KovenarTemel/Kripto/DerDugumu.h"
#include "Testler/Ciftler/CmsYardimcisi.h"

#include <gtest/gtest.h>

using namespace kovenar;
using namespace kovenar::imza;
using deneme::opensslDogrula;

namespace {

struct Imzaci
{
    // Must stand before sertifika, whose initializer uses it: members are initialized in the order
    // of declaration.
    deneme::Anahtar anahtar = deneme::anahtarUret();
    QByteArray sertifika = deneme::sertifikaYap(anahtar);

    // The attributes are signed here and packed by paketle() from the same girdi, so both steps
    // must yield identical bytes or the signature does not verify.
    QByteArray imzala(const CadesBes::Girdi& girdi) const
    {
        return CadesBes::paketle(
            girdi, deneme::hamImza(anahtar, digestInfo(girdi.ozet, CadesBes::imzalanacakVeri(girdi))));
    }
};

// Created at first use and kept for the whole process, so signatures made in different places can
// be compared byte for byte.
const Imzaci& imzaci()
{
    static const Imzaci tek;
    return tek;
}

CadesBes::Girdi girdi(const QByteArray& icerik, bool ayrik, CadesBes::Profil profil = CadesBes::Profil::genel)
{
    CadesBes::Girdi g;
    g.sertifikaDer = imzaci().sertifika;
    g.icerik = icerik;
    // The 999 ms must be cut off, not rounded up: the tests expect 240305090703Z.
    g.imzaZamani = 1'709'629'623'999; // 5 March 2024, 09:07:03 UTC
    g.ayrik = ayrik;
    g.profil = profil;
    return g;
}

// Goes from ContentInfo through its [0] wrapper to SignedData; cms must have both levels.
DerDugumu imzaliVeri(const QByteArray& cms)
{
    return *DerDugumu::oku(cms).cocuk(1)->cocuk(0);
}

// A signature by other software: indefinite lengths, the signer named by its key, a second certificate.
QByteArray baskaYazilimla(const QByteArray& icerik, const QByteArray& ekSertifika, unsigned bayraklar)
{
    using namespace deneme;
    const Sertifika ek = x509(ekSertifika);
    STACK_OF(X509)* ekler = sk_X509_new_null();
    // The push takes no reference: ek keeps owning the certificate, and sk_X509_free later
    // releases the stack alone.
    sk_X509_push(ekler, ek.get());
    const Bio girdi = bio(icerik);
    // With CMS_STREAM the content is not read yet. i2d_CMS_bio_stream reads it from girdi and
    // completes the signature while writing, so both calls need the same flags.
    const Cms cms(CMS_sign(x509(imzaci().sertifika).get(), imzaci().anahtar.get(), ekler, girdi.get(),
                           CMS_BINARY | CMS_STREAM | bayraklar),
                  CMS_ContentInfo_free);
    sk_X509_free(ekler);
    const Bio cikti(BIO_new(BIO_s_mem()), BIO_free);
    i2d_CMS_bio_stream(cikti.get(), cms.get(), girdi.get(), CMS_BINARY | CMS_STREAM | bayraklar);
    char* veri = nullptr;
    const long boy = BIO_get_mem_data(cikti.get(), &veri);
    // Copies the bytes, since veri points into memory that cikti frees on return.
    return QByteArray(veri, boy);
}

} // namespace

TEST(Cades, SignaturesAreAcceptedByOtherSoftware)
{
    // 24 bytes 500 times over give 12,000, so the DER lengths need more than one byte.
    const QByteArray icerik = QByteArray("Gereği düşünüldü.\n").repeated(500);
    for (const auto profil : {CadesBes::Profil::genel, CadesBes::Profil::uets}) {
        for (const bool ayrik : {true, false}) {
            const QByteArray cms = imzaci().imzala(girdi(icerik, ayrik, profil));
            const auto verilen = ayrik ? std::optional(icerik) : std::nullopt;
            EXPECT_EQ(opensslDogrula(cms, imzaci().sertifika, verilen), icerik);
            EXPECT_EQ(CmsDogrulama::dogrula(cms, icerik), (CmsDogrulama::Sonuc{true, true, 1}));
            EXPECT_EQ(CmsDogrulama::imzaciSertifikasi(cms), imzaci().sertifika);

            QByteArray bozukIcerik = icerik;
            bozukIcerik[100] = '!';
            QByteArray bozukCms = cms;
            const auto yer =
                ayrik ? cms.indexOf("240305090703Z") : cms.indexOf("karar") + cms.indexOf("Gere");
            // In the detached case this alters the signing time, 240305 to 240301. The content is
            // untouched, but the signature no longer fits the attributes.
            bozukCms[yer + 5] = '1';
            EXPECT_FALSE(opensslDogrula(ayrik ? cms : bozukCms, imzaci().sertifika,
                                        ayrik ? std::optional(bozukIcerik) : std::nullopt));
            EXPECT_FALSE(opensslDogrula(bozukCms, imzaci().sertifika, verilen));
            EXPECT_EQ(CmsDogrulama::dogrula(cms, bozukIcerik), (CmsDogrulama::Sonuc{false, false, 1}));
        }
    }
}

TEST(Cades, EveryDigestAndAPolicy)
{
    for (const char* ad : {"sha256", "sha1", "sha384", "sha512"}) {
        const auto ozet = ozetAlgoritmasi(QString::fromLatin1(ad));
        ASSERT_TRUE(ozet) << ad;
        auto g = girdi("içerik", true);
        g.ozet = *ozet;
        // The policy names SHA-256 for its own digest, whichever algorithm the loop chose for the
        // signature.
        g.politika = {u"2.16.792.1.61.0.1.5070.3.1.1"_s, u"2.16.840.1.101.3.4.2.1"_s, QByteArray(32, 'p')};
        EXPECT_TRUE(opensslDogrula(imzaci().imzala(g), imzaci().sertifika, *g.icerik)) << ad;
    }
    EXPECT_FALSE(ozetAlgoritmasi(u"SHA256"));
}

TEST(Cades, SignedAttributesStandInDerOrder)
{
    const auto g = girdi("x", true);
    const QByteArray veri = CadesBes::imzalanacakVeri(g);
    const DerDugumu kume = DerDugumu::oku(veri);
    // DER sorts a SET OF by encoded bytes. The attributes all begin with 30, so the length byte
    // decides: 18 for the content type, 1c for the time, 2f for the digest, and the longer
    // certificate attribute last.
    EXPECT_EQ(kume.cocuk(0)->kodlama(),
              QByteArray::fromHex("301806092a864886f70d010903310b06092a864886f70d010701"));
    EXPECT_EQ(kume.cocuk(1)->cocuk(1)->cocuk(0)->icerik(), "240305090703Z");
    EXPECT_EQ(kume.cocuk(2)->cocuk(1)->cocuk(0)->icerik(), sha256("x"));
    EXPECT_EQ(kume.cocuk(3)->cocuk(0)->oid(), u"1.2.840.113549.1.9.16.2.47"_s);

    const auto parcalar = CmsDogrulama::parcala(CadesBes::paketle(g, "imza"));
    QByteArray oznitelikler = parcalar.imzacilar[0].imzaliOzniteliklerHam;
    // Inside the signer's record the attributes carry the tag [0], but the signature covers them
    // under the SET tag 31. The rest must be identical.
    oznitelikler[0] = char(0x31);
    EXPECT_EQ(oznitelikler, veri);
    EXPECT_EQ(parcalar.imzacilar[0].imza, "imza");
}

TEST(Cades, CarriesWhatItIsGiven)
{
    auto g = girdi(QByteArray(10, 'i'), false, CadesBes::Profil::uets);
    // Holds g by reference, so each call packs it with the changes made since. The content wrapper
    // is absent when nothing is embedded, which gives an empty array.
    const auto kapsanan = [&] {
        const QByteArray cms = CadesBes::paketle(g, "i");
        const auto icerik = imzaliVeri(cms).cocuk(2)->cocuk(1);
        return icerik ? icerik->kodlama().toByteArray() : QByteArray();
    };
    // uets puts a constructed OCTET STRING (24) around the primitive one (04), genel writes the
    // primitive alone. Ten bytes plus 04 0a make 12, hence 24 0c; that makes 14, hence a0 0e.
    EXPECT_EQ(kapsanan(), QByteArray::fromHex("a00e240c040a") + QByteArray(10, 'i'));
    g.profil = CadesBes::Profil::genel;
    EXPECT_EQ(kapsanan(), QByteArray::fromHex("a00c040a") + QByteArray(10, 'i'));

    // A digest made by the caller counts, also when it is not that of the content.
    g.mesajOzeti = "ozet";
    // A NULL and an INTEGER, not certificates: extras are carried as given, in order, after the
    // signer's own.
    g.ekSertifikalar = {QByteArray::fromHex("0500"), QByteArray::fromHex("020101")};
    const auto parcalar = CmsDogrulama::parcala(CadesBes::paketle(g, "i"));
    EXPECT_EQ(parcalar.imzacilar[0].mesajOzeti, "ozet");
    EXPECT_EQ(parcalar.sertifikalar,
              (QList<QByteArray>{g.sertifikaDer, g.ekSertifikalar[0], g.ekSertifikalar[1]}));
    // The given digest is enough for packing without content. Once it is gone too, the message
    // digest has no source and building the attributes fails.
    g.icerik.reset();
    EXPECT_EQ(kapsanan(), QByteArray());
    g.mesajOzeti.reset();
    EXPECT_THROW(CadesBes::imzalanacakVeri(g), CadesHatasi);
}

TEST(Cades, TheCardSignsBetweenThePhases)
{
    const auto g = girdi("iki aşama", true);
    // The callback receives the attribute bytes and hashes them itself. The results are equal only
    // if the same key and bytes give the same signature and girdi() leaves the digest at SHA-256.
    const QByteArray cms = deneme::bekle(CadesBes::imzala(g, [](QByteArray veri) -> Gorev<QByteArray> {
        co_return deneme::hamImza(imzaci().anahtar, digestInfo(OzetAlgoritmasi::sha256, veri));
    }));
    EXPECT_EQ(cms, imzaci().imzala(g));
}

TEST(Cms, ReadsSignaturesOfOtherSoftware)
{
    deneme::SertifikaBilgileri kisa;
    kisa.nitelikli = false;
    kisa.seriNo = 7;
    const QByteArray ek = deneme::sertifikaYap(deneme::anahtarUret(), kisa);
    // 0 names the signer by issuer and serial number, CMS_USE_KEYID by key identifier.
    for (const unsigned bayrak : {0, CMS_USE_KEYID}) {
        const QByteArray cms = baskaYazilimla("içerik", ek, bayrak);
        // The signer's certificate comes second, so taking the first one for the signer's would
        // fail below.
        ASSERT_EQ(CmsDogrulama::parcala(cms).sertifikalar, (QList<QByteArray>{ek, imzaci().sertifika}));
        EXPECT_EQ(CmsDogrulama::dogrula(cms, "içerik"), (CmsDogrulama::Sonuc{true, true, 1})) << bayrak;
        EXPECT_EQ(CmsDogrulama::imzaciSertifikasi(cms), imzaci().sertifika);
    }
    // Base64 is not decoded. Unreadable input gives a default result or no certificate, whereas
    // parcala() throws, here for a SEQUENCE holding a single INTEGER.
    EXPECT_EQ(CmsDogrulama::dogrula(imzaci().imzala(girdi("x", true)).toBase64()), CmsDogrulama::Sonuc());
    EXPECT_FALSE(CmsDogrulama::imzaciSertifikasi("değil"));
    EXPECT_THROW(CmsDogrulama::parcala(QByteArray::fromHex("3003020101")), CadesHatasi);
}

TEST(Cms, VerifiesByTheAlgorithmsThatTheSignatureNames)
{
    using namespace deneme;
    const QByteArray icerik = "içerik";
    const Anahtar egri(EVP_EC_gen("P-256"), EVP_PKEY_free);
    for (const auto& [anahtar, ozet] : {std::pair(imzaci().anahtar, EVP_sha384()), {egri, EVP_sha256()}}) {
        const QByteArray sertifika = sertifikaYap(anahtar);
        const Bio girdi = bio(icerik);
        constexpr unsigned bayraklar = CMS_BINARY | CMS_DETACHED;
        // Starts without a signer, because CMS_sign would choose the digest itself.
        // CMS_add1_signer sets it, and CMS_final then hashes the content and signs.
        const Cms cms(CMS_sign(nullptr, nullptr, nullptr, nullptr, bayraklar | CMS_PARTIAL),
                      CMS_ContentInfo_free);
        CMS_add1_signer(cms.get(), x509(sertifika).get(), anahtar.get(), ozet, bayraklar);
        ASSERT_EQ(CMS_final(cms.get(), girdi.get(), nullptr, bayraklar), 1);
        // The first call returns the length, the second writes. It moves hedef past the end, hence
        // a pointer of its own.
        QByteArray der(i2d_CMS_ContentInfo(cms.get(), nullptr), Qt::Uninitialized);
        auto* hedef = reinterpret_cast<unsigned char*>(der.data());
        i2d_CMS_ContentInfo(cms.get(), &hedef);
        EXPECT_EQ(CmsDogrulama::dogrula(der, icerik), (CmsDogrulama::Sonuc{true, true, 1}));
        EXPECT_EQ(CmsDogrulama::dogrula(der, "başka"), (CmsDogrulama::Sonuc{false, false, 1}));
        // The signature value is the last field of the message, so this flips one of its bits and
        // leaves the structure readable.
        der.back() = char(der.back() ^ 1);
        EXPECT_FALSE(CmsDogrulama::dogrula(der, icerik).valid);
    }
}

TEST(Cms, EmbedsTheContentOfADetachedSignature)
{
    // The sizes need one, two and four length bytes in DER: 100 is below 128, 200 is 81 c8, and
    // 70,000 is 83 01 11 70. The enclosing lengths must grow to match.
    for (const qsizetype boy : {100, 200, 70'000}) {
        const QByteArray icerik(boy, 'u');
        const QByteArray ayrik = imzaci().imzala(girdi(icerik, true));
        const QByteArray cms = CmsDogrulama::icerikEkle(ayrik, icerik, true);
        EXPECT_EQ(opensslDogrula(cms, imzaci().sertifika), icerik) << boy;
        EXPECT_EQ(CmsDogrulama::icerikEkle(cms, icerik, true), cms);
        // With false the result equals a signature that embedded the content from the start under
        // the profile genel.
        EXPECT_EQ(CmsDogrulama::icerikEkle(ayrik, icerik, false), imzaci().imzala(girdi(icerik, false)));
        // Content that does not match the signed digest is refused, not embedded.
        EXPECT_THROW(CmsDogrulama::icerikEkle(ayrik, icerik + 'x', true), CadesHatasi);
    }
    EXPECT_THROW(CmsDogrulama::icerikEkle("x", "x", true), DerHatasi);
}

TEST(TimeStampRequest, WritesTheNonceAsAPositiveNumber)
{
    // Leading zeros go, so 000005 becomes 05. 8001 gets a zero byte in front, as its top bit would
    // make the INTEGER negative. An empty nonce counts as zero.
    const std::pair<const char*, const char*> durumlar[] = {
        {"000005", "020105"}, {"8001", "0203008001"}, {"", "020100"}, {"0000", "020100"}};
    for (const auto& [nonce, alan] : durumlar) {
        const QByteArray istek = ZamanDamgasiIstegi::olustur("", QByteArray::fromHex(nonce));
        // 0101ff is the TRUE that asks for the certificate; it directly follows the nonce and ends
        // the request.
        EXPECT_TRUE(istek.endsWith(QByteArray::fromHex(alan) + QByteArray::fromHex("0101ff"))) << nonce;
        EXPECT_EQ(DerDugumu::oku(istek).cocuk(1)->cocuk(1)->icerik(), sha256(""));
    }
    EXPECT_EQ(ZamanDamgasiIstegi::rastgeleNonce().size(), 8);
}
