/*
 * Runs queued jobs one at a time on one thread. gonder() appends under the mutex and wakes
 * dongu(), which returns only when the end flag is set and the queue is empty.
 */
#include "KovenarTemel/Gorev/IsParcacigi.h"

namespace kovenar {

IsParcacigi::IsParcacigi()
    : parcacik_([this] { dongu(); })
{}

IsParcacigi::~IsParcacigi()
{
    {
        // Set under the mutex, or the thread could test the condition, miss the flag and sleep on.
        const std::lock_guard kilit(kilit_);
        bitiyor_ = true;
    }
    uyan_.notify_one();
    parcacik_.join();
}

void IsParcacigi::gonder(std::function<void()> islem)
{
    {
        const std::lock_guard kilit(kilit_);
        isler_.push_back(std::move(islem));
    }
    uyan_.notify_one();
}

void IsParcacigi::dongu()
{
    std::unique_lock kilit(kilit_);
    while (true) {
        uyan_.wait(kilit, [this] { return bitiyor_ || !isler_.empty(); });
        if (isler_.empty())
            return;
        auto islem = std::move(isler_.front());
        isler_.pop_front();
        kilit.unlock();
        islem();
        // Frees the job's captures while the mutex is open, so their destructors may call
        // gonder().
        islem = nullptr;
        kilit.lock();
    }
}

} // namespace kovenar
