/*
 * Makes documents for testing the UDF reader and writer: small fixed pieces for tests that need a
 * known shape, and a seeded generator for varied ones. The generator draws blocks, which are
 * paragraphs or tables whose cells hold blocks again, and passes the result through the writer and
 * the reader. Every choice comes from one random engine, so adding, removing or moving a draw
 * changes what a given seed yields from there on.
 */
#pragma once

#include "KovenarUyap/Udf/UdfBelgeOkuyucu.h"
#include "KovenarUyap/Udf/UdfXmlYazici.h"

#include <QBuffer>
#include <QImage>

#include <random>

namespace kovenar::deneme {

inline QByteArray pngYap(int en, int boy)
{
    QImage resim(en, boy, QImage::Format_RGB32);
    resim.fill(Qt::darkBlue);
    QBuffer tampon;
    resim.save(&tampon, "png");
    return tampon.data();
}

inline uyap::UdfParagraf udfParagraf(const QString& metin)
{
    return {.runlar = {{.metin = metin}}};
}

inline uyap::UdfTablo udfTablo(const QList<QStringList>& satirlar)
{
    // The first row sets the number of columns, so there must be at least one row, and the others
    // should be as long.
    uyap::UdfTablo tablo{.sutunlar = QList<double>(satirlar.first().size(), 100)};
    for (const QStringList& satir : satirlar) {
        auto& hucreler = tablo.satirlar.emplace_back();
        for (const QString& metin : satir)
            hucreler.append({{udfParagraf(metin)}});
    }
    return tablo;
}

inline QList<uyap::UdfBlok> icIceTablolar(int derinlik)
{
    QList<uyap::UdfBlok> bloklar{udfParagraf(u"en içte"_s)};
    // Each round wraps what is there into a table of one cell: 2 gives a paragraph in a table in a
    // table, 0 the bare paragraph.
    for (int i = 0; i < derinlik; ++i)
        bloklar = {uyap::UdfTablo{.satirlar = {{{bloklar}}}, .sutunlar = {100}}};
    return bloklar;
}

// Random documents with every feature of the model, as the reader would give them.
class UdfUretici
{
public:
    explicit UdfUretici(unsigned tohum)
        : zar_(tohum)
    {}

    uyap::UdfBelge belge()
    {
        uyap::UdfBelge b{.bloklar = bloklar(0), .sayfa = {.yatay = olur(4), .solKenar = 70.87}};
        if (olur(3))
            b.ustBilgi = bloklar(2);
        if (olur(3))
            b.altBilgi = bloklar(2);
        // Handing out what was read back means that a test compares against a form the reader can
        // really give. The reader must accept the written document, as its result is used
        // unchecked.
        return *uyap::UdfBelgeOkuyucu::oku(uyap::UdfXmlYazici::yaz(b));
    }
    // From 0 to adet - 1; adet must be above 0.
    int sayi(int adet) { return int(zar_() % unsigned(adet)); }

private:
    // True about once in kacta draws.
    bool olur(int kacta) { return sayi(kacta) == 0; }
    // Zero two times in three, else from 0 to 89.99.
    double uzunluk() { return olur(3) ? sayi(9000) / 100.0 : 0; }

    QList<uyap::UdfBlok> bloklar(int derinlik)
    {
        QList<uyap::UdfBlok> sonuc;
        // One to six blocks at the top, one or two further down. A block is a table one time in 3
        // at depth 0, in 6 at depth 1, in 9 at depth 2, and never from depth 3, which ends the
        // recursion.
        for (int kalan = 1 + sayi(derinlik ? 2 : 6); kalan > 0; --kalan)
            sonuc.append(derinlik < 3 && olur(3 + 3 * derinlik) ? uyap::UdfBlok(tablo(derinlik))
                                                                : paragraf());
        return sonuc;
    }

    uyap::UdfParagraf paragraf()
    {
        // The first line's indent is a difference of two lengths, so it can be negative, as in a
        // hanging indent.
        uyap::UdfParagraf p{.hizalama = uyap::UdfHizalama(sayi(4)),
                            .solGirinti = uzunluk(),
                            .sagGirinti = uzunluk(),
                            .ilkSatirGirinti = uzunluk() - uzunluk(),
                            .satirAraligi = uzunluk() / 50,
                            .ustBosluk = uzunluk(),
                            .altBosluk = uzunluk()};
        if (olur(4))
            p.sekmeDurak = 36 + sayi(3) * 16;
        // The tab stop is 36, 52 or 68; only 68 comes with a list of stops, whose first entry is
        // that same 68.
        if (p.sekmeDurak == 68)
            p.sekmeler = u"68.0:2:0,200.0:1:0"_s;
        for (int sira = 0, adet = sayi(4); sira < adet; ++sira) {
            // An image goes in once or as two equal runs side by side.
            if (olur(5))
                p.runlar.insert(p.runlar.size(), 1 + sayi(2), gorsel());
            else
                p.runlar.append(run(sira));
        }
        return p;
    }

    uyap::UdfRun gorsel()
    {
        // Half of the images are bytes that no decoder takes, so broken pictures are covered too.
        uyap::UdfRun r{.gorsel = olur(2) ? pngYap(8, 4) : QByteArray("resim olmayan baytlar")};
        if (olur(2))
            r.gorselBoyut = {olur(2) ? 1500.25 : 30, 20.5};
        return r;
    }

    // Neighbours differ in being bold.
    uyap::UdfRun run(int sira)
    {
        static const QStringList metinler{u"Müvekkil İĞŞ ığş "_s, u"a\tb"_s, u"bir\u2028iki"_s,
                                          u"7\u00A0TL"_s, u"<&>]]>"_s};
        // Boldness follows the run's position: two texts next to each other always differ in it,
        // even when all else is drawn alike.
        uyap::UdfRun r{.metin = metinler[sayi(int(metinler.size()))],
                       .kalin = sira % 2 == 1,
                       .italik = olur(4),
                       .altiCizili = olur(4),
                       .ustuCizili = olur(6),
                       .ustSimge = olur(6),
                       .altSimge = olur(6)};
        if (olur(3))
            r.punto = 7 + sayi(130) / 10.0;
        if (olur(3))
            r.aile = olur(2) ? u"Arial"_s : u"Kurulu Olmayan"_s;
        // From 0x400000 to 0xFFFFFE, so pure white never comes up.
        if (olur(4))
            r.renk = 0x400000 + sayi(0xBFFFFF);
        return r;
    }

    uyap::UdfTablo tablo(int derinlik)
    {
        uyap::UdfTablo t{.kenarlikli = olur(2)};
        for (int kalan = 1 + sayi(3); kalan > 0; --kalan)
            t.sutunlar.append(40 + sayi(200));
        for (int satir = 0, adet = 1 + sayi(3); satir < adet; ++satir) {
            auto& hucreler = t.satirlar.emplace_back();
            // bos counts the columns still free in the row. A cell spans at most that many, so the
            // spans add up to the column count: with 3 columns, a span of 2 leaves room for one
            // more cell.
            for (int bos = int(t.sutunlar.size()); bos > 0; bos -= int(hucreler.last().yatay))
                hucreler.append({bloklar(derinlik + 1), olur(3) ? 1 + sayi(bos) : 1});
            if (olur(3))
                t.satirYukseklikleri.insert(satir, 20.5 + sayi(40));
        }
        return t;
    }

    std::mt19937 zar_;
};

} // namespace kovenar::deneme
