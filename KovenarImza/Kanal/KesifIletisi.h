#pragma once

#include <QByteArray>
#include <QString>

#include <optional>

// The two datagrams by which a client finds its station on the office network.
namespace kovenar::imza::KesifIletisi {

// What is read of a datagram.
constexpr qint64 tampon = 512;

QByteArray arama(const QString& istasyonId);
// The station's answer to a search for it; nothing for everything else.
std::optional<QByteArray> kesifYaniti(QByteArrayView veri, const QString& gonderen, const QString& istasyonId,
                                      quint16 port);
// "address:port" of the station that was sought; nothing for everything else.
std::optional<QString> bulunanAdres(QByteArrayView veri, const QString& gonderen, const QString& istasyonId);

} // namespace kovenar::imza::KesifIletisi
