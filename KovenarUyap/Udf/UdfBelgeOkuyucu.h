#pragma once

#include "KovenarUyap/Udf/UdfBelge.h"

#include <optional>

namespace kovenar::uyap {

// Reads a "content.xml" into the document model. It takes what it understands and puts a default in the place
// of what it doesn't; only a text that is not well-formed, or that is built to exhaust the program, gives no
// document.
namespace UdfBelgeOkuyucu {

std::optional<UdfBelge> oku(const QString& xml);
std::optional<UdfBelge> oku(const QByteArray& utf8);
// The "content.xml" of a UDF container.
std::optional<UdfBelge> okuUdf(QByteArrayView udf);

} // namespace UdfBelgeOkuyucu

} // namespace kovenar::uyap
