#include "KovenarHizmetler/Arsiv/ArsivHaritasi.h"

namespace kovenar::hizmet {

void ArsivHaritasi::temizle()
{
    auto oncekiler = canlilar_.isEmpty() ? std::move(oncekiler_) : decltype(oncekiler_)();
    for (const auto& [id, oturum] : std::as_const(canlilar_).asKeyValueRange())
        oncekiler.insert(id, {dosyalar_.value(id).dosyaNo, oturum});
    *this = {};
    oncekiler_ = std::move(oncekiler);
}

QString ArsivHaritasi::oturumu(const QString& dosyaId, const QString& dosyaNo) const
{
    if (canliMi(dosyaId))
        return canlilar_[dosyaId];
    const auto [no, oturum] = oncekiler_.value(dosyaId);
    return !no.isEmpty() && no == dosyaNo ? oturum : QString();
}

void ArsivHaritasi::dosyalariKaydet(const QList<AvukatDosyasi>& dosyalar, bool canli, const QString& oturum)
{
    QSet<QString> listedekiler;
    for (const AvukatDosyasi& satir : dosyalar) {
        const Dosya dosya = Dosya::dan(satir);
        if (dosya.dosyaNo.isEmpty() || dosya.birimId.isEmpty())
            continue;
        const QString id = satir.id();
        const QString ayirtEdici = dosya.ayirtEdici();
        if (listedekiler.contains(ayirtEdici))
            esliler_.insert(ayirtEdici);
        listedekiler.insert(ayirtEdici);
        if (canli || !dosyalar_.contains(id))
            dosyalar_.insert(id, dosya);
        if (!canli)
            continue;
        canlilar_.insert(id, oturum);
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
                               const QList<ArsivKurallari::EvrakKimligi>& evraklar)
{
    auto belgeler = ArsivKurallari::belgeAnahtarlari(dosya, evraklar);
    for (ArsivKurallari::Belge& belge : belgeler) {
        if (belge.cakisiyor || esiVar(dosya))
            cakisanlar_.insert(belge.anahtar);
        belge.cakisiyor = cakisanlar_.contains(belge.anahtar);
        belgeler_.insert(dosyaId + u'|' + belge.kimlik.evrakId,
                         {belge.anahtar, belge.kimlik.tur, belge.kunye()});
    }
    return belgeler;
}

std::optional<ArsivHaritasi::Belge> ArsivHaritasi::belge(const QString& dosyaId, const QString& evrakId) const
{
    const auto bulunan = belgeler_.constFind(dosyaId + u'|' + evrakId);
    if (bulunan == belgeler_.cend() || cakisanlar_.contains(bulunan->anahtar))
        return std::nullopt;
    return *bulunan;
}

} // namespace kovenar::hizmet
