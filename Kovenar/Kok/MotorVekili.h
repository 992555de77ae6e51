#pragma once

#include "KovenarAlan/Portal/PortalAdresleri.h"
#include "KovenarTemel/Gorev/SaatPortu.h"
#include "KovenarTemel/Http/SistemVekili.h"

namespace kovenar::arayuz {

// Gives the browser engine the proxy from the system's settings, and follows them.
Gorev<void> motorunVekiliniIzle(SaatPortu& saat, PortalAdresleri adresler = PortalAdresleri::guncel(),
                                decltype(&sistemVekili) vekilBul = sistemVekili);

} // namespace kovenar::arayuz
