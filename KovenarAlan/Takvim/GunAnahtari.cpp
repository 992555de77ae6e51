/*
 * Converts between day keys and QDate, and builds date arithmetic, view ranges, headings and the
 * reading of typed input on that pair. The arithmetic parses a key with gunTarihi, calculates on
 * the QDate and writes it back with gunAnahtari, so an irregular key comes out normalised.
 * Instants enter through the clock of Istanbul and become plain keys or minutes before anything
 * else is done with them. The shared state is constant: name lists and patterns built on first
 * use.
 */
#include "KovenarAlan/Takvim/GunAnahtari.h"

#include "KovenarTemel/Metin/Metin.h"
#include "KovenarTemel/Metin/SayiOkuma.h"
#include "KovenarTemel/Zaman/IstanbulSaati.h"

#include <QRegularExpression>

#include <algorithm>

namespace kovenar {

namespace {

// Days on one page of the list view. A page from 1 March ends on 31 March, and the next, 30 days
// on, begins there.
constexpr int listeGunu = 31;

QString ikiHane(qint64 sayi)
{
    return sayi > 9 ? QString::number(sayi) : u'0' + QString::number(sayi);
}

// Bounded, so that a wild text of the server stays a date.
int sayiYaDaSifir(QStringView metin)
{
    return int(std::min<qint64>(katiTamsayi(metin).value_or(0), 99'999));
}

QString ayAdi(QDate gun)
{
    // The lists start at index 0 and months at 1. An invalid date has month 0, for which value()
    // gives an empty text.
    return ayAdlari().value(gun.month() - 1);
}

QString gunlerBasligi(const QString& ilk, const QString& son)
{
    return u"%1 – %2 %3"_s.arg(kisaGunBasligi(ilk), kisaGunBasligi(son)).arg(gunTarihi(son).year());
}

QStringList ardisikGunler(QStringView ilk, int adet)
{
    const QDate bas = gunTarihi(ilk);
    QStringList gunler;
    for (int i = 0; i < adet; ++i)
        gunler.append(gunAnahtari(bas.addDays(i)));
    return gunler;
}

} // namespace

const QStringList& ayAdlari()
{
    static const auto liste =
        u"Ocak Şubat Mart Nisan Mayıs Haziran Temmuz Ağustos Eylül Ekim Kasım Aralık"_s.split(u' ');
    return liste;
}

const QStringList& gunAdlari()
{
    static const auto liste = u"Pazartesi Salı Çarşamba Perşembe Cuma Cumartesi Pazar"_s.split(u' ');
    return liste;
}

const QStringList& haftaGunuKisaAdlari()
{
    static const auto liste = u"Pzt Sal Çar Per Cum Cmt Paz"_s.split(u' ');
    return liste;
}

// Counts on from 1 January of the year, which is what makes excess roll over: "2025-02-30" goes to
// 1 February, then 29 days on to 2 March. Year 0 is raised to 1 because QDate has no such year.
QDate gunTarihi(QStringView anahtar)
{
    const auto parcalar = anahtar.split(u'-', Qt::SkipEmptyParts);
    if (parcalar.size() != 3)
        return {1970, 1, 1};
    return QDate(std::max(1, sayiYaDaSifir(parcalar[0])), 1, 1)
        .addMonths(sayiYaDaSifir(parcalar[1]) - 1)
        .addDays(sayiYaDaSifir(parcalar[2]) - 1);
}

QString gunAnahtari(QDate gun)
{
    return QString::number(gun.year()) + u'-' + ikiHane(gun.month()) + u'-' + ikiHane(gun.day());
}

// The round trip does the checking: "2025-3-9" is written back as "2025-03-09" and "2025-02-30" as
// "2025-03-02", so neither equals its input.
bool gunAnahtariGecerli(QStringView metin)
{
    const QDate gun = gunTarihi(metin);
    return gun >= ilkGecerliGun && gun <= sonGecerliGun && gunAnahtari(gun) == metin;
}

QString yerelGunAnahtari(qint64 ms)
{
    return gunAnahtari(istanbulda(ms).date());
}

qint64 yerelGunTarihi(QStringView anahtar)
{
    return istanbulGunBasi(gunTarihi(anahtar));
}

QString gunEkle(QStringView anahtar, qint64 gun)
{
    return gunAnahtari(gunTarihi(anahtar).addDays(gun));
}

QString ayEkle(QStringView anahtar, int ay)
{
    return gunAnahtari(gunTarihi(anahtar).addMonths(ay));
}

QString haftaBasi(QStringView anahtar)
{
    // Sunday 2025-03-09 is day 7, so 6 days are taken off and Monday 2025-03-03 remains.
    return gunEkle(anahtar, 1 - haftaGunu(anahtar));
}

QString ayBasi(QStringView anahtar)
{
    return gunEkle(anahtar, 1 - gunTarihi(anahtar).day());
}

qint64 gunFarki(QStringView a, QStringView b)
{
    return gunTarihi(a).daysTo(gunTarihi(b));
}

int haftaGunu(QStringView anahtar)
{
    return gunTarihi(anahtar).dayOfWeek();
}

bool haftaSonuMu(QStringView anahtar)
{
    return haftaGunu(anahtar) >= Qt::Saturday;
}

QStringList gorunumGunleri(QStringView odak, TakvimGorunumu gorunum)
{
    switch (gorunum) {
    case TakvimGorunumu::gun:
        return ardisikGunler(odak, 1);
    case TakvimGorunumu::hafta:
        return ardisikGunler(haftaBasi(odak), 7);
    case TakvimGorunumu::ay:
        // Six full weeks, since a month of 31 days that begins on a Sunday needs 6 + 31 = 37
        // cells, more than five weeks hold.
        return ardisikGunler(haftaBasi(ayBasi(odak)), 42);
    case TakvimGorunumu::liste:
        return ardisikGunler(odak, listeGunu);
    }
    // A new view needs a case here and in odagiKaydir; reaching this point is undefined behaviour.
    Q_UNREACHABLE();
}

QString odagiKaydir(QStringView odak, TakvimGorunumu gorunum, int adim)
{
    switch (gorunum) {
    case TakvimGorunumu::gun:
        return gunEkle(odak, adim);
    case TakvimGorunumu::hafta:
        return gunEkle(odak, 7 * adim);
    case TakvimGorunumu::ay:
        // Not always reversible: 31 January goes to 28 February, and one step back gives 28
        // January.
        return ayEkle(odak, adim);
    case TakvimGorunumu::liste:
        // Two pages share a day.
        return gunEkle(odak, (listeGunu - 1) * adim);
    }
    Q_UNREACHABLE();
}

QString kisaGunBasligi(QStringView anahtar)
{
    const QDate gun = gunTarihi(anahtar);
    return QString::number(gun.day()) + u' ' + ayAdi(gun);
}

QString gunBasligi(QStringView anahtar)
{
    const QDate gun = gunTarihi(anahtar);
    return u"%1 %2 %3"_s.arg(kisaGunBasligi(anahtar), QString::number(gun.year()),
                             gunAdlari().value(gun.dayOfWeek() - 1));
}

QString aralikBasligi(QStringView odak, TakvimGorunumu gorunum)
{
    if (gorunum == TakvimGorunumu::gun)
        return gunBasligi(odak);
    if (gorunum == TakvimGorunumu::ay)
        return ayAdi(gunTarihi(odak)) + u' ' + QString::number(gunTarihi(odak).year());
    const QStringList gunler = gorunumGunleri(odak, gorunum);
    const QDate ilk = gunTarihi(gunler.first());
    const QDate son = gunTarihi(gunler.last());
    // Within one month the name is said once, "3–9 Mart 2025"; otherwise "31 Mart – 6 Nisan 2025",
    // with the year of the last day.
    if (gorunum == TakvimGorunumu::hafta && ilk.month() == son.month())
        return u"%1–%2 %3"_s.arg(ilk.day()).arg(kisaGunBasligi(gunler.last())).arg(son.year());
    return gunlerBasligi(gunler.first(), gunler.last());
}

int saatDakikasi(QStringView saat)
{
    // Reads by position, not by the colon: "09:30" gives 540 + 30 = 570.
    return 60 * sayiYaDaSifir(saat.left(2)) + sayiYaDaSifir(saat.mid(3, 2));
}

QString dakikaSaati(qint64 dakika)
{
    return ikiHane(dakika / 60) + u':' + ikiHane(dakika % 60);
}

QString yerelSaat(qint64 ms)
{
    // The division drops the seconds, so 10:59:59 is still "10:59".
    return dakikaSaati(istanbulda(ms).time().msecsSinceStartOfDay() / 60'000);
}

std::optional<QString> yazilanGun(const QString& metin)
{
    // The branch reset (?|…) gives both spellings the same groups 1 to 3, day, month and year.
    static const QRegularExpression bicim(
        uR"(\A(?|(\d\d?)[./-](\d\d?)[./-](\d\d(?:\d\d)?)|(\d\d)(\d\d)(\d{4}))\z)"_s);
    const auto parca = bicim.match(metin.trimmed());
    const QString yil = parca.captured(3);
    // Two digits of a year mean 20xx, so "9.3.25" becomes "2025-03-09". Without a match the groups
    // are empty and the key is "-00-00", which the check below rejects.
    const QString anahtar = (yil.size() == 2 ? u"20"_s + yil : yil) + u'-' +
                            ikiHane(parca.captured(2).toInt()) + u'-' + ikiHane(parca.captured(1).toInt());
    return gunAnahtariGecerli(anahtar) ? std::optional(anahtar) : std::nullopt;
}

std::optional<QString> yazilanSaat(const QString& metin)
{
    static const QRegularExpression bicim(uR"(\A([01]?\d|2[0-3])(?:[:.]?([0-5]\d))?\z)"_s);
    const auto parca = bicim.match(metin.trimmed());
    // Needed here, because empty groups would otherwise read as 0 and yield "00:00". Missing
    // minutes alone do count as 0: "9" becomes "09:00".
    if (!parca.hasMatch())
        return std::nullopt;
    return dakikaSaati(60 * parca.captured(1).toInt() + parca.captured(2).toInt());
}

} // namespace kovenar
