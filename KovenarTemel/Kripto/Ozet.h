#pragma once

#include <QByteArray>

namespace kovenar {

enum class OzetTuru { sha1, sha256, sha384, sha512 };

// All of these throw KriptoHatasi when the library fails.
QByteArray ozetle(OzetTuru tur, QByteArrayView veri);
inline QByteArray sha256(QByteArrayView veri)
{
    return ozetle(OzetTuru::sha256, veri);
}
QByteArray hmacSha256(QByteArrayView anahtar, QByteArrayView veri);
// Key derivation after RFC 5869 with SHA-256.
QByteArray hkdfSha256(QByteArrayView sir, QByteArrayView tuz, QByteArrayView bilgi, qsizetype uzunluk);

// The time it takes does not depend on where the two differ.
bool sabitSureliEsit(QByteArrayView a, QByteArrayView b);

} // namespace kovenar
