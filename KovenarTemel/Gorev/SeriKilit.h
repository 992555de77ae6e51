#pragma once

#include "KovenarTemel/Gorev/Bekleyis.h"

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

// The lowest `sira` first, and in it first come, first served. A cancelled waiter leaves the queue. Not
// re-entrant.
class SeriKilit
{
public:
    // `yer`: so many hold it at once.
    explicit SeriKilit(int yer = 1);

    // `eldeki`: this lock, held by the caller, who lets those pass that wait in front of `sira`.
    Gorev<KilitTutamaci> al(int sira = 0, KilitTutamaci eldeki = {});
    bool mesgul() const;

private:
    std::shared_ptr<gorev_ic::KilitDurumu> durum_;
};

} // namespace kovenar
