/*
 * Remembers the cases and documents that lists have shown under session ids, and answers look-ups
 * from an id to its archive key and back. The saving methods fill hashes and sets that keep
 * growing until `temizle`, so an ambiguity once seen outlasts the list that showed it. A case list
 * goes in before its documents, because `belgeleriKaydet` asks `esiVar` at that moment.
 */
#include "KovenarHizmetler/Arsiv/ArsivHaritasi.h"

#include <algorithm>

namespace kovenar::hizmet {

void ArsivHaritasi::dosyalariKaydet(const QList<AvukatDosyasi>& dosyalar, bool canli)
{
    QSet<QString> listedekiler;
    for (const AvukatDosyasi& satir : dosyalar) {
        const Dosya dosya = Dosya::dan(satir);
        if (dosya.dosyaNo.isEmpty() || dosya.birimId.isEmpty())
            continue;
        const QString id = satir.id();
        const QString ayirtEdici = dosya.ayirtEdici();
        // The set lives for one call, so a case that a later list shows again is no twin.
        if (listedekiler.contains(ayirtEdici))
            esliler_.insert(ayirtEdici);
        listedekiler.insert(ayirtEdici);
        if (canli || !dosyalar_.contains(id))
            dosyalar_.insert(id, dosya);
        if (!canli)
            continue;
        canlilar_.insert(id);
        // The default lets a first id match itself: "7" is stored and "7" again keeps it, then "9"
        // leaves an empty value, which equals no later id, so the entry stays empty.
        canliIdler_.insert(ayirtEdici,
                           canliIdler_.value(ayirtEdici, id) == id ? std::optional(id) : std::nullopt);
    }
}

std::optional<ArsivHaritasi::Dosya> ArsivHaritasi::dosya(const QString& dosyaId) const
{
    const auto bulunan = dosyalar_.constFind(dosyaId);
    return bulunan == dosyalar_.cend() ? std::nullopt : std::optional(*bulunan);
}

QList<ArsivKurallari::Belge>
ArsivHaritasi::belgeleriKaydet(const QString& dosyaId, const Dosya& dosya,
                               const QList<ArsivKurallari::EvrakKimligi>& evraklar, bool canli)
{
    auto belgeler = ArsivKurallari::belgeAnahtarlari(dosya, evraklar);
    for (ArsivKurallari::Belge& belge : belgeler) {
        if (belge.cakisiyor || esiVar(dosya))
            cakisanlar_.insert(belge.anahtar);
        // Read back from the set, so a key that clashed in an earlier list is still returned as
        // clashing when this list shows it once.
        belge.cakisiyor = cakisanlar_.contains(belge.anahtar);
        const QString id = dosyaId + u'|' + belge.kimlik.evrakId;
        if (canli || !belgeler_.contains(id))
            belgeler_.insert(id, {belge.anahtar, belge.kimlik.tur, belge.kunye()});
        if (canli)
            canliBelgeler_.insert(id);
    }
    return belgeler;
}

std::optional<QString> ArsivHaritasi::canliId(const QString& dosyaId, const Belge& belge) const
{
    const QString onEk = dosyaId + u'|';
    const auto kendisi = [&](const QString& id) {
        return id.startsWith(onEk) && belgeler_.value(id) == belge;
    };
    // Key, name and `kunye` must all match, among live ids of this case only. For case "5" the
    // entry "5|8" gives "8".
    const auto bulunan = std::ranges::find_if(canliBelgeler_, kendisi);
    return bulunan == canliBelgeler_.end() || cakisanlar_.contains(belge.anahtar)
               ? std::nullopt
               : std::optional(bulunan->mid(onEk.size()));
}

std::optional<ArsivHaritasi::Belge> ArsivHaritasi::belge(const QString& dosyaId, const QString& evrakId) const
{
    const auto bulunan = belgeler_.constFind(dosyaId + u'|' + evrakId);
    if (bulunan == belgeler_.cend() || cakisanlar_.contains(bulunan->anahtar))
        return std::nullopt;
    return *bulunan;
}

} // namespace kovenar::hizmet
