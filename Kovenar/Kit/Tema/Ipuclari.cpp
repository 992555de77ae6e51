/*
 * Catches tooltip events for the whole application and shows the widget's text through duzIpucu
 * instead of Qt's own display.
 */
#include "Kovenar/Kit/Tema/Ipuclari.h"

#include "Kovenar/Kit/Tema/DuzIpucu.h"

#include <QApplication>
#include <QHelpEvent>
#include <QToolTip>
#include <QWidget>

namespace kovenar::arayuz {

Ipuclari::Ipuclari(QObject* ust)
    : QObject(ust)
{
    qApp->installEventFilter(this);
}

bool Ipuclari::eventFilter(QObject* nesne, QEvent* olay)
{
    auto* parca = olay->type() == QEvent::ToolTip ? qobject_cast<QWidget*>(nesne) : nullptr;
    // Without a text of its own the widget handles the event itself, as views do for their items.
    if (!parca || parca->toolTip().isEmpty())
        return false;
    QToolTip::showText(static_cast<QHelpEvent*>(olay)->globalPos(), duzIpucu(parca->toolTip()), parca);
    return true;
}

} // namespace kovenar::arayuz
