/*
 * Shows a card below a button, as two siblings in the button's window: a surface that paints the
 * shadow, and the card with its content above it. A filter on the whole application watches for
 * clicks beside the card, for Escape and for anything that moves the button. The card doesn't
 * close itself but calls kapat_, and the owner answers with kaldir. yerles places both parts and
 * runs again whenever the content or the button's place changes.
 */
#include "Kovenar/Sayfalar/Arsiv/AcilirKart.h"

#include "Kovenar/Kit/Denetim/Duzen.h"
#include "Kovenar/Kit/Pencere/YuzenKart.h"
#include "Kovenar/Kit/Tema/Erisilebilirlik.h"
#include "KovenarTemel/Metin/Metin.h"

#include <QApplication>
#include <QBoxLayout>
#include <QKeyEvent>
#include <QPushButton>

#include <algorithm>

namespace kovenar::arayuz {

namespace {

constexpr int genislik = 340;
constexpr int icKenar = 16;
constexpr int aralik = 6;

class Yuzey : public QWidget
{
public:
    explicit Yuzey(QWidget* pencere)
        : QWidget(pencere)
        , kart_(this)
    {
        setAttribute(Qt::WA_TransparentForMouseEvents);
    }
    // Larger than the card by the margin that the shadow needs on each side.
    void cevrele(const QRect& kart) { setGeometry(kart.marginsAdded(kart_.pay())); }

protected:
    void paintEvent(QPaintEvent*) override { kart_.ciz(); }

private:
    const YuzenKart kart_;
};

} // namespace

AcilirKart::AcilirKart(QWidget* dugme, QLayout* icerik, std::function<void()> kapat)
    : QWidget(dugme->window())
    , dugme_(dugme)
    , kapat_(std::move(kapat))
    , yuzey_(new Yuzey(dugme->window()))
    , bolge_(new Bolge(icerik))
{
    setAttribute(Qt::WA_NoMousePropagation);
    setLayout(kenarli(QMargins() + icKenar, dikey(0, {pay(bolge_)})));
    // The layout must not force a size on the card: yerles alone sets it.
    layout()->setSizeConstraint(QLayout::SetNoConstraint);
    haberOlsun(this);
    qApp->installEventFilter(this);
    yerles();
    // The order matters: the card is raised last and so lies above its shadow.
    for (QWidget* parca : {yuzey_.data(), static_cast<QWidget*>(this)}) {
        parca->show();
        parca->raise();
    }
    // Tab goes on into the card.
    setFocus(Qt::OtherFocusReason);
}

AcilirKart::~AcilirKart()
{
    // A sibling and not a child, so it doesn't go with the card. If the window has deleted it
    // already, the QPointer is null.
    delete yuzey_;
}

void AcilirKart::goster(QLayout* icerik)
{
    bolge_->goster(icerik);
}

void AcilirKart::kaldir()
{
    // The filter goes first, because it uses dugme_, which is emptied below. Focus returns to the
    // button only if it was in the card, so that a click into another field keeps it there.
    qApp->removeEventFilter(this);
    if (const QWidget* odak = window()->focusWidget(); odak == this || isAncestorOf(odak))
        dugme_->setFocus(Qt::OtherFocusReason);
    dugme_ = nullptr;
    yuzey_->hide();
    hide();
    deleteLater();
}

void AcilirKart::yerles()
{
    if (!dugme_)
        return;
    const QPoint altOrta = dugme_->mapTo(parentWidget(), QPoint(dugme_->width() / 2, dugme_->height()));
    // Centred under the button but kept 16 from the window's edges. In a window 1000 wide, a
    // button centred at 100 gives -70 and so 16; one centred at 950 gives 780 and so 644. In a
    // window too narrow for both margins the left one wins.
    const int sol =
        std::max(icKenar, std::min(altOrta.x() - genislik / 2, parentWidget()->width() - genislik - icKenar));
    // Wrapped text gets taller as it gets narrower, so the height is asked for at the card's fixed
    // width.
    const int boy = layout()->hasHeightForWidth() ? layout()->totalHeightForWidth(genislik)
                                                  : layout()->totalSizeHint().height();
    setGeometry(sol, altOrta.y() + aralik, genislik, boy);
    static_cast<Yuzey*>(yuzey_.data())->cevrele(geometry());
}

bool AcilirKart::event(QEvent* olay)
{
    const bool sonuc = QWidget::event(olay);
    // New content announces itself with a LayoutRequest, and the card's height follows it.
    if (olay->type() == QEvent::LayoutRequest || olay->type() == QEvent::Show)
        yerles();
    return sonuc;
}

bool AcilirKart::eventFilter(QObject* nesne, QEvent* olay)
{
    // The filter sees the events of the entire application. Those of other windows don't count, so
    // a click in a dialog leaves the card open.
    const auto* parca = qobject_cast<QWidget*>(nesne);
    if (!parca || parca->window() != window())
        return false;
    switch (olay->type()) {
    case QEvent::MouseButtonPress: {
        const QPoint yer = mapFromGlobal(static_cast<QMouseEvent*>(olay)->globalPosition().toPoint());
        // The button closes the card itself, when it is released.
        if (parca != dugme_ && !dugme_->isAncestorOf(parca) && !rect().contains(yer))
            kapat_();
        return false;
    }
    case QEvent::KeyPress:
        if (static_cast<QKeyEvent*>(olay)->key() != Qt::Key_Escape)
            return false;
        kapat_();
        return true;
    case QEvent::Move:
    case QEvent::Resize:
        // The card isn't the button's child, so it has to follow when the button or something
        // around it moves.
        if (parca == dugme_ || parca->isAncestorOf(dugme_))
            yerles();
        return false;
    default:
        return false;
    }
}

// Return is for the card's filled button, never for the page under it.
void AcilirKart::keyPressEvent(QKeyEvent* olay)
{
    if (olay->key() != Qt::Key_Return && olay->key() != Qt::Key_Enter)
        return QWidget::keyPressEvent(olay);
    // The first visible filled button is clicked, but not by a key that is held down. Without one
    // the key still ends here, as the base class isn't called.
    for (QPushButton* aday : findChildren<QPushButton*>()) {
        if (aday->property("tur") == u"birincil"_s && aday->isVisible() && !olay->isAutoRepeat())
            return aday->click();
    }
}

} // namespace kovenar::arayuz
