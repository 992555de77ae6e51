#pragma once

#include "Kovenar/Servisler/ArayuzKayitlari.h"
#include "KovenarHizmetler/Kurulum/ModulKurulumu.h"

namespace kovenar::arayuz {

// The card as the card page shows it.
Gorev<EimzaBilgisi> kartOzeti(hizmet::ModulKurulumu& moduller);

// The signing certificate of a list, or the first one.
std::optional<SertifikaOzeti> sertifikaOzeti(const QList<imza::SertifikaOgesi>& sertifikalar);

} // namespace kovenar::arayuz
