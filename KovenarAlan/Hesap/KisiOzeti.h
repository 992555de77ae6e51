#pragma once

#include <QString>

namespace kovenar {

// Stands for an account's identifier, or for its token, where others may read it: in files and their names.
QString kisiOzeti(const QString& metin);

} // namespace kovenar
