/*
 * Filters a text by whole code points, so a digit that takes two UTF-16 units is neither split nor
 * counted twice.
 */
#include "Kovenar/Kit/Denetim/YalnizRakamlar.h"

#include <QList>

namespace kovenar::arayuz {

QString yalnizRakamlar(const QString& metin, int enFazla)
{
    QString rakamlar;
    int adet = 0;
    for (const char32_t im : metin.toUcs4()) {
        if (QChar::isNumber(im) && adet++ < enFazla)
            rakamlar += QString::fromUcs4(&im, 1);
    }
    return rakamlar;
}

} // namespace kovenar::arayuz
