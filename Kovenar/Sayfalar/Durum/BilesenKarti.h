#pragma once

#include "Kovenar/Kit/Parca/Kart.h"
#include "Kovenar/Model/UygulamaModeli.h"

namespace kovenar::arayuz {

// What a component is, how it stands, and the one thing that can be done about it.
KartYuzeyi* bilesenKarti(UygulamaModeli& model, Bilesen bilesen, SaatPortu::An simdi);

} // namespace kovenar::arayuz
