#include "KovenarUyap/GovdedenPin.h"

namespace kovenar::uyap {

std::optional<KartPini> govdedenPin(const UyapJSON& govde)
{
    const auto pin = govde[u"pin"].esnekMetin();
    return pin && pin->size() > 3 ? std::optional(KartPini::elle(*pin)) : std::nullopt;
}

std::optional<KartPini> istektenPin(const YerelIstek& istek)
{
    return istek.pin ? std::optional(*istek.pin) : govdedenPin(istek.govde.value_or(UyapJSON()));
}

} // namespace kovenar::uyap
