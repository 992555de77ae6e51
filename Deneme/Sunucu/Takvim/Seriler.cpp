/*
 * Unfolds a repeating event into its occurrences. seriGunleri walks day by day from the first one
 * and asks serininGunu about each day; ornekleriAc then drops the days taken out, moves the event
 * to the others with gunKaydir and keeps what touches the range.
 */
#include "Deneme/Sunucu/Takvim/Seriler.h"

#include "KovenarAlan/Takvim/GunAnahtari.h"

namespace kovenar::deneme {

namespace {

constexpr qint64 gunMs = 86'400'000;

bool serininGunu(const TakvimTekrari& tekrar, QDate ilk, QDate gun)
{
    // An interval below 1 counts as 1, which also keeps the remainder from dividing by zero.
    const auto tutar = [&](qint64 fark) { return fark % std::max<qint64>(tekrar.aralik, 1) == 0; };
    switch (tekrar.siklik) {
    case TekrarSikligi::gun:
        return tutar(ilk.daysTo(gun));
    case TekrarSikligi::hafta:
        // Weeks are counted from the Monday of the first week. For a start on a Wednesday, the
        // Sunday after gives (4 + 2) / 7 = 0 and the Monday after gives 1.
        return tutar((ilk.daysTo(gun) + ilk.dayOfWeek() - 1) / 7) &&
               tekrar.gunler.value_or(QList<qint64>{ilk.dayOfWeek()}).contains(gun.dayOfWeek());
    case TekrarSikligi::ay:
        // Months without that day are skipped: a series begun on the 31st has no occurrence in
        // April.
        return gun.day() == ilk.day() && tutar(12 * (gun.year() - ilk.year()) + gun.month() - ilk.month());
    case TekrarSikligi::yil:
        return gun.day() == ilk.day() && gun.month() == ilk.month() && tutar(gun.year() - ilk.year());
    }
    Q_UNREACHABLE();
}

} // namespace

QStringList seriGunleri(const TakvimEtkinligi& seri, const QString& son)
{
    // Needs an event with a repeat; ornekleriAc checks that first.
    const TakvimTekrari& tekrar = *seri.tekrar;
    const QDate ilk = gunTarihi(yerelGunAnahtari(seri.baslangic));
    const QDate sonGun = std::min(gunTarihi(son), gunTarihi(tekrar.bitisTarih.value_or(son)));
    QStringList gunler;
    // The walk starts at the series' beginning and not at the range, since the count limit runs
    // from there. Days taken out later still use up the count.
    for (QDate gun = ilk; gun <= sonGun && gunler.size() != tekrar.adet; gun = gun.addDays(1)) {
        if (serininGunu(tekrar, ilk, gun))
            gunler.append(gunAnahtari(gun));
    }
    return gunler;
}

TakvimEtkinligi gunKaydir(TakvimEtkinligi etkinlik, qint64 gun)
{
    etkinlik.baslangic += gun * gunMs;
    etkinlik.bitis += gun * gunMs;
    if (etkinlik.tumGun) {
        etkinlik.baslangicTarih = gunEkle(etkinlik.baslangicTarih, gun);
        etkinlik.bitisTarih = gunEkle(etkinlik.bitisTarih, gun);
    }
    return etkinlik;
}

QList<TakvimOrnegi> ornekleriAc(const TakvimEtkinligi& etkinlik, qint64 bas, qint64 son)
{
    QList<TakvimOrnegi> ornekler;
    if (!etkinlik.tekrar) {
        ornekler.append(TakvimOrnegi::etkinlikten(etkinlik));
    } else {
        const QString ilk = yerelGunAnahtari(etkinlik.baslangic);
        for (const QString& gun : seriGunleri(etkinlik, yerelGunAnahtari(son))) {
            if (etkinlik.istisnalar.contains(gun))
                continue;
            ornekler.append(TakvimOrnegi::etkinlikten(gunKaydir(etkinlik, gunFarki(ilk, gun))));
            ornekler.last().ornek = gun;
        }
    }
    // The range excludes its end. An event that ends just at `bas` is dropped, but one without
    // length that begins there stays.
    ornekler.removeIf(
        [&](const TakvimOrnegi& o) { return o.baslangic >= son || (o.bitis <= bas && o.baslangic < bas); });
    return ornekler;
}

} // namespace kovenar::deneme
