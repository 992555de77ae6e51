#include "Kovenar/Kit/Tema/ErisimOlaylari.h"

#include <QAbstractButton>
#include <QAccessible>
#include <QLabel>
#include <QLineEdit>
#include <QPointer>

namespace kovenar::arayuz {

namespace {

QAccessible::UpdateHandler sonraki = nullptr;

// A new field tells of its cursor before it tells of its focus, and the reader then keeps its name to itself.
bool odaktanOnceMi(const QAccessibleEvent& olay)
{
    static QPointer<QObject> odaktaki;
    if (olay.type() == QAccessible::Focus)
        odaktaki = olay.object();
    auto* alan = qobject_cast<QLineEdit*>(olay.object());
    if ((olay.type() != QAccessible::TextCaretMoved && olay.type() != QAccessible::TextSelectionChanged) ||
        !alan || odaktaki == alan)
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

bool gereksizMi(const QAccessibleEvent& olay)
{
    const auto tur = olay.type();
    auto* parca = qobject_cast<QWidget*>(olay.object());
    return parca && !parca->isWindow() &&
           (tur == QAccessible::NameChanged || tur == QAccessible::DescriptionChanged) &&
           !yeniAdMi(*parca, tur == QAccessible::NameChanged);
}

void duzelt(QAccessibleEvent* olay)
{
    if (gereksizMi(*olay) || odaktanOnceMi(*olay))
        return;
    const auto* alan = qobject_cast<QLineEdit*>(olay->object());
    if (alan && alan->echoMode() != QLineEdit::Normal)
        parolayiOrt(olay);
    else
        ekranOkuyucuyaIlet(olay);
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
    const auto onceki = QAccessible::installUpdateHandler(duzelt);
    if (onceki != duzelt)
        sonraki = onceki;
}

} // namespace kovenar::arayuz
