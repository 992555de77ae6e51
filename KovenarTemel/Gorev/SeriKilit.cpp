#include "KovenarTemel/Gorev/SeriKilit.h"

#include <map>

namespace kovenar {

struct gorev_ic::KilitDurumu : std::enable_shared_from_this<KilitDurumu>
{
    bool mesgul = false;
    std::multimap<int, Bekleyis<KilitTutamaci>> bekleyenler;

    void siradakineVer()
    {
        while (!bekleyenler.empty()) {
            const auto bekleyen = bekleyenler.extract(bekleyenler.begin());
            KilitTutamaci tutamac(shared_from_this());
            if (bekleyen.mapped().coz(std::move(tutamac)))
                return;
            tutamac.durum_ = nullptr;
        }
        mesgul = false;
    }
};

void KilitTutamaci::birak()
{
    if (const auto durum = std::exchange(durum_, nullptr))
        durum->siradakineVer();
}

SeriKilit::SeriKilit()
    : durum_(std::make_shared<gorev_ic::KilitDurumu>())
{}

bool SeriKilit::mesgul() const
{
    return durum_->mesgul;
}

Gorev<KilitTutamaci> SeriKilit::al(int sira, KilitTutamaci eldeki)
{
    co_await iptalNoktasi();
    if (!durum_->mesgul) {
        durum_->mesgul = true;
        co_return KilitTutamaci(durum_);
    }
    const Bekleyis<KilitTutamaci> yer;
    durum_->bekleyenler.emplace(sira, yer);
    eldeki.birak();
    co_return co_await yer;
}

} // namespace kovenar
