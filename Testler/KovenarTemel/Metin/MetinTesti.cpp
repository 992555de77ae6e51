/*
 * Checks how numbers and sizes are written and read, and how Turkish text is cased, sorted,
 * measured and trimmed. The number readers take a text as a whole or give an empty optional. The
 * text functions go by Turkish letters and by characters as a reader sees them, not by UTF-16
 * units. The larger tests are tables of input and expected output, where a new case is one more
 * row.
 */
#include "KovenarTemel/Metin/BoyutMetni.h"
#include "KovenarTemel/Metin/GorunurMetin.h"
#include "KovenarTemel/Metin/Metin.h"
#include "KovenarTemel/Metin/SayiMetni.h"
#include "KovenarTemel/Metin/SayiOkuma.h"
#include "KovenarTemel/Metin/TurkceMetin.h"

#include <gtest/gtest.h>

#include <QStringList>

#include <algorithm>
#include <cmath>
#include <limits>

using namespace kovenar;

TEST(SayiMetni, HerOkuyanaGoreYazilir)
{
    struct Ornek
    {
        double sayi;
        QStringView enKisa;
        // Whole numbers get a closing .0 here; exponent forms, nan and inf are the same as in the
        // shortest form.
        QStringView ondalikli;
    };
    const Ornek ornekler[] = {
        {3, u"3", u"3.0"},
        {-7, u"-7", u"-7.0"},
        {0, u"0", u"0.0"},
        {2.5, u"2.5", u"2.5"},
        {42.52, u"42.52", u"42.52"},
        {100000, u"100000", u"100000.0"},
        {0.0001, u"0.0001", u"0.0001"},
        {9007199254740991, u"9007199254740991", u"9007199254740991.0"},
        {1e20, u"1e+20", u"1e+20"},
        {1e21, u"1e+21", u"1e+21"},
        {std::nan(""), u"nan", u"nan"},
        {std::numeric_limits<double>::infinity(), u"inf", u"inf"},
    };
    for (const auto& ornek : ornekler) {
        EXPECT_EQ(enKisaMetin(ornek.sayi), ornek.enKisa) << ornek.sayi;
        EXPECT_EQ(ondalikliMetin(ornek.sayi), ornek.ondalikli) << ornek.sayi;
    }
    // The shortest text must still read back as exactly the same double. 0.1 + 0.2 needs 17 digits
    // for that, and the list also holds the smallest and the largest positive double.
    for (const double sayi : {0.1 + 0.2, 1.0 / 3, 5e-324, 1.7976931348623157e308, 123456789.123456})
        EXPECT_EQ(enKisaMetin(sayi).toDouble(), sayi);
    EXPECT_EQ(sayiMetni(1234567), u"1.234.567"_s);
    EXPECT_EQ(sayiMetni(999), u"999"_s);
}

TEST(SayiOkuma, YalnizTamSayiyiAlir)
{
    constexpr auto yok = std::nullopt;
    struct Ornek
    {
        QStringView metin;
        std::optional<qint64> tamsayi;
        std::optional<double> ondalik;
    };
    // Signs are allowed, but spaces, units, decimal commas and digits outside ASCII are not. 1e3
    // is whole in value yet refused as an integer because of its form. 1e999 is refused and does
    // not become infinity. One above the largest qint64 fails only as an integer.
    const Ornek ornekler[] = {
        {u"12", 12, 12.0},
        {u"+5", 5, 5.0},
        {u"-65536", -65536, -65536.0},
        {u"11.5", yok, 11.5},
        {u"1e3", yok, 1000.0},
        {u"", yok, yok},
        {u"+", yok, yok},
        {u"+-5", yok, yok},
        {u" 5", yok, yok},
        {u"5 ", yok, yok},
        {u"12pt", yok, yok},
        {u"1,5", yok, yok},
        {u"٣", yok, yok},
        {u"inf", yok, yok},
        {u"nan", yok, yok},
        {u"1e999", yok, yok},
        {u"9223372036854775807", std::numeric_limits<qint64>::max(), 9223372036854775807.0},
        {u"9223372036854775808", yok, 9223372036854775808.0},
    };
    for (const auto& ornek : ornekler) {
        EXPECT_EQ(katiTamsayi(ornek.metin), ornek.tamsayi) << ornek.metin.toString().toStdString();
        EXPECT_EQ(katiOndalik(ornek.metin), ornek.ondalik) << ornek.metin.toString().toStdString();
    }
}

