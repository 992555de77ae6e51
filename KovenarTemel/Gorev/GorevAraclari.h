#pragma once

#include "KovenarTemel/Gorev/GorevKapsami.h"
#include "KovenarTemel/Zaman/SaatPortu.h"

#include <QScopeGuard>
#include <QThreadPool>

namespace kovenar {

namespace gorev_ic {

template <class T>
Gorev<T> haberVererek(Gorev<T> gorev, Bekleyis<int> ilk, int sira)
{
    const auto bitince = qScopeGuard([&] { ilk.coz(sira); });
    co_return co_await std::move(gorev);
}

template <class T>
Gorev<void> sonucuAktar(Gorev<T> gorev, Bekleyis<T> yanit)
{
    try {
        if constexpr (std::is_void_v<T>) {
            co_await std::move(gorev);
            yanit.coz();
        } else {
            yanit.coz(co_await std::move(gorev));
        }
    } catch (...) {
        if (!yanit.hataVer(std::current_exception()))
            throw;
    }
}

template <class T>
Gorev<T> yanitiBekle(Bekleyis<T> yanit)
{
    co_return co_await yanit;
}

template <class F>
class HavuzIsi final : public QRunnable
{
public:
    using Sonuc = std::invoke_result_t<F>;

    HavuzIsi(F islem, Bekleyis<Sonuc> yanit)
        : islem_(std::move(islem))
        , yanit_(std::move(yanit))
    {}
    void run() override
    {
        try {
            if constexpr (std::is_void_v<Sonuc>) {
                islem_();
                yanit_.coz();
            } else {
                yanit_.coz(islem_());
            }
        } catch (...) {
            yanit_.hataVer(std::current_exception());
        }
    }

private:
    F islem_;
    Bekleyis<Sonuc> yanit_;
};

} // namespace gorev_ic

// Runs both; the first that ends decides, by value or by error. The other is cancelled and awaited.
template <class A, class B>
Gorev<std::variant<gorev_ic::Kap<A>, gorev_ic::Kap<B>>> ilkBiten(Gorev<A> a, Gorev<B> b)
{
    using Sonuc = std::variant<gorev_ic::Kap<A>, gorev_ic::Kap<B>>;
    const Bekleyis<int> ilk;
    gorev_ic::YanGorev<A> birinci(gorev_ic::haberVererek(std::move(a), ilk, 0));
    gorev_ic::YanGorev<B> ikinci(gorev_ic::haberVererek(std::move(b), ilk, 1));
    const auto hicbiri = [] {};
    const int kazanan = co_await ilk.iptalde([&birinci, &ikinci] {
        birinci.iptalEt();
        ikinci.iptalEt();
    });
    const auto bosver = [](const std::exception_ptr&) {};
    if (kazanan == 0) {
        ikinci.iptalEt();
        try {
            co_await ikinci.yanit.iptalde(hicbiri);
        } catch (...) {
            bosver(std::current_exception());
        }
        if constexpr (std::is_void_v<A>) {
            co_await birinci.yanit.iptalde(hicbiri);
            co_return Sonuc(std::in_place_index<0>);
        } else {
            co_return Sonuc(std::in_place_index<0>, co_await birinci.yanit.iptalde(hicbiri));
        }
    }
    birinci.iptalEt();
    try {
        co_await birinci.yanit.iptalde(hicbiri);
    } catch (...) {
        bosver(std::current_exception());
    }
    if constexpr (std::is_void_v<B>) {
        co_await ikinci.yanit.iptalde(hicbiri);
        co_return Sonuc(std::in_place_index<1>);
    } else {
        co_return Sonuc(std::in_place_index<1>, co_await ikinci.yanit.iptalde(hicbiri));
    }
}

// Awaits a task that the caller's cancellation does not reach: what must run to its end, and clean-up
// that has to wait.
template <class T>
Gorev<T> iptalsiz(Gorev<T> gorev)
{
    gorev_ic::YanGorev<T> yan(std::move(gorev));
    co_return co_await yan.yanit.iptalde([] {});
}

// The task's answer, or nothing when the time is over; the task then goes on in `kapsam`.
template <class T>
Gorev<std::optional<gorev_ic::Kap<T>>> sinirla(GorevKapsami& kapsam, SaatPortu& saat, Gorev<T> gorev,
                                               qint64 sinirMs)
{
    const Bekleyis<T> yanit;
    kapsam.baslat(gorev_ic::sonucuAktar(std::move(gorev), yanit));
    auto sonuc = co_await ilkBiten(gorev_ic::yanitiBekle(yanit), saat.bekle(sinirMs));
    if (sonuc.index() == 1)
        co_return std::nullopt;
    co_return std::move(std::get<0>(sonuc));
}

// Runs a function on a worker thread. It owns what it touches: when the task is cancelled or gone, the
// function still runs to its end, unheard.
template <class F>
Gorev<std::invoke_result_t<F>> arkaPlanda(F islem)
{
    const Bekleyis<std::invoke_result_t<F>> yanit;
    QThreadPool::globalInstance()->start(new gorev_ic::HavuzIsi<F>(std::move(islem), yanit));
    co_return co_await yanit;
}

} // namespace kovenar
