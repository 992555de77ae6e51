/*
 * Opens and closes a card below the button and shows a spinner in place of the symbol while a job
 * runs. The job's control calls goster on each change, which swaps the spinner and has an open
 * card's content built anew. kart_ is both the pointer to the card and the mark that it is open.
 */
#include "Kovenar/Sayfalar/Arsiv/ArkaPlanIsDugmesi.h"

#include "Kovenar/Kit/Denetim/Bekleme.h"
#include "Kovenar/Sayfalar/Arsiv/AcilirKart.h"

namespace kovenar::arayuz {

ArkaPlanIsDugmesi::ArkaPlanIsDugmesi(const QString& simge, const QString& baslik,
                                     std::function<QLayout*()> icerik)
    : Dugme(baslik, {.simge = simge})
    , simge_(icon())
    , icerik_(std::move(icerik))
{
    connect(this, &QPushButton::clicked, this, [this] { kart_ ? kapat() : ac(); });
}

ArkaPlanIsDugmesi::~ArkaPlanIsDugmesi()
{
    // The card belongs to the window and would outlive the button whose pointer it holds.
    delete kart_;
}

QWidget* ArkaPlanIsDugmesi::kart() const
{
    return kart_;
}

void ArkaPlanIsDugmesi::goster(bool calisiyor)
{
    // Before the early return: the content may have changed although the job runs as before.
    if (kart_)
        kart_->goster(icerik_());
    if (calisiyor == bool(halka_))
        return;
    if (!calisiyor) {
        delete std::exchange(halka_, nullptr);
        setIcon(simge_);
        return;
    }
    // An empty symbol keeps the spinner's room.
    QPixmap bos(iconSize());
    bos.fill(Qt::transparent);
    setIcon(bos);
    halka_ = bekleme(14);
    halka_->setParent(this);
    halkayiYerlestir();
    halka_->show();
}

void ArkaPlanIsDugmesi::halkayiYerlestir()
{
    constexpr int yaziAraligi = 4;
    // Symbol and text are centred together, and the spinner goes where the symbol would start.
    // With a width of 200, a symbol of 16 and a text of 120 that is (200 - 140) / 2 = 30.
    const int icerik = iconSize().width() + yaziAraligi + fontMetrics().horizontalAdvance(text());
    if (halka_)
        halka_->move((width() - icerik) / 2, (height() - halka_->height()) / 2);
}

void ArkaPlanIsDugmesi::ac()
{
    kart_ = new AcilirKart(this, icerik_(), [this] { kapat(); });
    Q_EMIT acildi();
}

void ArkaPlanIsDugmesi::kapat()
{
    if (!kart_)
        return;
    // kart_ is emptied before the card goes, so a second call that comes out of hiding it finds
    // nothing to close.
    std::exchange(kart_, nullptr)->kaldir();
    Q_EMIT kapandi();
}

void ArkaPlanIsDugmesi::resizeEvent(QResizeEvent* olay)
{
    Dugme::resizeEvent(olay);
    halkayiYerlestir();
}

void ArkaPlanIsDugmesi::hideEvent(QHideEvent* olay)
{
    // A card without its visible button would have nothing to stand under.
    kapat();
    Dugme::hideEvent(olay);
}

} // namespace kovenar::arayuz
