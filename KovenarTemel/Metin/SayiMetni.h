#pragma once

#include <QString>

namespace kovenar {

// A double as text that reads back to the same double.
//                                     3.0    1e16
QString enKisaMetin(double sayi);    // 3      1e+16    identifiers
QString ondalikliMetin(double sayi); // 3.0    1e+16    the maker's server

// A count for the user's eyes: 1234567 becomes "1.234.567".
QString sayiMetni(qint64 adet);

} // namespace kovenar
