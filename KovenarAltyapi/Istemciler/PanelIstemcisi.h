/*
 * Sets up the panel's clients from a single connection, so that a caller holds one object and
 * picks the area through its field.
 */
#pragma once

#include "KovenarAltyapi/Istemciler/EsitlemeIstemcisi.h"
#include "KovenarAltyapi/Istemciler/PanelHesapIstemcisi.h"
#include "KovenarAltyapi/Istemciler/TakvimIstemcisi.h"
#include "KovenarAltyapi/Istemciler/TaslakIstemcisi.h"
#include "KovenarAltyapi/Istemciler/TebligatIstemcisi.h"

namespace kovenar::altyapi {

// The clients of the panel, one for each area.
struct PanelIstemcisi
{
    // `tebligat`, `takvim`, `taslak` and `hesap` each keep their own copy of `b`.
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
