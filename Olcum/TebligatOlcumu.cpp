// From a key in the search field, a filter or a page to the painted list of 300 notifications.
#include "Deneme/Dongu.h"
#include "Deneme/Onizleme/OnizlemeOrtami.h"
#include "Kovenar/Kit/Tema/Tema.h"
#include "Kovenar/Sayfalar/Tebligat/TebligatlarEkrani.h"

#include <QLineEdit>
#include <QPushButton>

#include <benchmark/benchmark.h>

using namespace kovenar;

namespace {

// Clicks the first visible button whose text starts with `yazi`. `qFatal` ends the whole run, so a
// renamed label cannot leave a benchmark measuring nothing.
void bas(const QWidget& ekran, const QString& yazi)
{
    for (auto* dugme : ekran.findChildren<QPushButton*>()) {
        if (dugme->text().startsWith(yazi) && dugme->isVisible())
            return dugme->click();
    }
    qFatal("No such button");
}

void ara(const QWidget& ekran, const QString& yazi)
{
    ekran.findChild<QLineEdit*>()->setText(yazi);
}

// `bas` and `ara` have the same signature, so `eylem` can be either of them.
void tebligatListesi(benchmark::State& durum, decltype(bas) eylem, QString bir, QString iki)
{
    arayuz::Tema::kur(GorunumTercihi::acik);
    ornekler::OnizlemeOrtami onizleme(ornekler::OnizlemeServisleri::Senaryo::olagan);
    auto& tebligatlar = onizleme.panelServisleri.tebligatlar;
    tebligatlar.oturum.durum = UetsOturumu::Durum::bagli;
    // The list feeds itself: each round copies entry `i` and appends the copy, so `i` stays below
    // the size as long as one entry was there to begin with. From 5 entries it takes 295 rounds,
    // and entry 5 is already a copy of entry 0.
    for (qsizetype i = 0; tebligatlar.kutu.size() < 300; ++i) {
        UetsTebligati yeni = tebligatlar.kutu[i];
        yeni.id = u"e%1"_s.arg(i);
        yeni.dosyaNo = u"2024/%1"_s.arg(i);
        tebligatlar.kutu << yeni;
    }
    onizleme.baslat();
    arayuz::TebligatlarEkrani ekran(onizleme.ortam);
    ekran.resize(1200, 900);
    ekran.show();
    deneme::dondur();
    // The swap makes the next round undo this one: next page, previous page, next page. Otherwise
    // the second round would ask for what is already shown.
    for (auto _ : durum) {
        eylem(ekran, bir);
        std::swap(bir, iki);
        deneme::dondur();
    }
}

} // namespace

BENCHMARK_CAPTURE(tebligatListesi, tus, ara, u"2024/1"_s, u"2024/"_s)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(tebligatListesi, suzgec, bas, u"Okunmamış"_s, u"Tümü"_s)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(tebligatListesi, sayfa, bas, u"Sonraki"_s, u"Önceki"_s)->Unit(benchmark::kMillisecond);
