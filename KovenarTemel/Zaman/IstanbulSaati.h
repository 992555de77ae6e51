#pragma once

#include <QDateTime>
#include <QTimeZone>

namespace kovenar {

// "Europe/Istanbul": every displayed date and every calendar day of the system.
const QTimeZone& istanbulDilimi();

QDateTime istanbulda(qint64 ms);
// Start of the day, in milliseconds since 1970.
qint64 istanbulGunBasi(QDate gun);

// "dd.MM.yyyy" and "dd.MM.yyyy HH:mm"
QString istanbulTarihi(qint64 ms);
QString istanbulTarihSaati(qint64 ms);

} // namespace kovenar
