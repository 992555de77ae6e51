#pragma once

#include "KovenarTemel/Metin/Metin.h"

#include <optional>

// Dates as the research service sends them; all in milliseconds since 1970.
namespace kovenar::KaynakTarihi {

// ISO 8601 with a zone, or a text that begins with a day: midnight UTC of that day.
std::optional<qint64> coz(QStringView metin);
// "yyyy-MM-dd" on Istanbul's calendar.
QString gunMetni(qint64 ms);
// A Turkish date text by Istanbul's clock.
QString bicimle(qint64 ms, const QString& bicim);

} // namespace kovenar::KaynakTarihi
