#pragma once

#include "KovenarAlan/Json/JSONDegeri.h"
#include "KovenarAlan/KovenarHatasi.h"
#include "KovenarTemel/Http/HTTPIletisi.h"

#include <variant>

namespace kovenar::altyapi {

// The limit of a bare path's body.
namespace GovdeSiniri {
constexpr qint64 varsayilan = 256 * 1'048'576;
constexpr qint64 eslesme = 4'096;
qint64 sinir(const QString& yol);
KovenarHatasi buyukHatasi(qint64 sinir);
} // namespace GovdeSiniri

namespace GovdeCozucu {
using Sonuc = std::variant<JSONDegeri, KovenarHatasi>;
Sonuc coz(const QByteArray& veri);
Sonuc durumuCoz(const GovdeDurumu& durum);
} // namespace GovdeCozucu

} // namespace kovenar::altyapi
