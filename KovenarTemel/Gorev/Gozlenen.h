#pragma once

#include <functional>
#include <memory>
#include <utility>
#include <vector>

namespace kovenar {

// Keeps a listener registered while it lives.
using Abonelik = std::shared_ptr<const std::function<void()>>;

// A value that others watch, on the main thread. Writing an equal value is silent.
template <class T>
class Gozlenen
{
public:
    Gozlenen() = default;
    explicit Gozlenen(T ilk)
        : deger_(std::move(ilk))
    {}
    Gozlenen(const Gozlenen&) = delete;
    Gozlenen& operator=(const Gozlenen&) = delete;

    const T& operator*() const { return deger_; }
    const T* operator->() const { return &deger_; }

    // Whether the value changed.
    bool ata(T yeni)
    {
        if (deger_ == yeni)
            return false;
        deger_ = std::move(yeni);
        const auto dinleyiciler = dinleyiciler_;
        for (const auto& dinleyici : dinleyiciler) {
            if (const auto canli = dinleyici.lock())
                (*canli)();
        }
        return true;
    }
    [[nodiscard]] Abonelik dinle(std::function<void()> degisince)
    {
        std::erase_if(dinleyiciler_, [](const auto& d) { return d.expired(); });
        auto abonelik = std::make_shared<const std::function<void()>>(std::move(degisince));
        dinleyiciler_.push_back(abonelik);
        return abonelik;
    }

private:
    T deger_{};
    std::vector<std::weak_ptr<const std::function<void()>>> dinleyiciler_;
};

} // namespace kovenar
