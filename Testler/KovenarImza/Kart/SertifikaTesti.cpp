/*
 * Tests how card certificates are read, written as JSON and chosen for signing. tcli makes DER
 * certificates, which go through the parser and the search for an identity number. sertifika sets
 * the flags by hand for the choice of a certificate, where one-letter ids show which were picked.
 */
#include "Deneme/Kart/SahteSertifika.h"
#include "KovenarImza/Cades/X509Ayrintisi.h"
#include "KovenarImza/Kart/SertifikaSecimi.h"
#include "KovenarTemel/Metin/Base64.h"

#include <gtest/gtest.h>

using namespace kovenar;
using namespace kovenar::imza;

namespace {

// The id's bytes also fill the first member, so the chain test can recognise a certificate by "k".
KartSertifikasi sertifika(const QString& id, std::optional<bool> gecerli, bool inkar, bool imza, bool yetkili)
{
    KartSertifikasi s{id.toLatin1(), id, {}, {}};
    s.bilgi.valid = gecerli;
    s.bilgi.nonRepudiation = inkar;
    s.bilgi.digitalSignature = imza;
    s.bilgi.isCa = yetkili;
    return s;
}

QString idler(const QList<KartSertifikasi>& liste)
{
    QString metin;
    for (const auto& s : liste)
        metin += s.id;
    return metin;
}

QByteArray tcli(const QString& seri, const QString& ad)
{
    static const auto anahtar = deneme::anahtarUret();
    deneme::SertifikaBilgileri bilgiler;
    bilgiler.tcKimlikNo = seri;
    bilgiler.ad = ad;
    return deneme::sertifikaYap(anahtar, bilgiler);
}

} // namespace

TEST(Certificates, AreSummarisedAndWritten)
{
    const QByteArray der = tcli(u"10000000146"_s, u"DENİZ ÖRNEK"_s);
    const auto ayrinti = X509Ayrintisi::oku(der);
    const auto s = KartSertifikasi::oku(der, u"0a"_s, u"İmza"_s, ayrinti.baslangic);
    EXPECT_EQ(s.bilgi.cn, u"DENİZ ÖRNEK"_s);
    EXPECT_TRUE(s.bilgi.issuer->startsWith(u"Deneme Nitelikli"));
    EXPECT_EQ(s.bilgi.serialNumber, u"0102030405"_s);
    EXPECT_TRUE(s.bilgi.notBefore->endsWith(u".000Z"));
    // Both ends belong to the validity period: the first and last instants are valid, 1000 before
    // or after them is not.
    const std::pair<qint64, bool> anlar[] = {{ayrinti.baslangic, true},
                                             {ayrinti.bitis, true},
                                             {ayrinti.baslangic - 1000, false},
                                             {ayrinti.bitis + 1000, false}};
    for (const auto& [an, gecerli] : anlar)
        EXPECT_EQ(SertifikaBilgisi::oku(der, an).valid, gecerli);

    const auto oge = SertifikaOgesi::yap(s, {u"AKIS"_s, u"TÜBİTAK"_s, u"v2"_s, u"42"_s});
    const JSONDegeri json = oge.jsonDegeri();
    EXPECT_EQ(json.nesne().size(), 16);
    EXPECT_EQ(json[u"tokenManufacturer"].metinDegeri(), u"TÜBİTAK"_s);
    EXPECT_EQ(json[u"derBase64"].metinDegeri(), base64Yaz(der));
    EXPECT_EQ(SertifikaOgesi::coz(json), oge);

    // Unreadable bytes give a record without optional values, not an error. Its JSON holds just
    // the three flags; an object that lacks some of them, as the last one does, is refused.
    const auto okunamayan = SertifikaBilgisi::oku("değil", 0);
    EXPECT_EQ(okunamayan.jsonDegeri().veri(),
              "{\"digitalSignature\":false,\"isCa\":false,\"nonRepudiation\":false}");
    EXPECT_EQ(SertifikaBilgisi::coz(okunamayan.jsonDegeri()), okunamayan);
    EXPECT_FALSE(SertifikaBilgisi::coz(JSONDegeri::Nesne{{u"isCa"_s, false}}));
}

TEST(Certificates, TheOneThatMaySignIsChosen)
{
    const auto eski = sertifika(u"e"_s, false, true, true, false);
    const auto kok = sertifika(u"k"_s, true, true, true, true);
    const auto giris = sertifika(u"g"_s, true, false, true, false);
    const auto duz = sertifika(u"d"_s, std::nullopt, false, false, false);
    const auto imza1 = sertifika(u"1"_s, true, true, false, false);
    const auto imza2 = sertifika(u"2"_s, std::nullopt, true, true, false);
    // A signing certificate needs non-repudiation, is no CA's and isn't known to be invalid;
    // unknown validity passes, hence "12". sec takes the first of these. Without one it prefers g,
    // with digital signature, to the earlier d, then d to the expired e.
    const std::tuple<QList<KartSertifikasi>, QString, QString> durumlar[] = {
        {{}, u""_s, u""_s},
        {{eski, kok, duz, giris, imza1, imza2}, u"12"_s, u"1"_s},
        {{eski, kok, duz, giris}, u""_s, u"g"_s},
        {{eski, duz}, u""_s, u"d"_s},
        {{kok, eski}, u""_s, u"k"_s},
    };
    for (const auto& [liste, uygunlar, secilen] : durumlar) {
        EXPECT_EQ(idler(SertifikaSecimi::imzaSertifikalari(liste)), uygunlar);
        EXPECT_EQ(SertifikaSecimi::sec(liste).value_or(KartSertifikasi()).id, secilen);
    }
    // The chosen certificate itself is left out, so a CA's alone has an empty chain.
    EXPECT_EQ(SertifikaSecimi::zincirSertifikalari({imza1, kok, giris}, imza1), QList<QByteArray>{"k"});
    EXPECT_TRUE(SertifikaSecimi::zincirSertifikalari({kok}, kok).isEmpty());
}

TEST(Certificates, TellTheHoldersIdentityNumber)
{
    // In the serial number letters may precede the digits, and of twelve digits the first eleven
    // count. In the name the number must stand by itself: a twelfth digit or a letter touching it
    // rules it out.
    const std::tuple<QString, QString, std::optional<QString>> durumlar[] = {
        {u"TC-10000000146"_s, u"A"_s, u"10000000146"_s}, {u"100000001469"_s, u"A"_s, u"10000000146"_s},
        {u"42"_s, u"A 10000000146"_s, u"10000000146"_s}, {u"42"_s, u"100000001461"_s, std::nullopt},
        {u"42"_s, u"Ş10000000146"_s, std::nullopt},      {u"42"_s, u"١٢٣٤٥٦٧٨٩٠١"_s, std::nullopt},
    };
    for (const auto& [seri, ad, beklenen] : durumlar)
        EXPECT_EQ(tcKimlikCikar(tcli(seri, ad)), beklenen) << ad.toStdString();
    EXPECT_FALSE(tcKimlikCikar("değil"));
}
