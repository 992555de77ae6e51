#pragma once

#include <QByteArray>

namespace kovenar {

// Bytes from the system's secure random source. Throws KriptoHatasi when it cannot deliver them.
QByteArray rastgeleBaytlar(qsizetype adet);

} // namespace kovenar
