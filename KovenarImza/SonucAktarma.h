#pragma once

#include "KovenarTemel/Gorev/Gorev.h"

#include <functional>
#include <memory>

namespace kovenar::imza::ic {

template <class G>
struct GorevSonucu;
template <class T>
struct GorevSonucu<Gorev<T>>
{
    using Tur = T;
};

// What an operation's task gives when it is called with these arguments.
template <class F, class... A>
using IslemSonucu = typename GorevSonucu<std::invoke_result_t<F&, A...>>::Tur;

template <class T>
Gorev<void> sonucuTut(Gorev<T> gorev, std::shared_ptr<std::optional<Kap<T>>> sonuc)
{
    if constexpr (std::is_void_v<T>) {
        co_await std::move(gorev);
        sonuc->emplace();
    } else {
        sonuc->emplace(co_await std::move(gorev));
    }
}

// Lets a virtual function, which cannot be a template, run an operation with any result: `calistir` gets
// the operation without its result. The operation's own object lives until its task has ended.
template <class... A, class F, class C>
Gorev<IslemSonucu<F, A...>> sonucluCalistir(F islem, C calistir)
{
    using T = IslemSonucu<F, A...>;
    auto sonuc = std::make_shared<std::optional<Kap<T>>>();
    std::function<Gorev<void>(A...)> sonucsuz = [islem = std::move(islem), sonuc](A... a) mutable {
        return sonucuTut<T>(islem(std::forward<A>(a)...), sonuc);
    };
    co_await calistir(std::move(sonucsuz));
    if constexpr (!std::is_void_v<T>)
        co_return std::move(**sonuc);
}

} // namespace kovenar::imza::ic
