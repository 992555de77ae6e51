#include "Kovenar/Kit/Tema/ErisimOlaylari.h"

#include <QAbstractButton>
#include <QAbstractItemView>
#include <QAccessible>
#include <QApplication>
#include <QComboBox>
#include <QLabel>
#include <QLineEdit>
#include <QPointer>

namespace kovenar::arayuz {

namespace {

QAccessible::UpdateHandler sonraki = nullptr;

// A field that has not told of its focus, or is being left: what else it tells makes a reader keep its name
// to itself, or speak of text that was deselected and deleted.
bool odaksizMi(const QAccessibleEvent& olay)
{
    static QPointer<QObject> odaktaki;
    if (olay.type() == QAccessible::Focus)
        odaktaki = olay.object();
    auto* alan = qobject_cast<QLineEdit*>(olay.object());
    const bool imlec =
        olay.type() == QAccessible::TextCaretMoved || olay.type() == QAccessible::TextSelectionChanged;
    const bool yazi = olay.type() == QAccessible::TextInserted || olay.type() == QAccessible::TextRemoved ||
                      olay.type() == QAccessible::TextUpdated;
    if (!alan || (!imlec && !yazi))
        return false;
    // A number's field speaks for the one inside it.
    if (!alan->hasFocus() || alan->focusProxy())
        return true;
    if (yazi || odaktaki == alan)
        return false;
    // Should the focus not be told at all.
    const auto bildir = [alan] {
        QAccessibleEvent odak(alan, QAccessible::Focus);
        if (odaktaki != alan && alan->hasFocus())
            QAccessible::updateAccessibility(&odak);
    };
    QMetaObject::invokeMethod(alan, bildir, Qt::QueuedConnection);
    return true;
}

QString ortulu(const QString& yazi)
{
    return QString(yazi.size(), u'•');
}

// What is typed into a password's field would be said aloud.
void parolayiOrt(QAccessibleEvent* olay)
{
    QObject* alan = olay->object();
    if (olay->type() == QAccessible::TextInserted) {
        const auto* e = static_cast<QAccessibleTextInsertEvent*>(olay);
        QAccessibleTextInsertEvent yeni(alan, e->changePosition(), ortulu(e->textInserted()));
        ekranOkuyucuyaIlet(&yeni);
    } else if (olay->type() == QAccessible::TextRemoved) {
        const auto* e = static_cast<QAccessibleTextRemoveEvent*>(olay);
        QAccessibleTextRemoveEvent yeni(alan, e->changePosition(), ortulu(e->textRemoved()));
        ekranOkuyucuyaIlet(&yeni);
    } else if (olay->type() == QAccessible::TextUpdated) {
        const auto* e = static_cast<QAccessibleTextUpdateEvent*>(olay);
        QAccessibleTextUpdateEvent yeni(alan, e->changePosition(), ortulu(e->textRemoved()),
                                        ortulu(e->textInserted()));
        ekranOkuyucuyaIlet(&yeni);
    } else {
        ekranOkuyucuyaIlet(olay);
    }
}

QString gorunenAd(const QWidget& parca)
{
    const auto* dugme = qobject_cast<const QAbstractButton*>(&parca);
    const auto* etiket = qobject_cast<const QLabel*>(&parca);
    return !parca.accessibleName().isEmpty() ? parca.accessibleName()
           : dugme                           ? dugme->text()
           : etiket                          ? etiket->text()
                                             : QString();
}

// Also an old name that is set again is an event, and so are those that a page gives before it is shown. A
// reader that is flooded drops news.
bool yeniAdMi(QWidget& parca, bool ad)
{
    const char* ozellik = ad ? "soylenenAd" : "soylenenAciklama";
    const QString simdiki = ad ? gorunenAd(parca) : parca.accessibleDescription();
    const bool yeni = parca.property(ozellik) != simdiki;
    if (yeni)
        parca.setProperty(ozellik, simdiki);
    return yeni && parca.testAttribute(Qt::WA_WState_Created);
}

constexpr auto gorundu = "okuyucuyaGorundu";

// A reader that is started later finds these shown.
class Baslayis : public QAccessible::ActivationObserver
{
    void accessibilityActiveChanged(bool basladi) override
    {
        for (QWidget* parca : QApplication::allWidgets()) {
            if (basladi && parca->isVisible())
                parca->setProperty(gorundu, true);
        }
    }
};

// A page comes and goes as one. Readers ask what each of a hundred parts is, and long after a quick user has
// left the page: they fall silent for minutes.
bool sayfasiylaMi(const QAccessibleEvent& olay)
{
    auto* parca = qobject_cast<QWidget*>(olay.object());
    const bool gosterildi = olay.type() == QAccessible::ObjectShow;
    if (!parca || (!gosterildi && olay.type() != QAccessible::ObjectHide))
        return false;
    if (gosterildi)
        parca->setProperty(gorundu, true);
    const auto* ust = parca->isWindow() ? nullptr : parca->parentWidget();
    // Qt tells of the parts first.
    return ust && (gosterildi ? !ust->property(gorundu).isValid() : !ust->isVisible());
}

bool gereksizMi(const QAccessibleEvent& olay)
{
    const auto tur = olay.type();
    auto* parca = qobject_cast<QWidget*>(olay.object());
    if (!parca || (tur != QAccessible::NameChanged && tur != QAccessible::DescriptionChanged))
        return false;
    // Whatever has no parent yet passes for a window, too.
    const bool pencere = parca->isWindow() && parca->testAttribute(Qt::WA_WState_Created);
    return !pencere && !yeniAdMi(*parca, tur == QAccessible::NameChanged);
}

// Qt tells of a focus last: after what the control itself has made of it.
bool devredildiMi(const QAccessibleEvent& olay)
{
    auto* parca = qobject_cast<QWidget*>(olay.object());
    if (olay.type() != QAccessible::Focus || olay.child() >= 0 || !parca)
        return false;
    // To the choice that is made.
    if (qobject_cast<QAbstractButton*>(parca) && !parca->hasFocus())
        return true;
    // To a list's row, or a calendar's day.
    auto* icerideki = parca->hasFocus() ? olay.accessibleInterface()->focusChild() : nullptr;
    if (!icerideki || icerideki->object())
        return false;
    QAccessibleEvent odak(icerideki, QAccessible::Focus);
    ekranOkuyucuyaIlet(&odak);
    return true;
}

// Readers know a closed list's new choice only as the row that has the focus.
void secileniSoyle(const QAccessibleEvent& olay)
{
    auto* secici =
        olay.type() == QAccessible::ValueChanged ? qobject_cast<QComboBox*>(olay.object()) : nullptr;
    if (!secici || !secici->hasFocus() || secici->view()->isVisible())
        return;
    const auto* liste = QAccessible::queryAccessibleInterface(secici->view());
    if (auto* satir = liste ? liste->child(secici->currentIndex()) : nullptr) {
        QAccessibleEvent odak(satir, QAccessible::Focus);
        ekranOkuyucuyaIlet(&odak);
    }
}

void duzelt(QAccessibleEvent* olay)
{
    if (sayfasiylaMi(*olay) || gereksizMi(*olay) || odaksizMi(*olay) || devredildiMi(*olay))
        return;
    const auto* alan = qobject_cast<QLineEdit*>(olay->object());
    if (alan && alan->echoMode() != QLineEdit::Normal)
        parolayiOrt(olay);
    else
        ekranOkuyucuyaIlet(olay);
    secileniSoyle(*olay);
}

} // namespace

bool ekranOkunuyor()
{
    return sonraki || QAccessible::isActive();
}

void ekranOkuyucuyaIlet(QAccessibleEvent* olay)
{
    if (sonraki)
        return sonraki(olay);
    // The platform hears only what no handler takes.
    QAccessible::installUpdateHandler(nullptr);
    QAccessible::updateAccessibility(olay);
    QAccessible::installUpdateHandler(duzelt);
}

void erisimOlaylariniDuzelt()
{
    // Qt's list of them ends before a static one would.
    static auto* const baslayis = new Baslayis;
    QAccessible::installActivationObserver(baslayis);
    const auto onceki = QAccessible::installUpdateHandler(duzelt);
    if (onceki != duzelt)
        sonraki = onceki;
}

} // namespace kovenar::arayuz
