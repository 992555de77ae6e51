#pragma once

#include "Kovenar/Servisler/KaynakServisleri.h"
#include "Kovenar/Servisler/PanelServisleri.h"
#include "Kovenar/Servisler/UygulamaServisleri.h"
#include "KovenarAlan/Portlar.h"

namespace kovenar::arayuz {

// What the interface is built on. The program's root owns all of it.
class ArayuzKoku
{
public:
    virtual ~ArayuzKoku() = default;

    virtual UygulamaServisleri& uygulama() = 0;
    virtual PanelServisleri& panel() = 0;
    virtual KaynakServisleri& kaynaklar() = 0;
    virtual SaatPortu& saat() = 0;
    virtual GunlukPortu& gunluk() = 0;
};

} // namespace kovenar::arayuz
