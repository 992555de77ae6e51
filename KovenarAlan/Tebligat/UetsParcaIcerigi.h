#pragma once

#include <QByteArray>
#include <QString>

#include <optional>

namespace kovenar {

// One downloaded part of an electronic notification.
struct UetsParcaIcerigi
{
    QByteArray veri;
    QString icerikTuru;
    std::optional<QString> dosyaAdi;
    bool operator==(const UetsParcaIcerigi&) const = default;
};

} // namespace kovenar
