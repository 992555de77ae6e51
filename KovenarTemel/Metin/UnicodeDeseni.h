#pragma once

#include <QRegularExpression>

namespace kovenar {

// A pattern whose classes know Unicode: "\w" finds "ğ", "\s" the no-break space.
inline QRegularExpression unicodeDeseni(const QString& metin)
{
    return QRegularExpression(metin, QRegularExpression::UseUnicodePropertiesOption);
}

} // namespace kovenar
