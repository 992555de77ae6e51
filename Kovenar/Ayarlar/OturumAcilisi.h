#pragma once

#include "KovenarTemel/Metin.h"

#include <optional>

namespace kovenar::arayuz {

// Starting with the user's desktop session.
bool oturumAcilisindaBasliyorMu();
// The message for the user when it could not be changed.
std::optional<QString> oturumAcilisindaBaslatAyarla(bool acik);

} // namespace kovenar::arayuz
