#pragma once

#include "KovenarTemel/Metin/Metin.h"

namespace kovenar::arayuz {

// What a tooltip must be given to show any text as it is, and to wrap it.
inline QString duzIpucu(const QString& yazi)
{
    return yazi.isEmpty() ? QString() : u"<p>"_s + yazi.toHtmlEscaped() + u"</p>"_s;
}

} // namespace kovenar::arayuz
