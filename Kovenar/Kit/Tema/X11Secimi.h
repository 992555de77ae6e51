#pragma once

#include <optional>
#include <string_view>

namespace kovenar::arayuz {

// Does some program own this selection? So do the X desktop's services show that they run. Nothing without X.
std::optional<bool> x11SecimiSahipli(std::string_view ad);

} // namespace kovenar::arayuz
