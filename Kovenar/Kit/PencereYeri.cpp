#include "Kovenar/Kit/PencereYeri.h"

#include "Kovenar/Kit/GirdiBekcisi.h"

#include <QApplication>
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

bool pencereyiGetir(QWidget* pencere, Gelis gelis)
{
    const bool bizde = QApplication::activeWindow();
    const QWidget* yazilan = GirdiBekcisi::yazilanPencere();
    const bool alir =
        gelis == Gelis::istendi || (gelis == Gelis::beklenen && bizde && (!yazilan || yazilan == pencere));
    pencere->setAttribute(Qt::WA_ShowWithoutActivating, !alir);
    if (alir) {
        pencere->setWindowState(pencere->windowState() & ~Qt::WindowMinimized);
    } else if (!pencere->isVisible()) {
        // Some window systems give it the keyboard all the same: none of its fields has the focus.
        pencere->setFocus(Qt::OtherFocusReason);
    }
    pencere->show();
    if (alir || !bizde)
        pencere->raise();
    if (alir)
        pencere->activateWindow();
    else
        QApplication::alert(pencere);
    return alir;
}

} // namespace kovenar::arayuz
