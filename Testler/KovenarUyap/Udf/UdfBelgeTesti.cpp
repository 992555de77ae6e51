/*
 * Tests reading and writing of UDF documents, which are an XML text plus elements that point into
 * it by offset and length. Most cases go through one of two paths: XML built here is read into a
 * UdfBelge and compared with an expected model or its texts, or a model is written and read again
 * and must come out equal. What a reader could not keep is listed in yitenler, so loss is checked
 * as well as content. Later cases feed in odd encodings, oversized requests and randomly damaged
 * files, which must be refused or survived without a crash. The small builders and extractors at
 * the top are shared by all of this.
 */
#include "KovenarTemel/Dosya/Zip.h"
#include "KovenarUyap/Udf/UdfBelgeOkuyucu.h"
#include "KovenarUyap/Udf/UdfOkuyucu.h"
#include "KovenarUyap/Udf/UdfXmlYazici.h"

#include "Testler/Ciftler/YabanciUdf.h"

#include <QStringEncoder>

#include <gtest/gtest.h>

#include <random>

using namespace kovenar;
using namespace kovenar::uyap;

namespace {

UdfBlok paragraf(const QString& metin)
{
    return UdfParagraf{.runlar = {UdfRun{.metin = metin}}};
}

// A document with everything that the model can say.
UdfBelge herSey()
{
    // Used for the exact round trip and also as the sound original that the damage test breaks, so
    // a new property of the model belongs here to be covered by both.
    const UdfRun bicimli{.metin = u"ĞÜŞİÖÇ\tğüşıöç"_s,
                         .kalin = true,
                         .italik = true,
                         .altiCizili = true,
                         .ustuCizili = true,
                         .punto = 11.5,
                         .aile = u"Arial & \"Ince\" <1>"_s,
                         .renk = 0xC00000};
    // The length is given because the bytes contain a zero, at which a plain C string would end.
    const UdfRun gorsel{.gorsel = QByteArray("\x89PNG\x00\xFF", 6), .gorselBoyut = UdfBoyut{120.5, 80}};
    // The run "a]]>b" holds the mark that ends a CDATA section, so the writer cannot put it into
    // the text unchanged.
    const UdfParagraf dolu{.runlar = {bicimli,
                                      {.metin = u"²"_s, .ustSimge = true},
                                      gorsel,
                                      {.metin = u"a]]>b"_s},
                                      {.metin = u"x"_s, .altSimge = true}},
                           .hizalama = UdfHizalama::ikiYana,
                           .solGirinti = 18,
                           .sagGirinti = 3.25,
                           .ilkSatirGirinti = -18,
                           .satirAraligi = 0.5,
                           .ustBosluk = 6,
                           .altBosluk = 7.1,
                           .sekmeDurak = 35.5,
                           .sekmeler = u"35.5:2:0,136.0:1:1"_s};
    const UdfTablo icTablo{.satirlar = {{{{paragraf(u"iç"_s)}, 1}}}, .sutunlar = {1}, .kenarlikli = false};
    // The number after a cell's blocks is its column span: 2 + 1 in the first row and 1 + 1 + 1 in
    // the second both fill the three widths below. Row heights are keyed by row index, so only the
    // second row has one.
    const UdfTablo tablo{.satirlar = {{{{paragraf(u"1"_s), icTablo}, 2}, {{paragraf({})}, 1}},
                                      {{{dolu}, 1}, {{paragraf(u"2"_s)}, 1}, {{paragraf(u"3"_s)}, 1}}},
                         .sutunlar = {100, 50, 250},
                         .satirYukseklikleri = {{1, 40.25}}};
    // The header attribute holds a tab and a line break on purpose: an XML parser turns these into
    // spaces in an attribute unless they are written as character references.
    return {.bloklar = {dolu, paragraf(u"Satır\u2028\u2028sonu"_s), tablo, UdfParagraf{.runlar = {gorsel}},
                        paragraf({})},
            .sayfa = {true, 10, 20.5, 0, -4, u"A & 4"_s, 12, 13},
            .ustBilgi = {paragraf(u"T.C."_s), tablo},
            .altBilgi = {paragraf(u"Sayfa"_s)},
            .ustBilgiOznitelik = QMap<QString, QString>{{u"pageNumber-fontFace"_s, u"a\tb\n<\"&>"_s}},
            .altBilgiOznitelik = QMap<QString, QString>{}};
}

QString xml(const QString& metin, const QString& ogeler, const QString& ek = {})
{
    // Offsets in the elements count characters from the start of the given text. The text goes
    // into CDATA as it stands, so it must not contain "]]>"; extra sections land between content
    // and elements.
    return u"<template><content><![CDATA["_s + metin + u"]]></content>"_s + ek + u"<elements>"_s + ogeler +
           u"</elements></template>"_s;
}

// The texts of the body's paragraphs, runs divided by "/".
QStringList metinler(const std::optional<UdfBelge>& belge)
{
    // An unreadable document gives an empty list, which differs from one empty paragraph, a list
    // with one empty string. A table among the top-level blocks makes std::get throw, so this is
    // for paragraphs only.
    QStringList sonuc;
    for (const UdfBlok& b : belge ? belge->bloklar : QList<UdfBlok>()) {
        QStringList runlar;
        for (const UdfRun& r : std::get<UdfParagraf>(b).runlar)
            runlar += r.metin;
        sonuc += runlar.join(u'/');
    }
    return sonuc;
}

UdfTablo ilkTablo(const std::optional<UdfBelge>& belge)
{
    // Throws if the document was not read or its first block is not a table, which fails the test
    // at once.
    return std::get<UdfTablo>(belge.value().bloklar.value(0));
}

QList<qint64> kapsamlar(const QList<UdfHucre>& satir)
{
    QList<qint64> sonuc;
    for (const UdfHucre& h : satir)
        sonuc += h.yatay;
    return sonuc;
}

} // namespace

