/*
 * Times a signature asked of a shared station by a paired computer, from the sealed call over
 * loopback to the answer, with both ends in this process. The fixture opens the station, its gate
 * and the client, and waits for each call in an event loop. Other runs split the cost: the signing
 * alone, the sealing and opening alone, and bare AES-GCM with Base64 over as many bytes. The last
 * one leaves the station idle and counts the processor time it still uses.
 */
#include "Deneme/Dongu.h"
#include "Deneme/Kart/SahteSertifika.h"
#include "Deneme/Sunucu/YetkiImzacisi.h"
#include "KovenarImza/Istasyon/MuhurluIstek.h"
#include "KovenarImza/Istasyon/OrtakIstasyonKapisi.h"
#include "KovenarImza/Istemci/OrtakIstemci.h"
#include "KovenarTemel/Http/HTTPIstemcisi.h"
#include "KovenarTemel/Kripto/AesGcm.h"
#include "KovenarTemel/Kripto/Ozet.h"
#include "KovenarTemel/Metin/Base64.h"

#include <QScopeGuard>
#include <QTemporaryDir>
#include <QTimer>

#include <benchmark/benchmark.h>

#include <openssl/evp.h>

using namespace kovenar;
using namespace kovenar::imza;

namespace {

const QString imzaYolu = u"/uyap/evrak/imzala"_s;
constexpr qsizetype buyukBelge = 20 << 20;

// boy is the length of the Base64 text and should be a multiple of 4: 16,384 characters come from
// 16,384 / 4 * 3 = 12,288 random bytes.
JSONDegeri belge(qsizetype boy)
{
    return JSONDegeri::Nesne{{u"veriBase64"_s, base64Yaz(rastgeleBaytlar(boy / 4 * 3))}};
}

// The station's application: one RSA signature for each call.
struct Imzalayan : OrtakIcCagriPortu
{
    // Signs the hash of the path and leaves the body alone, so the signing costs the same for any
    // document; what grows with the size is the way there.
    Gorev<YerelYanit> cagir(QString hedef, QString, JSONDegeri, bool) override
    {
        const QByteArray imza = deneme::hamImza(anahtar, sha256(hedef.toUtf8()));
        co_return YerelYanit::tamam(JSONDegeri::Nesne{{u"ok"_s, true}, {u"imza"_s, base64Yaz(imza)}});
    }
    deneme::Anahtar anahtar = deneme::anahtarUret();
};

// The caller's token is signed by another YetkiImzacisi object, so every such object must have the
// same key.
Gorev<QList<YetkiBelirteci::AcikAnahtar>> anahtarlar(QString)
{
    const deneme::YetkiImzacisi imzaci;
    co_return QList<YetkiBelirteci::AcikAnahtar>{{imzaci.kid(), imzaci.acik()}};
}

// Its owner's card is in the reader.
OrtakIstasyonBaglantilari baglantilar(SaatPortu& saat)
{
    return {.anahtarCek = anahtarlar,
            .saat = saat,
            .pinVar = [] { return true; },
            .uyapOturumu = [] { return PortalOturumBilgisi(); },
            .arsivOnunMu = [](QString) -> Gorev<std::optional<bool>> { co_return true; },
            .kartSahibi = []() -> Gorev<std::optional<QString>> { co_return u"Deniz"_s; },
            .takiliKart = []() -> Gorev<std::optional<QString>> { co_return u"kart 1"_s; },
            .kartTc = []() -> Gorev<Sahip> { co_return u"10000000146"_s; },
            .uyapOkumaYolu = [](const QString&) { return false; }};
}

// An open station with its audit log on disk, and a paired computer on loopback.
struct Buro
{
    // The order matters: the station has to be open, the gate has to listen before its port can be
    // read (0 lets the system choose), and only then can the client pair with the station's fresh
    // code.
    Buro()
    {
        deneme::bekle(istasyon.istasyonAc(
            JSONDegeri::Nesne{{u"api"_s, u"https://api.kovenar.example"_s}, {u"belirtec"_s, belirtec}}));
        kapi.ac(0);
        deneme::bekle(istemci.eslestir(u"127.0.0.1:%1"_s.arg(*kapi.port()),
                                       *istasyon.eslesmeKoduUret()[u"kod"].metinDegeri(), {}));
    }
    // Sleeps while it waits, so that the thread's time is the work alone.
    void imzalat(benchmark::State& durum, const JSONDegeri& govde)
    {
        // exit() ends only a loop that is already running, so the call must not finish inside
        // baslat(). The loop is declared before the scope and so outlives the task that refers to
        // it.
        QEventLoop dongu;
        GorevKapsami kapsam;
        kapsam.baslat(cagir(govde, dongu));
        if (dongu.exec() != 200)
            durum.SkipWithError("There is no signature");
    }
    // The body is taken by value so that it lives in the coroutine as long as the call does.
    Gorev<void> cagir(JSONDegeri govde, QEventLoop& dongu)
    {
        int kod = 0;
        // The guard also runs when the call throws; kod is then still 0, and the waiting loop ends
        // with an error instead of sleeping on.
        const auto bitince = qScopeGuard([&] { dongu.exit(kod); });
        kod = (co_await istemci.cagir(imzaYolu, u"POST"_s, govde, belirtec)).kod;
    }

