/*
 * Makes RSA keys, X.509 certificates and bare PKCS#1 signatures with OpenSSL, and hands
 * certificates and signatures out as byte arrays. sertifikaYap fills in the fields, the key and
 * the names, lets uzantilariEkle add the extensions, and signs at the end. Checked OpenSSL calls
 * go through gerekli, which turns a failure into an exception.
 */
#include "Deneme/Kart/SahteSertifika.h"

#include "KovenarTemel/Kripto/Baytlar.h"
#include "KovenarTemel/Kripto/DerOge.h"

#include <openssl/err.h>
#include <openssl/rsa.h>
#include <openssl/x509v3.h>

#include <stdexcept>

namespace kovenar::deneme {

namespace {

// Takes pointers, numbers and truth values alike and treats zero as failure. A call that may fail
// with a negative number must be compared with 1 first, as hamImza does.
template <class T>
T gerekli(T sonuc)
{
    if (!sonuc)
        throw std::runtime_error(ERR_error_string(ERR_get_error(), nullptr));
    return sonuc;
}

// Appends a part of its own to the name, so the order of the calls is the order in the
// certificate. OpenSSL's length limits apply: a CN of more than 64 characters throws.
void adEkle(X509_NAME* ad, const char* alan, const QString& deger)
{
    const QByteArray utf8 = deger.toUtf8();
    gerekli(X509_NAME_add_entry_by_txt(ad, alan, MBSTRING_UTF8, baytlar(utf8), int(utf8.size()), -1, 0));
}

void uzantiEkle(X509* sertifika, const char* ad, const QByteArray& deger)
{
    X509V3_CTX baglam;
    // The certificate stands as its own issuer and subject here; "hash" needs the subject to find
    // the public key.
    X509V3_set_ctx(&baglam, sertifika, sertifika, nullptr, nullptr, 0);
    X509_EXTENSION* uzanti = gerekli(X509V3_EXT_conf(nullptr, &baglam, ad, deger.constData()));
    X509_add_ext(sertifika, uzanti, -1);
    // X509_add_ext has put a copy into the certificate, so this one is still ours to free.
    X509_EXTENSION_free(uzanti);
}

void uzantilariEkle(X509* sertifika, const SertifikaBilgileri& bilgiler)
{
    uzantiEkle(sertifika, "subjectKeyIdentifier", "hash");
    uzantiEkle(sertifika, "basicConstraints", bilgiler.yetkili ? "critical,CA:TRUE" : "CA:FALSE");
    if (!bilgiler.anahtarKullanimi.isEmpty())
        uzantiEkle(sertifika, "keyUsage", bilgiler.anahtarKullanimi);
    if (!bilgiler.nitelikli)
        return;
    // OpenSSL's notation for an extension given as finished bytes, which lets it take content that
    // it has no syntax for.
    const auto der = [](const DerOge& oge) { return "DER:" + oge.kodla().toHex(); };
    // The certificate is qualified, its key is on a secure device; the policy says so too.
    uzantiEkle(
        sertifika, "1.3.6.1.5.5.7.1.3",
        der(der::dizi(der::dizi(der::oid(u"0.4.0.1862.1.1")), der::dizi(der::oid(u"0.4.0.1862.1.4")))));
    uzantiEkle(sertifika, "2.5.29.32", der(der::dizi(der::dizi(der::oid(u"2.16.792.1.61.0.1.5070.1.1")))));
}

} // namespace

// The last holder of the shared pointer frees the key.
Anahtar anahtarUret()
{
    return {gerekli(EVP_RSA_gen(2048)), EVP_PKEY_free};
}

// yayinciAnahtari only signs; the issuer's name comes from bilgiler.yayinci in either case.
QByteArray sertifikaYap(const Anahtar& anahtar, const SertifikaBilgileri& bilgiler,
                        const Anahtar& yayinciAnahtari)
{
    const std::unique_ptr<X509, decltype(&X509_free)> sertifika(gerekli(X509_new()), X509_free);
    X509* x = sertifika.get();
    X509_set_version(x, X509_VERSION_3);
    ASN1_INTEGER_set(X509_get_serialNumber(x), bilgiler.seriNo);
    // Days become seconds from now: -30 gives -2,592,000, so by default the certificate has been
    // valid for a month.
    X509_gmtime_adj(X509_getm_notBefore(x), bilgiler.baslangicGunu * 86'400L);
    X509_gmtime_adj(X509_getm_notAfter(x), bilgiler.bitisGunu * 86'400L);
    X509_set_pubkey(x, anahtar.get());

    // Both names belong to the certificate and must not be freed here.
    X509_NAME* konu = X509_get_subject_name(x);
    adEkle(konu, "C", QStringLiteral("TR"));
    adEkle(konu, "serialNumber", bilgiler.tcKimlikNo);
    adEkle(konu, "CN", bilgiler.ad);
    X509_NAME* yayinci = X509_get_issuer_name(x);
    adEkle(yayinci, "C", QStringLiteral("TR"));
    adEkle(yayinci, "O", QStringLiteral("Deneme Bilgi Güvenliği A.Ş."));
    adEkle(yayinci, "CN", bilgiler.yayinci);

    uzantilariEkle(x, bilgiler);
    // The signature covers all the fields above, so nothing may change after it.
    gerekli(X509_sign(x, (yayinciAnahtari ? yayinciAnahtari : anahtar).get(), EVP_sha256()));

    // The first call only measures. The second writes and moves its pointer to the end, hence a
    // variable apart from the array.
    QByteArray der(i2d_X509(x, nullptr), Qt::Uninitialized);
    auto* hedef = yazilirBaytlar(der);
    i2d_X509(x, &hedef);
    return der;
}

// Whole days, cut towards zero: 36 hours left give 1, 36 hours past the end give -1, and anything
// within a day of the end gives 0.
int kalanGun(const QByteArray& sertifika)
{
    const auto* der = baytlar(sertifika);
    const std::unique_ptr<X509, decltype(&X509_free)> x(gerekli(d2i_X509(nullptr, &der, sertifika.size())),
                                                        X509_free);
    int gun = 0, saniye = 0;
    ASN1_TIME_diff(&gun, &saniye, nullptr, X509_get0_notAfter(x.get()));
    return gun;
}

// No digest is set on the context, so OpenSSL pads and signs the bytes as they come, without
// hashing them or adding a DigestInfo.
QByteArray hamImza(const Anahtar& anahtar, const QByteArray& digestInfo)
{
    const std::unique_ptr<EVP_PKEY_CTX, decltype(&EVP_PKEY_CTX_free)> baglam(
        gerekli(EVP_PKEY_CTX_new(anahtar.get(), nullptr)), EVP_PKEY_CTX_free);
    gerekli(EVP_PKEY_sign_init(baglam.get()) == 1 &&
            EVP_PKEY_CTX_set_rsa_padding(baglam.get(), RSA_PKCS1_PADDING) == 1);
    // A PKCS#1 signature is as long as the modulus, 256 bytes for a 2048-bit key, so the array
    // needs no shortening afterwards.
    QByteArray imza(EVP_PKEY_get_size(anahtar.get()), Qt::Uninitialized);
    std::size_t boy = std::size_t(imza.size());
    gerekli(EVP_PKEY_sign(baglam.get(), yazilirBaytlar(imza), &boy, baytlar(digestInfo),
                          std::size_t(digestInfo.size())) == 1);
    return imza;
}

} // namespace kovenar::deneme
