#pragma once

#include "KovenarAlan/Portlar.h"
#include "KovenarTemel/Gorev/GorevKapsami.h"
#include "KovenarTemel/Gorev/SeriKilit.h"

namespace kovenar::hizmet {

class ArsivHaritasi;
class YerelGonderimGunlugu;

// Files what the web panel has had signed, if the caller still wants it when its turn comes. A call that is
// repeated within a day, because its answer didn't come in time, gets the first one's outcome.
class PanelGonderimi
{
public:
    // All of it outlives this.
    PanelGonderimi(UyapIstemciPortu& uyap, YerelGonderimGunlugu& gunluk, const ArsivHaritasi& harita,
                   SaatPortu& saat)
        : uyap_(uyap)
        , gunluk_(gunluk)
        , harita_(harita)
        , saat_(saat)
    {}

    // The portal route's answer.
    Gorev<YerelYanit> gonder(UyapIslemi islem, JSONDegeri govde, IstekBaglami baglam)
    {
        return kapsam_.yurut(birKezGonder(islem, std::move(govde), std::move(baglam)));
    }
    bool suruyor() const { return !kapsam_.bos(); }

private:
    Gorev<YerelYanit> birKezGonder(UyapIslemi islem, JSONDegeri govde, IstekBaglami baglam);

    UyapIstemciPortu& uyap_;
    YerelGonderimGunlugu& gunluk_;
    const ArsivHaritasi& harita_;
    SaatPortu& saat_;
    // A repeated call waits for the first one's outcome.
    SeriKilit sira_;
    GorevKapsami kapsam_;
};

} // namespace kovenar::hizmet
