// Half a minute in which everybody wants something of the local API at once.
#include "Arayan.h"
#include "YerelApiOrtami.h"

#include "KovenarTemel/Gorev/GorevAraclari.h"

#include <QEventLoop>
#include <QSocketNotifier>
#include <QTimer>

#include <benchmark/benchmark.h>

#include <malloc.h>
#include <sys/wait.h>
#include <unistd.h>

#include <array>
#include <fstream>
#include <random>
#include <thread>

using namespace kovenar;
using namespace kovenar::olcum;

namespace {

constexpr int arayanSayisi = 200;
// Random bodies stay below this size; the warm-up run sends one of exactly this size.
constexpr std::size_t enBuyukGovde = 1 << 20;

// Answers after a moment with the request's own number and the size of what came with it.
class YankiUyap final : public UyapIstemciPortu
{
public:
    explicit YankiUyap(SaatPortu& saat)
        : saat_(saat)
    {}
    Gorev<YerelYanit> isle(UyapIslemi, JSONDegeri govde, IstekBaglami) override
    {
        // Without a body the number and the size both come out as 0, which `hazirla` expects.
        const auto no = govde[u"no"].tamsayiDegeri().value_or(0);
        const qsizetype boy = govde[u"dolgu"].metinDegeri().value_or(QString()).size();
        // Frees the body before the wait, so that waiting requests do not hold up to a megabyte
        // each.
        govde = {};
        // Waits 0 to 19 ms by number, so answers become ready in another order than their requests
        // came in.
        co_await saat_.bekle(no % 20);
        co_return YerelYanit::tamam(JSONDegeri::Nesne{{u"boy"_s, boy}, {u"no"_s, no}});
    }

private:
    SaatPortu& saat_;
};

// Shared by all caller threads, hence atomic.
struct Sayim
{
    std::atomic<int> yanit = 0;
    std::atomic<int> ayrilan = 0;
    std::atomic<int> kayip = 0;
    std::atomic<int> karisan = 0;
};

struct Istek
{
    std::string bayt;
    std::string yanit; // what has to come back
};

// With a body of exactly `boy` bytes, or with none when that is too little for one.
Istek hazirla(const std::string& basliklar, qint64 no, std::size_t boy)
{
    // For number 7 this opening has 17 bytes and the closing two more, so a body needs at least
    // 20. With `boy` at 100, 81 bytes of filling go in between.
    const std::string bas = R"({"no":)" + std::to_string(no) + R"(,"dolgu":")";
    const bool govdeli = boy > bas.size() + 2;
    const std::size_t dolgu = govdeli ? boy - bas.size() - 2 : 0;
    std::string bayt = istekBasligi("POST", "/uyap/dosya/ara", basliklar, govdeli ? boy : 0);
    if (govdeli)
        bayt.append(bas).append(dolgu, 'x').append("\"}");
    // Compared byte for byte with the answer, so the order of the members and the lack of spaces
    // matter.
    return {std::move(bayt),
            R"({"boy":)" + std::to_string(dolgu) + R"(,"no":)" + std::to_string(govdeli ? no : 0) + "}"};
}

void sor(Arayan& arayan, const Istek& istek, Sayim& sayim)
{
    // Anything but a 200 counts as lost, a broken connection as well as a refusal.
    if (arayan.gonder(istek.bayt) && arayan.yanitOku() == 200) {
        ++sayim.yanit;
        sayim.karisan += arayan.govde != istek.yanit;
    } else {
        ++sayim.kayip;
        arayan.birak();
    }
}

// Leaves before the answer, or in the middle of its own request.
void ayril(Arayan& arayan, const Istek& istek, bool ortasinda, Sayim& sayim)
{
    // Half of the bytes break off inside the request; all of them leave the server with an answer
    // that nobody awaits.
    arayan.gonder(std::string_view(istek.bayt).substr(0, istek.bayt.size() / (ortasinda ? 2 : 1)));
    std::this_thread::sleep_for(std::chrono::milliseconds(5));
    arayan.birak();
    ++sayim.ayrilan;
}

void ara(int sira, std::uint16_t port, const std::string& basliklar,
         std::chrono::steady_clock::time_point bitis, Sayim& sayim)
{
    // A seed of its own gives each caller the same sequence in every run. The added 1 keeps
    // callers 0 and 1 apart, since this generator treats seed 0 as 1.
    std::minstd_rand rastgele(unsigned(sira) + 1);
    Arayan arayan(port);
    for (qint64 tur = 0; std::chrono::steady_clock::now() < bitis; ++tur) {
        // No two requests of the crowd share a number: caller 3 in round 2 sends 403, so an answer
        // to somebody else shows. The shift by 0 to 19 bits spreads the sizes over all magnitudes:
        // 1,000,000 shifted by 10 is 976. Without it nearly all bodies would be large.
        const Istek istek =
            hazirla(basliklar, tur * arayanSayisi + sira, (rastgele() % enBuyukGovde) >> (rastgele() % 20));
        // Even callers wait for their answers. Odd ones leave, by turns after the whole request
        // and in the middle of it.
        if (sira % 2)
            ayril(arayan, istek, tur % 2, sayim);
        else
            sor(arayan, istek, sayim);
    }
}

double bellekMB()
{
    // Hands freed memory back to the system first, so that the figure shows what is still held and
    // not what the allocator keeps in reserve.
    malloc_trim(0);
    std::ifstream dosya("/proc/self/statm");
    qint64 hepsi = 0;
    qint64 yerlesik = 0;
    // The second number is the resident size in pages: 25,000 pages of 4,096 bytes are 102.4 MB.
    dosya >> hepsi >> yerlesik;
    return double(yerlesik) * double(::sysconf(_SC_PAGESIZE)) / 1e6;
}

