#pragma once

#include <QDBusConnection>

namespace kovenar::arayuz {

// Does the desktop show tray icons now? Qt asks once and keeps its first answer for good: make no icon before
// this says yes.
bool tepsiVar(const QDBusConnection& veriyolu = QDBusConnection::sessionBus());

} // namespace kovenar::arayuz
