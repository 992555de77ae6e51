/*
 * Listens on a loopback port, opens a connection to the target port for each caller, and ferries
 * the bytes both ways in timed portions. Both directions of a connection stand in one shared list,
 * which the timer goes through and from which a caller's destruction removes them. Needs a running
 * event loop.
 */
#pragma once

#include <QTcpServer>
#include <QTcpSocket>
#include <QTimer>

#include <vector>

namespace kovenar::olcum {

// A line to a server on this computer that carries so many bytes a second, in even shares.
class YavasHat
{
public:
    // At 1,000,000 bytes a second a step carries 10,000. The division drops fractions, so a rate
    // below 100 carries nothing.
    YavasHat(quint16 hedef, qint64 hiz)
        : adim_(hiz * adimMs / 1'000)
    {
        dinleyici_.listen(QHostAddress::LocalHost);
        QObject::connect(&dinleyici_, &QTcpServer::newConnection, [this, hedef] {
            while (auto* arayan = dinleyici_.nextPendingConnection()) {
                // As a child of the caller's socket this one goes with it, so a single handler can
                // clear both directions.
                auto* sunucu = new QTcpSocket(arayan);
                sunucu->connectToHost(QHostAddress(QHostAddress::LocalHost), hedef);
                QObject::connect(arayan, &QTcpSocket::disconnected, arayan, &QObject::deleteLater);
                QObject::connect(arayan, &QObject::destroyed, &dinleyici_, [this, arayan] {
                    std::erase_if(yonler_, [&](const auto& y) { return y.ilk == arayan || y.son == arayan; });
                });
                yonler_.push_back({arayan, sunucu});
                yonler_.push_back({sunucu, arayan});
            }
        });
        QObject::connect(&zamanlayici_, &QTimer::timeout, &dinleyici_, [this] { ilet(); });
        zamanlayici_.start(adimMs);
    }
    quint16 port() const { return dinleyici_.serverPort(); }

private:
    struct Yon
    {
        QTcpSocket* ilk;
        QTcpSocket* son;
    };
    static constexpr int adimMs = 10;

    void ilet()
    {
        const auto dolu = [](const Yon& y) { return y.ilk->bytesAvailable() > 0; };
        // The divisor is at least 1, even when nobody has data. With 10,000 bytes and three busy
        // directions each gets 3,333.
        const qint64 pay = adim_ / std::max<qint64>(std::ranges::count_if(yonler_, dolu), 1);
        for (const Yon& y : std::vector(yonler_)) {
            // A closed end is passed on only once its last bytes have been read.
            if (dolu(y))
                y.son->write(y.ilk->read(pay));
            else if (y.ilk->state() == QAbstractSocket::UnconnectedState)
                y.son->disconnectFromHost();
        }
    }

    const qint64 adim_;
    std::vector<Yon> yonler_;
    QTcpServer dinleyici_;
    QTimer zamanlayici_;
};

} // namespace kovenar::olcum
