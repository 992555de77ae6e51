#include "KovenarTemel/Zaman/KaynakTarihi.h"

#include "KovenarTemel/Metin/GorunurMetin.h"
#include "KovenarTemel/Zaman/IsoZaman.h"
#include "KovenarTemel/Zaman/IstanbulSaati.h"

#include <QLocale>

namespace kovenar::KaynakTarihi {

std::optional<qint64> coz(QStringView metin)
{
    metin = kenarBosluksuz(metin);
    if (const auto an = isoZamanCoz(metin))
        return an;
    // A day is read as its midnight, by the same strict reader.
    return isoZamanCoz(metin.left(10).toString() + u"T00:00:00Z"_s);
}

QString gunMetni(qint64 ms)
{
    return istanbulda(ms).toString(u"yyyy-MM-dd"_s);
}

QString bicimle(qint64 ms, const QString& bicim)
{
    return QLocale(u"tr_TR"_s).toString(istanbulda(ms), bicim);
}

} // namespace kovenar::KaynakTarihi
