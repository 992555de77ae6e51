/*
 * Filters the application's key, input-method and mouse-press events and swallows those that come
 * too soon after something new has appeared. A dialog that opens starts a wait, during which most
 * input to it is dropped. yazilan, shared by the functions here, holds the window being typed in
 * and decides how long that wait is. eventFilter passes each kind of input to tusGecer, yaziGecer
 * or basisGecer; their true means "let it through", the opposite of the filter's own result.
 */
#include "Kovenar/Kit/GirdiBekcisi.h"

#include <QAbstractButton>
#include <QApplication>
#include <QInputMethodEvent>
#include <QLineEdit>
#include <QStyleHints>
#include <QTimer>

namespace kovenar::arayuz {

namespace {

// Null while nobody is typing; the QPointer also becomes null when the window is deleted.
QPointer<QWidget> yazilan;

void yaziyorAyarla(bool yaziyor)
{
    yazilan = yaziyor ? QApplication::activeWindow() : nullptr;
}

bool returnMu(const QKeyEvent& tus)
{
    return tus.key() == Qt::Key_Return || tus.key() == Qt::Key_Enter;
}

bool degistiriciMi(const QKeyEvent& tus)
{
    const int k = tus.key();
    return (k >= Qt::Key_Shift && k <= Qt::Key_ScrollLock) || k == Qt::Key_AltGr;
}

// With a control key it is a command.
bool komutMu(const QKeyEvent& tus)
{
    return tus.modifiers() & (Qt::ControlModifier | Qt::AltModifier | Qt::MetaModifier) ||
           tus.key() == Qt::Key_Escape;
}

bool metinVerir(const QKeyEvent& tus)
{
    // A space is printable and counts as text; Return and Tab carry control characters and do not.
    return !komutMu(tus) && !tus.text().isEmpty() && tus.text().front().isPrint();
}

bool yaziAlir(const QWidget* parca)
{
    // Qt's line edit clears this attribute when it is read-only, so such a field counts as taking
    // no text.
    return parca->testAttribute(Qt::WA_InputMethodEnabled);
}

bool baskaDugmeyeGider(const QWidget* parca, const QKeyEvent& tus)
{
    const auto* dugme = qobject_cast<const QAbstractButton*>(parca);
    // The four arrow keys have consecutive codes. Auto-exclusive and grouped buttons are spared
    // below, since there the arrows move the choice.
    const bool ok = tus.key() >= Qt::Key_Left && tus.key() <= Qt::Key_Down;
    return dugme && ok && dugme->window()->windowType() == Qt::Dialog && !dugme->autoExclusive() &&
           !dugme->group();
}

QRect basilanYer(const QWidget* parca, QPoint yer)
{
    if (qobject_cast<const QAbstractButton*>(parca))
        return {parca->mapToGlobal(QPoint()), parca->size()};
    const int pay = QGuiApplication::styleHints()->mouseDoubleClickDistance();
    // With a distance of 5 this is a square of 11 by 11 pixels around the press; a button counts
    // with its whole area.
    return QRect(yer, yer).adjusted(-pay, -pay, pay, pay);
}

} // namespace

GirdiBekcisi::GirdiBekcisi(QObject* ust)
    : QObject(ust)
{
    qApp->installEventFilter(this);
}

const QWidget* GirdiBekcisi::yazilanPencere()
{
    return yazilan;
}

bool GirdiBekcisi::eventFilter(QObject* nesne, QEvent* olay)
{
    // The filter sits on the application and sees all its events, so the other types leave before
    // the cast.
    const auto tur = olay->type();
    if (tur != QEvent::Show && tur != QEvent::KeyPress && tur != QEvent::InputMethod &&
        tur != QEvent::MouseButtonPress && tur != QEvent::MouseButtonDblClick)
        return false;
    // Not qobject_cast: the browser engine's objects pass here too, and the sanitizer takes them for damaged.
    auto* parca = static_cast<QWidget*>(QWidget::staticMetaObject.cast(nesne));
    if (!parca)
        return false;
    switch (tur) {
    case QEvent::Show:
        if (parca->isWindow() && parca->windowType() == Qt::Dialog && !olay->spontaneous())
            acildi(parca);
        return false;
    case QEvent::KeyPress:
        return !tusGecer(parca, *static_cast<QKeyEvent*>(olay));
    // Text still being composed passes; just committed text is judged.
    case QEvent::InputMethod:
        return !static_cast<QInputMethodEvent*>(olay)->commitString().isEmpty() && !yaziGecer(parca);
    default:
        return !basisGecer(parca, *static_cast<QMouseEvent*>(olay));
    }
}

void GirdiBekcisi::acildi(QWidget* soru)
{
    soru_ = soru;
    yazarkenGeldi_ = yazilan;
    // With a double-click interval of 400 ms the wait is 400 ms, or 800 ms if the user was typing
    // when the dialog came.
    yolda_.setRemainingTime(QApplication::doubleClickInterval() * (yazarkenGeldi_ ? 2 : 1));
    // After the dialog has chosen a field for itself.
    if (yazarkenGeldi_)
        QTimer::singleShot(0, soru, [soru] { soru->setFocus(Qt::OtherFocusReason); });
}

bool GirdiBekcisi::yolda(const QWidget* parca) const
{
    return parca->window() == soru_ && !yolda_.hasExpired();
}

// The order matters: modifier keys pass without a trace, printable text is left to yaziGecer, and
// the rest is judged here.
bool GirdiBekcisi::tusGecer(const QWidget* parca, const QKeyEvent& tus)
{
    if (degistiriciMi(tus))
        return true;
    if (metinVerir(tus))
        return yaziGecer(parca);
    if (!parca->isVisible() || yolda(parca) || baskaDugmeyeGider(parca, tus))
        return false;
    // A held Return or Escape would otherwise go on to answer whatever opens next.
    if (tus.isAutoRepeat() && (returnMu(tus) || tus.key() == Qt::Key_Escape) && !yaziAlir(parca))
        return false;
    // In one line Return ends the typing; in a text it is a part of it.
    yaziyorAyarla(yaziAlir(parca) && !komutMu(tus) &&
                  !(returnMu(tus) && qobject_cast<const QLineEdit*>(parca)));
    return true;
}

bool GirdiBekcisi::yaziGecer(const QWidget* parca)
{
    if (!parca->isVisible())
        return false;
    if (yolda(parca) && yazarkenGeldi_) {
        // Each swallowed character starts the double wait again, so the dialog takes text only
        // after a pause in the typing.
        yolda_.setRemainingTime(QApplication::doubleClickInterval() * 2);
        return false;
    }
    // A space also presses buttons.
    if (yolda(parca) && !yaziAlir(parca))
        return false;
    yaziyorAyarla(yaziAlir(parca));
    return true;
}

bool GirdiBekcisi::basisGecer(QWidget* parca, const QMouseEvent& basis)
{
    // The same one, on its way through the parents or into the page of a document.
    if (basis_.zaman == basis.timestamp())
        return true;
    const QPoint yer = basis.globalPosition().toPoint();
    // Recorded before it is judged, so a swallowed press also counts as the previous one, and a
    // repeat on the same widget passes.
    const auto onceki = std::exchange(basis_, {parca, basilanYer(parca, yer), basis.timestamp()});
    yaziyorAyarla(qobject_cast<QLineEdit*>(parca));
    if (yolda(parca))
        return false;
    // Take an interval of 400 ms and a press on one widget at 1000. A press at 1250 in the same
    // place, where another widget now stands, is 250 later and swallowed; at 1500 it would pass.
    // Popups are exempt.
    const bool hemen = basis_.zaman - onceki.zaman < quint64(QApplication::doubleClickInterval());
    return onceki.parca == parca || !hemen || !onceki.yer.contains(yer) ||
           parca->window()->windowType() == Qt::Popup;
}

} // namespace kovenar::arayuz