// The longest time between two turns of the event loop: by the clock, which other programs lengthen, and as
// the main thread's own work.
class TurOlcer
{
public:
    TurOlcer()
    {
        QObject::connect(&zaman_, &QTimer::timeout, &zaman_, [this] {
            const double simdi = an(CLOCK_MONOTONIC);
            const double simdiIslemci = an(CLOCK_THREAD_CPUTIME_ID);
            // `exchange` stores this moment and returns the one before. The timer is due every
            // millisecond, so if something blocks the loop for 40 ms, the next gap is at least
            // that long.
            enUzunMs = std::max(enUzunMs, simdi - std::exchange(son_, simdi));
            enUzunIslemciMs =
                std::max(enUzunIslemciMs, simdiIslemci - std::exchange(sonIslemci_, simdiIslemci));
        });
        zaman_.setTimerType(Qt::PreciseTimer);
        zaman_.start(1);
    }

    double enUzunMs = 0;
    double enUzunIslemciMs = 0;

private:
    static double an(clockid_t saat)
    {
        timespec t{};
        ::clock_gettime(saat, &t);
        return double(t.tv_sec) * 1e3 + double(t.tv_nsec) / 1e6;
    }

    QTimer zaman_;
    // Starts at construction, so the wait for the first turn counts too.
    double son_ = an(CLOCK_MONOTONIC);
    double sonIslemci_ = an(CLOCK_THREAD_CPUTIME_ID);
};

// Everybody at once until then, and beside them one caller whose body has the largest size allowed.
void herkesArasin(std::uint16_t port, const std::string& basliklar, std::size_t sinirdakiBoy,
                  std::chrono::steady_clock::time_point bitis, Sayim& sayim)
{
    // The threads are joined when this goes out of scope, so on return `sayim` is final.
    std::vector<std::jthread> arayanlar;
    for (int i = 0; i < arayanSayisi; ++i)
        arayanlar.emplace_back([&, i] { ara(i, port, basliklar, bitis, sayim); });
    Arayan arayan(port);
    sor(arayan, hazirla(basliklar, 1, sinirdakiBoy), sayim);
}

// Plain numbers, because the child sends this through a pipe as raw bytes. The child fills the
// four counts, the parent the two times.
struct Kosu
{
    int yanit = 0;
    int ayrilan = 0;
    int kayip = 0;
    int karisan = 0;
    double turMs = 0;
    double turIslemciMs = 0;
};

// The callers are a process of their own: their memory is not ours.
Kosu kostur(const YerelApiOrtami& ortam, std::chrono::seconds sure, std::size_t sinirdakiBoy)
{
    const std::string basliklar = ortam.basliklar();
    // Taken before the fork: both processes read the same steady clock, so the end holds for the
    // child as well.
    const auto bitis = std::chrono::steady_clock::now() + sure;
    std::array<int, 2> boru{};
    if (::pipe(boru.data()) != 0)
        throw std::system_error(errno, std::generic_category());
    const pid_t arayanlar = ::fork();
    // The child has only this thread and a copy of the server it must not touch. It leaves by
    // `_exit`, so that no destructor of the parent's objects runs a second time.
    if (arayanlar == 0) {
        Sayim sayim;
        herkesArasin(std::uint16_t(ortam.port), basliklar, sinirdakiBoy, bitis, sayim);
        const Kosu kosu{sayim.yanit, sayim.ayrilan, sayim.kayip, sayim.karisan};
        ::_exit(::write(boru[1], &kosu, sizeof kosu) == sizeof kosu ? 0 : 1);
    }
    ::close(boru[1]);
    const TurOlcer turlar;
    QEventLoop dongu;
    QSocketNotifier bitti(boru[0], QSocketNotifier::Read);
    QObject::connect(&bitti, &QSocketNotifier::activated, &dongu, &QEventLoop::quit);
    dongu.exec();
    Kosu kosu;
    // The parent has closed its own writing end, so a child that dies early also wakes the
    // notifier; the read then returns 0 instead of blocking.
    if (::read(boru[0], &kosu, sizeof kosu) != sizeof kosu)
        throw std::runtime_error("The callers did not end well");
    kosu.turMs = turlar.enUzunMs;
    kosu.turIslemciMs = turlar.enUzunIslemciMs;
    ::close(boru[0]);
    ::waitpid(arayanlar, nullptr, 0);
    return kosu;
}

void yerelApiYuku(benchmark::State& durum)
{
    SistemSaati saat;
    YankiUyap uyap(saat);
    const YerelApiOrtami ortam(&uyap);
    // A short warm-up, so that memory taken once and kept is already in `once`, and `bellek_MB`
    // shows only the growth under load.
    kostur(ortam, std::chrono::seconds(1), enBuyukGovde);
    const double once = bellekMB();
    Kosu kosu;
    for (auto _ : durum)
        kosu = kostur(ortam, std::chrono::seconds(30), altyapi::GovdeSiniri::varsayilan);

    durum.counters["yanit"] = kosu.yanit;
    durum.counters["ayrilan"] = kosu.ayrilan;
    durum.counters["bellek_MB"] = bellekMB() - once;
    durum.counters["tur_ms"] = kosu.turMs;
    durum.counters["tur_islemci_ms"] = kosu.turIslemciMs;
    durum.counters["kayip"] = kosu.kayip;
    durum.counters["karisan"] = kosu.karisan;
    if (kosu.kayip > 0 || kosu.karisan > 0)
        durum.SkipWithError("an answer was lost or went to another caller");
}
// One iteration, since the counters hold a single run. Real time, because this thread mostly
// waits.
BENCHMARK(yerelApiYuku)->Iterations(1)->UseRealTime()->Unit(benchmark::kSecond);

} // namespace
