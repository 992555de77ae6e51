#pragma once

#include "KovenarAlan/Portlar.h"

namespace kovenar::altyapi {

class SessizGunluk : public GunlukPortu
{
public:
    void yaz(GunlukDuzeyi, const QString&) override {}
    void gizliEkle(const QString&) override {}
};

} // namespace kovenar::altyapi
