#include "KovenarAlan/Hesap/KartHedefi.h"

#include <algorithm>

namespace kovenar {

namespace {

QList<qint64> bitisleri(const KartHedefi& kart)
{
    return kart.bitisler.isEmpty() && kart.bitis ? QList{*kart.bitis} : kart.bitisler;
}

// No certificate of the one ends with one of the other's. Whoever writes the time may mean another zone.
bool ayriBiterMi(const KartHedefi& biri, const KartHedefi& oteki)
{
    const auto birlikte = [](qint64 bitis, qint64 otekinin) { return qAbs(bitis - otekinin) < 172'800'000; };
    const QList<qint64> birinin = bitisleri(biri);
    const QList<qint64> otekinin = bitisleri(oteki);
    return !birinin.isEmpty() && !otekinin.isEmpty() &&
           std::ranges::find_first_of(birinin, otekinin, birlikte) == birinin.end();
}

// Driver and application each name a card in their own way.
bool numaraliMi(const KartHedefi& biri, const KartHedefi& oteki)
{
    return biri.yol == oteki.yol && !biri.seriNo.isEmpty() && !oteki.seriNo.isEmpty();
}

} // namespace

QString KartHedefi::pinGerekcesi(const QString& gerekce) const
{
    return ad.isEmpty() ? gerekce : gerekce + u"\nKart: "_s + ad;
}

bool ayniKartMi(const KartHedefi& biri, const KartHedefi& oteki)
{
    return ((biri.sahip && oteki.sahip) || numaraliMi(biri, oteki)) && !baskaKartMi(biri, oteki);
}

bool baskaKartMi(const KartHedefi& biri, const KartHedefi& oteki)
{
    if (baskasiMi(biri.sahip, oteki.sahip))
        return true;
    const bool birKisinin = biri.sahip && oteki.sahip;
    // The application may name a certificate anew each time.
    if (birKisinin && biri.yol == KartYolu::uygulama && oteki.yol == KartYolu::uygulama)
        return ayriBiterMi(biri, oteki);
    if (numaraliMi(biri, oteki))
        return biri.seriNo != oteki.seriNo;
    // One card may hold several certificates: another end proves nothing unless all are known.
    const bool hepsiBelli = !(biri.bitisler + oteki.bitisler).isEmpty();
    return birKisinin && hepsiBelli && ayriBiterMi(biri, oteki);
}

std::optional<qsizetype> kartiBul(const QList<KartHedefi>& kartlar, const KartHedefi& aranan)
{
    std::optional<qsizetype> bulunan;
    for (qsizetype i = 0; i < kartlar.size(); ++i) {
        if (!ayniKartMi(kartlar[i], aranan))
            continue;
        if (!ayriBiterMi(kartlar[i], aranan))
            return i;
        if (!bulunan)
            bulunan = i;
    }
    return bulunan;
}

} // namespace kovenar
