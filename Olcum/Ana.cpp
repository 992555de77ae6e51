#include <benchmark/benchmark.h>

#include <QApplication>

int main(int argc, char** argv)
{
    benchmark::Initialize(&argc, argv);
    QApplication uygulama(argc, argv);
    benchmark::RunSpecifiedBenchmarks();
    return 0;
}
