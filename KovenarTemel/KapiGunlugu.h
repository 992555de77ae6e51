#pragma once

#include <QString>

#include <functional>

namespace kovenar {

// Tells the diagnostic log what came through one of the doors to the world outside: `kapi` names the door and
// the route, `olan` what happened there. A line is written when that differs from the last time.
// Nothing of a client belongs into either: no query, no value of a body, no name. From any thread.
void kapidaOlan(const QString& kapi, const QString& olan);

// Gets these lines, on the thread that wrote them. Set once at start; an empty one ends it.
void kapilariDinle(std::function<void(const QString& satir)> dinleyici);

} // namespace kovenar
