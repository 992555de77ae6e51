#pragma once

#include "KovenarTemel/Gorev/Baglam.h"

#include <optional>
#include <type_traits>
#include <utility>
#include <variant>

namespace kovenar {

template <class T>
class Gorev;

// A task's result as a value that can be stored, also when it is void.
template <class T>
using Kap = std::conditional_t<std::is_void_v<T>, std::monostate, T>;

namespace gorev_ic {

struct SozTemeli
{
    std::coroutine_handle<> devam;
    Baglam* baglam = nullptr;
    std::exception_ptr hata;

    struct Son
    {
        bool await_ready() const noexcept { return false; }
        template <class P>
        std::coroutine_handle<> await_suspend(std::coroutine_handle<P> cerceve) const noexcept
        {
            // The task may have made its own owner go: the frames above must not run then.
            if (cerceve.promise().baglam->sahipsiz())
                return std::noop_coroutine();
            return cerceve.promise().devam;
        }
        void await_resume() const noexcept {}
    };

    std::suspend_always initial_suspend() const noexcept { return {}; }
    Son final_suspend() const noexcept { return {}; }
    void unhandled_exception() noexcept { hata = std::current_exception(); }
};

template <class T>
struct Soz : SozTemeli
{
    std::optional<T> sonuc;

    Gorev<T> get_return_object() noexcept;
    template <class U = T>
    void return_value(U&& deger)
    {
        sonuc.emplace(std::forward<U>(deger));
    }
    T al()
    {
        if (hata)
            std::rethrow_exception(hata);
        return std::move(*sonuc);
    }
};

template <>
struct Soz<void> : SozTemeli
{
    Gorev<void> get_return_object() noexcept;
    void return_void() const noexcept {}
    void al() const
    {
        if (hata)
            std::rethrow_exception(hata);
    }
};

} // namespace gorev_ic

// A task: starts when it is awaited, is owned by the frame that awaits it, and is awaited once
// (`co_await islem()` or `co_await std::move(gorev)`). It shares the cancellation flag of whoever
// awaits it. A task that is never awaited never runs. Start the outermost one in a GorevKapsami.
template <class T = void>
class [[nodiscard]] Gorev
{
public:
    using promise_type = gorev_ic::Soz<T>;
    using Cerceve = std::coroutine_handle<promise_type>;

    explicit Gorev(Cerceve cerceve) noexcept
        : cerceve_(cerceve)
    {}
    Gorev(Gorev&& diger) noexcept
        : cerceve_(std::exchange(diger.cerceve_, nullptr))
    {}
    Gorev& operator=(Gorev&& diger) noexcept
    {
        std::swap(cerceve_, diger.cerceve_);
        return *this;
    }
    ~Gorev()
    {
        if (cerceve_)
            cerceve_.destroy();
    }

    auto operator co_await() && noexcept { return Bekleyen{cerceve_}; }

private:
    struct Bekleyen
    {
        Cerceve cerceve;
        bool await_ready() const noexcept { return false; }
        template <class P>
        std::coroutine_handle<> await_suspend(std::coroutine_handle<P> ust) const noexcept
        {
            cerceve.promise().devam = ust;
            cerceve.promise().baglam = ust.promise().baglam;
            return cerceve;
        }
        T await_resume() const { return cerceve.promise().al(); }
    };

    Cerceve cerceve_;
};

namespace gorev_ic {

template <class T>
Gorev<T> Soz<T>::get_return_object() noexcept
{
    return Gorev<T>(std::coroutine_handle<Soz<T>>::from_promise(*this));
}

inline Gorev<void> Soz<void>::get_return_object() noexcept
{
    return Gorev<void>(std::coroutine_handle<Soz<void>>::from_promise(*this));
}

struct BaglamSorgusu
{
    Baglam* baglam = nullptr;
    bool await_ready() const noexcept { return false; }
    template <class P>
    bool await_suspend(std::coroutine_handle<P> cerceve) noexcept
    {
        baglam = cerceve.promise().baglam;
        return false;
    }
    IptalBayragi await_resume() const { return IptalBayragi(baglam->shared_from_this()); }
};

struct IptalNoktasi
{
    bool iptal = false;
    bool await_ready() const noexcept { return false; }
    template <class P>
    bool await_suspend(std::coroutine_handle<P> cerceve) noexcept
    {
        const Baglam& baglam = *cerceve.promise().baglam;
        iptal = baglam.iptalEdildi();
        return baglam.sahipsiz();
    }
    void await_resume() const
    {
        if (iptal)
            throw IptalEdildi();
    }
};

} // namespace gorev_ic

// `(co_await iptalBayragi()).kurulu()`: has the running task been cancelled?
inline gorev_ic::BaglamSorgusu iptalBayragi()
{
    return {};
}

// Ends the running task here when it has been cancelled: `co_await iptalNoktasi()`.
inline gorev_ic::IptalNoktasi iptalNoktasi()
{
    return {};
}

} // namespace kovenar
