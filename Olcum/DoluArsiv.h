#pragma once

#include "KovenarHizmetler/Arsivli/YerelArsivHizmeti.h"

namespace kovenar::olcum {

// A case's document list as the portal gives it.
JSONDegeri evrakListesi(int adet);

// Connects a lawyer and stores so many documents for her, twenty to a case. The key is the archive's.
void arsiviDoldur(hizmet::YerelArsivHizmeti& servis, const QByteArray& anahtar, qint64 evrak);

} // namespace kovenar::olcum
