/*
 * Times a case list page with 5000 cases, both opening it and changing its search text, and does
 * the same with a bare Qt list for comparison. A fixture fills the preview services and opens the
 * page once before the timed loops; the same rows, joined into texts, feed the bare list. Both
 * typing runs go through one helper that takes the way to set the text as a function, so they get
 * the same texts in the same order.
 */
#include "Deneme/Dongu.h"
#include "Deneme/Onizleme/OnizlemeOrtami.h"
#include "Kovenar/Kit/Tema/Tema.h"
#include "Kovenar/Sayfalar/Dosyalar/DosyalarimEkrani.h"
#include "KovenarAlan/Portal/AvukatDosyaOnbellegi.h"

#include <QLineEdit>
#include <QListView>
#include <QSortFilterProxyModel>
#include <QStringListModel>

#include <benchmark/benchmark.h>

using namespace kovenar;
using namespace kovenar::arayuz;

namespace {

constexpr int dosyaSayisi = 5000;
const QSize pencereBoyutu(1208, 900);
// Benchmark arguments index this list, so the DenseRange below must end at its last entry.
// "2024/1" finds case 10, whose number is 2024/10 because 10 % 6 is 4.
const QStringList tuslar{u"m"_s, u"mu"_s, u"muğla"_s, u"muğla 7"_s, u"2024/1"_s, u"yok"_s, {}};

// A connected lawyer whose one unit type has all the cases, already fetched.
struct BuyukBuro
{
    BuyukBuro()
    {
        Tema::kur(GorunumTercihi::acik);
        AvukatDosyaOnbellegi::paylasilan().temizle();
        auto& dosyalar = onizleme.kaynakServisleri.avukatDosyaPortu.dosyaDeposu;
        const qsizetype ornek = dosyalar.size();
        for (int i = 0; i < dosyaSayisi; ++i) {
            // The samples are overwritten first, then copied in turn, so the store must hold at
            // least one.
            auto& dosya = i < ornek ? dosyalar[i] : dosyalar.emplaceBack(dosyalar.at(i % ornek));
            dosya.id = i;
            dosya.no = u"%1/%2"_s.arg(2020 + i % 6).arg(i);
            dosya.birim = u"0920"_s;
            dosya.kapali = false;
            satirlar.append(QStringList{dosya.birimAdi, dosya.no, dosya.tur}.join(u' '));
        }
        onizleme.tercihler.yaz(u"dosyalarim.avukat.birim"_s, u"0920"_s);
        onizleme.model.bilesenler.ata({{Bilesen::uyapAvukat, {BaglantiDurumu::bagli, {}, {}}}});
        ac();
    }
    // This body runs before the members are destroyed, so the models are let go while onizleme is
    // still whole.
    ~BuyukBuro() { onizleme.modeller.birak(); }

    // The caller owns the page. Ignoring the result destroys it in the same statement, so
    // dosyalarimSayfasi times closing as well as opening.
    std::unique_ptr<QWidget> ac()
    {
        std::unique_ptr<QWidget> ekran(new DosyalarimEkrani(onizleme.ortam, {}));
        ekran->resize(pencereBoyutu);
        ekran->show();
        deneme::dondur();
        return ekran;
    }

    ornekler::OnizlemeOrtami onizleme{ornekler::OnizlemeServisleri::Senaryo::olagan};
    QStringList satirlar;
};

// The yardstick: Qt's own list with its filter, over the same rows as one text each.
struct YalinListe
{
    explicit YalinListe(const QStringList& satirlar)
        : model(satirlar)
    {
        suzgec.setSourceModel(&model);
        suzgec.setFilterCaseSensitivity(Qt::CaseInsensitive);
        liste.setUniformItemSizes(true);
        liste.setModel(&suzgec);
        liste.resize(pencereBoyutu);
        liste.show();
        deneme::dondur();
    }
    // Each of these points to the one before it; destruction runs in reverse, the view first.
    QStringListModel model;
    QSortFilterProxyModel suzgec;
    QListView liste;
};

void dosyalarimSayfasi(benchmark::State& durum)
{
    BuyukBuro buro;
    for (auto _ : durum)
        buro.ac();
}

void dosyalarimSayfasiOlcut(benchmark::State& durum)
{
    const BuyukBuro buro;
    for (auto _ : durum)
        YalinListe liste(buro.satirlar);
}

// From the key until the window is painted. Each text follows the one before it.
template <class F>
void tusla(benchmark::State& durum, F yaz)
{
    // Setting the previous text untimed makes each pass measure the same change. Index 0 follows
    // (0 + 7 - 1) % 7 = 6, the empty text; index 4 goes from "muğla 7" to "2024/1".
    const auto sira = durum.range(0);
    durum.SetLabel(tuslar[sira].toStdString());
    for (auto _ : durum) {
        durum.PauseTiming();
        yaz(tuslar[(sira + tuslar.size() - 1) % tuslar.size()]);
        deneme::dondur();
        durum.ResumeTiming();
        yaz(tuslar[sira]);
        deneme::dondur();
    }
}

void dosyalardaTus(benchmark::State& durum)
{
    BuyukBuro buro;
    const auto ekran = buro.ac();
    const auto alanlar = ekran->findChildren<QLineEdit*>();
    QLineEdit* arama = *std::ranges::find(alanlar, u"Dosyalarda ara"_s, &QWidget::accessibleName);
    // isVisible() is also false when a parent is hidden. After the error the timed loop does not
    // run.
    if (!arama->isVisible())
        durum.SkipWithError("The list is not shown");
    tusla(durum, [arama](const QString& metin) { arama->setText(metin); });
}

void dosyalardaTusOlcut(benchmark::State& durum)
{
    YalinListe yalin(BuyukBuro().satirlar);
    tusla(durum, [&yalin](const QString& metin) { yalin.suzgec.setFilterFixedString(metin); });
}

} // namespace

BENCHMARK(dosyalarimSayfasi)->Unit(benchmark::kMillisecond);
BENCHMARK(dosyalarimSayfasiOlcut)->Unit(benchmark::kMillisecond);
BENCHMARK(dosyalardaTus)->DenseRange(0, 6)->Iterations(20)->Unit(benchmark::kMillisecond);
BENCHMARK(dosyalardaTusOlcut)->DenseRange(0, 6)->Iterations(20)->Unit(benchmark::kMillisecond);
