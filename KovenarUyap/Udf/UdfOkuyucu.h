#pragma once

#include "KovenarTemel/Metin/Metin.h"

#include <QByteArray>
#include <QList>
#include <QString>

#include <optional>

namespace kovenar::uyap {

// Looks into a UDF container without building the document.
namespace UdfOkuyucu {

// One entry of the container, through its central directory.
std::optional<QByteArray> girdi(QByteArrayView udf, QStringView ad);

// The running text of a "content.xml" (UTF-8), also of one that is damaged further on.
std::optional<QString> icerikMetni(QByteArrayView xml);

// What a reader without layout shows of the document; nothing without a readable "content.xml".
std::optional<QString> duzMetin(QByteArrayView udf);

// "pdf", "tiff", "zip", "png" or "jpeg" by the first bytes.
std::optional<QString> gorselTuru(QByteArrayView veri);

} // namespace UdfOkuyucu

// The "content.xml" of a container, also when its central directory is missing.
std::optional<QByteArray> udfIcerikXml(QByteArrayView udf);

// Size of the entry "sign.sgn"; 0 for an unsigned document.
qint64 udfImzaBoyutu(QByteArrayView udf);

} // namespace kovenar::uyap
