#include "Kovenar/Kit/Pencere/PencereYeri.h"

#include "Kovenar/Kit/Tema/GirdiBekcisi.h"
#include "Kovenar/Kit/Tema/X11Sorulari.h"

#include <QApplication>
#include <QBackingStore>
#include <QDeadlineTimer>
#include <QDialog>
#include <QMainWindow>
#include <QScreen>
#include <QTimer>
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
    // With room for the frame, whose size nobody knows yet, and for panels: with several screens Qt counts
    // none.
    const int pay = QGuiApplication::screens().size() > 1 ? 144 : 48;
    return boyut.boundedTo(pencere->screen()->availableSize() - QSize(16, pay));
}

// The window manager moves windows, too, when the screens change.
constexpr int ekranDegisimiMs = 500;
constexpr int enCokDeneme = 5;

// With the desktop's text size Qt changes its scale, but no window's size or picture.
void olcekDegisti()
{
    for (QWidget* pencere : QApplication::topLevelWidgets()) {
        if (!pencere->isVisible())
            continue;
        x11BoyutunuSor(pencere->internalWinId());
        if (QBackingStore* resim = pencere->backingStore())
            resim->resize(pencere->size());
        pencere->update();
    }
}

class EkranBekcisi final : public QObject
{
public:
    EkranBekcisi(QWidget* pencere, QSize enAzBoyut)
        : QObject(pencere)
        , pencere_(pencere)
        , enAzBoyut_(enAzBoyut)
    {
        degisim_.setSingleShot(true);
        connect(&degisim_, &QTimer::timeout, this, [this] { sigdir(); });
        connect(qGuiApp, &QGuiApplication::screenRemoved, this, [this] { ekranDegisti(); });
        connect(qGuiApp, &QGuiApplication::screenAdded, this, [this](QScreen* ekran) { izle(ekran); });
        for (QScreen* ekran : QGuiApplication::screens())
            izle(ekran);
        pencere->installEventFilter(this);
        enAzBoyutVer();
    }

protected:
    bool eventFilter(QObject*, QEvent* olay) override
    {
        if (olay->type() == QEvent::ScreenChangeInternal || olay->type() == QEvent::Show)
            enAzBoyutVer();
        // Hidden while the screens changed.
        if (olay->type() == QEvent::Show && bekler_)
            ekranDegisti();
        return false;
    }

private:
    void izle(QScreen* ekran)
    {
        connect(ekran, &QScreen::availableGeometryChanged, this, [this] { ekranDegisti(); });
        connect(ekran, &QScreen::logicalDotsPerInchChanged, this, olcekDegisti, Qt::QueuedConnection);
    }
    void ekranDegisti()
    {
        // The window manager must know it before the window gets smaller.
        enAzBoyutVer();
        deneme_ = 0;
        degisim_.start(ekranDegisimiMs);
    }
    void enAzBoyutVer()
    {
        // One that grows by itself is no longer maximised.
        const QSize enCok = pencere_->isMaximized() ? pencere_->size() : enAzBoyut_;
        pencere_->setMinimumSize(ekranaSigan(pencere_, enAzBoyut_.boundedTo(enCok)));
    }

    void sigdir()
    {
        bekler_ = !pencere_->isVisible();
        const QRect alan = pencere_->screen()->availableGeometry();
        QRect cerceve = pencere_->frameGeometry();
        if (bekler_ || (pencere_->windowState() & ~Qt::WindowActive) ||
            (cerceve.top() >= alan.top() && cerceve.bottom() <= alan.bottom()))
            return;
        const QSize kenarlar = cerceve.size() - pencere_->size();
        pencere_->resize(pencere_->size().boundedTo(alan.size() - kenarlar));
        cerceve.setSize(pencere_->size() + kenarlar);
        cerceve.moveBottomRight(
            {std::min(cerceve.right(), alan.right()), std::min(cerceve.bottom(), alan.bottom())});
        pencere_->move(std::max(cerceve.left(), alan.left()), std::max(cerceve.top(), alan.top()));
        // While it still places the window, it may keep it as it was.
        if (++deneme_ < enCokDeneme)
            degisim_.start(ekranDegisimiMs);
    }

    QWidget* pencere_;
    QSize enAzBoyut_;
    QTimer degisim_;
    int deneme_ = 0;
    bool bekler_ = false;
};

} // namespace

void ortayaYerlestir(QWidget* pencere, QSize boyut)
{
    pencere->resize(ekranaSigan(pencere, boyut));
    pencere->move(pencere->screen()->availableGeometry().center() - pencere->rect().center());
}

void ekrandaTut(QWidget* pencere, QSize enAzBoyut)
{
    new EkranBekcisi(pencere, enAzBoyut);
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
            // Some window managers put a new one in front, a sheet with its window, here of another program's
            // text. A document that she has just opened, or a question alone, may stand there.
            const QWidget* alttaki = pencere->parentWidget();
            if ((alttaki || qobject_cast<QMainWindow*>(pencere)) && x11BaskaProgramda()) {
                if (alttaki)
                    x11AltaAl(alttaki->internalWinId());
                x11AltaAl(pencere->internalWinId());
            }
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
