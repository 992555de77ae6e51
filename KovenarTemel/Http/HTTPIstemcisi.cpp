/*
 * Runs HTTP transfers through one libcurl multi handle on a thread of its own, while callers await
 * the answers as coroutines. indir checks the request, looks up the proxy and hands a shared
 * Aktarim to the loop, which moves it from yeniler_ to surenler_ and drives it until it ends, runs
 * out of time or is abandoned. The mutex guards the queue, the stop flag and the handle's
 * lifetime; surenler_ belongs to the thread and needs no lock. Once the loop has been stopped, a
 * transfer handed to it is cancelled at once.
 */
#include "KovenarTemel/Http/HTTPIstemcisi.h"

#include "KovenarTemel/Http/HTTPAktarimi.h"
#include "KovenarTemel/Http/HTTPIletisi.h"
#include "KovenarTemel/Http/SistemVekili.h"
#include "KovenarTemel/Metin/Metin.h"

#include <QScopeGuard>

#include <algorithm>
#include <mutex>
#include <thread>
#include <vector>

namespace kovenar {

namespace http_ic {

class AktarimDongusu
{
public:
    AktarimDongusu()
    {
        // A static, so libcurl's global start-up runs once per process, however many loops are
        // made.
        static const CURLcode hazir = curl_global_init(CURL_GLOBAL_DEFAULT);
        multi_ = hazir == CURLE_OK ? curl_multi_init() : nullptr;
        if (!multi_)
            throw std::runtime_error("libcurl could not be started");
        parcacik_ = std::thread([this] { calis(); });
    }
    AktarimDongusu(const AktarimDongusu&) = delete;
    AktarimDongusu& operator=(const AktarimDongusu&) = delete;
    ~AktarimDongusu() { bitir(); }

    void bitir()
    {
        {
            // The thread clears multi_ under this same lock when it leaves, so the wake-up cannot
            // hit a handle already cleaned up. A second call, as from the destructor after an
            // explicit stop, finds nothing left to wake or join.
            const std::lock_guard kilit(kilit_);
            bitiyor_ = true;
            if (multi_)
                curl_multi_wakeup(multi_);
        }
        if (parcacik_.joinable())
            parcacik_.join();
    }
    void ekle(std::shared_ptr<Aktarim> aktarim)
    {
        const std::lock_guard kilit(kilit_);
        // Nobody would pick the transfer up any more, and its caller would wait forever;
        // cancelling here ends that wait.
        if (bitiyor_) {
            aktarim->yanit.iptalEt();
            return;
        }
        yeniler_.push_back(std::move(aktarim));
        curl_multi_wakeup(multi_);
    }
    void birak(Aktarim& aktarim)
    {
        // Set before the wake-up, so that the thread finds the mark in eskileriAt when it comes
        // round.
        aktarim.birakildi = true;
        const std::lock_guard kilit(kilit_);
        if (multi_)
            curl_multi_wakeup(multi_);
    }

private:
    using Saat = Aktarim::Saat;

    void calis()
    {
        while (yenileriAl()) {
            int suren = 0;
            curl_multi_perform(multi_, &suren);
            bitenleriAl();
            // eskileriAt runs first, as an argument, and its result bounds the wait. A wake-up
            // sent before the poll begins is not lost: libcurl then lets the next poll return at
            // once.
            curl_multi_poll(multi_, nullptr, 0, eskileriAt(), nullptr);
        }
        // Transfers taken over in the last round are in this list too, since yenileriAl adds them
        // even when it reports the end. Each handle leaves the multi handle before that is cleaned
        // up.
        for (const auto& aktarim : std::exchange(surenler_, {})) {
            curl_multi_remove_handle(multi_, aktarim->tutamac());
            aktarim->yanit.iptalEt();
        }
        const std::lock_guard kilit(kilit_);
        curl_multi_cleanup(std::exchange(multi_, nullptr));
    }

    bool yenileriAl()
    {
        std::vector<std::shared_ptr<Aktarim>> yeniler;
        bool surecek = true;
        {
            const std::lock_guard kilit(kilit_);
            yeniler.swap(yeniler_);
            surecek = !bitiyor_;
        }
        for (auto& aktarim : yeniler) {
            curl_multi_add_handle(multi_, aktarim->ac());
            surenler_.push_back(std::move(aktarim));
        }
        return surecek;
    }

