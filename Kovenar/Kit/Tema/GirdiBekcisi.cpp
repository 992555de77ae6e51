#include "Kovenar/Kit/Tema/GirdiBekcisi.h"

#include "Kovenar/Kit/Tema/Erisilebilirlik.h"
#include "KovenarTemel/Metin/Metin.h"

#include <QAbstractButton>
#include <QApplication>
#include <QDialog>
#include <QInputMethodEvent>
#include <QLineEdit>
#include <QPlainTextEdit>
#include <QStyleHints>
#include <QTimer>
#include <QWindow>

namespace kovenar::arayuz {

namespace {

QPointer<QWidget> yazilan;
GirdiBekcisi* bekci = nullptr;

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
    return !komutMu(tus) && !tus.text().isEmpty() && tus.text().front().isPrint();
}

// What its layout shows in a moment isn't hidden: the next key of a quick hand is meant for it.
bool gizlendi(const QWidget* parca)
{
    for (; parca && !parca->isVisible(); parca = parca->parentWidget()) {
        if (parca->isHidden() && parca->testAttribute(Qt::WA_WState_ExplicitShowHide))
            return true;
    }
    return false;
}

// A window system takes its time to give a sheet the keyboard.
bool sayfacikAltinda(const QWidget* parca)
{
    const auto sayfaciklar = parca->window()->findChildren<QDialog*>(Qt::FindDirectChildrenOnly);
    return std::ranges::any_of(sayfaciklar, &QWidget::isVisible);
}

bool portalSayfasiMi(const QWidget* parca)
{
    return parca->inherits("QQuickWidget");
}

bool yaziAlir(const QWidget* parca)
{
    // A page denies it in its password fields.
    return parca->testAttribute(Qt::WA_InputMethodEnabled) || portalSayfasiMi(parca);
}

// In a longer text these keys are a part of it.
bool satiriBitirir(const QWidget* parca, const QKeyEvent& tus)
{
    const bool sekme = tus.key() == Qt::Key_Tab || tus.key() == Qt::Key_Backtab;
    const auto* uzun = qobject_cast<const QPlainTextEdit*>(parca);
    return ((sekme || returnMu(tus)) && qobject_cast<const QLineEdit*>(parca)) ||
           (sekme && uzun && uzun->tabChangesFocus()) || (returnMu(tus) && portalSayfasiMi(parca));
}

// A longer text takes these keys as often as they come, and so does a search in the page.
bool birKezBasar(const QWidget* parca, const QKeyEvent& tus)
{
    const bool sorununAlani =
        qobject_cast<const QLineEdit*>(parca) && qobject_cast<const QDialog*>(parca->window());
    return (returnMu(tus) || tus.key() == Qt::Key_Escape) && (sorununAlani || !yaziAlir(parca));
}

bool baskaDugmeyeGider(const QWidget* parca, const QKeyEvent& tus)
{
    const auto* dugme = qobject_cast<const QAbstractButton*>(parca);
    const bool ok = tus.key() >= Qt::Key_Left && tus.key() <= Qt::Key_Down;
    return dugme && ok && qobject_cast<QDialog*>(dugme->window()) && !dugme->autoExclusive() &&
           !dugme->group();
}

QWidget* altindaki(QWindow* pencere, const QMouseEvent& basis)
{
    QWidget* ust = QWidget::find(pencere->winId());
    QWidget* parca = ust ? ust->childAt(ust->mapFromGlobal(basis.globalPosition().toPoint())) : nullptr;
    return parca ? parca : ust;
}

QRect basilanYer(const QWidget* parca, QPoint yer)
{
    if (qobject_cast<const QAbstractButton*>(parca))
        return {parca->mapToGlobal(QPoint()), parca->size()};
    const int pay = QGuiApplication::styleHints()->mouseDoubleClickDistance();
    return QRect(yer, yer).adjusted(-pay, -pay, pay, pay);
}

} // namespace

GirdiBekcisi::GirdiBekcisi(QObject* ust)
    : QObject(ust)
{
    bekci = this;
    qApp->installEventFilter(this);
}

const QWidget* GirdiBekcisi::yazilanPencere()
{
    return yazilan;
}

void GirdiBekcisi::harfKomuttu()
{
    yaziyorAyarla(false);
    bekci->bosaYazilan_ = 0;
}

