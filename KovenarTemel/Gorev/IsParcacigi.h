#pragma once

#include "KovenarTemel/Gorev/GorevAraclari.h"

#include <condition_variable>
#include <deque>
#include <thread>

namespace kovenar {

// One thread of its own for work that must always run on the same one (a card driver). Jobs run in the
// order in which they came; the destructor finishes what is queued.
class IsParcacigi
{
public:
    IsParcacigi();
    IsParcacigi(const IsParcacigi&) = delete;
    IsParcacigi& operator=(const IsParcacigi&) = delete;
    ~IsParcacigi();

    template <class F>
    Gorev<std::invoke_result_t<F>> calistir(F islem)
    {
        co_await iptalNoktasi();
        const Bekleyis<std::invoke_result_t<F>> yanit;
        auto is = std::make_shared<gorev_ic::HavuzIsi<F>>(std::move(islem), yanit);
        gonder([is] { is->run(); });
        co_return co_await yanit;
    }
    // For clean-up from a destructor: nobody waits for it.
    void gonder(std::function<void()> islem);

private:
    void dongu();

    std::mutex kilit_;
    std::condition_variable uyan_;
    std::deque<std::function<void()>> isler_;
    bool bitiyor_ = false;
    std::thread parcacik_;
};

} // namespace kovenar
