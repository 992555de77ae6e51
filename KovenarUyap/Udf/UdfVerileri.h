#pragma once

#include "KovenarTemel/Metin/Metin.h"

#include <QHash>
#include <QString>
#include <QStringList>

namespace kovenar::uyap {

// The named values of a document's data section. What stands under "davaci.adi" is also found under ".adi".
using UdfVerileri = QHash<QString, QStringList>;

// Reads the first data section of a "content.xml" (UTF-8).
UdfVerileri udfVerileri(QByteArrayView xml);

// What a field of the text shows: its value, else its own stretch of the running text.
QString udfAlanDegeri(const QString& alan, const QString& kendiMetni, const UdfVerileri& veriler);

// Every tag becomes one blank.
QString etiketleriBosalt(const QString& metin);

} // namespace kovenar::uyap
