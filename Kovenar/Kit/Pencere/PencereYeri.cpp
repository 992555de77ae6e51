#include "Kovenar/Kit/Pencere/PencereYeri.h"

#include "Kovenar/Kit/Tema/GirdiBekcisi.h"
#include "Kovenar/Kit/Tema/X11Sorulari.h"

#include <QApplication>
#include <QDialog>
#include <QScreen>
#include <QWidget>

namespace kovenar::arayuz {

namespace {

QSize ekranaSigan(const QWidget* pencere, QSize boyut)
{
    // With room for the frame, whose size nobody knows yet.
    return boyut.boundedTo(pencere->screen()->availableSize() - QSize(16, 48));
}

} // namespace

void ortayaYerlestir(QWidget* pencere, QSize boyut)
{
    pencere->resize(ekranaSigan(pencere, boyut));
    pencere->move(pencere->screen()->availableGeometry().center() - pencere->rect().center());
}

void enAzBoyutVer(QWidget* pencere, QSize boyut)
{
    pencere->setMinimumSize(ekranaSigan(pencere, boyut));
}

bool kullanimdaMi(const QWidget* pencere)
{
    const QWidget* etkin = QApplication::activeWindow();
    return etkin ? (etkin == pencere || etkin->parentWidget() == pencere) && !x11BaskaProgramda()
                 : klavyeAraliktaMi();
}

bool klavyeAraliktaMi()
{
    return !QApplication::activeWindow() && QGuiApplication::applicationState() == Qt::ApplicationActive &&
           !x11BaskaProgramda();
}

void klavyeyiAltaVer(const QWidget* kapanan, const QWidget* alttaki)
{
    if (alttaki->isVisible() && !alttaki->isMinimized())
        x11KlavyeyiDevret(kapanan->internalWinId(), alttaki->internalWinId());
}

bool pencereyiGetir(QWidget* pencere, Gelis gelis)
{
    QWidget* const etkin = x11BaskaProgramda() ? nullptr : QApplication::activeWindow();
    const QWidget* yazilan = GirdiBekcisi::yazilanPencere();
    const bool alir =
        gelis == Gelis::istendi || (gelis == Gelis::beklenen && etkin && (!yazilan || yazilan == pencere));
    pencere->setAttribute(Qt::WA_ShowWithoutActivating, !alir);
    if (!alir) {
        // Some window systems give a new window the keyboard all the same: none of its fields has the focus.
        if (!pencere->isVisible())
            pencere->setFocus(Qt::OtherFocusReason);
        pencere->show();
        // Others put it in front of the text that is being typed.
        (etkin && etkin == yazilan ? etkin : pencere)->raise();
        QApplication::alert(pencere);
        return false;
    }
    pencere->setWindowState(pencere->windowState() & ~Qt::WindowMinimized);
    pencere->show();
    pencere->raise();
    // The newest sheet over it is what the user can answer.
    for (auto* sayfa : pencere->findChildren<QDialog*>()) {
        if (sayfa->isVisible())
            pencere = sayfa;
    }
    pencere->setAttribute(Qt::WA_ShowWithoutActivating, false);
    pencere->raise();
    pencere->activateWindow();
    return true;
}

} // namespace kovenar::arayuz
