#pragma once

#include <chrono>
#include <functional>
#include <iterator>
#include <mutex>
#include <vector>

namespace kovenar {

// Work for another thread, handed over in heaps: waking a thread costs more than most of the work.
class IsKutusu
{
public:
    using Saat = std::chrono::steady_clock;

    // True when the receiver has to be woken, so that it calls bosalt().
    bool ekle(std::function<void()> is)
    {
        const std::lock_guard kilit(kilit_);
        isler_.push_back(std::move(is));
        return isler_.size() == 1;
    }
    // True when the time was over first: it has to be called again for the rest.
    bool bosalt(Saat::duration sure = Saat::duration::max())
    {
        std::vector<std::function<void()>> isler;
        {
            const std::lock_guard kilit(kilit_);
            isler.swap(isler_);
        }
        const auto bas = Saat::now();
        for (auto is = isler.begin(); is != isler.end(); ++is) {
            if (Saat::now() - bas > sure) {
                const std::lock_guard kilit(kilit_);
                isler_.insert(isler_.begin(), std::move_iterator(is), std::move_iterator(isler.end()));
                return true;
            }
            (*is)();
        }
        return false;
    }

private:
    std::mutex kilit_;
    std::vector<std::function<void()>> isler_;
};

} // namespace kovenar
