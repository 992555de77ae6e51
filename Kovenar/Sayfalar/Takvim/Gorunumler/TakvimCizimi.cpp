/*
 * Measures and paints single lines of text, rounded fills and the chips of events. A chip's size
 * and its painting rest on the same two steps: baslikYeri gives the title's place, and
 * satirlaraBol breaks the title to that width. ekSatir answers how many lines to add; a chip made
 * higher by that many times ekSatirBoyu has room for them, and ciz reads their number back from
 * the height. Text is drawn by satirCiz, which also cuts what is too long. The helpers set pen,
 * brush and font for themselves and do not restore them.
 */
#include "Kovenar/Sayfalar/Takvim/Gorunumler/TakvimCizimi.h"

#include "Kovenar/Kit/Parca/PanelParcalari.h"
#include "Kovenar/Kit/Tema/Simge.h"
#include "Kovenar/Kit/Tema/Tema.h"
#include "Kovenar/Kit/Tema/Yazi.h"
#include "KovenarAlan/Takvim/OrnekGunleri.h"

#include <QPainter>
#include <QTextLayout>

namespace kovenar::arayuz {

QFont izgaraTipi()
{
    QFont tip = yaziTipi(Yazi::dipnot);
    tip.setPixelSize(11);
    return tip;
}

int satirCiz(QPainter& ressam, const QRect& yer, const QString& metin, const QFont& tip, Renk renk,
             Qt::Alignment hiza)
{
    ressam.setFont(tip);
    ressam.setPen(Tema::renk(renk));
    const QFontMetrics olcu = ressam.fontMetrics();
    // No letter is narrower than two pixels: the rest of a long text needs no shaping.
    const QString satir =
        olcu.elidedText(metin.left(std::max(0, yer.width())).simplified(), Qt::ElideRight, yer.width());
    const int en = olcu.horizontalAdvance(satir);
    const int artan = yer.width() - en;
    // Of 20 pixels a text of 12 leaves 8 over: it moves right by 8, or by 4 when centred.
    const int x = yer.x() + (hiza & Qt::AlignRight ? artan : hiza & Qt::AlignHCenter ? artan / 2 : 0);
    ressam.drawText(x, yer.y() + (yer.height() - olcu.height()) / 2 + olcu.ascent(), satir);
    return en;
}

QStringList satirlaraBol(const QString& metin, const QFont& tip, int en, int enCok)
{
    // The lower bound of zero matters, since left() with a negative count returns the whole text.
    const QString yazi = metin.left(std::max(0, en * enCok)).simplified();
    QStringList satirlar;
    qsizetype bas = 0;
    QTextLayout duzen(yazi, tip);
    duzen.beginLayout();
    // One line is held back for the rest: an enCok of 3 breaks off at most two lines here, and 1
    // or less none.
    while (satirlar.size() + 1 < enCok && bas < yazi.size()) {
        QTextLine satir = duzen.createLine();
        satir.setLineWidth(en);
        satirlar.append(yazi.mid(bas, satir.textLength()));
        bas += satir.textLength();
    }
    duzen.endLayout();
    // An empty text still gives one empty line, so the list is never empty and its last() may be
    // used.
    if (satirlar.isEmpty() || bas < yazi.size())
        satirlar.append(yazi.mid(bas));
    return satirlar;
}

void dolguCiz(QPainter& ressam, const QRectF& yer, const QColor& renk, double yaricap)
{
    ressam.setPen(Qt::NoPen);
    ressam.setBrush(renk);
    ressam.drawRoundedRect(yer, yaricap, yaricap);
}

void bilinmeyenCiz(QPainter& ressam, const QRect& yer)
{
    ressam.fillRect(yer, QBrush(Tema::renk(kenarRengi), Qt::BDiagPattern));
}

void gunSayisiCiz(QPainter& ressam, const QRect& yer, const QString& metin, bool bugun, Renk renk)
{
    if (bugun)
        dolguCiz(ressam, yer, Tema::renk(sabitMarkaRengi), yer.height() / 2.0);
    satirCiz(ressam, yer, metin, yaziTipi(Yazi::dipnot), bugun ? beyazRenk : renk, Qt::AlignHCenter);
}

void baslikCiz(QPainter& ressam, const QRect& yer, const QString& baslik, bool simgeli, const QFont& tip,
               Renk renk)
{
    // The font must have its size in pixels; pixelSize() is -1 for one set in points.
    const int simgeBoyu = tip.pixelSize() - 2;
    simgeli = simgeli && yer.width() >= 4 * simgeBoyu;
    const int en = satirCiz(ressam, yer.adjusted(0, 0, simgeli ? -simgeBoyu - 4 : 0, 0), baslik, tip, renk);
    if (!simgeli)
        return;
    ressam.setOpacity(0.7);
    simgeCiz(ressam, QPoint(yer.x() + en + 4, yer.y() + (yer.height() - simgeBoyu + 1) / 2), simgeBoyu,
             u"repeat"_s, renk);
    ressam.setOpacity(1);
}

QRect esitSutun(const QRect& alan, qsizetype sira, qsizetype adet)
{
    // Both edges are rounded down from the whole width, so neighbours share an edge and no pixel
    // is lost: 100 pixels in 3 columns give widths of 33, 33 and 34.
    const int sol = int(alan.width() * sira / adet);
    return {alan.x() + sol, alan.y(), int(alan.width() * (sira + 1) / adet) - sol, alan.height()};
}

// Beside the time, or below it in a chip of several lines: a case number stays whole there.
QRect EtkinlikCipi::baslikYeri(const QRect& yer) const
{
    if (o.tumGun)
        return {yer.x() + 4, yer.y(), yer.width() - 8, boy};
    if (yer.height() > boy)
        return {yer.x() + 14, yer.y() + ekSatirBoyu, yer.width() - 18, boy};
    const int saatEni = QFontMetrics(yaziTipi(Yazi::dipnot)).horizontalAdvance(cipSaati(o, gun)) + 4;
    return {yer.x() + 14 + saatEni, yer.y(), yer.width() - 18 - saatEni, boy};
}

int EtkinlikCipi::ekSatir(int en, int enCok) const
{
    const QFont tip = yaziTipi(Yazi::dipnot);
    const int ilkEn = baslikYeri({0, 0, en, boy}).width();
    // The title is first tried on the chip's one line, beside the time if it has one.
    if (enCok == 0 || QFontMetrics(tip).horizontalAdvance(cipBasligi(o)) <= ilkEn)
        return 0;
    const int altEn = baslikYeri({0, 0, en, boy + ekSatirBoyu}).width();
    // An all-day title already has the chip's first line, so one more line is allowed and then
    // taken off again. A timed title moves wholly below its time, and all of its lines are extra.
    return int(satirlaraBol(cipBasligi(o), tip, altEn, enCok + o.tumGun).size()) - o.tumGun;
}

void EtkinlikCipi::ciz(QPainter& ressam, const QRect& yer) const
{
    const QFont tip = yaziTipi(Yazi::dipnot);
    if (o.tumGun) {
        dolguCiz(ressam, yer, hexRenk(renk), 3);
    } else {
        dolguCiz(ressam, QRectF(yer.x() + 4, yer.y() + (boy - 6) / 2.0, 6, 6), hexNoktaRengi(renk), 3);
        satirCiz(ressam, {yer.x() + 14, yer.y(), yer.width() - 18, boy}, cipSaati(o, gun), tip,
                 ikincilMetinRengi);
    }
    QRect satir = baslikYeri(yer);
    // A height of 17 gives one line. At 47, two lines more, an all-day title has 47 / 15 = 3 lines
    // and a timed one, which starts 15 lower, has 2.
    const int sigan = (yer.bottom() + 1 - satir.y()) / ekSatirBoyu;
    const QStringList satirlar = satirlaraBol(cipBasligi(o), tip, satir.width(), sigan);
    for (const QString& yazi : satirlar) {
        // The address is compared, not the text, so two lines with the same words do not both get
        // the symbol.
        baslikCiz(ressam, satir, yazi, o.tekrarli && &yazi == &satirlar.last(), tip,
                  o.tumGun ? beyazRenk : metinRengi);
        satir.translate(0, ekSatirBoyu);
    }
}

} // namespace kovenar::arayuz
