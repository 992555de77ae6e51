#include "KovenarTemel/Zaman/IstanbulSaati.h"

#include "KovenarTemel/Metin/Metin.h"

namespace kovenar {

const QTimeZone& istanbulDilimi()
{
    static const QTimeZone dilim = [] {
        const QTimeZone adli("Europe/Istanbul");
        return adli.isValid() ? adli : QTimeZone(3 * 3600);
    }();
    return dilim;
}

QDateTime istanbulda(qint64 ms)
{
    return QDateTime::fromMSecsSinceEpoch(ms, istanbulDilimi());
}

qint64 istanbulGunBasi(QDate gun)
{
    return gun.startOfDay(istanbulDilimi()).toMSecsSinceEpoch();
}

QString istanbulTarihi(qint64 ms)
{
    return istanbulda(ms).toString(u"dd.MM.yyyy"_s);
}

QString istanbulTarihSaati(qint64 ms)
{
    return istanbulda(ms).toString(u"dd.MM.yyyy HH:mm"_s);
}

} // namespace kovenar
