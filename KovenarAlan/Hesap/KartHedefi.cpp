#include "KovenarAlan/Hesap/KartHedefi.h"

#include <algorithm>

namespace kovenar {

namespace {

QList<qint64> bitisleri(const KartHedefi& kart)
{
    return kart.bitisler.isEmpty() && kart.bitis ? QList{*kart.bitis} : kart.bitisler;
}

// Whoever writes the time may mean another zone.
constexpr qint64 birGun = 86'400'000;

// One of their certificates each; nothing when one doesn't tell.
std::optional<bool> birlikteBiterMi(const KartHedefi& biri, const KartHedefi& oteki, qint64 pay = birGun)
{
    const QList<qint64> otekinin = bitisleri(oteki);
    const QList<qint64> birinin = bitisleri(biri);
    if (birinin.isEmpty() || otekinin.isEmpty())
        return std::nullopt;
    return std::ranges::any_of(birinin, [&](qint64 bitis) {
        return std::ranges::any_of(otekinin, [&](qint64 b) { return qAbs(b - bitis) < pay; });
    });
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
    if (!birKisinin)
        return std::nullopt;
    // One card may hold several certificates: another end proves nothing unless all are known.
    const bool hepsiBelli = biri.yol != oteki.yol && !(biri.bitisler + oteki.bitisler).isEmpty();
    return !hepsiBelli || birlikteBiterMi(biri, oteki, 2 * birGun).value_or(true);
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
