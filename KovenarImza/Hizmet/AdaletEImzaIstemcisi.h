#pragma once

#include "KovenarAlan/Hesap/KartPini.h"
#include "KovenarAlan/Json/JSONDegeri.h"
#include "KovenarImza/HttpTasiyici.h"
#include "KovenarImza/JsonDeger.h"

#include <optional>

namespace kovenar::imza {

// Speaks to the judiciary's own signing application on this computer, which works with the card itself. Every
// operation names the lawyer portal's origin: the application takes only what seems to come from its pages.
class AdaletEImzaIstemcisi
{
public:
    struct GirisImzasi
    {
        QString signedData;
        QString txId;
        static std::optional<GirisImzasi> coz(const JSONDegeri& deger);
        JSONDegeri jsonDegeri() const;
        bool operator==(const GirisImzasi&) const = default;
    };

    struct OnUcus
    {
        bool ok = false;
        bool hazir = false;
        std::optional<QString> reason = {};
        QString message;
        static std::optional<OnUcus> coz(const JSONDegeri& deger);
        JSONDegeri jsonDegeri() const;
        bool operator==(const OnUcus&) const = default;
    };

    struct SertifikaBilgisi
    {
        QString sahip;
        QString veren;
        std::optional<QString> bitis = {}; // as the application wrote it
        bool operator==(const SertifikaBilgisi&) const = default;
    };

    // Without an address: the one in TZ_ESIGN_APP, else the application's usual one.
    explicit AdaletEImzaIstemcisi(HttpTasiyici& tasiyici, const std::optional<QString>& taban = {});
    const QString& taban() const { return taban_; }

    // All throw KovenarHatasi.

    // The application's own name for the selected certificate, a text or a number as it came.
    Gorev<JsonDeger> sertifikaKimligi(QString portalKoku) const;
    // That the application sees.
    Gorev<QList<KartHedefi>> kartlar(QString portalKoku) const;
    Gorev<std::optional<SertifikaBilgisi>> sertifikaBilgisi(QString portalKoku) const;
    // These sign with the certificate that the PIN is for.
    Gorev<GirisImzasi> imzala(QString icerik, KartPini pin, QString portalKoku) const;
    Gorev<QByteArray> ozetImzala(QByteArray ozet, KartPini pin, QString portalKoku) const;
    // Signs the SHA-256 of the data.
    Gorev<QByteArray> veriImzala(QByteArray veri, KartPini pin, QString portalKoku) const;
    // Whether signing could start now; a failure is part of the answer.
    Gorev<OnUcus> onKontrol(QString portalKoku) const;

private:
    Gorev<JSONDegeri> sertifikalar(QString portalKoku) const;
    // `oku` finds the signature in the answer.
    template <class X>
    Gorev<X> imzaIste(QLatin1StringView yol, QString pinAlani, KartPini pin, QString icerik,
                      QString portalKoku, std::optional<X> (*oku)(const JSONDegeri&)) const;
    GidenIstek istekYap(QLatin1StringView yol, const QString& portalKoku) const;

    QString taban_;
    HttpTasiyici& tasiyici_;
};

} // namespace kovenar::imza
