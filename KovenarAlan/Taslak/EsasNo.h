#pragma once

#include <QStringList>

// How courts and case numbers are compared, however they were typed.
namespace kovenar {

// In capitals, with single blanks between the words.
QString normalBicim(const QString& metin);

// Every "yyyy/n" of a text, without blanks and leading zeros.
QStringList esasNolari(const QString& metin);
bool ayniEsasNo(const QString& a, const QString& b);
// As a whole number: a text that says 2025/1234 does not name 2025/123.
bool esasNoGeciyor(const QString& metin, const QString& dosyaNo);

} // namespace kovenar
