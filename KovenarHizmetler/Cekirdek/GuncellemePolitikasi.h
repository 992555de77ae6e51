#pragma once

#include "KovenarTemel/Gorev/SaatPortu.h"

namespace kovenar::hizmet::GuncellemePolitikasi {

constexpr qint64 kontrolAraligi = 600'000;

// Whether a waiting update may restart the program now: after a full day, at night in Turkey, when idle.
bool kurulabilirMi(SaatPortu::An hazirOlma, SaatPortu::An simdi, bool mesgul);

} // namespace kovenar::hizmet::GuncellemePolitikasi
