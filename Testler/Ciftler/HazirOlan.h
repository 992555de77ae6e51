#pragma once

#include "KovenarTemel/Gorev/Akis.h"
#include "KovenarTemel/Gorev/GorevKapsami.h"

namespace kovenar::deneme {

// A value that is already in the stream.
template <class T>
std::optional<T> hazirOlan(Akis<T>& akis)
{
    std::optional<T> deger;
    GorevKapsami kapsam;
    kapsam.baslat([](Akis<T>& akis, std::optional<T>& deger) -> Gorev<void> {
        deger = co_await akis.sonraki();
    }(akis, deger));
    return deger;
}

} // namespace kovenar::deneme
