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
void dolguCiz(QPainter& ressam, const QRectF& yer, const QColor& renk, double yaricap);
// Today's stands white on the brand colour.
void gunSayisiCiz(QPainter& ressam, const QRect& yer, const QString& metin, bool bugun, Renk renk);
// A title and, for a series, its symbol behind it.
void baslikCiz(QPainter& ressam, const QRect& yer, const TakvimOrnegi& o, const QFont& tip, Renk renk);

// Column `sira` of `adet` equal ones, without gaps between them.
QRect esitSutun(const QRect& alan, qsizetype sira, qsizetype adet);

// One occurrence on one line: a coloured bar when it lasts all day, else a dot, its start and its title.
struct EtkinlikCipi
{
    static constexpr int boy = 17;

    const TakvimOrnegi& o;
    QString renk;
    QString gun;

    void ciz(QPainter& ressam, const QRect& yer) const;
};

} // namespace kovenar::arayuz
