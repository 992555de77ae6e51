#pragma once

#include "KovenarUyap/UyapHatasi.h"
#include "KovenarUyap/YerelIstek.h"

namespace kovenar::uyap {

// A failed request's answer to the local caller. Its marks tell what became of the request: "gonderilmedi"
// nothing reached the portal, "belirsiz" it may have been carried out.
UyapYaniti hataYaniti(const UyapHatasi& hata, YerelIstek::Kapsam isteyen = YerelIstek::Kapsam::tarayici);

} // namespace kovenar::uyap
