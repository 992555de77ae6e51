/*
 * Keeps time as a plain number and parks each coroutine that waits in bekle() until ilerlet() has
 * moved the number to its end time.
 */
#pragma once

#include "KovenarTemel/Gorev/Bekleyis.h"
#include "KovenarTemel/Gorev/SaatPortu.h"

#include <vector>

namespace kovenar::deneme {

// A clock that stands until a test moves it.
class ElleSaat : public SaatPortu
{
public:
    explicit ElleSaat(qint64 ms = 1'760'000'000'000)
        : simdi_(ms)
    {}

    An simdi() const override { return andanMs(simdi_); }
    Gorev<void> bekle(qint64 ms) override
    {
        if (ms < 1)
            co_return;
        const Bekleyis<void> doldu;
        beklemeler_.push_back({simdi_ + ms, doldu});
        co_await doldu;
    }

    void ilerlet(qint64 ms)
    {
        simdi_ += ms;
        std::erase_if(beklemeler_, [this](const Bekleme& b) {
            // An end time equal to the present counts as reached: after bekle(100), ilerlet(99)
            // leaves the wait standing and ilerlet(1) ends it.
            if (b.bitis > simdi_)
                return false;
            b.doldu.coz();
            return true;
        });
    }
    // Entries that are resolved but still listed are not counted.
    std::size_t bekleyenSayisi() const
    {
        std::size_t sayi = 0;
        for (const auto& b : beklemeler_)
            sayi += b.doldu.cozuldu() ? 0 : 1;
        return sayi;
    }

private:
    struct Bekleme
    {
        qint64 bitis;
        Bekleyis<void> doldu;
    };
    qint64 simdi_;
    std::vector<Bekleme> beklemeler_;
};

} // namespace kovenar::deneme
