#pragma once

#include "KovenarAlan/KovenarHatasi.h"

namespace kovenar {

// What failed may have been done all the same: it is told so, and never repeated unasked.
KovenarHatasi belirsizSay(KovenarHatasi hata);
bool belirsizMi(const std::exception& hata);

} // namespace kovenar
