/*
 * Stacks the strip of all-day events above the scrolling hours and decides where the hours open.
 * The first showing scrolls to an hour near the present or to the morning; after that, each jump
 * in the model sets acilacak_, and ilkEtkinligiGoster waits until all visible days are read before
 * it brings the first timed event into sight. Scrolling by hand clears acilacak_, so a late load
 * does not pull the view away.
 */
#include "Kovenar/Sayfalar/Takvim/Gorunumler/TakvimZamanIzgarasi.h"

#include "Kovenar/Kit/Parca/Kart.h"
#include "Kovenar/Kit/Parca/SayfaParcalari.h"
#include "Kovenar/Sayfalar/Takvim/Gorunumler/SaatAlani.h"
#include "Kovenar/Sayfalar/Takvim/Gorunumler/TumGunSeridi.h"
#include "Kovenar/Sayfalar/Takvim/TakvimModeli.h"

#include <QBoxLayout>
#include <QScrollBar>

namespace kovenar::arayuz {

TakvimZamanIzgarasi::TakvimZamanIzgarasi(TakvimModeli& model)
    : model_(model)
    , serit_(new TumGunSeridi(model))
    , seritAlani_(new KaydirmaAlani(serit_))
    , saatler_(new KaydirmaAlani(new SaatAlani(model)))
{
    // resizeEvent takes this bar's width off the strip's, so the bar has to be there at all times.
    saatler_->setVerticalScrollBarPolicy(Qt::ScrollBarAlwaysOn);
    setLayout(dikey(0, {seritAlani_, ayirici(), pay(saatler_)}));
    connect(serit_, &TakvimYuzeyi::yerlesti, this, &TakvimZamanIzgarasi::seridiSigdir);
    connect(&model, &TakvimModeli::gidildi, this, [this] {
        acilacak_ = true;
        ilkEtkinligiGoster();
    });
    connect(&model, &TakvimModeli::degisti, this, &TakvimZamanIzgarasi::ilkEtkinligiGoster);
    // She has scrolled, be it by the wheel.
    connect(saatler_->verticalScrollBar(), &QScrollBar::actionTriggered, this, [this] { acilacak_ = false; });
}

// The strip scrolls only where it would leave the hours less than half of the view.
void TakvimZamanIzgarasi::seridiSigdir()
{
    // A view of 800 gives the strip up to 400; below 400 it counts as 400, so the strip may still
    // take 200.
    seritAlani_->setFixedHeight(std::min(serit_->gerekenBoy(), std::max(height(), 400) / 2));
    serit_->setMinimumHeight(serit_->gerekenBoy());
}

void TakvimZamanIzgarasi::resizeEvent(QResizeEvent*)
{
    serit_->enAyarla(width() - saatler_->verticalScrollBar()->sizeHint().width());
    seridiSigdir();
}

void TakvimZamanIzgarasi::showEvent(QShowEvent*)
{
    if (std::exchange(gosterildi_, true))
        return;
    // An hour before the present one, so at 14:35 the view opens at 13, which is 13 * 48 - 8 =
    // 616. Just after midnight the value is -8, which the scroll bar raises to its minimum.
    const int saat = model_.gorunurAralik().contains(model_.bugun())
                         ? std::max(0, saatDakikasi(yerelSaat(model_.simdi())) / 60 - 1)
                         : 7;
    // A little above the hour's line, on which its label stands.
    saatler_->verticalScrollBar()->setValue(saat * TakvimGunSutunu::saatBoyu - 8);
    ilkEtkinligiGoster();
}

// A range that opens below its morning looks free.
void TakvimZamanIzgarasi::ilkEtkinligiGoster()
{
    const auto okundu = [this](const QString& gun) { return model_.okunanGunler().contains(gun); };
    if (!gosterildi_ || !acilacak_ || model_.yukleniyor() ||
        !std::ranges::all_of(model_.gorunurAralik(), okundu))
        return;
    // Once per jump: later changes of the model leave the scroll position alone.
    acilacak_ = false;
    int ilk = gununDakikasi;
    for (const auto& [gun, ornekler] : model_.gunler()) {
        for (const TakvimOrnegi& o : ornekler) {
            // An event that began the day before does not count on its later days, as its start is
            // not a time of that day.
            if (!o.tumGun && ilkGunAnahtari(o) == gun)
                ilk = std::min(ilk, saatDakikasi(yerelSaat(o.baslangic)));
        }
    }
    // For a first event at 9:00 this is 540 * 48 / 60 - 8 = 424.
    const int ust = ilk * TakvimGunSutunu::saatBoyu / 60 - 8;
    QScrollBar* cubuk = saatler_->verticalScrollBar();
    // Nothing moves if there is no timed event, or if the first hour of the earliest one is
    // already in sight.
    if (ilk < gununDakikasi &&
        (ust < cubuk->value() || ust + TakvimGunSutunu::saatBoyu > cubuk->value() + cubuk->pageStep()))
        cubuk->setValue(ust);
}

} // namespace kovenar::arayuz
