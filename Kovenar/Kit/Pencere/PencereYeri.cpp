#include "Kovenar/Kit/Pencere/PencereYeri.h"

#include "Kovenar/Kit/Tema/GirdiBekcisi.h"
#include "Kovenar/Kit/Tema/X11Sorulari.h"

#include <QApplication>
#include <QDeadlineTimer>
#include <QDialog>
#include <QScreen>
#include <QWidget>
#include <QWindow>

namespace kovenar::arayuz {

namespace {

// Some window systems give a window that comes by itself the keyboard all the same, within this time.
constexpr int istenmedenMs = 1000;
QDeadlineTimer istenmeden;

void klavyesizAyarla(QWidget* pencere, bool klavyesiz)
{
    pencere->setAttribute(Qt::WA_ShowWithoutActivating, klavyesiz);
    // Qt reads the attribute only once, when it makes the window.
    if (QWindow* yapilmis = pencere->windowHandle())
        yapilmis->setProperty("_q_showWithoutActivating", klavyesiz);
}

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

bool kullaniciGetirdi(QWidget* pencere)
{
    if (istenmeden.hasExpired())
        pencere->setAttribute(Qt::WA_ShowWithoutActivating, false);
    return !pencere->testAttribute(Qt::WA_ShowWithoutActivating);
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
    const QWidget* yazilan = GirdiBekcisi::yazilanPencere();
    const bool alir =
        gelis == Gelis::istendi || (gelis == Gelis::beklenen && kullanimdaMi(QApplication::activeWindow()) &&
                                    (!yazilan || yazilan == pencere));
    if (!alir) {
        // Not raised: some window managers give whatever raises itself the keyboard.
        if (!pencere->isVisible()) {
            klavyesizAyarla(pencere, true);
            pencere->show();
            pencere->setFocus(Qt::OtherFocusReason);
            istenmeden.setRemainingTime(istenmedenMs);
        }
        // Others put a new one in front of the text that is being typed.
        if (yazilan && kullanimdaMi(yazilan))
            yazilan->window()->raise();
        QApplication::alert(pencere);
        return false;
    }
    // By a link or a notification.
    const bool disaridan = !kullanimdaMi(QApplication::activeWindow());
    klavyesizAyarla(pencere, false);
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
    if (disaridan)
        x11EtkinlestirmeIste(pencere->winId());
    return true;
}

} // namespace kovenar::arayuz
