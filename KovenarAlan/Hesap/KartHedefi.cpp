#include "KovenarAlan/Hesap/KartHedefi.h"

namespace kovenar {

QString KartHedefi::pinGerekcesi(const QString& gerekce) const
{
    return ad.isEmpty() ? gerekce : gerekce + u"\nKart: "_s + ad;
}

std::optional<bool> ayniKartMi(const KartHedefi& biri, const KartHedefi& oteki)
{
    if (baskasiMi(biri.sahip, oteki.sahip))
        return false;
    const bool birKisinin = biri.sahip && oteki.sahip;
    // The application may name a certificate anew each time; a card's number stays.
    if (biri.yol == oteki.yol && !biri.seriNo.isEmpty() && !oteki.seriNo.isEmpty() &&
        (biri.yol == KartYolu::surucu || !birKisinin))
        return biri.seriNo == oteki.seriNo;
    return birKisinin ? std::optional(true) : std::nullopt;
}

} // namespace kovenar
