/*
 * Compares a request that the program makes through a browser session with the same request made
 * by the page's own script, both to a server on this machine. The page is opened once before and
 * once after the program's requests, times itself and reports its mean through the server's
 * handler, which wakes the waiting coroutine. The mean of these two runs is taken from the
 * program's mean, and a difference above 5 ms fails the benchmark. The session opened for the
 * first run serves everything after it.
 */
#include "Penceresiz.h"

#include "KovenarTemel/Http/HTTPSunucusu.h"
#include "KovenarUyap/WebOturumu/WebKitOturumFabrikasi.h"

#include <QElapsedTimer>
#include <QEventLoop>

#include <benchmark/benchmark.h>

using namespace kovenar;

namespace {

// Runs a task to its end on a local event loop. An exception is carried out of the coroutine and
// thrown again after the loop, so the caller sees it as from an ordinary call.
void calistir(Gorev<void> gorev)
{
    QEventLoop dongu;
    GorevKapsami kapsam;
    std::exception_ptr hata;
    kapsam.baslat([](Gorev<void> g, QEventLoop& d, std::exception_ptr& h) -> Gorev<void> {
        try {
            co_await std::move(g);
        } catch (...) {
            h = std::current_exception();
        }
        // Queued, because the task may finish before exec() is reached, and a direct quit() would
        // then be lost and the loop would not end.
        QMetaObject::invokeMethod(&d, &QEventLoop::quit, Qt::QueuedConnection);
    }(std::move(gorev), dongu, hata));
    dongu.exec();
    if (hata)
        std::rethrow_exception(hata);
}

// The page times fifty requests of its own and sends the mean with the next one.
constexpr auto sayfa = R"(<script>(async () => {
    const bir = async () => { await (await fetch('/veri')).text(); };
    await bir();
    const bas = performance.now();
    for (let i = 0; i < 50; ++i)
        await bir();
    await fetch('/sonuc?' + (performance.now() - bas) / 50);
    })()</script>)";

// A request of the program beside the same request made by the page's own script.
void sayfaIcindenIstek(benchmark::State& durum)
{
    std::optional<Bekleyis<double>> sayfaninki;
    HTTPSunucusu sunucu([&sayfaninki](HTTPIstegi istek) -> Gorev<HTTPYaniti> {
        // "/sonuc?3.25" yields 3.25. The promise must have been set by then, which sayfayiOlc does
        // before it opens the page.
        if (istek.yol() == "/sonuc"_L1)
            sayfaninki->coz(istek.hedef.section(u'?', 1).toDouble());
        // Every path but the root gets the same 2000 bytes, so the script's requests and the
        // program's carry equal answers.
        const bool kok = istek.yol() == "/"_L1;
        co_return HTTPYaniti{200,
                             {{u"content-type"_s, kok ? u"text/html"_s : u"application/json"_s}},
                             kok ? QByteArray(sayfa) : QByteArray(2000, ' ')};
    });
    sunucu.baslat();
    const QString koken = u"http://127.0.0.1:%1"_s.arg(sunucu.port());
    const auto pencereler = std::make_shared<olcum::Penceresiz>();
    uyap::WebKitOturumFabrikasi fabrika(pencereler);
    std::shared_ptr<uyap::WebOturumuPortu> oturum;
    double kendiMs = 0;
    const auto sayfayiOlc = [&]() -> Gorev<void> {
        // The coroutine captures nothing and takes all it needs as parameters, so it does not
        // depend on the closure, which is gone after this statement.
        return [](auto& o, auto& f, auto& s, QString k, double& ms) -> Gorev<void> {
            if (!o)
                o = co_await f.oturumAc(uyap::WebOturumuTuru::uets, false);
            const Bekleyis<double> sonuc;
            // Both copies stand for one result: the handler resolves this one and the coroutine
            // awaits the other. It is set before the address is opened, as the script may report
            // while that is still going on.
            s = sonuc;
            co_await o->adresAc(QUrl(k + u"/"_s), 10'000);
            // Each of the two runs adds half: 4 ms and 6 ms give 2 + 3 = 5.
            ms += co_await sonuc / 2;
        }(oturum, fabrika, sayfaninki, koken, kendiMs);
    };

    calistir(sayfayiOlc());
    uyap::SayfaIstegi istek;
    istek.url = QUrl(koken + u"/veri"_s);
    QElapsedTimer sure;
    qint64 toplam = 0;
    for (auto _ : durum) {
        sure.start();
        calistir([](auto o, auto i) -> Gorev<void> { co_await o->istekYap(i); }(oturum, istek));
        toplam += sure.nsecsElapsed();
    }
    // The second run follows the program's requests, so a slow drift of the machine weighs on both
    // sides of the comparison.
    calistir(sayfayiOlc());
    // The total is in nanoseconds: 450,000,000 over 100 rounds is 4.5 ms each.
    const double programMs = double(toplam) / 1e6 / double(durum.iterations());
    durum.counters["sayfa_ms"] = kendiMs;
    durum.counters["fark_ms"] = programMs - kendiMs;
    if (programMs - kendiMs > 5)
        durum.SkipWithError("a request inside the page costs more than 5 ms extra");
    oturum->kapat();
    // The engine's objects go with the next turn of the event loop.
    calistir(SistemSaati().bekle(1));
}
BENCHMARK(sayfaIcindenIstek)->Unit(benchmark::kMillisecond)->UseRealTime()->Iterations(100);

} // namespace