    // The members below take references to earlier ones, so their order is also the order of
    // building, and destruction runs backwards. The clock is first because the token's end is
    // reckoned from it: milliseconds / 1000 gives seconds, and 3600 adds an hour.
    SistemSaati saat;
    const QString belirtec = deneme::YetkiImzacisi().belirtec({{u"tid"_s, u"buro"_s},
                                                               {u"uid"_s, u"deniz"_s},
                                                               {u"sahip"_s, u"deniz"_s},
                                                               {u"yetki"_s, JSONDegeri::Dizi{u"sahip"_s}},
                                                               {u"exp"_s, saat.simdiMs() / 1000 + 3600}});
    QTemporaryDir klasor;
    Imzalayan uygulama;
    OrtakAyarKaynagi kaynak{std::make_shared<BellekOrtakAyarDeposu>()};
    OrtakIstasyon istasyon{
        kaynak, uygulama, std::make_shared<DosyaOrtakKayit>(klasor.filePath(DosyaOrtakKayit::dosyaAdi), saat),
        baglantilar(saat)};
    OrtakIstasyonKapisi kapi{istasyon, kaynak};
    HTTPIstemcisi http;
    DogrudanTasiyici tasiyici{http};
    OrtakIstemci istemci{std::nullopt, tasiyici, nullptr, saat};
};

// Processor time of the calling thread alone: 2 s and 500,000,000 ns give 2000 + 500 = 2500 ms.
double isParcacigiMs()
{
    timespec an{};
    ::clock_gettime(CLOCK_THREAD_CPUTIME_ID, &an);
    return double(an.tv_sec) * 1e3 + double(an.tv_nsec) / 1e6;
}

void istasyondanImza(benchmark::State& durum)
{
    Buro buro;
    const JSONDegeri govde = belge(durum.range(0));
    const double once = isParcacigiMs();
    for ([[maybe_unused]] auto _ : durum)
        buro.imzalat(durum, govde);
    // The benchmark's own figure counts the processor time of all threads; this one shows the main
    // thread's share for each call.
    durum.counters["ana_ms"] = (isParcacigiMs() - once) / double(durum.iterations());
}
BENCHMARK(istasyondanImza)
    ->Arg(16 << 10)
    ->Arg(buyukBelge)
    ->MeasureProcessCPUTime()
    ->UseRealTime()
    ->Unit(benchmark::kMillisecond);

// The yardstick: the same call at the computer that has the card.
void yerindeImza(benchmark::State& durum)
{
    Imzalayan uygulama;
    const JSONDegeri govde = belge(16 << 10);
    for ([[maybe_unused]] auto _ : durum)
        benchmark::DoNotOptimize(deneme::bekle(uygulama.cagir(imzaYolu, u"POST"_s, govde, false)));
}
BENCHMARK(yerindeImza)->MeasureProcessCPUTime()->UseRealTime()->Unit(benchmark::kMillisecond);

// From the caller's JSON value to the station's.
void belgeyiMuhurleVeAc(benchmark::State& durum)
{
    const MuhurluCagri cagri{
        .cihazId = u"c"_s, .anahtar = rastgeleBaytlar(32), .yol = imzaYolu, .govde = belge(buyukBelge)};
    // The station's settings must list the caller's id with the same key, here in Base64, for the
    // box to open.
    const OrtakIstasyonAyari istasyon{
        .cihazlar = {{.id = cagri.cihazId, .anahtar = base64Yaz(cagri.anahtar)}}};
    // Each pass takes a fresh nonce, since AES-GCM must not use one twice with the same key.
    for ([[maybe_unused]] auto _ : durum)
        benchmark::DoNotOptimize(
            MuhurluIstek::ac(OrtakIleti::govdeCoz(cagri.muhurle(0, rastgeleBaytlar(aesGcmNonce))), istasyon));
}
BENCHMARK(belgeyiMuhurleVeAc)->Unit(benchmark::kMillisecond);

// The yardstick: OpenSSL's AES-GCM and Base64 over as many bytes, there and back.
void yalinAesGcmVeBase64(benchmark::State& durum)
{
    const QByteArray anahtar = rastgeleBaytlar(32);
    const QByteArray duz = belge(buyukBelge).veri();
    const auto baytlar = [](QByteArray& veri) { return reinterpret_cast<unsigned char*>(veri.data()); };
    for ([[maybe_unused]] auto _ : durum) {
        QByteArray kutu = aesGcmMuhurle(anahtar, duz);
        // Each 3 bytes begun become 4 characters: 4 bytes give (4 + 2) / 3 * 4 = 8.
        // EVP_EncodeBlock also writes a closing zero, which fits in the extra byte that QByteArray
        // keeps behind its data.
        QByteArray metin((kutu.size() + 2) / 3 * 4, Qt::Uninitialized);
        EVP_EncodeBlock(baytlar(metin), baytlar(kutu), int(kutu.size()));
        // EVP_DecodeBlock counts the padding as bytes, so 4 bytes come back as 6. Hence room for
        // two more, and the cut to the true length before the box is opened.
        QByteArray gelen(kutu.size() + 2, Qt::Uninitialized);
        EVP_DecodeBlock(baytlar(gelen), baytlar(metin), int(metin.size()));
        gelen.resize(kutu.size());
        if (!aesGcmAc(anahtar, std::move(gelen)))
            durum.SkipWithError("The box does not open");
    }
}
BENCHMARK(yalinAesGcmVeBase64)->Unit(benchmark::kMillisecond);

// The processor time of all threads in five seconds without a caller.
void bostakiIstasyon(benchmark::State& durum)
{
    Buro buro;
    // One signature first, so that the connection and whatever starts with the first call are in
    // place before the idle time is counted.
    buro.imzalat(durum, belge(1024));
    for ([[maybe_unused]] auto _ : durum) {
        QEventLoop dongu;
        QTimer::singleShot(5'000, &dongu, &QEventLoop::quit);
        dongu.exec();
    }
}
BENCHMARK(bostakiIstasyon)->Iterations(1)->MeasureProcessCPUTime()->Unit(benchmark::kMillisecond);

} // namespace