    void bitenleriAl()
    {
        int kalan = 0;
        while (const CURLMsg* ileti = curl_multi_info_read(multi_, &kalan)) {
            if (ileti->msg != CURLMSG_DONE)
                continue;
            // Read before the handle is removed, because removing it invalidates the message.
            const CURLcode sonuc = ileti->data.result;
            Aktarim* aktarim = nullptr;
            curl_easy_getinfo(ileti->easy_handle, CURLINFO_PRIVATE, &aktarim);
            curl_multi_remove_handle(multi_, aktarim->tutamac());
            // bitti() returning true asks for another run, for which ac() supplies the handle. An
            // abandoned transfer gets none and is dropped.
            if (aktarim->bitti(sonuc) && !aktarim->birakildi)
                curl_multi_add_handle(multi_, aktarim->ac());
            else
                std::erase_if(surenler_, [aktarim](const auto& a) { return a.get() == aktarim; });
        }
    }

    // Removes what nobody awaits or what took too long; gives the milliseconds until the next limit.
    int eskileriAt()
    {
        const auto simdi = Saat::now();
        // With nothing running the thread sleeps up to an hour; ekle, birak and bitir wake it
        // earlier.
        auto ilk = simdi + std::chrono::hours(1);
        std::erase_if(surenler_, [&](const auto& aktarim) {
            const auto sonAn = aktarim->sonAn(simdi);
            if (!aktarim->birakildi && sonAn > simdi) {
                ilk = std::min(ilk, sonAn);
                return false;
            }
            curl_multi_remove_handle(multi_, aktarim->tutamac());
            aktarim->zamanDoldu();
            return true;
        });
        // Rounded up: with 0.4 ms left, rounding down would give 0 and the loop would spin until
        // the limit had passed.
        return int(std::chrono::ceil<std::chrono::milliseconds>(ilk - simdi).count());
    }

    std::mutex kilit_;
    CURLM* multi_ = nullptr;
    bool bitiyor_ = false;
    std::vector<std::shared_ptr<Aktarim>> yeniler_;
    std::vector<std::shared_ptr<Aktarim>> surenler_; // on the thread only
    std::thread parcacik_;
};

} // namespace http_ic

namespace {

using http_ic::Aktarim;
using http_ic::AktarimDongusu;

bool gonderilebilir(const GidenIstek& istek, const HTTPAdresi& adres)
{
    if (adres.sema == "http"_L1 && !adres.geriDongu() && !istek.duzMetneIzin)
        return false;
    // An HTTP method follows the same token grammar as a header name, so one check serves both. A
    // line break in a value would otherwise begin a header of its own.
    return baslikAdiGecerli(istek.yontem) &&
           std::all_of(istek.basliklar.begin(), istek.basliklar.end(), [](const auto& baslik) {
               return baslikAdiGecerli(baslik.first) && baslikDegeriGecerli(baslik.second);
           });
}

} // namespace

HTTPIstemcisi::HTTPIstemcisi()
    : dongu_(std::make_shared<AktarimDongusu>())
{}

HTTPIstemcisi::~HTTPIstemcisi()
{
    dongu_->bitir();
}

Gorev<GelenYanit> HTTPIstemcisi::gonder(GidenIstek istek)
{
    return indir(std::move(istek), {});
}

Gorev<GelenYanit> HTTPIstemcisi::indir(GidenIstek istek, std::function<bool(qint64)> govdeGeldikce)
{
    const auto baslangic = Aktarim::Saat::now();
    // A copy of the pointer keeps the loop object alive while this coroutine is suspended, even if
    // the client is destroyed meanwhile.
    const auto dongu = dongu_;
    const auto adres = HTTPAdresi::coz(istek.adres);
    if (!adres || !gonderilebilir(istek, *adres))
        throw TasimaHatasi(TasimaHatasi::Tur::gecersizIstek, false);
    const bool vekilli = istek.vekilKullan;
    // The proxy look-up may use at most half of the tighter limit, leaving time for the request. A
    // total of 4 s gives it 2 s; the default 15 s of silence would allow 7.5 s, so vekilSiniri
    // caps it at 5 s.
    const auto sinir = istek.toplamSinir.count() > 0 ? std::min(istek.toplamSinir, istek.sessizlikSiniri)
                                                     : istek.sessizlikSiniri;
    const auto aktarim = std::make_shared<Aktarim>(std::move(istek), *adres, baslangic);
    aktarim->govdeGeldikce = std::move(govdeGeldikce);
    if (vekilli)
        aktarim->vekil = co_await sistemVekili(adres->metin, std::min(vekilSiniri, sinir / 2));
    co_await iptalNoktasi();
    // If the wait below ends by an exception or the coroutine is destroyed, the loop is told to
    // drop the transfer. The guard is declared after `aktarim`, so it runs while that still
    // exists.
    auto yanitsizsa = qScopeGuard([&] { dongu->birak(*aktarim); });
    dongu->ekle(aktarim);
    GelenYanit yanit = co_await aktarim->yanit;
    yanitsizsa.dismiss();
    co_return yanit;
}

} // namespace kovenar
