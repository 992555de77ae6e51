/*
 * Splits a marked text from left to right, cutting off what has been read: "a<m>b</m>c" gives a,
 * highlighted b, then c.
 */
#include "KovenarAlan/Kaynak/VurguluMetin.h"

namespace kovenar {

VurguluMetin VurguluMetin::coz(QStringView metin)
{
    constexpr QStringView ac = u"<m>";
    constexpr QStringView kapat = u"</m>";
    VurguluMetin sonuc;
    const auto ekle = [&](QString parca, bool vurgulu) {
        // Stray marks, such as a closing one without an opening, must not reach the screen.
        if (!vurgulu)
            parca.remove(ac.toString()).remove(kapat.toString());
        if (!parca.isEmpty())
            sonuc.parcalar.append({std::move(parca), vurgulu});
    };
    for (qsizetype bas; (bas = metin.indexOf(ac)) >= 0;) {
        ekle(metin.first(bas).toString(), false);
        metin = metin.sliced(bas + ac.size());
        const qsizetype son = metin.indexOf(kapat);
        // Without a closing mark the rest is added below as plain text.
        if (son < 0)
            break;
        ekle(metin.first(son).toString(), true);
        metin = metin.sliced(son + kapat.size());
    }
    ekle(metin.toString(), false);
    return sonuc;
}

} // namespace kovenar
