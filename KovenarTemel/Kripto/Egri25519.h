#pragma once

#include <QByteArray>

// Key agreement and signatures on Curve25519. Keys are their 32 raw bytes.
namespace kovenar {

// These two throw KriptoHatasi, also for a peer's key that would give a secret of zeros.
QByteArray x25519AcikAnahtar(QByteArrayView ozel);
QByteArray x25519OrtakSir(QByteArrayView ozel, QByteArrayView karsiAcik);

// False for an unusable key, too.
bool ed25519Dogrula(QByteArrayView acik, QByteArrayView veri, QByteArrayView imza);

} // namespace kovenar
