/*
 * Hands a limited number of places to waiting tasks. al() takes a free place or queues; a handle
 * that ends passes its place straight to the first waiter, and the free count grows only when
 * nobody takes it.
 */
#include "KovenarTemel/Gorev/SeriKilit.h"

#include <map>

namespace kovenar {

struct gorev_ic::KilitDurumu : std::enable_shared_from_this<KilitDurumu>
{
    int bos;
    std::multimap<int, Bekleyis<KilitTutamaci>> bekleyenler;

    void siradakineVer()
    {
        while (!bekleyenler.empty()) {
            const auto bekleyen = bekleyenler.extract(bekleyenler.begin());
            KilitTutamaci tutamac(shared_from_this());
            if (bekleyen.mapped().coz(std::move(tutamac)))
                return;
            // Emptied by hand, or its destructor would enter this function again through birak().
            tutamac.durum_ = nullptr;
        }
        ++bos;
    }
};

void KilitTutamaci::birak()
{
    if (const auto durum = std::exchange(durum_, nullptr))
        durum->siradakineVer();
}

SeriKilit::SeriKilit(int yer)
    : durum_(std::make_shared<gorev_ic::KilitDurumu>())
{
    durum_->bos = yer;
}

bool SeriKilit::mesgul() const
{
    return durum_->bos == 0;
}

Gorev<KilitTutamaci> SeriKilit::al(int sira, KilitTutamaci eldeki)
{
    co_await iptalNoktasi();
    if (durum_->bos > 0) {
        --durum_->bos;
        co_return KilitTutamaci(durum_);
    }
    const Bekleyis<KilitTutamaci> yer;
    // Queued before the held place is given back, so that birak() picks between this caller and
    // the others by `sira`.
    durum_->bekleyenler.emplace(sira, yer);
    eldeki.birak();
    co_return co_await yer;
}

} // namespace kovenar
