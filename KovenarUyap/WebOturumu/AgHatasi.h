#pragma once

#include "KovenarTemel/Metin/Metin.h"

// What the text of a failed page request says about the connection.
namespace kovenar::uyap::AgHatasi {

bool zamanAsimiMi(const QString& metin);
// Also true for a time-out.
bool agHatasiMi(const QString& metin);

} // namespace kovenar::uyap::AgHatasi
