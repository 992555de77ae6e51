#pragma once

#include "KovenarAlan/Hesap/KartPini.h"
#include "KovenarAlan/Portlar.h"

namespace kovenar::hizmet {

// Asks the user for the card's PIN when a route needs one. A copy does the same.
class PinYardimcisi
{
public:
    // One call of the route, with the remembered PIN when none is given.
    using Deneme = std::function<Gorev<YerelYanit>(std::shared_ptr<const KartPini>)>;
    using KartSec = std::function<Gorev<KartHedefi>()>;

    // The ports outlive it. Without a PIN port nobody is asked.
    PinYardimcisi(PinPortu* pin, ImzaPortu* imza, KartSec kartSec = {})
        : pin_(pin)
        , imza_(imza)
        , kartSec_(std::move(kartSec))
    {}

    // Tries without a PIN; after a PIN error it settles the card, asks for its PIN, once, and tries again.
    // The prompt's error passes.
    Gorev<YerelYanit> calistir(QString gerekce, Deneme deneme) const;

private:
    Gorev<JSONDegeri> imzayaSor(QString yontem, ImzaIslemi islem, JSONDegeri govde) const;

    PinPortu* pin_;
    ImzaPortu* imza_;
    KartSec kartSec_;
};

} // namespace kovenar::hizmet
