#pragma once

#include <QByteArray>
#include <QString>

namespace kovenar {

// Replaces a file so that readers see the old contents or the whole new ones, also after a power cut.
// The new file is for the user alone from its first moment on. Throws std::system_error; nothing is left
// behind then.
struct AtomikYazici
{
    // Makes missing folders.
    static void yaz(QByteArrayView veri, const QString& dosya);
    static void klasorsuzYaz(QByteArrayView veri, const QString& dosya);
};

} // namespace kovenar
