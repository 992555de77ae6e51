#pragma once

#include "KovenarAlan/Portlar.h"
#include "KovenarImza/Hizmet/ImzaHizmeti.h"

namespace kovenar::hizmet {

// The signature component as the local API, the relay and the sending of drafts see it.
class ImzaBaglayicisi : public ImzaPortu
{
public:
    explicit ImzaBaglayicisi(imza::ImzaHizmeti& hizmet)
        : hizmet_(hizmet)
    {}

    Gorev<YerelYanit> isle(ImzaIslemi islem, JSONDegeri govde, IstekBaglami baglam) override;
    Gorev<SaglikAlanlari> saglikAlanlari() override;
    Akis<BilesenOlayi> durumAkisi() override;
    Gorev<void> kayitliPiniSil() override;

private:
    Gorev<JSONDegeri> karttaIsle(ImzaIslemi islem, JSONDegeri govde);
    Gorev<void> kartiIzle(AkisYazari<BilesenOlayi> yazar);

    imza::ImzaHizmeti& hizmet_;
    GorevKapsami kapsam_;
};

} // namespace kovenar::hizmet
