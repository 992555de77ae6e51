#pragma once

#include "KovenarAltyapi/Istemciler/HesapIstemcisi.h"
#include "KovenarTemel/Gorev/SaatPortu.h"

namespace kovenar::hizmet {

// Waits until the user has approved this computer in the browser. The account client has stored the
// device token when this returns.
Gorev<BaglanmisCihaz> cihazBaglanmasiniBekle(altyapi::HesapIstemcisi& istemci, SaatPortu& saat,
                                             CihazBaglanmaIstegi istek);

} // namespace kovenar::hizmet
