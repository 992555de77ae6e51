#pragma once

#include "KovenarAlan/Takvim/Takvim.h"

namespace kovenar::deneme {

// The days on which the occurrences of a series begin, up to and with `son`; also those taken out of it.
QStringList seriGunleri(const TakvimEtkinligi& seri, const QString& son);

// The event, so many days later.
TakvimEtkinligi gunKaydir(TakvimEtkinligi etkinlik, qint64 gun);

// What touches the range. The key of an occurrence is the day on which it begins.
QList<TakvimOrnegi> ornekleriAc(const TakvimEtkinligi& etkinlik, qint64 bas, qint64 son);

} // namespace kovenar::deneme
