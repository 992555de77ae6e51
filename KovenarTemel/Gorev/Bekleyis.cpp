/*
 * Brings an answer from the thread that gives it to the coroutine waiting on the main thread, and
 * reports errors that nobody took. bekle and coz meet under one mutex: either the answer came
 * first and the frame goes on without suspending, or the frame is stored and uyandir queues its
 * resumption.
 */
#include "KovenarTemel/Gorev/Bekleyis.h"

#include <QtGlobal>

#include <stdexcept>

namespace kovenar {

namespace {

std::function<void(std::exception_ptr)>& hataDinleyicisi()
{
    static std::function<void(std::exception_ptr)> dinleyici = [](const std::exception_ptr& hata) {
        try {
            std::rethrow_exception(hata);
        } catch (const std::exception& h) {
            qWarning("A task ended with an error: %s", h.what());
        } catch (...) {
            qWarning("A task ended with an unknown error");
        }
    };
    return dinleyici;
}

} // namespace

void gorevHatasiDinle(std::function<void(std::exception_ptr)> dinleyici)
{
    hataDinleyicisi() = std::move(dinleyici);
}

namespace gorev_ic {

BekleyisTemeli::~BekleyisTemeli()
{
    if (!bildir_)
        return;
    try {
        hataVarsaFirlat();
    } catch (const IptalEdildi&) {
    } catch (...) {
        hataDinleyicisi()(std::current_exception());
    }
}

void BekleyisTemeli::hataVarsaFirlat()
{
    // Whoever asks for the result has heard of the error, so the destructor stays silent
    // afterwards.
    bildir_ = false;
    if (hata_)
        std::rethrow_exception(hata_);
}

bool BekleyisTemeli::bekle(std::coroutine_handle<> cerceve, Baglam* baglam)
{
    const std::lock_guard kilit(kilit_);
    if (cerceve_)
        throw std::logic_error("A Bekleyis is awaited by two tasks");
    if (cozuldu_)
        return false;
    cerceve_ = cerceve;
    baglam_ = baglam->shared_from_this();
    return true;
}

void BekleyisTemeli::vazgec()
{
    // Declared before the lock, so the reference is dropped after the mutex is released.
    std::shared_ptr<Baglam> baglam;
    const std::lock_guard kilit(kilit_);
    cerceve_ = nullptr;
    baglam.swap(baglam_);
}

void BekleyisTemeli::uyandir()
{
    anaDongude([kendi = shared_from_this()] {
        std::coroutine_handle<> cerceve;
        std::shared_ptr<Baglam> baglam;
        {
            // The frame is taken here, when the queued call runs: if its wait was destroyed
            // meanwhile, vazgec has cleared it and nothing is resumed.
            const std::lock_guard kilit(kendi->kilit_);
            std::swap(cerceve, kendi->cerceve_);
            baglam.swap(kendi->baglam_);
        }
        if (cerceve)
            baglam->devamEt(cerceve);
    });
}

} // namespace gorev_ic
} // namespace kovenar
