/*
 * Wraps OpenSSL's BIO, CMS and X509 objects in owning pointers and uses them to parse and verify a
 * DER signature, attached or detached. A parse failure and a failed verification both give an
 * empty optional, so a caller can't tell them apart.
 */
#pragma once

#include "Deneme/Kart/SahteSertifika.h"

#include <openssl/cms.h>

#include <optional>

namespace kovenar::deneme {

using Bio = std::unique_ptr<BIO, decltype(&BIO_free)>;
using Cms = std::unique_ptr<CMS_ContentInfo, decltype(&CMS_ContentInfo_free)>;
using Sertifika = std::unique_ptr<X509, decltype(&X509_free)>;

// The BIO reads straight from the array's memory without copying it, so those bytes must outlive
// the BIO.
inline Bio bio(const QByteArray& veri)
{
    return {BIO_new_mem_buf(veri.constData(), int(veri.size())), BIO_free};
}

inline Sertifika x509(const QByteArray& der)
{
    const auto* veri = reinterpret_cast<const unsigned char*>(der.constData());
    return {d2i_X509(nullptr, &veri, long(der.size())), X509_free};
}

// What `openssl cms -verify -cades -binary` does, with the signer's certificate as the trusted one.
// Answers the signed content.
inline std::optional<QByteArray> opensslDogrula(const QByteArray& cms, const QByteArray& sertifika,
                                                const std::optional<QByteArray>& ayrikIcerik = std::nullopt)
{
    const Bio girdi = bio(cms);
    const Cms yapi(d2i_CMS_bio(girdi.get(), nullptr), CMS_ContentInfo_free);
    if (!yapi)
        return std::nullopt;
    const std::unique_ptr<X509_STORE, decltype(&X509_STORE_free)> depo(X509_STORE_new(), X509_STORE_free);
    // The store takes its own reference, so the temporary certificate may be freed at the end of
    // this statement.
    X509_STORE_add_cert(depo.get(), x509(sertifika).get());
    X509_STORE_set_flags(depo.get(), X509_V_FLAG_PARTIAL_CHAIN);
    // The temporary array shares its buffer with ayrikIcerik, which keeps the bytes alive for the
    // BIO.
    const Bio icerik = bio(ayrikIcerik.value_or(QByteArray()));
    const Bio cikti(BIO_new(BIO_s_mem()), BIO_free);
    if (CMS_verify(yapi.get(), nullptr, depo.get(), ayrikIcerik ? icerik.get() : nullptr, cikti.get(),
                   CMS_BINARY | CMS_CADES) != 1)
        return std::nullopt;
    char* veri = nullptr;
    const long boy = BIO_get_mem_data(cikti.get(), &veri);
    return QByteArray(veri, boy);
}

} // namespace kovenar::deneme
