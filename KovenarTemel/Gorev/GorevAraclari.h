#pragma once

#include "KovenarTemel/Gorev/GorevKapsami.h"
#include "KovenarTemel/Gorev/SaatPortu.h"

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
Gorev<Kap<T>> sonucunuAl(const YanGorev<T>& yan)
{
    if constexpr (std::is_void_v<T>) {
        co_await yan.yanit.iptalde([] {});
        co_return std::monostate();
    } else {
        co_return co_await yan.yanit.iptalde([] {});
    }
}

// The loser's error is nobody's business.
template <class T>
Gorev<void> kaybedeniBitir(YanGorev<T>& yan)
{
    yan.iptalEt();
    try {
        co_await yan.yanit.iptalde([] {});
    } catch (...) {
    }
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
        // Cancelled while it stood in the queue.
        if (yanit_.cozuldu())
            return;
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
Gorev<std::variant<Kap<A>, Kap<B>>> ilkBiten(Gorev<A> a, Gorev<B> b)
{
    using Sonuc = std::variant<Kap<A>, Kap<B>>;
    co_await iptalNoktasi();
    const Bekleyis<int> ilk;
    YanGorev<A> birinci(gorev_ic::haberVererek(std::move(a), ilk, 0));
    YanGorev<B> ikinci(gorev_ic::haberVererek(std::move(b), ilk, 1));
    const int kazanan = co_await ilk.iptalde([&birinci, &ikinci] {
        birinci.iptalEt();
        ikinci.iptalEt();
    });
    co_await (kazanan == 0 ? gorev_ic::kaybedeniBitir(ikinci) : gorev_ic::kaybedeniBitir(birinci));
    if (kazanan == 0)
        co_return Sonuc(std::in_place_index<0>, co_await gorev_ic::sonucunuAl(birinci));
    co_return Sonuc(std::in_place_index<1>, co_await gorev_ic::sonucunuAl(ikinci));
}

// Awaits a task that the caller's cancellation does not reach: what must run to its end, and clean-up
// that has to wait.
template <class T>
Gorev<T> iptalsiz(Gorev<T> gorev)
{
    YanGorev<T> yan(std::move(gorev));
    co_return co_await yan.yanit.iptalde([] {});
}

// The task's answer, or nothing when the time is over; the task then goes on in `kapsam`.
template <class T>
Gorev<std::optional<Kap<T>>> sinirla(GorevKapsami& kapsam, SaatPortu& saat, Gorev<T> gorev, qint64 sinirMs)
{
    co_await iptalNoktasi();
    const Bekleyis<T> yanit;
    kapsam.baslat(gorev_ic::sonucuAktar(std::move(gorev), yanit));
    auto sonuc = co_await ilkBiten(yanitiBekle(yanit), saat.bekle(sinirMs));
    if (sonuc.index() == 1)
        co_return std::nullopt;
    co_return std::move(std::get<0>(sonuc));
}

// Runs a function on a worker thread. It owns what it touches: once it has begun it runs to its end,
// unheard when the task is cancelled or gone. For a cancelled task it does not begin.
template <class F>
Gorev<std::invoke_result_t<F>> arkaPlanda(F islem, QThreadPool* havuz = QThreadPool::globalInstance())
{
    co_await iptalNoktasi();
    const Bekleyis<std::invoke_result_t<F>> yanit;
    havuz->start(new gorev_ic::HavuzIsi<F>(std::move(islem), yanit));
    co_return co_await yanit;
}

} // namespace kovenar
