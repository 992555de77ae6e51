#pragma once

#include "KovenarAlan/YerelApi/IstekBaglami.h"

namespace kovenar::altyapi {

// What an assistant connection (a paired application, or anything down the relay) may use.
namespace KapsamKurallari {
// None when the bare path is open to assistants, else the reason why not.
std::optional<QString> mcpEngeli(const QString& yol);
// The refusal of a request target.
YerelYanit mcpYazmaYasak(const QString& hedef);
} // namespace KapsamKurallari

} // namespace kovenar::altyapi
