#pragma once

#include "KovenarAlan/Json/JSONDegeri.h"

#include <QNetworkRequest>
#include <QObject>
#include <QPointer>
#include <QWebSocket>
#include <QWebSocketServer>

namespace kovenar::deneme {

// The maker's end of the relay: takes one socket at a time and remembers what came.
class SahteRele : public QObject
{
public:
    SahteRele()
        : sunucu_(u"rele"_s, QWebSocketServer::NonSecureMode)
    {
        sunucu_.listen(QHostAddress::LocalHost);
        connect(&sunucu_, &QWebSocketServer::newConnection, this, [this] {
            soket = sunucu_.nextPendingConnection();
            soket->setParent(this);
            acilislar << soket->request();
            connect(soket, &QWebSocket::textMessageReceived, this,
                    [this](const QString& metin) { gelenler << JSONDegeri::oku(metin.toUtf8()); });
            connect(soket, &QWebSocket::disconnected, this, [this, s = soket.data()] {
                kapanislar << s->closeReason();
                s->deleteLater();
            });
        });
    }

    QString kok() const { return u"http://127.0.0.1:%1"_s.arg(sunucu_.serverPort()); }
    // Takes connections that another server has accepted, too.
    QWebSocketServer& yuvalar() { return sunucu_; }
    void gonder(const JSONDegeri& cerceve) { soket->sendTextMessage(cerceve.jsonMetni()); }
    // The last answer to a request frame.
    JSONDegeri yanit(const QString& id) const
    {
        for (const auto& gelen : gelenler) {
            if (gelen[u"t"].metinDegeri() == u"yanit"_s && gelen[u"id"].metinDegeri() == id)
                return gelen;
        }
        return {};
    }

    QPointer<QWebSocket> soket;
    QList<QNetworkRequest> acilislar;
    QList<JSONDegeri> gelenler;
    QStringList kapanislar;

private:
    QWebSocketServer sunucu_;
};

} // namespace kovenar::deneme
