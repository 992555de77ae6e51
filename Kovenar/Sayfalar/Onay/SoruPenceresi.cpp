#include "Kovenar/Sayfalar/Onay/SoruPenceresi.h"

#include <QMouseEvent>
#include <QWindow>

namespace kovenar::arayuz {

SoruPenceresi::SoruPenceresi(const QString& baslik, int genislik)
    : SayfaPenceresi(nullptr, genislik)
{
    setWindowFlag(Qt::WindowStaysOnTopHint);
    setWindowTitle(baslik);
}

void SoruPenceresi::showEvent(QShowEvent* olay)
{
    SayfaPenceresi::showEvent(olay);
    raise();
    activateWindow();
}

void SoruPenceresi::mousePressEvent(QMouseEvent* olay)
{
    if (olay->button() == Qt::LeftButton)
        windowHandle()->startSystemMove();
}

} // namespace kovenar::arayuz
