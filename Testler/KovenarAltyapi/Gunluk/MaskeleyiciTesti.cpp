/*
 * Feeds sample texts to the masker and compares the whole result, so a row fails both when a
 * secret stays and when harmless text around it is lost. The first test relies on the built-in
 * patterns alone, the second passes a list of registered secrets as well.
 */
#include "KovenarAltyapi/Gunluk/Maskeleyici.h"

#include <gtest/gtest.h>

using namespace kovenar;
using altyapi::Maskeleyici;

TEST(Maskeleyici, GizliyiAlirGerisiniBirakir)
{
    // Digit runs show the borders: nine digits stay, ten or thirteen become [sayı], and eleven
    // become [tc] even when they start like a phone number. The same phone number written with
    // spaces is [telefon].
    const std::pair<QString, QString> ornekler[] = {
        {u"authorization: bearer abc.DEF-1_~+/="_s, u"authorization: Bearer [jeton]"_s},
        {u"x eyJhbGciOiJ.eyJzdWIiOiI.c2lnbmF0dXJl y"_s, u"x [jeton] y"_s},
        {u"k=0123456789ABCDEF0123456789abcdef01234567."_s, u"k=[anahtar]."_s},
        {u"12345678901234567890123456789012"_s, u"[anahtar]"_s},
        {u"/giris?sifre=gizli1&ad=Ali"_s, u"/giris?sifre=[gizli]&ad=Ali"_s},
        {u"şifre=çokgizli; Şifre: x"_s, u"şifre=[gizli]; Şifre: [gizli]"_s},
        {uR"({"Password": "p4ss", "n": 1})"_s, uR"({"Password": "[gizli]", "n": 1})"_s},
        {QChar(0xD83D) + u" a@b.tr 10000000146"_s, u"\uFFFD [eposta] [tc]"_s},
        {u"pinle=1 spin=2"_s, u"pinle=1 spin=2"_s},
        {u"TR33 0006 1005 1978 6457 8413 26 hesabı"_s, u"[iban] hesabı"_s},
        {u"ali.veli+x@buro.av.tr yazdı"_s, u"[eposta] yazdı"_s},
        {u"0532 123 45 67, +90 532 123 4567"_s, u"[telefon], [telefon]"_s},
        {u"05321234567 5321234567 10000000146"_s, u"[tc] [sayı] [tc]"_s},
        {u"123456789 1234567890123"_s, u"123456789 [sayı]"_s},
        {u"2023/123 Esas, 2019 / 7, 2023/1/2, 12023/5"_s,
         u"[dosya-no] Esas, [dosya-no], 2023/1/2, 12023/5"_s},
        {uR"(c:\Users\Ayşe Yılmaz\Desktop)"_s, uR"(c:\Users\[kullanıcı]\Desktop)"_s},
        {u"/home/ayse/belge.udf /Users/ali/x"_s, u"/home/[kullanıcı]/belge.udf /Users/[kullanıcı]/x"_s},
        {u"bağlandı (port 8765)"_s, u"bağlandı (port 8765)"_s},
    };
    for (const auto& [metin, beklenen] : ornekler)
        EXPECT_EQ(Maskeleyici().maskele(metin, {}).toStdString(), beklenen.toStdString());
}

TEST(Maskeleyici, KayitliGizlilerOnceGider)
{
    // The first has seven characters and is left alone; the second has eight and is masked. Its
    // dot, plus and bracket must match literally, not as a pattern.
    const QStringList gizliler{u"kısacık"_s, u"a.b+c(12"_s};
    EXPECT_EQ(Maskeleyici().maskele(u"kısacık a.b+c(12 a.b+c(12"_s, gizliler), u"kısacık [gizli] [gizli]"_s);
}
