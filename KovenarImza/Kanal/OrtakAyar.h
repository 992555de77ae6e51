#pragma once

#include "KovenarAlan/Hesap/KartPini.h"
#include "KovenarAlan/Json/JSONKayit.h"
#include "KovenarImza/Kanal/YetkiBelirteci.h"

#include <QMap>

namespace kovenar {

namespace imza {
enum class OrtakMod { kapali, istasyon, istemci };
// The road by which a request reached the station.
enum class OrtakKaynak { lan, bulut };
} // namespace imza

template <>
inline constexpr auto enumAdlari<imza::OrtakMod> = adlar(u"kapali", u"istasyon", u"istemci");
template <>
inline constexpr std::optional<imza::OrtakMod> taninmayan<imza::OrtakMod> = imza::OrtakMod::kapali;
template <>
inline constexpr auto enumAdlari<imza::OrtakKaynak> = adlar(u"lan", u"bulut");

} // namespace kovenar

namespace kovenar::imza {

// A paired computer, as the station keeps it.
struct OrtakCihazKaydi
{
    QString id;
    QString ad;
    QString anahtar; // the channel key, Base64
    QString eklendi;
    std::optional<QString> sonGorulme;
    std::optional<QString> adres;
    std::optional<QString> kaynak;

    template <class X>
    static void alanlar(X& x, auto alan)
    {
        alan(u"id", x.id);
        alan(u"ad", x.ad);
        alan(u"anahtar", x.anahtar);
        alan(u"eklendi", x.eklendi);
        alan(u"sonGorulme", x.sonGorulme);
        alan(u"adres", x.adres);
        alan(u"kaynak", x.kaynak);
    }
    bool operator==(const OrtakCihazKaydi&) const = default;
};

struct OrtakIstasyonAyari
{
    QString id;
    QString ad;
    qint64 port = 0;
    QString api; // the server that issues its permission tokens
    std::optional<QString> tenantId;
    std::optional<QString> sahipId;
    std::optional<QString> sahipAd;
    Sahip kartTc; // whose card and portal session it lends, and nobody else's
    std::optional<QString> acildi;
    QList<OrtakCihazKaydi> cihazlar;
    std::optional<bool> bulut;    // reachable through the maker's server
    std::optional<bool> uzakOnay; // a relayed signature waits for the owner
    // Closed because its owner signed out: it opens again with her.
    std::optional<bool> sahibiniBekler;

    std::optional<OrtakCihazKaydi> cihaz(const QString& cihazId) const;

    template <class X>
    static void alanlar(X& x, auto alan)
    {
        alan(u"id", x.id);
        alan(u"ad", x.ad);
        alan(u"port", x.port);
        alan(u"api", x.api);
        alan(u"tenantId", x.tenantId);
        alan(u"sahipId", x.sahipId);
        alan(u"sahipAd", x.sahipAd);
        alan(u"kartTc", x.kartTc);
        alan(u"acildi", x.acildi);
        alan(u"cihazlar", x.cihazlar);
        alan(u"bulut", x.bulut);
        alan(u"uzakOnay", x.uzakOnay);
        alan(u"sahibiniBekler", x.sahibiniBekler);
    }
    bool operator==(const OrtakIstasyonAyari&) const = default;
};

// A client computer's pairing with its station.
struct OrtakIstemciAyari
{
    QString istasyonId;
    std::optional<QString> istasyonAd;
    QString adres; // "host:port" or "bulut:<id>"
    qint64 port = 0;
    QString cihazId;
    QString anahtar; // the channel key, Base64
    std::optional<QString> tenantId;
    std::optional<QString> sahipId;
    std::optional<QString> sahipAd;
    QString eslesti;

    template <class X>
    static void alanlar(X& x, auto alan)
    {
        alan(u"istasyonId", x.istasyonId);
        alan(u"istasyonAd", x.istasyonAd);
        alan(u"adres", x.adres);
        alan(u"port", x.port);
        alan(u"cihazId", x.cihazId);
        alan(u"anahtar", x.anahtar);
        alan(u"tenantId", x.tenantId);
        alan(u"sahipId", x.sahipId);
        alan(u"sahipAd", x.sahipAd);
        alan(u"eslesti", x.eslesti);
    }
    bool operator==(const OrtakIstemciAyari&) const = default;
};

struct OrtakAnahtarOnbellegi
{
    QList<YetkiBelirteci::AcikAnahtar> liste;
    qint64 zaman = 0; // of the fetch, milliseconds since 1970

    template <class X>
    static void alanlar(X& x, auto alan)
    {
        alan(u"liste", x.liste);
        alan(u"zaman", x.zaman);
    }
    bool operator==(const OrtakAnahtarOnbellegi&) const = default;
};

// All that this computer keeps about the shared signature.
struct OrtakAyar
{
    using Mod = OrtakMod;

    Mod mod = Mod::kapali;
    std::optional<OrtakIstasyonAyari> istasyon; // stays while the station is closed
    std::optional<OrtakIstemciAyari> istemci;
    std::optional<OrtakAnahtarOnbellegi> anahtarlar;   // of the station's own server
    QMap<QString, OrtakAnahtarOnbellegi> ekAnahtarlar; // of others, by their address

    bool istasyonMu() const { return mod == Mod::istasyon && istasyon; }
    bool istemciMi() const { return mod == Mod::istemci && istemci; }
    // A mode without its settings is "kapali".
    void duzelt();

    static std::optional<OrtakAyar> coz(const JSONDegeri& deger);
    QByteArray veri() const;
    bool operator==(const OrtakAyar&) const = default;
};

namespace OrtakMetin {
// A name from another computer, on one line and of at most `sinir` code units.
QString temizle(const std::optional<QString>& metin, qsizetype sinir);
} // namespace OrtakMetin

} // namespace kovenar::imza
