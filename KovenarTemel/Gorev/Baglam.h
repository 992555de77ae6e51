#pragma once

#include <QtGlobal>

#include <atomic>
#include <coroutine>
#include <exception>
#include <functional>
#include <memory>
#include <vector>

namespace kovenar {

// Ends every wait of a cancelled task.
class IptalEdildi : public std::exception
{
public:
    const char* what() const noexcept override { return "İptal edildi"; }
};

// Runs the function on the main thread's event loop, never before returning. From any thread.
void anaDongude(std::function<void()> is);

namespace gorev_ic {

class IptalDinleyici
{
public:
    virtual void iptalGeldi() = 0;

protected:
    ~IptalDinleyici() = default;
};

// One started chain of tasks: its cancellation flag, its one current wait, and the frames it owns.
// All of it lives on the main thread; only the flag may be read elsewhere.
class Baglam : public std::enable_shared_from_this<Baglam>
{
public:
    // `ust`: the chain whose frame holds this one, and whose locals this one may use.
    explicit Baglam(std::shared_ptr<Baglam> ust = {})
        : ust_(std::move(ust))
    {}
    Baglam(const Baglam&) = delete;
    Baglam& operator=(const Baglam&) = delete;

    bool iptalEdildi() const noexcept { return iptal_.load(std::memory_order_acquire); }
    // The frames end at their next wait, and nothing in them runs any more, no handler either.
    bool sahipsiz() const noexcept { return sahipsiz_ || (ust_ && ust_->sahipsiz()); }
    void iptalEt();
    void dinle(IptalDinleyici* dinleyici) noexcept { dinleyici_ = dinleyici; }

    // The chain whose code is running, if any.
    static std::shared_ptr<Baglam> calisan();

    void baslat(std::coroutine_handle<> kok);
    void devamEt(std::coroutine_handle<> cerceve);
    // Nobody wants it any more. Waiting frames are destroyed now, running code once it waits or returns.
    void birak();
    // Called once when the frames are gone; false when they already are.
    bool bitince(std::function<void()> islem);

private:
    void gir();
    void cik();
    void yokEt();

    const std::shared_ptr<Baglam> ust_;
    std::atomic<bool> iptal_ = false;
    IptalDinleyici* dinleyici_ = nullptr;
    std::coroutine_handle<> kok_;
    int calisan_ = 0; // this chain and those that it holds
    bool sahipsiz_ = false;
    bool bitti_ = false;
    std::vector<std::function<void()>> bitince_;
};

} // namespace gorev_ic

// A task's cancellation flag, for long computations on worker threads.
class IptalBayragi
{
public:
    explicit IptalBayragi(std::shared_ptr<const gorev_ic::Baglam> baglam)
        : baglam_(std::move(baglam))
    {}
    bool kurulu() const noexcept { return baglam_->iptalEdildi(); }

private:
    std::shared_ptr<const gorev_ic::Baglam> baglam_;
};

} // namespace kovenar
