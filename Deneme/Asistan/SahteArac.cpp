/*
 * Writes an executable shell script that records how it was called and prints one fixed line,
 * whatever it is asked to do.
 */
#include "Deneme/Asistan/SahteArac.h"

#include <QDir>
#include <QFile>

namespace kovenar::deneme {

void sahteAracYaz(const QString& klasor, const QString& ad)
{
    QDir().mkpath(klasor);
    QFile dosya(klasor + u'/' + ad);
    if (!dosya.open(QIODevice::WriteOnly))
        return;
    dosya.write("#!/bin/sh\n"
                "echo \"$*\" >> \"$0.cagrilar\"\n"
                "echo 'Deneme aracı: kovenar eklendi.'\n");
    // The script is started by path, which needs the execute bit.
    dosya.setPermissions(QFile::ReadOwner | QFile::WriteOwner | QFile::ExeOwner);
}

} // namespace kovenar::deneme
