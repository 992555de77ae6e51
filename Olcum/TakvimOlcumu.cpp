// The calendar with 2,000 occurrences in view, in a window of 1800 × 1000.
#include "Deneme/Dongu.h"
#include "Deneme/Onizleme/OnizlemeOrtami.h"
#include "Kovenar/Kit/Tema/Tema.h"
#include "Kovenar/Sayfalar/Takvim/Gorunumler/SaatAlani.h"
#include "Kovenar/Sayfalar/Takvim/TakvimEkrani.h"

#include <QApplication>
#include <QMouseEvent>

#include <benchmark/benchmark.h>

using namespace kovenar;
using namespace kovenar::arayuz;

namespace {

// Answers at once with occurrences that fill the range and are never those of the last answer.
class DoluTakvim : public ornekler::OnizlemePanelServisleri
{
public:
    using OnizlemePanelServisleri::OnizlemePanelServisleri;

    Gorev<QList<TakvimOrnegi>> etkinlikleriGetir(qint64 bas, qint64 son, bool) override
    {
        // Whole days of 86,400,000 ms. The range must span at least one, since the count divides
        // below.
        const qint64 gunler = (son - bas) / 86'400'000;
        QList<TakvimOrnegi> ornekler;
        for (qint64 i = 0; i < 2000; ++i) {
            // The remainder by the days deals the occurrences out evenly. The time of day is
            // counted in quarters of an hour from `bas`: 32 of them make 8 hours, and i * 7 % 41
            // adds 0 to 40 more, reaching 18 hours. In a week, i = 1 falls on the second day, 32 +
            // 7 = 39 quarters in, at 9:45.
            const qint64 an = bas + i % gunler * 86'400'000 + (8 * 4 + i * 7 % 41) * 900'000;
            const QString no = QString::number(++sayac_);
            ornekler.append({.id = no,
                             .takvimId = u"durusmalar"_s,
                             .baslik = u"Duruşma — 2026/"_s + no,
                             .konum = u"Örnekkent Adliyesi"_s,
                             .baslangic = an,
                             .bitis = an + 1'800'000});
        }
        co_return ornekler;
    }

private:
    // Goes on counting from one answer to the next: the first uses numbers 1 to 2000, the second
    // begins at 2001.
    qint64 sayac_ = 0;
};

// The screen is declared last and so destroyed first, before the panel and the environment that it
// was built on. The panel in turn is built from `o`.
struct Pencere
{
    explicit Pencere(TakvimGorunumu gorunum)
    {
        Tema::kur(GorunumTercihi::acik);
        panel.takvim.yol = [this](QString) { return o.saat.bekle(0); };
        ekran =
            std::make_unique<TakvimEkrani>(ArayuzOrtami{o.model, panel, o.kaynakDeposu, o.guncelleyici,
                                                        o.tercihler, o.ortakYetkiRozeti, o.modeller, o.saat});
        ekran->resize(1800, 1000);
        ekran->show();
        // The view is chosen and settled in the constructor, so the first filling of the screen
        // stays out of the timed loops.
        ekran->model().gorunumSec(gorunum);
        deneme::dondur();
    }

    ornekler::OnizlemeOrtami o{ornekler::OnizlemeServisleri::Senaryo::olagan};
    DoluTakvim panel{o.servisler, o.saat};
    std::unique_ptr<TakvimEkrani> ekran;
};

// From the key to the painted answer.
void takvimSayfasiCevirme(benchmark::State& durum)
{
    const Pencere pencere(TakvimGorunumu(durum.range(0)));
    for (auto _ : durum) {
        // Moves on in the same direction each time, so a round does not return to a range shown
        // before.
        pencere.ekran->model().kaydir(1);
        deneme::dondur();
    }
    durum.SetLabel(hamDeger(TakvimGorunumu(durum.range(0))).toStdString());
}
BENCHMARK(takvimSayfasiCevirme)->DenseRange(0, 3)->Unit(benchmark::kMillisecond);

void takvimGorunumuDegistirme(benchmark::State& durum)
{
    const Pencere pencere(TakvimGorunumu::gun);
    int sira = 0;
    for (auto _ : durum) {
        // Takes the views in turn as 1, 2, 3, 0, so each round is a real change from the one
        // before.
        pencere.ekran->model().gorunumSec(TakvimGorunumu(++sira % 4));
        deneme::dondur();
    }
}
BENCHMARK(takvimGorunumuDegistirme)->Unit(benchmark::kMillisecond);

// The press comes before the loop and no release follows, so all timed moves belong to one drag.
void takvimSuruklemeAdimi(benchmark::State& durum)
{
    const Pencere pencere(TakvimGorunumu(durum.range(0)));
    auto* saatler = pencere.ekran->findChild<SaatAlani*>();
    const auto gonder = [saatler](QEvent::Type tur, int y) {
        // The x stays in the middle of the first column, so the drag is purely vertical.
        // sendEvent() delivers before it returns, which lets the event live on the stack.
        const QPoint yer(saatler->sutunlar()[0].yer.center().x(), y);
        QMouseEvent olay(tur, yer, saatler->mapToGlobal(yer), Qt::LeftButton, Qt::LeftButton, {});
        QApplication::sendEvent(saatler, &olay);
    };
    gonder(QEvent::MouseButtonPress, 7 * 48);
    int adim = 0;
    for (auto _ : durum) {
        // The y runs from 396 to 852 in steps of 12, then falls to 384 on the fortieth move and
        // starts over. Two moves in a row never share a position, so each gives the view something
        // to do.
        gonder(QEvent::MouseMove, 8 * 48 + 12 * (++adim % 40));
        deneme::dondur();
    }
}
BENCHMARK(takvimSuruklemeAdimi)->DenseRange(0, 1)->Unit(benchmark::kMillisecond);

} // namespace
