#pragma once

#include <QString>

namespace kovenar::deneme {

// Puts an assistant's command-line tool into the folder: it notes its arguments in "<ad>.cagrilar" beside
// itself.
void sahteAracYaz(const QString& klasor, const QString& ad);

} // namespace kovenar::deneme
