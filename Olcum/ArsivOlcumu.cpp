// The archive of a large office, beside the bare libraries doing the same to one file.
#include "Arayan.h"
#include "Bekle.h"
#include "DoluArsiv.h"
#include "YerelApiOrtami.h"

#include "KovenarHizmetler/Arsivli/ArsivliUyapPortu.h"
#include "KovenarHizmetler/Arsivli/YerelArsivHizmeti.h"
#include "KovenarTemel/Dosya/AtomikYazici.h"
#include "KovenarTemel/Kripto/AesGcm.h"
#include "KovenarTemel/Kripto/Rastgele.h"
#include "KovenarTemel/Metin/Base64.h"

#include <QAbstractEventDispatcher>
#include <QEventLoop>
#include <QFile>
#include <QTemporaryDir>

#include <benchmark/benchmark.h>
#include <openssl/evp.h>

#include <ctime>
#include <thread>

using namespace kovenar;
using namespace kovenar::hizmet;
using namespace kovenar::olcum;
using Nesne = JSONDegeri::Nesne;

namespace {

// As base64 this comes to some 26.7 million characters, which is what a caller has to receive.
constexpr qsizetype buyukBelge = 20'000'000;
constexpr qsizetype kucukBelge = 100'000;
const QByteArray anahtar(32, 'a');

// The most processor time that the main thread has used between two waits for events.
class EnUzunTutma : public QObject
{
public:
    // Must be made on the thread that is to be measured, after that thread has an event
    // dispatcher. aboutToBlock comes just before the loop goes to sleep, so the time between two
    // of them is one stretch of work without a wait.
    explicit EnUzunTutma(benchmark::State& durum)
        : durum_(durum)
    {
        connect(QAbstractEventDispatcher::instance(), &QAbstractEventDispatcher::aboutToBlock, this, [this] {
            const double simdi = parcacikMs();
            // The exchange stores the new reading and gives back the old one. With son_ at 12 and
            // simdi at 15 the stretch is 3 ms, and the next one starts at 15.
            enUzun_ = std::max(enUzun_, simdi - std::exchange(son_, simdi));
        });
    }
    // The figure reaches the report only here, so the object has to end before the benchmark's
    // function does. Work after the last wait is not in it.
    ~EnUzunTutma() override { durum_.counters["enUzunTutmaMs"] = enUzun_; }

private:
    // The clock of this thread alone: neither sleep nor the work of other threads moves it.
    static double parcacikMs()
    {
        timespec an{};
        ::clock_gettime(CLOCK_THREAD_CPUTIME_ID, &an);
        // Seconds and nanoseconds both become milliseconds: 2 s and 500,000 ns give 2000.5.
        return double(an.tv_sec) * 1e3 + double(an.tv_nsec) / 1e6;
    }

    benchmark::State& durum_;
    // Starts from what the thread has used already, so that the preparation before this object
    // does not count as the first stretch.
    double son_ = parcacikMs();
    double enUzun_ = 0;
};

// Any document that is asked for exists.
struct Portal final : UyapIstemciPortu
{
    // Searches get the one case in `dosya`, document requests get `belge`, and any other operation
    // gets a list of 200 documents with the ids 0 to 199. The body of the request is not looked
    // at.
    Gorev<YerelYanit> isle(UyapIslemi islem, JSONDegeri, IstekBaglami) override
    {
        if (islem == UyapIslemi::dosyaAra)
            co_return YerelYanit::tamam(Nesne{{u"data"_s, JSONDegeri::Dizi{JSONDegeri(dosya)}}});
        co_return YerelYanit::tamam(islem == UyapIslemi::belge ? Nesne{{u"base64"_s, belge}}
                                                               : Nesne{{u"data"_s, evrakListesi(200)}});
    }
    Nesne dosya;
    QString belge;
};

// An archive with its portal. The benchmarks speak to `port`, which stands before both `portal`
// and `servis`.
struct Buro
{
    explicit Buro(qint64 evrak)
    {
        // The key is in the vault before the archive is filled, and arsiviDoldur seals its files
        // with the same one.
        kasa.yaz(anahtar, KasaHesabi::uyapDepoAnahtari);
        arsiviDoldur(servis, anahtar, evrak);
    }
    // A case that the archive has not seen, with its list; answers its id.
    QString yeniDosya()
    {
        // The counter keeps ids apart when several benchmarks share one Buro: yeni1, then yeni2.
        const QString id = u"yeni%1"_s.arg(++yeniler);
        portal.dosya = {{u"dosyaId"_s, id}, {u"birimId"_s, 1}, {u"dosyaNo"_s, id}};
        // Both questions go through `port` and not straight to `portal`, so that the archive sees
        // the case first and its list after it. The portal must hold the case before the search.
        bekle(port.isle(UyapIslemi::dosyaAra, Nesne{{u"birim"_s, id}}, {}));
        bekle(port.isle(UyapIslemi::dosyaEvraklar, Nesne{{u"dosyaId"_s, id}}, {}));
        return id;
    }
    // One archive for each size, filled at the first call and then shared, since filling it is
    // slow. What a benchmark adds stays there for the next one.
    static Buro& su(qint64 evrak)
    {
        // try_emplace builds a Buro in its place only when the size is new: the first `evrak` is
        // the key, the second goes to the constructor. Nodes of a map do not move, so the
        // reference stays good.
        static std::map<qint64, Buro> burolar;
        return burolar.try_emplace(evrak, evrak).first->second;
    }