TEST(TurkceMetin, HarfBoyu)
{
    EXPECT_EQ(trKucuk(u"IĞDIR İCRA DAİRESİ"_s), u"ığdır icra dairesi"_s);
    EXPECT_EQ(trKucuk(u"I\u0307STANBUL"_s), u"istanbul"_s);
    EXPECT_EQ(trBuyuk(u"ığdır icra dairesi ş"_s), u"IĞDIR İCRA DAİRESİ Ş"_s);
}

TEST(TurkceMetin, Siralar)
{
    // Letters decide first, with ı before i and ç, ö, ş and ü after their plain forms. A
    // circumflex counts only between words otherwise equal, so kâr stands between kar and karar.
    // Case comes last, with icra before İcra.
    const QStringList sirali{u""_s,       u" a"_s,    u"1. Daire"_s, u"âlem"_s,  u"Anayasa"_s, u"Çek"_s,
                             u"çekler"_s, u"Iğdır"_s, u"ırak"_s,     u"icra"_s,  u"İcra"_s,    u"İdare"_s,
                             u"kar"_s,    u"kâr"_s,   u"karar"_s,    u"ot"_s,    u"öz"_s,      u"sanat"_s,
                             u"şart"_s,   u"Türk"_s,  u"ütü"_s,      u"vergi"_s, u"yargı"_s,   u"zabıt"_s};
    QStringList karisik = sirali;
    std::reverse(karisik.begin(), karisik.end());
    // A stable sort keeps the order of elements that compare as equal. Starting from the reversed
    // list, any two neighbours that trKarsilastir fails to tell apart stay the wrong way round and
    // show up below.
    std::stable_sort(karisik.begin(), karisik.end(),
                     [](const QString& a, const QString& b) { return trKarsilastir(a, b) < 0; });
    EXPECT_EQ(karisik.join(u'|').toStdString(), sirali.join(u'|').toStdString());
    // ç as one code point and as c with a combining cedilla are the same letter.
    EXPECT_EQ(trKarsilastir(u"c\u0327ek", u"çek"), 0);
}

TEST(GorunurMetin, GorunenKarakterleriSayar)
{
    struct Ornek
    {
        QString metin;
        qsizetype uzunluk;
        QString ilkIki;
    };
    // A base letter with its accent, a \r\n pair, a joined emoji family, a flag and a hand with a
    // skin tone each count as one. Cutting after two must not split any of them, and a shorter
    // text comes back whole.
    const Ornek ornekler[] = {
        {u""_s, 0, u""_s},
        {u"şğ"_s, 2, u"şğ"_s},
        {u"abc"_s, 3, u"ab"_s},
        {u"ae\u0301b"_s, 3, u"ae\u0301"_s},
        {u"a\r\nb"_s, 3, u"a\r\n"_s},
        {u"👩‍👩‍👧ı🇹🇷👍🏽"_s, 4, u"👩‍👩‍👧ı"_s},
    };
    for (const auto& ornek : ornekler) {
        EXPECT_EQ(gorunurUzunluk(ornek.metin), ornek.uzunluk) << ornek.metin.toStdString();
        EXPECT_EQ(ilkGorunur(ornek.metin, 2), ornek.ilkIki) << ornek.metin.toStdString();
    }
}

TEST(GorunurMetin, KenardakiBosluklariAtarSatirSonunuBirakir)
{
    // The no-break space counts as blank too. The line end stays, although the space after it is
    // removed.
    EXPECT_EQ(kenarBosluksuz(u" \t\u00a0a b\n "), u"a b\n"_s);
    EXPECT_EQ(kenarBosluksuz(u" \t "), u""_s);
}

TEST(BoyutMetni, ChoosesTheUnitAfterRounding)
{
    // Units step by 1000, with no decimals for KB, one for MB and two for GB. 999,600 bytes would
    // round to 1000 KB, so it moves up and is written as 1,0 MB.
    const std::pair<qint64, QString> boyutlar[] = {{999, u"999 bayt"_s},
                                                   {48'200, u"48 KB"_s},
                                                   {999'600, u"1,0 MB"_s},
                                                   {1'240'000, u"1,2 MB"_s},
                                                   {3'450'000'000, u"3,45 GB"_s}};
    for (const auto& [bayt, metin] : boyutlar)
        EXPECT_EQ(boyutMetni(bayt), metin);
}
