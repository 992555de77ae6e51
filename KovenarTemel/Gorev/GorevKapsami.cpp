/*
 * Keeps started chains in a shared list until their frames are gone, and cancels, drops or awaits
 * them through it. The callback that basla registers takes a finished chain off the list, which
 * lets the loops in bitir and bosalinca end.
 */
#include "KovenarTemel/Gorev/GorevKapsami.h"

#include <algorithm>

namespace kovenar {

void GorevKapsami::birak()
{
    // A destroyed frame may start or end other tasks of this scope while the list is walked.
    const auto liste = liste_;
    while (!liste->empty()) {
        const auto gidenler = std::exchange(*liste, {});
        for (const auto& baglam : gidenler)
            baglam->birak();
    }
}

GorevTutamaci GorevKapsami::baslat(Gorev<void> gorev, GorevTutamaci* disari)
{
    const Bekleyis<void> yanit;
    yanit.duyulmazsaBildir();
    return basla(gorev_ic::kokCalistir(std::move(gorev), yanit), disari);
}

GorevTutamaci GorevKapsami::basla(gorev_ic::Kok kok, GorevTutamaci* disari)
{
    const auto baglam = std::make_shared<gorev_ic::Baglam>();
    kok.cerceve.promise().baglam = baglam.get();
    const auto liste = liste_;
    liste->push_back(baglam);
    baglam->bitince([liste, kendi = baglam.get()] {
        std::erase_if(*liste, [kendi](const auto& b) { return b.get() == kendi; });
    });
    if (disari)
        *disari = GorevTutamaci(baglam);
    baglam->baslat(kok.cerceve);
    return GorevTutamaci(baglam);
}

void GorevKapsami::iptalEt()
{
    // A copy, because cancelling calls handlers at once, and these may start tasks and change the
    // list.
    const auto hepsi = *liste_;
    for (const auto& baglam : hepsi)
        baglam->iptalEt();
}

Gorev<void> GorevKapsami::bitir()
{
    const auto liste = liste_;
    while (!liste->empty()) {
        const auto baglam = liste->back();
        baglam->iptalEt();
        Bekleyis<void> bitti;
        // Callbacks run in the order of registration: basla's has removed the chain before this
        // one answers bitti.
        if (!baglam->bitince([bitti] { bitti.coz(); }))
            continue;
        // The empty handler keeps a cancelled caller waiting here until the chain has ended.
        co_await bitti.iptalde([] {});
    }
}

Gorev<void> GorevKapsami::bosalinca()
{
    const auto liste = liste_;
    while (!liste->empty()) {
        const Bekleyis<void> bitti;
        if (liste->back()->bitince([bitti] { bitti.coz(); }))
            co_await bitti;
    }
}

} // namespace kovenar
