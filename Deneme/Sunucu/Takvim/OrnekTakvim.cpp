/*
 * Builds sample calendars, events and holidays relative to a given day. Rows give a day offset, a
 * time and a length; etkinlikYap turns them into events, and tumGunluk gives an event whole days
 * instead. ornekEtkinlikler joins the rows with a weekly repeat and a seminar, while
 * yilinTatilleri works from the calendar year alone.
 */
#include "Deneme/Sunucu/Takvim/OrnekTakvim.h"

#include "KovenarAlan/Takvim/EtkinlikFormu.h"
#include "KovenarAlan/Takvim/GunAnahtari.h"

namespace kovenar::deneme {

namespace {

const QString kisisel = u"kisisel"_s;
const QString durusmalar = u"durusmalar"_s;
const QString buro = u"buro"_s;

QList<EtkinlikSatiri> satirlar(const QString& bugun)
{
    const QString uyap = u"uyap"_s;
    // Pushes an offset past the weekend: if tomorrow is a Saturday, 1 becomes 3, the Monday.
    const auto haftaIci = [&bugun](int gun) {
        while (haftaGunu(gunEkle(bugun, gun)) > Qt::Friday)
            ++gun;
        return gun;
    };
    // The order counts, because ornekEtkinlikler makes the third row the weekly series. Its offset
    // lands on the Monday four weeks before this week's: on a Wednesday, day 3, it is -30.
    QList<EtkinlikSatiri> liste{
        {durusmalar, u"Duruşma — 2025/412"_s, haftaIci(1), u"10:30"_s, 30, uyap, u"Ankara Adliyesi B Blok"_s,
         u"2025/412"_s},
        {kisisel, u"Müvekkil görüşmesi"_s, 0, u"14:00"_s, 60, u"elle"_s, u"Büro"_s},
        {buro, u"Haftalık büro toplantısı"_s, -27 - haftaGunu(bugun), u"09:00"_s, 45},
        {durusmalar, u"Keşif — 2025/77"_s, haftaIci(4), u"11:00"_s, 120, uyap, u"Ankara, Sincan"_s,
         u"2025/77"_s},
        {kisisel, u"Cevap süresi son gün"_s, 3, u"17:00"_s, 30, u"asistan"_s, {}, u"2025/412"_s},
        {buro, u"Dosya incelemesi"_s, 0, u"14:30"_s, 90},
    };
    for (int gun = -20; gun <= 24; ++gun) {
        const int haftaninGunu = haftaGunu(gunEkle(bugun, gun));
        // Tuesdays get two hearings and Thursdays one, except the Thursday among the seven days
        // ending today, which gets five, so there is a crowded day close by whatever the weekday.
        const int adet = haftaninGunu == Qt::Tuesday    ? 2
                         : haftaninGunu != Qt::Thursday ? 0
                         : gun > -7 && gun <= 0         ? 5
                                                        : 1;
        for (int sira = 0; sira < adet; ++sira) {
            // Steps of 7 a day leave room for the at most five hearings of a day, so no number
            // comes twice: day 0 has 500 to 504, day 1 would start at 507.
            const QString dosya = u"2026/%1"_s.arg(500 + 7 * gun + sira);
            liste.append({durusmalar, u"Duruşma — "_s + dosya, gun, dakikaSaati(570 + 75 * sira), 45, uyap,
                          u"Örnekkent %1. Asliye Hukuk"_s.arg(sira + 2), dosya});
        }
    }
    return liste;
}

} // namespace

TakvimEtkinligi etkinlikYap(const EtkinlikSatiri& satir, const QString& bugun, qsizetype no)
{
    const qint64 bas = EtkinlikFormu::zaman(gunEkle(bugun, satir.gun), satir.saat);
    return {.id = u"e%1"_s.arg(no),
            .takvimId = satir.takvimId,
            .baslik = satir.baslik,
            .konum = satir.konum,
            .dosya = satir.dosya,
            .baslangic = bas,
            .bitis = bas + satir.dakika * 60'000,
            .hatirlatmalar = {60},
            .kaynak = satir.kaynak,
            .surum = 1};
}

// The dates include the last day, while the end time is the start of the day after it: an event on
// 4 March alone ends as 5 March begins.
TakvimEtkinligi tumGunluk(TakvimEtkinligi etkinlik, const QString& ilk, const QString& son)
{
    etkinlik.tumGun = true;
    etkinlik.baslangicTarih = ilk;
    etkinlik.bitisTarih = son;
    etkinlik.baslangic = yerelGunTarihi(ilk);
    etkinlik.bitis = yerelGunTarihi(gunEkle(son, 1));
    return etkinlik;
}

QList<Takvim> ornekTakvimler()
{
    return {{kisisel, u"Kişisel"_s, u"#8E1B36"_s, kisisel, true, 0},
            {durusmalar, u"Duruşmalar"_s, u"#1D4ED8"_s, u"durusma"_s, true, 1},
            {buro, u"Büro"_s, u"#15803D"_s, u"ozel"_s, true, 2}};
}

QList<TakvimEtkinligi> ornekEtkinlikler(const QString& bugun)
{
    QList<TakvimEtkinligi> etkinlikler;
    for (const EtkinlikSatiri& satir : satirlar(bugun))
        etkinlikler.append(etkinlikYap(satir, bugun, etkinlikler.size() + 1));
    // The weekday has to match the Monday on which the third row starts.
    etkinlikler[2].tekrar =
        TakvimTekrari{.siklik = TekrarSikligi::hafta, .gunler = QList<qint64>{Qt::Monday}};
    etkinlikler.append(tumGunluk(
        {.id = u"seminer"_s, .takvimId = buro, .baslik = u"Adli yıl semineri"_s, .kaynak = u"ice_aktarma"_s},
        gunEkle(bugun, -4), gunEkle(bugun, -3)));
    return etkinlikler;
}

// `sure` counts the first day too, so 1 gives an event that begins and ends on the same date.
TakvimEtkinligi tatil(const QString& id, const QString& baslik, const QString& ilk, int sure)
{
    return tumGunluk(
        {.id = id, .takvimId = TatilTakvimi::kimlik.toString(), .baslik = baslik, .kaynak = u"tatil"_s}, ilk,
        gunEkle(ilk, sure - 1));
}

QList<TakvimEtkinligi> yilinTatilleri(int yil)
{
    QList<TakvimEtkinligi> tatiller;
    // The id comes from the first day, so two entries that start on the same date would share one.
    const auto ekle = [&](const QString& baslik, int ay, int gun, int sure = 1) {
        const QString ilk = gunAnahtari(QDate(yil, ay, gun));
        tatiller.append(tatil(u"tatil-"_s + ilk, baslik, ilk, sure));
    };
    ekle(u"Yılbaşı"_s, 1, 1);
    ekle(u"Ulusal Egemenlik ve Çocuk Bayramı"_s, 4, 23);
    ekle(u"Emek ve Dayanışma Günü"_s, 5, 1);
    ekle(u"Atatürk'ü Anma, Gençlik ve Spor Bayramı"_s, 5, 19);
    ekle(u"Demokrasi ve Millî Birlik Günü"_s, 7, 15);
    // 43 days from 20 July, both ends counted, reach 31 August.
    ekle(u"Adli tatil"_s, 7, 20, 43);
    ekle(u"Zafer Bayramı"_s, 8, 30);
    ekle(u"Cumhuriyet Bayramı"_s, 10, 29);
    return tatiller;
}

} // namespace kovenar::deneme
