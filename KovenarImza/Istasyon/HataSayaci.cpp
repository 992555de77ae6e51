/*
 * Counts failed requests per address in a window that begins with the first failure, and reports
 * an address once twenty fall into it.
 */
#include "KovenarImza/Istasyon/HataSayaci.h"

#include <cstdlib>

namespace kovenar::imza {

namespace {

constexpr int enCokHata = 20;
constexpr qint64 pencereMs = 60'000;
constexpr qsizetype enCokAdres = 2000;

} // namespace

bool HataSayaci::cokHataliMi(const QString& adres) const
{
    const Sayac sayac = sayaclar_.value(adres);
    // A clock that was set back must not prolong it.
    return sayac.n >= enCokHata && std::abs(saat_.simdiMs() - sayac.zaman) < pencereMs;
}

void HataSayaci::hataSay(const QString& adres)
{
    const qint64 simdi = saat_.simdiMs();
    Sayac& sayac = sayaclar_[adres];
    if (sayac.n == 0 || std::abs(simdi - sayac.zaman) > pencereMs)
        sayac = {0, simdi};
    ++sayac.n;
    // Past 2000 addresses every count starts over, so the table can't grow without end.
    if (sayaclar_.size() > enCokAdres)
        sayaclar_.clear();
}

} // namespace kovenar::imza
