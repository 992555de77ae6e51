/*
 * Checks how an answer's JSON is read as an error or a list, and how a document's bytes show that
 * their end is missing. The JSON tests feed literals to YanitBicimi::hata and YanitBicimi::liste.
 * The document test builds small samples, partly with sayi, tiff and ole, and cuts them at chosen
 * lengths. BelgeBicimi::yarim may report a cut only for a recognised format whose end can be
 * found.
 */
#include "KovenarAlan/Yanit/YanitBicimi.h"

#include "KovenarAlan/Yanit/BelgeBicimi.h"
#include "Testler/Ciftler/Json.h"

#include <gtest/gtest.h>

#include <array>

using namespace kovenar;

TEST(YanitBicimi, knowsAnErrorWhateverItsForm)
{
    // The expected fields are code, joined text and the text to show. "Bad Request" is passed over
    // in favour of the message beside it, while "Dosya yok" is preferred to "X12". An empty Hata
    // means an error that explains nothing, std::nullopt means no error, and a status of 500 is
    // not taken over as the code.
    const std::pair<const char*, std::optional<YanitBicimi::Hata>> ornekler[] = {
        {R"({"errorCode":12,"mesaj":"Z"})", {{u"12"_s, u"12 | Z"_s, u"Z"_s}}},
        {R"({"status":500,"message":"Olmadı"})", {{{}, u"Olmadı"_s, u"Olmadı"_s}}},
        {R"({"status":400,"error":"Bad Request","message":"dosyaId zorunlu"})",
         {{{}, u"Bad Request | dosyaId zorunlu"_s, u"dosyaId zorunlu"_s}}},
        {R"({"error":"Dosya yok","message":"X12"})", {{{}, u"Dosya yok | X12"_s, u"Dosya yok"_s}}},
        {R"({"success":false})", {{}}},
        {R"({"type":"ERROR"})", {{}}},
        {R"({"error":{"a":1}})", {{}}},
        {R"({"errorCode":0,"error":"","status":200,"message":"Tamam"})", std::nullopt},
        {R"({"status":"CONNECTED"})", std::nullopt},
        {R"([{"error":"x"}])", std::nullopt},
    };
    for (const auto& [yanit, beklenen] : ornekler)
        EXPECT_EQ(YanitBicimi::hata(json(yanit)), beklenen) << yanit;
}

TEST(YanitBicimi, onlyAListCanBeEmpty)
{
    // The names are also followed into each other, as in data.items, and one whose value is not a
    // list is skipped. An error beside the list, or as its element, gives no list rather than an
    // empty one. A lone number is no list, yet [5,{"id":1}] counts both of its elements.
    constexpr std::array<QStringView, 2> adlar{u"data", u"items"};
    const std::pair<const char*, std::optional<int>> ornekler[] = {
        {"[]", 0},
        {R"([5,{"id":1}])", 2},
        {R"({"data":{"items":[{"id":1}]}})", 1},
        {R"({"data":"x","items":[]})", 0},
        {R"({"items":[],"error":"x"})", std::nullopt},
        {R"([{"errorCode":"X"}])", std::nullopt},
        {"[5]", std::nullopt},
        {"{}", std::nullopt},
        {"true", std::nullopt},
    };
    for (const auto& [yanit, adet] : ornekler) {
        const auto liste = YanitBicimi::liste(json(yanit), adlar);
        EXPECT_EQ(liste ? std::optional(int(liste->size())) : std::nullopt, adet) << yanit;
    }
}

