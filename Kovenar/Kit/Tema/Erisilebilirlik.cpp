#include "Kovenar/Kit/Tema/Erisilebilirlik.h"

#include "Kovenar/Kit/Tema/AlanErisimi.h"
#include "Kovenar/Kit/Tema/ErisimOlaylari.h"
#include "Kovenar/Kit/Tema/Etiket.h"

#include <QAccessible>
#include <QAccessibleWidget>
#include <QApplication>
#include <QDialog>
#include <QEvent>
#include <QRadioButton>
#include <QSet>
#include <QTimer>

namespace kovenar::arayuz {

namespace {

// Known by its address: the browser engine's objects carry no type information, and asking one for its type
// ends the program.
template <class T>
class Taninan : public QObject
{
public:
    explicit Taninan(QObject* ust)
        : QObject(ust)
    {
        hepsi().insert(this);
    }
    ~Taninan() override { hepsi().remove(this); }
    static T* olarak(QObject* nesne) { return hepsi().contains(nesne) ? static_cast<T*>(nesne) : nullptr; }

private:
    static QSet<const QObject*>& hepsi()
    {
        static QSet<const QObject*> taninanlar;
        return taninanlar;
    }
};

// What was said. Readers ask for it later, when the box may be gone already.
class Soz : public Taninan<Soz>
{
public:
    explicit Soz(QString metin)
        : Taninan(qApp)
        , metin(std::move(metin))
    {
        QTimer::singleShot(10'000, this, &QObject::deleteLater);
    }

    const QString metin;
};

// It belongs to no window: of what is news in a dialog, readers would say the whole dialog first.
class SozErisimi : public QAccessibleObject
{
public:
    using QAccessibleObject::QAccessibleObject;
    QAccessibleInterface* parent() const override { return QAccessible::queryAccessibleInterface(qApp); }
    QAccessibleInterface* child(int) const override { return nullptr; }
    int childCount() const override { return 0; }
    int indexOfChild(const QAccessibleInterface*) const override { return -1; }
    QAccessible::Role role() const override { return QAccessible::Notification; }
    QAccessible::State state() const override { return {}; }
    QString text(QAccessible::Text tur) const override
    {
        return tur == QAccessible::Name ? static_cast<Soz*>(object())->metin : QString();
    }
};

QString yazisi(const QWidget* kutu)
{
    if (!kutu->accessibleName().isEmpty())
        return kutu->accessibleName();
    if (const auto* etiket = qobject_cast<const Etiket*>(kutu))
        return etiket->text();
    QStringList yazilar;
    for (const auto* etiket : kutu->findChildren<Etiket*>()) {
        if (etiket->isVisibleTo(kutu))
            yazilar << etiket->text();
    }
    return yazilar.join(u'\n');
}

// Says what stands in a box, or in a label, when it appears.
class Haber : public Taninan<Haber>
{
public:
    explicit Haber(QWidget* kutu, bool durum = false)
        : Taninan(kutu)
        , durum(durum)
        , bilinen(durum)
    {
        kutu->installEventFilter(this);
    }
    static Haber* bul(const QWidget* kutu)
    {
        for (auto* cocuk : kutu->children()) {
            if (auto* haber = olarak(cocuk))
                return haber;
        }
        return nullptr;
    }
    QWidget* kutu() const { return static_cast<QWidget*>(parent()); }
    QString metin() const { return yazisi(kutu()); }

    const bool durum;
    bool bilinen; // heard already

protected:
    bool eventFilter(QObject*, QEvent* olay) override
    {
        // An opening dialog is read as a whole.
        const bool aciliyor = qobject_cast<QDialog*>(kutu()->window()) && !kutu()->isActiveWindow();
        if (olay->type() == QEvent::Show && !olay->spontaneous() && !bilinen && !aciliyor) {
            bilinen = durum;
            haberVer(kutu());
        }
        return false;
    }
};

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

// Readers say a group's name, and all that stands in it, when the focus enters it: right for a few choices.
class KutuErisimi : public QAccessibleWidget
{
public:
    using QAccessibleWidget::QAccessibleWidget;
    QAccessible::Role role() const override
    {
        if (widget()->findChild<QRadioButton*>({}, Qt::FindDirectChildrenOnly))
            return QAccessible::Grouping;
        // What draws its text by itself.
        const bool yazi = !childCount() && !widget()->accessibleName().isEmpty();
        return yazi ? QAccessible::StaticText : QAccessibleWidget::role();
    }
};

QAccessibleInterface* olustur(const QString& sinif, QObject* nesne)
{
    if (auto* etiket = qobject_cast<Etiket*>(nesne))
        return new EtiketErisimi(etiket);
    if (auto* alan = qobject_cast<QLineEdit*>(nesne))
        return new AlanErisimi(alan);
    // Asked for the most derived class first: what comes here as a mere widget has nothing better.
    if (sinif == u"QWidget")
        return new KutuErisimi(static_cast<QWidget*>(nesne));
    // Qt's own reads past its children when it is asked for a scroll bar that has just gone.
    if (sinif == u"QScrollArea" || sinif == u"QAbstractScrollArea")
        return new QAccessibleWidget(static_cast<QWidget*>(nesne));
    return sinif == u"QObject" && Soz::olarak(nesne) ? new SozErisimi(nesne) : nullptr;
}

QList<Haber*> gorunenHaberler(const QWidget* icinde)
{
    QList<Haber*> sonuc;
    for (const auto* parca : icinde->findChildren<QWidget*>()) {
        if (auto* haber = Haber::bul(parca); haber && parca->isVisibleTo(icinde))
            sonuc << haber;
    }
    return sonuc;
}

} // namespace

void erisilebilirligiKur()
{
    // Installing them twice changes nothing.
    QAccessible::installFactory(olustur);
    erisimOlaylariniDuzelt();
}

QWidget* haberOlsun(QWidget* kutu)
{
    if (!Haber::bul(kutu))
        new Haber(kutu);
    return kutu;
}

void haberVer(const QWidget* kutu)
{
    if (ekranOkunuyor())
        haberVer(yazisi(kutu));
}

void haberVer(const QString& soz)
{
    if (!ekranOkunuyor())
        return;
    QAccessibleEvent gorundu(new Soz(soz), QAccessible::ObjectShow);
    ekranOkuyucuyaIlet(&gorundu);
}

QWidget* durumOlsun(QWidget* kutu)
{
    new Haber(kutu, true);
    return kutu;
}

void ayniHaberlerSussun(const QWidget* eski, const QWidget* yeni)
{
    if (!ekranOkunuyor())
        return;
    const auto eskiler = gorunenHaberler(eski), yeniler = gorunenHaberler(yeni);
    // With more or fewer states it is another page, not a change of these.
    const bool ayniSayfa =
        std::ranges::count(eskiler, true, &Haber::durum) == std::ranges::count(yeniler, true, &Haber::durum);
    QStringList soylenenler;
    for (const Haber* haber : eskiler)
        soylenenler << haber->metin();
    for (Haber* haber : yeniler)
        haber->bilinen = (haber->durum && !ayniSayfa) || soylenenler.contains(haber->metin());
}

} // namespace kovenar::arayuz
