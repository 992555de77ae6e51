#pragma once

#include "KovenarHizmetler/Indirme/IndirmePlani.h"

#include <QMap>

// The pace of a bulk download, and the files that a scope takes from the archived case lists.
namespace kovenar::hizmet::IndirmeKuyrugu {

inline constexpr qint64 enAzAraMs = 2'000;
inline constexpr qint64 saatlikTavan = 600;
// The portal gives a case's documents only after three other requests.
inline constexpr qsizetype evrakListesiIstekleri = 4;
inline constexpr qint64 pencereMs = 3'600'000;
inline constexpr qint64 sinirBeklemeMs = 1'800'000;
inline constexpr qint64 ardisikSinirTavan = 3;
// For a refusal that names no end, and for a portal that is connected but does not answer.
inline constexpr qint64 belirsizBeklemeMs = 600'000;
// After one answer that was cut.
inline constexpr qint64 kisaBeklemeMs = 30'000;
inline constexpr qint64 yeniGirisDuyulurMs = 10'000;

// By list key.
using Listeler = QMap<QString, QList<IndirmePlani::Dosya>>;
// From the archive's "dosyalar".
Listeler listeleriOku(const JSONDegeri& kayit);

QStringList listeAnahtarlari(IndirmeKapsami kapsam);

// Each once, from the lists that the archive has.
QList<IndirmePlani::Dosya> kapsamDosyalari(IndirmeKapsami kapsam, const Listeler& listeler);

} // namespace kovenar::hizmet::IndirmeKuyrugu
