#pragma once

#include "KovenarAlan/Bilesen.h"

namespace kovenar {

enum class BildirimEylemi { yenidenBaglan, girisYap, pinIste };
template <>
inline constexpr auto enumAdlari<BildirimEylemi> = adlar(u"yenidenBaglan", u"girisYap", u"pinIste");

// Something the user is told outside the program's windows.
struct Bildirim
{
    QString kimlik;
    QString baslik;
    QString govde;
    std::optional<Bilesen> bilesen;
    std::optional<BildirimEylemi> eylem;
    std::optional<QString> eylemMetni;

    bool operator==(const Bildirim&) const = default;
};

namespace BildirimMetinleri {
// None for components whose loss is not announced.
std::optional<Bildirim> baglantiKoptu(Bilesen bilesen);
Bildirim webGirisi();
} // namespace BildirimMetinleri

} // namespace kovenar
