#pragma once

#include "KovenarUyap/WebOturumu/WebOturumuKayitlari.h"

namespace kovenar::uyap {

// The last component of the name in an answer's "content-disposition"; empty without one.
QString yerlesimAdi(const SayfaYaniti& yanit);

} // namespace kovenar::uyap
