#pragma once

#include "Kovenar/Kabuk/Guncelleyici.h"
#include "Kovenar/Kabuk/KullaniciTercihleri.h"
#include "Kovenar/Kabuk/OrtakYetkiRozeti.h"
#include "Kovenar/Kabuk/SayfaModelleri.h"
#include "Kovenar/Kabuk/UygulamaModeli.h"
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