TEST(UdfBelge, herOzellikYazilipOkununcaAyniKalir)
{
    const UdfBelge belge = herSey();
    const QString yazilan = UdfXmlYazici::yaz(belge);
    EXPECT_EQ(UdfBelgeOkuyucu::oku(yazilan), belge);
    // Writing what was read must give the same characters again, so repeated saving does not
    // drift.
    EXPECT_EQ(UdfXmlYazici::yaz(*UdfBelgeOkuyucu::oku(yazilan)), yazilan);
    EXPECT_EQ(UdfBelgeOkuyucu::okuUdf(zipYaz({{u"content.xml"_s, yazilan.toUtf8()}})), belge);
    // An empty model has no blocks, but what is written for it reads as the blank document.
    EXPECT_EQ(UdfBelgeOkuyucu::oku(UdfXmlYazici::yaz({})), UdfBelge::bos());
}

TEST(UdfBelge, whatOtherEditorsWroteReadsTheSameForThemAfterwards)
{
    // Twenty seeds in two variants give forty foreign documents. A separate reader looks at the
    // original and at our rewriting, so an error shared by our own reader and writer still shows.
    for (unsigned tohum = 0; tohum < 20; ++tohum) {
        for (const bool sablondan : {true, false}) {
            const QByteArray asil = deneme::YabanciUdf(tohum).xml(sablondan);
            const auto belge = UdfBelgeOkuyucu::oku(asil);
            ASSERT_TRUE(belge && belge->yitenler.isEmpty());
            const QByteArray yazilan = UdfXmlYazici::yaz(*belge).toUtf8();
            const QStringList once = deneme::baskaOkuyucu(asil), sonra = deneme::baskaOkuyucu(yazilan);
            // Without this a reader that found nothing would let the comparison pass.
            ASSERT_GT(once.size(), 15);
            // value(i) gives an empty string past the end, so a shorter result fails at the first
            // missing line; the size check below finds extra ones.
            for (qsizetype i = 0; i < once.size(); ++i)
                ASSERT_EQ(sonra.value(i).toStdString(), once[i].toStdString()) << i;
            EXPECT_EQ(sonra.size(), once.size());
            EXPECT_TRUE(UdfBelgeOkuyucu::oku(yazilan) == belge);
        }
    }
}

TEST(UdfBelge, aListsNumberAndAFieldsNameStayWhileTheySayWhatIsShown)
{
    // "ab" serves the two numbered paragraphs, and "alan" at offset 2 is the field's text, which
    // the data section replaces with "değer".
    const QString asil = xml(u"abalan"_s,
                             u"<paragraph Numbered='true'><content startOffset='0' length='1'/></paragraph>"
                             "<paragraph Numbered='true'><content startOffset='1' length='1'/></paragraph>"
                             "<paragraph><field fieldName='x' startOffset='2' length='4'/></paragraph>"_s,
                             u"<data><x>değer</x></data>"_s);
    // Edits the document, saves it and returns how many paragraphs are still written as numbered
    // and how many fields are left. The shown text must survive in each case; run borders may
    // move, so the slashes are taken out.
    const auto yaz = [&](auto degistir) {
        auto belge = UdfBelgeOkuyucu::oku(asil).value();
        degistir(belge.bloklar);
        const QString yazilan = UdfXmlYazici::yaz(belge);
        EXPECT_EQ(metinler(UdfBelgeOkuyucu::oku(yazilan)).join(u'|').remove(u'/'),
                  metinler(belge).join(u'|').remove(u'/'));
        return std::pair(int(yazilan.count(u"Numbered=\"true\"")), int(yazilan.count(u"<field")));
    };
    const auto ilkRun = [](UdfBlok& blok) -> UdfRun& { return std::get<UdfParagraf>(blok).runlar[0]; };
    EXPECT_EQ(yaz([](auto&) {}), std::pair(2, 1));
    // The remaining paragraph shows "2. " but would be counted as 1, so its number has to become
    // ordinary text.
    EXPECT_EQ(yaz([](auto& bloklar) { bloklar.removeFirst(); }), std::pair(0, 1)) << "2. comes first";
    // A number she retyped in another form no longer matches the count, and the following one
    // loses its numbering too.
    EXPECT_EQ(yaz([&](auto& bloklar) { ilkRun(bloklar[0]).metin = u"1) "_s; }), std::pair(0, 1));
    // Text added after or before the value leaves the field in place; only when the value itself
    // is gone, as with "eder" below, is the field given up.
    EXPECT_EQ(yaz([&](auto& bloklar) { ilkRun(bloklar[2]).metin += u'i'; }), std::pair(2, 1));
    EXPECT_EQ(yaz([&](auto& bloklar) { ilkRun(bloklar[2]).metin.prepend(u"asıl "_s); }), std::pair(2, 1));
    EXPECT_EQ(yaz([&](auto& bloklar) { ilkRun(bloklar[2]).metin = u"eder"_s; }), std::pair(2, 0));
}

