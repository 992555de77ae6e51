#pragma once

#include "KovenarAlan/Takvim/Takvim.h"

namespace kovenar {

// Which days an occurrence stands on, and what is said of it there.

QString ilkGunAnahtari(const TakvimOrnegi& o);
QString sonGunAnahtari(const TakvimOrnegi& o);
// What ends at midnight is not on the day that begins there; what has no length is on the day of its instant.
bool gundeMi(const TakvimOrnegi& o, QStringView gun);

// All-day ones first, then by start, then by title.
void ornekleriSirala(QList<TakvimOrnegi>& ornekler);

struct TakvimGunu
{
    QString gun;
    QList<TakvimOrnegi> ornekler;

    // The judicial recess is no day off.
    bool resmiTatilMi() const;
    bool operator==(const TakvimGunu&) const = default;
};
// Each of the consecutive days with the occurrences that fall on it, in their order.
QList<TakvimGunu> gunlereDagit(const QList<TakvimOrnegi>& ornekler, const QStringList& gunler);

// "22:00–01:00"
QString saatAraligi(const TakvimOrnegi& o);
// The time of a chip and of a list's row. A later day of the occurrence shows no start.
QString cipSaati(const TakvimOrnegi& o, QStringView gun);
QString ornekSaatMetni(const TakvimOrnegi& o, QStringView gun);
// Without "Duruşma —", which would take the room of what tells one hearing from another.
QString cipBasligi(const TakvimOrnegi& o);
// For screen readers: the title and its hours.
QString ornekAdi(const TakvimOrnegi& o);
// Place and case file, as far as they are given.
QString ornekAyrintisi(const TakvimOrnegi& o);
// When a search result begins, and which days a read-only occurrence covers.
QString aramaAltSatiri(const TakvimOrnegi& o);
QString saltTarihSatiri(const TakvimOrnegi& o);

} // namespace kovenar
