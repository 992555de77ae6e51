#pragma once

#include "KovenarUyap/WebOturumu/WebOturumuKayitlari.h"

namespace kovenar::uyap {

// Whether the answer tells its length: then the engine notices a cut itself.
inline bool boyuBelli(const SayfaYaniti& yanit)
{
    return yanit.basliklar.contains(u"content-length"_s) || yanit.basliklar.contains(u"transfer-encoding"_s);
}

} // namespace kovenar::uyap
