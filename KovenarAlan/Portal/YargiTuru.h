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

// The unit types of a jurisdiction, on the main thread: the built-in ones, and behind them what the portal
// lists beyond those. Stored plans rest on their order and codes.
namespace YargiBirimTablosu {
QList<YargiBirimi> birimler(YargiTuru tur);
QList<YargiBirimi>& eklenenler(YargiTuru tur);
// Takes what is new in the portal's list; whether there was anything. A list that has more of the others'
// units is not this one's.
bool ekle(YargiTuru tur, const QList<YargiBirimi>& portaldakiler);
} // namespace YargiBirimTablosu

} // namespace kovenar
