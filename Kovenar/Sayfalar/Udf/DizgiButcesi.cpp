/*
 * Adds up what a text would cost to lay out and says no once that is too much. Blocks are gone
 * through in order: a paragraph is charged for its letters, a table for its cells and then for
 * what they hold. Every charge passes through `harca`, which also checks the estimated height.
 * What is spent stays spent, so calls on one object share its budget.
 */
#include "Kovenar/Sayfalar/Udf/DizgiButcesi.h"

#include "Kovenar/Sayfalar/Udf/UdfBicimi.h"
#include "Kovenar/Sayfalar/Udf/UdfMetinCozucu.h"

#include <algorithm>

namespace kovenar::arayuz {

using namespace uyap;

namespace {

constexpr int enCokDerinlik = 8;
constexpr qint64 parcaYuku = 20;
constexpr qint64 hucreYuku = 200;
constexpr qint64 yaziTipiYuku = 5'000; // to find it among the system's
// Qt breaks a paragraph into lines as a whole.
constexpr qint64 enUzunParagraf = 50'000;
// In pixels. A little further down Qt's layout never comes to an end.
constexpr double enUzunBelge = 8'000'000;

double boy(const UdfRun& run, double satirAraligi)
{
    constexpr double enBoyluGorsel = 5'000, enDarSatir = 240;
    if (run.gorsel)
        return UdfBicimi::uzunluk(run.gorselBoyut ? run.gorselBoyut->yukseklik : enBoyluGorsel, 0,
                                  enBoyluGorsel);
    const double yazi = UdfBicimi::uzunluk(run.punto.value_or(UdfRun::varsayilanPunto), 12, 300);
    const auto bolunen = std::ranges::count_if(
        run.metin, [](QChar c) { return c == QChar::LineSeparator || c == QChar::Tabulation; });
    // Letters count as half as wide as high, in a line only 240 wide, and each forced break or tab
    // as a line more. At 16 pixels, 1,000 letters make 33.3 lines of 19.2, about 640 pixels.
    const double satirlar = double(bolunen) + double(run.metin.size()) * yazi / 2 / enDarSatir;
    return satirlar * yazi * 1.2 * (satirAraligi > 0 ? 1 + std::min(satirAraligi, 10.0) : 1);
}

} // namespace

bool DizgiButcesi::harca(qint64 yuk, int derinlik)
{
    // Each surrounding table doubles the charge: 100 within three tables costs 800. `izgara`
    // refuses a table deeper than `enCokDerinlik` before its contents are charged, which keeps the
    // shift small.
    kalan_ -= yuk << derinlik;
    return kalan_ >= 0 && boy_ <= enUzunBelge;
}

bool DizgiButcesi::izgara(qint64 hucreler, int derinlik)
{
    return derinlik <= enCokDerinlik && harca(hucreler * hucreYuku, derinlik - 1);
}

bool DizgiButcesi::yeter(const QList<UdfBlok>& bloklar, int derinlik)
{
    return std::ranges::all_of(bloklar, [&](const UdfBlok& blok) {
        return std::visit([&](const auto& b) { return yeter(b, derinlik); }, blok);
    });
}

bool DizgiButcesi::yeter(const UdfParagraf& paragraf, int derinlik)
{
    // `sozcuk` runs on from one run to the next, as a word may. By whole division its first 4,999
    // letters add nothing to `uzunlar`, the next 5,000 add one each, then two each.
    qint64 harf = 0, sozcuk = 0, uzunlar = 0;
    boy_ += UdfBicimi::uzunluk(paragraf.ustBosluk) + UdfBicimi::uzunluk(paragraf.altBosluk);
    for (const UdfRun& run : paragraf.runlar) {
        boy_ += boy(run, paragraf.satirAraligi);
        harf += run.metin.size() + parcaYuku;
        // A word longer than a line is gone through again for each of its lines.
        for (const QChar c : run.metin) {
            uzunlar += ++sozcuk / 5'000;
            if (c.isSpace())
                sozcuk = 0;
        }
        const QString yazi = run.aile.value_or(QString()) + u" %1%2"_s.arg(run.kalin).arg(run.italik);
        // Each family, weight and slant is charged once per budget. The answer can be ignored
        // here, since the closing charge sees what is left.
        if (!yazilar_.contains(yazi)) {
            yazilar_.insert(yazi);
            harca(yaziTipiYuku, 0);
        }
    }
    return harf <= enUzunParagraf && harca(harf + uzunlar + parcaYuku, derinlik);
}

bool DizgiButcesi::yeter(const UdfTablo& tablo, int derinlik)
{
    const qint64 hucreler = UdfMetinCozucu::sutunSayisi(tablo) * std::max<qint64>(1, tablo.satirlar.size());
    if (!izgara(hucreler, ++derinlik))
        return false;
    const double sutunlar = double(UdfMetinCozucu::sutunSayisi(tablo));
    for (const auto& satir : tablo.satirlar) {
        // Cells stand side by side, so a row adds only its tallest. Each is measured from zero as
        // if it had the full width, then stretched: 100 pixels in a cell over two of four columns
        // count as 200.
        const double ust = boy_;
        double enUzun = 0;
        for (const UdfHucre& hucre : satir) {
            boy_ = 0;
            // Qt goes through a whole table for each cell that it merges.
            if ((hucre.yatay > 1 && !harca(hucreler / 4, 0)) || !yeter(hucre.bloklar, derinlik))
                return false;
            enUzun = std::max(enUzun, boy_ * sutunlar / double(std::max<qint64>(1, hucre.yatay)));
        }
        boy_ = ust + enUzun;
    }
    // Costs nothing, but checks the height that the rows have just added.
    return harca(0, 0);
}

} // namespace kovenar::arayuz
