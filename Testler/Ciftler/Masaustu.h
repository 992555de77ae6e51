#pragma once

#include "KovenarTemel/Metin/Metin.h"

#include <gtest/gtest.h>

#include <QFile>
#include <QTemporaryDir>
#include <QUrl>

namespace kovenar::deneme {

// The desktop's opener, which notes what it is given.
class Masaustu
{
public:
    Masaustu()
    {
        QFile acici(klasor_.filePath(u"xdg-open"_s));
        EXPECT_TRUE(acici.open(QIODevice::WriteOnly));
        // The script appends its first argument as a line to acilanlar in its own folder, found by
        // cutting the script's name off $0.
        acici.write("#!/bin/sh\nprintf '%s\\n' \"$1\" >> \"${0%/*}/acilanlar\"\n");
        acici.setPermissions(QFile::ReadOwner | QFile::ExeOwner);
        qputenv("PATH", QFile::encodeName(klasor_.path()) + ':' + yol_);
    }
    ~Masaustu() { qputenv("PATH", yol_); }
    QStringList acilanlar() const
    {
        QFile defter(klasor_.filePath(u"acilanlar"_s));
        QStringList sonuc;
        if (defter.open(QIODevice::ReadOnly)) {
            while (!defter.atEnd())
                sonuc << QUrl::fromEncoded(defter.readLine().trimmed()).toLocalFile();
        }
        return sonuc;
    }

private:
    const QTemporaryDir klasor_;
    // Initialised before the constructor's body runs, hence still the unchanged PATH.
    const QByteArray yol_ = qgetenv("PATH");
};

} // namespace kovenar::deneme
