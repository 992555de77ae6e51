/*
 * Converts between bytes and hexadecimal text with Qt's own routines, adding a strict check before
 * reading.
 */
#include "KovenarTemel/Metin/Onaltilik.h"

#include <algorithm>

namespace kovenar {

QString onaltilikYaz(QByteArrayView veri)
{
    // Wraps the bytes without a copy; the view outlives this one expression.
    return QString::fromLatin1(QByteArray::fromRawData(veri.data(), veri.size()).toHex());
}

std::optional<QByteArray> onaltilikCoz(QStringView metin)
{
    const auto rakamMi = [](QChar c) {
        const char16_t k = c.unicode();
        return (k >= u'0' && k <= u'9') || (k >= u'a' && k <= u'f') || (k >= u'A' && k <= u'F');
    };
    // fromHex skips characters it does not know, so they must be ruled out beforehand.
    if (metin.size() % 2 != 0 || !std::all_of(metin.begin(), metin.end(), rakamMi))
        return std::nullopt;
    return QByteArray::fromHex(metin.toLatin1());
}

} // namespace kovenar
