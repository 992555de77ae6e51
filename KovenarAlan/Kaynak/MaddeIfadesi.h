#pragma once

#include <QString>

#include <optional>

namespace kovenar {

// A direct reference to one article: "TBK 49", "HMK m.107", "2004 sayılı kanun madde 68/a".
struct MaddeIfadesi
{
    QString kanun; // abbreviation or number, as typed
    QString madde;

    static std::optional<MaddeIfadesi> coz(const QString& metin);
    bool operator==(const MaddeIfadesi&) const = default;
};

} // namespace kovenar
