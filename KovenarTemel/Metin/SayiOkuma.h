#pragma once

#include <QString>

#include <optional>

namespace kovenar {

// The whole text must be the number; blanks are not trimmed (see kenarBosluksuz).

// An optional sign and digits, within 64 bits.
std::optional<qint64> katiTamsayi(QStringView metin);
// An optional sign, digits with a decimal point, an optional exponent; never infinite or NaN.
std::optional<double> katiOndalik(QStringView metin);

} // namespace kovenar
