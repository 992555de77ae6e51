/*
 * Times the masking of one log line, once for a line full of personal data and once for a plain
 * one. Both go through the same loop with the same list of secrets, so the text alone makes the
 * difference.
 */
#include "KovenarAltyapi/Gunluk/Maskeleyici.h"

#include <benchmark/benchmark.h>

using namespace kovenar;
using altyapi::Maskeleyici;

namespace {

// 200 characters, as the program's busiest lines are.
const QString satir =
    (u"POST /uyap/dosya/evraklar 200 412 ms, dosya 2023/1204 Esas, TC 10000000146, jsessionid=A1B2C3D4E5F6; "
     u"kaynak /home/ayse/Belgeler/dilekçe.udf, yanıt avukat@buro.example adresine; yeniden deneme 0, sıra 3"_s)
        .leftJustified(200, u'.', true);

void ortakOlcum(benchmark::State& durum, const QString& metin)
{
    // None of these three occurs in either line, so they add the cost of a search without a match.
    // The masker is built anew in each round, and that counts too.
    const QStringList gizliler{QString(64, u'a'), QString(64, u'b'), QString(64, u'c')};
    for (auto _ : durum)
        benchmark::DoNotOptimize(Maskeleyici().maskele(metin, gizliler));
}

void maskeliSatir(benchmark::State& durum)
{
    ortakOlcum(durum, satir);
}
BENCHMARK(maskeliSatir)->Name("Maskeleyici/200 karakter, beş gizli")->Unit(benchmark::kMicrosecond);

void temizSatir(benchmark::State& durum)
{
    ortakOlcum(durum, QString(200, u'.').replace(20, 40, u"bağlantı kuruldu; bekleyen iş yok, sıra 3"_s));
}
BENCHMARK(temizSatir)->Name("Maskeleyici/200 karakter, gizlisiz")->Unit(benchmark::kMicrosecond);

} // namespace
