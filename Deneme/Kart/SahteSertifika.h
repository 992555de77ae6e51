#pragma once

#include <QByteArray>
#include <QString>

#include <openssl/evp.h>

#include <memory>

namespace kovenar::deneme {

using Anahtar = std::shared_ptr<EVP_PKEY>;

// A new 2048-bit RSA key.
Anahtar anahtarUret();

// The fields of a certificate like those on a lawyer's signature card.
struct SertifikaBilgileri
{
    QString ad = QStringLiteral("DENİZ ÖRNEK");
    QString tcKimlikNo = QStringLiteral("10000000146");
    QString yayinci = QStringLiteral("Deneme Nitelikli Elektronik Sertifika Hizmet Sağlayıcısı");
    long seriNo = 0x0102030405;
    // Relative to now.
    int baslangicGunu = -30;
    int bitisGunu = 365;
    // OpenSSL's names; empty leaves the extension out.
    QByteArray anahtarKullanimi = "critical,nonRepudiation";
    bool nitelikli = true;
    bool yetkili = false;
    // On a card: shown only after a log-in.
    bool gizli = false;
    // The card is a security key: it shows other data, and has no certificate.
    bool sertifikasiz = false;
};

// The second card: its holder has no cases and no notifications.
inline const SertifikaBilgileri meslektasinSertifikasi{.ad = QStringLiteral("ECE MİSAL"),
                                                       .tcKimlikNo = QStringLiteral("30000000014")};

// DER, signed by `yayinciAnahtari`, or by its own key.
QByteArray sertifikaYap(const Anahtar& anahtar, const SertifikaBilgileri& bilgiler = {},
                        const Anahtar& yayinciAnahtari = nullptr);

// How many days it is still valid.
int kalanGun(const QByteArray& sertifika);

// RSA PKCS#1 v1.5 over bytes that are a DigestInfo already, as a card does it.
QByteArray hamImza(const Anahtar& anahtar, const QByteArray& digestInfo);

} // namespace kovenar::deneme
