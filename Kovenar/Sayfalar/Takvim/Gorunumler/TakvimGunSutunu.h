#pragma once

#include "KovenarAlan/Takvim/TakvimParcasi.h"

#include <QRect>

class QPainter;

namespace kovenar::arayuz {

// One day of the hour grid: where its minutes and blocks lie, and how they look.
struct TakvimGunSutunu
{
    static constexpr int saatBoyu = 48;
    static constexpr int boy = 24 * saatBoyu;
    // The quarter hours, in minutes, where a drag began and where the pointer is.
    struct Surukleme
    {
        int bas, son;
    };

    QString gun;
    QRect yer;

    // The quarter hour at a height; outside the column its first or last one.
    static int dilim(double y);
    QRect blokYeri(const TakvimParcasi& parca) const;
    QRect onizlemeYeri(Surukleme surukle) const;

    void zeminCiz(QPainter& ressam) const;
    static void blokCiz(QPainter& ressam, const QRect& blok, const TakvimOrnegi& o, const QString& renk);
    void onizlemeCiz(QPainter& ressam, Surukleme surukle) const;
    void simdiCiz(QPainter& ressam, qint64 simdi) const;
};

} // namespace kovenar::arayuz
