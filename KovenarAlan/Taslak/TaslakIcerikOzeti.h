#pragma once

#include "KovenarAlan/Taslak/Taslak.h"

// The digest to which an approval is bound. The server computes it over the same text, byte for byte.
namespace kovenar::TaslakIcerikOzeti {

// 64 lower-case hexadecimal digits.
QString sha256Hex(QByteArrayView veri);
// Of case, type, title, text and the list of attachments.
QString ozet(const Taslak& taslak);

} // namespace kovenar::TaslakIcerikOzeti
