/*
 * Digests, HMAC, key derivation and comparison on top of OpenSSL. The functions that compute
 * allocate the result at its final size, let the library write into it and throw on failure, so a
 * half-filled buffer never reaches the caller. Empty input gets a real address where the library
 * gives a null pointer a meaning of its own.
 */
#include "KovenarTemel/Kripto/Ozet.h"

#include "KovenarTemel/Kripto/Baytlar.h"
#include "KovenarTemel/Kripto/KriptoHatasi.h"

#include <openssl/core_names.h>
#include <openssl/crypto.h>
#include <openssl/evp.h>
#include <openssl/hmac.h>
#include <openssl/kdf.h>

#include <memory>

namespace kovenar {

namespace {

// The library owns what is returned; callers must not free it.
const EVP_MD* yontem(OzetTuru tur)
{
    switch (tur) {
    case OzetTuru::sha1:
        return EVP_sha1();
    case OzetTuru::sha256:
        return EVP_sha256();
    case OzetTuru::sha384:
        return EVP_sha384();
    case OzetTuru::sha512:
        return EVP_sha512();
    }
    Q_UNREACHABLE();
}

OSSL_PARAM girdi(const char* ad, QByteArrayView veri)
{
    // An empty view has no address, and the library takes that for a missing value.
    static char bos = 0;
    char* bas = veri.isEmpty() ? &bos : const_cast<char*>(veri.data());
    return OSSL_PARAM_construct_octet_string(ad, bas, size_t(veri.size()));
}

} // namespace

QByteArray ozetle(OzetTuru tur, QByteArrayView veri)
{
    const EVP_MD* md = yontem(tur);
    // The size follows the method: 20 bytes for SHA-1, 64 for SHA-512.
    QByteArray sonuc(EVP_MD_get_size(md), '\0');
    if (EVP_Digest(veri.data(), size_t(veri.size()), yazilirBaytlar(sonuc), nullptr, md, nullptr) != 1)
        throw KriptoHatasi("digest failed");
    return sonuc;
}

QByteArray hmacSha256(QByteArrayView anahtar, QByteArrayView veri)
{
    QByteArray sonuc(32, '\0');
    // A null key would mean "the key of the call before".
    const void* bas = anahtar.isEmpty() ? "" : anahtar.data();
    if (!HMAC(EVP_sha256(), bas, int(anahtar.size()), baytlar(veri), size_t(veri.size()),
              yazilirBaytlar(sonuc), nullptr))
        throw KriptoHatasi("HMAC failed");
    return sonuc;
}

QByteArray hkdfSha256(QByteArrayView sir, QByteArrayView tuz, QByteArrayView bilgi, qsizetype uzunluk)
{
    const std::unique_ptr<EVP_KDF, decltype(&EVP_KDF_free)> kdf(EVP_KDF_fetch(nullptr, "HKDF", nullptr),
                                                                EVP_KDF_free);
    // A failed fetch leaves this null as well, so one test below covers both steps.
    const std::unique_ptr<EVP_KDF_CTX, decltype(&EVP_KDF_CTX_free)> baglam(
        kdf ? EVP_KDF_CTX_new(kdf.get()) : nullptr, EVP_KDF_CTX_free);
    // An array, since the parameter wants a writable char*; the length 0 given with it makes the
    // library measure the string.
    char md[] = "SHA256";
    const OSSL_PARAM ayarlar[] = {OSSL_PARAM_construct_utf8_string(OSSL_KDF_PARAM_DIGEST, md, 0),
                                  girdi(OSSL_KDF_PARAM_KEY, sir), girdi(OSSL_KDF_PARAM_SALT, tuz),
                                  girdi(OSSL_KDF_PARAM_INFO, bilgi), OSSL_PARAM_construct_end()};
    QByteArray sonuc(uzunluk, '\0');
    // HKDF yields at most 255 blocks of 32 bytes, so a length above 8160 fails here.
    if (!baglam || EVP_KDF_derive(baglam.get(), yazilirBaytlar(sonuc), size_t(uzunluk), ayarlar) != 1)
        throw KriptoHatasi("HKDF failed");
    return sonuc;
}

bool sabitSureliEsit(QByteArrayView a, QByteArrayView b)
{
    // The sizes must match first, or the comparison would read past the shorter one. A difference
    // in length therefore does show in the time.
    return a.size() == b.size() && CRYPTO_memcmp(a.data(), b.data(), size_t(a.size())) == 0;
}

} // namespace kovenar
