#include "KovenarTemel/Zaman/PortalZamani.h"

#include "KovenarTemel/Metin/Metin.h"
#include "KovenarTemel/Zaman/IstanbulSaati.h"

#include <QRegularExpression>

namespace kovenar {

std::optional<qint64> portalZamaniCoz(QStringView metin)
{
    static const QRegularExpression gunOnde(uR"(\A(\d\d?)([./-])(\d\d?)\2(\d{4}))"_s);
    static const QRegularExpression bicim(
        uR"(\A(\d{4})[./-](\d\d?)[./-](\d\d?)(?:[T ]+(\d\d?):(\d\d?)(?::(\d\d)(?:[.,]\d+)?)?)"
        uR"( *(?:(Z)|([+-]\d\d):?(\d\d)?)?)?\z)"_s);
    const auto parca = bicim.match(metin.trimmed().toString().replace(gunOnde, uR"(\4-\3-\1)"_s));
    const auto sayi = [&](int sira) { return parca.capturedView(sira).toInt(); };
    const QDate gun(sayi(1), sayi(2), sayi(3));
    const QTime saat(sayi(4), sayi(5), sayi(6));
    if (!gun.isValid() || !saat.isValid())
        return std::nullopt;
    if (!parca.hasCaptured(7) && !parca.hasCaptured(8))
        return QDateTime(gun, saat, istanbulDilimi()).toMSecsSinceEpoch();
    const int dakika = 60 * std::abs(sayi(8)) + sayi(9);
    return QDateTime(gun, saat, Qt::UTC).toMSecsSinceEpoch() -
           (parca.capturedView(8).startsWith(u'-') ? -1 : 1) * dakika * 60'000;
}

} // namespace kovenar
