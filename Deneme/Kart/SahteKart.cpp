/*
 * Makes a signature card out of a SoftHSM token in a folder, by calling PKCS#11 functions looked
 * up by name. The SahteKart constructor sets the process environment, takes up a card already in
 * the folder or else writes a new key, certificate and token, and then notes the token's serial
 * number in the list of cards that are in. SahteOkuyucu copies the tokens of several cards into
 * one folder and joins their lines in one such list. SoftHSM finds its folder through
 * SOFTHSM2_CONF, so that variable has to be set before a Surucu is made.
 */
#include "Deneme/Kart/SahteKart.h"

#include "KovenarTemel/Kripto/DerDugumu.h"

#include <QDir>
#include <QFile>

#include <openssl/bn.h>
#include <openssl/core_names.h>

#include <array>
#include <stdexcept>
#include <vector>

#include <dlfcn.h>

namespace kovenar::deneme {

namespace {

// Few PKCS#11 calls suffice to fill a card; the driver exports them by name.
struct Ozellik
{
    // Laid out like a CK_ATTRIBUTE: type, pointer, length. The array goes to the driver as it is,
    // so the order and width of these fields must not change.
    unsigned long tur;
    const void* deger;
    unsigned long boy;
};

// One initialised SoftHSM for as long as the object lives; its end also ends the sessions opened
// through it.
class Surucu
{
public:
    Surucu()
        : tutamac_(dlopen(KOVENAR_SOFTHSM, RTLD_NOW | RTLD_LOCAL))
    {
        if (!tutamac_)
            throw std::runtime_error("SoftHSM is missing: install softhsm2");
        cagir("C_Initialize", static_cast<void*>(nullptr));
    }
    // A copy would finalize the same library a second time.
    Surucu(const Surucu&) = delete;
    Surucu& operator=(const Surucu&) = delete;
    ~Surucu()
    {
        // Looked up here and not through cagir, which throws on an error; an exception that leaves
        // a destructor ends the program.
        const auto bitir = reinterpret_cast<unsigned long (*)(void*)>(dlsym(tutamac_, "C_Finalize"));
        bitir(nullptr);
    }

    // The function's type is made from the types of the arguments, so a caller must pass exactly
    // what the C signature has: unsigned char for a CK_BBOOL, unsigned long for a CK_ULONG. A
    // plain int would compile and call with the wrong type.
    template <class... A>
    void cagir(const char* ad, A... a) const
    {
        const auto islev = reinterpret_cast<unsigned long (*)(A...)>(dlsym(tutamac_, ad));
        // A name that the library does not export counts as a failed call, and throws below.
        const unsigned long rv = islev ? islev(a...) : 0x54;
        if (rv != 0)
            throw std::runtime_error(std::string(ad) + " -> " + std::to_string(rv));
    }

private:
    void* tutamac_;
};

// Collects the attributes of one object. Type and value share an index in the two lists, and the
// values are held here so that the pointers given to the driver stay good during the call.
class Nesne
{
public:
    Nesne& ekle(unsigned long tur, const QByteArray& deger)
    {
        degerler_.push_back(deger);
        turler_.push_back(tur);
        return *this;
    }
    Nesne& sayi(unsigned long tur, unsigned long deger)
    {
        // Copies the number's own bytes, in the machine's size and byte order, as the driver reads
        // a CK_ULONG.
        return ekle(tur, QByteArray(reinterpret_cast<const char*>(&deger), sizeof deger));
    }
    Nesne& evet(unsigned long tur) { return ekle(tur, QByteArray(1, '\1')); }

