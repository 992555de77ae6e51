#pragma once

#include "Kovenar/Model/Guncelleyici.h"
#include "Kovenar/Model/KullaniciTercihleri.h"
#include "Kovenar/Model/OrtakYetkiRozeti.h"
#include "Kovenar/Model/SayfaModelleri.h"
#include "Kovenar/Model/UygulamaModeli.h"
#include "Kovenar/Servisler/KaynakDeposu.h"
#include "Kovenar/Servisler/PanelServisleri.h"

namespace kovenar::arayuz {

// What every screen is given, as its first argument. All of it lives until the program ends.
struct ArayuzOrtami
{
    UygulamaModeli& model;
    PanelServisleri& panelServisleri;
    KaynakDeposu& kaynakDeposu;
    Guncelleyici& guncelleyici;
    KullaniciTercihleri& tercihler;
    OrtakYetkiRozeti& ortakYetkiRozeti;
    SayfaModelleri& modeller;
    SaatPortu& saat;
};

} // namespace kovenar::arayuz