TEST(UdfYazici, kosanMetinVeYerler)
{
    // Even an empty document gets one paragraph of length 1, which covers its closing line break.
    const QString bos = UdfXmlYazici::yaz({});
    EXPECT_TRUE(bos.contains("<content><![CDATA[\n]]></content>"_L1));
    EXPECT_TRUE(bos.contains(
        "<paragraph Alignment=\"0\"><content startOffset=\"0\" length=\"1\" /></paragraph>\n"_L1));
    EXPECT_TRUE(bos.contains(
        "<pageFormat mediaSizeName=\"1\" leftMargin=\"42.52\" rightMargin=\"42.52\" topMargin=\"42.52\" "
        "bottomMargin=\"42.52\" paperOrientation=\"1\" headerFOffset=\"20\" footerFOffset=\"20\" />"_L1));

    // Each run starts where the last one ended: "Davacı: " is 8 characters, then "Ayşe" with its
    // line break and the paragraph's end makes 4 + 1 + 1 = 6.
    const QString iki =
        UdfXmlYazici::yaz({.bloklar = {UdfParagraf{.runlar = {{.metin = u"Davacı: "_s, .kalin = true},
                                                              {.metin = u"Ayşe\n"_s}}}}});
    EXPECT_TRUE(iki.contains(
        "<content bold=\"true\" family=\"Times New Roman\" size=\"12\" startOffset=\"0\" length=\"8\" />"
        "<content family=\"Times New Roman\" size=\"12\" startOffset=\"8\" length=\"6\" />"_L1));
}

TEST(UdfYazici, yazilamayanKarakterler)
{
    // Each control or forbidden character becomes one space. Characters outside the 16-bit range
    // are replaced by a plain equivalent where there is one, as A, otherwise by a box, and emoji
    // are dropped. The newline at the end closes the paragraph.
    const QList<std::pair<QList<UdfRun>, QString>> durumlar = {
        {{{.metin = u"a\u000C\u2029\uFFFEb"_s}}, u"a   b\n"_s},
        {{{.metin = u"a😀b"_s}}, u"ab\n"_s},
        {{{.metin = u"😀"_s}}, u"\n"_s},
        {{{.metin = u"𝐀𐍈"_s}}, u"A□\n"_s},
        // A line break at the end of a run would be lost on reading, so it moves to the next text.
        {{{.metin = u"a\u2028"_s}, {.metin = u"b\u2028"_s, .kalin = true}}, u"a\nb \n"_s},
        {{{.metin = u"a\u2028"_s}, {.metin = u"\u2028"_s}, {.gorsel = "x"}}, u"a\n ¸\n"_s},
    };
    // Reads back only the raw text, where an image stands as "¸" and a line break with no text
    // after it comes out as a space.
    for (const auto& [runlar, beklenen] : durumlar)
        EXPECT_EQ(
            UdfOkuyucu::icerikMetni(UdfXmlYazici::yaz({.bloklar = {UdfParagraf{.runlar = runlar}}}).toUtf8()),
            beklenen);
}

TEST(UdfYazici, tabloGenislikleri)
{
    const auto yazilan = [](const QList<double>& sutunlar, const QList<QList<UdfHucre>>& satirlar = {}) {
        return UdfXmlYazici::yaz({.bloklar = {UdfTablo{.satirlar = satirlar, .sutunlar = sutunlar}}});
    };
    // A width of 0 is replaced by the average of the usable ones: (100 + 50) / 2 = 75.
    EXPECT_TRUE(yazilan({100, 0, 50})
                    .contains("columnCount=\"3\" columnSpans=\"100,75,50\" border=\"borderCell\""_L1));
    // Widths are written as whole numbers, so fractions are scaled to a total of 1000: 10.5 / 30.5
    // gives 344 and 20 / 30.5 gives 656.
    EXPECT_TRUE(yazilan({10.5, 20}).contains("columnSpans=\"344,656\""_L1));
    // The sum overflows to infinity, so no proportion can be worked out and the columns share
    // equally.
    EXPECT_TRUE(yazilan({1e308, 1e308, qInf()}).contains("columnSpans=\"333,333,333\""_L1));
    // Without widths the longest row decides the count. The shorter row is filled up with a cell,
    // hence 3 + 3 = 6.
    const QString eksik = yazilan({}, {{{}, {}}, {{}, {}, {}}});
    EXPECT_TRUE(eksik.contains("columnCount=\"3\" columnSpans=\"1,1,1\""_L1));
    EXPECT_EQ(eksik.count("<cell>"_L1), 6);
}

TEST(UdfOkuma, runlarVeParagraflar)
{
    const auto run = [](const QString& oznitelikler) {
        return u"<paragraph><content "_s + oznitelikler + u"/></paragraph>"_s;
    };
    // The text is "a\nbc\n", five characters. A length past the end is cut there, and the final
    // newline is the paragraph's end, not content. A start at the end, a negative one or one with
    // a space gives an empty run. Element names ignore case, and an unknown element inside a
    // paragraph is looked through. With no paragraph at all, the text is split at its newlines.
    const QList<std::pair<QString, QStringList>> durumlar = {
        {run(u"startOffset='0' length='99'"_s), {u"a\u2028bc"_s}},
        {run(u"startOffset='0' length='9223372036854775807'"_s), {u"a\u2028bc"_s}},
        {run(u"startOffset='2' length='1'"_s), {u"b"_s}},
        {run(u"startOffset='5' length='1'"_s), {u""_s}},
        {run(u"startOffset='-1' length='1'"_s), {u""_s}},
        {run(u"startOffset=' 0' length='1'"_s), {u""_s}},
        {run(u"startOffset='0' length='0'"_s), {u""_s}},
        {u"<PARAGRAPH><x><content startOffset='0' length='1'/></x><content startOffset='3' length='1'/></PARAGRAPH>"_s,
         {u"a/c"_s}},
        {u"<header/>"_s, {u"a"_s, u"bc"_s, u""_s}},
    };
    for (const auto& [ogeler, beklenen] : durumlar)
        EXPECT_EQ(metinler(UdfBelgeOkuyucu::oku(xml(u"a\nbc\n"_s, ogeler))), beklenen)
            << ogeler.toStdString();

    // CDATA pieces are joined, a "</content>" inside one is plain text, and the section after the
    // real end tag is not taken.
    EXPECT_EQ(
        UdfOkuyucu::icerikMetni("<content>\n<![CDATA[a]]]]><![CDATA[>b</content>]]></content><![CDATA[c]]>"),
        u"a]]>b</content>"_s);
    // With an offset it is a run, not the document's text.
    EXPECT_EQ(UdfOkuyucu::icerikMetni("<content startOffset='1'>a</content>"), std::nullopt);
    EXPECT_EQ(metinler(UdfBelgeOkuyucu::oku(u"<template><table><paragraph/></table></template>"_s)),
              QStringList{u""_s});
}

