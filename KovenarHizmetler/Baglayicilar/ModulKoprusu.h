#pragma once

#include "KovenarAlan/Portlar.h"
#include "KovenarUyap/UyapModulu.h"

namespace kovenar::hizmet {

// What the three portals' adapters do alike.
class ModulKoprusu
{
public:
    explicit ModulKoprusu(std::shared_ptr<uyap::UyapModulu> modul)
        : modul_(std::move(modul))
    {}

    uyap::UyapModulu& modul() const { return *modul_; }
    // The module goes by the context's path. Once the caller has gone it sends nothing more and asks the user
    // nothing, but what has left runs to its end.
    Gorev<YerelYanit> ilet(JSONDegeri govde, IstekBaglami baglam) const;
    Akis<BilesenOlayi> olaylar(Bilesen bilesen, Akis<BaglantiDurumu> durumlar);

private:
    const std::shared_ptr<uyap::UyapModulu> modul_;
    GorevKapsami kapsam_;
};

} // namespace kovenar::hizmet
