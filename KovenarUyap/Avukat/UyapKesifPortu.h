#pragma once

#include "KovenarTemel/Gorev/Gorev.h"

#include <QUrl>

#include <optional>

namespace kovenar::uyap {

struct KesifYaniti
{
    int durum = 0;
    QUrl sonUrl;
    bool operator==(const KesifYaniti&) const = default;
};

// Looks where a portal's origin leads, with nothing secret on the way.
class UyapKesifPortu
{
public:
    virtual ~UyapKesifPortu() = default;
    // Nothing when it cannot be reached. Never throws.
    virtual Gorev<std::optional<KesifYaniti>> yokla(QUrl koken, qint64 sinirMs) = 0;
};

} // namespace kovenar::uyap
