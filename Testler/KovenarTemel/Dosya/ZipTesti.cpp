/*
 * Tests the bytes of written ZIP archives, reading them back in three forms, and damaged or lying
 * ones. The latter are made from an archive of zipYaz by changing bytes at fixed offsets from a
 * record's signature.
 */
#include "KovenarTemel/Dosya/Zip.h"
#include "KovenarTemel/Metin/Metin.h"

#include <gtest/gtest.h>

#include <QtEndian>

using namespace kovenar;

namespace {

const QList<ZipGirdisi> ornek = {
    {u"content.xml"_s, QByteArray(5000, 'a')}, {u"ek/şekil.png"_s, ""}, {u"sign.sgn"_s, "imza"}};

qsizetype merkezDizini(const QByteArray& zip)
{
    return zip.indexOf(QByteArray::fromHex("504B0102"));
}

// As a program writes it that doesn't know the sizes beforehand: they stand in the central directory only.
QByteArray akisOlarak(QByteArray zip)
{
    // Bit 3 of the flags announces late sizes; the checksum and both sizes, 12 bytes from offset
    // 14, become zero. The length stays, so the directory's offsets still hold.
    for (qsizetype i = zip.indexOf("PK\x03\x04"); i >= 0; i = zip.indexOf("PK\x03\x04", i + 1)) {
        zip[i + 6] = 8;
        zip.replace(i + 14, 12, QByteArray(12, '\0'));
    }
    return zip;
}

void yaz32(QByteArray& zip, qsizetype konum, quint32 deger)
{
    qToLittleEndian(deger, zip.data() + konum);
}

} // namespace

TEST(Zip, yazilanBicim)
{
    const QByteArray zip = zipYaz({{u"content.xml"_s, "x"}});
    // Version 20, no flags, method 8, time 0 and date 0x21, 1 January 1980: no clock goes into the
    // archive.
    EXPECT_EQ(zip.first(14).toHex(), "504b0304140000000800000021 00"_ba.replace(" ", ""));
    const qsizetype dizin = merkezDizini(zip);
    const QByteArray son = zip.last(22);
    EXPECT_EQ(son.first(12).toHex(), "504b05060000000001000100");
    // One directory record: 46 fixed bytes and 11 for "content.xml".
    EXPECT_EQ(qFromLittleEndian<quint32>(son.data() + 12), 57u);
    EXPECT_EQ(qFromLittleEndian<quint32>(son.data() + 16), dizin);
    EXPECT_EQ(zipYaz({}).toHex(), "504b0506" + QByteArray(36, '0'));
    EXPECT_TRUE(zipYaz({{u"a"_s, ""}}).contains(QByteArray::fromHex("0300504b0102")));
    // The name's length and the number of entries have 16 bits each, so 65,535 is the most that
    // fits.
    EXPECT_THROW(zipYaz({{QString(70'000, u'a'), ""}}), ZipHatasi);
    EXPECT_THROW(zipYaz(QList<ZipGirdisi>(65'536)), ZipHatasi);
}

TEST(Zip, yazilanOkunur)
{
    const QByteArray zip = zipYaz(ornek);
    for (const QByteArray& z : {zip, akisOlarak(zip), zip.first(merkezDizini(zip))})
        EXPECT_EQ(zipOku(z), ornek);
    EXPECT_EQ(zipGirdisi(akisOlarak(zip), u"sign.sgn"), "imza");
    EXPECT_EQ(zipGirdiBoyutu(akisOlarak(zip), u"content.xml"), 5000);
    EXPECT_EQ(zipGirdisi(zip, u"yok"), std::nullopt);

    const QByteArray dizinsiz = zip.first(merkezDizini(zip));
    EXPECT_EQ(zipGirdisi(dizinsiz, u"sign.sgn"), std::nullopt);
    EXPECT_EQ(zipGirdisiAra(dizinsiz, u"sign.sgn"), "imza");
    EXPECT_EQ(zipOku("<html>bakım"), QList<ZipGirdisi>());
}

TEST(Zip, bozukVeDusmancaKapsayicilar)
{
    const QByteArray zip = zipYaz(ornek);
    const qsizetype dizin = merkezDizini(zip);

    QByteArray saglamasiBozuk = zip;
    // Offset 16 is the checksum: zipOku refuses the archive for it, while zipGirdisi still gives
    // the contents.
    saglamasiBozuk[dizin + 16] = char(~saglamasiBozuk[dizin + 16]);
    EXPECT_EQ(zipOku(saglamasiBozuk), std::nullopt);
    EXPECT_EQ(zipGirdisi(saglamasiBozuk, u"content.xml"), ornek[0].veri);

    // A promised size is no reason to reserve it, nor to believe it.
    QByteArray boyutYalan = zip;
    // Offset 24 holds the unpacked size, 20 the packed one and 42 the place of the local header.
    // The last two, when false, point beyond the archive.
    yaz32(boyutYalan, dizin + 24, 0xFFFFFFFF);
    EXPECT_EQ(zipGirdisi(boyutYalan, u"content.xml"), ornek[0].veri);
    yaz32(boyutYalan, dizin + 20, 0xFFFFFFFF);
    EXPECT_EQ(zipGirdisi(boyutYalan, u"content.xml"), std::nullopt);
    yaz32(boyutYalan, dizin + 42, 0xFFFFFFF0);
    EXPECT_EQ(zipGirdisi(boyutYalan, u"content.xml"), std::nullopt);

    const QByteArray bomba = deflateSikistir(QByteArray(1'000'000, '\0'));
    // The limit is exact to the byte, while the promised size of 10 stops nothing.
    EXPECT_EQ(deflateAc(bomba, 10, 999'999), std::nullopt);
    EXPECT_EQ(deflateAc(bomba, 10, 1'000'000)->size(), 1'000'000);
    EXPECT_EQ(deflateAc(bomba.chopped(1), 1'000'000), std::nullopt);
    EXPECT_EQ(deflateAc("", 0), std::nullopt);
}
