#include "KovenarTemel/Gorev/GorevKapsami.h"

#include <QtGlobal>

#include <benchmark/benchmark.h>

using namespace kovenar;

namespace {

Gorev<int> biten(int deger)
{
    co_return deger;
}

Gorev<void> milyonKez(qint64& toplam)
{
    for (int i = 0; i < 1'000'000; ++i)
        toplam += co_await biten(i);
}

// Also shows that a long chain of synchronous awaits needs no stack.
void milyonBekleme(benchmark::State& durum)
{
    for (auto _ : durum) {
        GorevKapsami kapsam;
        qint64 toplam = 0;
        kapsam.baslat(milyonKez(toplam));
        if (toplam != 499'999'500'000)
            durum.SkipWithError("the task did not finish");
    }
}
BENCHMARK(milyonBekleme)->Unit(benchmark::kMillisecond);

} // namespace
