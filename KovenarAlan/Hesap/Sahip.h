#pragma once

#include "KovenarTemel/Metin/Metin.h"

#include <QList>

#include <optional>

namespace kovenar {

// Whose a card, its PIN, a portal session, an open station or an archive is: the identity number in the
// certificate, or nothing while that is not known. What belongs to one holder is never used for another.
using Sahip = std::optional<QString>;

// Certainly two persons.
inline bool baskasiMi(const Sahip& biri, const Sahip& oteki)
{
    return biri && oteki && *biri != *oteki;
}

// An identity number as a certificate or a portal gives it: eleven digits. A masked one is nobody's.
Sahip sahipOku(const std::optional<QString>& no);
// Nobody in this list is certainly another than the rest.
bool birKisininMi(const QList<Sahip>& sahipler);
// Whose they all are; nothing when that is not known, or with several persons.
Sahip tekSahip(const QList<Sahip>& sahipler);

} // namespace kovenar
