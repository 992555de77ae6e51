#pragma once

#include "KovenarAlan/Hesap/Sahip.h"
#include "KovenarAlan/Json/JSONOkuma.h"
#include "KovenarUyap/UyapJSON.h"

namespace kovenar::uyap {

// An identity number as a portal gives it.
inline Sahip tcKimlikNo(const UyapJSON& deger)
{
    return sahipOku(duzMetin(deger));
}

} // namespace kovenar::uyap
