/*
 * Works out which days an occurrence covers, distributes occurrences over a run of days and
 * phrases their times for display. Day membership in gundeMi and gunlereDagit rests on
 * kapsananGunler, so both agree on events that end at midnight or have no length. The texts go by
 * the first and last day keys instead, which prefer the stored days and fall back to the instants.
 */
#include "KovenarAlan/Takvim/OrnekGunleri.h"

#include "KovenarAlan/Takvim/GunAnahtari.h"
#include "KovenarTemel/Metin/TurkceMetin.h"
#include "KovenarTemel/Zaman/IstanbulSaati.h"

#include <algorithm>

namespace kovenar {

namespace {

// Both included. Whatever its end says, an event stands on its first day.
std::pair<QDate, QDate> kapsananGunler(const TakvimOrnegi& o)
{
    const QDate ilk = o.tumGun ? gunTarihi(ilkGunAnahtari(o)) : istanbulda(o.baslangic).date();
    // The end instant itself is excluded: an event until 00:00 on 10 March has its last
    // millisecond on 9 March. One without length at midnight would end before it starts, which the
    // max below corrects.
    const QDate son = o.tumGun ? gunTarihi(sonGunAnahtari(o)) : istanbulda(o.bitis - 1).date();
    return {ilk, std::max(ilk, son)};
}

} // namespace

QString ilkGunAnahtari(const TakvimOrnegi& o)
{
    return o.baslangicTarih.isEmpty() ? yerelGunAnahtari(o.baslangic) : o.baslangicTarih;
}

QString sonGunAnahtari(const TakvimOrnegi& o)
{
    // An all-day event ends at the first instant after its last day, so a second is taken off to
    // land inside that day. For other events this is the day of the end itself, midnight included.
    return o.bitisTarih.isEmpty() ? yerelGunAnahtari(o.tumGun ? o.bitis - 1000 : o.bitis) : o.bitisTarih;
}

bool gundeMi(const TakvimOrnegi& o, QStringView gun)
{
    const auto [ilk, son] = kapsananGunler(o);
    const QDate tarih = gunTarihi(gun);
    return ilk <= tarih && tarih <= son;
}

void ornekleriSirala(QList<TakvimOrnegi>& ornekler)
{
    // Stable, so that occurrences equal in all three respects keep their given order.
    std::stable_sort(ornekler.begin(), ornekler.end(), [](const TakvimOrnegi& a, const TakvimOrnegi& b) {
        if (a.tumGun != b.tumGun)
            return a.tumGun;
        if (a.baslangic != b.baslangic)
            return a.baslangic < b.baslangic;
        return trKarsilastir(a.baslik, b.baslik) < 0;
    });
}

bool TakvimGunu::resmiTatilMi() const
{
    // A day with both the recess and another holiday still counts.
    return std::ranges::any_of(
        ornekler, [](const TakvimOrnegi& o) { return o.tatilMi() && !o.baslik.contains(u"Adli tatil"); });
}

QList<TakvimGunu> gunlereDagit(const QList<TakvimOrnegi>& ornekler, const QStringList& gunler)
{
    QList<TakvimGunu> sonuc;
    for (const QString& gun : gunler)
        sonuc.append({gun, {}});
    // Positions are distances from the first day, so the days must be consecutive and ascending.
    // With days from 3 March on, an event of 1 to 5 March runs from -2, raised to 0, up to 2.
    // Without any days the last position is -1 and nothing is stored.
    const QDate bas = gunTarihi(gunler.value(0));
    for (const TakvimOrnegi& o : ornekler) {
        const auto [ilk, son] = kapsananGunler(o);
        const qint64 sonSira = std::min<qint64>(bas.daysTo(son), sonuc.size() - 1);
        for (qint64 sira = std::max<qint64>(bas.daysTo(ilk), 0); sira <= sonSira; ++sira)
            sonuc[sira].ornekler.append(o);
    }
    return sonuc;
}

QString saatAraligi(const TakvimOrnegi& o)
{
    return yerelSaat(o.baslangic) + u'–' + yerelSaat(o.bitis);
}

QString cipSaati(const TakvimOrnegi& o, QStringView gun)
{
    // Compares texts, so the day must be a key in its normal form.
    return gun == ilkGunAnahtari(o) ? yerelSaat(o.baslangic) : u"…"_s;
}

QString ornekSaatMetni(const TakvimOrnegi& o, QStringView gun)
{
    if (o.tumGun)
        return u"Tüm gün"_s;
    return gun == ilkGunAnahtari(o) ? saatAraligi(o) : u"… "_s + yerelSaat(o.bitis);
}

QString cipBasligi(const TakvimOrnegi& o)
{
    static const QString on = u"Duruşma — "_s;
    return o.baslik.startsWith(on) ? o.baslik.sliced(on.size()) : o.baslik;
}

QString ornekAdi(const TakvimOrnegi& o)
{
    return o.baslik + u", "_s + (o.tumGun ? u"tüm gün"_s : saatAraligi(o));
}

QString ornekAyrintisi(const TakvimOrnegi& o)
{
    QStringList parcalar{o.konum.value_or(QString()), o.dosya.value_or(QString())};
    // Drops missing parts, so that no separator stands alone.
    parcalar.removeAll(QString());
    return parcalar.join(u" · "_s);
}

QString aramaAltSatiri(const TakvimOrnegi& o)
{
    QString satir = gunBasligi(ilkGunAnahtari(o));
    if (!o.tumGun)
        satir += u" · "_s + yerelSaat(o.baslangic);
    if (o.tekrarli)
        satir += u" · tekrarlı (ilk tarih)"_s;
    return satir;
}

QString saltTarihSatiri(const TakvimOrnegi& o)
{
    const QString ilk = ilkGunAnahtari(o);
    const QString son = sonGunAnahtari(o);
    QString satir = gunBasligi(ilk);
    if (son != ilk)
        satir += u" – "_s + gunBasligi(son);
    if (!o.tumGun)
        satir += u" · %1'dan itibaren"_s.arg(yerelSaat(o.baslangic));
    return satir;
}

} // namespace kovenar
