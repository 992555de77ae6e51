#pragma once

#include "KovenarAlan/YerelApi/IstekBaglami.h"

#include <exception>

namespace kovenar {

// What became of a write. Judged here alone: whoever tells the user, records it or passes it on reads this.
enum class YazmaHukmu { yapildi, reddedildi, gonderilmedi, belirsiz };
template <>
inline constexpr auto enumAdlari<YazmaHukmu> =
    adlar(u"gonderildi", u"reddedildi", u"gonderilmedi", u"belirsiz");

// A portal's own answer: its status, its body when that is JSON, and the class of the error in it.
YazmaHukmu yazmaHukmu(int durum, const std::optional<JSONDegeri>& govde, const QString& hataSinifi = {});
// A local answer, which may have travelled. Of a row of writes the best counts.
YazmaHukmu yazmaHukmu(const YerelYanit& yanit);
// Whatever proves nothing is uncertain.
YazmaHukmu yazmaHukmu(const std::exception& hata);

} // namespace kovenar
