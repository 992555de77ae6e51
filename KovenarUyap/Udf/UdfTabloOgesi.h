#pragma once

#include "KovenarUyap/Udf/UdfBelge.h"

namespace kovenar::uyap {

// What the elements of a table say beside their contents: as the file had them while the table has its rows
// and columns, else anew, with a cell more where a row is narrower than the table. `sira`: its number in the
// document, from 1.
UdfTabloOgesi tabloOgesi(const UdfTablo& tablo, int sira);

QList<QList<qint64>> hucreKapsamlari(const UdfTablo& tablo);

} // namespace kovenar::uyap