TEST(UdfOkuma, bicimler)
{
    // The fixed attributes are odd on purpose: alignment 7 and an infinite space fall back to the
    // defaults, while the spaces around 0.5 are ignored.
    const auto oku = [](const QString& oznitelikler) {
        const auto b = UdfBelgeOkuyucu::oku(
            xml(u"a"_s, u"<paragraph TabSet='36:0:0' Alignment='7' LineSpacing=' 0.5 ' SpaceAbove='inf'>"
                        "<content startOffset='0' length='1' "_s +
                            oznitelikler + u"/></paragraph>"_s));
        return std::get<UdfParagraf>(b.value().asilsiz().bloklar.value(0));
    };
    const UdfParagraf p = oku({});
    EXPECT_EQ(p, (UdfParagraf{.runlar = {{.metin = u"a"_s}}, .satirAraligi = 0.5, .sekmeDurak = 36}));
    // Values equal to the defaults leave the fields unset; -16777216 is opaque black as a signed
    // 32-bit number. 'TRUE' in capitals does not count as bold.
    EXPECT_EQ(oku(u"size='12.0' family='Times New Roman' foreground='-16777216' bold='TRUE'"_s), p);
    // -65536 is 0xFFFF0000; the opacity byte is cut off and red remains.
    EXPECT_EQ(oku(u"size=' 11.5' foreground='-65536'"_s).runlar[0],
              (UdfRun{.metin = u"a"_s, .punto = 11.5, .renk = 0xFF0000}));
    // This is 0x333333 with a zero opacity byte, and it leaves the colour unset.
    EXPECT_EQ(oku(u"foreground='3355443'"_s), p);
}

TEST(UdfOkuma, textIsWhatAnXmlParserSees)
{
    // The field points at offset 6, so any wrong choice of text shows at once. Comments and nested
    // elements do not count, "&amp;" is one character, and a Windows line end counts as two: 1 + 2
    // + 1 + 2 = 6. In the last case the data stands in a comment and the text ends at 6, so
    // nothing is left.
    const std::pair<QString, QString> durumlar[] = {
        {u"<!-- <content><![CDATA[sahte]]></content> --><content><![CDATA[12345 asıl]]></content>"_s,
         u"asıl"_s},
        {u"<x><content>12345 sahte</content></x><content>12&amp;45 asıl</content>"_s, u"asıl"_s},
        {u"<content>\r\n<![CDATA[1\r\n4\r\nasıl]]></content\r\n>"_s, u"asıl"_s},
        {u"<content>123456</content><!-- <data><a>sahte</a></data> -->"_s, {}},
    };
    for (const auto& [bas, beklenen] : durumlar)
        EXPECT_EQ(
            metinler(UdfBelgeOkuyucu::oku(
                u"<template>"_s + bas +
                u"<elements><paragraph>"
                "<field fieldName='a' startOffset='6' length='4'/></paragraph></elements></template>"_s)),
            QStringList{beklenen})
            << bas.toStdString();
}

TEST(UdfOkuma, stylesAndTabStopsSurviveSavingAndEditing)
{
    // The body's style g gives font and size; the paragraph's style p only passes on to q, which
    // gives bold and centring. The second run's own size 14 goes before the style's 10.
    auto okunan = UdfBelgeOkuyucu::oku(
        u"<template><content>ab</content><elements resolver='g'><paragraph TabSet='68.0:2:0' resolver='p'>"
        "<content startOffset='0' length='1'/><content startOffset='1' length='1' "
        "size='14'/></paragraph></elements>"
        "<styles><style name='g' family='Arial' size='10'/><style name='p' resolver='q'/><style name='q' Alignment='1' bold='true'/></styles></template>"_s);
    UdfParagraf beklenen{.runlar = {{.metin = u"a"_s, .kalin = true, .punto = 10, .aile = u"Arial"_s},
                                    {.metin = u"b"_s, .kalin = true, .punto = 14, .aile = u"Arial"_s}},
                         .hizalama = UdfHizalama::orta,
                         .sekmeDurak = 68,
                         .sekmeler = u"68.0:2:0"_s};
    const auto yenidenOku = [&] {
        return UdfBelgeOkuyucu::oku(UdfXmlYazici::yaz(okunan.value()))->asilsiz().bloklar;
    };
    EXPECT_EQ(yenidenOku(), QList<UdfBlok>{beklenen});
    // The same edits go to the expected paragraph and to the document that was read. Going back to
    // a default must be written out, or the styles would bring the old look back on the next
    // reading.
    for (UdfParagraf* p : {&beklenen, &std::get<UdfParagraf>(okunan->bloklar[0])}) {
        p->hizalama = UdfHizalama::sol;
        p->runlar[0].kalin = false;
        p->runlar[0].aile.reset();
        p->runlar[1].punto.reset();
    }
    EXPECT_EQ(yenidenOku(), QList<UdfBlok>{beklenen}) << "against the styles";
    // The kept tab list still says 68. Once the stop differs from it, the list is given up and a
    // new one is written.
    beklenen.sekmeDurak = 20;
    EXPECT_TRUE(UdfXmlYazici::yaz({.bloklar = {beklenen}}).contains(u"TabSet=\"20.0:0:0\""));
}

