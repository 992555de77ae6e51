#pragma once

#include "KovenarTemel/Metin/Metin.h"
#include "KovenarTemel/Zaman/SaatPortu.h"

namespace kovenar::arayuz {

// "şimdi", "4 dakika önce", "dün", "geçen hafta"
QString gecenSureMetni(SaatPortu::An an, SaatPortu::An simdi);

} // namespace kovenar::arayuz
