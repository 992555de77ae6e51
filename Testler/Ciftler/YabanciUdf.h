/*
 * Makes UDF documents from seeded random choices and, for comparison, turns such a "content.xml"
 * into a flat list of strings. The builder keeps one running text: each run appends its words to
 * it and writes its offset and length into the markup at the same moment, so the elements have to
 * be built before the text is put into the CDATA section. The reader goes the other way. It
 * gathers that text first, cuts each run out of it by offset, and holds the runs of a paragraph
 * back until the paragraph ends.
 */
#pragma once

#include "KovenarTemel/Metin/Metin.h"

#include <QMap>
#include <QStringList>
#include <QXmlStreamReader>

#include <random>

namespace kovenar::deneme {

// Documents as other editors of the format write them: with tables, lists, fields, a header and attributes
// that mean nothing to us.
class YabanciUdf
{
public:
    // The same seed with the same calls gives the same sequence of draws.
    explicit YabanciUdf(unsigned tohum)
        : zar_(tohum)
    {}

    // With sablondan the document has a header, fields, a list and a table, otherwise plain
    // paragraphs and bullets. The running text isn't cleared between calls, so a second call goes
    // on behind the text of the first.
    QByteArray xml(bool sablondan)
    {
        // Has to come before the text is used below, because building the elements is what fills
        // kosan_.
        const QString ogeler = sablondan ? sablonOgeleri() : duzOgeler();
        const QString kenar = sablondan ? u"42.51968479156494"_s : u"42.525000000000006"_s;
        // The space after the declaration and the empty lines belong to the raw string and so to
        // the document. An editor that trims line ends would change the data.
        QString xml = uR"(<?xml version="1.0" encoding="UTF-8" ?> 

<template format_id="1.8" >
<content><![CDATA[)"_s +
                      kosan_ + u"]]></content><properties><pageFormat mediaSizeName=\"1\""_s;
        for (const QString& ad : {u"left"_s, u"right"_s, u"top"_s, u"bottom"_s})
            xml += u" %1Margin=\"%2\""_s.arg(ad, kenar);
        xml += u" paperOrientation=\"1\" headerFOffset=\"20.0\" footerFOffset=\"20.0\" /></properties>\n"
               "<elements >\n"_s +
               ogeler + u"</elements>\n<styles>"_s;
        // The field run in sablonRunlari names edf_1567603811553 as its resolver, so the two
        // spellings have to stay the same.
        if (sablondan)
            xml +=
                uR"(<style name="default" description="Geçerli" family="Dialog" size="12" bold="false" italic="false" RightIndent="15.0" foreground="-13421773" FONT_ATTRIBUTE_KEY="javax.swing.plaf.FontUIResource[family=Dialog,name=Dialog,style=plain,size=12]" /><style name="hvl-default" family="Times New Roman" size="12" description="Gövde" /><style name="edf_1567603811553" resolver="hvl-default" bold="true" size="11" />)"_s;
        else
            xml +=
                uR"(<style name="default" description="Geçerli" family="Dialog" size="12" /><style name="hvl-default" family="Times New Roman" size="12" description="Gövde" />)"_s;
        xml += u"</styles>\n"_s;
        if (sablondan)
            xml += u"<webID id=\"a1b2c3d4\" />\n"_s;
        return (xml + u"</template>"_s).toUtf8();
    }

private:
    // From 0 to adet - 1. The remainder is taken unsigned, so it can't be negative; adet must not
    // be 0.
    int sayi(int adet) { return int(zar_() % unsigned(adet)); }
    bool olur() { return sayi(2) == 0; }

    QString oge(const QString& ad, const QString& oznitelikler, const QString& metin)
    {
        // The first arg fills %1 and %2 together, and each later one takes the lowest marker left:
        // %3 the offset, %4 the length. On an empty text "Davacı" gets 0 and 6, and the next run
        // starts at 6. The units are those of QString, not the bytes of the UTF-8 output.
        const QString sonuc = u"<%1 %2 startOffset=\"%3\" length=\"%4\" />"_s.arg(ad, oznitelikler)
                                  .arg(kosan_.size())
                                  .arg(metin.size());
        // Only after the offset is written, or the run would point behind its own text.
        kosan_ += metin;
        return sonuc;
    }

    QString sablonRunlari(const QString& ek = {})
    {
        QString sonuc = oge(u"content"_s, (olur() ? u"bold=\"true\" "_s : QString()) + ek, u"Davacı"_s);
        sonuc += oge(u"tab"_s, ek, u"\t"_s) + oge(u"content"_s, u"size=\"11\" "_s + ek, u": "_s);
        sonuc += oge(
            u"field"_s,
            u"fieldType=\"1\" fieldName=\"mahkemeAdi\" isList=\"false\" resolver=\"edf_1567603811553\" "_s +
                ek,
            u"Ankara 7. Asliye Hukuk Mahkemesi"_s);
        sonuc += oge(u"space"_s, ek, u" "_s);
        // Both ways end in a line end, which closes the paragraph in the running text.
        return sonuc + (olur() ? oge(u"content"_s, ek, u"İĞŞ\n"_s) : oge(u"content"_s, ek, u"\n"_s));
    }

    QString paragraf(const QString& oznitelikler, const QString& runlar)
    {
        return u"<paragraph "_s + oznitelikler + u">"_s + runlar + u"</paragraph>"_s;
    }

    // Alone, with a line end of its own, or with an empty paragraph.
    QString sayfaSonu()
    {
        const QString sonu = u"<page-break sira=\"%1\">"_s.arg(sayi(9));
        switch (sayi(3)) {
        case 0:
            return sonu + u"</page-break>"_s;
        case 1:
            return sonu + oge(u"content"_s, u"size=\"11\""_s, u"\n"_s) + u"</page-break>"_s;
        default:
            return sonu + paragraf({}, oge(u"content"_s, {}, u"\n"_s)) + u"</page-break>"_s;
        }
    }

    QString sablonOgeleri()
    {
        const QString temel =
            u"LineSpacing=\"0.0\" TabSet=\"68.0:2:0\" SpaceBelow=\"1.0\" Hanging=\"0.0\" "_s;
        QString sonuc = u"<header background=\"-1\" startPage=\"1\">"_s + paragraf(temel, sablonRunlari()) +
                        u"</header>"_s;
        // Two to five paragraphs, each with an alignment from 0 to 3.
        for (int kalan = 2 + sayi(4); kalan > 0; --kalan)
            sonuc += paragraf(temel + u"Alignment=\"%1\" "_s.arg(sayi(4)), sablonRunlari());
        sonuc += sayfaSonu();
        // The levels come out as 0, 1, 0: one step in and back out again.
        for (int i = 0; i < 3; ++i)
            sonuc += paragraf(temel + u"Numbered=\"true\" ListId=\"3\" ListLevel=\"%1\" "
                                      "NumberType=\"NUMBER_TYPE_NUMBER_DOT\" "_s.arg(i == 1),
                              sablonRunlari());
        // Stands on the paragraph and again on each of its runs.
        const QString yinelenen = u"Alignment=\"1\" LeftIndent=\"3.0\" "_s;
        sonuc += sayfaSonu() + u"<table tableName=\"Sabit\" border=\"borderNone\">"_s;
        for (int satir = 0; satir < 2; ++satir) {
            sonuc += u"<row rowName=\"satir%1\" rowType=\"dataRow\">"_s.arg(satir);
            for (int i = 0; i < 3; ++i)
                sonuc += u"<cell background=\"-%1\">"_s.arg(i + 2) +
                         paragraf(yinelenen, sablonRunlari(yinelenen)) + u"</cell>"_s;
            sonuc += u"</row>"_s;
        }
        return sonuc + u"</table>"_s + paragraf(temel, oge(u"content"_s, u"size=\"9\""_s, u"\n"_s));
    }

    QString duzOgeler()
    {
        QString sonuc;
        for (int kalan = 3 + sayi(5); kalan > 0; --kalan) {
            QString runlar = oge(u"content"_s, u"size=\"12\" family=\"Times New Roman\""_s, u"H"_s);
            runlar += oge(u"content"_s, u"subscript=\"true\""_s, u"2"_s);
            runlar += oge(u"content"_s, u"superscript=\"true\" foreground=\"-16777216\""_s, u"x"_s);
            runlar += oge(u"content"_s, u"strikethrough=\"true\""_s, u"silinen"_s);
            sonuc += paragraf({}, runlar + oge(u"content"_s, {}, u" metin\n"_s));
        }
        return sonuc + sayfaSonu() +
               paragraf(u"Bulleted=\"true\" BulletType=\"BULLET_TYPE_ELLIPSE\""_s,
                        oge(u"content"_s, {}, u"madde\n"_s));
    }

    std::mt19937 zar_;
    QString kosan_;
};

// What a reader that isn't ours finds in a "content.xml": its elements with their attributes, each text under
// its format.
inline QStringList baskaOkuyucu(const QByteArray& xml)
{
    QXmlStreamReader okuyucu(xml);
    QString kosan;
    QStringList sonuc;
    QStringList paragraf; // runs as "format" and text in turn
    while (!okuyucu.atEnd()) {
        const auto tur = okuyucu.readNext();
        // Two entries mean that only the template and content elements have been opened, so this
        // is the document's text. Later text is ignored, and so is the white space between
        // elements.
        if (tur == QXmlStreamReader::Characters && !okuyucu.isWhitespace() && sonuc.size() == 2)
            kosan += okuyucu.text();
        if (tur == QXmlStreamReader::EndElement && okuyucu.name() == u"paragraph") {
            // Empty runs are dropped, except where one is all the paragraph has: an empty
            // paragraph still gives a line.
            for (qsizetype i = 0; i < paragraf.size(); i += 2)
                if (!paragraf[i + 1].isEmpty() || paragraf.size() == 2)
                    sonuc += paragraf[i] + u": "_s + paragraf[i + 1];
            paragraf.clear();
        }
        if (tur != QXmlStreamReader::StartElement)
            continue;
        // Sorted by name, so the order in which a writer puts its attributes makes no difference.
        QMap<QString, QString> oznitelikler;
        for (const auto& o : okuyucu.attributes())
            oznitelikler.insert(o.name().toString(), o.value().toString());
        const bool parca = oznitelikler.contains(u"startOffset"_s);
        // Taken out of the map as well, so that where a run lies never becomes part of its format.
        QString metin =
            kosan.mid(oznitelikler.take(u"startOffset"_s).toInt(), oznitelikler.take(u"length"_s).toInt());
        QString bicim = okuyucu.name().toString();
        for (const auto& [ad, deger] : oznitelikler.asKeyValueRange())
            bicim += u' ' + ad + u'=' + deger;
        if (!parca)
            sonuc += bicim;
        else if (metin.endsWith(u'\n'))
            metin.chop(1);
        // Neighbours of one format become one run: "Dava" and "cı", both bold, give a single
        // "Davacı". How finely a writer cuts its runs then doesn't count.
        if (parca && !paragraf.isEmpty() && paragraf[paragraf.size() - 2] == bicim)
            paragraf.last() += metin;
        else if (parca)
            paragraf += {bicim, metin};
    }
    // A document that can't be parsed gives the error alone, not the part read so far.
    return okuyucu.hasError() ? QStringList{okuyucu.errorString()} : sonuc;
}

} // namespace kovenar::deneme
