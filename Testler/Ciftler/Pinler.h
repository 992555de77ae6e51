#pragma once

#include "Deneme/Kart/SahteSertifika.h"
#include "KovenarAlan/Hesap/KartPini.h"

namespace kovenar::deneme {

inline KartPini elle(const QString& pin)
{
    return KartPini::elle(pin);
}

// Remembered for the trial lawyer's card, or for another's.
inline KartPini hatirlanan(const QString& pin, const Sahip& sahip = SertifikaBilgileri().tcKimlikNo)
{
    return KartPini::otomatik(pin, {.sahip = sahip});
}

} // namespace kovenar::deneme
