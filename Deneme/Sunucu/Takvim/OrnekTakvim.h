#pragma once

#include "KovenarAlan/Takvim/Takvim.h"

namespace kovenar::deneme {

// An invented lawyer's calendars, and a few weeks of work around the given day.
QList<Takvim> ornekTakvimler();
QList<TakvimEtkinligi> ornekEtkinlikler(const QString& bugun);

// The holidays with fixed dates and the judicial recess.
QList<TakvimEtkinligi> yilinTatilleri(int yil);

// An all-day event from its first to its last day.
TakvimEtkinligi tumGunluk(TakvimEtkinligi etkinlik, const QString& ilk, const QString& son);

} // namespace kovenar::deneme
