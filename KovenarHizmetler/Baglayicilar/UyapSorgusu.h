#pragma once

#include "KovenarAlan/Portal/AvukatDosyaAyristirici.h"
#include "KovenarAlan/Portal/YargiTuru.h"
#include "KovenarAlan/Portlar.h"

// How the program itself asks the lawyer portal's routes, and reads their answers.
namespace kovenar::hizmet::UyapSorgusu {

// The answer's body. Throws a KovenarHatasi for every error in it, the portal's own and an ended session
// included.
JSONDegeri govde(const YerelYanit& yanit);
// The portal's list in it. What is none throws: it would read as an empty one.
using ListeSinamasi = bool (*)(const JSONDegeri&);
JSONDegeri veri(const YerelYanit& yanit, ListeSinamasi listeMi = AvukatDosyaAyristirici::dosyaListesiMi);

// Asks for one page, counted from 1, of the open or the closed files of one unit type.
JSONDegeri aramaGovdesi(YargiTuru tur, const QString& birimKodu, bool acik, int sayfa, int sayfaBoyutu);

// A foreground POST with its answer.
Gorev<YerelYanit> sor(UyapIstemciPortu& port, UyapIslemi islem, JSONDegeri govde,
                      std::shared_ptr<const KartPini> pin = {});

} // namespace kovenar::hizmet::UyapSorgusu
