#pragma once

#include <QString>

#include <optional>

namespace kovenar {

// What portals write, in milliseconds since 1970: the day as "24.12.2026" or "2026-12-24", alone or with a
// time, with or without seconds and a zone. Without a zone it is Istanbul's clock.
std::optional<qint64> portalZamaniCoz(QStringView metin);

} // namespace kovenar
