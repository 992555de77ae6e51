#include "KovenarTemel/Gorev/SeriKilit.h"

namespace kovenar {

struct gorev_ic::KilitDurumu : std::enable_shared_from_this<KilitDurumu>
{
    bool mesgul = false;
    std::deque<Bekleyis<KilitTutamaci>> bekleyenler;

    void siradakineVer()
    {
        while (!bekleyenler.empty()) {
            const auto bekleyen = std::move(bekleyenler.front());
            bekleyenler.pop_front();
            KilitTutamaci tutamac(shared_from_this());
            if (bekleyen.coz(std::move(tutamac)))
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

Gorev<KilitTutamaci> SeriKilit::al()
{
    co_await iptalNoktasi();
    if (!durum_->mesgul) {
        durum_->mesgul = true;
        co_return KilitTutamaci(durum_);
    }
    const Bekleyis<KilitTutamaci> sira;
    durum_->bekleyenler.push_back(sira);
    co_return co_await sira;
}

} // namespace kovenar
