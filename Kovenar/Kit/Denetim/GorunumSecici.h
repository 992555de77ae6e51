#pragma once

#include "Kovenar/Kit/Denetim/Secimler.h"

namespace kovenar::arayuz {

// "Sistem", "Açık", "Koyu"; a choice is applied at once.
SecimSeridi* gorunumSecici();

} // namespace kovenar::arayuz
