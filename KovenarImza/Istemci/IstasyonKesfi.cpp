#include "KovenarImza/Istemci/IstasyonKesfi.h"

#include "KovenarImza/Kanal/KesifIletisi.h"
#include "KovenarTemel/Gorev/GorevAraclari.h"

#include <QNetworkDatagram>
#include <QNetworkInterface>
#include <QNetworkProxy>
#include <QUdpSocket>

namespace kovenar::imza {

namespace {

QList<QHostAddress> yayinAdresleri()
{
    QList<QHostAddress> adresler{QHostAddress::Broadcast};
    for (const QNetworkInterface& arayuz : QNetworkInterface::allInterfaces()) {
        if (arayuz.flags().testFlag(QNetworkInterface::IsLoopBack))
            continue;
        for (const QNetworkAddressEntry& girdi : arayuz.addressEntries()) {
            if (girdi.ip().protocol() == QAbstractSocket::IPv4Protocol && !girdi.netmask().isNull())
                adresler.append(QHostAddress(girdi.ip().toIPv4Address() | ~girdi.netmask().toIPv4Address()));
        }
    }
    return adresler;
}

Gorev<QString> yanitiBekle(QUdpSocket& soket, QString istasyonId)
{
    const Bekleyis<QString> bulundu;
    QObject::connect(&soket, &QUdpSocket::readyRead, &soket, [&soket, istasyonId, bulundu] {
        const QNetworkDatagram gelen = soket.receiveDatagram(KesifIletisi::tampon);
        if (const auto adres =
                KesifIletisi::bulunanAdres(gelen.data(), gelen.senderAddress().toString(), istasyonId))
            bulundu.coz(*adres);
    });
    co_return co_await bulundu;
}

} // namespace

Gorev<std::optional<QString>> UdpIstasyonKesfi::ara(QString istasyonId, quint16 port)
{
    QUdpSocket soket;
    soket.setProxy(QNetworkProxy::NoProxy);
    if (!soket.bind(QHostAddress::AnyIPv4, 0))
        co_return std::nullopt;
    const QByteArray arama = KesifIletisi::arama(istasyonId);
    for (const QHostAddress& adres : yayinAdresleri())
        soket.writeDatagram(arama, adres, port);
    const auto ilk = co_await ilkBiten(yanitiBekle(soket, istasyonId), saat_.bekle(2'500));
    if (ilk.index() == 1)
        co_return std::nullopt;
    co_return std::get<0>(ilk);
}

} // namespace kovenar::imza
