#pragma once

#include "KovenarTemel/Gorev/Gorev.h"

namespace kovenar::arayuz {

// The user deleted her account, the answer was lost, and now the account is closed to this computer: shall
// what this computer keeps of the portals go as well?
Gorev<bool> silinenHesabinVerileriniSor();

} // namespace kovenar::arayuz
