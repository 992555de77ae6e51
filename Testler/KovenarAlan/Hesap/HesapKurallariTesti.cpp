/*
 * Pins the account rules with tables: passwords, e-mail addresses, account kinds and shared card
 * grants. Each row gives an input and the exact outcome, and the order of the checks shows where
 * one input breaks two rules. The grant tests cover both changing one right and reading the list
 * the server sends.
 */
#include "KovenarAlan/Hesap/HesapTuru.h"
#include "KovenarAlan/Hesap/SifreKurali.h"
#include "KovenarAlan/Ortak/OrtakYetki.h"

#include <gtest/gtest.h>

using namespace kovenar;

TEST(HesapKurallari, theFirstBrokenPasswordRuleIsTold)
{
    const QString uzun = u"Şifre çok uzun (en fazla 72 karakter)."_s;
    const QString bosluk = u"Şifre boşlukla başlayamaz veya bitemez."_s;
    // The minimum of 8 counts visible characters, the maximum of 72 counts UTF-8 bytes. So 40
    // times ş plus a digit is too long at 81 bytes with only 41 characters. Three family emoji
    // plus "1a" take 77 bytes but are just 5 visible characters, and the answer is the basic rule,
    // which is therefore checked first. Digits of other scripts count as digits.
    const std::pair<QString, std::optional<QString>> durumlar[] = {
        {u"abcdefg1"_s, {}},
        {u"abcdef1"_s, SifreKurali::kuralMetni()},
        {u"abcdefgh"_s, SifreKurali::kuralMetni()},
        {u"12345678"_s, SifreKurali::kuralMetni()},
        {u"şğüıöç٣٤"_s, {}},
        {QString(71, u'a') + u'1', {}},
        {QString(72, u'a') + u'1', uzun},
        {QString(40, u'ş') + u'1', uzun},
        {u"👨‍👩‍👧‍👦👨‍👩‍👧‍👦👨‍👩‍👧‍👦1a"_s,
         SifreKurali::kuralMetni()},
        {u"abc def1"_s, {}},
        {u" abcdef1"_s, bosluk},
        {u"abcdef1\n"_s, bosluk},
    };
    for (const auto& [sifre, beklenen] : durumlar)
        EXPECT_EQ(SifreKurali::denetle(sifre), beklenen) << sifre.toStdString();
}

TEST(HesapKurallari, grantsAreStricterAboutAddressesThanSignIn)
{
    struct Durum
    {
        QString eposta;
        bool giris, yetki;
    };
    // Sign-in lets a final newline, a digit in the last label, a semicolon and the Kelvin sign
    // pass; a grant refuses all four. No row is accepted for a grant but refused at sign-in.
    const Durum durumlar[] = {
        {u"a.b@c.com.tr"_s, true, true}, {u"a@b.TR"_s, true, true},       {u"a@b.t"_s, false, false},
        {u"a@b"_s, false, false},        {u"a@@b.tr"_s, false, false},    {u"a b@c.tr"_s, false, false},
        {u"a@b.tr\n"_s, true, false},    {u"a@b.tr "_s, false, false},    {u"a@b.t2"_s, true, false},
        {u"a;b@c.tr"_s, true, false},    {u"a@b.t\u212A"_s, true, false},
    };
    for (const auto& [eposta, giris, yetki] : durumlar) {
        EXPECT_EQ(SifreKurali::epostaGecerli(eposta), giris) << eposta.toStdString();
        EXPECT_EQ(epostaGecerliMi(eposta), yetki) << eposta.toStdString();
    }
}

TEST(HesapKurallari, accountKindsMatchExactly)
{
    EXPECT_EQ(hamdan<HesapTuru>(u"bilirkisi"), HesapTuru::bilirkisi);
    // Neither case nor surrounding space is forgiven.
    EXPECT_FALSE(hamdan<HesapTuru>(u"Avukat"));
    EXPECT_FALSE(hamdan<HesapTuru>(u"avukat "));
    EXPECT_EQ(hesapTuruAdi(HesapTuru::savci), u"Savcı"_s);
}

TEST(OrtakYetki, signingIncludesQuerying)
{
    using Alan = OrtakYetkiAlani;
    using Yetkiler = OrtakYetkiSatiri::Yetkiler;
    struct Durum
    {
        Yetkiler once;
        Alan alan;
        bool acik;
        Yetkiler sonra;
    };
    // The pairs are {sorgu, imza}. Turning signing on brings querying with it, and turning
    // querying off takes signing away. Turning signing off leaves querying as it was.
    const Durum durumlar[] = {
        {{false, false}, Alan::imza, true, {true, true}},
        {{true, true}, Alan::sorgu, false, {false, false}},
        {{true, true}, Alan::imza, false, {true, false}},
        {{false, true}, Alan::imza, false, {false, false}},
        {{false, false}, Alan::sorgu, true, {true, false}},
    };
    for (const auto& [once, alan, acik, sonra] : durumlar) {
        const OrtakYetkiSatiri satir{.sorgu = once.sorgu, .imza = once.imza};
        EXPECT_EQ(satir.yeniYetkiler(alan, acik), sonra);
        // Signing cannot remain without querying, so losing querying means that no right is left.
        EXPECT_EQ(satir.yetkisizKalirMi(alan, acik), !sonra.sorgu);
    }
}

TEST(OrtakYetki, grantsThatWaitComeFirst)
{
    const auto verilen = OrtakBanaVerilen::coz(JSONDegeri::oku(
        R"([{"sahipId":1},{"sahipId":2,"durum":"beklemede"},{"sahipId":""},{"sahipId":"3","durum":""}])"));
    EXPECT_FALSE(verilen.kartSahibiOlabilir);
    ASSERT_EQ(verilen.yetkiler.size(), 3);
    // The waiting grant of owner 2 moves to the front, while 1 and 3 keep their order. A missing
    // or empty durum is read as "kabul".
    EXPECT_EQ(verilen.yetkiler[0].sahipId, u"2"_s);
    EXPECT_EQ(verilen.yetkiler[1].sahipId, u"1"_s);
    EXPECT_EQ(verilen.yetkiler[2].durum, u"kabul"_s);
    EXPECT_EQ(verilen.yetkiler[2].gorunenAd(), u"Adı girilmemiş hesap"_s);
    EXPECT_EQ(OrtakVerilenYetki::bekleyenSayisi(verilen.yetkiler), 1);
}
