/*
 * Fetches saved notifications with one GET whose count is clamped: 0 asks for 1, 1000 for 300.
 */
#include "KovenarAltyapi/Istemciler/TebligatIstemcisi.h"

namespace kovenar::altyapi {

Gorev<TebligatListesi> TebligatIstemcisi::kayitlilariListele(int adet) const
{
    return b_.al<TebligatListesi>(u"GET"_s, u"/tebligat/kayitli?adet=%1"_s.arg(std::clamp(adet, 1, 300)));
}

} // namespace kovenar::altyapi
