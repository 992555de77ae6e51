#pragma once

#include "Deneme/Sunucu/DenemeHesaplari.h"
#include "Deneme/Sunucu/SunucuBolumu.h"
#include "KovenarTemel/Gorev/Bekleyis.h"

#include <QWebSocketServer>

#include <map>

namespace kovenar::deneme {

// The sockets that the accounts' computers keep open to the server, one an account.
class DenemeRelesi
{
public:
    explicit DenemeRelesi(DenemeHesaplari& hesaplar);
    DenemeRelesi(const DenemeRelesi&) = delete;
    DenemeRelesi& operator=(const DenemeRelesi&) = delete;
    ~DenemeRelesi();

    QWebSocketServer& sunucu() { return sunucu_; }
    bool bagli(const QString& hesapId) const { return soketler_.contains(hesapId); }
    // Sends the frame with an identifier of its own. Nothing when the socket goes before the answer comes.
    Gorev<std::optional<Cevap>> cagir(QString hesapId, JSONDegeri cerceve);
    // As a failing network does.
    void kopar(const QString& hesapId);
    // As when another of the account's computers opens it.
    void baskasiAlir(const QString& hesapId);

private:
    struct Cagri
    {
        QWebSocket* soket;
        Bekleyis<std::optional<Cevap>> yanit;
    };

    void karsila(QWebSocket* soket);
    void cerceveGeldi(QWebSocket* soket, const JSONDegeri& cerceve);
    void koptu(QWebSocket* soket);

    DenemeHesaplari& hesaplar_;
    std::map<QString, QWebSocket*> soketler_;
    std::map<QString, Cagri> cagrilar_;
    int sonNo_ = 0;
    QWebSocketServer sunucu_;
};

} // namespace kovenar::deneme
