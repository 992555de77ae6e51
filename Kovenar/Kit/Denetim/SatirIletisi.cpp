/*
 * Shows one outcome as a symbol beside a text and hides itself while the text is empty. The type
 * is fixed at construction and picks symbol and colours; ayarla changes the text and the
 * visibility.
 */
#include "Kovenar/Kit/Denetim/SatirIletisi.h"

#include "Kovenar/Kit/Denetim/Duzen.h"
#include "Kovenar/Kit/Tema/Erisilebilirlik.h"
#include "Kovenar/Kit/Tema/Etiket.h"
#include "Kovenar/Kit/Tema/Simge.h"
#include "Kovenar/Kit/Tema/Tema.h"

#include <QBoxLayout>

namespace kovenar::arayuz {

SatirIletisi::SatirIletisi(Tur tur, const QString& ileti)
    : tur_(tur)
    , etiket_(metin(ileti, Yazi::aciklama, tur == Tur::hata ? hataRengi : basariYazisi))
{
    haberOlsun(this);
    const bool hata = tur == Tur::hata;
    setLayout(
        yatay(7, {ustte(simgeGorunumu(hata ? u"exclamationmark.circle.fill"_s : u"checkmark.circle.fill"_s,
                                      16, hata ? hataRengi : basariRengi)),
                  pay(etiket_)}));
    // Shown before it has a parent, it would be a window.
    if (ileti.isEmpty())
        hide();
}

void SatirIletisi::ayarla(const QString& ileti)
{
    // Compared before setText replaces the old text; the same message again is neither brought
    // into view nor announced.
    const bool yeni = !ileti.isEmpty() && ileti != etiket_->text();
    if (tur_ == Tur::hata && yeni)
        gorunurYap(this);
    etiket_->setText(ileti);
    // Asked before setVisible, so a line that this very call brings up does not come through here.
    if (yeni && isVisible())
        haberVer(this);
    setVisible(!ileti.isEmpty());
}

QString SatirIletisi::hata() const
{
    return tur_ == Tur::hata ? etiket_->text() : QString();
}

} // namespace kovenar::arayuz
