/*
 * Reads numbers with std::from_chars, independent of any locale, and accepts a text only when all
 * of it was used.
 */
#include "KovenarTemel/Metin/SayiOkuma.h"

#include <QByteArray>

#include <charconv>
#include <cmath>

namespace kovenar {

namespace {

template <class T>
std::optional<T> tumunuOku(QStringView metin)
{
    // from_chars knows no leading plus. In "+-5" it is left in place, so that the text fails
    // instead of reading as -5.
    if (metin.startsWith(u'+') && !metin.startsWith(u"+-"))
        metin = metin.sliced(1);
    const QByteArray im = metin.toLatin1();
    T deger{};
    const auto sonuc = std::from_chars(im.data(), im.data() + im.size(), deger);
    // "12a" stops before the end and is refused, as is a value out of range.
    if (sonuc.ec != std::errc() || sonuc.ptr != im.data() + im.size())
        return std::nullopt;
    return deger;
}

} // namespace

std::optional<qint64> katiTamsayi(QStringView metin)
{
    return tumunuOku<qint64>(metin);
}

std::optional<double> katiOndalik(QStringView metin)
{
    const auto deger = tumunuOku<double>(metin);
    // from_chars also reads "inf" and "nan".
    return deger && std::isfinite(*deger) ? deger : std::nullopt;
}

} // namespace kovenar
