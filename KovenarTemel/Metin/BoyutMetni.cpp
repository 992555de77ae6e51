#include "KovenarTemel/Metin/BoyutMetni.h"

#include "KovenarTemel/Metin/Metin.h"

#include <QLocale>

namespace kovenar {

QString boyutMetni(qint64 bayt)
{
    static const QLocale turkce(QLocale::Turkish, QLocale::Turkey);
    const auto yaz = [bayt](double birim, int basamak) {
        return turkce.toString(double(bayt) / birim, 'f', basamak);
    };
    if (bayt < 1000)
        return QString::number(bayt) + u" bayt"_s;
    // What would be rounded up to 1000 takes the next unit.
    if (bayt < 999'500)
        return yaz(1e3, 0) + u" KB"_s;
    if (bayt < 999'950'000)
        return yaz(1e6, 1) + u" MB"_s;
    return yaz(1e9, 2) + u" GB"_s;
}

} // namespace kovenar
