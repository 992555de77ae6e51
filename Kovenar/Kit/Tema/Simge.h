#pragma once

#include "Kovenar/Kit/Tema/Renk.h"

#include <QColor>
#include <QIcon>
#include <QPixmap>
#include <QWidget>

namespace kovenar::arayuz {

// An icon by its name in Simgeler.txt. With ".fill" the outer shape is filled and the inner strokes take
// the colour of the surface below.
QPixmap simgeResmi(const QString& ad, int boyut, QColor renk, QColor yuzey, double oran);

// For buttons, menus and fields: asks the theme at each paint, so it follows the appearance.
QIcon simge(const QString& ad, Renk renk = ikincilMetinRengi);
// Turns white on the chosen row of a menu.
QIcon menuSimgesi(const QString& ad, Renk renk = ikincilMetinRengi);
// In its own size, without the space that a button leaves around it.
void simgeCiz(QPainter& ressam, const QPointF& yer, int boyut, const QString& ad, Renk renk,
              Renk yuzey = kartRengi);

// An icon in a layout. Screen readers pass it over: a word beside it says the same.
class SimgeGorunumu : public QWidget
{
    Q_OBJECT
public:
    SimgeGorunumu(QString ad, int boyut, Renk renk, Renk yuzey = kartRengi);

    QSize sizeHint() const override { return {boyut_, boyut_}; }

protected:
    void paintEvent(QPaintEvent* olay) override;

private:
    QString ad_;
    int boyut_;
    Renk renk_, yuzey_;
};

inline SimgeGorunumu* simgeGorunumu(const QString& ad, int boyut = 16, Renk renk = markaRengi,
                                    Renk yuzey = kartRengi)
{
    return new SimgeGorunumu(ad, boyut, renk, yuzey);
}

} // namespace kovenar::arayuz
