#pragma once

#include "KovenarTemel/Metin/Metin.h"

#include <QByteArray>
#include <QList>

#include <exception>
#include <optional>

namespace kovenar::imza {

// The fields of a certificate that signing needs. No signature, chain or policy is checked.
struct X509Ayrintisi
{
    // The structure is not that of a certificate.
    class Hata : public std::exception
    {
    public:
        const char* what() const noexcept override { return "Sertifika biçimi beklenmedik"; }
    };

    struct Oznitelik
    {
        QString oid;
        QString deger;
        bool operator==(const Oznitelik&) const = default;
    };

    QByteArray der;
    // The issuer's name and the key, exactly as encoded.
    QByteArray yayinciDer;
    // The serial number's content octets, a leading zero included.
    QByteArray seriIcerik;
    QList<Oznitelik> yayinci;
    QList<Oznitelik> konu;
    // Milliseconds since 1970.
    qint64 baslangic = 0;
    qint64 bitis = 0;
    QByteArray acikAnahtarDer;
    bool inkarEdilemezlik = false;
    bool sayisalImza = false;
    bool yetkiliMi = false;
    std::optional<QByteArray> anahtarKimligi;

    // Throws DerHatasi or Hata.
    static X509Ayrintisi oku(const QByteArray& der);

    struct RsaAnahtari
    {
        // Unsigned numbers, most significant byte first, without leading zeros.
        QByteArray modul;
        QByteArray us;
    };
    // Nothing for a key of another kind.
    std::optional<RsaAnahtari> rsaAnahtari() const;

    // The first value of this kind.
    static std::optional<QString> oidDegeri(const QList<Oznitelik>& liste, QStringView oid);
    // "CN=…, serialNumber=…", in the certificate's order.
    QString konuMetni() const;

    bool operator==(const X509Ayrintisi&) const = default;
};

} // namespace kovenar::imza
