#pragma once

#include "KovenarTemel/Metin/EnumAdlari.h"

#include <QDate>
#include <QStringList>

namespace kovenar {

// A day key is a date without time or zone, "2025-03-09". Instants become days and hours by the clock of
// Istanbul; arithmetic on keys knows no zone at all.

enum class TakvimGorunumu { gun, hafta, ay, liste };

template <>
inline constexpr auto enumAdlari<TakvimGorunumu> = adlar(u"gun", u"hafta", u"ay", u"liste");

inline constexpr int gununDakikasi = 1440;
inline constexpr QDate ilkGecerliGun = QDate::fromJulianDay(2'415'021); // 1900-01-01
inline constexpr QDate sonGecerliGun = QDate::fromJulianDay(2'524'958); // 2200-12-31

const QStringList& ayAdlari();
// Monday first.
const QStringList& gunAdlari();
const QStringList& haftaGunuKisaAdlari();

// Lenient: 30 February rolls over into March, and what is no key at all is 1 January 1970.
QDate gunTarihi(QStringView anahtar);
QString gunAnahtari(QDate gun);
// Well formed, a real day, and between the years 1900 and 2200.
bool gunAnahtariGecerli(QStringView metin);

QString yerelGunAnahtari(qint64 ms);
// The instant at which the day begins in Turkey.
qint64 yerelGunTarihi(QStringView anahtar);

QString gunEkle(QStringView anahtar, qint64 gun);
// The day stays within the month that is reached.
QString ayEkle(QStringView anahtar, int ay);
QString haftaBasi(QStringView anahtar);
QString ayBasi(QStringView anahtar);
qint64 gunFarki(QStringView a, QStringView b);
// 1 is Monday.
int haftaGunu(QStringView anahtar);
bool haftaSonuMu(QStringView anahtar);

// The days that a view shows around the focused one, and the focus after so many steps of that view.
QStringList gorunumGunleri(QStringView odak, TakvimGorunumu gorunum);
QString odagiKaydir(QStringView odak, TakvimGorunumu gorunum, int adim);

// "9 Mart" and "9 Mart 2025 Pazar"
QString kisaGunBasligi(QStringView anahtar);
QString gunBasligi(QStringView anahtar);
QString aralikBasligi(QStringView odak, TakvimGorunumu gorunum);

// Between minutes since midnight and "09:30".
int saatDakikasi(QStringView saat);
QString dakikaSaati(qint64 dakika);
// "09:30" of an instant, in Turkey.
QString yerelSaat(qint64 ms);

// What a user has typed, as a day key and as "HH:mm": "9.3.2025" or "09032025"; "9", "9.30" or "0930".
std::optional<QString> yazilanGun(const QString& metin);
std::optional<QString> yazilanSaat(const QString& metin);

} // namespace kovenar
