#pragma once

#include "KovenarTemel/Gorev/GorevKapsami.h"

#include <QCoreApplication>
#include <QDeadlineTimer>
#include <QEventLoop>
#include <QThread>
#include <QTimer>

#include <stdexcept>

namespace kovenar::deneme {

// Turns the event loop until it has nothing left to do.
inline void dondur()
{
    for (int i = 0; i < 20; ++i) {
        QCoreApplication::processEvents();
        QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
    }
}

// Turns the event loop until the condition holds; false after `sinirMs`. Sleeps between events; the timer
// wakes it for a condition that changes without one.
template <class F>
bool dondur(F kosul, int sinirMs = 5000)
{
    const QDeadlineTimer sinir(sinirMs);
    QTimer uyandiran;
    uyandiran.start(5);
    while (!kosul()) {
        if (sinir.hasExpired())
            return false;
        QCoreApplication::processEvents(QEventLoop::AllEvents | QEventLoop::WaitForMoreEvents);
        QCoreApplication::processEvents(QEventLoop::AllEvents, 5);
    }
    return true;
}

// Runs a task to its end from plain test code.
template <class T>
T bekle(Gorev<T> gorev, int sinirMs = 30000)
{
    GorevKapsami kapsam;
    std::exception_ptr hata;
    std::optional<Kap<T>> sonuc;
    kapsam.baslat([](Gorev<T> g, std::exception_ptr& h, std::optional<Kap<T>>& s) -> Gorev<void> {
        try {
            if constexpr (std::is_void_v<T>) {
                co_await std::move(g);
                s.emplace();
            } else {
                s.emplace(co_await std::move(g));
            }
        } catch (...) {
            h = std::current_exception();
        }
    }(std::move(gorev), hata, sonuc));
    if (!dondur([&] { return hata || sonuc; }, sinirMs))
        throw std::runtime_error("The task did not end in time");
    if (hata)
        std::rethrow_exception(hata);
    if constexpr (!std::is_void_v<T>)
        return std::move(*sonuc);
}

} // namespace kovenar::deneme
