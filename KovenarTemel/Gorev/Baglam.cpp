/*
 * Runs chains of coroutine frames on the main thread and decides when a chain's frames are
 * destroyed. Resumption from outside passes through devamEt, which counts the chain and its
 * holders as running; birak during that time only sets flags, and the cik that brings the count to
 * zero destroys the frames.
 */
#include "KovenarTemel/Gorev/Baglam.h"

#include <QCoreApplication>
#include <QThread>

#include <utility>

namespace kovenar {

void anaDongude(std::function<void()> is)
{
    // Never destroyed: workers may still answer while the program ends.
    static QObject* const dongu = [] {
        auto* nesne = new QObject;
        if (auto* uygulama = QCoreApplication::instance())
            nesne->moveToThread(uygulama->thread());
        return nesne;
    }();
    QMetaObject::invokeMethod(dongu, std::move(is), Qt::QueuedConnection);
}

namespace gorev_ic {

namespace {
Baglam* calisanBaglam = nullptr;
}

std::shared_ptr<Baglam> Baglam::calisan()
{
    return calisanBaglam ? calisanBaglam->shared_from_this() : nullptr;
}

void Baglam::iptalEt()
{
    if (iptal_.exchange(true, std::memory_order_acq_rel))
        return;
    if (auto* dinleyici = std::exchange(dinleyici_, nullptr))
        dinleyici->iptalGeldi();
}

void Baglam::baslat(std::coroutine_handle<> kok)
{
    kok_ = kok;
    devamEt(kok);
}

void Baglam::devamEt(std::coroutine_handle<> cerceve)
{
    // A callback in yokEt may drop the last other reference; this one keeps the object alive
    // through cik.
    const auto kendi = shared_from_this();
    gir();
    Baglam* const onceki = std::exchange(calisanBaglam, this);
    cerceve.resume();
    calisanBaglam = onceki;
    cik();
}

void Baglam::gir()
{
    ++calisan_;
    if (ust_)
        ust_->gir();
}

void Baglam::cik()
{
    // This chain goes before its holder, whose locals its frames may use. A holder running its own
    // code while resuming a held chain counts 2, so its frame outlasts both.
    if (--calisan_ == 0 && (sahipsiz_ || (kok_ && kok_.done())))
        yokEt();
    if (ust_)
        ust_->cik();
}

void Baglam::birak()
{
    sahipsiz_ = true;
    iptal_.store(true, std::memory_order_release);
    if (calisan_ == 0)
        yokEt();
}

bool Baglam::bitince(std::function<void()> islem)
{
    if (bitti_)
        return false;
    bitince_.push_back(std::move(islem));
    return true;
}

void Baglam::yokEt()
{
    if (auto kok = std::exchange(kok_, nullptr))
        kok.destroy();
    // Set before the callbacks run, so one that calls bitince gets false instead of registering
    // something that would never be called.
    bitti_ = true;
    for (const auto& islem : std::exchange(bitince_, {}))
        islem();
}

} // namespace gorev_ic
} // namespace kovenar
