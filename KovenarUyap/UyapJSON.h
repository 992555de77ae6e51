#pragma once

#include "KovenarAlan/Json/JSONDegeri.h"

namespace kovenar::uyap {

// What the portals send and get. The program's own value already keeps every digit of their identifiers.
using UyapJSON = JSONDegeri;

} // namespace kovenar::uyap
