#include "KovenarHizmetler/Ortak/SiraliUyapPortu.h"

#include "KovenarAlan/Portal/UyapSiniflama.h"
#include "KovenarImza/Kanal/OrtakHatalari.h"

namespace kovenar::hizmet {

Gorev<YerelYanit> SiraliUyapPortu::isle(UyapIslemi islem, JSONDegeri govde, IstekBaglami baglam)
{
    if (!etkin_() || !baglam.yol.startsWith(u"/uyap/") ||
        UyapSiniflama::sinifla(baglam.yol, govde) == UcSinifi::cihaz)
        return ic_.isle(islem, std::move(govde), std::move(baglam));
    return sira_.sirayla(baglam.ortakIc, baglam.arkaPlan,
                         [this, islem, govde, baglam] { return sirasiGelince(islem, govde, baglam); });
}

Gorev<YerelYanit> SiraliUyapPortu::sirasiGelince(UyapIslemi islem, JSONDegeri govde, IstekBaglami baglam)
{
    if (baglam.ortakIc && oturumBaskasinin_())
        throw imza::OrtakHatalari::baskaKisi();
    return ic_.isle(islem, std::move(govde), std::move(baglam));
}

} // namespace kovenar::hizmet
