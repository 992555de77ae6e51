#pragma once

#include "KovenarAlan/YerelApi/IstekBaglami.h"

#include <chrono>

// What a client computer does with a call before it sends it. The classes are UyapSiniflama's.
namespace kovenar::imza::OrtakSiniflama {

QString istemciMesaji();
// The answer, with status 200, to a call that must not travel; nothing for one that goes to the station.
std::optional<JSONDegeri> istemcideYerelYanit(const QString& yol);

// Without the top-level "pin": a PIN never leaves its computer.
JSONDegeri pinsizGovde(JSONDegeri govde);
std::chrono::milliseconds istekSuresi(UcSinifi sinif, const JSONDegeri& govde);

} // namespace kovenar::imza::OrtakSiniflama
