/*
 * Turns the minutes of one day into heights and back, and paints that day's column of the hour
 * grid. Heights go through yukseklik, where an hour is saatBoyu pixels, and they count from y = 0,
 * not from the top of yer; only the horizontal place comes from yer. blokYeri and onizlemeYeri
 * give the rectangles of events and of a drag, and dilim goes from a height back to the minutes
 * that a drag is made of.
 */
#include "Kovenar/Sayfalar/Takvim/Gorunumler/TakvimGunSutunu.h"

#include "Kovenar/Kit/Parca/PanelParcalari.h"
#include "Kovenar/Kit/Tema/Tema.h"
#include "Kovenar/Kit/Tema/Yazi.h"
#include "Kovenar/Sayfalar/Takvim/Gorunumler/TakvimCizimi.h"
#include "KovenarAlan/Takvim/GunAnahtari.h"
#include "KovenarAlan/Takvim/OrnekGunleri.h"

#include <QPainter>

namespace kovenar::arayuz {

namespace {

constexpr int dilimDakikasi = 15;
constexpr int yaziBoyu = 14;

int yukseklik(double dakika)
{
    return qRound(dakika * TakvimGunSutunu::saatBoyu / 60);
}

QColor saydam(QColor renk, float oran)
{
    renk.setAlphaF(oran);
    return renk;
}

} // namespace

int TakvimGunSutunu::dilim(double y)
{
    // A quarter hour is 12 pixels high, so a y of 100 falls in slice 8 and answers minute 120. The
    // last slice begins a quarter before the day's end, so that a drag never starts on midnight
    // itself.
    return std::clamp(int(y / yukseklik(dilimDakikasi)) * dilimDakikasi, 0, gununDakikasi - dilimDakikasi);
}

QRect TakvimGunSutunu::blokYeri(const TakvimParcasi& parca) const
{
    const QRect serit = esitSutun(yer, parca.sutun, parca.sutunSayisi);
    // However crowded the hour, nothing in it vanishes.
    return {serit.x() + 1, yukseklik(parca.ust) + 1, std::max(serit.width() - 3, 1),
            yukseklik(parca.boy) - 2};
}

QRect TakvimGunSutunu::onizlemeYeri(Surukleme surukle) const
{
    // A drag may go upwards, and both of its quarters belong to it: from 600 to 555 the box starts
    // at minute 555 and lasts 45 + 15 = 60 minutes.
    return {yer.x() + 3, yukseklik(std::min(surukle.bas, surukle.son)), yer.width() - 6,
            yukseklik(std::abs(surukle.son - surukle.bas) + dilimDakikasi)};
}

void TakvimGunSutunu::zeminCiz(QPainter& ressam) const
{
    const QColor cizgi = Tema::renk(kenarRengi);
    if (haftaSonuMu(gun))
        ressam.fillRect(yer, Tema::renk(zeminRengi));
    for (int y = 0; y < boy; y += saatBoyu) {
        ressam.fillRect(yer.x(), y, yer.width(), 1, cizgi);
        ressam.fillRect(yer.x(), y + saatBoyu / 2, yer.width(), 1, saydam(cizgi, 0.5));
    }
    ressam.fillRect(yer.x(), 0, 1, boy, cizgi);
}

void TakvimGunSutunu::blokCiz(QPainter& ressam, const QRect& blok, const TakvimOrnegi& o, const QString& renk)
{
    const QColor ton = hexNoktaRengi(renk);
    if (blok.width() < 8)
        return ressam.fillRect(blok, ton);
    dolguCiz(ressam, blok, saydam(ton, Tema::koyuMu() ? 0.18f : 0.12f), 3);
    dolguCiz(ressam, QRect(blok.x(), blok.y(), 3, blok.height()), ton, 1.5);
    QRect satir(blok.x() + 6, blok.y() + (blok.height() >= yaziBoyu + 4 ? 2 : 0), blok.width() - 9, yaziBoyu);
    if (satir.width() < 12)
        return;
    // Below 40 minutes there is room for the title alone; above, the hours keep a line.
    const QFont tip = yaziTipi(Yazi::dipnotOrta);
    // An hour's block is 46 high, which leaves 44 / 14 = 3 lines: two for the title and one for
    // the hours. At 30 minutes only one fits, and the title takes it.
    const int sigan = (blok.bottom() + 1 - satir.y()) / yaziBoyu;
    // Beside others a case number is too long for a line, and breaks behind its slash.
    const QString baslik = cipBasligi(o).replace(u'/', u"/\u200b"_s);
    for (const QString& yazi : satirlaraBol(baslik, tip, satir.width(), std::max(1, sigan - 1))) {
        satirCiz(ressam, satir, yazi, tip, metinRengi);
        satir.translate(0, yaziBoyu);
    }
    for (const QString& yazi : {saatAraligi(o), o.konum.value_or(QString())}) {
        // A short title leaves its unused line to the place; lines that would cross the block's
        // lower edge are left out.
        if (satir.bottom() <= blok.bottom())
            satirCiz(ressam, satir, yazi, izgaraTipi(), ikincilMetinRengi);
        satir.translate(0, yaziBoyu);
    }
}

void TakvimGunSutunu::onizlemeCiz(QPainter& ressam, Surukleme surukle) const
{
    const QRect kutu = onizlemeYeri(surukle);
    ressam.setPen(Tema::renk(markaRengi));
    ressam.setBrush(saydam(Tema::renk(secimRengi), 0.85f));
    // Half a pixel inwards, the outline of one pixel lies within the box and on whole pixels.
    ressam.drawRoundedRect(QRectF(kutu).adjusted(0.5, 0.5, -0.5, -0.5), 3, 3);
    satirCiz(ressam, {kutu.x() + 4, kutu.y(), kutu.width() - 8, std::min(kutu.height(), 16)},
             dakikaSaati(std::min(surukle.bas, surukle.son)), izgaraTipi(), markaRengi);
}

void TakvimGunSutunu::simdiCiz(QPainter& ressam, qint64 simdi) const
{
    const int y = yukseklik(saatDakikasi(yerelSaat(simdi)));
    // The dot is centred on the line's own pixel row and reaches 3.5 pixels beyond the column's
    // left edge.
    dolguCiz(ressam, QRectF(yer.x() - 3.5, y - 3.5, 8, 8), Tema::renk(hataRengi), 4);
    ressam.fillRect(yer.x() + 8, y, yer.width() - 8, 1, Tema::renk(hataRengi));
}

} // namespace kovenar::arayuz
