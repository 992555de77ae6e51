#pragma once

#include <QtGlobal>

#include <optional>
#include <string_view>

namespace kovenar::arayuz {

// Does some program own this selection? So do the X desktop's services show that they run. Nothing without X.
std::optional<bool> x11SecimiSahipli(std::string_view ad);

// Does the user work in another program now? Qt notices it late, and not at all when a closed sheet has left
// the keyboard to that program. False without X.
bool x11BaskaProgramda();

// Asks for the keyboard now. Qt asks as of the last input that this program got, and GNOME refuses that when
// the user has typed elsewhere since.
void x11EtkinlestirmeIste(quintptr pencere);

// Puts the window right below the one that the user works in.
void x11AltaAl(quintptr pencere);

// Gives the keyboard from one of the program's windows to another, if that one has it.
void x11KlavyeyiDevret(quintptr kimden, quintptr kime);

// Has the window told its size again. Qt doesn't notice by itself that it counts in other points.
void x11BoyutunuSor(quintptr pencere);

} // namespace kovenar::arayuz
