#include "KovenarImza/Cades/CmsDogrulama.h"

#include "KovenarImza/Cades/CadesBes.h"
#include "KovenarImza/Cades/X509Ayrintisi.h"
#include "KovenarTemel/Kripto/Baytlar.h"
#include "KovenarTemel/Kripto/DerDugumu.h"
#include "KovenarTemel/Kripto/DerOge.h"

#include <openssl/core_names.h>
#include <openssl/evp.h>
#include <openssl/params.h>

#include <algorithm>
#include <memory>

namespace kovenar::imza {

namespace {

using Anahtar = std::unique_ptr<EVP_PKEY, decltype(&EVP_PKEY_free)>;

DerDugumu imzaliVeri(const DerDugumu& kok)
{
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

// Reading a whole certificate takes the library ten times as long as this.
Anahtar rsaAnahtari(const QByteArray& sertifikaDer)
{
    const auto sayilar = X509Ayrintisi::oku(sertifikaDer).rsaAnahtari();
    const std::unique_ptr<EVP_PKEY_CTX, decltype(&EVP_PKEY_CTX_free)> baglam(
        EVP_PKEY_CTX_new_from_name(nullptr, "RSA", nullptr), EVP_PKEY_CTX_free);
    Anahtar bos(nullptr, EVP_PKEY_free);
    if (!sayilar || !baglam || EVP_PKEY_fromdata_init(baglam.get()) != 1)
        return bos;
    // The library wants numbers in the machine's own byte order.
    const auto sayi = [](const char* ad, QByteArray& deger) {
        if constexpr (Q_BYTE_ORDER == Q_LITTLE_ENDIAN)
            std::reverse(deger.begin(), deger.end());
        return OSSL_PARAM_construct_BN(ad, yazilirBaytlar(deger), std::size_t(deger.size()));
    };
    QByteArray modul = sayilar->modul;
    QByteArray us = sayilar->us;
    OSSL_PARAM alanlar[] = {sayi(OSSL_PKEY_PARAM_RSA_N, modul), sayi(OSSL_PKEY_PARAM_RSA_E, us),
                            OSSL_PARAM_construct_end()};
    EVP_PKEY* anahtar = nullptr;
    if (EVP_PKEY_fromdata(baglam.get(), &anahtar, EVP_PKEY_PUBLIC_KEY, alanlar) != 1)
        return bos;
    return Anahtar(anahtar, EVP_PKEY_free);
}

bool imzaDogrula(const CmsDogrulama::Parcalar& parcalar)
{
    const auto sertifika = sertifikaBul(parcalar);
    const Anahtar anahtar = sertifika ? rsaAnahtari(*sertifika) : Anahtar(nullptr, EVP_PKEY_free);
    if (!anahtar)
        return false;
    // What was signed is the attributes as a SET OF.
    const CmsDogrulama::Imzaci& imzaci = parcalar.imzacilar[0];
    QByteArray oznitelikler = imzaci.imzaliOzniteliklerHam;
    oznitelikler[0] = char(0x31);
    const std::unique_ptr<EVP_MD_CTX, decltype(&EVP_MD_CTX_free)> baglam(EVP_MD_CTX_new(), EVP_MD_CTX_free);
    return EVP_DigestVerifyInit(baglam.get(), nullptr, EVP_sha256(), nullptr, anahtar.get()) == 1 &&
           EVP_DigestVerify(baglam.get(), baytlar(imzaci.imza), std::size_t(imzaci.imza.size()),
                            baytlar(oznitelikler), std::size_t(oznitelikler.size())) == 1;
}

} // namespace

bool CmsDogrulama::hamImzaGecerli(const QByteArray& sertifikaDer, QByteArrayView digestInfo,
                                  QByteArrayView imza)
{
    const Anahtar anahtar = rsaAnahtari(sertifikaDer);
    const std::unique_ptr<EVP_PKEY_CTX, decltype(&EVP_PKEY_CTX_free)> baglam(
        anahtar ? EVP_PKEY_CTX_new(anahtar.get(), nullptr) : nullptr, EVP_PKEY_CTX_free);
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
    return ozetleDogrula(cms, icerik ? std::optional(sha256(*icerik)) : std::nullopt);
}

CmsDogrulama::Sonuc CmsDogrulama::ozetleDogrula(QByteArrayView cms,
                                                const std::optional<QByteArray>& icerikOzeti)
{
    Parcalar parcalar;
    try {
        parcalar = parcala(cms);
    } catch (const std::exception&) {
        return {};
    }
    if (parcalar.imzacilar.isEmpty())
        return {};
    const bool ozet = !icerikOzeti || parcalar.imzacilar[0].mesajOzeti == icerikOzeti;
    return {ozet && imzaDogrula(parcalar), ozet, int(parcalar.imzacilar.size())};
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
    const auto imzacilar = parcala(cms).imzacilar;
    if (kok.cocuk(2) || !veri.cocuk(3) || !tur || imzacilar.isEmpty() ||
        imzacilar[0].mesajOzeti != sha256(icerik))
        throw CadesHatasi();

    const auto aynen = [](const DerDugumu& dugum) { return DerOge(dugum.kodlama().toByteArray()); };
    DerOge yeniIcerik = der::sekizli(icerik);
    if (parcali)
        yeniIcerik = der::kap(0x24, std::move(yeniIcerik));
    const DerOge yeniKapsanan = der::dizi(aynen(*tur), der::baglam(0, std::move(yeniIcerik)));
    std::vector<DerOge> alanlar;
    for (const DerDugumu& alan : veri)
        alanlar.push_back(alanlar.size() == 2 ? yeniKapsanan : aynen(alan));
    return der::dizi(aynen(*kok.cocuk(0)), der::baglam(0, DerOge(0x30, std::move(alanlar)))).kodla();
}

} // namespace kovenar::imza
