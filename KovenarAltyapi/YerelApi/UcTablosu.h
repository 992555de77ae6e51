#pragma once

#include "KovenarAlan/YerelApi/Islemler.h"

#include <variant>
#include <vector>

namespace kovenar::altyapi {

// The routes that the handler answers itself.
enum class KendiUcu { saglik, eslesmeIste, eslesmeUygulama, mcpOnay, webGiris, releBelirtec, releDurum };

using UcHedefi = std::variant<UyapIslemi, ImzaIslemi, UetsIslemi, VatandasIslemi, KendiUcu>;

struct Uc
{
    QString yontem;
    QString yol;
    UcHedefi hedef;
};

// Every route of the local API, with its one method.
namespace UcTablosu {
const std::vector<Uc>& tum();
// Both texts exactly.
const Uc* bul(const QString& yontem, const QString& yol);
std::optional<UcHedefi> hedef(const QString& yol);
} // namespace UcTablosu

} // namespace kovenar::altyapi
