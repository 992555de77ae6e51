/*
 * Gives a window round corners in one of two ways, chosen by whether a compositing manager runs.
 * With one, the window just gets a translucent background; without one, KoseKesici cuts its
 * outline with a mask and renews that at each resize.
 */
#include "Kovenar/Kit/Tema/Saydamlik.h"

#include "Kovenar/Kit/Tema/X11Sorulari.h"

#include <QEvent>
#include <QWidget>

#include <cmath>

namespace kovenar::arayuz {

namespace {

// A child of the window it watches, so it goes when the window goes.
class KoseKesici : public QObject
{
public:
    KoseKesici(QWidget* pencere, int yaricap)
        : QObject(pencere)
        , pencere_(pencere)
        , yaricap_(yaricap)
    {
        pencere->installEventFilter(this);
        kes();
    }

protected:
    bool eventFilter(QObject*, QEvent* olay) override
    {
        if (olay->type() == QEvent::Resize)
            kes();
        // The window still has to handle the resize itself.
        return false;
    }

private:
    void kes()
    {
        // Row by row: an elliptic region isn't the same above and below.
        const QRect alan = pencere_->rect();
        // The rows between the corners keep their full width; the loop adds the rounded rows above
        // and below.
        QRegion sekil(alan.adjusted(0, yaricap_, 0, -yaricap_));
        for (int y = 0; y < yaricap_; ++y) {
            // Measured from the middle of the pixel row. With radius 6, row 0 gives 5.5 and an
            // inset of 6 - 2.4, rounded to 4; row 5 gives 0.5 and an inset of 0.
            const double uzaklik = yaricap_ - y - 0.5;
            const int pay = qRound(yaricap_ - std::sqrt(yaricap_ * yaricap_ - uzaklik * uzaklik));
            for (const int satir : {y, alan.height() - 1 - y})
                sekil += QRect(pay, satir, alan.width() - 2 * pay, 1);
        }
        pencere_->setMask(sekil);
    }

    QWidget* pencere_;
    int yaricap_;
};

} // namespace

bool saydamPencereOlur()
{
    // The compositing manager owns this selection.
    return x11SecimiSahipli("_NET_WM_CM_S0").value_or(true);
}

void koseleriYuvarla(QWidget* pencere, int yaricap)
{
    // An existing mask stops a second call from adding another cutter.
    if (saydamPencereOlur())
        pencere->setAttribute(Qt::WA_TranslucentBackground);
    else if (pencere->mask().isEmpty())
        new KoseKesici(pencere, yaricap);
}

} // namespace kovenar::arayuz
