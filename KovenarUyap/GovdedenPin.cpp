#include "KovenarUyap/GovdedenPin.h"

namespace kovenar::uyap {

std::optional<KartPini> govdedenPin(const UyapJSON& govde)
{
    const auto pin = govde[u"pin"].esnekMetin();
    return pin && pin->size() > 3 ? std::optional(KartPini::elle(*pin)) : std::nullopt;
}

} // namespace kovenar::uyap
