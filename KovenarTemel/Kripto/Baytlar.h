#pragma once

#include <QByteArray>

namespace kovenar {

// Bytes as OpenSSL takes them.
inline const unsigned char* baytlar(QByteArrayView veri)
{
    return reinterpret_cast<const unsigned char*>(veri.data());
}

inline unsigned char* yazilirBaytlar(QByteArray& veri)
{
    return reinterpret_cast<unsigned char*>(veri.data());
}

} // namespace kovenar
