/*
 * Runs the keyring's searches, writes and deletions on threads of their own, one at a time, while
 * the caller waits only up to a deadline. A read is answered from the remembered results if it can
 * be; other calls go through calistir, which waits for its turn, starts the call with baslat and
 * waits for the result. On the call's thread, bitti records the outcome under the lock and wakes
 * whoever is waiting for a turn. Each thread co-owns Ic, so the state outlives both the vault
 * object and a caller that has given up.
 */
#include "KovenarAltyapi/Depo/AnahtarZinciriKasasi.h"

#include "KovenarAltyapi/Depo/Anahtarlik.h"

#include <QCoreApplication>
#include <QThread>

#include <condition_variable>
#include <future>
#include <map>
#include <thread>

namespace kovenar::altyapi {

namespace {

using namespace std::chrono_literals;
using Sir = std::optional<QByteArray>;

// Without an application object there is no main thread to spare, and the answer is false.
bool anaParcacikta()
{
    const auto* uygulama = QCoreApplication::instance();
    return uygulama && QThread::currentThread() == uygulama->thread();
}

} // namespace

struct AnahtarZinciriKasasi::Ic : std::enable_shared_from_this<Ic>
{
    // Gives what the keyring holds under the name afterwards.
    using Cagri = std::function<Sir(Anahtarlik&)>;

    explicit Ic(QString servis)
        : anahtarlik(std::move(servis))
    {}

    // With the lock held and no call running.
    std::future<Sir> baslat(const QString& hesap, Cagri cagri)
    {
        suruyor = true;
        // Forgotten before the call starts: if a write's outcome stays unknown, the old value must
        // not be answered from memory.
        bilinen.erase(hesap);
        std::packaged_task<Sir()> is([ic = shared_from_this(), hesap, cagri = std::move(cagri)] {
            try {
                return ic->bitti(hesap, cagri(ic->anahtarlik), std::nullopt);
            } catch (const KovenarHatasi& hata) {
                // The error is kept for the main thread's later reads, and rethrown so that it
                // reaches the future as well.
                ic->bitti(hesap, std::nullopt, hata);
                throw;
            }
        });
        auto sonuc = is.get_future();
        // The future of a packaged_task does not block when destroyed, so a caller may leave while
        // the thread goes on.
        std::thread(std::move(is)).detach();
        return sonuc;
    }

    Sir bitti(const QString& hesap, Sir sir, std::optional<KovenarHatasi> hata)
    {
        const std::scoped_lock tut(kilit);
        if (!hata)
            bilinen[hesap] = sir;
        sonHata = std::move(hata);
        suruyor = takildi = false;
        bosaldi.notify_all();
        return sir;
    }

    Sir calistir(const QString& hesap, Cagri cagri)
    {
        // One deadline covers both waits: if the main thread spends 3 s waiting for its turn, 1 s
        // is left for the call itself.
        const auto sonAn = std::chrono::steady_clock::now() + (anaParcacikta() ? 4s : 8s);
        std::unique_lock tut(kilit);
        // Once somebody has given up on the running call, later callers fail at once instead of
        // waiting too, until bitti clears takildi.
        if (!takildi && bosaldi.wait_until(tut, sonAn, [this] { return !suruyor; })) {
            auto sonuc = baslat(hesap, std::move(cagri));
            tut.unlock();
            if (sonuc.wait_until(sonAn) == std::future_status::ready)
                return sonuc.get();
            tut.lock();
        }
        // The call may have ended between the timeout and the relocking; suruyor is then false,
        // and later callers are not turned away for it.
        takildi = suruyor;
        throw Anahtarlik::yanitVermiyor();
    }

    Anahtarlik anahtarlik;
    std::mutex kilit;
    std::condition_variable bosaldi;
    std::map<QString, Sir> bilinen;
    std::optional<KovenarHatasi> sonHata;
    bool suruyor = false;
    bool takildi = false; // somebody has given up on the running call
};

AnahtarZinciriKasasi::AnahtarZinciriKasasi(QString servis)
    : ic_(std::make_shared<Ic>(std::move(servis)))
{}

Sir AnahtarZinciriKasasi::oku(const QString& hesap)
{
    const auto ara = [hesap](Anahtarlik& anahtarlik) { return anahtarlik.ara(hesap); };
    {
        const std::scoped_lock tut(ic_->kilit);
        if (const auto bilinen = ic_->bilinen.find(hesap); bilinen != ic_->bilinen.end())
            return bilinen->second;
        // After a failure the main thread gets the last error at once, while a search in the
        // background tries again. When that succeeds, bitti clears the error and fills bilinen,
        // and the next read finds the value there.
        if (ic_->sonHata && anaParcacikta()) {
            if (!ic_->suruyor)
                ic_->baslat(hesap, ara);
            throw KovenarHatasi(*ic_->sonHata);
        }
    }
    return ic_->calistir(hesap, ara);
}

void AnahtarZinciriKasasi::yaz(const QByteArray& veri, const QString& hesap, bool sor)
{
    ic_->calistir(hesap, [veri, hesap, sor](Anahtarlik& anahtarlik) -> Sir {
        anahtarlik.yaz(veri, hesap, sor);
        return veri;
    });
}

void AnahtarZinciriKasasi::sil(const QString& hesap)
{
    ic_->calistir(hesap, [hesap](Anahtarlik& anahtarlik) -> Sir {
        anahtarlik.sil(hesap);
        return std::nullopt;
    });
}

void AnahtarZinciriKasasi::yenidenSor()
{
    ic_->anahtarlik.yenidenSor();
    const std::scoped_lock tut(ic_->kilit);
    // With the old error left in place, a read on the main thread would still throw it without
    // waiting for the keyring.
    ic_->sonHata.reset();
}

} // namespace kovenar::altyapi
