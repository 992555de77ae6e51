#include "KovenarTemel/Http/SistemVekili.h"

#include "KovenarTemel/Gorev/GorevAraclari.h"
#include "KovenarTemel/Http/HTTPAdresi.h"
#include "KovenarTemel/KapiGunlugu.h"
#include "KovenarTemel/Metin/Metin.h"

#include <QHash>
#include <QUrl>

#include <mutex>
#include <vector>

namespace kovenar {

namespace {

struct Bakislar
{
    std::mutex kilit;
    // Who waits for the answer about an origin.
    QHash<QUrl, std::vector<Bekleyis<QNetworkProxy>>> surenler;
    bool gecikti = false;
    // Of its own, as the shared pool can be busy for long.
    QThreadPool havuz;
};

// Never destroyed, as a look-up can hang.
Bakislar& bakislar()
{
    static auto* const tek = new Bakislar;
    return *tek;
}

void bak(const QUrl& koken)
{
    const auto vekiller = QNetworkProxyFactory::systemProxyForQuery(QNetworkProxyQuery(koken));
    const auto vekil = vekiller.value(0, QNetworkProxy::NoProxy);
    kapidaOlan(u"vekil "_s + koken.host(), vekil.type() == QNetworkProxy::NoProxy
                                               ? u"yok"_s
                                               : u"%1:%2"_s.arg(vekil.hostName()).arg(vekil.port()));
    Bakislar& b = bakislar();
    const std::lock_guard kilit(b.kilit);
    b.gecikti = false;
    for (const auto& bekleyen : b.surenler.take(koken))
        bekleyen.coz(vekil);
}

} // namespace

Gorev<QNetworkProxy> sistemVekili(QString adres, std::chrono::milliseconds sinir)
{
    const auto hedef = HTTPAdresi::coz(adres);
    if (!hedef || hedef->geriDongu())
        co_return QNetworkProxy::NoProxy;
    const QUrl koken = QUrl(adres).adjusted(QUrl::RemoveUserInfo | QUrl::RemovePath | QUrl::RemoveQuery |
                                            QUrl::RemoveFragment);
    const Bekleyis<QNetworkProxy> yanit;
    Bakislar& b = bakislar();
    {
        const std::lock_guard kilit(b.kilit);
        // One at a time for each: what hangs is not asked a second time behind it.
        if (!b.surenler.contains(koken))
            b.havuz.start([koken] { bak(koken); });
        b.surenler[koken].push_back(yanit);
        if (b.gecikti)
            co_return QNetworkProxy::NoProxy;
    }
    SistemSaati saat;
    auto sonuc = co_await ilkBiten(yanitiBekle(yanit), saat.bekle(sinir.count()));
    if (sonuc.index() == 0)
        co_return std::get<0>(std::move(sonuc));
    const std::lock_guard kilit(b.kilit);
    b.gecikti = b.surenler.contains(koken);
    kapidaOlan(u"vekil"_s, u"sistemin ayarı yanıt vermiyor, doğrudan bağlanılıyor"_s);
    co_return QNetworkProxy::NoProxy;
}

bool sistemVekiliSusuyor()
{
    Bakislar& b = bakislar();
    const std::lock_guard kilit(b.kilit);
    return b.gecikti;
}

} // namespace kovenar
