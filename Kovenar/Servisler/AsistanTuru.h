#pragma once

#include "KovenarHizmetler/AsistanKurulumu.h"

namespace kovenar::arayuz {

using AsistanTuru = hizmet::Asistan;

} // namespace kovenar::arayuz
