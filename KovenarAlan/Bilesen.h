/*
 * Defines the vocabulary for the parts of the program that can be connected or lost. A part's own
 * state, such as `ReleDurumu`, goes through `baglantiDurumu` to the shared `BaglantiDurumu`, which
 * `BilesenDurumu` holds as the present state and `BilesenOlayi` carries as a change. Each enum has
 * a table of texts beside it for use outside the code.
 */
#pragma once

#include "KovenarAlan/Json/JSONDegeri.h"
#include "KovenarTemel/Gorev/SaatPortu.h"
#include "KovenarTemel/Metin/EnumAdlari.h"
#include "KovenarTemel/Metin/Metin.h"

namespace kovenar {

enum class Bilesen { hesap, rele, uyapAvukat, eimza, uets, uyapVatandas, asistanlar, esitleme };
// The texts carry no enumerator with them, so their order must follow the enum's: a new component
// needs its text at the same position.
template <>
inline constexpr auto enumAdlari<Bilesen> =
    adlar(u"hesap", u"rele", u"uyapAvukat", u"eimza", u"uets", u"uyapVatandas", u"asistanlar", u"esitleme");

// The component's name as the user sees it.
QString bilesenAdi(Bilesen bilesen);

// Neither `baglantiDurumu` overload yields `desteklenmiyor`; it has to be set directly.
enum class BaglantiDurumu { bagli, baglaniyor, kopuk, kapali, desteklenmiyor };
template <>
inline constexpr auto enumAdlari<BaglantiDurumu> =
    adlar(u"bagli", u"baglaniyor", u"kopuk", u"kapali", u"desteklenmiyor");

struct BilesenDurumu
{
    BaglantiDurumu durum = BaglantiDurumu::kapali;
    std::optional<QString> ayrinti;
    SaatPortu::An degisim;

    JSONDegeri jsonDegeri() const;
    bool operator==(const BilesenDurumu&) const = default;
};

struct BilesenOlayi
{
    Bilesen bilesen = Bilesen::hesap;
    BaglantiDurumu durum = BaglantiDurumu::kapali;
    std::optional<QString> ayrinti;
    // The change is no unexpected loss: never announced as a dropped connection.
    bool kullaniciIstegi = false;

    bool operator==(const BilesenOlayi&) const = default;
};

enum class UyapOturumDurumu { bagliDegil, baglaniyor, bagli, suresiDoldu };
// These texts differ from the enumerators: `suresiDoldu` is "EXPIRED". Renaming an enumerator must
// leave its text alone, or readers of the old text no longer recognise it.
template <>
inline constexpr auto enumAdlari<UyapOturumDurumu> =
    adlar(u"DISCONNECTED", u"CONNECTING", u"CONNECTED", u"EXPIRED");
BaglantiDurumu baglantiDurumu(UyapOturumDurumu durum);

enum class ReleDurumu { kapali, belirtecYok, baglaniyor, bagli, bekliyor, reddedildi, kapatildi };
template <>
inline constexpr auto enumAdlari<ReleDurumu> =
    adlar(u"kapali", u"belirtec-yok", u"baglaniyor", u"bagli", u"bekliyor", u"reddedildi", u"kapatildi");
BaglantiDurumu baglantiDurumu(ReleDurumu durum);

struct ReleDurumOzeti
{
    bool acik = false;
    ReleDurumu durum = ReleDurumu::kapali;
    // Optional members are written as null when empty, so the keys of the JSON object stay the
    // same.
    std::optional<QString> neden;
    std::optional<QString> sunucu;
    bool belirtecVar = false;
    qint64 aktifIstek = 0;
    std::optional<SaatPortu::An> sonBaglanti;
    std::optional<SaatPortu::An> sonrakiDeneme;

    JSONDegeri jsonDegeri() const;
    bool operator==(const ReleDurumOzeti&) const = default;
};

} // namespace kovenar
