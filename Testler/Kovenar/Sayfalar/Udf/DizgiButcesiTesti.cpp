/*
 * Checks the limits that keep an overlong document from freezing the editor. The budget judges
 * parsed blocks before any layout, and the reader itself refuses text beyond what could be shown
 * even plain.
 */
#include "Kovenar/Sayfalar/Udf/DizgiButcesi.h"

#include "Testler/Ciftler/UdfUretici.h"

#include <gtest/gtest.h>

using namespace kovenar;
using namespace kovenar::arayuz;
using namespace kovenar::deneme;
using namespace kovenar::uyap;

namespace {

// In words, as people write.
UdfBlok yazi(int harf)
{
    // The phrase has 21 letters, so one repeat more than the quotient is enough before cutting:
    // for 140 it is 7 repeats, 147 letters, cut to 140.
    return udfParagraf(u"müvekkil adına beyan "_s.repeated(harf / 21 + 1).left(harf));
}

TEST(DizgiButcesi, anHonestDocumentFitsAndNoneThatWouldHoldTheWindow)
{
    // 700,000 letters in 5,000 paragraphs, with 50 small tables, must still pass.
    QList<UdfBlok> ikiYuzSayfa(5'000, yazi(140));
    ikiYuzSayfa += QList<UdfBlok>(50, udfTablo(QList<QStringList>(10, {u"Tarih"_s, u"İşlem"_s, u"Tutar"_s})));
    EXPECT_TRUE(DizgiButcesi().yeter(ikiYuzSayfa));

    QList<UdfBlok> yaziTipleri;
    for (int i = 0; i < 1'000; ++i)
        yaziTipleri.append(UdfParagraf{.runlar = {{.metin = u"a"_s, .aile = u"F%1"_s.arg(i)}}});
    QList<UdfBlok> icIce(500, yazi(2'000));
    // Each turn puts the whole list into a table of one cell, so the million letters end up eight
    // tables deep.
    for (int i = 0; i < 8; ++i)
        icIce = {UdfTablo{.satirlar = {{{icIce}}}, .sutunlar = {100}}};
    // Each too long for Qt, though none has much to read.
    const auto uzun = [](UdfParagraf paragraf, int adet) { return QList<UdfBlok>(adet, paragraf); };
    const QString metin = u"beyan "_s.repeated(300);
    for (const QList<UdfBlok>& agir :
         {uzun({.runlar = {{.metin = metin, .punto = 100}}}, 1'000),
          uzun({.runlar = {{.metin = metin}}, .satirAraligi = 900}, 1'000),
          uzun({.runlar = {{.metin = u"a"_s}}, .ustBosluk = 800}, 6'000),
          uzun({.runlar = {{.metin = u"a\u2028"_s.repeated(1'000)}}}, 1'000), yaziTipleri, icIce,
          QList<UdfBlok>(70, udfParagraf(QString(49'000, u'x'))), QList<UdfBlok>{yazi(900'000)},
          icIceTablolar(9), QList<UdfBlok>{udfTablo(QList<QStringList>(4'000, QStringList(5, u"a"_s)))}})
        EXPECT_FALSE(DizgiButcesi().yeter(agir));
}

TEST(DizgiButcesi, aTextThatCouldNotEvenBeShownPlainIsNoDocument)
{
    // The paragraphs all point at the same 2,000 letters. The input stays small while the text to
    // be shown grows with `adet`: 3,000 give six million letters, 5,000 give ten.
    const auto belge = [](int adet) {
        return UdfBelgeOkuyucu::oku(
            u"<template><content><![CDATA[%1]]></content><elements>%2</elements></template>"_s.arg(
                QString(2'000, u'x'),
                uR"(<paragraph><content startOffset="0" length="2000"/></paragraph>)"_s.repeated(adet)));
    };
    EXPECT_TRUE(belge(3'000));
    EXPECT_FALSE(belge(5'000));
}

} // namespace
