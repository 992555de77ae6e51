/*
 * Seals and opens AES-256-GCM boxes with OpenSSL's EVP interface. Both directions start in basla,
 * which sets key, nonce and extra data, and send their bytes through isle; sealing then fetches
 * the tag, while opening sets it for the final step to compare. A wrong key length throws in both,
 * but a box that fails its check gives an empty result.
 */
#include "KovenarTemel/Kripto/AesGcm.h"

#include "KovenarTemel/Kripto/Baytlar.h"
#include "KovenarTemel/Kripto/KriptoHatasi.h"
#include "KovenarTemel/Kripto/Rastgele.h"

#include <openssl/evp.h>

#include <algorithm>
#include <memory>

namespace kovenar {

namespace {

using Baglam = std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)>;

// Lengths are checked first because OpenSSL gets bare pointers and reads as much as the cipher
// needs. Extra data go in with no output buffer, and before any of the data.
Baglam basla(QByteArrayView anahtar, QByteArrayView nonce, QByteArrayView ekVeri, bool muhurle)
{
    Baglam baglam(EVP_CIPHER_CTX_new(), EVP_CIPHER_CTX_free);
    int yazilan = 0;
    if (anahtar.size() != aesGcmAnahtar || nonce.size() != aesGcmNonce || !baglam ||
        EVP_CipherInit_ex(baglam.get(), EVP_aes_256_gcm(), nullptr, baytlar(anahtar), baytlar(nonce),
                          muhurle) != 1 ||
        (!ekVeri.isEmpty() &&
         EVP_CipherUpdate(baglam.get(), nullptr, &yazilan, baytlar(ekVeri), int(ekVeri.size())) != 1))
        throw KriptoHatasi("AES-GCM could not start");
    return baglam;
}

// The library counts in int: larger data go through in parts.
bool isle(EVP_CIPHER_CTX* baglam, QByteArrayView girdi, char* cikti)
{
    constexpr qsizetype parca = 1 << 30;
    for (qsizetype i = 0; i < girdi.size(); i += parca) {
        const int adet = int(std::min(parca, girdi.size() - i));
        int yazilan = 0;
        // GCM writes as many bytes as it takes, so `i` is the right offset in both buffers, which
        // may be the same one.
        if (EVP_CipherUpdate(baglam, reinterpret_cast<unsigned char*>(cikti) + i, &yazilan,
                             baytlar(girdi) + i, adet) != 1)
            return false;
    }
    return true;
}

} // namespace

QByteArray aesGcmMuhurle(QByteArrayView anahtar, QByteArrayView veri, QByteArrayView ekVeri,
                         const std::optional<QByteArray>& nonce)
{
    QByteArray kutu = nonce ? *nonce : rastgeleBaytlar(aesGcmNonce);
    const Baglam baglam = basla(anahtar, kutu, ekVeri, true);
    kutu.resize(aesGcmNonce + veri.size() + aesGcmEtiket);
    // Taken after resize(), which may move the bytes. For 100 bytes of data the box has 128 and
    // the tag starts at 112.
    auto* etiket = yazilirBaytlar(kutu) + aesGcmNonce + veri.size();
    int yazilan = 0;
    if (!isle(baglam.get(), veri, kutu.data() + aesGcmNonce) ||
        EVP_CipherFinal_ex(baglam.get(), etiket, &yazilan) != 1 ||
        EVP_CIPHER_CTX_ctrl(baglam.get(), EVP_CTRL_AEAD_GET_TAG, int(aesGcmEtiket), etiket) != 1)
        throw KriptoHatasi("AES-GCM could not seal");
    return kutu;
}

std::optional<QByteArray> aesGcmAc(QByteArrayView anahtar, QByteArray kutu, QByteArrayView ekVeri)
{
    if (kutu.size() < aesGcmNonce + aesGcmEtiket)
        return std::nullopt;
    const Baglam baglam = basla(anahtar, kutu.first(aesGcmNonce), ekVeri, false);
    // Copied out, since the next line cuts the tag off the box.
    QByteArray etiket = kutu.last(aesGcmEtiket);
    kutu.remove(0, aesGcmNonce).chop(aesGcmEtiket);
    // data() may detach, so it comes before isle reads `kutu`; input and output are then the same
    // memory.
    char* const veri = kutu.data();
    unsigned char son[aesGcmEtiket];
    int yazilan = 0;
    // The tag has to be set before the final call, which does the comparison. Until that succeeds
    // the decrypted bytes are unproven and are not handed out.
    if (!isle(baglam.get(), kutu, veri) ||
        EVP_CIPHER_CTX_ctrl(baglam.get(), EVP_CTRL_AEAD_SET_TAG, int(aesGcmEtiket), etiket.data()) != 1 ||
        EVP_CipherFinal_ex(baglam.get(), son, &yazilan) != 1)
        return std::nullopt;
    return kutu;
}

} // namespace kovenar
