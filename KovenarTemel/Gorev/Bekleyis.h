#pragma once

#include "KovenarTemel/Gorev/Gorev.h"

#include <mutex>

namespace kovenar {

namespace gorev_ic {

class BekleyisTemeli : public std::enable_shared_from_this<BekleyisTemeli>
{
public:
    virtual ~BekleyisTemeli();

    bool hataVer(std::exception_ptr hata)
    {
        return coz([&] { hata_ = std::move(hata); });
    }
    bool cozuldu() const
    {
        const std::lock_guard kilit(kilit_);
        return cozuldu_;
    }
    // An error that nobody has taken is then reported as that of a started task.
    void duyulmazsaBildir() { bildir_ = true; }
    // False when the answer is already there. Throws when another task already waits.
    bool bekle(std::coroutine_handle<> cerceve, Baglam* baglam);
    void vazgec();

protected:
    template <class F>
    bool coz(F yaz)
    {
        {
            const std::lock_guard kilit(kilit_);
            if (cozuldu_)
                return false;
            yaz();
            cozuldu_ = true;
            if (!cerceve_)
                return true;
        }
        uyandir();
        return true;
    }

    void hataVarsaFirlat();

private:
    void uyandir();

    mutable std::mutex kilit_;
    std::exception_ptr hata_;
    bool bildir_ = false;
    bool cozuldu_ = false;
    std::coroutine_handle<> cerceve_;
    std::shared_ptr<Baglam> baglam_;
};

template <class T>
class BekleyisDurumu : public BekleyisTemeli
{
public:
    template <class... U>
    bool degerVer(U&&... deger)
    {
        return coz([&] { sonuc_.emplace(std::forward<U>(deger)...); });
    }
    Kap<T> al()
    {
        hataVarsaFirlat();
        return std::move(*sonuc_);
    }

private:
    std::optional<Kap<T>> sonuc_;
};

// How a wait meets cancellation: it ends, or it tells someone and goes on.
template <class T>
class BekleyisBekleyeni : IptalDinleyici
{
public:
    BekleyisBekleyeni(std::shared_ptr<BekleyisDurumu<T>> durum, std::function<void()> iptalde)
        : durum_(std::move(durum))
        , iptalde_(std::move(iptalde))
    {}
    BekleyisBekleyeni(const BekleyisBekleyeni&) = delete;
    BekleyisBekleyeni& operator=(const BekleyisBekleyeni&) = delete;
    virtual ~BekleyisBekleyeni()
    {
        if (ayril())
            durum_->vazgec();
    }

    bool await_ready() const noexcept { return false; }
    template <class P>
    bool await_suspend(std::coroutine_handle<P> cerceve)
    {
        Baglam* baglam = cerceve.promise().baglam;
        if (baglam->sahipsiz())
            return true;
        if (baglam->iptalEdildi())
            iptalGeldi();
        if (!durum_->bekle(cerceve, baglam))
            return false;
        baglam_ = baglam;
        baglam->dinle(this);
        return true;
    }
    T await_resume()
    {
        ayril();
        if (iptal_)
            throw IptalEdildi();
        if constexpr (std::is_void_v<T>)
            durum_->al();
        else
            return durum_->al();
    }

private:
    void iptalGeldi() override
    {
        if (iptalde_)
            return iptalde_();
        // Also when the answer is already on its way.
        iptal_ = true;
        durum_->hataVer(std::make_exception_ptr(IptalEdildi()));
    }
    // Whether it was waiting.
    bool ayril() noexcept
    {
        auto* baglam = std::exchange(baglam_, nullptr);
        if (baglam)
            baglam->dinle(nullptr);
        return baglam;
    }

    std::shared_ptr<BekleyisDurumu<T>> durum_;
    std::function<void()> iptalde_;
    Baglam* baglam_ = nullptr;
    bool iptal_ = false;
};

} // namespace gorev_ic

// A one-shot waiting point: whoever holds a copy may answer it, from any thread; the first answer
// counts. The task goes on from the event loop, never inside the resolver. Awaited once.
//     Bekleyis<int> yanit;
//     nesne->sonunda([yanit] { yanit.coz(5); });
//     const int sonuc = co_await yanit;
template <class T = void>
class Bekleyis
{
public:
    template <class... U>
    bool coz(U&&... deger) const
    {
        return durum_->degerVer(std::forward<U>(deger)...);
    }
    bool hataVer(std::exception_ptr hata) const { return durum_->hataVer(std::move(hata)); }
    template <class H>
        requires std::is_base_of_v<std::exception, H>
    bool hataVer(H hata) const
    {
        return durum_->hataVer(std::make_exception_ptr(std::move(hata)));
    }
    bool iptalEt() const { return hataVer(IptalEdildi()); }
    bool cozuldu() const { return durum_->cozuldu(); }
    // An error that nobody comes to take goes where those of started tasks go.
    void duyulmazsaBildir() const { durum_->duyulmazsaBildir(); }

    auto operator co_await() const { return gorev_ic::BekleyisBekleyeni<T>(durum_, {}); }
    // Cancellation does not end this wait: it calls the function, once, and the answer is still awaited.
    auto iptalde(std::function<void()> islem) const
    {
        return gorev_ic::BekleyisBekleyeni<T>(durum_, std::move(islem));
    }
    // The same wait, which leaves the answer where it is.
    auto hazirOlunca(std::function<void()> islem) const
    {
        struct Bekleyen : gorev_ic::BekleyisBekleyeni<T>
        {
            using gorev_ic::BekleyisBekleyeni<T>::BekleyisBekleyeni;
            void await_resume() const noexcept {}
        };
        return Bekleyen(durum_, std::move(islem));
    }

private:
    std::shared_ptr<gorev_ic::BekleyisDurumu<T>> durum_ = std::make_shared<gorev_ic::BekleyisDurumu<T>>();
};

// The wait as a task, for what takes only tasks.
template <class T>
Gorev<T> yanitiBekle(Bekleyis<T> yanit)
{
    co_return co_await yanit;
}

// Called with every error of a task that nobody awaits (not with cancellation). Set once at start.
void gorevHatasiDinle(std::function<void(std::exception_ptr)> dinleyici);

} // namespace kovenar
