#pragma once

#include "KovenarUyap/Udf/XmlAgaci.h"

#include <QHash>
#include <QString>
#include <QStringList>

namespace kovenar::uyap {

// The named values of a document's data section. What stands under "davaci.adi" is also found under ".adi".
using UdfVerileri = QHash<QString, QStringList>;

// Reads the first data section of a "content.xml".
UdfVerileri udfVerileri(const XmlDugumu& kok);

// The text that the document's offsets point into: that of its first "content" element without attributes.
std::optional<QString> udfKosanMetni(const XmlDugumu& kok);

// What a field of the text shows: its value, else its own stretch of the running text.
QString udfAlanDegeri(const QString& alan, const QString& kendiMetni, const UdfVerileri& veriler);

} // namespace kovenar::uyap
