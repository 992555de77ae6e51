#pragma once

#include <QList>
#include <QMap>
#include <QString>

#include <utility>

namespace kovenar {

// Percent-encoding as text: QUrl rewrites "%2E" and leaves "+" alone. ASCII letters and digits and the
// characters of `kalan` stay, everything else becomes the escapes of its UTF-8 bytes.
QString yuzdeKodla(QStringView metin, QLatin1StringView kalan = {});

// A value in a path or a query; only -_.!~*'() stay.
QString sorguDegeriKodla(QStringView metin);
// One segment of a path: all that a path may hold, except what would end the segment.
QString yolParcasiKodla(QStringView metin);
// "name=value&…" without "?". A "+" is written "%2B", so that no server reads it as a space.
QString sorguYaz(const QList<std::pair<QString, QString>>& ciftler);

// Undoes the encoding once. An incomplete escape stays as it is, "+" stays a plus sign.
QString yuzdeCoz(QStringView metin);
// Undoes it until nothing changes: what a text says however often it was encoded. The characters `atilan`
// count as not there, as browsers treat tabs and line breaks in an address.
QString yuzdeTamCoz(QStringView metin, QLatin1StringView atilan = {});
// The first value of each name; a name without "=" has the empty value. Takes the query without "?".
QMap<QString, QString> sorguCoz(QStringView sorgu);

} // namespace kovenar