bool GirdiBekcisi::eventFilter(QObject* nesne, QEvent* olay)
{
    const auto tur = olay->type();
    if (tur == QEvent::KeyRelease) {
        const auto* tus = static_cast<QKeyEvent*>(olay);
        birakis_ = {tus->key(), tus->timestamp()};
    }
    // What she comes back to is not what she was typing.
    if (tur == QEvent::ApplicationStateChange && QGuiApplication::applicationState() != Qt::ApplicationActive)
        yaziyorAyarla(false);
    // Who hears the question would type the answer at once. A reader reads it when it learns of the focus.
    if (tur == QEvent::FocusIn && nesne == soru_ && std::exchange(alansizGeldi_, false))
        QTimer::singleShot(0, soru_, [] { haberVer(u"Yanıtlamak için Tab tuşuna basın."_s); });
    if (tur != QEvent::Show && tur != QEvent::KeyPress && tur != QEvent::ShortcutOverride &&
        tur != QEvent::InputMethod && tur != QEvent::MouseButtonPress && tur != QEvent::MouseButtonDblClick)
        return false;
    // Not qobject_cast: the browser engine's objects pass here too, and the sanitizer takes them for damaged.
    auto* parca = static_cast<QWidget*>(QWidget::staticMetaObject.cast(nesne));
    // A press reaches its window first: when it gets to the control, that has the focus already.
    if (const bool fare = tur == QEvent::MouseButtonPress || tur == QEvent::MouseButtonDblClick;
        fare && nesne->isWindowType() && !QApplication::activePopupWidget())
        parca = altindaki(static_cast<QWindow*>(nesne), *static_cast<QMouseEvent*>(olay));
    if (!parca)
        return false;
    switch (tur) {
    case QEvent::Show:
        if (qobject_cast<QDialog*>(parca) && !olay->spontaneous())
            acildi(parca);
        return false;
    case QEvent::ShortcutOverride:
        // Accepted, it is no shortcut: the press comes next.
        if (sayfacikAltinda(parca)) {
            olay->accept();
            return true;
        }
        // The press of a shortcut that is found comes no further, and its dialog was asked for.
        if (komutMu(*static_cast<QKeyEvent*>(olay)))
            yaziyorAyarla(false);
        return false;
    case QEvent::KeyPress:
        // A list of completions gives its field what it gets, also for a while after it has closed.
        if (parca->windowType() == Qt::Popup && parca->focusProxy())
            parca = parca->focusProxy();
        return !tusGecer(parca, *static_cast<QKeyEvent*>(olay));
    case QEvent::InputMethod:
        return !static_cast<QInputMethodEvent*>(olay)->commitString().isEmpty() && !yaziGecer(parca);
    default:
        return !basisGecer(parca, *static_cast<QMouseEvent*>(olay));
    }
}

void GirdiBekcisi::acildi(QWidget* soru)
{
    soru_ = soru;
    alansizGeldi_ = yazilan;
    yazarkenGeldi_ = yazilan;
    yolda_.setRemainingTime(QApplication::doubleClickInterval() * (yazarkenGeldi_ ? 2 : 1));
    // After the dialog has chosen a field for itself.
    if (yazilan)
        QTimer::singleShot(0, soru, [soru] { soru->setFocus(Qt::OtherFocusReason); });
}

bool GirdiBekcisi::yolda(const QWidget* parca) const
{
    return parca->window() == soru_ && !yolda_.hasExpired();
}

// Qt misses some repeats, most of all in the window below a closed dialog. X11 sends each as a release and a
// press of the same moment.
bool GirdiBekcisi::basiliKalan(const QKeyEvent& tus) const
{
    return tus.isAutoRepeat() ||
           (tus.timestamp() && tus.timestamp() == birakis_.zaman && tus.key() == birakis_.tus);
}

// A busy program gets keys long after they were typed: those without a pause before them belong together.
void GirdiBekcisi::devamiTani(const QWidget* parca, quint64 an)
{
    if (parca->window() != soru_ || an >= bosaYazilan_)
        return;
    yazarkenGeldi_ = true;
    yolda_.setRemainingTime(QApplication::doubleClickInterval() * 2);
}

bool GirdiBekcisi::tusGecer(const QWidget* parca, const QKeyEvent& tus)
{
    if (degistiriciMi(tus))
        return true;
    // A key that an input method gives back may have no time.
    const quint64 an = tus.timestamp() ? tus.timestamp() : quint64(QDeadlineTimer::current().deadline());
    devamiTani(parca, an);
    if (metinVerir(tus)) {
        const bool gecer = yaziGecer(parca);
        const bool altta = parca->window() != soru_ && parca->window()->windowType() != Qt::Popup;
        if (gecer && yaziAlir(parca)) {
            bosaYazilan_ = 0;
        } else if ((!gecer || altta) && tus.key() != Qt::Key_Space) {
            // Not a space: that also presses what holds no text.
            bosaYazilan_ = an + quint64(QApplication::doubleClickInterval() * 2);
            if (altta && soru_)
                devamiTani(soru_, an);
        }
        return gecer;
    }
    if (gizlendi(parca) || sayfacikAltinda(parca) || yolda(parca) || baskaDugmeyeGider(parca, tus))
        return false;
    if (basiliKalan(tus) && birKezBasar(parca, tus))
        return false;
    yaziyorAyarla(yaziAlir(parca) && !komutMu(tus) && !satiriBitirir(parca, tus));
    return true;
}

bool GirdiBekcisi::yaziGecer(const QWidget* parca)
{
    if (gizlendi(parca) || sayfacikAltinda(parca))
        return false;
    if (yolda(parca) && yazarkenGeldi_) {
        yolda_.setRemainingTime(QApplication::doubleClickInterval() * 2);
        return false;
    }
    // A space also presses buttons.
    if (yolda(parca) && !yaziAlir(parca))
        return false;
    // Where nothing takes text, it may have been meant for a field that has just gone.
    if (yaziAlir(parca)) {
        // Who types there has seen the dialog.
        if (yolda(parca))
            yolda_.setRemainingTime(0);
        yaziyorAyarla(true);
    }
    return true;
}

bool GirdiBekcisi::basisGecer(QWidget* parca, const QMouseEvent& basis)
{
    // The same one, on its way to the control, through the parents or into the page of a document.
    if (basis_.zaman == basis.timestamp())
        return basis_.gecer;
    const QPoint yer = basis.globalPosition().toPoint();
    const auto onceki = std::exchange(basis_, {parca, basilanYer(parca, yer), basis.timestamp()});
    yaziyorAyarla(qobject_cast<QLineEdit*>(parca));
    bosaYazilan_ = 0;
    const bool hemen = basis_.zaman - onceki.zaman < quint64(QApplication::doubleClickInterval());
    const bool baskasinin = hemen && onceki.parca != parca && onceki.yer.contains(yer) &&
                            parca->window()->windowType() != Qt::Popup;
    return basis_.gecer = !yolda(parca) && !baskasinin;
}

} // namespace kovenar::arayuz
