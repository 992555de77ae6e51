#include "KovenarUyap/GovdedenPin.h"

namespace kovenar::uyap {

std::optional<QString> govdedenPin(const UyapJSON& govde)
{
    const auto pin = govde[u"pin"].esnekMetin();
    return pin && pin->size() > 3 ? pin : std::nullopt;
}

} // namespace kovenar::uyap
