#include "KovenarHizmetler/Gonderim/TaslakBelgesi.h"
#include "KovenarHizmetler/Gonderim/UdfBelgeYazici.h"
#include "KovenarUyap/Udf/UdfBelgeOkuyucu.h"

#include <gtest/gtest.h>

using namespace kovenar;
using namespace kovenar::hizmet;
using UdfBelgeYazici::Hizalama;
using UdfBelgeYazici::Paragraf;

TEST(UdfBelgeYazici, satirTurleri)
{
    const Paragraf bos;
    const QList<std::pair<QString, QList<Paragraf>>> durumlar = {
        {u"\n\n\nmetin\n\n\n"_s, {{{{u"metin"_s}}, Hizalama::ikiYana}}},
        {u"a\r\n\r\n \nb"_s, {{{{u"a"_s}}, Hizalama::ikiYana}, bos, {{{u"b"_s}}, Hizalama::ikiYana}}},
        {u"a\n---"_s, {{{{u"a"_s}}, Hizalama::ikiYana}}},
        {u"# İDDİANAME"_s, {{{{u"İDDİANAME"_s, true}}, Hizalama::orta, 6}}},
        {u"# İddianame **özeti**"_s, {{{{u"İddianame özeti"_s, true}}, Hizalama::sol, 6}}},
        {u"### KONU"_s, {{{{u"KONU"_s, true}}, Hizalama::sol, 6}}},
        {u"##\u00A0KONU"_s, {{{{u"KONU"_s, true}}, Hizalama::orta, 6}}},
        {u"**SONUÇ VE İSTEM**:"_s, {{{{u"SONUÇ VE İSTEM"_s, true}}, Hizalama::orta}}},
        {u"**Sonuç**"_s, {{{{u"Sonuç"_s, true}}, Hizalama::ikiYana}}},
        {u"3) üç *eğik*"_s, {{{{u"3) üç "_s}, {u"eğik"_s, false, true}}, Hizalama::ikiYana, {}, 18}}},
        {u"* madde"_s, {{{{u"• madde"_s}}, Hizalama::ikiYana, {}, 18}}},
        {u"> alıntı **kalın**"_s,
         {{{{u"alıntı "_s, false, true}, {u"kalın"_s, true, true}}, Hizalama::ikiYana, {}, 28}}},
        {u"| Ad | Yaş |\n|---|:-:|\n| Ali | 5 |"_s,
         {{{{u"Ad    Yaş"_s}}, Hizalama::sol}, {{{u"Ali    5"_s}}, Hizalama::sol}}},
    };
    for (const auto& [metin, beklenen] : durumlar)
        EXPECT_EQ(UdfBelgeYazici::paragraflar(metin), beklenen) << metin.toStdString();
}

TEST(UdfBelgeYazici, yazilanXml)
{
    const QString bos = UdfBelgeYazici::icerikXml({});
    EXPECT_TRUE(bos.contains("<![CDATA[\n]]></content>"_L1));
    EXPECT_TRUE(bos.contains(
        "<paragraph Alignment=\"0\"><content startOffset=\"0\" length=\"1\" family=\"Times New Roman\" size=\"12\" />"_L1));
    EXPECT_TRUE(UdfBelgeYazici::icerikXml(u"> *a* b"_s)
                    .contains("<paragraph Alignment=\"3\" LeftIndent=\"28\"><content startOffset=\"0\" "
                              "length=\"1\" family=\"Times New Roman\" size=\"12\" "
                              "italic=\"true\" />"_L1));
}

// What a draft says must stay text: it may neither end the text section nor make the document unreadable.
TEST(UdfBelgeYazici, taslakMetniBelgeyeYapiEkleyemez)
{
    const QString saldiri = u"]**]**>]]>\u000C</content><elements><paragraph/></elements>"_s;
    const auto belge = uyap::UdfBelgeOkuyucu::oku(UdfBelgeYazici::icerikXml(saldiri));
    ASSERT_TRUE(belge);
    ASSERT_EQ(belge->bloklar.size(), 1);
    QString metin;
    for (const uyap::UdfRun& r : std::get<uyap::UdfParagraf>(belge->bloklar[0]).runlar)
        metin += r.metin;
    EXPECT_EQ(metin, u"]]>]] > </content><elements><paragraph/></elements>"_s);
}

TEST(TaslakBelgesi, onlyAWholeDocumentIsReadAsOne)
{
    const QString xml = UdfBelgeYazici::icerikXml(u"x"_s);
    EXPECT_EQ(TaslakBelgesi::oku(u"\n\n "_s + xml), TaslakBelgesi::oku(u"x"_s));
    EXPECT_FALSE(TaslakBelgesi::oku(u"<template> diye başlayan"_s));
    for (const QString& metin :
         {u"<template> diye başlayan"_s, u"<?xml version='1.0'?><svg/>"_s, u"Sayın <template>"_s}) {
        const auto paragraf = std::get<uyap::UdfParagraf>(TaslakBelgesi::gosterilen(metin).bloklar.value(0));
        EXPECT_EQ(paragraf.runlar.value(0).metin, metin);
    }
}
