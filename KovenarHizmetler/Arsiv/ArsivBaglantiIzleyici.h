#pragma once

#include "KovenarAlan/Bilesen.h"
#include "KovenarTemel/Gorev/Akis.h"
#include "KovenarTemel/Gorev/GorevKapsami.h"

namespace kovenar::hizmet {

// Hands a port's state events on, and tells the archive of each before anyone else hears it. However many
// listen, the archive is told once.
class ArsivBaglantiIzleyici
{
public:
    ArsivBaglantiIzleyici(std::function<Akis<BilesenOlayi>()> kaynak, std::function<void(bool bagli)> bildir)
        : kaynak_(std::move(kaynak))
        , bildir_(std::move(bildir))
    {}

    // Watching begins with the first stream; later ones begin with the last event.
    Akis<BilesenOlayi> akis();

private:
    Gorev<void> izle(Akis<BilesenOlayi> olaylar);

    std::function<Akis<BilesenOlayi>()> kaynak_;
    std::function<void(bool)> bildir_;
    std::optional<BilesenOlayi> son_;
    Yayin<BilesenOlayi> yayin_;
    GorevKutusu gorev_;
};

} // namespace kovenar::hizmet
