#pragma once

#include "Kovenar/Model/UygulamaModeli.h"

class QWidget;

namespace kovenar::arayuz {

// The day, as a sentence names it.
QString sertifikaBitisi(const SertifikaOzeti& sertifika);
// Tells a certificate that ends soon, or has ended, while there is still time for a new one. Null otherwise.
QWidget* sertifikaYonergesi(const UygulamaModeli& model);

} // namespace kovenar::arayuz
