#pragma once

#include <QString>

namespace kovenar {

// u"…"_s is a QString without allocation, "…"_L1 a Latin-1 view, everywhere in this namespace.
using namespace Qt::StringLiterals;

} // namespace kovenar
