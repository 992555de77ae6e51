#pragma once

#include "KovenarAlan/Bilesen.h"

namespace kovenar::altyapi {

// The relay as the local API controls it.
class ReleYonetimi
{
public:
    virtual ~ReleYonetimi() = default;
    virtual ReleDurumOzeti durum() = 0;
    virtual ReleDurumOzeti acikAyarla(bool acik) = 0;
    virtual void yenidenBaglan() = 0;
};

} // namespace kovenar::altyapi
