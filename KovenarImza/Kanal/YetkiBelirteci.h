#pragma once

#include "KovenarAlan/Json/JSONDegeri.h"

#include <QStringList>

// What the maker's server lets a user do at one card owner's station: "payload.signature", Ed25519.
namespace kovenar::imza::YetkiBelirteci {

struct Yuk
{
    qint64 v = 0;
    QString kid;
    QString tid; // the office
    QString uid;
    std::optional<QString> ad;
    QString sahip; // the card owner
    QStringList yetki;
    double exp = 0; // seconds since 1970

    // "sahip" grants every right.
    bool yetkisiVar(QStringView hak) const { return yetki.contains(hak) || yetki.contains(u"sahip"); }
    bool operator==(const Yuk&) const = default;
};

struct AcikAnahtar
{
    QString kid;
    QString acik; // Base64 of the SubjectPublicKeyInfo

    template <class X>
    static void alanlar(X& x, auto alan)
    {
        alan(u"kid", x.kid);
        alan(u"acik", x.acik);
    }
    bool operator==(const AcikAnahtar&) const = default;
};

inline const QString anahtarBilinmiyorKodu = u"ORTAK_ANAHTAR_BILINMIYOR"_s;
inline const QString sureDolduKodu = u"ORTAK_BELIRTEC_SURE"_s;

// Throws KovenarHatasi with status 401.
Yuk dogrula(const QString& belirtec, const QList<AcikAnahtar>& anahtarlar, qint64 simdiMs);
// Unverified: good only for choosing whose keys to verify with.
std::optional<JSONDegeri> yukuOku(const QString& belirtec);

} // namespace kovenar::imza::YetkiBelirteci
