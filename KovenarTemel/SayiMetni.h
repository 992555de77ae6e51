#pragma once

#include <QString>

namespace kovenar {

// A double as text. All of them read back to the same double; they differ in what the readers of the
// text expect:
//                                         3.0    1e16                 1e21     not a number
QString enKisaMetin(double sayi);     //  3      1e+16                1e+21    nan    identifiers
QString ondalikliMetin(double sayi);  //  3.0    1e+16                1e+21    nan    the maker's server
QString portalSayiMetni(double sayi); //  3      10000000000000000    1e+21    nan    the portals
QString jsonSayiMetni(double sayi);   //  3      10000000000000000    1e+21    null   JSON

// A count for the user's eyes: 1234567 becomes "1.234.567".
QString sayiMetni(qint64 adet);

} // namespace kovenar
