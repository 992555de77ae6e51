#pragma once

#include "KovenarAlan/Json/JSONKayit.h"

namespace kovenar {

// Calendars and events as the panel keeps them. Instants are milliseconds since 1970; days are texts
// "yyyy-MM-dd" of the Europe/Istanbul calendar.

struct Takvim
{
    QString id;
    QString ad;
    QString renk; // "#6B7280"
    QString tur;  // "kisisel" is the user's own
    bool gorunur = true;
    qint64 sira = 0;

    template <class X>
    static void alanlar(X& x, auto alan)
    {
        alan(u"id", x.id);
        alan(u"ad", x.ad);
        alan(u"renk", x.renk);
        alan(u"tur", x.tur);
        alan(u"gorunur", x.gorunur);
        alan(u"sira", x.sira);
    }
    bool operator==(const Takvim&) const = default;
};

// Public holidays and the judicial recess: the server's own, read-only.
struct TatilTakvimi
{
    static constexpr QStringView kimlik = u"tatiller";

    QString id;
    QString ad;
    QString renk;

    template <class X>
    static void alanlar(X& x, auto alan)
    {
        alan(u"id", x.id);
        alan(u"ad", x.ad);
        alan(u"renk", x.renk);
    }
    bool operator==(const TatilTakvimi&) const = default;
};

struct TakvimListesi
{
    QList<Takvim> takvimler;
    TatilTakvimi tatilTakvimi;

    template <class X>
    static void alanlar(X& x, auto alan)
    {
        alan(u"takvimler", x.takvimler);
        alan(u"tatilTakvimi", x.tatilTakvimi);
    }
    bool operator==(const TakvimListesi&) const = default;
};

// Only what is set changes.
struct TakvimDegisikligi
{
    std::optional<QString> ad;
    std::optional<QString> renk;
    std::optional<bool> gorunur;
    std::optional<qint64> sira;

    template <class X>
    static void alanlar(X& x, auto alan)
    {
        alan(u"ad", x.ad);
        alan(u"renk", x.renk);
        alan(u"gorunur", x.gorunur);
        alan(u"sira", x.sira);
    }
    bool operator==(const TakvimDegisikligi&) const = default;
};

enum class TekrarSikligi { gun, hafta, ay, yil };

template <>
inline constexpr auto enumAdlari<TekrarSikligi> = adlar(u"gun", u"hafta", u"ay", u"yil");

// Without an end day and a count the series does not end.
struct TakvimTekrari
{
    TekrarSikligi siklik = TekrarSikligi::hafta;
    qint64 aralik = 1;
    std::optional<QList<qint64>> gunler; // weekdays of a weekly series, 1 is Monday
    std::optional<QString> bitisTarih;
    std::optional<qint64> adet;

    template <class X>
    static void alanlar(X& x, auto alan)
    {
        alan(u"siklik", x.siklik);
        alan(u"aralik", x.aralik);
        alan(u"gunler", x.gunler);
        alan(u"bitisTarih", x.bitisTarih);
        alan(u"adet", x.adet);
    }
    bool operator==(const TakvimTekrari&) const = default;
};

// A stored event, the whole series when it recurs.
struct TakvimEtkinligi
{
    QString id;
    QString takvimId;
    QString baslik;
    std::optional<QString> konum;
    std::optional<QString> notlar;
    std::optional<QString> url;
    std::optional<QString> dosya;
    bool tumGun = false;
    qint64 baslangic = 0;
    qint64 bitis = 0; // of an all-day event: the first instant after its last day
    QString baslangicTarih;
    QString bitisTarih; // inclusive
    std::optional<TakvimTekrari> tekrar;
    QStringList istisnalar;
    QList<qint64> hatirlatmalar;  // minutes before the start
    std::optional<QString> anaId; // the series that this occurrence was taken out of
    std::optional<QString> anaOrnek;
    QString kaynak;
    qint64 surum = 0;

    template <class X>
    static void alanlar(X& x, auto alan)
    {
        alan(u"id", x.id);
        alan(u"takvimId", x.takvimId);
        alan(u"baslik", x.baslik);
        alan(u"konum", x.konum);
        alan(u"notlar", x.notlar);
        alan(u"url", x.url);
        alan(u"dosya", x.dosya);
        alan(u"tumGun", x.tumGun);
        alan(u"baslangic", TarihAlani(x.baslangic));
        alan(u"bitis", TarihAlani(x.bitis));
        alan(u"baslangicTarih", x.baslangicTarih);
        alan(u"bitisTarih", x.bitisTarih);
        alan(u"tekrar", x.tekrar);
        alan(u"istisnalar", x.istisnalar);
        alan(u"hatirlatmalar", x.hatirlatmalar);
        alan(u"anaId", x.anaId);
        alan(u"anaOrnek", x.anaOrnek);
        alan(u"kaynak", x.kaynak);
        alan(u"surum", x.surum);
    }
    std::optional<QString> kaynakEtiketi() const;
    bool operator==(const TakvimEtkinligi&) const = default;
};

struct TakvimAramaSonucu
{
    QList<TakvimEtkinligi> etkinlikler;