TEST(UdfOkuma, gorseller)
{
    // A line break inside the base64 data is ignored, and a width without a height gives no size.
    // "Q*" cannot be decoded and is reported; the image without an offset yields nothing.
    const auto b = UdfBelgeOkuyucu::oku(
        xml({}, u"<paragraph><image startOffset='0' imageData='QU\nJD' width='5'/>"
                "<image startOffset='0' imageData='Q*'/><image imageData='QUJD'/></paragraph>"_s));
    EXPECT_EQ(b.value().asilsiz().bloklar, QList<UdfBlok>{UdfParagraf{.runlar = {{.gorsel = "ABC"}}}});
    EXPECT_EQ(b->yitenler, (QStringList{u"okunamayan görsel"_s}));
}

TEST(UdfOkuma, oddButHonestFilesKeepTheirText)
{
    const QString metin = u"Davacı: Ayşe ĞÜŞİÖÇ ğüşıöç"_s;
    // Builds the document as text with the declared encoding; the bytes are made separately, so
    // declaration and bytes can disagree.
    const auto dosya = [&](const char* kodlama, const QString& oznitelik = {}) {
        return u"<?xml version=\"1.0\" encoding='%1'?>\n"_s.arg(QLatin1StringView(kodlama)) +
               xml(metin, u"<paragraph><content startOffset='0' length='26'/></paragraph>"_s)
                   .replace("<content>"_L1, u"<content%1>"_s.arg(oznitelik));
    };
    const auto yaz = [](const char* kodlama, const QString& xml) -> QByteArray {
        return QStringEncoder(kodlama)(xml);
    };
    // Real UTF-8 is recognised even when another encoding is declared, and a file declared as
    // Western is read with the Turkish letters its bytes mean.
    const std::pair<const char*, QByteArray> durumlar[] = {
        {"as declared", yaz("iso-8859-9", dosya("ISO-8859-9"))},
        {"a Windows program's", yaz("windows-1254", dosya("windows-1254"))},
        {"a Western name", yaz("windows-1254", dosya("ISO-8859-1"))},
        {"not as declared", dosya("ISO-8859-9").toUtf8()},
        {"attributes", dosya("UTF-8", u" xml:space=\"preserve\""_s).toUtf8()},
    };
    for (const auto& [ad, baytlar] : durumlar) {
        const auto belge = UdfBelgeOkuyucu::oku(baytlar);
        EXPECT_EQ(metinler(belge), QStringList{metin}) << ad;
        EXPECT_EQ(belge->yitenler, QStringList()) << ad;
        const QString yazilan = UdfXmlYazici::yaz(*belge);
        EXPECT_EQ(UdfBelgeOkuyucu::oku(yazilan), belge) << ad;
        EXPECT_EQ(yazilan.contains(u"xml:space"), baytlar.contains("xml:space")) << ad;
    }
    // The other way round there is no rescue: bytes that are not valid UTF-8 under a UTF-8
    // declaration lose letters, and that has to be reported.
    EXPECT_EQ(UdfBelgeOkuyucu::oku(yaz("iso-8859-9", dosya("UTF-8")))->yitenler,
              QStringList{u"okunamayan harfler"_s});
}

TEST(UdfOkuma, namesWhatItCannotKeep)
{
    const QString bir = u"<paragraph><content startOffset='0' length='1'/></paragraph>"_s;
    // Text that no run covers is a loss, unless it is only blanks, newlines and "¸". Elements that
    // are doubled, unknown, or paragraphs holding text directly are named.
    const std::pair<QString, QStringList> durumlar[] = {
        {xml(u"a\n¸ "_s, bir), {}},
        {xml(u"a\nsonrası"_s, bir), {u"metnin bir bölümü"_s}},
        {xml(u"a"_s, bir, u"<content>b</content>"_s), {u"“content” ögesi"_s}},
        {xml(u"a"_s, bir, u"<elements/>"_s), {u"“elements” ögesi"_s}},
        {xml(u"a"_s, bir + u"<paragraph>b</paragraph>"_s), {u"“paragraph” ögesi"_s}},
        {xml(u"a"_s, bir + u"<table><caption/><row><cell/><td/></row></table>"_s),
         {u"“caption” ögesi"_s, u"“td” ögesi"_s}},
    };
    for (const auto& [belge, beklenen] : durumlar)
        EXPECT_EQ(UdfBelgeOkuyucu::oku(belge)->yitenler, beklenen) << belge.toStdString();

    // Unlike inside a paragraph, an unknown element in the body is dropped with its contents, and
    // so is a second header.
    const auto b = UdfBelgeOkuyucu::oku(xml(
        u"a"_s,
        u"<header/><header/><not><paragraph><content startOffset='0' length='1'/></paragraph></not><footer/>"_s));
    EXPECT_EQ(b.value().yitenler, (QStringList{u"ikinci üst bilgi"_s, u"“not” ögesi"_s}));
    // If nothing readable is left among the elements, the whole text is shown rather than lost.
    EXPECT_EQ(metinler(UdfBelgeOkuyucu::oku(xml(u"gizli"_s, u"<not/>"_s))), QStringList{u"gizli"_s});
}

