/*
 * Shortens the stem of a file name until the encoded name fits.
 */
#include "KovenarTemel/Dosya/DosyaAdi.h"

#include <QFile>

namespace kovenar {

QString dosyaAdiSigdir(QString govde, const QString& son)
{
    constexpr qsizetype enCokBayt = 255;
    govde.truncate(enCokBayt);
    // Bytes count here, not characters; a surrogate pair goes as a whole.
    while (QFile::encodeName(govde + son).size() > enCokBayt)
        govde.chop(govde.back().isLowSurrogate() ? 2 : 1);
    return govde + son;
}

} // namespace kovenar
