#pragma once

#include <QByteArray>

namespace kovenar::imza::Scrypt {

// RFC 7914; takes n·r·128 bytes and noticeable time. Throws KriptoHatasi, also for unusable parameters.
QByteArray turet(QByteArrayView parola, QByteArrayView tuz, quint64 n, quint32 r, quint32 p,
                 qsizetype uzunluk);

} // namespace kovenar::imza::Scrypt
