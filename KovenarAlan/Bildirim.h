#pragma once

#include "KovenarAlan/Bilesen.h"

namespace kovenar {

enum class BildirimEylemi { yenidenBaglan, girisYap, pinIste };
template <>
inline constexpr auto enumAdlari<BildirimEylemi> = adlar(u"yenidenBaglan", u"girisYap", u"pinIste");

// Something the user is told outside the program's windows. `BildirimPortu::bildir` ends when it has been
// shown, and throws when it has not.
struct Bildirim
{
    QString kimlik;
    QString baslik;
    QString govde;
    std::optional<Bilesen> bilesen;
    std::optional<BildirimEylemi> eylem;
    std::optional<QString> eylemMetni;
    bool kopus = false; // tells of a lost connection: the user may have switched these off

    bool operator==(const Bildirim&) const = default;
};

namespace BildirimMetinleri {
// None for components whose loss is not announced.
std::optional<Bildirim> baglantiKoptu(Bilesen bilesen);
Bildirim webGirisi();
} // namespace BildirimMetinleri

} // namespace kovenar
