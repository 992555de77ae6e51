/*
 * Checks the account summary: the initials made from a name, and the JSON form that has to give
 * back an equal account when read.
 */
#include "Kovenar/Servisler/HesapGorunumu.h"

#include <gtest/gtest.h>

using namespace kovenar;
using arayuz::HesapGorunumu;

TEST(HesapGorunumu, initialsLeaveTitlesOut)
{
    // Titles and repeated spaces are skipped, and the first two remaining words count: "ilk  son
    // üç" gives İS. Capitals follow Turkish, so i becomes İ and ı becomes I.
    const std::pair<QString, QString> durumlar[] = {
        {u"Dr. ilk son"_s, u"İS"_s}, {u"ışık"_s, u"I"_s}, {u"ilk  son üç"_s, u"İS"_s},
        {u"Av. Dr."_s, u""_s},       {u""_s, u""_s},
    };
    for (const auto& [ad, beklenen] : durumlar)
        EXPECT_EQ(HesapGorunumu{.ad = ad}.basHarfler(), beklenen) << ad.toStdString();
}

TEST(HesapGorunumu, isRememberedAsAWhole)
{
    const HesapGorunumu hesap{.ad = u"A"_s,
                              .hesapTuru = HesapTuru::avukat,
                              .ozellikler = {u"vatandas"_s, u"arac"_s, u"uyap"_s},
                              .kullaniciId = u"7"_s};
    EXPECT_EQ(HesapGorunumu::coz(hesap.jsonDegeri()), hesap);
    EXPECT_EQ(hesap.kaynakBaglami().ozellikler, (QStringList{u"arac"_s, u"uyap"_s, u"vatandas"_s}));

    JSONDegeri eksik = hesap.jsonDegeri();
    // An unknown account kind voids the whole record rather than just that member.
    eksik.ayarla(u"hesapTuru"_s, u"noter"_s);
    EXPECT_FALSE(HesapGorunumu::coz(eksik));
}