    // The order of these members matters: `servis` is built from the folder, the vault and the
    // clock, and `port` from `portal` and `servis`. They are destroyed the other way round.
    QTemporaryDir klasor;
    SistemSaati saat;
    altyapi::BellekKasasi kasa;
    Portal portal;
    YerelArsivHizmeti servis{{klasor.path(), kasa, saat}};
    ArsivliUyapPortu port{portal, servis};
    int yeniler = 0;
};

// Counts the processor time of all threads, since the work is not confined to the main one, while
// the real time decides how many iterations are run.
void sureli(benchmark::internal::Benchmark* olcum)
{
    olcum->MeasureProcessCPUTime()->UseRealTime()->Unit(benchmark::kMillisecond);
}

// Two buffers: the file is decrypted where it was read.
void arsivBuyukBelgeYalin(benchmark::State& durum)
{
    const QTemporaryDir klasor;
    AtomikYazici::yaz(aesGcmMuhurle(anahtar, rastgeleBaytlar(buyukBelge)), klasor.filePath(u"belge"_s));
    for (auto _ : durum) {
        QFile dosya(klasor.filePath(u"belge"_s));
        dosya.open(QIODevice::ReadOnly);
        const QByteArray veri = *aesGcmAc(anahtar, dosya.readAll());
        // Base64 makes 4 characters of each 3 bytes. 20,000,000 / 3 is 6,666,666 whole groups with
        // 2 bytes left; the 5 more are the padded last group and the zero that EVP_EncodeBlock
        // writes at the end.
        QByteArray metin(veri.size() / 3 * 4 + 5, Qt::Uninitialized);
        EVP_EncodeBlock(reinterpret_cast<uchar*>(metin.data()), reinterpret_cast<const uchar*>(veri.data()),
                        int(veri.size()));
        benchmark::DoNotOptimize(metin);
    }
}
BENCHMARK(arsivBuyukBelgeYalin)->Iterations(10)->Apply(sureli);

// Until a caller of the local API has the last byte.
void arsivBuyukBelge(benchmark::State& durum)
{
    Buro buro(0);
    // The 4 letters of the PDF mark are part of the size, so the document has exactly `buyukBelge`
    // bytes.
    buro.portal.belge = base64Yaz("%PDF" + rastgeleBaytlar(buyukBelge - 4));
    const JSONDegeri govde = Nesne{{u"dosyaId"_s, buro.yeniDosya()}, {u"evrakId"_s, 0}};
    // This first request brings the document into the archive. The portal's copy is then emptied,
    // so a full answer later can only have come from the archive.
    bekle(buro.port.isle(UyapIslemi::belge, govde, {}));
    buro.portal.belge.clear();

    const YerelApiOrtami api(&buro.port);
    const std::string istek =
        istekBasligi("POST", "/uyap/document", api.basliklar(), std::size_t(govde.veri().size())) +
        govde.veri().toStdString();
    Arayan arayan(std::uint16_t(api.port));
    // The caller blocks on its socket, so it gets a thread of its own while this thread's event
    // loop runs. The thread is declared after the loop and therefore joined before the loop is
    // gone.
    const auto iste = [&] {
        QEventLoop dongu;
        const std::jthread parcacik([&] {
            if (arayan.gonder(istek))
                arayan.yanitOku();
            // Queued, because the answer may come before exec() has begun: a direct quit would
            // then be lost, and exec() would not return.
            QMetaObject::invokeMethod(&dongu, &QEventLoop::quit, Qt::QueuedConnection);
        });
        dongu.exec();
    };
    // Counts from here on, so the untimed first call below is in this figure too.
    const EnUzunTutma tutma(durum);
    // The caller's own buffers grow at its first answer.
    iste();
    for (auto _ : durum) {
        // Without this the body of the last answer could pass for a new one when none came.
        arayan.govde.clear();
        iste();
        if (qsizetype(arayan.govde.size()) < buyukBelge)
            durum.SkipWithError("The document did not arrive");
    }
}
BENCHMARK(arsivBuyukBelge)->Iterations(10)->Apply(sureli);

void arsivBirBelgeDahaYalin(benchmark::State& durum)
{
    const QTemporaryDir klasor;
    const QString belge = base64Yaz("%PDF" + rastgeleBaytlar(kucukBelge - 4));
    int no = 0;
    for (auto _ : durum) {
        // Two files for each document, its bytes and a small record, each under a number of its
        // own so that none is replaced.
        AtomikYazici::klasorsuzYaz(aesGcmMuhurle(anahtar, *base64Coz(belge)),
                                   klasor.filePath(QString::number(++no)));
        AtomikYazici::klasorsuzYaz(aesGcmMuhurle(anahtar, "{}"), klasor.filePath(QString::number(++no)));
    }
}
BENCHMARK(arsivBirBelgeDahaYalin)->Iterations(200)->Apply(sureli);

// From the portal's answer to the disk, in an archive of so many documents.
void arsivBirBelgeDaha(benchmark::State& durum)
{
    Buro& buro = Buro::su(durum.range());
    buro.portal.belge = base64Yaz("%PDF" + rastgeleBaytlar(kucukBelge - 4));
    // A new case for each run, so that no document asked for below is in the archive yet.
    const QString dosyaId = buro.yeniDosya();
    int no = 0;
    // Each id is asked for once, so each request has to go to the portal. The 200 iterations use
    // the ids 0 to 199, the same that Portal lists for a case.
    for (auto _ : durum)
        bekle(buro.port.isle(UyapIslemi::belge, Nesne{{u"dosyaId"_s, dosyaId}, {u"evrakId"_s, no++}}, {}));
}
BENCHMARK(arsivBirBelgeDaha)->Arg(1'000)->Arg(10'000)->Arg(100'000)->Iterations(200)->Apply(sureli);

// What the archive adds to the program's start.
void arsivAcilisi(benchmark::State& durum)
{
    Buro& buro = Buro::su(durum.range());
    for (auto _ : durum) {
        // A second service over the same folder. Its end is inside the loop too, so closing is
        // part of the time.
        YerelArsivHizmeti servis({buro.klasor.path(), buro.kasa, buro.saat});
        benchmark::DoNotOptimize(&servis);
    }
}
// The empty archive gives the fixed cost; the difference between the two is what the documents
// add.
BENCHMARK(arsivAcilisi)->Arg(0)->Arg(100'000)->Apply(sureli);

// What the screens ask of 5,000 cases and 100,000 documents, each time for the first time in a run.
template <class F>
void arsivSorusu(benchmark::State& durum, F sor)
{
    Buro& buro = Buro::su(100'000);
    const EnUzunTutma tutma(durum);
    for (auto _ : durum) {
        // A fresh service in each iteration, so nothing that an earlier one kept in memory can
        // answer. Its opening is therefore in the time, and arsivAcilisi shows how much that is.
        YerelArsivHizmeti servis({buro.klasor.path(), buro.kasa, buro.saat});
        bekle(sor(servis));
    }
}
BENCHMARK_CAPTURE(arsivSorusu, dosyalar, [](YerelArsivHizmeti& s) {
    return s.arsivDosyalari(YargiTuru::hukuk, true);
})->Apply(sureli);
BENCHMARK_CAPTURE(arsivSorusu, sayilar, [](YerelArsivHizmeti& s) {
    return s.arsiv.kimlikler();
})->Apply(sureli);
BENCHMARK_CAPTURE(arsivSorusu, tahmin, [](YerelArsivHizmeti& s) {
    return s.indirici.tahmin(IndirmeKapsami::tumu);
})->Apply(sureli);

} // namespace
