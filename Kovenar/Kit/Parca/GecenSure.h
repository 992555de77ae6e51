#pragma once

#include "KovenarTemel/Gorev/SaatPortu.h"
#include "KovenarTemel/Metin/Metin.h"

namespace kovenar::arayuz {

// "şimdi", "4 dakika önce", "dün", "geçen hafta"
QString gecenSureMetni(SaatPortu::An an, SaatPortu::An simdi);

} // namespace kovenar::arayuz
