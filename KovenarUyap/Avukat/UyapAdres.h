#pragma once

#include "KovenarAlan/Portal/PortalAdresleri.h"

#include <QStringList>
#include <QUrl>

namespace kovenar::uyap {

// Where the lawyer portal is to be found: it moves between hosts.
class UyapAdres
{
public:
    explicit UyapAdres(const PortalAdresleri& adresler = PortalAdresleri::guncel());

    // An origin, without "/" at its end.
    const QString& guncel() const { return guncel_; }
    const QStringList& digerleri() const { return digerleri_; }

    // The page that whoever is logged out ends up on.
    bool girisSayfasiMi(const QUrl& adres) const
    {
        return uyapAdresiMi(adres) && adres.toString().contains("/giris"_L1);
    }
    // An address of the portal's domain.
    bool uyapAdresiMi(const QUrl& adres) const;
    // The origin of an address of the lawyer portal itself, not of its sister sites.
    std::optional<QString> avukatKokeni(const QUrl& adres) const;
    // Takes on that origin; answers whether it is another one.
    bool guncelle(const QUrl& adres);

    bool operator==(const UyapAdres&) const = default;

private:
    QString guncel_;
    QStringList digerleri_;
    // Set: this origin alone is the portal's.
    std::optional<QUrl> yalniz_;
};

} // namespace kovenar::uyap
