#pragma once

#include "Deneme/Sunucu/Takvim/TakvimDefteri.h"
#include "KovenarTemel/Gorev/SaatPortu.h"

#include <functional>

namespace kovenar::ornekler {

// The trial server's calendars, without the network.
class OnizlemeTakvimi
{
public:
    explicit OnizlemeTakvimi(SaatPortu& saat)
        : defter(saat)
        , yol([&saat](QString) { return saat.bekle(200); })
    {}

    template <class F, class... A>
    auto iste(QString islem, F adim, A... degerler)
        -> Gorev<std::invoke_result_t<F, deneme::TakvimDefteri&, A...>>
    {
        co_await yol(islem);
        co_return std::invoke(adim, defter, degerler...);
    }

    deneme::TakvimDefteri defter;
    // The way of a request, by the name of its operation: it may be slow, or fail.
    std::function<Gorev<void>(QString islem)> yol;
};

} // namespace kovenar::ornekler
