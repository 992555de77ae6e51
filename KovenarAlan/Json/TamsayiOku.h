#pragma once

#include "KovenarAlan/Json/JSONDegeri.h"

namespace kovenar {

// An integer, or a text that is one when trimmed.
std::optional<qint64> tamsayiOku(const JSONDegeri& deger);

} // namespace kovenar
