#pragma once

#include <QString>

namespace kovenar {

// Lengths as the user counts them: a letter with its accents, or an emoji of several parts, is one.
qsizetype gorunurUzunluk(QStringView metin);
// The first `adet` visible characters, or the whole text when it has no more.
QStringView ilkGorunur(QStringView metin, qsizetype adet);

// Without spaces and tabs at both ends; line breaks stay (QString::trimmed takes those too).
QStringView kenarBosluksuz(QStringView metin);

} // namespace kovenar
