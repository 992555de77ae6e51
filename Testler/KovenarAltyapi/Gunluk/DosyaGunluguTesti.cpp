/*
 * Drives the file logger against a temporary folder and compares the bytes it leaves on disk. The
 * fixture gives each test its own folder, clock and logger; a test writes lines, then reads back
 * the raw file or only its text part. Format, masking, length, rotation by size and failing writes
 * are checked this way.
 */
#include "KovenarAltyapi/Gunluk/DosyaGunlugu.h"
#include "KovenarTemel/Dosya/AtomikYazici.h"

#include "Testler/Ciftler/ElleSaat.h"

#include <gtest/gtest.h>

#include <QDir>
#include <QFile>
#include <QTemporaryDir>

#include <sys/resource.h>

using namespace kovenar;
using altyapi::DosyaGunlugu;

namespace {

QByteArray oku(const QString& yol)
{
    QFile dosya(yol);
    return dosya.open(QIODevice::ReadOnly) ? dosya.readAll() : QByteArray("yok");
}

class DosyaGunluguTesti : public ::testing::Test
{
protected:
    // Splits the whole file at spaces, so it suits only a file with one line at a four-letter
    // level: two spaces follow INFO, which makes the text field 3. The dropped last character is
    // the newline.
    QString sonMetin() const { return QString::fromUtf8(oku(gunluk.anaDosya())).section(u' ', 3).chopped(1); }

    const QTemporaryDir gecici;
    deneme::ElleSaat saat;
    DosyaGunlugu gunluk{gecici.filePath(u"gunluk"_s), saat};
};

} // namespace

TEST_F(DosyaGunluguTesti, SatirBicimi)
{
    gunluk.bilgi(u"başladı"_s);
    gunluk.uyari(u"TC 10000000146"_s);
    gunluk.hata(u"ol\nmadı"_s);
    const QByteArray an = oku(gunluk.anaDosya()).first(24);
    EXPECT_TRUE(an.endsWith('Z')) << an.constData();
    EXPECT_EQ(oku(gunluk.anaDosya()),
              an + " INFO  " + "başladı\n" + an + " WARN  TC [tc]\n" + an + " ERROR ol madı\n");
    EXPECT_EQ(QFile::permissions(gunluk.anaDosya()) & ~(QFile::ReadUser | QFile::WriteUser),
              QFile::ReadOwner | QFile::WriteOwner);
}

TEST_F(DosyaGunluguTesti, DoluDisktenYarimSatirKalmaz)
{
    gunluk.bilgi(u"önce"_s);
    const auto once = oku(gunluk.anaDosya());
    rlimit sinir{};
    getrlimit(RLIMIT_FSIZE, &sinir);
    // Leaves room for 10 more bytes, while a line needs 31 before its text, so it cannot fit. Only
    // the soft limit is lowered; keeping the hard one lets the process raise it again.
    const rlimit dolu{rlim_t(once.size() + 10), sinir.rlim_max};
    setrlimit(RLIMIT_FSIZE, &dolu);
    gunluk.bilgi(u"sığmaz"_s);
    setrlimit(RLIMIT_FSIZE, &sinir);
    EXPECT_EQ(oku(gunluk.anaDosya()), once);
}

TEST_F(DosyaGunluguTesti, KayitliGizliHicbirSatirdaGorunmez)
{
    gunluk.gizliEkle(u"1234567"_s);
    gunluk.gizliEkle(u"çokgizli"_s);
    gunluk.bilgi(u"1234567 çokgizli"_s);
    EXPECT_EQ(sonMetin(), u"1234567 [gizli]"_s);
}

TEST_F(DosyaGunluguTesti, MaskelenmisUzunMetniKeser)
{
    gunluk.bilgi(QString(8000, u'ş'));
    EXPECT_EQ(sonMetin(), QString(8000, u'ş'));
    ASSERT_TRUE(QFile::remove(gunluk.anaDosya()));
    // 7990 + 12 characters are 8002 before masking but 7995 after it, so the limit of 8000 cuts
    // nothing.
    gunluk.bilgi(QString(7990, u'x') + " 10000000146"_L1);
    EXPECT_EQ(sonMetin(), QString(7990, u'x') + " [tc]"_L1);
    ASSERT_TRUE(QFile::remove(gunluk.anaDosya()));
    gunluk.bilgi(QString(8001, u'x'));
    EXPECT_EQ(sonMetin(), QString(8000, u'x') + u'…');
}

TEST_F(DosyaGunluguTesti, DolanDosyayiDondurur)
{
    // The line is 31 bytes and the text.
    const auto doldur = [this] {
        AtomikYazici::yaz(QByteArray(DosyaGunlugu::enBuyukDosya - 80, 'x'), gunluk.anaDosya());
    };
    const auto boyu = [this](const QString& ad) { return QFile(gunluk.klasor() + u'/' + ad).size(); };
    doldur();
    // 48 letters plus 32 bytes, newline included, make 80: the file ends exactly at the limit and
    // is not rotated yet.
    gunluk.hata(QString(80 - 32, u'z'));
    EXPECT_EQ(boyu(u"ajan.log"_s), DosyaGunlugu::enBuyukDosya);
    EXPECT_FALSE(QFile::exists(gunluk.klasor() + "/ajan.1.log"_L1));
    gunluk.hata(u"z"_s);
    EXPECT_EQ(boyu(u"ajan.log"_s), 33);
    EXPECT_EQ(boyu(u"ajan.1.log"_s), DosyaGunlugu::enBuyukDosya);
    // Overwrites the 33-byte file. The next line has 81 bytes, one too many, so ajan.1.log becomes
    // ajan.2.log and this filler becomes ajan.1.log.
    doldur();
    gunluk.hata(QString(81 - 32, u'z'));
    EXPECT_EQ(boyu(u"ajan.log"_s), 81);
    EXPECT_EQ(boyu(u"ajan.1.log"_s), DosyaGunlugu::enBuyukDosya - 80);
    EXPECT_EQ(boyu(u"ajan.2.log"_s), DosyaGunlugu::enBuyukDosya);
}

TEST_F(DosyaGunluguTesti, KlasoruSilinirseSusar)
{
    ASSERT_TRUE(QDir(gunluk.klasor()).removeRecursively());
    gunluk.bilgi(u"x"_s);
    EXPECT_FALSE(QFile::exists(gunluk.anaDosya()));
}
