#include "KovenarAlan/Hesap/KartHedefi.h"

namespace kovenar {

namespace {

// Their certificates; nothing when one doesn't tell.
std::optional<bool> birlikteBiterMi(const KartHedefi& biri, const KartHedefi& oteki)
{
    // Whoever writes the time may mean another zone.
    constexpr qint64 birGun = 86'400'000;
    return biri.bitis && oteki.bitis ? std::optional(qAbs(*biri.bitis - *oteki.bitis) < birGun)
                                     : std::nullopt;
}

} // namespace

QString KartHedefi::pinGerekcesi(const QString& gerekce) const
{
    return ad.isEmpty() ? gerekce : gerekce + u"\nKart: "_s + ad;
}

std::optional<bool> ayniKartMi(const KartHedefi& biri, const KartHedefi& oteki)
{
    if (baskasiMi(biri.sahip, oteki.sahip))
        return false;
    const bool birKisinin = biri.sahip && oteki.sahip;
    const bool uygulamada = biri.yol == KartYolu::uygulama && oteki.yol == KartYolu::uygulama;
    // The application may name a certificate anew each time.
    if (uygulamada && birKisinin)
        return birlikteBiterMi(biri, oteki).value_or(true);
    if (biri.yol == oteki.yol && !biri.seriNo.isEmpty() && !oteki.seriNo.isEmpty())
        return biri.seriNo == oteki.seriNo;
    return birKisinin ? std::optional(true) : std::nullopt;
}

std::optional<qsizetype> kartiBul(const QList<KartHedefi>& kartlar, const KartHedefi& aranan)
{
    std::optional<qsizetype> bulunan;
    for (qsizetype i = 0; i < kartlar.size(); ++i) {
        if (!ayniKartMi(kartlar[i], aranan).value_or(false))
            continue;
        if (birlikteBiterMi(kartlar[i], aranan).value_or(false))
            return i;
        if (!bulunan)
            bulunan = i;
    }
    return bulunan;
}

} // namespace kovenar
