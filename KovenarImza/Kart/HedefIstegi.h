#pragma once

#include "KovenarImza/Kart/KartPortu.h"

namespace kovenar::imza {

// What a card has said to a PIN: nothing, or nothing because the PIN was kept from it and the user was told,
// or it has opened, with this one or with another, or refused it.
enum class KartYaniti { yok, tutuldu, acti, baskasiylaActi, reddetti };

// What an operation needs of its card.
struct HedefIstegi
{
    // The one way that will do; nothing: the signing application where the driver has no card.
    std::optional<KartYolu> yol = {};
    // Whose signature is wanted.
    Sahip imzaci = {};
    // To the PIN at hand: it decides between several cards.
    std::function<KartYaniti(const KartHedefi&)> yanit = [](const KartHedefi&) { return KartYaniti::yok; };
    // The user is at the window and may choose between several cards, also of her own.
    bool sorulur = false;
};

} // namespace kovenar::imza
