/*
 * Builds a long petition in memory from a fixed number sequence, so that each call gives the same
 * text and runs can be compared.
 */
#pragma once

#include "KovenarUyap/Udf/UdfBelge.h"

#include <QStringList>

namespace kovenar::uyap {

// 200 pages of a petition: 25 paragraphs a page, some of their words bold, and now and then a table.
inline UdfBelge ikiYuzSayfa()
{
    const QStringList sozcukler =
        u"davacı müvekkil sözleşme gereği ödenmesi gereken bedelin yasal faiziyle birlikte davalıdan "
        "tahsiline karar verilmesini saygıyla arz ve talep ederiz"_s.split(u' ');
    qsizetype sira = 0;
    const auto metin = [&](int adet) {
        QString sonuc;
        for (int i = 0; i < adet; ++i) {
            // The sequence starts 7, 224, 6951; with 19 words, 7 picks "yasal" and 224 picks
            // "arz". The product stays near 31 million, well inside the type.
            sira = (sira * 31 + 7) % 1'000'003;
            sonuc += sozcukler[sira % sozcukler.size()] + u' ';
        }
        return sonuc + QString::number(sira);
    };
    UdfBelge belge;
    for (int i = 0; i < 200 * 25; ++i) {
        UdfParagraf p{
            .runlar = {{.metin = metin(12)}}, .hizalama = UdfHizalama::ikiYana, .ilkSatirGirinti = 35};
        if (i % 3 == 0)
            p.runlar += {{.metin = metin(2), .kalin = true}, {.metin = metin(6), .punto = 11}};
        belge.bloklar.append(p);
        // 5000 paragraphs give 50 tables of 10 rows by 4 columns. The cell's text is made once and
        // copied, so all cells of a table are equal.
        if (i % 100 == 0) {
            const QList<UdfHucre> satir(4, UdfHucre{{UdfParagraf{.runlar = {{.metin = metin(2)}}}}});
            belge.bloklar.append(
                UdfTablo{.satirlar = QList<QList<UdfHucre>>(10, satir), .sutunlar = {100, 100, 100, 100}});
        }
    }
    return belge;
}

} // namespace kovenar::uyap
