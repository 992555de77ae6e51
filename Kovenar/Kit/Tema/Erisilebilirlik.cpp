#include "Kovenar/Kit/Tema/Erisilebilirlik.h"

#include "Kovenar/Kit/Tema/Etiket.h"

#include <QAccessible>
#include <QAccessibleWidget>

namespace kovenar::arayuz {

namespace {

constexpr auto haberOzelligi = "haber";

// With a screen reader a label is asked for while it is being made, before it is known to be a heading.
class EtiketErisimi : public QAccessibleWidget
{
public:
    explicit EtiketErisimi(Etiket* etiket)
        : QAccessibleWidget(etiket)
    {}
    QAccessible::Role role() const override
    {
        return etiket()->baslik() ? QAccessible::Heading : QAccessible::StaticText;
    }
    QString text(QAccessible::Text tur) const override
    {
        const QString yazi = QAccessibleWidget::text(tur);
        return tur == QAccessible::Name && yazi.isEmpty() ? etiket()->text() : yazi;
    }

private:
    Etiket* etiket() const { return static_cast<Etiket*>(widget()); }
};

QAccessibleInterface* olustur(const QString&, QObject* nesne)
{
    if (auto* etiket = qobject_cast<Etiket*>(nesne))
        return new EtiketErisimi(etiket);
    // Some of Qt's own windows hide their type, which qobject_cast would look at.
    auto* parca = static_cast<QWidget*>(QWidget::staticMetaObject.cast(nesne));
    return parca && parca->property(haberOzelligi).toBool()
               ? new QAccessibleWidget(parca, QAccessible::Notification)
               : nullptr;
}

} // namespace

void erisilebilirligiKur()
{
    // Installing it twice changes nothing.
    QAccessible::installFactory(olustur);
}

void haberOlsun(QWidget* kutu)
{
    kutu->setProperty(haberOzelligi, true);
}

void haberVer(QWidget* kutu)
{
    QAccessibleEvent gorundu(kutu, QAccessible::ObjectShow);
    QAccessible::updateAccessibility(&gorundu);
}

} // namespace kovenar::arayuz
