#pragma once

#include "KovenarTemel/Gorev/Bekleyis.h"

#include <QScopeGuard>

#include <vector>

namespace kovenar {

namespace gorev_ic {

// The outermost frame of a started task.
struct Kok
{
    struct promise_type
    {
        Baglam* baglam = nullptr;
        Kok get_return_object() noexcept
        {
            return {std::coroutine_handle<promise_type>::from_promise(*this)};
        }
        std::suspend_always initial_suspend() const noexcept { return {}; }
        std::suspend_always final_suspend() const noexcept { return {}; }
        void return_void() const noexcept {}
        void unhandled_exception() const noexcept { std::terminate(); }
    };
    std::coroutine_handle<promise_type> cerceve;
};

// Runs the task and hands its result to `yanit`, after the task's frames are gone. Cancellation is the answer
// of a task that is destroyed first.
template <class T>
Kok kokCalistir(Gorev<T> gorev, Bekleyis<T> yanit)
{
    const auto yanitsizKalmasin = qScopeGuard([&yanit] {
        if (!yanit.cozuldu())
            yanit.iptalEt();
    });
    std::exception_ptr hata;
    std::optional<Kap<T>> sonuc;
    {
        Gorev<T> yerel = std::move(gorev);
        try {
            if constexpr (std::is_void_v<T>) {
                co_await std::move(yerel);
                sonuc.emplace();
            } else {
                sonuc.emplace(co_await std::move(yerel));
            }
        } catch (...) {
            hata = std::current_exception();
        }
    }
    if (hata)
        yanit.hataVer(hata);
    else
        yanit.coz(std::move(*sonuc));
}

} // namespace gorev_ic

// A local of a task: runs another task beside it, with a flag of its own; gone with this object.
template <class T>
class YanGorev
{
public:
    explicit YanGorev(Gorev<T> gorev)
    {
        const auto kok = gorev_ic::kokCalistir(std::move(gorev), yanit);
        kok.cerceve.promise().baglam = baglam_.get();
        baglam_->baslat(kok.cerceve);
    }
    YanGorev(const YanGorev&) = delete;
    YanGorev& operator=(const YanGorev&) = delete;
    ~YanGorev() { baglam_->birak(); }

    void iptalEt() { baglam_->iptalEt(); }

    const Bekleyis<T> yanit;

private:
    std::shared_ptr<gorev_ic::Baglam> baglam_ =
        std::make_shared<gorev_ic::Baglam>(gorev_ic::Baglam::calisan());
};

// A started task, for cancelling it from outside. A copy may outlive the task.
class GorevTutamaci
{
public:
    GorevTutamaci() = default;
    explicit GorevTutamaci(std::weak_ptr<gorev_ic::Baglam> baglam)
        : baglam_(std::move(baglam))
    {}
    void iptalEt() const
    {
        if (const auto baglam = baglam_.lock())
            baglam->iptalEt();
    }
    bool suruyor() const { return !baglam_.expired(); }

private:
    std::weak_ptr<gorev_ic::Baglam> baglam_;
};

// Owns started tasks. Keep it as the last member of their owner: its destruction destroys the frames
// that still wait, with their locals, so that no task touches a dead owner.
class GorevKapsami
{
public:
    GorevKapsami() = default;
    GorevKapsami(const GorevKapsami&) = delete;
    GorevKapsami& operator=(const GorevKapsami&) = delete;
    ~GorevKapsami() { birak(); }

    // Runs the task up to its first wait before it returns; `disari` gets its handle before that.
    GorevTutamaci baslat(Gorev<void> gorev, GorevTutamaci* disari = nullptr);

    // Runs the task here and gives its answer: the task survives the frame that awaits it, which then
    // only sets its flag, as a cancelled caller does. When this scope goes first, the caller
    // gets IptalEdildi.
    template <class T>
    Gorev<T> yurut(Gorev<T> gorev, GorevTutamaci* disari = nullptr)
    {
        const Bekleyis<T> yanit;
        yanit.duyulmazsaBildir();
        const auto tutamac = basla(gorev_ic::kokCalistir(std::move(gorev), yanit), disari);
        return bekle(yanit, Birakinca{tutamac});
    }

    void iptalEt();
    // Cancels everything and waits until it has ended.
    Gorev<void> bitir();
    // Waits until everything has ended, also what has begun meanwhile.
    Gorev<void> bosalinca();
    // What destruction does: no code of the tasks runs any more, no handler either.
    void birak();
    bool bos() const { return liste_->empty(); }

private:
    using Liste = std::vector<std::shared_ptr<gorev_ic::Baglam>>;

    struct Birakinca
    {
        GorevTutamaci tutamac;
        Birakinca(GorevTutamaci t)
            : tutamac(std::move(t))
        {}
        Birakinca(Birakinca&& diger) noexcept
            : tutamac(std::exchange(diger.tutamac, {}))
        {}
        ~Birakinca() { tutamac.iptalEt(); }
    };

    template <class T>
    static Gorev<T> bekle(Bekleyis<T> yanit, Birakinca birakinca)
    {
        co_await yanit.hazirOlunca([tutamac = birakinca.tutamac] { tutamac.iptalEt(); });
        co_return co_await yanit.iptalde([] {});
    }

    GorevTutamaci basla(gorev_ic::Kok kok, GorevTutamaci* disari);

    std::shared_ptr<Liste> liste_ = std::make_shared<Liste>();
};

// The one task for something: only the latest counts. The one before it ends where it waits, whenever its
// answer comes, and none of its code runs any more. What must not be cut there (it writes, or cleans up after
// a wait) runs in a GorevKapsami, by `yurut` when the task here needs its answer.
class GorevKutusu
{
public:
    void degistir(Gorev<void> gorev)
    {
        iptal();
        kapsam_.baslat(std::move(gorev));
    }
    void iptal()
    {
        // First: what has not begun for it yet then doesn't.
        kapsam_.iptalEt();
        kapsam_.birak();
    }
    bool dolu() const { return !kapsam_.bos(); }
    // Waits for the latest one.
    Gorev<void> bosalinca() { return kapsam_.bosalinca(); }

private:
    GorevKapsami kapsam_;
};

} // namespace kovenar
