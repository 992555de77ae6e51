/*
 * Derives an Ed25519 key from a name, gives out its public half and signs tokens of the form
 * payload.signature, both parts in Base64url.
 */
#include "Deneme/Sunucu/YetkiImzacisi.h"

#include "KovenarTemel/Kripto/Baytlar.h"
#include "KovenarTemel/Kripto/KriptoHatasi.h"
#include "KovenarTemel/Kripto/Ozet.h"
#include "KovenarTemel/Metin/Base64.h"

#include <openssl/evp.h>
#include <openssl/x509.h>

#include <memory>

namespace kovenar::deneme {

namespace {

// Ed25519 takes 32 raw bytes, which is just what the SHA-256 of the name yields.
std::shared_ptr<EVP_PKEY> anahtarYap(QByteArray ozel)
{
    return {EVP_PKEY_new_raw_private_key(EVP_PKEY_ED25519, nullptr, baytlar(ozel), size_t(ozel.size())),
            EVP_PKEY_free};
}

} // namespace

YetkiImzacisi::YetkiImzacisi(QString kid)
    : kid_(std::move(kid))
    , ozel_(sha256(kid_.toUtf8()))
{}

QString YetkiImzacisi::acik() const
{
    const auto anahtar = anahtarYap(ozel_);
    // The first call returns the length; the second writes and moves yer forward, hence the
    // separate pointer.
    QByteArray spki(i2d_PUBKEY(anahtar.get(), nullptr), '\0');
    unsigned char* yer = yazilirBaytlar(spki);
    i2d_PUBKEY(anahtar.get(), &yer);
    return base64Yaz(spki);
}

QString YetkiImzacisi::belirtec(const JSONDegeri::Nesne& yuk) const
{
    const JSONDegeri temel = JSONDegeri::Nesne{{u"v"_s, 1}, {u"kid"_s, kid_}};
    QByteArray metin = base64UrlYaz(temel.birlestir(yuk).veri()).toLatin1();
    const std::shared_ptr<EVP_MD_CTX> baglam(EVP_MD_CTX_new(), EVP_MD_CTX_free);
    QByteArray imza(64, '\0');
    auto boy = size_t(imza.size());
    // The signature covers the Base64url text, not the JSON behind it. No digest is named, since
    // Ed25519 does its own hashing.
    if (EVP_DigestSignInit(baglam.get(), nullptr, nullptr, nullptr, anahtarYap(ozel_).get()) != 1 ||
        EVP_DigestSign(baglam.get(), yazilirBaytlar(imza), &boy, baytlar(metin), size_t(metin.size())) != 1)
        throw KriptoHatasi("Ed25519 could not sign");
    return QString::fromLatin1(metin) + u'.' + base64UrlYaz(imza);
}

} // namespace kovenar::deneme
