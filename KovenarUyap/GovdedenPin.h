#pragma once

#include "KovenarUyap/UyapJSON.h"

#include <optional>

namespace kovenar::uyap {

// The card's PIN in a request's body. Fewer than four characters are no PIN.
std::optional<QString> govdedenPin(const UyapJSON& govde);

} // namespace kovenar::uyap
