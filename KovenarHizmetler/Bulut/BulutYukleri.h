#pragma once

#include "KovenarAlan/Bulut/BulutKayitlari.h"
#include "KovenarHizmetler/Arsiv/ArsivKurallari.h"
#include "KovenarHizmetler/Bulut/BulutKuyrugu.h"

#include <QHash>

// From the archive's documents to what the cloud receives. For any thread; what is malformed or too long
// is left out.
namespace kovenar::hizmet::BulutYukleri {

using Satirlar = QList<JSONDegeri>;

// The upload that a change of the archive calls for.
std::optional<BulutIs> degisimIsi(const ArsivDegisimi& degisim);
QString icerikOzeti(const JSONDegeri& belge);
// One request's rows each; an empty list still makes one.
QList<Satirlar> parcala(const Satirlar& satirlar);

// The list in which a case was found.
struct DosyaYeri
{
    std::optional<QString> yargiTuru = {};
    bool acik = true;
    bool operator==(const DosyaYeri&) const = default;
};

Satirlar dosyaSatirlari(const JSONDegeri& listeler, ArsivTuru tur);
JSONDegeri::Nesne dosyaSatiri(const ArsivKurallari::Dosya& dosya, const DosyaYeri& yer);
// By the cases' keys.
QHash<QString, DosyaYeri> dosyaYerleri(const JSONDegeri& listeler, ArsivTuru tur);

// A case's documents; without those that share their key.
struct EvrakYuku
{
    ArsivKurallari::Dosya dosya;
    QList<ArsivKurallari::Belge> belgeler;

    Satirlar satirlar() const;
};
std::optional<EvrakYuku> evrakYuku(const JSONDegeri& liste, ArsivTuru tur);

Satirlar tebligatSatirlari(const JSONDegeri& tebligatlar);
// The parts of the opened notifications, with their names in the archive.
QList<std::pair<BulutParcaAnahtari, QString>> parcaListesi(const JSONDegeri& tebligatlar);
std::optional<QString> parcaYolu(const JSONDegeri& tebligatlar, const BulutParcaAnahtari& parca);

} // namespace kovenar::hizmet::BulutYukleri
