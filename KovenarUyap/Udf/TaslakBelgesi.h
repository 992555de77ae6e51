#pragma once

#include "KovenarUyap/Udf/UdfBelge.h"

#include <functional>
#include <optional>

namespace kovenar::uyap {

// A draft's text is either a finished "content.xml" or a notation that still has to become one.
namespace TaslakBelgesi {

bool udfXmlMi(QStringView metin);
std::optional<UdfBelge> belge(const QString& metin, const std::function<QString(const QString&)>& donustur);

} // namespace TaslakBelgesi

} // namespace kovenar::uyap
