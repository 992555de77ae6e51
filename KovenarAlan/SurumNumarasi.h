#pragma once

#include "KovenarTemel/Metin/Metin.h"

#include <QList>

#include <optional>

namespace kovenar {

// A version such as 1.4.0 or 1.4.0-beta2. Compares as versions do: 1.4 equals 1.4.0, 1.10 follows 1.9, and
// a pre-release comes before its release.
struct SurumNumarasi
{
    QList<qint64> bolutler;
    std::optional<QString> onSurum;

    static std::optional<SurumNumarasi> oku(const QString& metin);
    QString metin() const;

    friend std::weak_ordering operator<=>(const SurumNumarasi& a, const SurumNumarasi& b);
    friend bool operator==(const SurumNumarasi& a, const SurumNumarasi& b) { return (a <=> b) == 0; }

    // False for versions that cannot be read: they never demand an update.
    static bool eskiMi(const QString& surum, const std::optional<QString>& enDusuk);
};

} // namespace kovenar
