// One more document for a cloud archive that already holds many: from its writing to its record.
#include "../Testler/Ciftler/ElleSaat.h"
#include "Bekle.h"
#include "Deneme/Dongu.h"
#include "Deneme/Sunucu/BulutHatti.h"
#include "KovenarAlan/Hesap/KisiOzeti.h"
#include "KovenarAltyapi/Depo/BellekKasasi.h"
#include "KovenarHizmetler/Arsivli/YerelArsivHizmeti.h"
#include "KovenarTemel/Dosya/AtomikYazici.h"
#include "KovenarTemel/Kripto/AesGcm.h"
#include "KovenarTemel/Kripto/Ozet.h"

#include <QFile>
#include <QTemporaryDir>

#include <benchmark/benchmark.h>

using namespace kovenar;
using namespace kovenar::hizmet;
using olcum::bekle;

namespace {

constexpr qsizetype belgeBoyu = 100'000;

// Answers each request at once with a default Cevap, so that no time goes to a server's own work.
Gorev<std::optional<deneme::Cevap>> kabulEt(HTTPIstegi)
{
    co_return deneme::Cevap{};
}

// Nearly all of it is the file system's: two durable files, and reading one back.
void bulutaBirBelgeDahaYalin(benchmark::State& durum)
{
    const QTemporaryDir gecici;
    const QByteArray anahtar(32, 'a'), belge(belgeBoyu, 'x');
    int no = 0;
    for (auto _ : durum) {
        // Until open() below, the object only carries the name; the file itself is made by the
        // write in between.
        QFile dosya(gecici.filePath(QString::number(++no)));
        AtomikYazici::klasorsuzYaz(aesGcmMuhurle(anahtar, belge), dosya.fileName());
        AtomikYazici::klasorsuzYaz(aesGcmMuhurle(anahtar, "{}"), dosya.fileName() + u".meta"_s);
        dosya.open(QIODevice::ReadOnly);
        benchmark::DoNotOptimize(sha256(*aesGcmAc(anahtar, dosya.readAll())));
    }
}

void bulutaBirBelgeDaha(benchmark::State& durum)
{
    const QTemporaryDir gecici;
    altyapi::BellekKasasi kasa;
    deneme::ElleSaat saat;
    deneme::BulutHatti hat(saat);
    hat.araya = kabulEt;
    YerelArsivHizmeti hizmet({gecici.path(), kasa, saat});
    const QString klasor =
        *bekle(hizmet.arsiv.kimlikKaydet(ArsivKimligi::tc(u"10000000146"_s, {}, ArsivTuru::avukat)));

    const QString hesap = kisiOzeti(u"1"_s);
    BulutKaliciDurum kayit{true, hesap, {}};
    // A reference into `kayit`, so the entries added below are part of what is saved.
    auto& kimlik = kayit.kimlikler[BulutKimligi{klasor}.anahtar()] = {u"1"_s, {}};
    // Each number gives an entry of its own, the first 32 of the 64 hex letters of its hash. No
    // such document is on the disk; only the record grows.
    for (qint64 i = 0; i < durum.range(0); ++i)
        kimlik.bulutta.insert(ArsivKurallari::sha256Hex(QString::number(i)).first(32));
    // Has to be on the disk before baslat, so that the sync starts with a long record.
    if (QFile dosya(hizmet.arsiv.kok() + u"/bulut.json"_s); dosya.open(QIODevice::WriteOnly))
        dosya.write(kayit.jsonDegeri().veri());
    hizmet.bulut.baslat(hat.istemci);
    hizmet.bulut.izinGuncelle(BulutSenkron::Hesap{hesap, BulutIzni{true}});

    auto akis = hizmet.bulut.ozetAkisi();
    const ArsivBelgesi belge{QByteArray("%PDF").leftJustified(belgeBoyu, 'x'), JSONDegeri::Nesne{}};
    qint64 adet = 0;
    // Waits until the sync is idle, so that the work of starting is not counted for the first
    // document.
    while (bekle(akis.sonraki())->durum != BulutOzeti::Durum::bosta) {
    }
    for (auto _ : durum) {
        // This clock does not run by itself, so it is moved on before each document.
        saat.ilerlet(1000);
        bekle(hizmet.arsiv.belgeYaz(klasor, ArsivAdi::belge(ArsivTuru::avukat, QString::number(++adet)),
                                    belge));
        // More than one summary may come for a document, so it reads on until the count of uploads
        // has reached this one.
        while (bekle(akis.sonraki())->yuklenen < adet) {
        }
    }
    // Stopped while the line, the clock and the vault still exist, as they go when the function
    // ends.
    deneme::bekle(hizmet.bulut.durdur());
}

} // namespace

BENCHMARK(bulutaBirBelgeDahaYalin)->Iterations(2000)->MeasureProcessCPUTime()->Unit(benchmark::kMillisecond);
// The number is where the record starts. The 2000 iterations add to it, so the first run goes from
// 1000 to 3000 entries.
BENCHMARK(bulutaBirBelgeDaha)
    ->Arg(1000)
    ->Arg(10'000)
    ->Arg(100'000)
    ->Iterations(2000)
    ->MeasureProcessCPUTime()
    ->Unit(benchmark::kMillisecond);
