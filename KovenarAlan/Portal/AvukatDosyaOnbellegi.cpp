/*
 * Stores case lists in memory under one key built from jurisdiction, unit code and the `acik`
 * flag, each stamped with the clock's time. `bul` checks the age and removes an entry that is too
 * old, so nothing else has to sweep. `temizle` also raises `donem_`, by which a caller can tell
 * that an answer was asked for before the clearing.
 */
#include "KovenarAlan/Portal/AvukatDosyaOnbellegi.h"

namespace kovenar {

AvukatDosyaOnbellegi::AvukatDosyaOnbellegi(const SaatPortu& saat, qint64 omurMs)
    : saat_(saat)
    , omurMs_(omurMs)
{}

AvukatDosyaOnbellegi& AvukatDosyaOnbellegi::paylasilan()
{
    // Declared before the cache, which keeps a reference to it: statics are destroyed in reverse
    // order.
    static const SistemSaati saat;
    static AvukatDosyaOnbellegi onbellek(saat);
    return onbellek;
}

QString AvukatDosyaOnbellegi::anahtar(YargiTuru tur, const QString& birimKodu, bool acik)
{
    return yargiTuruKodu(tur) + u'|' + birimKodu + (acik ? u"|1"_s : u"|0"_s);
}

std::optional<AvukatDosyaListesi> AvukatDosyaOnbellegi::bul(YargiTuru tur, const QString& birimKodu,
                                                            bool acik)
{
    const auto kayit = kayitlar_.constFind(anahtar(tur, birimKodu, acik));
    if (kayit == kayitlar_.cend())
        return std::nullopt;
    // The absolute value matters when the clock is set back: a negative age would otherwise pass
    // until the clock caught up. With the default life, 899,999 ms is a hit and 900,000 ms is not.
    if (std::abs(saat_.simdiMs() - kayit->zaman) < omurMs_)
        return kayit->liste;
    kayitlar_.erase(kayit);
    return std::nullopt;
}

void AvukatDosyaOnbellegi::kaydet(AvukatDosyaListesi liste, YargiTuru tur, const QString& birimKodu,
                                  bool acik)
{
    kayitlar_.insert(anahtar(tur, birimKodu, acik), {saat_.simdiMs(), std::move(liste)});
}

void AvukatDosyaOnbellegi::unut(YargiTuru tur, const QStringList& birimKodlari, bool acik)
{
    for (const QString& birim : birimKodlari)
        kayitlar_.remove(anahtar(tur, birim, acik));
}

void AvukatDosyaOnbellegi::temizle()
{
    kayitlar_.clear();
    ++donem_;
}

} // namespace kovenar
