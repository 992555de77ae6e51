/*
 * Fills a buffer of the requested size from OpenSSL's generator and throws rather than return
 * bytes that are not random.
 */
#include "KovenarTemel/Kripto/Rastgele.h"

#include "KovenarTemel/Kripto/Baytlar.h"
#include "KovenarTemel/Kripto/KriptoHatasi.h"

#include <openssl/rand.h>

namespace kovenar {

QByteArray rastgeleBaytlar(qsizetype adet)
{
    QByteArray sonuc(adet, '\0');
    if (RAND_bytes(yazilirBaytlar(sonuc), int(adet)) != 1)
        throw KriptoHatasi("no secure random bytes");
    return sonuc;
}

} // namespace kovenar
