#include "Deneme/Sunucu/DenemeRelesi.h"

#include "KovenarAlan/Json/JSONOkuma.h"

#include <QScopeGuard>
#include <QWebSocket>

namespace kovenar::deneme {

DenemeRelesi::DenemeRelesi(DenemeHesaplari& hesaplar)
    : hesaplar_(hesaplar)
    , sunucu_(u"rele"_s, QWebSocketServer::NonSecureMode)
{
    QObject::connect(&sunucu_, &QWebSocketServer::newConnection, &sunucu_,
                     [this] { karsila(sunucu_.nextPendingConnection()); });
}

DenemeRelesi::~DenemeRelesi()
{
    for (QWebSocket* soket : sunucu_.findChildren<QWebSocket*>())
        soket->disconnect(&sunucu_);
}

void DenemeRelesi::karsila(QWebSocket* soket)
{
    soket->setParent(&sunucu_);
    QObject::connect(soket, &QWebSocket::disconnected, &sunucu_, [this, soket] { koptu(soket); });
    QObject::connect(soket, &QWebSocket::textMessageReceived, &sunucu_, [this, soket](const QString& metin) {
        cerceveGeldi(soket, JSONDegeri::ayristir(metin).value_or(nullptr));
    });
    if (const auto* hesap = hesaplar_.arayan(QString::fromUtf8(soket->request().rawHeader("authorization"))))
        soketler_[hesap->id] = soket;
}

void DenemeRelesi::cerceveGeldi(QWebSocket* soket, const JSONDegeri& cerceve)
{
    const QString tur = metinYaDaBos(cerceve[u"t"]);
    if (tur == "ping"_L1)
        soket->sendTextMessage(uR"({"t":"pong"})"_s);
    const auto cagri = cagrilar_.find(metinYaDaBos(cerceve[u"id"]));
    if (tur == "yanit"_L1 && cagri != cagrilar_.end() && cagri->second.soket == soket)
        cagri->second.yanit.coz(
            Cevap{int(cerceve[u"durum"].tamsayiDegeri().value_or(502)), cerceve[u"govde"]});
}

void DenemeRelesi::koptu(QWebSocket* soket)
{
    std::erase_if(soketler_, [soket](const auto& girdi) { return girdi.second == soket; });
    for (const auto& [id, cagri] : cagrilar_) {
        if (cagri.soket == soket)
            cagri.yanit.coz(std::nullopt);
    }
    soket->deleteLater();
}

void DenemeRelesi::kopar(const QString& hesapId)
{
    if (bagli(hesapId))
        soketler_.at(hesapId)->abort();
}

void DenemeRelesi::baskasiAlir(const QString& hesapId)
{
    if (const auto girdi = soketler_.extract(hesapId))
        girdi.mapped()->sendTextMessage(uR"({"t":"kapat","kod":"BASKA_CIHAZ"})"_s);
}

Gorev<std::optional<Cevap>> DenemeRelesi::cagir(QString hesapId, JSONDegeri cerceve)
{
    if (!bagli(hesapId))
        co_return std::nullopt;
    const QString id = u"cagri-%1"_s.arg(++sonNo_);
    const Cagri cagri{soketler_.at(hesapId), {}};
    cagrilar_.emplace(id, cagri);
    const auto bitince = qScopeGuard([&] { cagrilar_.erase(id); });
    cerceve.ayarla(u"id"_s, id);
    cagri.soket->sendTextMessage(cerceve.jsonMetni());
    co_return co_await cagri.yanit;
}

} // namespace kovenar::deneme
