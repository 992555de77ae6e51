#pragma once

#include "KovenarTemel/Gorev/Bekleyis.h"

#include <deque>

namespace kovenar {

namespace gorev_ic {
struct KilitDurumu;
}

// Holds a lock; the lock goes to the next waiter when this is destroyed.
class KilitTutamaci
{
public:
    KilitTutamaci() = default;
    KilitTutamaci(KilitTutamaci&&) noexcept = default;
    KilitTutamaci& operator=(KilitTutamaci&& diger) noexcept
    {
        std::swap(durum_, diger.durum_);
        return *this;
    }
    ~KilitTutamaci() { birak(); }

    void birak();
    explicit operator bool() const { return durum_ != nullptr; }

private:
    friend class SeriKilit;
    friend struct gorev_ic::KilitDurumu;
    explicit KilitTutamaci(std::shared_ptr<gorev_ic::KilitDurumu> durum)
        : durum_(std::move(durum))
    {}
    std::shared_ptr<gorev_ic::KilitDurumu> durum_;
};

// First come, first served. A cancelled waiter leaves the queue. Not re-entrant.
class SeriKilit
{
public:
    SeriKilit();

    Gorev<KilitTutamaci> al();
    bool mesgul() const;

private:
    std::shared_ptr<gorev_ic::KilitDurumu> durum_;
};

} // namespace kovenar
