/*
 * Builds the attribute lists for a table's element, its rows and its cells; what stands inside the
 * cells is not touched. The spans of the cells are computed first and compared with those kept
 * from the file: when they are equal the kept attributes are returned as they are, else all is
 * derived anew. For that the column widths become whole positive numbers, and the widths of single
 * cells are sums over that one list.
 */
#include "KovenarUyap/Udf/UdfTabloOgesi.h"

#include "KovenarUyap/Udf/UdfXmlYazici.h"

#include <algorithm>
#include <cmath>
#include <numeric>

namespace kovenar::uyap {

namespace {

// Whole widths stay as they are; others become thousandths of the table.
QList<qint64> izgaraGenislikleri(QList<double> ham)
{
    const auto gecerli = [](double d) { return std::isfinite(d) && d > 0; };
    const auto adet = std::count_if(ham.begin(), ham.end(), gecerli);
    double ortalama = adet == 0 ? 1 : 0;
    for (const double d : std::as_const(ham))
        ortalama += gecerli(d) ? d / double(adet) : 0;
    // Unusable widths take the mean of the usable ones: {100, 0, 200} becomes {100, 150, 200}.
    // With none usable, each is 1.
    std::replace_if(
        ham.begin(), ham.end(), [&](double d) { return !gecerli(d); }, ortalama);

    constexpr double enBuyukTam = 1e15;
    // Below this limit a whole double is exact and fits into qint64.
    const bool tam =
        std::all_of(ham.begin(), ham.end(), [](double d) { return d < enBuyukTam && std::trunc(d) == d; });
    const double enBuyuk = *std::max_element(ham.begin(), ham.end());
    double toplam = 0; // in units of the widest column, which cannot overflow
    for (const double d : std::as_const(ham))
        toplam += d / enBuyuk;
    QList<qint64> sonuc;
    // {1.5, 3, 1.5} gives shares 0.5, 1, 0.5 with sum 2, hence 250, 500, 250. The lower bound of 1
    // keeps a very narrow column from vanishing.
    for (const double d : std::as_const(ham))
        sonuc.append(tam ? qint64(d) : std::max<qint64>(1, std::llround(d / enBuyuk / toplam * 1000)));
    return sonuc;
}

QString virgullu(const QList<qint64>& sayilar)
{
    QString sonuc;
    for (const qint64 s : sayilar)
        sonuc += (sonuc.isEmpty() ? ""_L1 : ","_L1) + QString::number(s);
    return sonuc;
}

} // namespace

QList<QList<qint64>> hucreKapsamlari(const UdfTablo& tablo)
{
    QList<QList<qint64>> sonuc;
    for (const QList<UdfHucre>& satir : tablo.satirlar) {
        QList<qint64>& kapsamlar = sonuc.emplace_back();
        for (const UdfHucre& hucre : satir)
            kapsamlar.append(std::max<qint64>(1, hucre.yatay));
    }
    return sonuc;
}

UdfTabloOgesi tabloOgesi(const UdfTablo& t, int sira)
{
    UdfTabloOgesi oge{.kapsamlar = hucreKapsamlari(t)};
    if (t.asil && t.asil->kapsamlar == oge.kapsamlar)
        return *t.asil;
    // A table without rows gets one empty row, which the loop below fills with a single cell.
    if (oge.kapsamlar.isEmpty())
        oge.kapsamlar = {{}};
    const auto toplam = [](const QList<qint64>& satir) {
        return std::accumulate(satir.begin(), satir.end(), qint64(0));
    };
    qint64 sutunSayisi = std::max<qint64>(1, t.sutunlar.size());
    // No row may cover more columns than there are widths, or the sums below would run past the
    // end of the list.
    for (const auto& satir : std::as_const(oge.kapsamlar))
        sutunSayisi = std::max(sutunSayisi, toplam(satir));
    QList<double> ham = t.sutunlar;
    ham.resize(sutunSayisi, 0.0);
    const QList<qint64> genislikler = izgaraGenislikleri(std::move(ham));

    oge.tablo = {{u"tableName"_s, u"Tablo"_s + QString::number(sira)},
                 {u"columnCount"_s, QString::number(sutunSayisi)},
                 {u"columnSpans"_s, virgullu(genislikler)},
                 {u"border"_s, t.kenarlikli ? u"borderCell"_s : u"borderNone"_s}};
    for (qsizetype i = 0; i < oge.kapsamlar.size(); ++i) {
        QList<qint64>& kapsamlar = oge.kapsamlar[i];
        if (const qint64 bos = sutunSayisi - toplam(kapsamlar); bos > 0)
            kapsamlar.append(bos);
        QList<qint64> hucreGenislikleri;
        auto sutun = genislikler.begin();
        for (const qint64 kapsam : std::as_const(kapsamlar)) {
            hucreGenislikleri.append(std::accumulate(sutun, sutun + kapsam, qint64(0)));
            sutun += kapsam;
        }
        UdfOznitelikler& satir = oge.satirlar.emplace_back(
            UdfOznitelikler{{u"rowName"_s, u"row"_s + QString::number(i + 1)}, {u"rowType"_s, u"dataRow"_s}});
        if (const double yukseklik = t.satirYukseklikleri.value(i); yukseklik > 0)
            satir.append({u"height"_s, UdfXmlYazici::sayi(yukseklik)});
        // Spans are at least 1 and now add up to the column count, so as many cells as columns
        // means that each covers one. Otherwise the row states its own: spans {2, 1} over widths
        // {100, 150, 200} give "250,200".
        if (kapsamlar.size() < sutunSayisi)
            satir.append({u"columnSpans"_s, virgullu(hucreGenislikleri)});
        oge.hucreler.append(QList<UdfOznitelikler>(kapsamlar.size()));
    }
    return oge;
}

} // namespace kovenar::uyap
