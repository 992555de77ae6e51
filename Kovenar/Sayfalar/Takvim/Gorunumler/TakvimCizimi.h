#pragma once

#include "Kovenar/Kit/Tema/Renk.h"
#include "KovenarAlan/Takvim/Takvim.h"

#include <QFont>
#include <QRect>

class QPainter;

namespace kovenar::arayuz {

// What the calendar's painted views share.

// The grids' smallest text: hours and weekday initials.
QFont izgaraTipi();

// One line, ending in "…" when it is too long. Answers the width that it took.
int satirCiz(QPainter& ressam, const QRect& yer, const QString& metin, const QFont& tip, Renk renk,
             Qt::Alignment hiza = Qt::AlignLeft);
// At most so many lines, broken between words; the last has the rest.
QStringList satirlaraBol(const QString& metin, const QFont& tip, int en, int enCok);
void dolguCiz(QPainter& ressam, const QRectF& yer, const QColor& renk, double yaricap);
// Over a day of which nothing is known.
void bilinmeyenCiz(QPainter& ressam, const QRect& yer);
// Today's stands white on the brand colour.
void gunSayisiCiz(QPainter& ressam, const QRect& yer, const QString& metin, bool bugun, Renk renk);
// One line of a title; behind a series' last one stands its symbol.
void baslikCiz(QPainter& ressam, const QRect& yer, const QString& baslik, bool simgeli, const QFont& tip,
               Renk renk);

// Column `sira` of `adet` equal ones, without gaps between them.
QRect esitSutun(const QRect& alan, qsizetype sira, qsizetype adet);

// One occurrence: a coloured bar when it lasts all day, else a dot, its start and its title. That may have
// several lines.
struct EtkinlikCipi
{
    static constexpr int boy = 17;
    static constexpr int ekSatirBoyu = 15;

    const TakvimOrnegi& o;
    QString renk;
    QString gun;

    // How many more lines the title needs, of those that there are.
    int ekSatir(int en, int enCok) const;
    void ciz(QPainter& ressam, const QRect& yer) const;

private:
    QRect baslikYeri(const QRect& yer) const;
};

} // namespace kovenar::arayuz
