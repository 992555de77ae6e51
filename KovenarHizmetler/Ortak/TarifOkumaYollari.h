#pragma once

#include "KovenarUyap/Avukat/UcTarifi.h"

namespace kovenar::hizmet {

// Whether one of the portal's paths (a query may follow) is the recipe's for an operation that only reads and
// costs nothing.
bool tarifOkuyorMu(const uyap::UcTarifi& tarif, const QString& portalYolu);

} // namespace kovenar::hizmet
