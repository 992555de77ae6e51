#include "KovenarTemel/Bellek.h"

#include <QApplication>

#include <benchmark/benchmark.h>

int main(int argc, char** argv)
{
    kovenar::bellekKur();
    benchmark::Initialize(&argc, argv);
    // For the browser engine, which is loaded later.
    QCoreApplication::setAttribute(Qt::AA_ShareOpenGLContexts);
    const QApplication uygulama(argc, argv);
    benchmark::RunSpecifiedBenchmarks();
    return 0;
}
