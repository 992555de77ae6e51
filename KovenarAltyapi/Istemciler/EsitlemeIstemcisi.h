#pragma once

#include "KovenarAlan/Tebligat/Esitleme.h"
#include "KovenarAltyapi/Istemciler/PanelBaglantisi.h"

namespace kovenar::altyapi {

// The account's synchronisation of hearings and notifications.
class EsitlemeIstemcisi
{
public:
    explicit EsitlemeIstemcisi(const PanelBaglantisi& b)
        : b_(b)
    {}

    Gorev<EsitlemeDurumu> durumAl() const;
    Gorev<void> ayarla(bool acik) const;
    // Answers when both jobs have run, after minutes perhaps.
    Gorev<EsitlemeSonucu> simdiEsitle() const;

private:
    PanelBaglantisi b_;
};

} // namespace kovenar::altyapi
