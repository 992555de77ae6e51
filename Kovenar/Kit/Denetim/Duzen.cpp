#include "Kovenar/Kit/Denetim/Duzen.h"

#include "Kovenar/Kit/Denetim/SatirIletisi.h"
#include "Kovenar/Kit/Tema/Erisilebilirlik.h"

#include <QAbstractButton>
#include <QBoxLayout>
#include <QCoreApplication>
#include <QLabel>
#include <QScrollArea>
#include <QTimer>

namespace kovenar::arayuz {

namespace {

constexpr int sonsuzOran = 1000;

// The empty end of a row of things that cannot grow.
struct SatirSonu : QSpacerItem
{
    SatirSonu()
        : QSpacerItem(0, 0, QSizePolicy::Expanding, QSizePolicy::Minimum)
    {}
};

bool yatayBuyur(QLayoutItem* oge);

bool yatayBuyur(const QWidget* parca)
{
    const auto politika = parca->sizePolicy().horizontalPolicy();
    if (parca->maximumWidth() < QWIDGETSIZE_MAX || !(politika & QSizePolicy::GrowFlag))
        return false;
    return politika & QSizePolicy::ExpandFlag || !parca->layout() || yatayBuyur(parca->layout());
}

bool yatayBuyur(QLayoutItem* oge)
{
    if (const auto* parca = oge->widget())
        return yatayBuyur(parca);
    if (auto* duzen = oge->layout()) {
        for (int i = 0; i < duzen->count(); ++i) {
            if (yatayBuyur(duzen->itemAt(i)))
                return true;
        }
        return false;
    }
    return !dynamic_cast<SatirSonu*>(oge) && oge->expandingDirections() & Qt::Horizontal;
}

QBoxLayout* kur(QBoxLayout* duzen, int aralik, const QList<Oge>& ogeler)
{
    duzen->setSpacing(aralik);
    duzen->setContentsMargins(0, 0, 0, 0);
    for (const Oge& oge : ogeler)
        ekle(duzen, oge);
    return duzen;
}

// Does it want the height that is left, as a scrolling list does?
bool boyuDoldurur(QLayoutItem* oge)
{
    auto* duzen = oge->layout();
    if (const auto* parca = oge->widget()) {
        if (parca->sizePolicy().verticalPolicy() & QSizePolicy::ExpandFlag)
            return true;
        duzen = parca->layout();
    }
    if (!duzen)
        return oge->expandingDirections() & Qt::Vertical;
    for (int i = 0; i < duzen->count(); ++i) {
        if (boyuDoldurur(duzen->itemAt(i)))
            return true;
    }
    return false;
}

// Aligns a layout between spacers: by itself it would get the height of unwrapped text. The spacers share
// what is there and ask for nothing.
class HizaDuzeni : public QBoxLayout
{
public:
    HizaDuzeni(Direction yon, QLayout* duzen, bool onde, bool sonda)
        : QBoxLayout(yon)
    {
        setSpacing(0);
        if (onde)
            addStretch();
        addLayout(duzen);
        if (sonda)
            addStretch();
    }
    Qt::Orientations expandingDirections() const override
    {
        return QBoxLayout::expandingDirections() & ~Qt::Orientations(Qt::Vertical);
    }
};

QLayout* yerlestir(QLayout* duzen, bool sutunda, Qt::Alignment hiza)
{
    if (!hiza && (sutunda || boyuDoldurur(duzen)))
        return duzen;
    const auto yon = sutunda ? QBoxLayout::LeftToRight : QBoxLayout::TopToBottom;
    return new HizaDuzeni(yon, duzen, !(hiza & (Qt::AlignTop | Qt::AlignLeft)),
                          !(hiza & (Qt::AlignBottom | Qt::AlignRight)));
}

constexpr auto gidiyorOzelligi = "gidiyor";

// It belongs to an inner region's former content, which is not deleted yet.
bool gidiyor(const QWidget* parca, const QWidget* ust)
{
    while (parca != ust && !parca->property(gidiyorOzelligi).toBool())
        parca = parca->parentWidget();
    return parca != ust;
}

QString taninanAd(const QWidget* parca)
{
    if (!parca->accessibleName().isEmpty())
        return parca->accessibleName();
    const auto* dugme = qobject_cast<const QAbstractButton*>(parca);
    return dugme ? dugme->text() : QString();
}

QWidgetList adaslar(const QWidget* ust, const QString& ad)
{
    auto parcalar = ust->findChildren<QWidget*>();
    parcalar.removeIf([&](const QWidget* p) {
        return ad.isEmpty() || !p->focusPolicy() || taninanAd(p) != ad || gidiyor(p, ust);
    });
    return parcalar;
}

void secimiTasi(const QWidget* eski, const QWidget* yeni)
{
    for (const auto* secili : eski->findChildren<QLabel*>()) {
        if (!secili->hasSelectedText())
            continue;
        const auto etiketler = yeni->findChildren<QLabel*>();
        const auto ayni = std::ranges::find(etiketler, secili->text(), &QLabel::text);
        if (ayni == etiketler.end())
            continue;
        (*ayni)->setSelection(secili->selectionStart(), int(secili->selectedText().size()));
        if (secili->hasFocus())
            (*ayni)->setFocus(Qt::OtherFocusReason);
    }
}

void yeniHatayiGoster(const QWidget* eski, const QWidget* yeni)
{
    QStringList bilinenler;
    for (const auto* satir : eski->findChildren<SatirIletisi*>())
        bilinenler << satir->hata();
    for (auto* satir : yeni->findChildren<SatirIletisi*>()) {
        if (!satir->hata().isEmpty() && !bilinenler.contains(satir->hata()))
            return gorunurYap(satir);
    }
}

} // namespace

Oge esnek(int enAz)
{
    Oge oge = bosluk(enAz);
    oge.boslukta_ = QSizePolicy::Expanding;
    return oge;
}

Oge bosluk(int boy)
{
    Oge oge(nullptr);
    oge.bosluk_ = boy;
    return oge;
}

Oge daralan(int boy)
{
    Oge oge = bosluk(boy);
    oge.boslukta_ = QSizePolicy::Maximum;
    return oge;
}

Oge pay(Oge oge, int oran)
{
    oge.oran_ = oran;
    return oge;
}

Oge hizala(Oge oge, Qt::Alignment hiza)
{
    oge.hiza_ = hiza;
    return oge;
}

void ekle(QBoxLayout* duzen, const Oge& oge)
{
    const bool sutun = duzen->direction() == QBoxLayout::TopToBottom;
    if (oge.parca_) {
        auto hiza = oge.hiza_;
        // A region may be empty now, and aligns what it will hold by itself.
        if (sutun && !hiza && !yatayBuyur(oge.parca_) && !qobject_cast<Bolge*>(oge.parca_))
            hiza = Qt::AlignLeft;
        duzen->addWidget(oge.parca_, oge.oran_, hiza);
    } else if (oge.duzen_) {
        duzen->addLayout(yerlestir(oge.duzen_, sutun, oge.hiza_), oge.oran_);
    } else if (oge.bosluk_ >= 0) {
        duzen->addItem(sutun ? new QSpacerItem(0, oge.bosluk_, QSizePolicy::Minimum, oge.boslukta_)
                             : new QSpacerItem(oge.bosluk_, 0, oge.boslukta_, QSizePolicy::Minimum));
    }
}

QBoxLayout* dikey(int aralik, const QList<Oge>& ogeler)
{
    return kur(new QVBoxLayout, aralik, ogeler);
}

QBoxLayout* yatay(int aralik, const QList<Oge>& ogeler)
{
    auto* duzen = kur(new QHBoxLayout, aralik, ogeler);
    // Takes what is left without making the row one that can grow.
    if (!yatayBuyur(duzen))
        duzen->addItem(new SatirSonu);
    return duzen;
}

QBoxLayout* kenarli(QMargins kenar, QBoxLayout* duzen)
{
    duzen->setContentsMargins(kenar);
    return duzen;
}

QWidget* kutu(QLayout* duzen)
{
    auto* parca = new QWidget;
    parca->setLayout(duzen);
    if (!yatayBuyur(duzen))
        parca->setSizePolicy(QSizePolicy::Fixed, QSizePolicy::Preferred);
    return parca;
}

void genisle(QWidget* parca)
{
    parca->setSizePolicy(QSizePolicy::Expanding, parca->sizePolicy().verticalPolicy());
}

Oge enCok(int genislik, Oge oge)
{
    auto* sutun = kutu(dikey(0, {oge}));
    sutun->setMaximumWidth(genislik);
    return yatay(0, {pay(sutun, sonsuzOran), pay(esnek(), 1)});
}

void gorunurYap(QWidget* parca)
{
    QTimer::singleShot(0, parca, [parca] {
        // A height travels outwards one layout at a time.
        for (const auto* ust = parca; ust; ust = ust->parentWidget())
            QCoreApplication::sendPostedEvents(nullptr, QEvent::LayoutRequest);
        for (auto* ust = parca->parentWidget(); ust && parca->isVisible(); ust = ust->parentWidget()) {
            if (auto* alan = qobject_cast<QScrollArea*>(ust))
                alan->ensureWidgetVisible(parca, 0, 24);
        }
    });
}

void Bolge::goster(QLayout* duzen)
{
    degerler_.reset();
    bekleyen_ = std::make_unique<QWidget>();
    bekleyen_->setLayout(duzen);
    degistir();
}

void Bolge::odagiTasi(const QWidget* eski)
{
    // The window's own, also while a sheet lies over it.
    QWidget* odaktaki = window()->focusWidget();
    if (odaktaki && eski->isAncestorOf(odaktaki)) {
        const auto* bolge = qobject_cast<const Bolge*>(odaktaki);
        const QString ad = taninanAd(odaktaki);
        const auto esleri = adaslar(eski, ad);
        odak_ = bolge ? bolge->odak_ : Odak{ad, esleri.indexOf(odaktaki), esleri.size()};
    } else if (odaktaki != this) {
        return;
    }
    const auto adaylar = adaslar(icerik_, odak_.ad);
    // With a row more or less it would be another row's.
    QWidget* ayni = adaylar.size() == odak_.adet ? adaylar.value(odak_.sira) : nullptr;
    // Left to itself it would go to the next control, and the next Return with it.
    (ayni && ayni->isEnabled() ? ayni : this)->setFocus(Qt::OtherFocusReason);
}

// Qt puts new children at the end of the window's order.
void Bolge::sekmeSirasinaKoy()
{
    QWidgetList parcalar{this};
    for (auto* p = icerik_->nextInFocusChain(); p != icerik_; p = p->nextInFocusChain()) {
        if (icerik_->isAncestorOf(p) && !p->focusProxy() && (p->focusPolicy() || qobject_cast<Bolge*>(p)))
            parcalar << p;
    }
    // Only what takes the focus can be put in order, and a region marks the place of its next content: also
    // an empty one that follows.
    QWidgetList odaksizlar = parcalar;
    for (auto* p = nextInFocusChain(); p != icerik_; p = p->nextInFocusChain()) {
        if (qobject_cast<Bolge*>(p))
            odaksizlar << p;
    }
    odaksizlar.removeIf([](const QWidget* p) { return p->focusPolicy() != Qt::NoFocus; });
    for (auto* p : odaksizlar)
        p->setFocusPolicy(Qt::TabFocus);
    for (qsizetype i = 1; i < parcalar.size(); ++i)
        setTabOrder(parcalar[i - 1], parcalar[i]);
    for (auto* p : odaksizlar)
        p->setFocusPolicy(Qt::NoFocus);
}

void Bolge::degistir()
{
    if (!bekleyen_)
        return;
    // A click that has begun ends on the button where it began.
    const auto dugmeler = findChildren<QAbstractButton*>();
    if (std::ranges::any_of(dugmeler, &QAbstractButton::isDown)) {
        QTimer::singleShot(30, this, &Bolge::degistir);
        return;
    }
    if (!layout())
        kur(new QVBoxLayout(this), 0, {});
    QWidget* eski = std::exchange(icerik_, bekleyen_.release());
    // Showing lays the window out at once: the old content must have left its place by then.
    if (eski)
        delete layout()->replaceWidget(eski, icerik_);
    else
        layout()->addWidget(icerik_);
    sekmeSirasinaKoy();
    if (eski)
        ayniHaberlerSussun(eski, icerik_);
    // Before the area itself is shown this would lay everything out for nothing.
    if (isVisible())
        icerik_->show();
    if (!eski)
        return;
    odagiTasi(eski);
    secimiTasi(eski, icerik_);
    yeniHatayiGoster(eski, icerik_);
    eski->setProperty(gidiyorOzelligi, true);
    eski->hide();
    // The change may come from a button inside.
    eski->deleteLater();
}

} // namespace kovenar::arayuz
