#include "Kovenar/Kit/Tema/Erisilebilirlik.h"

#include "Kovenar/Kit/Tema/Etiket.h"

#include <QAccessible>
#include <QAccessibleWidget>

namespace kovenar::arayuz {

namespace {

class BaslikErisimi : public QAccessibleWidget
{
public:
    explicit BaslikErisimi(Etiket* etiket)
        : QAccessibleWidget(etiket, QAccessible::Heading)
    {}
    QString text(QAccessible::Text tur) const override
    {
        return tur == QAccessible::Name ? static_cast<Etiket*>(widget())->text()
                                        : QAccessibleWidget::text(tur);
    }
};

QAccessibleInterface* olustur(const QString&, QObject* nesne)
{
    auto* etiket = qobject_cast<Etiket*>(nesne);
    return etiket && etiket->baslik() ? new BaslikErisimi(etiket) : nullptr;
}

} // namespace

void erisilebilirligiKur()
{
    // Installing it twice changes nothing.
    QAccessible::installFactory(olustur);
}

} // namespace kovenar::arayuz
