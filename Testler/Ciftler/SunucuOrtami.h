#pragma once

#include "KovenarAltyapi/Depo/BellekAyarDeposu.h"
#include "KovenarAltyapi/Istemciler/AgIstemcisi.h"
#include "KovenarTemel/Http/HTTPIstemcisi.h"
#include "Testler/Ciftler/InatciKasa.h"
#include "Testler/Ciftler/SahteSunucu.h"

namespace kovenar::deneme {

// What every client of the maker's server needs, with the stand-in at the other end.
struct SunucuOrtami
{
    void sunucuKoku(const QString& kok)
    {
        ayarlar.guncelle([&](Ayarlar& a) { a.apiKoku = kok; });
    }

    void girisYapilmis(const QString& belirtec = u"gizli"_s)
    {
        kasa.metinYaz(belirtec, KasaHesabi::cihazBelirteci);
    }

    SahteSunucu sunucu;
    HTTPIstemcisi http;
    altyapi::BellekAyarDeposu ayarlar{Ayarlar{sunucu.kok()}};
    InatciKasa kasa;
    altyapi::UygulamaKimligi kimlik{u"1.2.3"_s, u"linux"_s, u"kovenar"_s};
    altyapi::AgIstemcisi ag{http, ayarlar, kimlik};
};

} // namespace kovenar::deneme
