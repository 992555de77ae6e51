/*
 * Waits in slices, and converts between time points and milliseconds. bekle() arms a timer for
 * each slice; uykudaDaBekle() builds on it and compares each slice with the clock.
 */
#include "KovenarTemel/Gorev/SaatPortu.h"

#include "KovenarTemel/Gorev/Bekleyis.h"

#include <QTimer>

#include <algorithm>
#include <cmath>

namespace kovenar {

Gorev<void> SaatPortu::bekle(qint64 ms)
{
    // Keeps each slice within the int that QTimer takes: 2,500,000,000 ms runs as two full slices
    // and one of 500,000,000.
    constexpr qint64 enUzun = 1'000'000'000;
    while (ms >= 1) {
        const int parca = int(std::min(ms, enUzun));
        Bekleyis<void> doldu;
        QTimer zamanlayici;
        zamanlayici.setSingleShot(true);
        // The other types may end a twentieth too early: too soon for the portals.
        zamanlayici.setTimerType(Qt::PreciseTimer);
        QObject::connect(&zamanlayici, &QTimer::timeout, &zamanlayici, [doldu] { doldu.coz(); });
        zamanlayici.start(parca);
        co_await doldu;
        ms -= parca;
    }
}

Gorev<void> SaatPortu::uykudaDaBekle(qint64 ms)
{
    constexpr qint64 yoklama = 5'000;
    while (ms >= 1) {
        const auto once = simdiMs();
        const auto parca = std::min(ms, yoklama);
        co_await bekle(parca);
        // The larger of the two counts: if the computer slept 60 s during a 5 s slice, 60 s come
        // off, and a clock set back still costs the slice.
        ms -= std::max(parca, simdiMs() - once);
    }
}

qint64 SaatPortu::simdiMs() const
{
    return msYap(simdi());
}

qint64 msYap(SaatPortu::An an)
{
    using Ms = std::chrono::duration<double, std::milli>;
    return std::llround(std::chrono::duration_cast<Ms>(an.time_since_epoch()).count());
}

SaatPortu::An andanMs(qint64 ms)
{
    return SaatPortu::An(std::chrono::milliseconds(ms));
}

} // namespace kovenar
