/*
 * Writes ASN.1 elements with the der functions and DerOge, compares them with known bytes, and
 * reads bytes back through DerDugumu::oku, which gives a tree of nodes or throws DerHatasi. The
 * reader follows one of two rules: der wants the shortest definite lengths, while ber also takes
 * longer and indefinite ones. Damaged and deeply nested inputs go through okunur, which reads,
 * walks the whole tree and reduces the outcome to true or false.
 */
#include "KovenarTemel/Kripto/DerDugumu.h"
#include "KovenarTemel/Kripto/DerOge.h"

#include <gtest/gtest.h>

#include <random>

using namespace kovenar;

namespace {

QByteArray onalti(const char* metin)
{
    return QByteArray::fromHex(metin);
}

// Touches everything that a reader can ask for.
qsizetype gez(const DerDugumu& dugum)
{
    // Content and identifier are asked of each node, so an error that appears only on access is
    // met as well. The sum merely gives the reads a use.
    qsizetype toplam = dugum.icerik().size() + (dugum.oid() ? 1 : 0);
    for (const DerDugumu& cocuk : dugum)
        toplam += gez(cocuk);
    return toplam;
}

bool okunur(const QByteArray& veri, DerKurali kural)
{
    // Only DerHatasi counts as a refusal; any other exception leaves this function and fails the
    // test.
    try {
        gez(DerDugumu::oku(veri, kural));
        return true;
    } catch (const DerHatasi&) {
        return false;
    }
}

// Wraps from the inside out, so a depth of 2 gives 30 02 30 00 and a depth of 0 gives no bytes.
QByteArray icIce(int derinlik)
{
    QByteArray veri;
    for (int i = 0; i < derinlik; ++i)
        veri = DerOge(0x30, veri).kodla();
    return veri;
}

} // namespace

