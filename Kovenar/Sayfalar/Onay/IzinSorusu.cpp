/*
 * Builds a question window that approves through a kasitliDugme() and refuses through the primary
 * button; the two end it with accept() and reject(), around content supplied by the caller.
 */
#include "Kovenar/Sayfalar/Onay/IzinSorusu.h"

#include "Kovenar/Kit/Kit.h"

namespace kovenar::arayuz {

IzinSorusu::IzinSorusu(const QString& yazi, QLayout* icerik, const QStringList& dugmeler)
    : SoruPenceresi(yazi, 460, Gelis::kendiliginden)
{
    // `dugmeler` must hold at least two texts: [0] and [1] are read unchecked.
    auto* onayla = kasitliDugme(dugmeler[0], [this] { accept(); });
    auto* reddet = birincilDugme(dugmeler[1], [this] { reject(); });
    icerikAyarla(dikey(0, {yatay(12, {ustte(simgeGorunumu(u"exclamationmark.triangle"_s, 24, uyariRengi)),
                                      pay(baslik(yazi, Yazi::bolmeBasligi))}),
                           bosluk(16), icerik, bosluk(24), yatay(8, {esnek(), onayla, reddet})}));
    reddet->setFocus();
}

} // namespace kovenar::arayuz
