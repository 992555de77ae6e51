#pragma once

#include "KovenarAlan/Json/JSONDegeri.h"

namespace kovenar::imza {

// The card itself.
struct KartKimligi
{
    QString label;
    QString manufacturer;
    QString model;
    QString serial;

    static std::optional<KartKimligi> coz(const JSONDegeri& deger);
    JSONDegeri jsonDegeri() const;
    bool operator==(const KartKimligi&) const = default;
};

// A certificate as people and callers read it. One that cannot be read leaves everything empty.
struct SertifikaBilgisi
{
    std::optional<QString> cn;
    std::optional<QString> subject;
    // The issuer's common name alone.
    std::optional<QString> issuer;
    std::optional<QString> notBefore;
    std::optional<QString> notAfter;
    std::optional<QString> serialNumber;
    bool nonRepudiation = false;
    bool digitalSignature = false;
    bool isCa = false;
    std::optional<bool> valid;

    // `simdi` in milliseconds since 1970 decides on `valid`.
    static SertifikaBilgisi oku(const QByteArray& der, qint64 simdi);

    static std::optional<SertifikaBilgisi> coz(const JSONDegeri& deger);
    JSONDegeri jsonDegeri() const;
    bool operator==(const SertifikaBilgisi&) const = default;
};

// A certificate on the card. Its private key carries the same id (lower-case hexadecimal).
struct KartSertifikasi
{
    QByteArray der;
    QString id;
    QString label;
    SertifikaBilgisi bilgi;

    static KartSertifikasi oku(QByteArray der, QString id, QString label, qint64 simdi);
    bool operator==(const KartSertifikasi&) const = default;
};

// A certificate with its card, for callers, the choice window and the card screens.
struct SertifikaOgesi : SertifikaBilgisi
{
    QString id;
    QString label;
    QString derBase64;
    QString tokenLabel;
    QString tokenSerial;
    QString tokenManufacturer;

    static SertifikaOgesi yap(const KartSertifikasi& sertifika, const KartKimligi& kart);

    static std::optional<SertifikaOgesi> coz(const JSONDegeri& deger);
    JSONDegeri jsonDegeri() const;
    bool operator==(const SertifikaOgesi&) const = default;
};

} // namespace kovenar::imza
