#pragma once

#include "KovenarAlan/Json/JSONOkuma.h"
#include "KovenarUyap/UyapJSON.h"

#include <algorithm>

namespace kovenar::uyap {

// An identity number as a portal gives it; a masked one tells nobody's.
inline std::optional<QString> tcKimlikNo(const UyapJSON& deger)
{
    const auto no = duzMetin(deger);
    const auto rakam = [](QChar c) { return c >= u'0' && c <= u'9'; };
    return no && no->size() == 11 && std::ranges::all_of(*no, rakam) ? no : std::nullopt;
}

} // namespace kovenar::uyap
