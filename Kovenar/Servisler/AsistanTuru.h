#pragma once

#include "KovenarHizmetler/Asistan/AsistanKurulumu.h"

namespace kovenar::arayuz {

using AsistanTuru = hizmet::Asistan;

} // namespace kovenar::arayuz
