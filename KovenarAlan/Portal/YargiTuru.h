#pragma once

#include "KovenarTemel/Metin/EnumAdlari.h"
#include "KovenarTemel/Metin/Metin.h"

#include <QList>

namespace kovenar {

// The jurisdictions by which the lawyer portal lists case files.
enum class YargiTuru { hukuk, icra, ceza, idari };
template <>
inline constexpr auto enumAdlari<YargiTuru> = adlar(u"hukuk", u"icra", u"ceza", u"idari");

QString yargiTuruBasligi(YargiTuru tur);
// The portal's code.
QString yargiTuruKodu(YargiTuru tur);

// A type of court unit.
struct YargiBirimi
{
    QString kod;
    QString ad;
    bool operator==(const YargiBirimi&) const = default;
};

// The unit types of a jurisdiction. Stored plans rest on their order and codes.
namespace YargiBirimTablosu {
const QList<YargiBirimi>& birimler(YargiTuru tur);
}

} // namespace kovenar
