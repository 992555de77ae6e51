#pragma once

#include "KovenarAlan/KovenarHatasi.h"

#include <QStringList>

#include <optional>

namespace kovenar::imza {

// For which processors a driver file (Mach-O or ELF) was built, and whether this program can load it.
class MachOMimarisi
{
public:
    // This program's own architecture.
    static const QString surecMimarisi;

    // Nothing when the header cannot be read or is of another kind.
    static std::optional<QStringList> dosyaMimarileri(const QString& yol);
    static std::optional<QStringList> baslikMimarileri(QByteArrayView baslik);
    // True also when nothing can be read.
    static bool surucuUyumluMu(const QString& yol);
    static KovenarHatasi mimariHatasi(const QString& yol, const QStringList& mimariler);
};

} // namespace kovenar::imza
