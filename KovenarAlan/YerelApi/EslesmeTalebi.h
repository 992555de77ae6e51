#pragma once

#include "KovenarTemel/Metin/EnumAdlari.h"
#include "KovenarTemel/Metin/Metin.h"

#include <QStringList>

namespace kovenar {

enum class EslesmeTuru { tarayici, uygulama };
template <>
inline constexpr auto enumAdlari<EslesmeTuru> = adlar(u"tarayici", u"uygulama");

// Somebody asks to pair with this computer, and every text of the prompt that decides about it.
// `origin` and `ad` come from strangers: show them as plain text.
struct EslesmeTalebi
{
    EslesmeTuru tur = EslesmeTuru::tarayici;
    QString kod;
    std::optional<QString> origin;
    std::optional<QString> ad;

    // The code, split for reading.
    QString kodGrup() const;
    QString baslik() const;
    QString ileti() const;
    QString ayrinti() const;
    // Approval, refusal.
    static const QStringList& dugmeler();

    bool operator==(const EslesmeTalebi&) const = default;
};

} // namespace kovenar
