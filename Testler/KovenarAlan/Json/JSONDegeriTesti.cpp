/*
 * Pins down the JSON value type: reading, writing, equality, hashing, conversions and changes to
 * members. Texts go through oku(), which throws on bad input, or ayristir(), which returns nothing
 * instead, and veri() writes the value back. Written objects have sorted keys, so a text survives
 * unchanged only if it was already in that form. Integers and floating-point numbers are separate
 * kinds, which several tests depend on.
 */
#include "KovenarAlan/Json/JSONDegeri.h"

#include <gtest/gtest.h>

#include <cmath>

namespace kovenar {

using Dizi = JSONDegeri::Dizi;
using Nesne = JSONDegeri::Nesne;

TEST(JSONDegeri, readsAndWritesTheSameText)
{
    // Whole numbers that fit 64 bits become integers however they are spelt, so -2.0e1 is -20, and
    // 1e-400 underflows to 0. 12345678901234567890 does not fit and becomes a double, hence the
    // changed last digits. Of a repeated key the last value wins, and a byte order mark is
    // skipped.
    struct
    {
        const char* metin;
        JSONDegeri deger;
        const char* yazilan = nullptr; // when it differs
    } const ornekler[] = {
        {"null", nullptr},
        {" true ", true, "true"},
        {"5", 5},
        {"-9223372036854775808", std::numeric_limits<qint64>::min()},
        {"5.5", 5.5},
        {"12345678901234567890", 12345678901234567890.0, "12345678901234567168"},
        {"1e-400", 0, "0"},
        {"-2.0e1", -20, "-20"},
        {"\"a/b \\u011f\\n\\\"\\u0001\"", u"a/b ğ\n\"\u0001"_s, "\"a/b ğ\\n\\\"\\u0001\""},
        {"\"\\ud83d\\ude00\"", u"😀"_s, "\"😀\""},
        // Half an emoji, as cut-off texts end.
        {"\"\\ud83d.\"", u"\uFFFD."_s, "\"\uFFFD.\""},
        {"\xEF\xBB\xBF[]", Dizi{}, "[]"},
        {"{}", Nesne{}},
        {"[1,[],{\"a\":null}]", Dizi{1, Dizi{}, Nesne{{u"a"_s, nullptr}}}},
        {"{\"b\":1,\"a\":{\"b\":2,\"a\":3}}", Nesne{{u"a"_s, Nesne{{u"a"_s, 3}, {u"b"_s, 2}}}, {u"b"_s, 1}},
         "{\"a\":{\"a\":3,\"b\":2},\"b\":1}"},
        {"{\"a\":1,\"c\":2,\"a\":3}", Nesne{{u"a"_s, 3}, {u"c"_s, 2}}, "{\"a\":3,\"c\":2}"},
    };
    for (const auto& ornek : ornekler) {
        SCOPED_TRACE(ornek.metin);
        const JSONDegeri okunan = JSONDegeri::oku(ornek.metin);
        EXPECT_TRUE(okunan == ornek.deger);
        // Equal values must hash alike, or hashed containers would not find them.
        EXPECT_EQ(qHash(okunan), qHash(ornek.deger));
        EXPECT_EQ(okunan.veri().toStdString(), ornek.yazilan ? ornek.yazilan : ornek.metin);
    }
}

TEST(JSONDegeri, aLongPlainTextIsEscapedWhereverItStopsBeingPlain)
{
    // The first three need an escape, the last two just their UTF-8 bytes. The low byte of U+0141
    // is 0x41, an ordinary A, so a check that looked at single bytes would take it for plain text.
    const std::pair<char16_t, const char*> harfler[] = {{u'"', "\\\""},
                                                        {u'\\', "\\\\"},
                                                        {u'\x1f', "\\u001f"},
                                                        {u'\x80', "\xC2\x80"},
                                                        {u'\x0141', "\xC5\x81"}};
    for (const auto& [harf, yazilan] : harfler) {
        // The special character visits each place in a text of 131, so a writer that handles
        // blocks at a time meets it at every offset within a block.
        for (int yer = 0; yer <= 130; ++yer) {
            const QString metin = QString(yer, u' ') + QChar(harf) + QString(130 - yer, u'~');
            ASSERT_EQ(JSONDegeri(metin).veri(),
                      '"' + QByteArray(yer, ' ') + yazilan + QByteArray(130 - yer, '~') + '"');
        }
    }
}

TEST(JSONDegeri, refusesWhatIsNoJson)
{
    // Overflow as in 1e999 is an error, although underflow is not. The view with length 2 keeps
    // the NUL byte inside the text. In the last one the exponent less its 12 decimals falls below
    // the 32-bit minimum, and the trailing x must still be noticed.
    const QByteArrayView ornekler[] = {"",
                                       " ",
                                       "{",
                                       "[1,]",
                                       "{\"a\":1,}",
                                       "{\"a\"}",
                                       "01",
                                       "5 5",
                                       "NaN",
                                       "'a'",
                                       "1e999",
                                       "\"\xC3\"",
                                       "\"a\nb\"",
                                       QByteArrayView("5\0", 2),
                                       "1.000000000000e-2147483639x"};
    for (const QByteArrayView ornek : ornekler) {
        EXPECT_THROW(JSONDegeri::oku(ornek), JSONOkumaHatasi) << ornek.toByteArray().toStdString();
        EXPECT_FALSE(JSONDegeri::ayristir(ornek));
    }
    // 512 levels are accepted. The far deeper texts must end in an exception instead of exhausting
    // the stack.
    EXPECT_TRUE(JSONDegeri::ayristir(QByteArray(512, '[') + QByteArray(512, ']')));
    EXPECT_THROW(JSONDegeri::oku(QByteArray(1'000'000, '[')), JSONOkumaHatasi);
    EXPECT_THROW(JSONDegeri::oku(QByteArray("{\"a\":").repeated(100'000)), JSONOkumaHatasi);
}

TEST(JSONDegeri, oneNumberWithoutValueSpoilsTheText)
{
    const JSONDegeri nan = std::nan("");
    // JSON has no NaN, and the whole text becomes null, not just the element.
    EXPECT_EQ(JSONDegeri(Nesne{{u"a"_s, Dizi{1, nan}}}).veri(), "null");
    const JSONDegeri dizi = Dizi{nan};
    EXPECT_FALSE(nan == nan);
    // NaN differs from itself, and a list holding it inherits that.
    EXPECT_FALSE(dizi == dizi);
}

TEST(JSONDegeri, numbersKeepTheirKindAndTheirTruth)
{
    EXPECT_FALSE(JSONDegeri(1) == JSONDegeri(1.0));
    EXPECT_TRUE(JSONDegeri(0.0) == JSONDegeri(-0.0));
    // The two zeros are equal, so they need the same hash despite their different bits.
    EXPECT_EQ(qHash(JSONDegeri(0.0)), qHash(JSONDegeri(-0.0)));
    EXPECT_EQ(JSONDegeri(3.0).tamsayiDegeri(), 3);
    EXPECT_EQ(JSONDegeri(7).sayiDegeri(), 7.0);
    // A fraction, a value above the 64-bit maximum of about 9.22e18, a text and a boolean all give
    // no integer.
    for (const JSONDegeri& deger :
         {JSONDegeri(3.5), JSONDegeri(9.5e18), JSONDegeri(u"3"_s), JSONDegeri(true)})
        EXPECT_FALSE(deger.tamsayiDegeri());
    EXPECT_EQ(JSONDegeri(-12).esnekMetin(), u"-12"_s);
    EXPECT_EQ(JSONDegeri(0.1).esnekMetin(), u"0.1"_s);
    // esnekMetin() takes numbers but no booleans, while metinHali() below has a text for those and
    // for null as well.
    EXPECT_FALSE(JSONDegeri(true).esnekMetin());
    EXPECT_EQ(JSONDegeri(true).metinHali(), u"true"_s);
    // This is 2^53 + 1, which a double cannot hold, so the text must come straight from the
    // integer.
    EXPECT_EQ(JSONDegeri(9007199254740993).metinHali(), u"9007199254740993"_s);
    EXPECT_EQ(JSONDegeri().metinHali(), u""_s);

    // Truth follows JavaScript: the text "0" and empty lists and objects are true, whereas 0, NaN,
    // null and the empty text are false.
    for (const JSONDegeri& deger :
         {JSONDegeri(1), JSONDegeri(u"0"_s), JSONDegeri(Dizi{}), JSONDegeri(Nesne{})})
        EXPECT_TRUE(deger.jsDogru());
    for (const JSONDegeri& deger :
         {JSONDegeri(), JSONDegeri(0), JSONDegeri(-0.0), JSONDegeri(std::nan("")), JSONDegeri(u""_s)})
        EXPECT_FALSE(deger.jsDogru());
}

TEST(JSONDegeri, membersAreSetWithoutTouchingCopies)
{
    JSONDegeri nesne = Nesne{{u"b"_s, 1}, {u"a"_s, nullptr}};
    const JSONDegeri kopya = nesne;
    // uye() tells a member that is null from one that is absent; the brackets give null for both,
    // which lets lookups be chained.
    EXPECT_TRUE(nesne.uye(u"a") && nesne[u"a"].nullMu());
    EXPECT_FALSE(nesne.uye(u"c"));
    EXPECT_TRUE(nesne[u"c"][u"d"].nullMu());
    nesne.ayarla(u"a"_s, 2);
    nesne.ayarla(u"aa"_s, u"x"_s);
    EXPECT_EQ(nesne.jsonMetni(), u"{\"a\":2,\"aa\":\"x\",\"b\":1}"_s);
    EXPECT_EQ(kopya.veri(), "{\"a\":null,\"b\":1}");

    JSONDegeri dizi = Dizi{1};
    // Setting a member on a list does nothing and does not turn it into an object.
    dizi.ayarla(u"a"_s, 1);
    EXPECT_TRUE(dizi == JSONDegeri(Dizi{1}));
    EXPECT_TRUE(dizi[u"a"].nullMu());

    // The argument wins where both have the key, and the result is a new value.
    EXPECT_EQ(kopya.birlestir({{u"b"_s, 3}, {u"c"_s, 4}}).veri(), "{\"a\":null,\"b\":3,\"c\":4}");
    EXPECT_EQ(JSONDegeri(Nesne::olanlar({{u"a"_s, std::nullopt}, {u"b"_s, 1}})).veri(), "{\"b\":1}");

    // Objects read from one text share their keys; changing one leaves the other alone.
    JSONDegeri liste = JSONDegeri::oku("[{\"a\":1,\"b\":2},{\"a\":3,\"b\":4}]");
    JSONDegeri ilk = liste.dizi().at(0);
    ilk.ayarla(u"c"_s, 5);
    EXPECT_EQ(ilk.veri(), "{\"a\":1,\"b\":2,\"c\":5}");
    EXPECT_EQ(liste.veri(), "[{\"a\":1,\"b\":2},{\"a\":3,\"b\":4}]");
}

} // namespace kovenar
