#include "KovenarTemel/Metin/SayiMetni.h"

#include "KovenarTemel/Metin/Metin.h"

#include <QLocale>

#include <cmath>

namespace kovenar {

QString enKisaMetin(double sayi)
{
    // Qt's "g" turns to an exponent as soon as that is shorter: 100000 would be "1e+05".
    const double boy = std::abs(sayi);
    const bool duz = boy == 0 || (boy >= 1e-4 && boy < 1e16);
    return QString::number(sayi, duz ? 'f' : 'g', QLocale::FloatingPointShortest);
}

QString ondalikliMetin(double sayi)
{
    const QString metin = enKisaMetin(sayi);
    return std::trunc(sayi) == sayi && std::abs(sayi) < 1e16 ? metin + ".0"_L1 : metin;
}

QString sayiMetni(qint64 adet)
{
    static const QLocale turkce(QLocale::Turkish, QLocale::Turkey);
    return turkce.toString(adet);
}

} // namespace kovenar
