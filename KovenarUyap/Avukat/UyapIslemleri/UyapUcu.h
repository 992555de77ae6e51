#pragma once

#include "KovenarAlan/YerelApi/Islemler.h"
#include "KovenarUyap/Avukat/UyapAvukatIstemcisi.h"
#include "KovenarUyap/GovdedenPin.h"

#include <vector>

// The local API's routes of the lawyer portal.
namespace kovenar::uyap {

// One request with everything that its operation works with.
struct UyapCagrisi
{
    UyapAvukatIstemcisi& avukat;
    BelgeImzaPortu& belgeImza;
    SaatPortu& saat;
    YerelIstek istek;
    // An empty object when the request has none.
    UyapJSON govde;
    // The log-in whose identifiers it carries, and the only one in which it is sent.
    QString oturum;
    std::shared_ptr<PortalSirasi> sira = {};

    // The one that the user typed for this request.
    std::optional<KartPini> pin() const { return istektenPin(istek); }
    PortalOnceligi oncelik() const
    {
        return istek.arkaPlanda() ? PortalOnceligi::arkaPlan : PortalOnceligi::avukat;
    }
};

struct UyapUcu
{
    QLatin1StringView yontem;
    UyapIslemi islem;
    Gorev<UyapJSON> (*calistir)(UyapCagrisi);
    // What is answered without the portal.
    std::optional<UyapJSON> (*saklanan)(const UyapCagrisi&) = nullptr;
};

namespace UyapUclari {

using Tablo = std::vector<UyapUcu>;

const UyapUcu* bul(const QString& yontem, const QString& yol);

// The session, its recipe and cache, and the pass-through.
Tablo oturum();
// What is read of case files, persons and institutions.
Tablo dosya();
Tablo malvarligi();
// Opening an enforcement file, its papers and its fees.
Tablo dosyaAcilisi();
// The lists from which enforcement requests are filled.
Tablo icra();
// Signing a document and filing it.
Tablo evrak();

} // namespace UyapUclari

} // namespace kovenar::uyap
