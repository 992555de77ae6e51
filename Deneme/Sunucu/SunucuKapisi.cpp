/*
 * Sorts connections by their first bytes: karsila looks at the request head without consuming it,
 * then gives the socket to the WebSocket server or has aktar pipe it to the HTTP server.
 */
#include "Deneme/Sunucu/SunucuKapisi.h"

namespace kovenar::deneme {

SunucuKapisi::SunucuKapisi(QWebSocketServer& yuvalar, quint16 httpPort, quint16 port)
    : yuvalar_(yuvalar)
    , httpPort_(httpPort)
{
    connect(this, &QTcpServer::newConnection, this, [this] {
        while (auto* soket = nextPendingConnection())
            karsila(soket);
    });
    listen(QHostAddress::LocalHost, port);
}

void SunucuKapisi::karsila(QTcpSocket* soket)
{
    connect(soket, &QTcpSocket::disconnected, soket, &QObject::deleteLater);
    const auto bak = [this, soket] {
        // Peeking leaves the bytes for whoever takes over. A head that isn't complete waits for
        // more data, up to 16,384 bytes.
        const auto bas = soket->peek(16'384).toLower();
        if (!bas.contains("\r\n\r\n") && bas.size() < 16'384)
            return;
        soket->disconnect(this);
        if (bas.contains("\r\nupgrade: websocket")) {
            // Drops the deletion on disconnect set above, as the WebSocket server takes the socket
            // over.
            soket->disconnect(soket);
            sonHat_ = soket;
            yuvalar_.handleConnection(soket);
            // The handshake has already arrived, so the new reader has to be told of it.
            Q_EMIT soket->readyRead();
        } else {
            aktar(soket);
        }
    };
    connect(soket, &QTcpSocket::readyRead, this, bak);
    if (soket->bytesAvailable())
        bak();
}

void SunucuKapisi::aktar(QTcpSocket* soket)
{
    auto* ic = new QTcpSocket(soket);
    connect(soket, &QTcpSocket::readyRead, ic, [soket, ic] { ic->write(soket->readAll()); });
    connect(ic, &QTcpSocket::readyRead, soket, [soket, ic] { soket->write(ic->readAll()); });
    connect(ic, &QTcpSocket::disconnected, soket, [soket] { soket->disconnectFromHost(); });
    ic->connectToHost(QHostAddress(QHostAddress::LocalHost), httpPort_);
    // Sends on what was only peeked at; Qt holds it until the connection stands.
    ic->write(soket->readAll());
}

} // namespace kovenar::deneme
