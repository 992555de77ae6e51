/*
 * Checks how the light markup of a draft becomes UDF blocks, and that the way through XML and back
 * changes nothing. Whole blocks are compared, so an expected value names just the fields that
 * differ from their defaults, and a stray format fails as well. Text that merely looks like XML
 * has to come out as text.
 */
#include "KovenarHizmetler/Gonderim/TaslakBelgesi.h"
#include "KovenarHizmetler/Gonderim/UdfBelgeYazici.h"
#include "KovenarUyap/Udf/UdfBelgeOkuyucu.h"
#include "KovenarUyap/Udf/UdfXmlYazici.h"

#include <gtest/gtest.h>

using namespace kovenar;
using namespace kovenar::hizmet;
using namespace kovenar::uyap;
using enum UdfHizalama;

TEST(UdfBelgeYazici, satirTurleri)
{
    const auto duz = [](const QString& metin) {
        return UdfParagraf{.runlar = {{metin}}, .hizalama = ikiYana};
    };
    // A # or ## heading is centred when it is all capitals, otherwise left; ### stays left even in
    // capitals. A line that is bold throughout counts as a heading without space above, loses a
    // colon after it, and is centred only in capitals.
    const auto baslik = [](const QString& metin, UdfHizalama hizalama, double bosluk = 6) {
        return UdfParagraf{.runlar = {{metin, true}}, .hizalama = hizalama, .ustBosluk = bosluk};
    };
    const UdfParagraf bos{.runlar = {UdfRun{}}};
    // Even an empty text gives one paragraph. Blank lines at the ends vanish, and several in
    // between become one: the two after "a" leave a single bos. A numbered item keeps its "3)",
    // while "*" turns into a bullet.
    const QList<std::pair<QString, QList<UdfBlok>>> durumlar = {
        {{}, {bos}},
        {u"\n\n\nmetin\n\n\n"_s, {duz(u"metin"_s)}},
        {u"a\r\n\r\n \nb"_s, {duz(u"a"_s), bos, duz(u"b"_s)}},
        {u"a\n---"_s, {duz(u"a"_s)}},
        {u"# İDDİANAME"_s, {baslik(u"İDDİANAME"_s, orta)}},
        {u"# İddianame **özeti**"_s, {baslik(u"İddianame özeti"_s, sol)}},
        {u"### KONU"_s, {baslik(u"KONU"_s, sol)}},
        {u"##\u00A0KONU"_s, {baslik(u"KONU"_s, orta)}},
        {u"**SONUÇ VE İSTEM**:"_s, {baslik(u"SONUÇ VE İSTEM"_s, orta, 0)}},
        {u"**Sonuç**"_s, {baslik(u"Sonuç"_s, ikiYana, 0)}},
        {u"3) üç *eğik*"_s,
         {UdfParagraf{
             .runlar = {{u"3) üç "_s}, {u"eğik"_s, false, true}}, .hizalama = ikiYana, .solGirinti = 18}}},
        {u"* madde"_s, {UdfParagraf{.runlar = {{u"• madde"_s}}, .hizalama = ikiYana, .solGirinti = 18}}},
        {u"> alıntı **kalın**"_s,
         {UdfParagraf{.runlar = {{u"alıntı "_s, false, true}, {u"kalın"_s, true, true}},
                      .hizalama = ikiYana,
                      .solGirinti = 28}}},
    };
    for (const auto& [metin, beklenen] : durumlar)
        EXPECT_TRUE(UdfBelgeYazici::bloklar(metin) == beklenen) << metin.toStdString();
}

// What a draft says must stay text: it may neither end the text section nor make the document unreadable.
TEST(UdfBelgeYazici, taslakMetniBelgeyeYapiEkleyemez)
{
    // The bold marks split the first "]]>" over three runs, so it only comes together once they
    // are written one after another. The form feed is not allowed in XML 1.0 and comes back as a
    // space.
    const QString saldiri = u"]**]**>]]>\u000C</content><elements><paragraph/></elements>"_s;
    const auto belge = UdfBelgeOkuyucu::oku(UdfBelgeYazici::icerikXml(saldiri));
    ASSERT_TRUE(belge);
    ASSERT_EQ(belge->bloklar.size(), 1);
    QString metin;
    for (const UdfRun& r : std::get<UdfParagraf>(belge->bloklar[0]).runlar)
        metin += r.metin;
    EXPECT_EQ(metin, u"]]>]]> </content><elements><paragraph/></elements>"_s);
}

// An empty cell moves no sum to the left.
TEST(TaslakBelgesi, aTableOfADraftIsTheDocumentsOwn)
{
    const auto belge =
        TaslakBelgesi::oku(u"Hesap:\n| Kalem | Süre | Tutar |\n|---|:-:|--:|\n| Faiz | | 1.250 |\n"
                           u"| **Toplam** |\n\n|son|"_s);
    ASSERT_TRUE(belge);
    const auto hucre = [](const QString& metin, bool kalin = false) {
        return UdfHucre{{UdfParagraf{.runlar = {{metin, kalin}}}}};
    };
    // The row of dashes is no row of the table. The empty cell of "Faiz" keeps its place, and the
    // short "Toplam" row is filled up to three cells.
    const UdfTablo hesap{.satirlar = {{hucre(u"Kalem"_s), hucre(u"Süre"_s), hucre(u"Tutar"_s)},
                                      {hucre(u"Faiz"_s), hucre({}), hucre(u"1.250"_s)},
                                      {hucre(u"Toplam"_s, true), hucre({}), hucre({})}},
                         .sutunlar = {100, 100, 100}};
    ASSERT_EQ(belge->bloklar.size(), 4);
    EXPECT_TRUE(belge->bloklar[1] == UdfBlok(hesap));
    // A single row between bars is a table even without a row of dashes.
    EXPECT_TRUE(std::holds_alternative<UdfTablo>(belge->bloklar[3]));
    const auto yeniden = TaslakBelgesi::oku(UdfXmlYazici::yaz(*belge));
    ASSERT_TRUE(yeniden);
    EXPECT_TRUE(yeniden->bloklar == belge->bloklar) << "what is filed is what was shown";
}

TEST(TaslakBelgesi, onlyAWholeDocumentIsReadAsOne)
{
    const QString xml = UdfBelgeYazici::icerikXml(u"x"_s);
    EXPECT_EQ(TaslakBelgesi::oku(u"\n\n "_s + xml), TaslakBelgesi::oku(u"x"_s));
    EXPECT_FALSE(TaslakBelgesi::oku(u"<template> diye başlayan"_s));
    // Neither a template tag in a sentence nor XML with another root is a document; gosterilen()
    // then shows the input unchanged as one paragraph.
    for (const QString& metin :
         {u"<template> diye başlayan"_s, u"<?xml version='1.0'?><svg/>"_s, u"Sayın <template>"_s}) {
        const auto paragraf = std::get<UdfParagraf>(TaslakBelgesi::gosterilen(metin).bloklar.value(0));
        EXPECT_EQ(paragraf.runlar.value(0).metin, metin);
    }
}
