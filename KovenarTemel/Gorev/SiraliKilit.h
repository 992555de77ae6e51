#pragma once

#include "KovenarTemel/Gorev/GorevAraclari.h"
#include "KovenarTemel/Gorev/SeriKilit.h"

namespace kovenar {

// The lock around a card: runs whole operations, one after another.
class SiraliKilit
{
public:
    explicit SiraliKilit(SaatPortu& saat)
        : saat_(saat)
    {}

    // After `sinirMs` the next one gets the lock although this operation goes on.
    template <class T>
    Gorev<T> calistir(Gorev<T> islem, std::optional<qint64> sinirMs = std::nullopt)
    {
        const auto tutamac = std::make_shared<KilitTutamaci>(co_await kilit_.al());
        GorevKapsami sayac;
        if (sinirMs)
            sayac.baslat(sonraBirak(saat_, *sinirMs, tutamac));
        const auto bitince = qScopeGuard([&] { tutamac->birak(); });
        co_return co_await std::move(islem);
    }

    // Nothing when the lock cannot be had within `sinirMs`; the operation then never starts.
    template <class T>
    Gorev<std::optional<Kap<T>>> dene(Gorev<T> islem, qint64 sinirMs)
    {
        auto sonuc = co_await ilkBiten(kilit_.al(), saat_.bekle(sinirMs));
        if (sonuc.index() == 1)
            co_return std::nullopt;
        const KilitTutamaci tutamac = std::get<0>(std::move(sonuc));
        co_await iptalNoktasi();
        if constexpr (std::is_void_v<T>) {
            co_await std::move(islem);
            co_return std::monostate();
        } else {
            co_return co_await std::move(islem);
        }
    }

    bool mesgul() const { return kilit_.mesgul(); }

private:
    static Gorev<void> sonraBirak(SaatPortu& saat, qint64 ms, std::shared_ptr<KilitTutamaci> tutamac)
    {
        co_await saat.bekle(ms);
        tutamac->birak();
    }

    SaatPortu& saat_;
    SeriKilit kilit_;
};

} // namespace kovenar
