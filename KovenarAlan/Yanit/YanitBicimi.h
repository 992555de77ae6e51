#pragma once

#include "KovenarAlan/Json/JSONDegeri.h"

#include <span>

// Portals, proxies and servers answer errors with any status. An answer counts only when it has the form that
// was asked for.
namespace kovenar::YanitBicimi {

// The error that an answer tells of.
struct Hata
{
    QString kod;
    // Code, error and message, joined.
    QString metin;
    // The error or the message, whichever is for people; may be empty.
    QString ileti;
    bool operator==(const Hata&) const = default;
};
std::optional<Hata> hata(const JSONDegeri& yanit);

// The rows that the answer is, or that it has under one of these names, perhaps some objects deeper. Nothing
// when it tells of an error or has no such rows: only a list can be empty.
std::optional<JSONDegeri::Dizi> liste(const JSONDegeri& yanit, std::span<const QStringView> adlar);

} // namespace kovenar::YanitBicimi
