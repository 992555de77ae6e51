#pragma once

#include "KovenarTemel/Metin/Metin.h"

#include <QList>

namespace kovenar {

// A server text whose hits stand between <m> and </m>, split into runs; no run is empty.
struct VurguluMetin
{
    struct Parca
    {
        QString metin;
        bool vurgulu = false;
        bool operator==(const Parca&) const = default;
    };

    QList<Parca> parcalar;

    static VurguluMetin coz(QStringView metin);
    bool operator==(const VurguluMetin&) const = default;
};

} // namespace kovenar