TEST(UdfOkuma, tabloSutunlari)
{
    // The attributes of table and row, the number of cells to write, then the spans and column
    // widths expected from them.
    struct Durum
    {
        QString tablo, satir;
        int hucreler;
        QList<qint64> kapsamlar;
        QList<double> sutunlar;
    };
    // The last cell takes the columns left over, so two cells in three columns span 1 and 2. Row
    // widths of 200 and 200 over 100, 100, 200 give 2 and 1. Widths that do not fit the table's
    // are ignored, unusable ones are skipped, and a huge column count shrinks to the cells that
    // exist.
    const QList<Durum> durumlar = {
        {u"columnCount='3'"_s, {}, 2, {1, 2}, {1, 1, 1}},
        {u"columnSpans='100,100,200'"_s, u"columnSpans='200,200'"_s, 2, {2, 1}, {100, 100, 200}},
        {u"columnSpans='1,1,1,1' border='x'"_s, u"columnSpans='1,97,1,1'"_s, 3, {1, 1, 2}, {1, 1, 1, 1}},
        {u"columnSpans='50, x,50,-3,100'"_s, {}, 3, {1, 1, 1}, {50, 50, 100}},
        {u"columnCount='1000000000'"_s, {}, 1, {1}, {1}},
    };
    for (const Durum& d : durumlar) {
        const auto b = UdfBelgeOkuyucu::oku(
            xml({}, u"<table "_s + d.tablo + u"><row height='-5' "_s + d.satir + u">"_s +
                        QString("<cell/>"_L1).repeated(d.hucreler) + u"</row></table>"_s));
        const UdfTablo t = ilkTablo(b);
        EXPECT_EQ(kapsamlar(t.satirlar.value(0)), d.kapsamlar) << d.tablo.toStdString();
        EXPECT_EQ(t.sutunlar, d.sutunlar) << d.tablo.toStdString();
        // The negative row height is dropped, and an unknown border value still means a border.
        EXPECT_TRUE(t.kenarlikli && t.satirYukseklikleri.isEmpty());
    }
    const auto dort = UdfBelgeOkuyucu::oku(
        xml({}, u"<table columnSpans='50,50,100'><row><cell/><cell/><cell/><cell/></row></table>"_s));
    // The fourth cell has no width of its own and gets the average: (50 + 50 + 100) / 3 = 66.667.
    EXPECT_NEAR(ilkTablo(dort).sutunlar.value(3), 66.667, 0.001);
}

TEST(UdfOkuma, listeNumaralari)
{
    // Each string holds the attributes of one numbered paragraph without text, so what comes back
    // is just the numbers.
    const auto onekler = [](const QStringList& oznitelikler) {
        QString ogeler;
        for (const QString& o : oznitelikler)
            ogeler += u"<paragraph Numbered='true' "_s + o + u"/>"_s;
        return metinler(UdfBelgeOkuyucu::oku(xml({}, ogeler))).join(QString());
    };
    const auto duzeyler = [](const QList<int>& d) {
        QStringList sonuc;
        for (const int x : d)
            sonuc += u"ListLevel='%1'"_s.arg(x);
        return sonuc;
    };
    // A deeper level starts over once the level above it has moved on, hence the second "a. ".
    EXPECT_EQ(onekler(duzeyler({0, 0, 1, 1, 0, 1})), u"1. 2. a. b. 3. a. "_s);
    // The style follows the levels that are open, not the level's number: the 2 at the start is
    // outermost, then 1 is, and only the last 2 lies inside another.
    EXPECT_EQ(onekler(duzeyler({2, 1, 2})), u"1. 1. a. "_s);
    // Each list counts for itself; a missing ListId means the same list as '0'.
    EXPECT_EQ(onekler({u"ListId='a'"_s, {}, u"ListId='a'"_s, u"ListId='0'"_s}), u"1. 1. 2. 2. "_s);
    // NumberSetted is the number before this one, so 4 gives 5. The too large value is ignored and
    // level -1 counts as 0, so counting simply goes on.
    EXPECT_EQ(onekler({u"NumberSetted=' 4 '"_s, {}, u"NumberSetted='1000001'"_s, u"ListLevel='-1'"_s}),
              u"5. 6. 7. 8. "_s);

    // All show the fourth item. Type names are matched without regard to case, and an unknown one
    // falls back to "4. "; the fourth letter is ç because the Turkish alphabet is used.
    const QList<std::pair<QString, QString>> turler = {
        {u"number_type_upper_roman_parenthesis_left"_s, u"(IV) "_s},
        {u"NUMBER_TYPE_NUMBER_TRE"_s, u"4- "_s},
        {u"LETTER_BRACKET"_s, u"ç) "_s},
        {u"NUMBER_TYPE_ROMAN_BIG_DOT"_s, u"IV. "_s},
        {u"NUMBER_TYPE_CHAR_SMALL_PARANTHESE"_s, u"ç) "_s},
        {u"?"_s, u"4. "_s},
    };
    for (const auto& [tur, beklenen] : turler)
        EXPECT_EQ(onekler({u"NumberSetted='3' NumberType='%1'"_s.arg(tur)}), beklenen);
    const QList<std::pair<int, QString>> harfler = {{11, u"I. "_s}, {12, u"İ. "_s}, {30, u"AA. "_s}};
    for (const auto& [sayi, beklenen] : harfler)
        EXPECT_EQ(onekler({u"NumberSetted='%1' SecListTypeLevel0='UPPER_LETTER'"_s.arg(sayi - 1)}), beklenen);
    // 3999 is the last number written in Roman numerals; 4000 appears in digits.
    EXPECT_EQ(onekler({u"NumberSetted='3998' NumberType='ROMAN'"_s, u"NumberType='ROMAN'"_s}),
              u"mmmcmxcix. 4000. "_s);

    EXPECT_EQ(metinler(UdfBelgeOkuyucu::oku(xml(
                  {}, u"<paragraph Bulleted='true' BulletType='square'/><paragraph Bulleted='TRUE'/>"_s))),
              (QStringList{u"▪ "_s, {}}));
}

