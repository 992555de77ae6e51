#pragma once

#include "KovenarTemel/Gorev/SaatPortu.h"
#include "KovenarUyap/WebOturumu/WebOturumuPortu.h"

#include <functional>

namespace kovenar::uyap {

// Loads a portal's page, up to four times while the failure may pass. False when it stays away; throws
// SayfaHatasi when the page is closed. `beklerken` hears the number of each try that will be repeated.
Gorev<bool> tekrarliAc(std::shared_ptr<WebOturumuPortu> sayfa, QUrl adres, SaatPortu& saat,
                       std::function<void(int)> beklerken = {});

} // namespace kovenar::uyap
