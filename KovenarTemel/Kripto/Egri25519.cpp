/*
 * Turns raw Curve25519 keys into OpenSSL key objects for key agreement and for checking
 * signatures. Each OpenSSL object is owned by a unique_ptr with its own free function, so a throw
 * or an early return releases it. A key that cannot be made travels on as a null pointer, and the
 * public functions test for it before use.
 */
#include "KovenarTemel/Kripto/Egri25519.h"

#include "KovenarTemel/Kripto/Baytlar.h"
#include "KovenarTemel/Kripto/KriptoHatasi.h"

#include <openssl/evp.h>

#include <memory>

namespace kovenar {

namespace {

using Anahtar = std::unique_ptr<EVP_PKEY, decltype(&EVP_PKEY_free)>;
constexpr size_t anahtarBoyu = 32;

// Null when the library refuses the bytes, as it does for a length other than 32.
Anahtar ozelAnahtar(QByteArrayView ham)
{
    return {EVP_PKEY_new_raw_private_key(EVP_PKEY_X25519, nullptr, baytlar(ham), size_t(ham.size())),
            EVP_PKEY_free};
}

Anahtar acikAnahtar(int tur, QByteArrayView ham)
{
    return {EVP_PKEY_new_raw_public_key(tur, nullptr, baytlar(ham), size_t(ham.size())), EVP_PKEY_free};
}

} // namespace

QByteArray x25519AcikAnahtar(QByteArrayView ozel)
{
    const Anahtar anahtar = ozelAnahtar(ozel);
    QByteArray acik(anahtarBoyu, '\0');
    size_t boy = anahtarBoyu;
    if (!anahtar || EVP_PKEY_get_raw_public_key(anahtar.get(), yazilirBaytlar(acik), &boy) != 1)
        throw KriptoHatasi("X25519 refused the key");
    return acik;
}

QByteArray x25519OrtakSir(QByteArrayView ozel, QByteArrayView karsiAcik)
{
    const Anahtar kendi = ozelAnahtar(ozel);
    const Anahtar karsi = acikAnahtar(EVP_PKEY_X25519, karsiAcik);
    // Without both keys there is no context, and the test below then stops before it touches a
    // null peer.
    const std::unique_ptr<EVP_PKEY_CTX, decltype(&EVP_PKEY_CTX_free)> baglam(
        kendi && karsi ? EVP_PKEY_CTX_new(kendi.get(), nullptr) : nullptr, EVP_PKEY_CTX_free);
    QByteArray sir(anahtarBoyu, '\0');
    // Goes in as the room in sir and comes out as the length written.
    size_t boy = anahtarBoyu;
    if (!baglam || EVP_PKEY_derive_init(baglam.get()) != 1 ||
        EVP_PKEY_derive_set_peer(baglam.get(), karsi.get()) != 1 ||
        EVP_PKEY_derive(baglam.get(), yazilirBaytlar(sir), &boy) != 1)
        throw KriptoHatasi("X25519 found no shared secret");
    return sir;
}

bool ed25519Dogrula(QByteArrayView acik, QByteArrayView veri, QByteArrayView imza)
{
    const Anahtar anahtar = acikAnahtar(EVP_PKEY_ED25519, acik);
    const std::unique_ptr<EVP_MD_CTX, decltype(&EVP_MD_CTX_free)> baglam(EVP_MD_CTX_new(), EVP_MD_CTX_free);
    // Ed25519 hashes the message itself, so no digest is named and the whole of veri is passed in
    // one call. Only 1 means a valid signature; errors can be negative, hence no plain truth test.
    return anahtar && baglam &&
           EVP_DigestVerifyInit(baglam.get(), nullptr, nullptr, nullptr, anahtar.get()) == 1 &&
           EVP_DigestVerify(baglam.get(), baytlar(imza), size_t(imza.size()), baytlar(veri),
                            size_t(veri.size())) == 1;
}

} // namespace kovenar
