// From the server's answer to its picture, and one step of scrolling, in the main window.
#include "Deneme/Dongu.h"
#include "Deneme/Onizleme/OnizlemeOrtami.h"
#include "Kovenar/Kabuk/AnaPencere.h"
#include "Kovenar/Kit/Tema/Tema.h"
#include "Kovenar/Sayfalar/Ictihat/IctihatModeli.h"
#include "Kovenar/Sayfalar/Kaynak/UzunMetin.h"
#include "Kovenar/Sayfalar/Mevzuat/MevzuatModeli.h"
#include "Kovenar/Sayfalar/Mevzuat/TembelListe.h"

#include <QScrollBar>

#include <benchmark/benchmark.h>

#include <ctime>

using namespace kovenar;
using namespace kovenar::ornekler;

namespace {

// Holds the preview environment, references into its held-back line and its model, and the window
// built on it. Members are made in the order of declaration, so `hat` and `model` can refer into
// `onizleme`; the window, declared last, is destroyed first, while what it was built on still
// stands.
template <class M>
struct Sahne
{
    explicit Sahne(Sayfa sayfa)
    {
        Tema::kur(GorunumTercihi::acik);
        onizleme.model.secilenSayfa.ata(sayfa);
        onizleme.baslat();
        pencere = std::make_unique<AnaPencere>(onizleme.ortam);
        pencere->resize(1440, 900);
        pencere->show();
        deneme::dondur();
    }

    void ciz() const
    {
        // Posted events, such as layout requests, are delivered first, because repaint() paints at
        // once with whatever geometry the widgets have by then.
        QCoreApplication::sendPostedEvents();
        pencere->repaint();
    }
    // Only what follows the answer counts: reading it, building the screen and painting the window.
    template <class I, class K>
    void yanitiOlc(benchmark::State& durum, I iste, K geldi)
    {
        // The clock stands still while the request is made and its answer is caught in the line.
        // It runs again just before the answer is let go, so the request's own cost stays out of
        // the result.
        durum.PauseTiming();
        hat.beklet = true;
        iste();
        deneme::dondur();
        durum.ResumeTiming();
        // The list is emptied before the answer is released, so requests raised while it is
        // handled gather in a fresh one. Just the newest answer is released, and `iste` must have
        // left at least one waiting.
        std::exchange(hat.bekleyenler, {}).constLast().coz();
        // There is no time limit here: a condition that stays false keeps the benchmark in this
        // loop.
        while (!geldi())
            QCoreApplication::sendPostedEvents();
        ciz();
    }

