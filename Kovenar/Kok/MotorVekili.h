#pragma once

#include "KovenarTemel/Gorev/SaatPortu.h"

namespace kovenar::arayuz {

// Gives the browser engine the proxy from the system's settings, and follows them.
Gorev<void> motorunVekiliniIzle(SaatPortu& saat);

} // namespace kovenar::arayuz
