#pragma once

#include "KovenarTemel/Gorev/Gorev.h"

#include <functional>

namespace kovenar::arayuz {

// Runs an action while its owner shows that it is busy, however it ends. Its failure is told before that:
// `hata` is called inside the catch block. True when there was none.
inline Gorev<bool> mesgulken(Gorev<void> eylem, std::function<void(bool)> mesgul, std::function<void()> hata)
{
    bool oldu = false;
    mesgul(true);
    try {
        co_await std::move(eylem);
        oldu = true;
    } catch (const IptalEdildi&) {
        mesgul(false);
        throw;
    } catch (...) {
        hata();
    }
    mesgul(false);
    co_return oldu;
}

} // namespace kovenar::arayuz
