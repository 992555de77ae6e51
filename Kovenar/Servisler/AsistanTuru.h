#pragma once

#include "KovenarTemel/EnumAdlari.h"

namespace kovenar::arayuz {

// The assistants that the lawyer can connect.
enum class AsistanTuru { claude, chatgpt, claudeCode, cursor, vsCode, geminiCli };

} // namespace kovenar::arayuz

namespace kovenar {

template <>
inline constexpr auto enumAdlari<arayuz::AsistanTuru> =
    adlar(u"claude", u"chatgpt", u"claudeCode", u"cursor", u"vsCode", u"geminiCli");

} // namespace kovenar