TEST(UdfOkuma, veriAlanlari)
{
    // The two values of one name are joined with " ; " after the stray comma is cut off. An entity
    // inside CDATA stays as written, while outside it is decoded, after which tags are removed and
    // blanks drawn together.
    const QString veri =
        u"<DATA><grup><davaci.adi>Ali, "
        u"</davaci.adi><davaci.adi><![CDATA[V&amp;eli]]]]><![CDATA[>]]></davaci.adi></grup>"
        "<konu>&lt;b&gt;Ala&#x63;ak&lt;/b&gt;\n\tdavası &amp; eki;</konu><bos> ; </bos></DATA>"_s;
    const QString birlesik = u"Ali ; V&amp;eli]]>"_s;
    // A name is also found by its part after the dot, but case matters, so "Konu" is not found and
    // the field's own text stays, as it does for a value of nothing but separators. "x.alan" shows
    // nothing, because its text merely repeats the field's name.
    const QList<std::pair<QString, QString>> durumlar = {
        {u"davaci.adi"_s, birlesik}, {u"taraf.adi"_s, birlesik},
        {u"adi"_s, birlesik},        {u"konu"_s, u"Alacak davası & eki"_s},
        {u"Konu"_s, u"alan"_s},      {u"bos"_s, u"alan"_s},
        {u"x.alan"_s, {}},
    };
    const auto oku = [](const QString& alan, const QString& bolum) {
        return metinler(UdfBelgeOkuyucu::oku(
            xml(u"alan"_s,
                u"<paragraph><field startOffset='0' length='4' fieldName='%1'/></paragraph>"_s.arg(alan),
                bolum)));
    };
    for (const auto& [alan, beklenen] : durumlar)
        EXPECT_EQ(oku(alan, veri), QStringList{beklenen}) << alan.toStdString();
    // With no data section at all, even such a text is kept.
    EXPECT_EQ(oku(u"alan"_s, {}), QStringList{u"alan"_s});
}

