#include "KovenarTemel/Gorev/GorevKapsami.h"

#include <QtGlobal>

#include <algorithm>

namespace kovenar {

namespace {

std::function<void(std::exception_ptr)>& hataDinleyicisi()
{
    static std::function<void(std::exception_ptr)> dinleyici = [](const std::exception_ptr& hata) {
        try {
            std::rethrow_exception(hata);
        } catch (const std::exception& h) {
            qWarning("A task ended with an error: %s", h.what());
        } catch (...) {
            qWarning("A task ended with an unknown error");
        }
    };
    return dinleyici;
}

Gorev<void> hatayiBildirerek(Gorev<void> gorev)
{
    try {
        co_await std::move(gorev);
    } catch (const IptalEdildi&) {
    } catch (...) {
        hataDinleyicisi()(std::current_exception());
    }
}

} // namespace

void gorevHatasiDinle(std::function<void(std::exception_ptr)> dinleyici)
{
    hataDinleyicisi() = std::move(dinleyici);
}

GorevKapsami::~GorevKapsami()
{
    // A destroyed frame may start or end other tasks of this scope while the list is walked.
    while (!liste_->empty()) {
        const auto gidenler = std::exchange(*liste_, {});
        for (const auto& baglam : gidenler)
            baglam->birak();
    }
}

GorevTutamaci GorevKapsami::baslat(Gorev<void> gorev)
{
    return basla(gorev_ic::kokCalistir(hatayiBildirerek(std::move(gorev)), Bekleyis<void>()));
}

GorevTutamaci GorevKapsami::basla(gorev_ic::Kok kok)
{
    const auto baglam = std::make_shared<gorev_ic::Baglam>();
    kok.cerceve.promise().baglam = baglam.get();
    const auto liste = liste_;
    liste->push_back(baglam);
    baglam->bitince([liste, kendi = baglam.get()] {
        std::erase_if(*liste, [kendi](const auto& b) { return b.get() == kendi; });
    });
    baglam->baslat(kok.cerceve);
    return GorevTutamaci(baglam);
}

void GorevKapsami::iptalEt()
{
    const auto hepsi = *liste_;
    for (const auto& baglam : hepsi)
        baglam->iptalEt();
}

Gorev<void> GorevKapsami::bitir()
{
    const auto liste = liste_;
    while (!liste->empty()) {
        const auto baglam = liste->back();
        baglam->iptalEt();
        Bekleyis<void> bitti;
        if (!baglam->bitince([bitti] { bitti.coz(); }))
            continue;
        co_await bitti.iptalde([] {});
    }
}

} // namespace kovenar
