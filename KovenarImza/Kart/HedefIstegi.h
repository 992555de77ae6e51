#pragma once

#include "KovenarImza/Kart/KartPortu.h"

namespace kovenar::imza {

// What an operation needs of its card.
struct HedefIstegi
{
    // The one way that will do; nothing: the signing application where the driver has no card.
    std::optional<KartYolu> yol = {};
    // Whose signature is wanted.
    Sahip imzaci = {};
    // The card that the PIN at hand is known to belong to: it decides between several persons'.
    std::optional<KartHedefi> pininKarti = {};
    // Cards that it is known not to open.
    QList<KartHedefi> pininOlmayanlar = {};
    // The user is at the window and may choose between several cards, also of her own.
    bool sorulur = false;
};

} // namespace kovenar::imza
