#pragma once

#include "KovenarTemel/Metin/Metin.h"

#include <optional>

namespace kovenar::SifreKurali {

inline constexpr int enAzUzunluk = 8;
QString kuralMetni();

// What is wrong with a new password, or nothing.
std::optional<QString> denetle(const QString& sifre);
// For sign-in and the account; grants have a stricter rule (epostaGecerliMi).
bool epostaGecerli(const QString& eposta);

} // namespace kovenar::SifreKurali
