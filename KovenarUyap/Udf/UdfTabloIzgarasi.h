#pragma once

#include <QList>

namespace kovenar::uyap {

// The columns of a table and which of them a row's cells cover. The file gives widths, often only some.
class UdfTabloIzgarasi
{
public:
    // Widths as far as they are known, and the number of columns that the table claims.
    UdfTabloIzgarasi(const QList<double>& genislikler, qint64 sutunSayisi);

    // Columns covered by each of a row's cells, by the row's own cell widths when it has them.
    QList<qint64> kapsamlar(qsizetype hucreSayisi, const QList<double>& hucreGenislikleri);
    // One positive width for every column, with as many columns as the widest row needed.
    QList<double> sutunlar() const;

private:
    QList<qint64> genisligeGore(const QList<double>& hucreGenislikleri) const;

    QList<double> genislikler_;
    QList<double> sinirlar_; // right edge of each column as a fraction of the table's width
    qint64 enGenisSatir_ = 1;
};

} // namespace kovenar::uyap
