#include "IkiYuzSayfa.h"
#include "KovenarTemel/Dosya/Zip.h"
#include "KovenarUyap/Udf/UdfBelgeOkuyucu.h"
#include "KovenarUyap/Udf/UdfXmlYazici.h"

#include <QXmlStreamReader>

#include <benchmark/benchmark.h>

#include <malloc.h>

using namespace kovenar;
using namespace kovenar::uyap;

namespace {

QByteArray yazilmis()
{
    return zipYaz({{u"content.xml"_s, UdfXmlYazici::yaz(ikiYuzSayfa()).toUtf8()}});
}

// Otherwise the side that needs more memory at a time pays for getting it anew from the system in every
// round.
void bellegiTut()
{
    mallopt(M_MMAP_THRESHOLD, 32 << 20);
    mallopt(M_TRIM_THRESHOLD, 512 << 20);
}

void udfOkuma(benchmark::State& durum)
{
    bellegiTut();
    const QByteArray udf = yazilmis();
    for (auto _ : durum)
        benchmark::DoNotOptimize(UdfBelgeOkuyucu::okuUdf(udf));
}
BENCHMARK(udfOkuma)->Unit(benchmark::kMillisecond);

// Yardstick: unpacking the document and running the bare XML reader over it.
void udfOkumaOlcegi(benchmark::State& durum)
{
    bellegiTut();
    const QByteArray udf = yazilmis();
    for (auto _ : durum) {
        QXmlStreamReader okuyucu(*zipGirdisi(udf, u"content.xml"));
        while (!okuyucu.atEnd())
            okuyucu.readNext();
        if (okuyucu.hasError())
            durum.SkipWithError("the document is not well-formed");
    }
}
BENCHMARK(udfOkumaOlcegi)->Unit(benchmark::kMillisecond);

void udfYazma(benchmark::State& durum)
{
    bellegiTut();
    const UdfBelge belge = ikiYuzSayfa();
    for (auto _ : durum)
        benchmark::DoNotOptimize(zipYaz({{u"content.xml"_s, UdfXmlYazici::yaz(belge).toUtf8()}}));
}
BENCHMARK(udfYazma)->Unit(benchmark::kMillisecond);

// Yardstick: packing the finished text.
void udfYazmaOlcegi(benchmark::State& durum)
{
    bellegiTut();
    const QByteArray xml = UdfXmlYazici::yaz(ikiYuzSayfa()).toUtf8();
    for (auto _ : durum)
        benchmark::DoNotOptimize(deflateSikistir(xml));
    durum.counters["bytes"] = double(xml.size());
}
BENCHMARK(udfYazmaOlcegi)->Unit(benchmark::kMillisecond);

} // namespace
