/*
 * Holds the saved electronic notifications as they come in JSON, with their reading state. Each
 * record lists its members in alanlar, and the state is translated by enumAdlari, with taninmayan
 * for codes that are not listed.
 */
#pragma once

#include "KovenarAlan/Json/JSONKayit.h"

namespace kovenar {

// Reading state of an electronic notification, saved or live.
enum class TebligatDurumu { okundu, sayildi, okunmadi, bilinmiyor };

// The order must be that of the enumerators, which are not repeated here.
template <>
inline constexpr auto enumAdlari<TebligatDurumu> = adlar(u"okundu", u"sayildi", u"okunmadi", u"bilinmiyor");
template <>
inline constexpr std::optional taninmayan<TebligatDurumu> = TebligatDurumu::bilinmiyor;

QString etiket(TebligatDurumu durum);

// A notification that the synchronisation saved. Times are milliseconds since 1970.
struct Tebligat
{
    QString id;
    std::optional<QString> konu;
    std::optional<QString> gonderen;
    std::optional<QString> merci;
    std::optional<QString> dosyaNo;
    std::optional<QString> tur;
    std::optional<QString> barkod;
    std::optional<qint64> dusme;         // arrived in the box
    // Separate from okunma, because a notification can count as served without having been opened.
    std::optional<qint64> tebligSayilma; // counts as served
    std::optional<qint64> okunma;        // opened
    // Starts as unknown, so a missing state is not shown as unopened.
    TebligatDurumu durum = TebligatDurumu::bilinmiyor;
    std::optional<qint64> ilkGorulme;

    template <class X>
    static void alanlar(X& x, auto alan)
    {
        alan(u"id", x.id);
        alan(u"konu", x.konu);
        alan(u"gonderen", x.gonderen);
        alan(u"merci", x.merci);
        alan(u"dosyaNo", x.dosyaNo);
        alan(u"tur", x.tur);
        alan(u"barkod", x.barkod);
        // The four times go through TarihAlani; the other members are read as they are.
        alan(u"dusme", TarihAlani(x.dusme));
        alan(u"tebligSayilma", TarihAlani(x.tebligSayilma));
        alan(u"okunma", TarihAlani(x.okunma));
        alan(u"durum", x.durum);
        alan(u"ilkGorulme", TarihAlani(x.ilkGorulme));
    }
    bool operator==(const Tebligat&) const = default;
};

// Wraps the array because the JSON has it as a member of an object.
struct TebligatListesi
{
    QList<Tebligat> tebligatlar;

    template <class X>
    static void alanlar(X& x, auto alan)
    {
        alan(u"tebligatlar", x.tebligatlar);
    }
    bool operator==(const TebligatListesi&) const = default;
};

} // namespace kovenar
