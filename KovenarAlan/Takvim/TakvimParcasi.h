#pragma once

#include "KovenarAlan/Takvim/Takvim.h"

namespace kovenar {

// A timed occurrence in the column of one day.
struct TakvimParcasi
{
    TakvimOrnegi o;
    double ust = 0; // minutes from the start of the day
    double boy = 0; // minutes, at least 20
    int sutun = 0;  // among those that it overlaps with
    int sutunSayisi = 1;

    bool operator==(const TakvimParcasi&) const = default;
};

// The timed occurrences of the day from top to bottom; those that overlap stand side by side.
QList<TakvimParcasi> gunSutunuYerlestir(const QList<TakvimOrnegi>& ornekler, QStringView gun);

} // namespace kovenar
