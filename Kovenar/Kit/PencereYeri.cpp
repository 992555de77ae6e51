#include "Kovenar/Kit/PencereYeri.h"

#include <QScreen>
#include <QWidget>

namespace kovenar::arayuz {

void ortayaYerlestir(QWidget* pencere, QSize boyut)
{
    const QRect ekran = pencere->screen()->availableGeometry();
    // With room for the frame, whose size nobody knows yet.
    pencere->resize(boyut.boundedTo(ekran.size() - QSize(16, 48)));
    pencere->move(ekran.center() - pencere->rect().center());
}

} // namespace kovenar::arayuz
