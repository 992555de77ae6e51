#pragma once

#include "KovenarTemel/Gorev/GorevKapsami.h"

#include <QEventLoop>

namespace kovenar::olcum {

// Sleeps while it waits, as the program does; the tests' way of waiting spins, which counts as processor
// time.
template <class T>
T bekle(Gorev<T> gorev)
{
    QEventLoop dongu;
    std::optional<T> sonuc;
    GorevKapsami kapsam;
    kapsam.baslat([](Gorev<T> g, std::optional<T>& s, QEventLoop& d) -> Gorev<void> {
        s.emplace(co_await std::move(g));
        d.quit();
    }(std::move(gorev), sonuc, dongu));
    if (!sonuc)
        dongu.exec();
    return *std::move(sonuc);
}

} // namespace kovenar::olcum
