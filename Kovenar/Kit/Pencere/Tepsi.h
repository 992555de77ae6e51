#pragma once

namespace kovenar::arayuz {

// Does the desktop show tray icons now? Not Qt's own question: Qt keeps its first answer for good, and a tray
// may come up after the program.
bool tepsiVar();

} // namespace kovenar::arayuz
