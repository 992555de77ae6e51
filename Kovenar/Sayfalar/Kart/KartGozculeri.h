#pragma once

#include "KovenarAlan/Ortak/OrtakDurum.h"
#include "KovenarImza/Kart/AkilliKartOkuyucu.h"
#include "KovenarTemel/Gorev/Gozlenen.h"

namespace kovenar {
class OrtakImzaKaynakPortu;
}

namespace kovenar::arayuz {

// Is a card in a reader of this computer, also one that no driver reaches?
class OkuyucuGozcusu
{
public:
    using Durum = imza::AkilliKartOkuyucu::Durum;
    using Sorgu = std::function<Gorev<std::optional<Durum>>()>;

    // Until it is cancelled.
    Gorev<void> izle(Sorgu sorgu, SaatPortu& saat);

    Gozlenen<Durum> durum;
};

// What this computer's shared signature says of itself.
class IstasyonGozcusu
{
public:
    Gorev<void> izle(OrtakImzaKaynakPortu& port, SaatPortu& saat);

    // None until the first reading; a failed one keeps the last.
    Gozlenen<std::optional<OrtakDurum>> durum;
};

} // namespace kovenar::arayuz
