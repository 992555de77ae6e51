/*
 * Offers the theme preference as a strip of three; the index is cast to GorunumTercihi, so the
 * labels must keep that enum's order.
 */
#include "Kovenar/Kit/Denetim/GorunumSecici.h"

#include "Kovenar/Kit/Tema/Tema.h"

namespace kovenar::arayuz {

SecimSeridi* gorunumSecici()
{
    return secimSeridi(u"Görünüm"_s, {u"Sistem"_s, u"Açık"_s, u"Koyu"_s}, int(Tema::tek().tercih()),
                       [](int sira) { Tema::tek().tercihAyarla(GorunumTercihi(sira)); });
}

} // namespace kovenar::arayuz
