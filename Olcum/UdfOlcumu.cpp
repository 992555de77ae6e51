#include "KovenarTemel/Dosya/Zip.h"
#include "KovenarUyap/Udf/UdfBelgeOkuyucu.h"
#include "KovenarUyap/Udf/UdfXmlYazici.h"

#include <QXmlStreamReader>

#include <benchmark/benchmark.h>

#include <malloc.h>

using namespace kovenar;
using namespace kovenar::uyap;

namespace {

// 200 pages of a petition: 25 paragraphs a page, some of their words bold, and now and then a table.
UdfBelge ikiYuzSayfa()
{
    const QStringList sozcukler =
        u"davacı müvekkil sözleşme gereği ödenmesi gereken bedelin yasal faiziyle birlikte davalıdan "
        "tahsiline karar verilmesini saygıyla arz ve talep ederiz"_s.split(u' ');
    qsizetype sira = 0;
    const auto metin = [&](int adet) {
        QString sonuc;
        for (int i = 0; i < adet; ++i) {
            sira = (sira * 31 + 7) % 1'000'003;
            sonuc += sozcukler[sira % sozcukler.size()] + u' ';
        }
        return sonuc + QString::number(sira);
    };
    UdfBelge belge;
    for (int i = 0; i < 200 * 25; ++i) {
        UdfParagraf p{
            .runlar = {{.metin = metin(12)}}, .hizalama = UdfHizalama::ikiYana, .ilkSatirGirinti = 35};
        if (i % 3 == 0)
            p.runlar += {{.metin = metin(2), .kalin = true}, {.metin = metin(6), .punto = 11}};
        belge.bloklar.append(p);
        if (i % 100 == 0) {
            const QList<UdfHucre> satir(4, UdfHucre{{UdfParagraf{.runlar = {{.metin = metin(2)}}}}});
            belge.bloklar.append(
                UdfTablo{.satirlar = QList<QList<UdfHucre>>(10, satir), .sutunlar = {100, 100, 100, 100}});
        }
    }
    return belge;
}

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
