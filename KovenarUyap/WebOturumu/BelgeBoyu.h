#pragma once

#include "KovenarAlan/Yanit/BelgeBicimi.h"
#include "KovenarUyap/WebOturumu/WebOturumuKayitlari.h"

namespace kovenar::uyap {

// Whether the answer tells its length: then the engine notices a cut itself.
inline bool boyuBelli(const SayfaYaniti& yanit)
{
    return yanit.basliklar.contains(u"content-length"_s) || yanit.basliklar.contains(u"transfer-encoding"_s);
}

// Nothing tells whether the document has come to its end: it is shown, but not stored.
inline bool yarimOlabilir(const SayfaYaniti& yanit)
{
    return !boyuBelli(yanit) && !BelgeBicimi::sonuBelli(yanit.govde);
}

} // namespace kovenar::uyap
