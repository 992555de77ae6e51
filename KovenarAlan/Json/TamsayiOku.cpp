/*
 * Turns a JSON text or number into an integer; a text that katiTamsayi rejects is not retried as a
 * number.
 */
#include "KovenarAlan/Json/TamsayiOku.h"

#include "KovenarTemel/Metin/SayiOkuma.h"

namespace kovenar {

std::optional<qint64> tamsayiOku(const JSONDegeri& deger)
{
    const auto metin = deger.metinDegeri();
    return metin ? katiTamsayi(metin->trimmed()) : deger.tamsayiDegeri();
}

} // namespace kovenar
