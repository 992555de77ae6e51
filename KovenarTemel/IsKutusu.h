#pragma once

#include <functional>
#include <mutex>
#include <vector>

namespace kovenar {

// Work for another thread, handed over in heaps: waking a thread costs more than most of the work.
class IsKutusu
{
public:
    // True when the receiver has to be woken, so that it calls bosalt().
    bool ekle(std::function<void()> is)
    {
        const std::lock_guard kilit(kilit_);
        isler_.push_back(std::move(is));
        return isler_.size() == 1;
    }
    void bosalt()
    {
        std::vector<std::function<void()>> isler;
        {
            const std::lock_guard kilit(kilit_);
            isler.swap(isler_);
        }
        for (const auto& is : isler)
            is();
    }

private:
    std::mutex kilit_;
    std::vector<std::function<void()>> isler_;
};

} // namespace kovenar
