/*
 * Makes the painted targets of a TakvimYuzeyi, which are not widgets, known to assistive
 * technology. The factory olustur gives the surface a YuzeyErisimi, which hands out one
 * HedefErisimi per index when it is asked for a child. A HedefErisimi stores just the surface and
 * the index and looks the target up afresh, so a new layout needs no new objects. Actions go back
 * to the surface through bas and sec.
 */
#include "Kovenar/Sayfalar/Takvim/Gorunumler/YuzeyErisimi.h"

#include "Kovenar/Sayfalar/Takvim/Gorunumler/TakvimYuzeyi.h"
#include "KovenarAlan/Takvim/GunAnahtari.h"

#include <QAccessibleWidget>
#include <QHash>
#include <QPointer>

namespace kovenar::arayuz {

namespace {

using Hedef = TakvimYuzeyi::Hedef;

// Stands for a position in hedefler(), not for a fixed target. If a new layout has fewer targets
// it turns invalid, and it is valid again once the list has grown back.
class HedefErisimi : public QAccessibleInterface, public QAccessibleActionInterface
{
public:
    HedefErisimi(TakvimYuzeyi* yuzey, int sira)
        : yuzey_(yuzey)
        , sira_(sira)
    {}
    int sira() const { return sira_; }

    bool isValid() const override { return yuzey_ && sira_ < yuzey_->hedefler().size(); }
    QObject* object() const override { return nullptr; }
    QWindow* window() const override { return yuzey_ ? yuzey_->window()->windowHandle() : nullptr; }
    QAccessibleInterface* parent() const override { return QAccessible::queryAccessibleInterface(yuzey_); }
    QAccessibleInterface* child(int) const override { return nullptr; }
    QAccessibleInterface* childAt(int, int) const override { return nullptr; }
    int childCount() const override { return 0; }
    int indexOfChild(const QAccessibleInterface*) const override { return -1; }
    void setText(QAccessible::Text, const QString&) override {}

    QString text(QAccessible::Text tur) const override
    {
        if (isValid() && tur == QAccessible::Name)
            return yuzey_->hedefAdi(hedef());
        if (!isValid() || tur != QAccessible::Description)
            return {};
        if (!hedef().ornekMi())
            return hedef().tur == Hedef::Tur::fazla ? gunBasligi(hedef().gun) : QString();
        QStringList parcalar{gunBasligi(hedef().gun), ornekAyrintisi(hedef().o),
                             hedef().o.tekrarli ? u"tekrarlı"_s : QString()};
        // Empty parts go before the join, so that an event that does not repeat leaves no stray
        // comma.
        parcalar.removeAll(QString());
        return parcalar.join(u", "_s);
    }
    QRect rect() const override
    {
        // hedef().yer is in the surface's coordinates, while accessibility clients expect those of
        // the screen.
        return isValid() ? hedef().yer.translated(yuzey_->mapToGlobal(QPoint())) : QRect();
    }
    QAccessible::Role role() const override { return basilir() ? QAccessible::Button : QAccessible::Heading; }
    QAccessible::State state() const override
    {
        QAccessible::State durum;
        durum.invalid = !isValid();
        durum.focusable = basilir();
        durum.focused = isValid() && yuzey_->hasFocus() && yuzey_->secili() == sira_;
        return durum;
    }

    void* interface_cast(QAccessible::InterfaceType tur) override
    {
        // The two bases lie at different addresses, and a caller who gets a void* cannot adjust
        // it. The cast has to pick the action base here.
        return tur == QAccessible::ActionInterface ? static_cast<QAccessibleActionInterface*>(this) : nullptr;
    }
    QStringList actionNames() const override
    {
        return basilir() ? QStringList{pressAction(), setFocusAction()} : QStringList();
    }
    QStringList keyBindingsForAction(const QString&) const override { return {}; }
    void doAction(const QString& eylem) override
    {
        if (!basilir())
            return;
        if (eylem == pressAction())
            return yuzey_->bas(sira_);
        // A name other than pressAction() ends here, as setFocusAction() does.
        yuzey_->setFocus(Qt::OtherFocusReason);
        yuzey_->sec(sira_);
    }

private:
    // Call it only after isValid(): neither the pointer nor the index is checked here.
    const Hedef& hedef() const { return yuzey_->hedefler()[sira_]; }
    bool basilir() const { return isValid() && hedef().tur != Hedef::Tur::baslik; }

    // Becomes null when the surface dies, so an interface that a client still holds then reports
    // itself invalid.
    QPointer<TakvimYuzeyi> yuzey_;
    int sira_;
};

class YuzeyErisimi : public QAccessibleWidget
{
public:
    explicit YuzeyErisimi(TakvimYuzeyi* yuzey)
        : QAccessibleWidget(yuzey, QAccessible::Grouping)
    {}
    ~YuzeyErisimi() override
    {
        // The children have no QObject whose end would make Qt drop them, so they are removed by
        // hand.
        for (const QAccessible::Id kimlik : std::as_const(kimlikler_))
            QAccessible::deleteAccessibleInterface(kimlik);
    }

    int childCount() const override { return yuzey() ? int(yuzey()->hedefler().size()) : 0; }
    QAccessibleInterface* child(int sira) const override
    {
        if (sira < 0 || sira >= childCount())
            return nullptr;
        // A child is made at the first request and kept, so the same index gives the same
        // interface. kimlikler_ is mutable because child() is const.
        if (!kimlikler_.contains(sira))
            kimlikler_.insert(sira,
                              QAccessible::registerAccessibleInterface(new HedefErisimi(yuzey(), sira)));
        return QAccessible::accessibleInterface(kimlikler_[sira]);
    }
    int indexOfChild(const QAccessibleInterface* oge) const override
    {
        const auto* hedef = dynamic_cast<const HedefErisimi*>(oge);
        return hedef ? hedef->sira() : -1;
    }
    QAccessibleInterface* childAt(int x, int y) const override
    {
        // A point outside the targets gives a negative index, which child() turns into nullptr.
        return yuzey() ? child(yuzey()->hedefBul(yuzey()->mapFromGlobal(QPoint(x, y)))) : nullptr;
    }
    QAccessibleInterface* focusChild() const override
    {
        return yuzey() && yuzey()->hasFocus() ? child(yuzey()->secili()) : nullptr;
    }

private:
    // Null while the widget is being destroyed.
    TakvimYuzeyi* yuzey() const { return qobject_cast<TakvimYuzeyi*>(object()); }

    mutable QHash<int, QAccessible::Id> kimlikler_;
};

QAccessibleInterface* olustur(const QString& sinif, QObject* nesne)
{
    // Qt asks with the widget's own class name first and then with those of its base classes, so
    // surfaces derived from TakvimYuzeyi arrive here too. The match on the name is what makes the
    // static_cast valid.
    return sinif == QLatin1StringView(TakvimYuzeyi::staticMetaObject.className())
               ? new YuzeyErisimi(static_cast<TakvimYuzeyi*>(nesne))
               : nullptr;
}

} // namespace

void yuzeyErisiminiKur()
{
    // Installing it twice changes nothing.
    QAccessible::installFactory(olustur);
}

} // namespace kovenar::arayuz