namespace {

// Writes the lowest byte first: sayi(273, 2) gives 0x11 0x01. The length may be at most 4, since
// shifting a quint32 by 32 bits or more is undefined.
QByteArray sayi(quint32 deger, int boy)
{
    QByteArray baytlar;
    for (int i = 0; i < boy; ++i)
        baytlar += char(deger >> (8 * i));
    return baytlar;
}

// One page whose only strip stands behind the directory.
QByteArray tiff()
{
    // One directory entry of 12 bytes: tag, type, count and value.
    const auto alan = [](quint32 etiket, quint32 deger) {
        return sayi(etiket, 2) + sayi(4, 2) + sayi(1, 4) + sayi(deger, 4);
    };
    // Header 8, entry count 2, two entries 24 and closing offset 4 make 38, which is where the
    // strip starts. Its 5 bytes end the file at 43. The explicit length of 4 keeps the zero byte
    // that would otherwise end the literal.
    return QByteArray("II\x2A\0", 4) + sayi(8, 4) + sayi(2, 2) + alan(273, 38) + alan(279, 5) + sayi(0, 4) +
           "serit";
}

// Its table says that two sectors are in use behind the header: the table itself and one more.
QByteArray ole()
{
    QByteArray baslik = "\xD0\xCF\x11\xE0" + QByteArray(508, '\0');
    // Both replacements have the length of what they replace, so the header stays at 512 bytes.
    // The 9 sets sectors of 2^9 = 512 bytes.
    baslik.replace(30, 2, sayi(9, 2)).replace(44, 4, sayi(1, 4));
    // The table takes 4 + 4 + 504 = 512 bytes, and its 0xFF filling marks the other sectors as
    // free. The whole is 1536 bytes, of which 511 may be missing, because the last sector only has
    // to have begun.
    return baslik + sayi(0xFFFF'FFFD, 4) + sayi(0xFFFF'FFFE, 4) + QByteArray(504, '\xFF') +
           QByteArray(512, 'x');
}

} // namespace

TEST(BelgeBicimi, seesWhereADocumentEndsEarly)
{
    // The closing record is 22 bytes, and the zeros at its end declare a comment of length 0.
    const QByteArray zip = "PK\x03\x04 içerik PK\x05\x06" + QByteArray(18, '\0');
    const std::pair<QByteArray, qsizetype> ornekler[] = {
        // A document, and how much of its end may be missing without a loss.
        {"%PDF-1.4 içerik\n%%EOF\n", 1},
        {"\x89PNG içerik IEND\xAE\x42\x60\x82", 0},
        {"\xFF\xD8\xFF içerik \xFF\xD9\r\n", 2},
        {"GIF89a içerik;", 0},
        {tiff(), 0},
        {zip, 0},
        {ole(), 511},
        {R"({\rtf1 \{ {\b kalın} metin})", 0},
    };
    // The tolerated number of missing bytes still leaves a whole document, and one more makes it
    // half. The last cut leaves just five bytes, enough to know the format. In the RTF sample the
    // escaped brace must not be counted, or the text would seem to be open at its end.
    for (const auto& [belge, fazla] : ornekler) {
        EXPECT_TRUE(BelgeBicimi::taninir(belge)) << belge.toStdString();
        EXPECT_FALSE(BelgeBicimi::yarim(belge)) << belge.toStdString();
        EXPECT_FALSE(BelgeBicimi::yarim(belge.chopped(fazla))) << belge.toStdString();
        for (const qsizetype eksik : {fazla + 1, belge.size() / 2, belge.size() - 5})
            EXPECT_TRUE(BelgeBicimi::yarim(belge.chopped(eksik))) << belge.toStdString() << ' ' << eksik;
    }
    // A bitmap, a signed package, archives and sound: nothing tells where they end.
    for (const QByteArray& belge :
         {"BM\x36\0\0\0\x36"_ba, "\x30\x82\x0B\xB8\x06\x09\x2A\x86"_ba, "Rar!\x1A\x07\0"_ba,
          "7z\xBC\xAF\x27\x1C"_ba, "ID3\x03\0"_ba, "RIFF\x24\0\0\0WAVE"_ba}) {
        // Being recognised is not enough to be called half: where the end is unknown, yarim has to
        // answer no.
        EXPECT_FALSE(BelgeBicimi::sonuBelli(belge)) << belge.toStdString();
        EXPECT_TRUE(BelgeBicimi::taninir(belge)) << belge.toStdString();
        EXPECT_FALSE(BelgeBicimi::yarim(belge)) << belge.toStdString();
    }
    for (const QByteArray& metin :
         {"%PD"_ba, "{\\rt"_ba, "Sistem bakımda\f\0"_ba, "<html>"_ba, "\xFF\xFE<\0p\0"_ba, ""_ba}) {
        // Too short a beginning, plain text, HTML and nothing at all are not documents, so they
        // are not half ones either.
        EXPECT_FALSE(BelgeBicimi::taninir(metin));
        EXPECT_FALSE(BelgeBicimi::yarim(metin));
    }
}
