#pragma once

#include "KovenarHizmetler/Arsiv/ArsivKurallari.h"

#include <QHash>
#include <QSet>

namespace kovenar::hizmet {

// Ties the ids of one portal's session to the keys under which the archive keeps cases and documents.
class ArsivHaritasi
{
public:
    using Dosya = ArsivKurallari::Dosya;

    struct Belge
    {
        QString anahtar;
        QString ad;
        JSONDegeri::Nesne kunye;
        bool operator==(const Belge&) const = default;
    };

    // For another session.
    void temizle() { *this = {}; }

    // Stored rows carry the ids of an earlier session: they replace nothing, and give no `canliId`.
    void dosyalariKaydet(const QList<AvukatDosyasi>& dosyalar, bool canli);
    std::optional<Dosya> dosya(const QString& dosyaId) const;
    // Whether the portal itself has named the case under this id, in this session.
    bool canliMi(const QString& dosyaId) const { return canlilar_.contains(dosyaId); }
    // Whether one list showed two cases under this unit and number: their documents would be mixed up.
    bool esiVar(const Dosya& dosya) const { return esliler_.contains(dosya.ayirtEdici()); }
    // None, too, for a case that was seen under two ids.
    std::optional<QString> canliId(const Dosya& dosya) const { return canliIdler_.value(dosya.ayirtEdici()); }

    // As for cases.
    QList<ArsivKurallari::Belge> belgeleriKaydet(const QString& dosyaId, const Dosya& dosya,
                                                 const QList<ArsivKurallari::EvrakKimligi>& evraklar,
                                                 bool canli);
    // Whether the portal itself has named a document under this id, in this session.
    bool canliMi(const QString& dosyaId, const QString& evrakId) const
    {
        return canliBelgeler_.contains(dosyaId + u'|' + evrakId);
    }
    std::optional<QString> canliId(const QString& dosyaId, const Belge& belge) const;
    // None, too, for a document that shares its key.
    std::optional<Belge> belge(const QString& dosyaId, const QString& evrakId) const;

    // The portal's limit for which the archive had to give the last case list. Its rows have no identifiers
    // of this session, so their documents are the archive's too.
    std::optional<ArsivKurallari::Sonuc> listeEngeli;

private:
    QHash<QString, Dosya> dosyalar_;
    QSet<QString> canlilar_;
    QHash<QString, std::optional<QString>> canliIdler_;
    QSet<QString> esliler_;
    QHash<QString, Belge> belgeler_;
    QSet<QString> canliBelgeler_;
    QSet<QString> cakisanlar_;
};

} // namespace kovenar::hizmet