    void yaz(const Surucu& surucu, unsigned long oturum) const
    {
        // The pointers lead into degerler_, so the template is built for this one call and not
        // kept.
        std::vector<Ozellik> sablon;
        for (std::size_t i = 0; i < turler_.size(); ++i)
            sablon.push_back({turler_[i], degerler_[i].constData(), std::size_t(degerler_[i].size())});
        unsigned long nesne = 0;
        surucu.cagir("C_CreateObject", oturum, sablon.data(), (unsigned long)sablon.size(), &nesne);
    }

private:
    std::vector<unsigned long> turler_;
    std::vector<QByteArray> degerler_;
};

// Big-endian without leading zeros, the form of a PKCS#11 big integer: 65537 becomes the three
// bytes 01 00 01.
QByteArray rsaSayisi(const Anahtar& anahtar, const char* ad)
{
    BIGNUM* sayi = nullptr;
    if (!EVP_PKEY_get_bn_param(anahtar.get(), ad, &sayi))
        throw std::runtime_error("The key has no such number");
    QByteArray baytlar(BN_num_bytes(sayi), '\0');
    BN_bn2bin(sayi, reinterpret_cast<unsigned char*>(baytlar.data()));
    // Some of these numbers are private, so the memory is wiped as it is freed.
    BN_clear_free(sayi);
    return baytlar;
}

Nesne anahtarNesnesi(const Anahtar& anahtar, const QByteArray& id)
{
    // PKCS#11 attribute types beside OpenSSL's names for the same numbers: modulus, the two
    // exponents, the primes and the values for the Chinese remainder theorem.
    const std::pair<unsigned long, const char*> sayilar[] = {
        {0x120, OSSL_PKEY_PARAM_RSA_N},         {0x122, OSSL_PKEY_PARAM_RSA_E},
        {0x123, OSSL_PKEY_PARAM_RSA_D},         {0x124, OSSL_PKEY_PARAM_RSA_FACTOR1},
        {0x125, OSSL_PKEY_PARAM_RSA_FACTOR2},   {0x126, OSSL_PKEY_PARAM_RSA_EXPONENT1},
        {0x127, OSSL_PKEY_PARAM_RSA_EXPONENT2}, {0x128, OSSL_PKEY_PARAM_RSA_COEFFICIENT1}};
    Nesne nesne;
    // CLASS: private key, KEY_TYPE: RSA, TOKEN, PRIVATE, SENSITIVE, SIGN
    nesne.sayi(0x0, 3).sayi(0x100, 0).evet(0x1).evet(0x2).evet(0x103).evet(0x108);
    // The id must equal the certificate's, as programs pair key and certificate by it.
    nesne.ekle(0x102, id).ekle(0x3, "imza");
    for (const auto& [tur, ad] : sayilar)
        nesne.ekle(tur, rsaSayisi(anahtar, ad));
    return nesne;
}

Nesne sertifikaNesnesi(const QByteArray& der, const QByteArray& id)
{
    // The positions below count the version as child 0: serial number 1, issuer 3, subject 5. They
    // hold because sertifikaYap makes version 3; version 1 leaves that field out and everything
    // would move up by one.
    const DerDugumu govde = *DerDugumu::oku(der).cocuk(0);
    const auto alan = [&](int sira) { return govde.cocuk(sira)->kodlama().toByteArray(); };
    Nesne nesne;
    // CLASS: certificate, CERTIFICATE_TYPE: X.509, TOKEN
    nesne.sayi(0x0, 1).sayi(0x80, 0).evet(0x1);
    // VALUE, SUBJECT, ISSUER, SERIAL_NUMBER
    nesne.ekle(0x11, der).ekle(0x101, alan(5)).ekle(0x81, alan(3)).ekle(0x82, alan(1));
    nesne.ekle(0x102, id).ekle(0x3, "NES İmza");
    return nesne;
}

// Replaces what the file held; a short write is an error too.
void dosyayaYaz(const QString& yol, const QByteArray& veri)
{
    QFile dosya(yol);
    if (!dosya.open(QIODevice::WriteOnly) || dosya.write(veri) != veri.size())
        throw std::runtime_error("The card's folder cannot be written");
}

// The driver opens this name beside softhsm2.conf, so both places must agree.
const QString takiliDosyasi = QStringLiteral("/takili");
const QString kartKlasoru = QStringLiteral("/kart");

void okuyucuKur(const QString& klasor)
{
    QDir().mkpath(klasor + kartKlasoru);
    dosyayaYaz(klasor + QStringLiteral("/softhsm2.conf"),
               "directories.tokendir = " + QFile::encodeName(klasor + kartKlasoru) +
                   "\nobjectstore.backend = file\nlog.level = ERROR\n");
}

QMap<QString, QString> okuyucuOrtami(const QString& klasor)
{
    return {{QStringLiteral("SOFTHSM2_CONF"), klasor + QStringLiteral("/softhsm2.conf")},
            {QStringLiteral("TZ_AGENT_PKCS11_LIB"), SahteKart::surucu()}};
}

// Reads the first slot listed, which relies on the folder holding a single card.
QByteArray seriNoOku()
{
    const Surucu surucu;
    std::array<unsigned long, 8> yuvalar{};
    unsigned long sayi = yuvalar.size();
    surucu.cagir("C_GetSlotList", (unsigned char)0, yuvalar.data(), &sayi);
    // The texts of a CK_TOKEN_INFO: label, maker, model, number.
    std::array<char, 512> bilgi{};
    surucu.cagir("C_GetTokenInfo", yuvalar[0], bilgi.data());
    // Label, maker and model take 32 + 32 + 16 = 80 bytes, then come the 16 of the number. Its
    // padding has to go, because a blank ends the number in the list.
    return QByteArray(bilgi.data() + 80, 16).trimmed();
}

void klasoruKopyala(const QString& kaynak, const QString& hedef)
{
    QDir().mkpath(hedef);
    // Without NoDotAndDotDot the recursion would enter the folder itself again. QFile::copy does
    // not overwrite, so files that are in the target already stay as they are.
    for (const QFileInfo& oge : QDir(kaynak).entryInfoList(QDir::Dirs | QDir::Files | QDir::NoDotAndDotDot)) {
        const QString yeni = hedef + u'/' + oge.fileName();
        if (oge.isDir())
            klasoruKopyala(oge.filePath(), yeni);
        else
            QFile::copy(oge.filePath(), yeni);
    }
}

} // namespace

// klasor_ is set from gecici_, which therefore must stay declared before it.
SahteKart::SahteKart(const SertifikaBilgileri& bilgiler, const QString& klasor, const QString& pin)
    : gecici_(klasor.isEmpty() ? std::make_unique<QTemporaryDir>() : nullptr)
    , klasor_(gecici_ ? gecici_->path() : klasor)
    , pin_(pin)
    , bilgiler_(bilgiler)
{
    // Comes first, since both kartiYaz and seriNoOku start SoftHSM, which reads the variable then.
    ortamiKur();
    if (!oncekiniOku()) {
        const Anahtar anahtar = anahtarUret();
        sertifika_ = sertifikaYap(anahtar, bilgiler);
        okuyucuKur(klasor_);
        kartiYaz(anahtar, bilgiler.gizli);
        // Written last: this file marks a finished card, so one whose writing failed is not taken
        // for it next time.
        dosyayaYaz(klasor_ + QStringLiteral("/sertifika.der"), sertifika_);
    }
    seriNo_ = seriNoOku();
    dosyayaYaz(klasor_ + takiliDosyasi, okuyucuSatiri());
}

// The driver reads the number up to the first blank and the rest of the line as the path, which
// may thus contain blanks.
QByteArray SahteKart::okuyucuSatiri() const
{
    return seriNo_ + ' ' + QByteArray::fromStdString(sayac().dosya) + '\n';
}

bool SahteKart::oncekiniOku()
{
    QFile dosya(klasor_ + QStringLiteral("/sertifika.der"));
    if (dosya.open(QIODevice::ReadOnly))
        sertifika_ = dosya.readAll();
    if (sertifika_.isEmpty())
        return false;
    // Only the remaining days come from the certificate found; the other fields stay as the caller
    // gave them. A card made for 365 days and opened a little over ten days later has 354.
    bilgiler_.bitisGunu = kalanGun(sertifika_);
    return true;
}

QString SahteKart::surucu()
{
    return QStringLiteral(KOVENAR_DENEME_KARTI);
}

QMap<QString, QString> SahteKart::ortam() const
{
    return okuyucuOrtami(klasor_);
}

// The environment belongs to the whole process, so the card set last is the one in force.
void SahteKart::ortamiKur() const
{
    const auto degiskenler = ortam();
    for (auto i = degiskenler.begin(); i != degiskenler.end(); ++i)
        qputenv(i.key().toLatin1().constData(), QFile::encodeName(i.value()));
}

void SahteKart::kartiYaz(const Anahtar& anahtar, bool gizli) const
{
    const Surucu surucu;
    const QByteArray pin = pin_.toLatin1();
    const QByteArray yonetici = "87654321";
    // C_InitToken takes no length for the label: it reads exactly 32 bytes, padded with blanks.
    const QByteArray etiket = QByteArray("DENEME KARTI").leftJustified(32, ' ');
    const auto bayt = [](const QByteArray& veri) {
        return reinterpret_cast<unsigned char*>(const_cast<char*>(veri.constData()));
    };
    using Sayi = unsigned long;
    Sayi yuva = 0;
    // Room for one slot; if the driver had more to list, the call would fail and throw.
    Sayi sayi = 1;
    surucu.cagir("C_GetSlotList", (unsigned char)0, &yuva, &sayi);
    surucu.cagir("C_InitToken", yuva, bayt(yonetici), Sayi(yonetici.size()), bayt(etiket));

    Sayi oturum = 0;
    void* yok = nullptr;
    surucu.cagir("C_OpenSession", yuva, Sayi(6), yok, yok, &oturum);
    // Only the security officer may set the user's PIN and only the user may write private
    // objects, so the session changes roles, with a log-out between them.
    surucu.cagir("C_Login", oturum, Sayi(0), bayt(yonetici), Sayi(yonetici.size()));
    surucu.cagir("C_InitPIN", oturum, bayt(pin), Sayi(pin.size()));
    surucu.cagir("C_Logout", oturum);
    surucu.cagir("C_Login", oturum, Sayi(1), bayt(pin), Sayi(pin.size()));
    // CLASS: data, TOKEN, PRIVATE
    if (bilgiler_.sertifikasiz)
        return Nesne().sayi(0x0, 0).evet(0x1).ekle(0x2, QByteArray(1, '\0')).yaz(surucu, oturum);
    const QByteArray id = QByteArray::fromHex("0a1b");
    anahtarNesnesi(anahtar, id).yaz(surucu, oturum);
    Nesne sertifika = sertifikaNesnesi(sertifika_, id);
    if (gizli)
        sertifika.evet(0x2); // PRIVATE
    sertifika.yaz(surucu, oturum);
}

SahteOkuyucu::SahteOkuyucu(const QString& klasor)
    : gecici_(klasor.isEmpty() ? std::make_unique<QTemporaryDir>() : nullptr)
    , klasor_(gecici_ ? gecici_->path() : klasor)
{
    okuyucuKur(klasor_);
}

// Each line keeps the path of the card's own counter, so wrong PINs count for the card wherever it
// is in. Tokens from an earlier call stay in the folder, but the driver hides those that the list
// lacks.
void SahteOkuyucu::tak(const QList<const SahteKart*>& kartlar) const
{
    QByteArray satirlar;
    for (const SahteKart* kart : kartlar) {
        klasoruKopyala(kart->klasor_ + kartKlasoru, klasor_ + kartKlasoru);
        satirlar += kart->okuyucuSatiri();
    }
    // Follows the copying, so a card in the list has its token in place.
    dosyayaYaz(klasor_ + takiliDosyasi, satirlar);
}

QMap<QString, QString> SahteOkuyucu::ortam() const
{
    return okuyucuOrtami(klasor_);
}

} // namespace kovenar::deneme
