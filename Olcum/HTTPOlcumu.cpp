// GET /health under the same load: a bare route of Qt's own server, one of ours, and the whole local API with
// a paired caller.
#include "Arayan.h"
#include "YerelApiOrtami.h"

#include <QEventLoop>
#include <QHttpServer>
#include <QTcpServer>

#include <benchmark/benchmark.h>

#include <thread>

using namespace kovenar;
using namespace kovenar::olcum;

namespace {

// One pass of the timed loop sends 4 * 16 * 500 = 32,000 requests.
constexpr int arayanSayisi = 4;
constexpr int baglantiSayisi = 16; // of each caller
constexpr int istekSayisi = 500;   // on each connection
constexpr char saglik[] = R"({"ok":true,"surum":"1.0.0"})";
constexpr char yalinBasliklar[] = "host: 127.0.0.1\r\naccept: application/json\r\nuser-agent: olcum\r\n";

// Keeps its connections open; on each, the next request goes out after the last answer.
bool ara(std::uint16_t port, const std::string& istek)
{
    std::vector<Arayan> arayanlar;
    for (int i = 0; i < baglantiSayisi; ++i)
        arayanlar.emplace_back(port);
    bool tamam = true;
    for (int i = 0; tamam && i < istekSayisi; ++i) {
        // All 16 requests go out before the first answer is read, so a caller keeps 16 in flight.
        // After a failure the && skips every further send and read, which could otherwise wait for
        // an answer that does not come.
        for (Arayan& arayan : arayanlar)
            tamam = tamam && arayan.gonder(istek);
        for (Arayan& arayan : arayanlar)
            tamam = tamam && arayan.yanitOku() == 200;
    }
    return tamam;
}

// Runs the callers on threads of their own while this thread turns an event loop, which Qt's
// server needs to answer at all.
void yukle(benchmark::State& durum, int port, const std::string& basliklar)
{
    const std::string istek = istekBasligi("GET", "/health", basliklar);
    for (auto _ : durum) {
        QEventLoop dongu;
        std::atomic<int> kalan = arayanSayisi;
        std::atomic<bool> tamam = true;
        std::vector<std::jthread> arayanlar;
        for (int i = 0; i < arayanSayisi; ++i) {
            arayanlar.emplace_back([&] {
                if (!ara(std::uint16_t(port), istek))
                    tamam = false;
                // The caller that brings the count to 0 ends the loop. The call is queued because
                // the loop belongs to another thread, and because a quit posted before exec()
                // starts still waits for it, where a direct one would be lost.
                if (--kalan == 0)
                    QMetaObject::invokeMethod(&dongu, &QEventLoop::quit, Qt::QueuedConnection);
            });
        }
        dongu.exec();
        // Clearing joins the threads, so each has finished with the locals it holds by reference
        // before the result is read.
        arayanlar.clear();
        if (!tamam)
            durum.SkipWithError("A caller got no answer");
    }
    durum.SetItemsProcessed(durum.iterations() * arayanSayisi * baglantiSayisi * istekSayisi);
}

void saglikQt(benchmark::State& durum)
{
    QHttpServer sunucu;
    sunucu.route("/health", [] { return QHttpServerResponse("application/json", QByteArray(saglik)); });
    auto* kapi = new QTcpServer(&sunucu);
    // No port is given, so the system picks a free one; serverPort() knows it only after this.
    kapi->listen(QHostAddress::LocalHost);
    sunucu.bind(kapi);
    yukle(durum, kapi->serverPort(), yalinBasliklar);
}
// The callers' work is on other threads, so the rate is taken from wall time and not from this
// thread's processor time.
BENCHMARK(saglikQt)->UseRealTime()->Unit(benchmark::kMillisecond);

void saglikSunucu(benchmark::State& durum)
{
    HTTPSunucusu sunucu([](HTTPIstegi) -> Gorev<HTTPYaniti> {
        co_return HTTPYaniti{200, {{u"content-type"_s, u"application/json"_s}}, QByteArray(saglik)};
    });
    sunucu.baslat();
    yukle(durum, sunucu.port(), yalinBasliklar);
}
BENCHMARK(saglikSunucu)->UseRealTime()->Unit(benchmark::kMillisecond);

void saglikYerelApi(benchmark::State& durum)
{
    const YerelApiOrtami ortam;
    yukle(durum, ortam.port, ortam.basliklar());
}
BENCHMARK(saglikYerelApi)->UseRealTime()->Unit(benchmark::kMillisecond);

} // namespace
