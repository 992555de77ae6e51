#pragma once

#include <QByteArray>
#include <QString>

#include <optional>

namespace kovenar {

QString base64Yaz(QByteArrayView veri);
// Strict: one line, full padding, nothing outside the alphabet.
std::optional<QByteArray> base64Coz(QStringView metin);

// The URL-safe alphabet, written without padding.
QString base64UrlYaz(QByteArrayView veri);
// Reads both alphabets, with full padding or with none.
std::optional<QByteArray> base64UrlCoz(QStringView metin);

} // namespace kovenar
