#pragma once

#include "KovenarAlan/Hesap/KartPini.h"
#include "KovenarUyap/UyapJSON.h"

namespace kovenar::uyap {

// The card's PIN that the user typed into a request's body. Fewer than four characters are no PIN.
std::optional<KartPini> govdedenPin(const UyapJSON& govde);

} // namespace kovenar::uyap