TEST(UdfOkuma, dusmancaBelgeler)
{
    const auto ic = [](int derinlik) {
        return QString("<a>"_L1).repeated(derinlik) + QString("</a>"_L1).repeated(derinlik);
    };
    const QString buyuk(100'000, u'a');
    const QString tumMetin = u"<paragraph><content startOffset='0' length='100000'/></paragraph>"_s;
    // Each attribute has a different name, so checking for duplicates must not slow down with the
    // square of their number.
    QString sel;
    for (int i = 0; i < 200'000; ++i)
        sel += u" a%1=''"_s.arg(i);
    // The flag says whether the document may be read at all. Nesting is allowed up to 256 levels,
    // a plain DOCTYPE passes but entity definitions do not, and repeated runs are judged by the
    // text they would produce, not by the size of the file.
    const QList<std::pair<QString, bool>> durumlar = {
        {u"<a><!-- <![CDATA[ --><b"_s + sel + u"/></a>"_s, false},
        {xml(QString(1'000'000, u'\n'),
             u"<paragraph>"_s + u"<content startOffset='0' length='1000000'/>"_s.repeated(100'000) +
                 u"</paragraph>"_s),
         false},
        {ic(256), true},
        {ic(257), false},
        {ic(300'000), false},
        {u"<a>"_s, false},
        {u"<a b='<'/>"_s, false},
        {u"<!DOCTYPE a><a/>"_s, true},
        {u"<!DOCTYPE a [<!ENTITY x 'xxxx'>]><a b='&x;'/>"_s, false},
        {u"<a"_s + QString(" b=''"_L1).repeated(1001) + u"/>"_s, false},
        {xml(buyuk, tumMetin.repeated(1'500)), false}, // 100 kB that ask for 300 MB
        {xml(buyuk, tumMetin.repeated(10)), true},
        {xml(u"a < b"_s + QString(6'000, u'='), tumMetin), true}, // a ruled line, not attributes
    };
    // Only the first 80 characters go into a failure message, as some of these run to millions.
    for (const auto& [metin, okunur] : durumlar)
        EXPECT_EQ(UdfBelgeOkuyucu::oku(metin).has_value(), okunur)
            << metin.first(qMin(metin.size(), 80)).toStdString();
}

// Windows writes such line ends, and old scanners and printers such characters.
TEST(UdfOkuma, oneOddCharacterEndsNoDocument)
{
    // The raw bytes replace the "?" after encoding, since a lone \xC5 could not pass through a
    // QString. The length counts the text as decoded, with both characters of a Windows line end.
    const auto oku = [](const QByteArray& metin) {
        const QString uzunluk = QString::number(QString::fromUtf8(metin).size());
        const QString ogeler =
            u"<paragraph><content startOffset='0' length='%1'/></paragraph>"_s.arg(uzunluk);
        return metinler(UdfBelgeOkuyucu::oku(xml(u"?"_s, ogeler).toUtf8().replace("?", metin)));
    };
    // A broken byte and U+FFFF become the replacement character, form feed and zero become spaces,
    // and the text around them stays.
    EXPECT_EQ(oku(QByteArray("a\xC5z\fb\0c\xEF\xBF\xBF", 10)), QStringList{u"a\uFFFDz b c\uFFFD"_s});
    EXPECT_EQ(oku("a\r\n"), QStringList{u"a"_s});
    // A line end inside is one break, however it is written; the one at the end closes the
    // paragraph.
    EXPECT_EQ(oku("a\r\nb\r"), QStringList{u"a\u2028b"_s});
    EXPECT_EQ(metinler(UdfBelgeOkuyucu::oku(xml(u"a\r\nb"_s, {}))), (QStringList{u"a"_s, u"b"_s}));
}

// Broken documents by the hundred: good ones with stretches cut, doubled and overwritten.
TEST(UdfOkuma, bozulanBelgelerCokertmez)
{
    // The fixed seed lets the same build repeat a failure.
    std::mt19937 zar(20240517);
    // Gives 0 up to ust - 1. The bound must be above zero, as it is a divisor.
    const auto sayi = [&zar](qsizetype ust) { return qsizetype(zar() % size_t(ust)); };
    const QByteArrayList parcalar = {"-1",
                                     "99999999999999999999",
                                     "1e999",
                                     "NaN",
                                     "]]>",
                                     "<![CDATA[",
                                     "<table columnCount='1000'>",
                                     "</paragraph>",
                                     "\xF0\x9F",
                                     "&#x0;",
                                     "\"",
                                     ",,,",
                                     "<data>",
                                     "</content>",
                                     QByteArray(300, '<')};
    const QByteArray saglam = UdfXmlYazici::yaz(herSey()).toUtf8();
    int okunan = 0;
    for (int tur = 0; tur < 600; ++tur) {
        QByteArray xml = saglam;
        // The limit is drawn again each time round, so a document gets one to three changes.
        for (qsizetype i = 0; i <= sayi(3); ++i) {
            // Staying 40 short of the end keeps the copied stretch of at most 39 bytes inside the
            // document.
            const qsizetype bas = sayi(xml.size() - 40);
            // Odd rounds put a troublesome piece in front of a quotation mark, mostly hitting
            // attributes; even rounds overwrite up to 11 bytes with a stretch from elsewhere.
            if (tur % 2)
                xml.insert(xml.indexOf('"', bas), parcalar[sayi(parcalar.size())]);
            else
                xml.replace(bas, sayi(12), xml.sliced(sayi(xml.size() - 40), sayi(40)));
        }
        const auto belge = UdfBelgeOkuyucu::oku(xml);
        if (belge) {
            ++okunan;
            // A damaged document may be refused, but one that was read must be readable again
            // after saving.
            EXPECT_TRUE(UdfBelgeOkuyucu::oku(UdfXmlYazici::yaz(*belge))) << xml.toStdString();
        }
        QByteArray zip = zipYaz({{u"content.xml"_s, xml}});
        // One byte of the archive is overwritten, and about half of the archives also lose up to
        // 29 bytes at the end. The results below are not looked at; the calls only have to return.
        zip[sayi(zip.size())] = char(zar());
        zip.truncate(zip.size() - sayi(30) * sayi(2));
        UdfOkuyucu::duzMetin(zip);
        udfImzaBoyutu(zip);
    }
    // If nearly all were refused, the check on saving above would hardly have run.
    EXPECT_GT(okunan, 20);
}

TEST(UdfOkuyucu, duzMetinVeTur)
{
    const auto duz = [](const QByteArray& xml) {
        return UdfOkuyucu::duzMetin(zipYaz({{u"content.xml"_s, xml}}));
    };
    // Line ends are unified, the outer blanks go, and a longer run of newlines shrinks to three.
    EXPECT_EQ(duz("<template><content><![CDATA[ \na\r\n\n\n\n\nb\n]]></content></template>"), u"a\n\n\nb"_s);
    // Without a content element the texts of the template are joined with spaces; a byte order
    // mark, a comment and capitals in the root's name do not matter.
    EXPECT_EQ(duz("\xEF\xBB\xBF<?xml version='1.0'?>\n<!-- x --><Template a='1'>x<b/>y</Template>"),
              u"x y"_s);
    // The root decides: a template deeper inside another kind of document is not enough.
    EXPECT_EQ(duz("<?xml version='1.0'?><office:document-content><template/></office:document-content>"),
              std::nullopt);
    EXPECT_EQ(UdfOkuyucu::duzMetin("<html>"), std::nullopt);

    // The type is told by the first bytes alone. Three bytes of a JPEG are too few, and the second
    // TIFF mark needs its length given because it contains a zero.
    const QList<std::pair<QByteArray, std::optional<QString>>> turler = {
        {"%PDF-1.7", u"pdf"_s}, {"II*x", u"tiff"_s},   {QByteArray("MM\0*", 4), u"tiff"_s},
        {"PK\3\4", u"zip"_s},   {"\x89PNG", u"png"_s}, {"\xFF\xD8\xFF\xE0", u"jpeg"_s},
        {"\xFF\xD8\xFF", {}},   {"<html", {}},
    };
    for (const auto& [veri, beklenen] : turler)
        EXPECT_EQ(UdfOkuyucu::gorselTuru(veri), beklenen);
}
