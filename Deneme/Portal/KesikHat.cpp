/*
 * Relays bytes between callers and a server on this computer, and breaks the line on demand. Each
 * accepted socket gets a partner socket to the server, and two readyRead handlers copy what
 * arrives from one to the other. The cut flags are one-shot: the handler that acts on one clears
 * it.
 */
#include "Deneme/Portal/KesikHat.h"

#include <QTcpSocket>

namespace kovenar::deneme {

KesikHat::KesikHat(quint16 hedef)
    : hedef_(hedef)
{
    dinleyici_.listen(QHostAddress::LocalHost);
    QObject::connect(&dinleyici_, &QTcpServer::newConnection, [this] {
        // One signal may stand for several waiting callers, so the queue is emptied. While down,
        // callers are accepted and then aborted, which keeps the port taken.
        while (auto* arayan = dinleyici_.nextPendingConnection())
            bagla(arayan);
        if (durdu_)
            kopar();
    });
}

void KesikHat::durdur(bool durdu)
{
    durdu_ = durdu;
    if (durdu)
        kopar();
}

void KesikHat::kopar()
{
    // Accepted sockets are children of the listener; their partners are grandchildren and go with
    // them.
    for (auto* arayan : dinleyici_.findChildren<QTcpSocket*>(Qt::FindDirectChildrenOnly))
        arayan->abort();
}

void KesikHat::bagla(QTcpSocket* arayan)
{
    auto* sunucu = new QTcpSocket(arayan);
    QObject::connect(arayan, &QTcpSocket::readyRead, sunucu, [this, arayan, sunucu] {
        const QByteArray veri = arayan->readAll();
        const bool kes = !kesilecekYol_.isEmpty() && veri.startsWith("POST " + kesilecekYol_);
        // Four bytes of separator and six of body pass: with the separator at 200, 210 bytes go
        // out.
        sunucu->write(kes ? veri.left(veri.indexOf("\r\n\r\n") + 10) : veri);
        if (!kes)
            return;
        kesilecekYol_.clear();
        // Aborting the caller leads to the deletion of both sockets, so the cut request must leave
        // first.
        sunucu->flush();
        arayan->abort();
    });
    QObject::connect(sunucu, &QTcpSocket::readyRead, arayan, [this, arayan, sunucu] {
        const QByteArray veri = sunucu->readAll();
        const qsizetype govde = kesilecek_ ? veri.indexOf("\r\n\r\n") : -1;
        arayan->write(govde < 0 ? veri : veri.left(govde + 10));
        if (govde < 0)
            return;
        kesilecek_ = false;
        // Unlike abort(), this still sends what has been written, so the caller gets the cut
        // answer.
        arayan->disconnectFromHost();
    });
    QObject::connect(sunucu, &QTcpSocket::disconnected, arayan, &QTcpSocket::disconnectFromHost);
    QObject::connect(arayan, &QTcpSocket::disconnected, arayan, &QObject::deleteLater);
    sunucu->connectToHost(QHostAddress(QHostAddress::LocalHost), hedef_);
}

} // namespace kovenar::deneme
