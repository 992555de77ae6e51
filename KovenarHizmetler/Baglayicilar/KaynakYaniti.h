#pragma once

#include "KovenarAlan/KovenarHatasi.h"
#include "KovenarAlan/Portal/SaklananVeri.h"
#include "KovenarAlan/YerelApi/IstekBaglami.h"

// How the screens' requests go through the modules' ports: as a foreground request of the browser panel.
namespace kovenar::hizmet {

IstekBaglami kaynakBaglami(const QString& yontem, const QString& yol);

// The body to read from; throws the answer's error when it is one.
JSONDegeri yanitiOku(const YerelYanit& yanit);

// None for an answer of the portal's own.
std::optional<SaklananVeri> saklananVeri(const JSONDegeri& govde);

KovenarHatasi yanitOkunamadi();

} // namespace kovenar::hizmet
