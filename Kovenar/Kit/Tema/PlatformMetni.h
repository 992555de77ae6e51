#pragma once

#include "KovenarTemel/Metin/Metin.h"

namespace kovenar::arayuz {

// Key names and system words as this platform says them: "Listeyi yenile (⌘R)" becomes
// "Listeyi yenile (Ctrl+R)", "bu Mac'te" becomes "bu bilgisayarda".
QString platformMetni(QString metin);

} // namespace kovenar::arayuz
