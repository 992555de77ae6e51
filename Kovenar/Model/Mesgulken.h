#pragma once

#include "KovenarAlan/Yanit/BelirsizHata.h"
#include "KovenarTemel/Gorev/Gorev.h"

#include <functional>

namespace kovenar::arayuz {

// Runs an action while its owner shows that it is busy, however it ends. Its failure is told before that:
// `hata` is called inside the catch block. Where the action may have been done all the same, `tazele` loads
// anew what the owner shows of it. True when there was no failure.
inline Gorev<bool> mesgulken(Gorev<void> eylem, std::function<void(bool)> mesgul, std::function<void()> hata,
                             std::function<void()> tazele)
{
    bool oldu = false;
    bool belirsiz = false;
    mesgul(true);
    try {
        co_await std::move(eylem);
        oldu = true;
    } catch (const IptalEdildi&) {
        mesgul(false);
        throw;
    } catch (const std::exception& neden) {
        belirsiz = belirsizMi(neden);
        hata();
    }
    mesgul(false);
    if (belirsiz)
        tazele();
    co_return oldu;
}

} // namespace kovenar::arayuz