    OnizlemeOrtami onizleme{OnizlemeServisleri::Senaryo::olagan};
    OnizlemeHatti& hat = onizleme.kaynakServisleri.baglantiPortu.hat;
    M& model = onizleme.modeller.al<M>(hat.kaynak, onizleme.saat);
    std::unique_ptr<AnaPencere> pencere;
};

// Runs the step, and keeps the processor time of the longest.
template <class F>
void enUzunu(benchmark::State& durum, F adim)
{
    // std::clock() counts the processor time of the whole process, so time spent asleep adds
    // nothing.
    const std::clock_t bas = std::clock();
    adim();
    // A counter starts at zero when first named, so steps of 4, 9 and 6 ms leave 9.
    auto& enUzun = durum.counters["longest_ms"].value;
    enUzun = std::max(enUzun, double(std::clock() - bas) * 1000 / CLOCKS_PER_SEC);
}

// By the argument's pixels a step: a turn of the wheel, or a drag of the bar.
void kaydir(benchmark::State& durum, QAbstractScrollArea& alan)
{
    auto* cubuk = alan.verticalScrollBar();
    for (auto _ : durum) {
        enUzunu(durum, [&] {
            // The remainder takes the bar back to the top: with a maximum of 10000, 9960 + 72
            // becomes 32. The maximum must be above zero, so the content has to be taller than its
            // view.
            cubuk->setValue((cubuk->value() + int(durum.range(0))) % cubuk->maximum());
            // Deferred deletions are asked for by name because the plain call below may leave them
            // waiting for an event loop. This way each step pays for the widgets it discards.
            QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
            QCoreApplication::sendPostedEvents();
            alan.repaint();
        });
    }
}

// Begins with a finished search, so that there are results to page through and a decision to open.
struct IctihatSahnesi : Sahne<IctihatModeli>
{
    IctihatSahnesi()
        : Sahne(Sayfa::ictihat)
    {
        model.ata(&IctihatDurumu::sorgu, u"deneme kararı hüküm"_s);
        model.ara();
        deneme::dondur();
    }
    void kararAc() { model.sonucSec(deneme::IctihatBolumu::uzunKarar); }
    UzunMetin& metin() const { return *pencere->findChild<UzunMetin*>(); }
};

void sonucSayfasi(benchmark::State& durum)
{
    IctihatSahnesi sahne;
    int sayfa = 0;
    for (auto _ : durum) {
        // Asks for pages 2, 1, 2, 1 and so on, so each round wants another page than the round
        // before.
        sahne.yanitiOlc(
            durum, [&] { sahne.model.ara(1 + ++sayfa % 2); },
            [&] { return !sahne.model.durum().yukleniyor; });
    }
}
BENCHMARK(sonucSayfasi)->Iterations(20)->Unit(benchmark::kMillisecond);

void uzunKararAcilisi(benchmark::State& durum)
{
    IctihatSahnesi sahne;
    for (auto _ : durum) {
        sahne.yanitiOlc(
            durum, [&] { sahne.kararAc(); }, [&] { return sahne.model.ayrinti.durum().karar.has_value(); });
        // The rest of it, piece by piece.
        durum.PauseTiming();
        // The clock is stopped here, so the later pieces do not lengthen the opening time; the
        // longest single turn of the event loop still shows in longest_ms.
        while (!sahne.metin().hepsiDizildi())
            enUzunu(durum, [] { QCoreApplication::processEvents(); });
        durum.ResumeTiming();
    }
}
BENCHMARK(uzunKararAcilisi)->Iterations(5)->Unit(benchmark::kMillisecond);

void uzunKararKaydirma(benchmark::State& durum)
{
    IctihatSahnesi sahne;
    sahne.kararAc();
    deneme::dondur();
    // Scrolling begins after the whole text is laid out, so that layout work does not mix with the
    // steps and the bar's range has settled.
    deneme::dondur([&] { return sahne.metin().hepsiDizildi(); }, 60'000);
    kaydir(durum, sahne.metin());
}
BENCHMARK(uzunKararKaydirma)->Arg(72)->Arg(5000)->Iterations(200)->Unit(benchmark::kMillisecond);

void uzunKanunAcilisi(benchmark::State& durum)
{
    Sahne<MevzuatModeli> sahne(Sayfa::mevzuat);
    const auto sec = [&] {
        // From the second round on the long law is already the chosen one, so the choice is
        // emptied first and then made anew.
        sahne.model.kanunSec({});
        sahne.model.kanunSec(deneme::MevzuatBolumu::uzunKanun);
    };
    for (auto _ : durum)
        sahne.yanitiOlc(durum, sec, [&] { return sahne.model.durum().kanun.has_value(); });
}
BENCHMARK(uzunKanunAcilisi)->Iterations(10)->Unit(benchmark::kMillisecond);

void uzunKanunKaydirma(benchmark::State& durum)
{
    Sahne<MevzuatModeli> sahne(Sayfa::mevzuat);
    sahne.model.kanunSec(deneme::MevzuatBolumu::uzunKanun);
    deneme::dondur();
    kaydir(durum, *sahne.pencere->findChild<TembelListe*>());
}
BENCHMARK(uzunKanunKaydirma)->Arg(72)->Arg(5000)->Iterations(200)->Unit(benchmark::kMillisecond);

} // namespace
