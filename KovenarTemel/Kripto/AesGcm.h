#pragma once

#include <QByteArray>

#include <optional>

namespace kovenar {

// AES-256-GCM boxes: a 12-byte nonce, the sealed data, a 16-byte tag.
constexpr qsizetype aesGcmAnahtar = 32;
constexpr qsizetype aesGcmNonce = 12;
constexpr qsizetype aesGcmEtiket = 16;

// `ekVeri` is not in the box but must be the same when it is opened. Without `nonce` a fresh random one
// is taken. Throws KriptoHatasi (also for a key that is not 32 bytes long).
QByteArray aesGcmMuhurle(QByteArrayView anahtar, QByteArrayView veri, QByteArrayView ekVeri = {},
                         const std::optional<QByteArray>& nonce = std::nullopt);
// Nothing when the box was altered, is too short or belongs to another key. A box that is moved in is opened
// in its own memory.
std::optional<QByteArray> aesGcmAc(QByteArrayView anahtar, QByteArray kutu, QByteArrayView ekVeri = {});

} // namespace kovenar
