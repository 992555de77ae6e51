#pragma once

#include "KovenarAlan/Portlar.h"

namespace kovenar::altyapi {

// Makes a secret unusable for good: an item that cannot be deleted is overwritten with no bytes, which
// every reader takes for "none". False when it may come back with the next start: the caller must say so.
[[nodiscard]] bool sirriSil(KasaPortu& kasa, const QString& hesap);

} // namespace kovenar::altyapi
