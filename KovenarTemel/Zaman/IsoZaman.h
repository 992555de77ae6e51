#pragma once

#include <QString>

#include <optional>

namespace kovenar {

// Milliseconds since 1970 of an ISO 8601 date-time such as "2024-05-01T09:30:00.250+03:00". The zone
// ("Z" or an offset with a colon) must be there, the fraction may be missing. Further digits are cut.
std::optional<qint64> isoZamanCoz(QStringView metin);

// "2025-01-31T08:15:30.123Z"
QString isoZamanYaz(qint64 ms);
// "2025-01-31T11:15:30+03:00", the clock of "Europe/Istanbul"
QString isoZamanYazIstanbul(qint64 ms);

} // namespace kovenar
