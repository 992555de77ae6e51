#pragma once

#include <QByteArray>
#include <QString>

#include <optional>

namespace kovenar {

QString base64Yaz(QByteArrayView veri);
// Strict: one line, full padding, nothing outside the alphabet.
std::optional<QByteArray> base64Coz(QStringView metin);

// The same two for large data, as bytes behind what `hedef` holds. A failure leaves `hedef` as it was.
void base64Ekle(QByteArray& hedef, QByteArrayView veri);
[[nodiscard]] bool base64CozEkle(QByteArray& hedef, QByteArrayView metin);

// The URL-safe alphabet, written without padding.
QString base64UrlYaz(QByteArrayView veri);
// Reads both alphabets, with full padding or with none.
std::optional<QByteArray> base64UrlCoz(QStringView metin);

} // namespace kovenar
