#pragma once

#include "KovenarAlan/Tebligat/Tebligat.h"
#include "KovenarAltyapi/Istemciler/PanelBaglantisi.h"

namespace kovenar::altyapi {

// The notifications that the account's synchronisation saved.
class TebligatIstemcisi
{
public:
    explicit TebligatIstemcisi(const PanelBaglantisi& b)
        : b_(b)
    {}

    // At most 300.
    Gorev<TebligatListesi> kayitlilariListele(int adet) const;

private:
    PanelBaglantisi b_;
};

} // namespace kovenar::altyapi
