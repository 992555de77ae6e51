#include "Kovenar/Kit/Denetim/SatirIletisi.h"

#include "Kovenar/Kit/Denetim/Duzen.h"
#include "Kovenar/Kit/Tema/Etiket.h"
#include "Kovenar/Kit/Tema/Simge.h"
#include "Kovenar/Kit/Tema/Tema.h"

#include <QBoxLayout>

namespace kovenar::arayuz {

SatirIletisi::SatirIletisi(Tur tur, const QString& ileti)
    : tur_(tur)
    , etiket_(metin(ileti, Yazi::aciklama, tur == Tur::hata ? hataRengi : basariYazisi))
{
    const bool hata = tur == Tur::hata;
    setLayout(
        yatay(7, {ustte(simgeGorunumu(hata ? u"exclamationmark.circle.fill"_s : u"checkmark.circle.fill"_s,
                                      16, hata ? hataRengi : basariRengi)),
                  pay(etiket_)}));
    setVisible(!ileti.isEmpty());
}

void SatirIletisi::ayarla(const QString& ileti)
{
    if (tur_ == Tur::hata && !ileti.isEmpty() && ileti != etiket_->text())
        gorunurYap(this);
    etiket_->setText(ileti);
    setVisible(!ileti.isEmpty());
}

QString SatirIletisi::hata() const
{
    return tur_ == Tur::hata ? etiket_->text() : QString();
}

} // namespace kovenar::arayuz
