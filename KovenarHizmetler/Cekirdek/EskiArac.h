#pragma once

#include "KovenarAlan/Json/JSONDegeri.h"
#include "KovenarTemel/Http/HTTPIstemciPortu.h"

namespace kovenar::hizmet {

// Looks for an older agent of the same product line on this computer. Never fails.
class EskiArac
{
public:
    static constexpr int varsayilanPort = 7700;

    // Its display name with the version, when one answers.
    static Gorev<std::optional<QString>> ara(HTTPIstemciPortu& http, int port);
    static std::optional<QString> tani(const JSONDegeri& yanit);
};

} // namespace kovenar::hizmet
