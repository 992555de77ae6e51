/*
 * Checks how X509Ayrintisi reads names, times, key usage and authority. One test uses a complete
 * certificate; the others build a small one from Parcalar, change one part and compare what is
 * read. A bad time makes reading fail, while a bad name entry or extension does not.
 */
#include "Deneme/Kart/SahteSertifika.h"
#include "KovenarImza/Cades/X509Ayrintisi.h"
#include "KovenarTemel/Kripto/DerDugumu.h"
#include "KovenarTemel/Kripto/DerOge.h"

#include <gtest/gtest.h>

#include <QDateTime>

using namespace kovenar;
using imza::X509Ayrintisi;

namespace {

// The tag is taken as given, so a test can pair a value with a type that does not fit it.
DerOge ad(const char* oid, quint8 tur, const QByteArray& deger)
{
    return der::kume(der::dizi(der::oid(QString::fromLatin1(oid)), DerOge(tur, deger)));
}

DerOge uzanti(QStringView oid, const char* onaltilik)
{
    return der::dizi(der::oid(oid), der::mantiksal(true), der::sekizli(QByteArray::fromHex(onaltilik)));
}

struct Parcalar
{
    DerOge baslangic = der::utcZamani("240101000000Z");
    DerOge bitis = der::utcZamani("341231235959Z");
    DerOge konu = der::dizi();
    std::vector<DerOge> uzantilar;
};

// Holds the body alone: no version, so the serial number comes first, and no signature after it.
QByteArray sertifika(Parcalar p)
{
    DerOge govde = der::dizi(der::tamsayi(128), der::dizi(), der::dizi(ad("2.5.4.3", 12, "Y")),
                             der::dizi(p.baslangic, p.bitis), p.konu, der::dizi(der::bos()),
                             der::baglam(3, DerOge(0x30, p.uzantilar)));
    return der::dizi(govde).kodla();
}

qint64 ms(const char* iso)
{
    return QDateTime::fromString(QString::fromLatin1(iso), Qt::ISODate).toMSecsSinceEpoch();
}

} // namespace

TEST(X509, ReadsARealCertificate)
{
    const QByteArray der = deneme::sertifikaYap(deneme::anahtarUret());
    const auto ayrinti = X509Ayrintisi::oku(der);
    EXPECT_EQ(ayrinti.konuMetni(), u"C=TR, serialNumber=10000000146, CN=DENİZ ÖRNEK"_s);
    EXPECT_EQ(ayrinti.yayinci[1].oid, u"2.5.4.10"_s);
    EXPECT_EQ(ayrinti.seriIcerik, QByteArray::fromHex("0102030405"));
    // Issuer and key must appear byte for byte as in the input.
    EXPECT_TRUE(der.contains(ayrinti.yayinciDer));
    EXPECT_TRUE(der.contains(ayrinti.acikAnahtarDer));
    EXPECT_TRUE(ayrinti.inkarEdilemezlik);
    EXPECT_FALSE(ayrinti.sayisalImza);
    EXPECT_FALSE(ayrinti.yetkiliMi);
    EXPECT_EQ(ayrinti.bitis - ayrinti.baslangic, 395 * 86'400'000LL);
    EXPECT_EQ(ayrinti.anahtarKimligi->size(), 20);
    // A byte after the end is a DER error, whereas well-formed DER of the wrong shape gives Hata.
    EXPECT_THROW(X509Ayrintisi::oku(der + '\0'), DerHatasi);
    EXPECT_THROW(X509Ayrintisi::oku(QByteArray::fromHex("3000")), X509Ayrintisi::Hata);
}

