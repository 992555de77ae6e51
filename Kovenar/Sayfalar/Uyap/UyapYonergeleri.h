#pragma once

#include "KovenarAlan/KovenarHatasi.h"

class QWidget;

namespace kovenar::arayuz {

// The judiciary's signing application does not answer.
QWidget* adaletEimzaYonergesi();
// The way out of a failed connection to the lawyer portal; null when the user broke it off.
QWidget* uyapHataYonergesi(const KovenarHatasi& hata);

} // namespace kovenar::arayuz
