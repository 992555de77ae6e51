#pragma once

#include "KovenarAlan/Ortak/IstasyonHazirlikDurumu.h"
#include "KovenarTemel/Gorev/Gorev.h"

namespace kovenar {

// This computer's readiness to be the office's station, for the screens.
class IstasyonHazirligiPortu
{
public:
    virtual ~IstasyonHazirligiPortu() = default;

    // Never fails: what cannot be read is unknown.
    virtual Gorev<IstasyonHazirlikDurumu> denetle() = 0;
    virtual void uyanikTutAyarla(bool acik) = 0;
};

} // namespace kovenar
