#include "Kovenar/Sayfalar/Onay/SoruPenceresi.h"

#include <QMouseEvent>
#include <QTimer>
#include <QWindow>

namespace kovenar::arayuz {

namespace {

// The first one is on the screen.
QList<SoruPenceresi*>& sira()
{
    static QList<SoruPenceresi*> sorular;
    return sorular;
}

} // namespace

SoruPenceresi::SoruPenceresi(const QString& baslik, int genislik, Gelis gelis)
    : SayfaPenceresi(nullptr, genislik)
    , gelis_(gelis)
{
    // A dialog without a window of its own would get the keyboard from many window managers, whatever it
    // asks.
    setWindowFlags(Qt::Window | Qt::FramelessWindowHint | Qt::WindowStaysOnTopHint);
    setWindowTitle(baslik);
}

SoruPenceresi::~SoruPenceresi()
{
    siradanCik();
}

void SoruPenceresi::open()
{
    if (!sira().contains(this))
        sira().append(this);
    if (sira().constFirst() == this)
        pencereyiGetir(this, gelis_);
}

// Whoever gives a question up hides it, also one that still waits.
void SoruPenceresi::setVisible(bool gorunur)
{
    SayfaPenceresi::setVisible(gorunur);
    if (!gorunur)
        siradanCik();
}

void SoruPenceresi::siradanCik()
{
    if (!sira().removeOne(this) || sira().isEmpty())
        return;
    // Those that still wait may be answered together with this one.
    auto* sonraki = sira().constFirst();
    QTimer::singleShot(0, sonraki, [sonraki] {
        if (sira().contains(sonraki) && !sonraki->isVisible())
            sonraki->open();
    });
}

void SoruPenceresi::mousePressEvent(QMouseEvent* olay)
{
    if (olay->button() == Qt::LeftButton)
        windowHandle()->startSystemMove();
}

} // namespace kovenar::arayuz
