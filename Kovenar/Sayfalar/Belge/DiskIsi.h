#pragma once

#include "KovenarTemel/Gorev/GorevAraclari.h"

#include <QSemaphore>

namespace kovenar::arayuz {

// How long the main thread may wait for a disk: one that is there has answered by then, and what she clicked
// happens at once.
constexpr int diskYanitiMs = 250;

// Asks one of the user's disks, which may be a share that hangs: the pool's other work goes on then. Waits
// here for at most `hemenMs`.
template <class F>
Bekleyis<std::invoke_result_t<F>> diskeSor(F islem, int hemenMs)
{
    const Bekleyis<std::invoke_result_t<F>> yanit;
    const auto bitti = std::make_shared<QSemaphore>();
    auto* havuz = QThreadPool::globalInstance();
    havuz->start([islem = std::move(islem), yanit, bitti, havuz]() mutable {
        havuz->releaseThread();
        try {
            yanit.coz(islem());
        } catch (...) {
            yanit.hataVer(std::current_exception());
        }
        havuz->reserveThread();
        bitti->release();
    });
    bitti->tryAcquire(1, hemenMs);
    return yanit;
}

// The same as a task, which alone waits for the rest of the time.
template <class F>
Gorev<std::invoke_result_t<F>> diskte(F islem, int hemenMs = 0)
{
    co_await iptalNoktasi();
    co_return co_await diskeSor(std::move(islem), hemenMs);
}

} // namespace kovenar::arayuz
