/*
 * Groups the panel's clients so that one constructor call hands the same connection to each of
 * them.
 */
#pragma once

#include "KovenarAltyapi/PanelHesapIstemcisi.h"
#include "KovenarAltyapi/TakvimIstemcisi.h"
#include "KovenarAltyapi/TaslakIstemcisi.h"
#include "KovenarAltyapi/TebligatIstemcisi.h"

namespace kovenar::altyapi {

// The clients of the panel, one for each area.
struct PanelIstemcisi
{
    // The members are built in their declaration order, which this list follows; keep both in step
    // when adding an area.
    explicit PanelIstemcisi(const PanelBaglantisi& b)
        : tebligat(b)
        , esitleme(b)
        , takvim(b)
        , taslak(b)
        , hesap(b)
    {}

    TebligatIstemcisi tebligat;
    EsitlemeIstemcisi esitleme;
    TakvimIstemcisi takvim;
    TaslakIstemcisi taslak;
    PanelHesapIstemcisi hesap;
};

} // namespace kovenar::altyapi