    template <class X>
    static void alanlar(X& x, auto alan)
    {
        alan(u"etkinlikler", x.etkinlikler);
    }
    bool operator==(const TakvimAramaSonucu&) const = default;
};

// One occurrence of an event inside a listed time range.
struct TakvimOrnegi
{
    QString id; // of the event: the occurrences of a series share it
    std::optional<QString> ornek;
    QString takvimId;
    QString baslik;
    std::optional<QString> konum;
    std::optional<QString> dosya;
    bool tumGun = false;
    qint64 baslangic = 0;
    qint64 bitis = 0;
    QString baslangicTarih;
    QString bitisTarih;
    bool tekrarli = false;
    std::optional<QString> anaId;
    QString kaynak;
    QList<qint64> hatirlatmalar;
    std::optional<bool> salt; // read-only

    template <class X>
    static void alanlar(X& x, auto alan)
    {
        alan(u"id", x.id);
        alan(u"ornek", x.ornek);
        alan(u"takvimId", x.takvimId);
        alan(u"baslik", x.baslik);
        alan(u"konum", x.konum);
        alan(u"dosya", x.dosya);
        alan(u"tumGun", x.tumGun);
        alan(u"baslangic", TarihAlani(x.baslangic));
        alan(u"bitis", TarihAlani(x.bitis));
        alan(u"baslangicTarih", x.baslangicTarih);
        alan(u"bitisTarih", x.bitisTarih);
        alan(u"tekrarli", x.tekrarli);
        alan(u"anaId", x.anaId);
        alan(u"kaynak", x.kaynak);
        alan(u"hatirlatmalar", x.hatirlatmalar);
        alan(u"salt", x.salt);
    }
    // Stands for a stored event as a whole.
    static TakvimOrnegi etkinlikten(const TakvimEtkinligi& etkinlik);
    bool tatilMi() const { return takvimId == TatilTakvimi::kimlik; }
    // Tells the occurrences of one listing apart.
    QString anahtar() const;
    bool operator==(const TakvimOrnegi&) const = default;
};

struct TakvimOrnekleri
{
    QList<TakvimOrnegi> ornekler;

    template <class X>
    static void alanlar(X& x, auto alan)
    {
        alan(u"ornekler", x.ornekler);
    }
    bool operator==(const TakvimOrnekleri&) const = default;
};

// What the event editor sends: all-day events carry the two days, others the two instants.
struct EtkinlikGirdisi
{
    QString takvimId;
    QString baslik;
    bool tumGun = false;
    std::optional<qint64> baslangic;
    std::optional<qint64> bitis;
    std::optional<QString> baslangicTarih;
    std::optional<QString> bitisTarih;
    std::optional<TakvimTekrari> tekrar;
    QList<qint64> hatirlatmalar;
    std::optional<QString> konum;
    std::optional<QString> dosya;
    std::optional<QString> url;
    std::optional<QString> notlar;
    bool operator==(const EtkinlikGirdisi&) const = default;
};

// How far a change inside a series reaches: this occurrence, it and the later ones, all.
enum class EtkinlikKapsami { bu, sonraki, tum };

template <>
inline constexpr auto enumAdlari<EtkinlikKapsami> = adlar(u"bu", u"sonraki", u"tum");

// The feed by which other calendar applications follow the user's calendars. Whoever knows the address
// sees them, and the server tells it once.
struct TakvimAboneligi
{
    struct Adres
    {
        QString https;
        QString webcal;

        template <class X>
        static void alanlar(X& x, auto alan)
        {
            alan(u"https", x.https);
            alan(u"webcal", x.webcal);
        }
        bool operator==(const Adres&) const = default;
    };

    bool var = false;
    std::optional<qint64> olusturma;
    std::optional<qint64> sonErisim;
    std::optional<Adres> adres;

    template <class X>
    static void alanlar(X& x, auto alan)
    {
        alan(u"var", x.var);
        alan(u"olusturma", TarihAlani(x.olusturma));
        alan(u"sonErisim", TarihAlani(x.sonErisim));
        alan(u"adres", x.adres);
    }
    bool operator==(const TakvimAboneligi&) const = default;
};

} // namespace kovenar
