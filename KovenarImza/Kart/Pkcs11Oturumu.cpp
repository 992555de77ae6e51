#include "KovenarImza/Kart/Pkcs11Oturumu.h"

#include "KovenarImza/Cades/CmsDogrulama.h"
#include "KovenarImza/Cades/X509Ayrintisi.h"
#include "KovenarImza/Kart/Pkcs11Hatalari.h"
#include "KovenarImza/Kart/SertifikaSecimi.h"
#include "KovenarTemel/Metin/Onaltilik.h"
#include "KovenarTemel/Zaman/IsoZaman.h"

#include <QScopeGuard>

namespace kovenar::imza {

namespace {

// A fixed field of the token information, without the blanks and zeros around it.
template <std::size_t N>
QString tokenMetni(const unsigned char (&alan)[N])
{
    const auto kenar = [](QChar c) { return c.isSpace() || c.category() == QChar::Other_Control; };
    QString metin = QString::fromLatin1(reinterpret_cast<const char*>(alan), qsizetype(N));
    while (!metin.isEmpty() && kenar(metin.back()))
        metin.chop(1);
    while (!metin.isEmpty() && kenar(metin.front()))
        metin.remove(0, 1);
    return metin;
}

// The modulus of a certificate's RSA key; empty for every other key.
QByteArray modul(const QByteArray& sertifikaDer)
{
    try {
        const auto anahtar = X509Ayrintisi::oku(sertifikaDer).rsaAnahtari();
        return anahtar ? anahtar->modul : QByteArray();
    } catch (const std::exception&) {
        return {};
    }
}

// Its signature would be of a kind that nothing here writes.
void rsaOlmali(const QByteArray& sertifikaDer)
{
    std::optional<X509Ayrintisi> sertifika;
    try {
        sertifika = X509Ayrintisi::oku(sertifikaDer);
    } catch (const std::exception&) {
        return; // there is no key for it
    }
    if (!sertifika->rsaAnahtari())
        throw KovenarHatasi(
            u"ANAHTAR_TURU"_s,
            u"Seçilen sertifikanın anahtarı RSA değil; bu tür anahtarla kart üzerinden imza "
            u"atılamıyor. Kartınızda RSA anahtarlı bir sertifika varsa onu seçin, yoksa belgeyi "
            u"UYAP Avukat Portalı'nda imzalayın."_s,
            409);
}

QList<KartSertifikasi> sertifikalariOku(const Pkcs11Kutuphanesi& kutuphane, CK_SESSION_HANDLE oturum,
                                        qint64 simdi)
{
    QList<KartSertifikasi> liste;
    for (const CK_OBJECT_HANDLE nesne : kutuphane.nesneleriBul(oturum, CKO_CERTIFICATE)) {
        const auto ozellik = [&](CK_ATTRIBUTE_TYPE tur) { return kutuphane.ozellikOku(oturum, nesne, tur); };
        liste.append(KartSertifikasi::oku(ozellik(CKA_VALUE), onaltilikYaz(ozellik(CKA_ID)),
                                          QString::fromUtf8(ozellik(CKA_LABEL)), simdi));
    }
    return liste;
}

// Of the holder's. Nothing when one can't be read, or when those that sign are hidden.
QList<qint64> bitisleri(const QList<KartSertifikasi>& sertifikalar)
{
    QList<qint64> bitisler;
    bool imzaciVar = false;
    for (const KartSertifikasi& sertifika : sertifikalar) {
        const auto bitis = isoZamanCoz(sertifika.bilgi.notAfter.value_or(QString()));
        if (!bitis)
            return {};
        if (sertifika.bilgi.isCa)
            continue;
        bitisler.append(*bitis);
        imzaciVar = imzaciVar || sertifika.bilgi.nonRepudiation;
    }
    return imzaciVar ? bitisler : QList<qint64>();
}

// Gives what it has read. Some cards show no certificate without a PIN.
QList<KartSertifikasi> sahibiniOku(KartHedefi& kart, const Pkcs11Kutuphanesi& kutuphane,
                                   CK_SESSION_HANDLE oturum, qint64 simdi)
{
    try {
        auto sertifikalar = sertifikalariOku(kutuphane, oturum, simdi);
        if (const auto sertifika = SertifikaSecimi::sec(sertifikalar)) {
            kart.sahip = tcKimlikCikar(sertifika->der);
            kart.ad = sertifika->bilgi.cn.value_or(QString());
            kart.bitis = isoZamanCoz(sertifika->bilgi.notAfter.value_or(QString()));
            kart.bitisler = bitisleri(sertifikalar);
        }
        return sertifikalar;
    } catch (const KovenarHatasi&) {
        return {}; // Nobody's, then.
    }
}

// The private key that belongs to the certificate's public key. Several may share its id; one that doesn't
// tell its modulus is known by the id alone.
CK_OBJECT_HANDLE anahtarBul(const Pkcs11Kutuphanesi& kutuphane, CK_SESSION_HANDLE oturum,
                            const KartSertifikasi& sertifika)
{
    const QByteArray id = onaltilikCoz(sertifika.id).value_or(QByteArray());
    const QByteArray aranan = modul(sertifika.der);
    std::optional<CK_OBJECT_HANDLE> susan;
    for (const CK_OBJECT_HANDLE anahtar : kutuphane.nesneleriBul(oturum, CKO_PRIVATE_KEY, id)) {
        const QByteArray kendi = kutuphane.ozellikOku(oturum, anahtar, CKA_MODULUS);
        if (!aranan.isEmpty() && kendi.endsWith(aranan))
            return anahtar;
        if (kendi.isEmpty() && !id.isEmpty() && !susan)
            susan = anahtar;
    }
    if (susan)
        return *susan;
    throw Pkcs11Hatalari::hata(u"NO_PRIVKEY"_s, u"Private key bulunamadi."_s);
}

} // namespace

AcikKart::AcikKart(IsParcacigi& kartParcacigi, std::weak_ptr<char> yasiyor,
                   std::shared_ptr<const Pkcs11Kutuphanesi> kitaplik, Surucu surucusu, CK_SLOT_ID yuvasi,
                   const CK_TOKEN_INFO& bilgi)
    : parcacik(kartParcacigi)
    , parcacikYasiyor(std::move(yasiyor))
    , kutuphane(std::move(kitaplik))
    , surucu(std::move(surucusu))
    , yuva(yuvasi)
    , kimlik{tokenMetni(bilgi.label), tokenMetni(bilgi.manufacturerID), tokenMetni(bilgi.model),
             tokenMetni(bilgi.serialNumber)}
    , bayrak(bilgi.flags)
{
    kutuphane->baslat();
}

AcikKart::~AcikKart()
{
    temizle([kutuphane = kutuphane] { kutuphane->bitir(); });
}

KartHedefi AcikKart::sahibiyle(qint64 simdi) const
{
    KartHedefi kart = hedef();
    try {
        const CK_SESSION_HANDLE oturum = kutuphane->oturumAc(yuva, false);
        const auto kapat = qScopeGuard([&] { kutuphane->oturumKapat(oturum, false); });
        sahibiniOku(kart, *kutuphane, oturum, simdi);
    } catch (const KovenarHatasi&) {
        // The operation meets it too, and tells.
    }
    // A card that was drawn meanwhile doesn't hide its holder, and the one that is in now isn't it.
    CK_TOKEN_INFO bilgi{};
    if (kutuphane->tokenBilgisi(yuva, bilgi) != CKR_OK || tokenMetni(bilgi.serialNumber) != kimlik.serial)
        throw baskaKartinPini(KartPini::elle({}));
    return kart;
}

bool AcikKart::sertifikasiz() const
{
    const bool bos = !(bayrak & (CKF_TOKEN_INITIALIZED | CKF_USER_PIN_INITIALIZED));
    try {
        const CK_SESSION_HANDLE oturum = kutuphane->oturumAc(yuva, false);
        const auto kapat = qScopeGuard([&] { kutuphane->oturumKapat(oturum, false); });
        // Some signature cards show nothing at all without a PIN.
        return kutuphane->nesneleriBul(oturum, CKO_CERTIFICATE).empty() &&
               (bos || !kutuphane->nesneleriBul(oturum, CKO_DATA).empty());
    } catch (const KovenarHatasi&) {
        return bos;
    }
}

PinBayraklari AcikKart::bayraklar() const
{
    PinBayraklari bayraklar = PinBayraklari::okunan(bayrak);
    bayraklar.kart = kimlik.serial;
    return bayraklar;
}

void AcikKart::temizle(std::function<void()> islem) const
{
    if (parcacikYasiyor.expired())
        islem();
    else
        parcacik.gonder(std::move(islem));
}

Pkcs11Oturumu::Pkcs11Oturumu(std::shared_ptr<const AcikKart> kart, CK_SESSION_HANDLE tutamac, SaatPortu& saat)
    : kart_(std::move(kart))
    , tutamac_(tutamac)
    , saat_(saat)
{}

Pkcs11Oturumu::~Pkcs11Oturumu()
{
    kart_->temizle([kutuphane = kart_->kutuphane, tutamac = tutamac_, giris = girisYapildi_] {
        kutuphane->oturumKapat(tutamac, giris);
    });
}

Gorev<std::unique_ptr<Pkcs11Oturumu>> Pkcs11Oturumu::ac(std::shared_ptr<const AcikKart> kart,
                                                        bool yazilabilir, std::optional<KartPini> pin,
                                                        SaatPortu& saat)
{
    IsParcacigi& parcacik = kart->parcacik;
    auto islem = [kart = std::move(kart), yazilabilir, pin = std::move(pin), &saat]() mutable {
        // A card that can't be opened goes before its error is told: the next operation begins after that.
        auto acilan = std::move(kart);
        const auto tutamac = acilan->kutuphane->oturumAc(acilan->yuva, yazilabilir);
        std::unique_ptr<Pkcs11Oturumu> oturum(new Pkcs11Oturumu(std::move(acilan), tutamac, saat));
        if (pin)
            oturum->girisYap(*pin);
        return oturum;
    };
    co_return co_await kartta(parcacik, std::move(islem));
}

// The card that this session is with may have taken the chosen one's place.
void Pkcs11Oturumu::girisYap(const KartPini& pin)
{
    const auto& kutuphane = *kart_->kutuphane;
    CK_TOKEN_INFO bilgi{};
    if (const CK_RV rv = kutuphane.tokenBilgisi(kart_->yuva, bilgi); rv != CKR_OK)
        throw Pkcs11Hatalari::hata(rv, u"C_GetTokenInfo"_s);
    KartHedefi kart{KartYolu::surucu, tokenMetni(bilgi.serialNumber)};
    // Also where the number is the right one: some makers give several cards the same.
    girissizOkunan_ = sahibiniOku(kart, kutuphane, tutamac_, saat_.simdiMs());
    kutuphane.girisYap(tutamac_, pin.karta(kart));
    girisYapildi_ = true;
}

Gorev<QList<KartSertifikasi>> Pkcs11Oturumu::sertifikalar()
{
    const auto oku = [kutuphane = kart_->kutuphane, oturum = tutamac_, simdi = saat_.simdiMs(),
                      okunan = girissizOkunan_] {
        // A log-in may show more of them.
        const auto sayi = kutuphane->nesneleriBul(oturum, CKO_CERTIFICATE).size();
        return qsizetype(sayi) == okunan.size() ? okunan : sertifikalariOku(*kutuphane, oturum, simdi);
    };
    co_return co_await kartta(kart_->parcacik, oku);
}

Gorev<QByteArray> Pkcs11Oturumu::imzala(QByteArray veri, KartSertifikasi sertifika)
{
    const auto imzala = [kutuphane = kart_->kutuphane, oturum = tutamac_, veri = std::move(veri),
                         sertifika = std::move(sertifika)] {
        rsaOlmali(sertifika.der);
        const QByteArray imza = kutuphane->imzala(oturum, anahtarBul(*kutuphane, oturum, sertifika), veri);
        if (!CmsDogrulama::hamImzaGecerli(sertifika.der, veri, imza))
            throw Pkcs11Hatalari::hata(
                u"IMZA_HATA"_s,
                u"Kartın attığı imza seçilen sertifikayla doğrulanamadı; imza kullanılmadı."_s);
        return imza;
    };
    co_return co_await kartta(kart_->parcacik, imzala);
}

} // namespace kovenar::imza
