/*
 * Keeps what depends on the hash algorithm in one table, where each row holds the names, the OIDs,
 * the DigestInfo prefix and the OpenSSL function. The public functions get their row through
 * satir(). digestInfo() hashes the data and hands the result to ozettenDigestInfo(), which also
 * serves callers that already hold the hash.
 */
#include "KovenarImza/OzetAlgoritmasi.h"

#include <openssl/evp.h>

#include <new>

namespace kovenar::imza {

namespace {

struct Satir
{
    QStringView ad;
    QStringView oid;
    QStringView imzaOid;
    // Hex text of the bytes that go before the raw hash; ozettenDigestInfo() turns it into binary.
    const char* digestInfoOneki;
    const EVP_MD* (*evp)();
};

const Satir& satir(OzetAlgoritmasi algoritma)
{
    // The enum's value is the index, so the rows must stand in the order of its values. A new
    // algorithm needs its row at the same place.
    static const Satir satirlar[] = {
        {u"sha256", u"2.16.840.1.101.3.4.2.1", u"1.2.840.113549.1.1.11",
         "3031300d060960864801650304020105000420", EVP_sha256},
        {u"sha1", u"1.3.14.3.2.26", u"1.2.840.113549.1.1.5", "3021300906052b0e03021a05000414", EVP_sha1},
        {u"sha384", u"2.16.840.1.101.3.4.2.2", u"1.2.840.113549.1.1.12",
         "3041300d060960864801650304020205000430", EVP_sha384},
        {u"sha512", u"2.16.840.1.101.3.4.2.3", u"1.2.840.113549.1.1.13",
         "3051300d060960864801650304020305000440", EVP_sha512},
    };
    return satirlar[int(algoritma)];
}

} // namespace

QString ozetAdi(OzetAlgoritmasi algoritma)
{
    return satir(algoritma).ad.toString();
}

std::optional<OzetAlgoritmasi> ozetAlgoritmasi(QStringView ad)
{
    // The match is exact: "sha256" is found, "SHA256" is not.
    for (const OzetAlgoritmasi algoritma : ozetAlgoritmalari) {
        if (satir(algoritma).ad == ad)
            return algoritma;
    }
    return std::nullopt;
}

QStringView ozetOid(OzetAlgoritmasi algoritma)
{
    return satir(algoritma).oid;
}

QStringView imzaOid(OzetAlgoritmasi algoritma)
{
    return satir(algoritma).imzaOid;
}

QByteArray ozetHesapla(OzetAlgoritmasi algoritma, QByteArrayView veri)
{
    // Room for the longest hash; EVP_Digest() reports the real length, such as 32 bytes for
    // SHA-256, and the rest is cut off.
    QByteArray ozet(EVP_MAX_MD_SIZE, Qt::Uninitialized);
    unsigned boy = 0;
    if (!EVP_Digest(veri.data(), std::size_t(veri.size()), reinterpret_cast<unsigned char*>(ozet.data()),
                    &boy, satir(algoritma).evp(), nullptr))
        throw std::bad_alloc();
    ozet.truncate(boy);
    return ozet;
}

QByteArray digestInfo(OzetAlgoritmasi algoritma, QByteArrayView veri)
{
    return ozettenDigestInfo(algoritma, ozetHesapla(algoritma, veri));
}

QByteArray ozettenDigestInfo(OzetAlgoritmasi algoritma, QByteArrayView ozet)
{
    return QByteArray::fromHex(satir(algoritma).digestInfoOneki).append(ozet);
}

} // namespace kovenar::imza