TEST(X509, ReadsEveryFormOfTime)
{
    // 0x17 has two-digit years, where 49 means 2049 and 50 means 1950; 0x18 has four digits.
    // Seconds may be missing and fractions are cut, 1.75 to 1. A null beklenen means refusal: an
    // offset instead of Z, 30 February, a letter among the digits, or a tag that is no time.
    const struct
    {
        quint8 tur;
        const char* metin;
        const char* beklenen;
    } durumlar[] = {
        {0x17, "490101000000Z", "2049-01-01T00:00:00Z"},
        {0x17, "500101000000Z", "1950-01-01T00:00:00Z"},
        {0x17, "2401021530Z", "2024-01-02T15:30:00Z"},
        {0x18, "20600228120001.75Z", "2060-02-28T12:00:01Z"},
        {0x18, "202401021530Z", "2024-01-02T15:30:00Z"},
        {0x17, "240101000000+0300", nullptr},
        {0x17, "240230000000Z", nullptr},
        {0x17, "2401010000x0Z", nullptr},
        {0x04, "240101000000Z", nullptr},
    };
    for (const auto& durum : durumlar) {
        Parcalar p;
        p.baslangic = DerOge(durum.tur, QByteArray(durum.metin));
        if (durum.beklenen)
            EXPECT_EQ(X509Ayrintisi::oku(sertifika(p)).baslangic, ms(durum.beklenen)) << durum.metin;
        else
            EXPECT_THROW(X509Ayrintisi::oku(sertifika(p)), X509Ayrintisi::Hata) << durum.metin;
    }
}

TEST(X509, SkipsWhatItCannotReadInANameAndKeepsTheRest)
{
    Parcalar p;
    // Seven entries go in and six come out, because the one with an INTEGER in place of the OID
    // vanishes. An unsuitable tag or a two-byte text of odd length, like "tek", keeps its name
    // with an empty value. 015e 0061 reads as "Şa", and the byte fc as "ü".
    p.konu = der::dizi(ad("2.5.4.3", 30, QByteArray::fromHex("015e0061")), ad("2.5.4.46", 20, "\xfc"),
                       der::kume(der::dizi(der::tamsayi(1), der::bos())), ad("2.5.4.3", 0x81, "x"),
                       ad("2.5.4.5", 19, "1"), ad("2.5.4.4", 30, "tek"), ad("2.5.4.4", 2, "\xff"));
    const auto ayrinti = X509Ayrintisi::oku(sertifika(p));
    EXPECT_EQ(ayrinti.konuMetni(), u"CN=Şa, 2.5.4.46=ü, CN=, serialNumber=1, surname=, surname="_s);
    // Two CN entries exist, and the first one counts.
    EXPECT_EQ(X509Ayrintisi::oidDegeri(ayrinti.konu, u"2.5.4.3"), u"Şa"_s);
    EXPECT_FALSE(X509Ayrintisi::oidDegeri(ayrinti.konu, u"2.5.4.6"));
}

TEST(X509, ReadsKeyUsageAndAuthority)
{
    // In 03020780 the 07 counts unused bits and 80 sets bit 0, digital signature; c0 sets bit 1,
    // non-repudiation, as well. Given twice, the later extension wins: c0 then 40 leaves bit 1.
    // Authority needs a BOOLEAN that is true, so the INTEGER 5 is not enough. Qt's fromHex skips
    // characters that are not hex, so "bozuk" becomes the single byte 0b, which is ignored.
    const struct
    {
        std::vector<DerOge> uzantilar;
        bool inkar, imza, yetkili;
    } durumlar[] = {
        {{}, false, false, false},
        {{uzanti(u"2.5.29.15", "03020780")}, false, true, false},
        {{uzanti(u"2.5.29.15", "030206c0"), uzanti(u"2.5.29.19", "30030101ff")}, true, true, true},
        {{uzanti(u"2.5.29.15", "030100")}, false, false, false},
        {{uzanti(u"2.5.29.19", "3003010100")}, false, false, false},
        {{uzanti(u"2.5.29.19", "3003020105")}, false, false, false},
        {{uzanti(u"2.5.29.19", "3000")}, false, false, false},
        {{uzanti(u"2.5.29.15", "030206c0"), uzanti(u"2.5.29.15", "03020640")}, true, false, false},
        {{uzanti(u"2.5.29.15", "bozuk"), uzanti(u"1.2.3", "05")}, false, false, false},
    };
    for (const auto& durum : durumlar) {
        Parcalar p;
        p.uzantilar = durum.uzantilar;
        const auto ayrinti = X509Ayrintisi::oku(sertifika(p));
        EXPECT_EQ(ayrinti.inkarEdilemezlik, durum.inkar);
        EXPECT_EQ(ayrinti.sayisalImza, durum.imza);
        EXPECT_EQ(ayrinti.yetkiliMi, durum.yetkili);
    }
}
