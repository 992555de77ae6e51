#pragma once

#include "KovenarTemel/Metin/Metin.h"

#include <optional>

namespace kovenar::arayuz {

// Whether the desktop starts the program when the user logs in: read back from the desktop's own entry.
bool oturumAcilisindaBasliyorMu();
// The message to show when it could not be set.
std::optional<QString> oturumAcilisindaBaslatAyarla(bool acik);
// Lets the entry start this program when the one that it names is gone, as after a move from the archive to
// the package.
void oturumAcilisiniOnar();

} // namespace kovenar::arayuz
