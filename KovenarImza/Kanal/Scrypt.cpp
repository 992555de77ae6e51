#include "KovenarImza/Kanal/Scrypt.h"

#include "KovenarTemel/Kripto/Baytlar.h"
#include "KovenarTemel/Kripto/KriptoHatasi.h"

#include <openssl/evp.h>

namespace kovenar::imza {

QByteArray Scrypt::turet(QByteArrayView parola, QByteArrayView tuz, quint64 n, quint32 r, quint32 p,
                         qsizetype uzunluk)
{
    // The library's own ceiling of 32 MiB is a little too low for the pairing code's parameters.
    const quint64 bellek = 128 * quint64(r) * (n + p + 2);
    QByteArray anahtar(uzunluk, '\0');
    if (uzunluk < 1 || r < 1 || p < 1 ||
        EVP_PBE_scrypt(parola.data(), size_t(parola.size()), baytlar(tuz), size_t(tuz.size()), n, r, p,
                       bellek, yazilirBaytlar(anahtar), size_t(uzunluk)) != 1)
        throw KriptoHatasi("scrypt failed");
    return anahtar;
}

} // namespace kovenar::imza