TEST(Der, ReadsWhatItWrites)
{
    // 70,000 is 0x011170, which forces the length form 83 01 11 70. The element around it adds
    // five octets of header and two for the NULL, hence 83 01 11 77.
    const QByteArray uzun(70'000, 'x');
    const QByteArray veri =
        der::dizi(der::oid(u"1.2.840.113549.1.9.4"), der::baglam(1, der::sekizli(uzun), der::bos()),
                  der::kume(der::tamsayi(-129), der::mantiksal(true), DerOge(onalti("020105"))))
            .kodla();
    EXPECT_TRUE(veri.startsWith(onalti("308301119306092a864886f70d010904a183011177048301117078")));
    // -129 needs two octets, ff 7f. The set keeps the order it was given, with the INTEGER before
    // the BOOLEAN, and DerOge passes ready-made bytes through unchanged.
    EXPECT_TRUE(veri.endsWith(onalti("0500310a0202ff7f0101ff020105")));

    const DerDugumu kok = DerDugumu::oku(veri);
    EXPECT_TRUE(kok.evrensel(16));
    EXPECT_EQ(kok.kodlama(), veri);
    EXPECT_EQ(kok.cocuk(0)->oid(), u"1.2.840.113549.1.9.4"_s);
    EXPECT_TRUE(kok.cocuk(1)->baglam(1));
    EXPECT_EQ(kok.cocuk(1)->cocuk(0)->icerik(), uzun);
    EXPECT_EQ(kok.cocuk(2)->cocuk(2)->kodlama(), onalti("020105"));
    // Asking past the last child, or for a child of a primitive element, gives an empty result and
    // does not throw.
    EXPECT_FALSE(kok.cocuk(3));
    EXPECT_FALSE(kok.cocuk(0)->cocuk(0));
}

TEST(Der, WritesIdentifiersAndNumbersInTheirShortestForm)
{
    // The first two numbers share one value: 2 * 40 + 40 would be too small for 999, so 2.999
    // becomes 80 + 999 = 1079, written in base 128 as 88 37.
    EXPECT_EQ(der::oid(u"2.999.3").kodla(), onalti("0603883703"));
    EXPECT_EQ(der::oid(u"1.3.14.3.2.26").kodla(), onalti("06052b0e03021a"));
    // Besides malformed text, this refuses a first number above 2, a second number above 39 under
    // 1, and a number too large for 64 bits.
    for (const QStringView bozuk : {u"", u"1", u"1.", u"1.x", u"3.1", u"1.40", u"1.2.99999999999999999999"})
        EXPECT_THROW(der::oid(bozuk), DerHatasi) << bozuk.toString().toStdString();
    // The top bit carries the sign, so 128 needs a leading zero octet, while -128 fits in 80
    // alone.
    const std::pair<qint64, const char*> sayilar[] = {{0, "020100"},     {1, "020101"},  {127, "02017f"},
                                                      {128, "02020080"}, {-1, "0201ff"}, {-128, "020180"}};
    for (const auto& [sayi, beklenen] : sayilar)
        EXPECT_EQ(der::tamsayi(sayi).kodla(), onalti(beklenen)) << sayi;
}

TEST(Der, IndefiniteLengthsAreReadOnlyAsBer)
{
    // SEQUENCE { [0] { OCTET STRING { "ab", "c" } }, INTEGER 5 }, the first three without lengths
    const QByteArray veri = onalti("3080a0802480040261620401630000000002010500 00");
    EXPECT_FALSE(okunur(veri, DerKurali::der));
    const DerDugumu kok = DerDugumu::oku(veri, DerKurali::ber);
    EXPECT_EQ(kok.cocuk(0)->cocuk(0)->cocuk(1)->icerik(), "c");
    // The encoding of an element includes the end octets that close it: here one pair for the
    // OCTET STRING and one for [0]. They are not children, so the root has only two.
    EXPECT_EQ(kok.cocuk(0)->kodlama(), onalti("a08024800402616204016300000000"));
    EXPECT_EQ(kok.cocuk(1)->icerik(), onalti("05"));
    EXPECT_FALSE(kok.cocuk(2));
}

TEST(Der, RefusesWhatIsNotOneSoundElement)
{
    const struct
    {
        // fromHex skips the spaces, which only group the digits.
        const char* veri;
        // The result expected under ber; der must refuse every row.
        bool ber;
    } durumlar[] = {
        {"", false},
        {"30", false},
        {"3003020105ff", false},        // trailing byte
        {"30040201", false},            // cut short
        {"3003020205", false},          // child longer than its parent
        {"30810302 0105", true},        // length in more octets than needed
        {"3082000302 0105", true},      //
        {"048000 00", false},           // primitive without length
        {"30800201 05", false},         // no end
        {"30020000", false},            // an end where none belongs
        {"1f0100", false},              // long tag for a small number
        {"1f8001 00", false},           //
        {"3088ffffffffffffffff", false} // length beyond every memory
    };
    for (const auto& durum : durumlar) {
        EXPECT_FALSE(okunur(onalti(durum.veri), DerKurali::der)) << durum.veri;
        EXPECT_EQ(okunur(onalti(durum.veri), DerKurali::ber), durum.ber) << durum.veri;
    }
    // Nesting is allowed down to 64 levels and refused from the 65th.
    EXPECT_TRUE(okunur(icIce(64), DerKurali::der));
    EXPECT_FALSE(okunur(icIce(65), DerKurali::der));
    EXPECT_FALSE(okunur(QByteArray(1'000'000, char(0x30)) + onalti("80"), DerKurali::ber));
    // The element itself is sound and is read; only oid() comes back empty. The first value ends
    // with its continuation bit set, the second pads a number with a leading 80.
    EXPECT_FALSE(DerDugumu::oku(onalti("06022a80")).oid());
    EXPECT_FALSE(DerDugumu::oku(onalti("06032a8001")).oid());
}

TEST(Der, DamagedBytesAreReadOrRefused)
{
    const QByteArray saglam =
        onalti("3080a08024800402616204016300000000310a0202ff7f0101ff02010506032a03040000");
    ASSERT_TRUE(okunur(saglam, DerKurali::ber));
    // The fixed seed gives the same damage on every run, so a failure can be repeated.
    std::mt19937 rastgele(7);
    for (int i = 0; i < 20'000; ++i) {
        QByteArray veri = saglam;
        for (int k = 0; k < 3; ++k)
            veri[qsizetype(rastgele() % std::size_t(veri.size()))] = char(rastgele());
        // The result is left unchecked because changed bytes may still form a sound element. What
        // counts is that the walk ends and throws nothing but DerHatasi.
        okunur(veri, i % 2 ? DerKurali::ber : DerKurali::der);
    }
}
