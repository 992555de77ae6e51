#pragma once

#include <QString>

namespace kovenar {

// Lone surrogates become U+FFFD: no regular expression matches anything in a text that holds one.
inline QString gecerliMetin(QString metin)
{
    if (metin.isValidUtf16())
        return metin;
    for (qsizetype i = 0; i < metin.size(); ++i) {
        if (metin.at(i).isHighSurrogate() && i + 1 < metin.size() && metin.at(i + 1).isLowSurrogate())
            ++i;
        else if (metin.at(i).isSurrogate())
            metin[i] = QChar::ReplacementCharacter;
    }
    return metin;
}

} // namespace kovenar
