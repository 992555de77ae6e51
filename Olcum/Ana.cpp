#include <benchmark/benchmark.h>

#include <QApplication>

int main(int argc, char** argv)
{
    benchmark::Initialize(&argc, argv);
    // For the browser engine, which is loaded later.
    QCoreApplication::setAttribute(Qt::AA_ShareOpenGLContexts);
    QApplication uygulama(argc, argv);
    benchmark::RunSpecifiedBenchmarks();
    return 0;
}
