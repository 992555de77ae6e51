#pragma once

#include <QString>

namespace kovenar::arayuz {

// The first `enFazla` numeric characters, of any script.
QString yalnizRakamlar(const QString& metin, int enFazla);

} // namespace kovenar::arayuz
