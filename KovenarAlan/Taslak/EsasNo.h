#pragma once

#include "KovenarAlan/Json/JSONDegeri.h"

#include <QStringList>

// How courts and case numbers are compared, however they were typed.
namespace kovenar {

struct AvukatDosyasi;

// In capitals, with single blanks between the words.
QString normalBicim(const QString& metin);

// Every "yyyy/n" of a text, without blanks and leading zeros.
QStringList esasNolari(const QString& metin);
// Whether what was typed may mean the case of this number and kind: "2025/412 D.İş" never means the lawsuit
// 2025/412. Without a kind every one of the number does.
bool dosyaNoUyar(const QString& yazilan, const QString& dosyaNo, const QString& dosyaTur);
// A search text without "Esas" or "E." behind a number: lists have the bare one.
QString esassiz(QString arama);
// As a whole number: a text that says 2025/1234 does not name 2025/123.
bool esasNoGeciyor(const QString& metin, const QString& dosyaNo);
// Certainly two cases: each text names a number, and they differ.
bool baskaEsasMi(const QString& yazilan, const QString& dosyaNo);
// Certainly another case than the one that a request names with "dosyaNo", "birimId", "birimAdi" and "birim".
bool baskaDosyaMi(const JSONDegeri& istenen, const AvukatDosyasi& dosya);

} // namespace kovenar
