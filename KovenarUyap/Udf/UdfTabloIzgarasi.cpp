/*
 * Fits table rows of differing cell counts into one column grid. The constructor sets the column
 * edges as fractions of the table width, kapsamlar gives the column spans of a row against them,
 * and sutunlar gives the final widths. Each row may raise the widest cell count, so sutunlar must
 * be asked after all rows have gone through kapsamlar.
 */
#include "KovenarUyap/Udf/UdfTabloIzgarasi.h"

#include <algorithm>
#include <cmath>
#include <numeric>

namespace kovenar::uyap {

namespace {

bool hepsiArti(const QList<double>& degerler)
{
    return std::all_of(degerler.begin(), degerler.end(), [](double d) { return d > 0; });
}

// Running sums as fractions of the whole.
QList<double> oranlar(const QList<double>& genislikler)
{
    QList<double> sonuc(genislikler.size());
    std::partial_sum(genislikler.begin(), genislikler.end(), sonuc.begin());
    const double toplam = sonuc.isEmpty() ? 1 : sonuc.last();
    for (double& d : sonuc)
        d /= toplam;
    return sonuc;
}

} // namespace

UdfTabloIzgarasi::UdfTabloIzgarasi(const QList<double>& genislikler, qint64 sutunSayisi)
    : genislikler_(genislikler)
{
    // One missing or non-positive width makes all of them unusable as edges; the columns then
    // count as equally wide.
    const bool genisliklerTam =
        !genislikler.isEmpty() && genislikler.size() >= sutunSayisi && hepsiArti(genislikler);
    const qsizetype adet = std::max<qsizetype>(genislikler.size(), sutunSayisi);
    sinirlar_ = oranlar(genisliklerTam ? genislikler : QList<double>(adet, 1.0));
    enGenisSatir_ = std::max<qint64>(1, adet);
}

QList<qint64> UdfTabloIzgarasi::kapsamlar(qsizetype hucreSayisi, const QList<double>& hucreGenislikleri)
{
    enGenisSatir_ = std::max<qint64>(enGenisSatir_, hucreSayisi);
    // A row with at least as many cells as the grid has columns needs no spans.
    if (hucreSayisi == 0 || hucreSayisi >= sinirlar_.size())
        return QList<qint64>(hucreSayisi, 1);
    if (hucreGenislikleri.size() == hucreSayisi && hepsiArti(hucreGenislikleri))
        return genisligeGore(hucreGenislikleri);
    // Without usable widths the last cell takes what is left: 2 cells in 5 columns span 1 and 4.
    QList<qint64> sonuc(hucreSayisi, 1);
    sonuc.last() = sinirlar_.size() - hucreSayisi + 1;
    return sonuc;
}

// Each cell ends at the column edge nearest to its own, and leaves a column for every cell after it.
QList<qint64> UdfTabloIzgarasi::genisligeGore(const QList<double>& hucreGenislikleri) const
{
    const QList<double> kenarlar = oranlar(hucreGenislikleri);
    const qsizetype adet = kenarlar.size();
    QList<qint64> sonuc;
    sonuc.reserve(adet);
    qsizetype bos = 0;
    for (qsizetype k = 0; k + 1 < adet; ++k) {
        const auto ilk = sinirlar_.begin() + bos;
        const auto son = sinirlar_.begin() + (sinirlar_.size() - (adet - 1 - k));
        // Equal columns at 0.25, 0.5, 0.75, 1 and cells of 3 and 1 give a first edge of 0.75, thus
        // spans 3 and 1. Searching only up to son - 1 keeps the result readable and the later
        // columns free; this needs fewer cells than columns, as kapsamlar ensures. A tie goes to
        // the left edge.
        auto en = std::lower_bound(ilk, son - 1, kenarlar[k]);
        if (en != ilk && std::abs(*(en - 1) - kenarlar[k]) <= std::abs(*en - kenarlar[k]))
            --en;
        const qsizetype bitis = en - sinirlar_.begin() + 1;
        sonuc.append(bitis - bos);
        bos = bitis;
    }
    sonuc.append(sinirlar_.size() - bos);
    return sonuc;
}

QList<double> UdfTabloIzgarasi::sutunlar() const
{
    const auto artiSayisi =
        std::count_if(genislikler_.begin(), genislikler_.end(), [](double d) { return d > 0; });
    // Columns without a positive width get the mean of the positive ones, or 1 if there are none:
    // 100 and 50 with a row of three cells give 100, 50, 75.
    double ortalama = artiSayisi == 0 ? 1 : 0;
    for (const double d : genislikler_)
        if (d > 0)
            ortalama += d / double(artiSayisi);
    QList<double> sonuc = genislikler_;
    sonuc.resize(enGenisSatir_, 0.0);
    std::replace_if(
        sonuc.begin(), sonuc.end(), [](double d) { return !(d > 0); }, ortalama);
    return sonuc;
}

} // namespace kovenar::uyap
