#pragma once

#include <QString>

namespace kovenar {

// Turkish letter case: I and ı, İ and i.
QString trKucuk(const QString& metin);
QString trBuyuk(const QString& metin);

// Turkish alphabetical order: below 0, 0 or above 0. Accents and case decide only between texts with the
// same letters, accents first, small letters before capitals.
int trKarsilastir(QStringView a, QStringView b);

} // namespace kovenar
