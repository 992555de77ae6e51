/*
 * Checks Base64, hex and percent-encoding in both directions. The Base64 and hex readers refuse a
 * malformed text as a whole with an empty optional, while the percent decoder leaves what it
 * cannot decode in place. The percent encoders differ in the characters they let through,
 * depending on where in a URL the text will stand.
 */
#include "KovenarTemel/Metin/Base64.h"
#include "KovenarTemel/Metin/Metin.h"
#include "KovenarTemel/Metin/Onaltilik.h"
#include "KovenarTemel/Metin/YuzdeKodlama.h"

#include <gtest/gtest.h>

using namespace kovenar;

TEST(Base64, KatiOkur)
{
    struct Ornek
    {
        QString metin;
        std::optional<QByteArray> duz;
        std::optional<QByteArray> url;
    };
    // An empty optional means refusal; empty text is valid and gives empty data. The url reader
    // takes both alphabets and missing padding, so TWE gives "Ma" there and is refused by the
    // plain reader.
    const Ornek ornekler[] = {
        {u""_s, ""_ba, ""_ba},
        {u"TWE="_s, "Ma"_ba, "Ma"_ba},
        {u"TWFu"_s, "Man"_ba, "Man"_ba},
        {u"TWE"_s, {}, "Ma"_ba},
        {u"T"_s, {}, {}},
        {u"T==="_s, {}, {}},
        {u"TWFuT"_s, {}, {}},
        {u"TW=u"_s, {}, {}},
        {u"TW\nFu"_s, {}, {}},
        {u"TWF "_s, {}, {}},
        {u"TWFğ"_s, {}, {}},
        {u"+/+/"_s, "\xfb\xff\xbf"_ba, "\xfb\xff\xbf"_ba},
        {u"-_-_"_s, {}, "\xfb\xff\xbf"_ba},
    };
    for (const auto& [metin, duz, url] : ornekler) {
        EXPECT_EQ(base64Coz(metin), duz) << metin.toStdString();
        EXPECT_EQ(base64UrlCoz(metin), url) << metin.toStdString();
    }
    EXPECT_EQ(base64Yaz("\xfb\xff\xbe"_ba), u"+/++"_s);
    // Two octets fill three letters; the url form leaves out the closing = sign.
    EXPECT_EQ(base64UrlYaz("\xfb\xff"_ba), u"-_8"_s);
}

TEST(Onaltilik, IkiHarfDuzeniniOkurKucukYazar)
{
    // The _ba literal carries its length, so the leading zero octet is kept.
    EXPECT_EQ(onaltilikYaz("\x00\xAB\x0f"_ba), u"00ab0f"_s);
    EXPECT_EQ(onaltilikCoz(u"00aB0F"), "\x00\xAB\x0f"_ba);
    EXPECT_EQ(onaltilikCoz(u""), ""_ba);
    for (const auto* bozuk : {u"0", u"0g", u"0x12", u"a b "})
        EXPECT_EQ(onaltilikCoz(bozuk), std::nullopt);
}

TEST(YuzdeKodlama, HerYerinKendiKumesiVar)
{
    const QString metin = u"aZ0-._~!$&'()*+,:=@;/?#% ğ\""_s;
    EXPECT_EQ(sorguDegeriKodla(metin), u"aZ0-._~!%24%26'()*%2B%2C%3A%3D%40%3B%2F%3F%23%25%20%C4%9F%22"_s);
    EXPECT_EQ(yolParcasiKodla(metin), u"aZ0-._~!$&'()*+,:=@%3B%2F%3F%23%25%20%C4%9F%22"_s);
    // Inside a pair, & and = would split it and # would end the query, so these are encoded, as is
    // +, which some readers take for a space. Characters such as / and ? may stay.
    EXPECT_EQ(sorguYaz({{u"ad"_s, metin}, {u"b c"_s, u""_s}}),
              u"ad=aZ0-._~!$%26'()*%2B,:%3D@;/?%23%25%20%C4%9F%22&b%20c="_s);
    EXPECT_EQ(yuzdeKodla(u"{a.b}"), u"%7Ba%2Eb%7D"_s);
}

TEST(YuzdeKodlama, GeriAlir)
{
    // A plus sign stays a plus sign, and a % without two hex digits after it is kept.
    EXPECT_EQ(yuzdeCoz(u"a%2Fb+%C4%9F%"), u"a/b+ğ%"_s);
    EXPECT_EQ(yuzdeCoz(u"%252e"), u"%2e"_s);
    // Decoding repeats until nothing is left to decode: %25252e becomes %252e, then %2e, then a
    // dot.
    EXPECT_EQ(yuzdeTamCoz(u"/%25252e%2525%32e/s"), u"/../s"_s);
    EXPECT_EQ(yuzdeTamCoz(u"%zz%4"), u"%zz%4"_s);
    // The second argument names characters to drop. %09 gives a tab, which goes; the % before it
    // then meets 39 and gives 9, leaving %9.
    EXPECT_EQ(yuzdeTamCoz(u"%%%0939 %C4%9F", "\t"_L1), u"%9 ğ"_s);
    // As deep as a long text allows, which must not take longer than any other.
    EXPECT_EQ(yuzdeTamCoz(u'%' + u"25"_s.repeated(500'000) + u"41"_s), u"A"_s);
    const auto sorgu = sorguCoz(u"a=1&a=2&b&c=x%3Dy=z+%20&&=d");
    // The first of two equal names wins, a pair is split at its first =, and the empty piece
    // between && is skipped.
    EXPECT_EQ(sorgu,
              (QMap<QString, QString>{
                  {u"a"_s, u"1"_s}, {u"b"_s, QString()}, {u"c"_s, u"x=y=z+ "_s}, {QString(), u"d"_s}}));
}
