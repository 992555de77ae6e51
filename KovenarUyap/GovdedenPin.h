#pragma once

#include "KovenarAlan/Hesap/KartPini.h"
#include "KovenarUyap/YerelIstek.h"

namespace kovenar::uyap {

// The card's PIN that the user typed into a request's body. Fewer than four characters are no PIN.
std::optional<KartPini> govdedenPin(const UyapJSON& govde);
// The one that has its card already, else the body's.
std::optional<KartPini> istektenPin(const YerelIstek& istek);

} // namespace kovenar::uyap
