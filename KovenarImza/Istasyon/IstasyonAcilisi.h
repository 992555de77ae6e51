#pragma once

#include "KovenarImza/Istasyon/YetkiDenetimi.h"

namespace kovenar::imza {

// Checks the owner's request to open the station and makes this computer one, in memory. The same owner keeps
// the station's identifier and its paired computers; anyone else starts with none.
Gorev<OrtakIstasyonAyari> istasyonuKur(const IstasyonOrtami& ortam, YetkiDenetimi& yetki, JSONDegeri govde);

} // namespace kovenar::imza
