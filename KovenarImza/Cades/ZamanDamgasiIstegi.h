#pragma once

#include <QByteArray>

namespace kovenar::imza {

// A request for a trusted time-stamp over some data (RFC 3161), ready to be sent.
class ZamanDamgasiIstegi
{
public:
    // The nonce is an unsigned number, most significant byte first.
    static QByteArray olustur(QByteArrayView veri, QByteArrayView nonce);
    static QByteArray rastgeleNonce();
};

} // namespace kovenar::imza
