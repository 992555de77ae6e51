#pragma once

#include "KovenarTemel/Metin/Metin.h"

#include <functional>
#include <optional>

namespace kovenar {

// The origins of the state's portals.
struct PortalAdresleri
{
    using Ortam = std::function<std::optional<QString>(const char*)>;

    QString uyap;
    QString uets;
    QString vatandas;
    // The lawyer portal's origin was set from outside: no other address is the portal's then.
    bool uyapAyarli = false;

    // TZ_UYAP_KOKU, TZ_UETS_KOKU and TZ_VATANDAS_KOKU replace the public origins. An unusable value leads
    // nowhere: a mistyped test setting must not reach a real portal.
    static PortalAdresleri ortamdan(const Ortam& ortam);
    // Read from the environment once.
    static const PortalAdresleri& guncel();

    bool operator==(const PortalAdresleri&) const = default;
};

} // namespace kovenar
