#pragma once

#include "KovenarTemel/Metin.h"
#include "KovenarTemel/SaatPortu.h"

namespace kovenar::arayuz {

// "şimdi", "4 dakika önce", "dün", "geçen hafta"
QString gecenSureMetni(SaatPortu::An an, SaatPortu::An simdi);

} // namespace kovenar::arayuz
