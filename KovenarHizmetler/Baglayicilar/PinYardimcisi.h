#pragma once

#include "KovenarAlan/Portlar.h"

namespace kovenar::hizmet {

// Asks the user for the card's PIN when a route needs one. A copy does the same.
class PinYardimcisi
{
public:
    // One call of the route, with the remembered PIN when none is given.
    using Deneme = std::function<Gorev<YerelYanit>(std::optional<QString>)>;

    // The ports outlive it. Without a PIN port nobody is asked.
    PinYardimcisi(PinPortu* pin, ImzaPortu* imza)
        : pin_(pin)
        , imza_(imza)
    {}

    // Tries without a PIN; after a PIN error it asks, once, and tries again. The prompt's error passes.
    Gorev<YerelYanit> calistir(QString gerekce, Deneme deneme) const;

private:
    Gorev<JSONDegeri> imzayaSor(QString yontem, ImzaIslemi islem, JSONDegeri govde) const;

    PinPortu* pin_;
    ImzaPortu* imza_;
};

} // namespace kovenar::hizmet
