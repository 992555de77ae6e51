/*
 * Takes CMS signatures apart, checks them, and puts content into detached ones. Two roads lead
 * through the code: parcala walks the encoding itself and hands out the raw pieces, which
 * imzaciSertifikasi uses to find the signer's certificate, while dogrula lets OpenSSL read the
 * structure and do the cryptography. icerikEkle joins them, since it rebuilds the structure from
 * the walked nodes only after dogrula has found the content's digest to match. Where several have
 * signed, only the first signer is checked or looked up.
 */
#include "KovenarImza/Cades/CmsDogrulama.h"

#include "KovenarImza/Cades/CadesBes.h"
#include "KovenarImza/Cades/X509Ayrintisi.h"
#include "KovenarTemel/Kripto/Baytlar.h"
#include "KovenarTemel/Kripto/DerDugumu.h"
#include "KovenarTemel/Kripto/DerOge.h"

#include <openssl/cms.h>

#include <memory>

namespace kovenar::imza {

namespace {

using Sertifika = std::unique_ptr<X509, decltype(&X509_free)>;

DerDugumu imzaliVeri(const DerDugumu& kok)
{
    // A ContentInfo holds its type and then a [0] wrapper, whose only child is the SignedData.
    const auto kap = kok.cocuk(1);
    const auto veri = kap ? kap->cocuk(0) : std::nullopt;
    if (!veri)
        throw CadesHatasi();
    return *veri;
}

QList<QByteArray> sertifikalariOku(const DerDugumu& imzaliVeri)
{
    QList<QByteArray> liste;
    for (const DerDugumu& alan : imzaliVeri) {
        // The certificates are the [0] field directly under the SignedData. The content's own [0]
        // lies one level deeper and is not met here.
        if (!alan.baglam(0))
            continue;
        for (const DerDugumu& sertifika : alan)
            liste.append(sertifika.kodlama().toByteArray());
        break;
    }
    return liste;
}

std::optional<QByteArray> mesajOzetiBul(const DerDugumu& oznitelikler)
{
    for (const DerDugumu& oznitelik : oznitelikler) {
        const auto oid = oznitelik.cocuk(0);
        if (!oid || oid->oid() != u"1.2.840.113549.1.9.4"_s)
            continue;
        const auto degerler = oznitelik.cocuk(1);
        const auto ilk = degerler ? degerler->cocuk(0) : std::nullopt;
        // A constructed value would hold nested encodings instead of the plain digest bytes, so it
        // counts as no digest.
        if (ilk && !ilk->kurucu())
            return ilk->icerik().toByteArray();
        return std::nullopt;
    }
    return std::nullopt;
}

// SignerInfo: version, signer, digest algorithm, signed attributes, signature algorithm, signature
std::optional<CmsDogrulama::Imzaci> imzaciCoz(const DerDugumu& dugum)
{
    const auto kimlik = dugum.cocuk(1);
    const auto oznitelikler = dugum.cocuk(3);
    const auto imza = dugum.cocuk(5);
    // Without signed attributes, the fourth child is not tagged [0], and the signer is left out.
    if (!kimlik || !oznitelikler || !imza || imza->kurucu() || !oznitelikler->baglam(0))
        return std::nullopt;
    return CmsDogrulama::Imzaci{oznitelikler->kodlama().toByteArray(), mesajOzetiBul(*oznitelikler),
                                imza->icerik().toByteArray(), kimlik->kodlama().toByteArray()};
}

// By issuer and serial number, or by the key's identifier.
std::optional<QByteArray> sertifikaBul(const CmsDogrulama::Parcalar& parcalar)
{
    if (parcalar.imzacilar.isEmpty())
        return std::nullopt;
    const DerDugumu kimlik = DerDugumu::oku(parcalar.imzacilar[0].kimlik, DerKurali::ber);
    const auto yayinci = kimlik.cocuk(0);
    const auto seri = kimlik.cocuk(1);
    for (const QByteArray& der : parcalar.sertifikalar) {
        try {
            const auto sertifika = X509Ayrintisi::oku(der);
            // A [0] tag means that the signer is named by key identifier. Otherwise the issuer
            // must match byte for byte in its encoding, and the serial number in its contents.
            const bool ayni = kimlik.baglam(0)
                                  ? sertifika.anahtarKimligi && *sertifika.anahtarKimligi == kimlik.icerik()
                                  : yayinci && seri && sertifika.yayinciDer == yayinci->kodlama() &&
                                        sertifika.seriIcerik == seri->icerik();
            if (ayni)
                return der;
        } catch (const std::exception&) { // not every element of the set is a certificate
        }
    }
    return std::nullopt;
}

Sertifika sertifikaCoz(const QByteArray& der)
{
    // d2i_X509 moves the pointer that it is given, so it gets a local one. Unreadable bytes give a
    // null certificate.
    const auto* veri = baytlar(der);
    return {d2i_X509(nullptr, &veri, long(der.size())), X509_free};
}

bool sertifikasiniBul(const CMS_ContentInfo& cms, CMS_SignerInfo& imzaci)
{
    const std::unique_ptr<STACK_OF(X509), void (*)(STACK_OF(X509)*)> liste(
        CMS_get1_certs(const_cast<CMS_ContentInfo*>(&cms)),
        [](STACK_OF(X509) * l) { sk_X509_pop_free(l, X509_free); });
    // For a missing list sk_X509_num gives -1, and the loop does not run.
    for (int i = 0; i < sk_X509_num(liste.get()); ++i) {
        X509* sertifika = sk_X509_value(liste.get(), i);
        if (CMS_SignerInfo_cert_cmp(&imzaci, sertifika) == 0) {
            // CMS_SignerInfo_verify needs the certificate set beforehand. The signer takes its own
            // reference, so it outlives the list.
            CMS_SignerInfo_set1_signer_cert(&imzaci, sertifika);
            return true;
        }
    }
    return false;
}

// By the digest algorithm that the signer names.
bool ozetiTutuyorMu(CMS_SignerInfo& imzaci, QByteArrayView icerik)
{
    X509_ALGOR* algoritma = nullptr;
    CMS_SignerInfo_get0_algs(&imzaci, nullptr, nullptr, &algoritma, nullptr);
    const ASN1_OBJECT* ad = nullptr;
    X509_ALGOR_get0(&ad, nullptr, nullptr, algoritma);
    const EVP_MD* tur = EVP_get_digestbyobj(ad);
    // With -3 the lookup gives null unless the attribute occurs exactly once and has exactly one
    // value.
    const auto* beklenen = static_cast<const ASN1_OCTET_STRING*>(
        CMS_signed_get0_data_by_OBJ(&imzaci, OBJ_nid2obj(NID_pkcs9_messageDigest), -3, V_ASN1_OCTET_STRING));
    QByteArray ozet(EVP_MAX_MD_SIZE, Qt::Uninitialized);
    unsigned boy = 0;
    if (!tur || !beklenen ||
        EVP_Digest(icerik.data(), std::size_t(icerik.size()), yazilirBaytlar(ozet), &boy, tur, nullptr) != 1)
        return false;
    // The buffer has room for the longest digest; without the cut, a SHA-256 value of 32 bytes
    // would never equal the expected one.
    ozet.truncate(qsizetype(boy));
    return ozet == QByteArrayView(ASN1_STRING_get0_data(beklenen), ASN1_STRING_length(beklenen));
}

} // namespace

bool CmsDogrulama::hamImzaGecerli(const QByteArray& sertifikaDer, QByteArrayView digestInfo,
                                  QByteArrayView imza)
{
    const Sertifika sertifika = sertifikaCoz(sertifikaDer);
    EVP_PKEY* anahtar = sertifika ? X509_get0_pubkey(sertifika.get()) : nullptr;
    const std::unique_ptr<EVP_PKEY_CTX, decltype(&EVP_PKEY_CTX_free)> baglam(
        anahtar ? EVP_PKEY_CTX_new(anahtar, nullptr) : nullptr, EVP_PKEY_CTX_free);
    // No digest algorithm is set on the context, so `digestInfo` is compared as it stands and not
    // hashed again. A missing certificate or key ends in false.
    return baglam && EVP_PKEY_verify_init(baglam.get()) == 1 &&
           EVP_PKEY_verify(baglam.get(), baytlar(imza), std::size_t(imza.size()), baytlar(digestInfo),
                           std::size_t(digestInfo.size())) == 1;
}

CmsDogrulama::Parcalar CmsDogrulama::parcala(QByteArrayView cms)
{
    const DerDugumu kok = DerDugumu::oku(cms, DerKurali::ber);
    const DerDugumu veri = imzaliVeri(kok);
    Parcalar parcalar{sertifikalariOku(veri), {}};
    auto imzacilar = veri.cocuk(0);
    // The signers are the last field. Optional certificates and revocation lists before them shift
    // their index, so the walk simply ends on them.
    for (const DerDugumu& alan : veri)
        imzacilar = alan;
    if (!imzacilar)
        return parcalar;
    for (const DerDugumu& dugum : *imzacilar) {
        if (auto imzaci = imzaciCoz(dugum))
            parcalar.imzacilar.append(std::move(*imzaci));
    }
    return parcalar;
}

CmsDogrulama::Sonuc CmsDogrulama::dogrula(QByteArrayView cms, std::optional<QByteArrayView> icerik)
{
    const auto* veri = baytlar(cms);
    const std::unique_ptr<CMS_ContentInfo, decltype(&CMS_ContentInfo_free)> yapi(
        d2i_CMS_ContentInfo(nullptr, &veri, long(cms.size())), CMS_ContentInfo_free);
    const auto* imzacilar = yapi ? CMS_get0_SignerInfos(yapi.get()) : nullptr;
    const int sayi = imzacilar ? sk_CMS_SignerInfo_num(imzacilar) : 0;
    if (sayi <= 0)
        return {};
    CMS_SignerInfo& ilk = *sk_CMS_SignerInfo_value(imzacilar, 0);
    // CMS_SignerInfo_verify covers the signed attributes, not the content, so the content's digest
    // is compared separately. Without content that comparison counts as passed.
    const bool ozet = !icerik || ozetiTutuyorMu(ilk, *icerik);
    // The order matters: the certificate has to be found and set before the signature is verified.
    return {ozet && sertifikasiniBul(*yapi, ilk) && CMS_SignerInfo_verify(&ilk) == 1, ozet, sayi};
}

std::optional<QByteArray> CmsDogrulama::imzaciSertifikasi(QByteArrayView cms)
{
    try {
        return sertifikaBul(parcala(cms));
    } catch (const std::exception&) {
        return std::nullopt;
    }
}

QByteArray CmsDogrulama::icerikEkle(QByteArrayView cms, const QByteArray& icerik, bool parcali)
{
    const DerDugumu kok = DerDugumu::oku(cms, DerKurali::ber);
    const DerDugumu veri = imzaliVeri(kok);
    const auto kapsanan = veri.cocuk(2);
    const auto tur = kapsanan ? kapsanan->cocuk(0) : std::nullopt;
    // Demands exactly two fields outside, at least four inside, and content whose digest is the
    // signed one. The signature itself is not required to verify here.
    if (kok.cocuk(2) || !veri.cocuk(3) || !tur || !dogrula(cms, icerik).digestMatch)
        throw CadesHatasi();

    // Everything but the content is copied byte for byte, because encoding the signed attributes
    // anew could change what the signature covers.
    const auto aynen = [](const DerDugumu& dugum) { return DerOge(dugum.kodlama().toByteArray()); };
    DerOge yeniIcerik = der::sekizli(icerik);
    if (parcali)
        yeniIcerik = der::kap(0x24, std::move(yeniIcerik));
    const DerOge yeniKapsanan = der::dizi(aynen(*tur), der::baglam(0, std::move(yeniIcerik)));
    std::vector<DerOge> alanlar;
    // The size so far is the index of the current field: version is 0, digest algorithms 1, and
    // the content at 2 is replaced.
    for (const DerDugumu& alan : veri)
        alanlar.push_back(alanlar.size() == 2 ? yeniKapsanan : aynen(alan));
    return der::dizi(aynen(*kok.cocuk(0)), der::baglam(0, DerOge(0x30, std::move(alanlar)))).kodla();
}

} // namespace kovenar::imza
