#pragma once

#include <QPointer>
#include <QTcpServer>
#include <QTcpSocket>
#include <QWebSocketServer>

namespace kovenar::deneme {

// One port for a web server and a WebSocket server: openings of a socket go to `yuvalar`, everything else
// to the HTTP server on `httpPort`.
class SunucuKapisi : public QTcpServer
{
public:
    SunucuKapisi(QWebSocketServer& yuvalar, quint16 httpPort, quint16 port = 0);

    // The line below the last socket opened here.
    QTcpSocket* sonHat() const { return sonHat_; }

private:
    void karsila(QTcpSocket* soket);
    void aktar(QTcpSocket* soket);

    QWebSocketServer& yuvalar_;
    quint16 httpPort_;
    QPointer<QTcpSocket> sonHat_;
};

} // namespace kovenar::deneme
