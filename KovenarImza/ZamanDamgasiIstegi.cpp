/*
 * Builds an RFC 3161 time-stamp request in DER: version 1, the SHA-256 hash of the data, the nonce
 * and the wish for the certificate. The data itself does not go into the request.
 */
#include "KovenarImza/ZamanDamgasiIstegi.h"

#include "KovenarImza/OzetAlgoritmasi.h"
#include "KovenarTemel/DerOge.h"

#include <openssl/rand.h>

#include <stdexcept>

namespace kovenar::imza {

QByteArray ZamanDamgasiIstegi::olustur(QByteArrayView veri, QByteArrayView nonce)
{
    // DER takes an integer in its shortest form, and a set top bit would make it negative: 00 00
    // 9A becomes 9A, then 00 9A. An empty nonce becomes a single 00.
    while (nonce.startsWith('\0'))
        nonce = nonce.sliced(1);
    QByteArray sayi = nonce.toByteArray();
    if (sayi.isEmpty() || quint8(sayi[0]) & 0x80)
        sayi.prepend('\0');

    const auto algoritma = OzetAlgoritmasi::sha256;
    return der::dizi(
               der::tamsayi(1),
               der::dizi(der::dizi(der::oid(ozetOid(algoritma))), der::sekizli(ozetHesapla(algoritma, veri))),
               der::tamsayi(sayi), der::mantiksal(true))
        .kodla();
}

QByteArray ZamanDamgasiIstegi::rastgeleNonce()
{
    QByteArray nonce(8, Qt::Uninitialized);
    if (RAND_bytes(reinterpret_cast<unsigned char*>(nonce.data()), int(nonce.size())) != 1)
        throw std::runtime_error("Rastgele sayı üretilemedi");
    // Without the sign bit the number is positive and needs no extra zero byte in front.
    nonce[0] = char(nonce[0] & 0x7f);
    return nonce;
}

} // namespace kovenar::imza
