#pragma once

#include "KovenarUyap/Avukat/UcTarifi.h"

namespace kovenar::hizmet {

// Whether one of the portal's paths (a query may follow) is the recipe's only for operations that read and
// cost nothing: some may differ in their query alone.
bool tarifOkuyorMu(const uyap::UcTarifi& tarif, const QString& portalYolu);

} // namespace kovenar::hizmet
