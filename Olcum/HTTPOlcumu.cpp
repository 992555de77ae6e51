// GET /health: our HTTP server beside a bare route of Qt's own, under the same load.
#include "KovenarTemel/HTTPSunucusu.h"
#include "KovenarTemel/Metin.h"

#include <QCoreApplication>
#include <QEventLoop>
#include <QHttpServer>

#include <benchmark/benchmark.h>

#include <netinet/in.h>
#include <netinet/tcp.h>
#include <sys/socket.h>
#include <unistd.h>

#include <thread>

using namespace kovenar;

namespace {

constexpr int arayanSayisi = 4;
constexpr int baglantiSayisi = 16; // of each caller
constexpr int istekSayisi = 500;   // on each connection
constexpr char saglik[] = R"({"ok":true,"surum":"1.0.0"})";

void uygulamaKur()
{
    static int sayi = 1;
    static char ad[] = "olcum";
    static char* adlar[] = {ad, nullptr};
    if (!QCoreApplication::instance())
        new QCoreApplication(sayi, adlar);
}

int baglan(quint16 port)
{
    const int soket = ::socket(AF_INET, SOCK_STREAM, 0);
    sockaddr_in adres{};
    adres.sin_family = AF_INET;
    adres.sin_port = htons(port);
    adres.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    const int acik = 1;
    ::setsockopt(soket, IPPROTO_TCP, TCP_NODELAY, &acik, sizeof acik);
    return ::connect(soket, reinterpret_cast<sockaddr*>(&adres), sizeof adres) == 0 ? soket : -1;
}

bool yanitOku(int soket)
{
    char tampon[4096];
    std::string yanit;
    while (!yanit.ends_with(saglik)) {
        const ssize_t okunan = ::read(soket, tampon, sizeof tampon);
        if (okunan <= 0)
            return false;
        yanit.append(tampon, std::size_t(okunan));
    }
    return true;
}

// Keeps its connections open; on each, the next request goes out after the last answer.
bool ara(quint16 port)
{
    static const std::string istek = "GET /health HTTP/1.1\r\nHost: 127.0.0.1\r\nAccept: application/json\r\n"
                                     "Origin: https://panel.ornek.test\r\nUser-Agent: olcum\r\n\r\n";
    std::vector<int> soketler;
    for (int i = 0; i < baglantiSayisi; ++i)
        soketler.push_back(baglan(port));
    bool tamam = true;
    for (int i = 0; tamam && i < istekSayisi; ++i) {
        for (const int soket : soketler)
            tamam = tamam && ::write(soket, istek.data(), istek.size()) == ssize_t(istek.size());
        for (const int soket : soketler)
            tamam = tamam && yanitOku(soket);
    }
    for (const int soket : soketler)
        ::close(soket);
    return tamam;
}

void yukle(benchmark::State& durum, quint16 port)
{
    for (auto _ : durum) {
        QEventLoop dongu;
        std::atomic<int> kalan = arayanSayisi;
        std::atomic<bool> tamam = true;
        std::vector<std::jthread> arayanlar;
        for (int i = 0; i < arayanSayisi; ++i) {
            arayanlar.emplace_back([&] {
                tamam = ara(port) && tamam;
                if (--kalan == 0)
                    QMetaObject::invokeMethod(&dongu, &QEventLoop::quit, Qt::QueuedConnection);
            });
        }
        dongu.exec();
        arayanlar.clear();
        if (!tamam)
            durum.SkipWithError("A caller got no answer");
    }
    durum.SetItemsProcessed(durum.iterations() * arayanSayisi * baglantiSayisi * istekSayisi);
}

void HTTP_saglik(benchmark::State& durum)
{
    uygulamaKur();
    HTTPSunucusu sunucu([](HTTPIstegi) -> Gorev<HTTPYaniti> {
        co_return HTTPYaniti{200, {{u"content-type"_s, u"application/json"_s}}, QByteArray(saglik)};
    });
    sunucu.baslat();
    yukle(durum, sunucu.port());
}
BENCHMARK(HTTP_saglik)->UseRealTime()->Unit(benchmark::kMillisecond);

void HTTP_saglikKiyas(benchmark::State& durum)
{
    uygulamaKur();
    QHttpServer sunucu;
    sunucu.route("/health", [] { return QHttpServerResponse("application/json", QByteArray(saglik)); });
    yukle(durum, sunucu.listen(QHostAddress::LocalHost));
}
BENCHMARK(HTTP_saglikKiyas)->UseRealTime()->Unit(benchmark::kMillisecond);

} // namespace
