/*
 * Asks for the card's PIN within a time limit. gonder() hands the PIN to the model, whose changes
 * come back through goster() and lock the field while the PIN is checked. Meanwhile sureyiIzle()
 * runs in kapsam_, moves the countdown ring and closes the request when its time is up.
 */
#include "Kovenar/Sayfalar/Kart/PinSayfasi.h"

#include "Kovenar/Kit/Kit.h"
#include "KovenarAlan/Hesap/KartPini.h"

#include <QCheckBox>
#include <QLineEdit>

namespace kovenar::arayuz {

namespace {

constexpr int toplamSaniye = 120;

// This card's PIN does not take the place of another card's unasked.
bool hatirlansinMi(const UygulamaModeli& model, const PinIstegi& istek)
{
    // An error text about another card leaves the box unticked even if a PIN is remembered
    // already; the user can still tick it.
    const bool baskaKart = istek.hata && baskaKartMetniMi(*istek.hata);
    return !baskaKart && (*model.pinHatirlaOnerisi || model.eimza->pinHatirlaniyor);
}

} // namespace

PinSayfasi::PinSayfasi(const ArayuzOrtami& ortam, PinIstegi istek, QWidget* ust)
    : SayfaPenceresi(ust, 420)
    , model_(ortam.model)
    , saat_(ortam.saat)
    , istek_(std::move(istek))
    , halka_(new GeriSayimHalkasi)
    , pin_(parolaAlani(u"e-İmza PIN"_s, u"PIN"_s))
    , hatirla_(onayKutusu(u"Bu bilgisayarda hatırla"_s, hatirlansinMi(model_, istek_), {}, Yazi::govde))
    // Return in the field presses it too: the field itself must not send.
    , gonder_(birincilDugme(u"Gönder"_s, [this] { gonder(); }))
{
    setAccessibleName(u"PIN'inizi girin"_s);
    pin_->setFont(etiketTipi(16));
    icerikAyarla(dikey(
        18, {yatay(12, {pay(ustte(dikey(6, {etiketMetni(u"e-İmza"_s, markaRengi),
                                            baslik(u"PIN'inizi girin"_s, Yazi::sayfacikBasligi),
                                            aciklamaVarsa(istek_.gerekce, Yazi::govde)}))),
                        ustte(halka_)}),
             dikey(8, {genis(pin_), istek_.hata ? satirHatasi(*istek_.hata) : nullptr}), hatirla_,
             yatay(8, {esnek(), dugme(u"Vazgeç"_s, [this] { reject(); }, {.boy = Boy::buyuk}), gonder_})}));
    connect(pin_, &QLineEdit::textChanged, this, &PinSayfasi::goster);
    connect(&model_, &UygulamaModeli::degisti, this, &PinSayfasi::goster);
    goster();
    pin_->setFocus();
    kapsam_.baslat(sureyiIzle());
}

void PinSayfasi::goster()
{
    const bool deneniyor = *model_.pinDogrulaniyor;
    pin_->setEnabled(!deneniyor);
    gonder_->mesgulAyarla(deneniyor);
    gonder_->setEnabled(!deneniyor && !pin_->text().isEmpty());
}

void PinSayfasi::gonder()
{
    // Copied first, because the field is emptied even when the request is over and nothing is
    // sent.
    const QString pin = pin_->text();
    // Unlike clear(), this empties the field's undo history too.
    pin_->setText({});
    if (istekSuruyor())
        model_.pinGonder(pin, hatirla_->isChecked());
    goster();
}

Gorev<void> PinSayfasi::sureyiIzle()
{
    for (;;) {
        // Never below 0, also when the computer slept past the end. With 61500 ms left the ring
        // gets 61 and the name says 1 minute 1 second; the wait of 501 ms then leaves 60999, which
        // shows 60.
        const qint64 kalan = std::max<qint64>(0, istek_.bitis - saat_.simdiMs());
        const int saniye = int(kalan / 1000);
        halka_->ayarla(saniye, toplamSaniye);
        halka_->setAccessibleName(u"Kalan süre %1 dakika %2 saniye"_s.arg(saniye / 60).arg(saniye % 60));
        if (!kalan)
            break;
        // Just past the next whole second. Short waits also notice that the computer has slept.
        co_await saat_.bekle(kalan % 1000 + 1);
    }
    // The request may have ended during the last wait, so this is asked again before closing it.
    if (istekSuruyor())
        model_.pinIsteginiKapat(true);
}

} // namespace kovenar::arayuz
