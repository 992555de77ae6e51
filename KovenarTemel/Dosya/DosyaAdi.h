#pragma once

#include <QString>

namespace kovenar {

// A name of at most 255 bytes. Only the length of its stem gives way.
QString dosyaAdiSigdir(QString govde, const QString& son);

} // namespace kovenar
