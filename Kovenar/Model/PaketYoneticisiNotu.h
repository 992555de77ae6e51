#pragma once

#include <QString>

namespace kovenar::arayuz {

// Why the updater does not run in the system's folders. Nothing has gone wrong there.
inline const QString paketYoneticisiNotu =
    QStringLiteral("Kovenar bu bilgisayarda sistemin paket yöneticisiyle güncellenir.");

} // namespace kovenar::arayuz
