#include "Kovenar/Kit/Tema/OdakHalkasi.h"

#include <QAbstractItemView>
#include <QAbstractSpinBox>
#include <QApplication>
#include <QFocusEvent>
#include <QLineEdit>
#include <QPushButton>
#include <QRadioButton>
#include <QTextEdit>

namespace kovenar::arayuz {

namespace {

constexpr auto yaricapOzelligi = "odakYaricapi";
constexpr auto iceriOzelligi = "odakIceride";
constexpr auto kendiOzelligi = "odagiKendiCizer";
bool klavyeOdagi = false;

// Fields turn their own border gold, and views mark their current row.
bool kendiGosterir(const QWidget* parca)
{
    return qobject_cast<const QLineEdit*>(parca) || qobject_cast<const QAbstractSpinBox*>(parca) ||
           qobject_cast<const QAbstractScrollArea*>(parca) || parca->property(kendiOzelligi).toBool();
}

// Of several choices Tab goes to the one that is made: a space would change it on another.
QWidget* secilisi(const QWidget* parca)
{
    const auto* secenek = qobject_cast<const QRadioButton*>(parca);
    if (!secenek || secenek->isChecked() || !secenek->autoExclusive())
        return nullptr;
    for (auto* aday : parca->parentWidget()->findChildren<QRadioButton*>(Qt::FindDirectChildrenOnly)) {
        if (aday->isChecked() && aday->isEnabled() && aday->isVisible())
            return aday;
    }
    return nullptr;
}

} // namespace

OdakHalkasi::OdakHalkasi(QObject* ust)
    : QObject(ust)
{
    qApp->installEventFilter(this);
}

bool OdakHalkasi::klavyeyle()
{
    return klavyeOdagi;
}

void OdakHalkasi::yaricapVer(QWidget* parca, int yaricap)
{
    parca->setProperty(yaricapOzelligi, yaricap);
}

int OdakHalkasi::yaricap(const QWidget* parca)
{
    const QVariant deger = parca->property(yaricapOzelligi);
    return deger.isValid() ? deger.toInt() : 6;
}

void OdakHalkasi::iceriAl(QWidget* parca)
{
    parca->setProperty(iceriOzelligi, true);
}

bool OdakHalkasi::iceride(const QWidget* parca)
{
    return parca && parca->property(iceriOzelligi).toBool();
}

void OdakHalkasi::kendiCizsin(QWidget* parca)
{
    parca->setProperty(kendiOzelligi, true);
}

bool OdakHalkasi::eventFilter(QObject* nesne, QEvent* olay)
{
    if (olay->type() == QEvent::KeyPress)
        return returnBasar(nesne, static_cast<QKeyEvent*>(olay));
    if (olay->type() != QEvent::FocusIn)
        return false;
    // Not qobject_cast: the browser engine's objects pass here too, and the sanitizer takes them for damaged.
    auto* parca = static_cast<QWidget*>(QWidget::staticMetaObject.cast(nesne));
    // A window that opens gets the focus for itself first, as if by Tab.
    if (!parca || parca->isWindow())
        return false;
    const auto neden = static_cast<QFocusEvent*>(olay)->reason();
    switch (neden) {
    case Qt::TabFocusReason:
    case Qt::BacktabFocusReason:
    case Qt::ShortcutFocusReason:
        // A dialog that opens tells its field of a focus by Tab, before it has any.
        klavyeOdagi = klavyeOdagi || parca->hasFocus();
        if (auto* secili = secilisi(parca)) {
            secili->setFocus(neden);
            return true;
        }
        break;
    case Qt::MouseFocusReason:
        klavyeOdagi = false;
        break;
    // A window that comes back, a closed menu and a rebuilt part keep what was there.
    default:
        break;
    }
    goster(klavyeOdagi && parca->focusPolicy() && !kendiGosterir(parca) ? parca : nullptr);
    return false;
}

// Rows and symbols that act like buttons take Return as push buttons do. What can be ticked leaves it to
// the window's main button.
bool OdakHalkasi::returnBasar(QObject* nesne, const QKeyEvent* tus)
{
    const bool ret = tus->key() == Qt::Key_Return || tus->key() == Qt::Key_Enter;
    auto* dugme = ret ? qobject_cast<QAbstractButton*>(nesne) : nullptr;
    if (!dugme || dugme->isCheckable() || qobject_cast<QPushButton*>(dugme) || !dugme->isEnabled())
        return false;
    if (!tus->isAutoRepeat())
        dugme->animateClick();
    return true;
}

void OdakHalkasi::goster(QWidget* parca)
{
    if (!parca) {
        if (cerceve_)
            cerceve_->setWidget(nullptr);
        return;
    }
    if (!cerceve_)
        cerceve_ = new QFocusFrame;
    cerceve_->setWidget(parca);
    // It hides around a control below the fold, and stays hidden when the page scrolls there.
    cerceve_->setVisible(parca->isVisible());
}

} // namespace kovenar::arayuz
