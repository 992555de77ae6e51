#pragma once

#include <QByteArray>
#include <QString>

#include <optional>

namespace kovenar {

// Lower-case digits, two for each byte.
QString onaltilikYaz(QByteArrayView veri);
// Either case; an odd length or any other character gives nothing.
std::optional<QByteArray> onaltilikCoz(QStringView metin);

} // namespace kovenar
