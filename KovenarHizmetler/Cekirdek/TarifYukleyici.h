#pragma once

#include "KovenarAlan/Portlar.h"
#include "KovenarAltyapi/Istemciler/AgIstemcisi.h"

namespace kovenar::hizmet {

// Fetches the portal's endpoint recipe from the maker's server and hands it to the lawyer-portal module,
// at most once in six hours for each user.
class TarifYukleyici
{
public:
    TarifYukleyici(altyapi::AgIstemcisi& ag, GunlukPortu& gunluk);

    // Whether a recipe for this user is in place. Never fails.
    Gorev<bool> yukle(UyapIstemciPortu* uyap, std::optional<QString> belirtec, QString kullaniciId,
                      SaatPortu::An simdi);
    void sifirla() { son_.reset(); }

private:
    struct Son
    {
        QString kullaniciId;
        SaatPortu::An zaman;
    };
    Gorev<void> getirVeUygula(UyapIstemciPortu* uyap, QString belirtec);

    altyapi::AgIstemcisi& ag_;
    GunlukPortu& gunluk_;
    std::optional<Son> son_;
};

} // namespace kovenar::hizmet
