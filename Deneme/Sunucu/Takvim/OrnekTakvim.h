#pragma once

#include "KovenarAlan/Takvim/Takvim.h"

namespace kovenar::deneme {

// An event so many days from today, that lasts so many minutes.
struct EtkinlikSatiri
{
    QString takvimId, baslik;
    int gun;
    QString saat;
    int dakika;
    QString kaynak = u"elle"_s;
    std::optional<QString> konum = {}, dosya = {};
};
TakvimEtkinligi etkinlikYap(const EtkinlikSatiri& satir, const QString& bugun, qsizetype no);

// An invented lawyer's calendars, and a few weeks of work around the given day.
QList<Takvim> ornekTakvimler();
QList<TakvimEtkinligi> ornekEtkinlikler(const QString& bugun);

TakvimEtkinligi tatil(const QString& id, const QString& baslik, const QString& ilk, int sure = 1);
// The holidays with fixed dates and the judicial recess.
QList<TakvimEtkinligi> yilinTatilleri(int yil);

// An all-day event from its first to its last day.
TakvimEtkinligi tumGunluk(TakvimEtkinligi etkinlik, const QString& ilk, const QString& son);

} // namespace kovenar::deneme
