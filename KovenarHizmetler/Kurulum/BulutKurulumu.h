#pragma once

#include "KovenarAltyapi/Istemciler/BulutIstemcisi.h"
#include "KovenarTemel/Gorev/Gozlenen.h"

namespace kovenar::hizmet {

class BulutSenkron;
class UygulamaCekirdegi;

// Gives the cloud synchronisation the core's server and account. Both outlive it.
class BulutKurulumu
{
public:
    BulutKurulumu(UygulamaCekirdegi& cekirdek, BulutSenkron& bulut, GunlukPortu& gunluk);
    ~BulutKurulumu();

private:
    std::optional<QString> belirtec() const;

    UygulamaCekirdegi& cekirdek_;
    BulutSenkron& bulut_;
    std::optional<QString> hesabinBelirteci_;
    altyapi::BulutIstemcisi istemci_;
    Abonelik hesapAboneligi_;
};

} // namespace kovenar::hizmet
