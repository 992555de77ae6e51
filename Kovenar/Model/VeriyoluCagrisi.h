#pragma once

#include "KovenarTemel/Gorev/Gorev.h"

#include <QDBusConnection>
#include <QDBusMessage>

namespace kovenar::arayuz {

// Asks another program over the desktop's bus. Never fails: an error is an answer, too.
Gorev<QDBusMessage> veriyolundaCagir(QDBusConnection veriyolu, QDBusMessage cagri);

} // namespace kovenar::arayuz
