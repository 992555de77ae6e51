/*
 * Builds a question sheet with a fixed width, whose two buttons end it through accept() or
 * reject().
 */
#include "Kovenar/Kit/Pencere/OnaySayfasi.h"

#include "Kovenar/Kit/Denetim/Dugme.h"
#include "Kovenar/Kit/Tema/Etiket.h"

#include <QBoxLayout>

namespace kovenar::arayuz {

OnaySayfasi::OnaySayfasi(QWidget* ust, const QString& soru, const QString& evet, const QString& hayir)
    : SayfaPenceresi(ust, 420)
{
    setAccessibleName(soru);
    // The question comes first, its consequence below it.
    const auto ayrim = soru.indexOf(u"? ");
    // "Delete? It is lost." has the mark at 6: first(7) gives "Delete?", sliced(8) gives "It is
    // lost.". Without a "? " the whole text is the heading.
    const QString ilk = ayrim < 0 ? soru : soru.first(ayrim + 1);
    const QString sonrasi = ayrim < 0 ? QString() : soru.sliced(ayrim + 2);
    icerikAyarla(dikey(0, {baslik(ilk, Yazi::bolmeBasligi), sonrasi.isEmpty() ? nullptr : bosluk(8),
                           aciklamaVarsa(sonrasi, Yazi::govde), bosluk(24),
                           yatay(8, {esnek(), kasitliDugme(evet, [this] { accept(); }),
                                     birincilDugme(hayir, [this] { reject(); })})}));
}

} // namespace kovenar::arayuz
