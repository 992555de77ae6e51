#include "KovenarImza/Cades/ZamanDamgasiIstegi.h"

#include "KovenarImza/Cades/OzetAlgoritmasi.h"
#include "KovenarTemel/Kripto/DerOge.h"
#include "KovenarTemel/Kripto/Rastgele.h"

namespace kovenar::imza {

QByteArray ZamanDamgasiIstegi::olustur(QByteArrayView veri, QByteArrayView nonce)
{
    while (nonce.startsWith('\0'))
        nonce = nonce.sliced(1);
    QByteArray sayi = nonce.toByteArray();
    if (sayi.isEmpty() || quint8(sayi[0]) & 0x80)
        sayi.prepend('\0');

    const auto algoritma = OzetAlgoritmasi::sha256;
    return der::dizi(
               der::tamsayi(1),
               der::dizi(der::dizi(der::oid(ozetOid(algoritma))), der::sekizli(ozetle(algoritma, veri))),
               der::tamsayi(sayi), der::mantiksal(true))
        .kodla();
}

QByteArray ZamanDamgasiIstegi::rastgeleNonce()
{
    QByteArray nonce = rastgeleBaytlar(8);
    nonce[0] = char(nonce[0] & 0x7f);
    return nonce;
}

} // namespace kovenar::imza
