#include "KovenarTemel/Http/SistemVekili.h"

#include "KovenarTemel/Gorev/GorevAraclari.h"
#include "KovenarTemel/Http/HTTPAdresi.h"
#include "KovenarTemel/KapiGunlugu.h"
#include "KovenarTemel/Metin/Metin.h"

#include <QFile>
#include <QHash>
#include <QNetworkInterface>
#include <QProcess>
#include <QUrl>

#include <csignal>
#include <mutex>
#include <vector>

#include <sys/prctl.h>
#include <unistd.h>

namespace kovenar {

namespace {

const QString arac = u"/usr/bin/proxy"_s;

struct Bakislar
{
    std::mutex kilit;
    // Who waits for the answer about an origin.
    QHash<QUrl, std::vector<Bekleyis<QNetworkProxy>>> surenler;
    bool gecikti = false;
    // Of its own, as the shared pool can be busy for long, with one thread that stays: the look-up's process
    // ends with the thread that started it.
    QThreadPool havuz;

    Bakislar()
    {
        havuz.setMaxThreadCount(1);
        havuz.setExpiryTimeout(-1);
    }
};

// Never destroyed, as a look-up can hang.
Bakislar& bakislar()
{
    static auto* const tek = new Bakislar;
    return *tek;
}

// For the thread that changes it, the main one.
QProcessEnvironment ortam()
{
    auto ortam = QProcessEnvironment::systemEnvironment();
    // They come with a click on a notification and with the browser engine.
    for (const auto& ad : {u"XDG_ACTIVATION_TOKEN"_s, u"force_s3tc_enable"_s})
        ortam.remove(ad);
    return ortam;
}

// What libproxy names, in a process of its own: there it runs the script that a network hands out, and a
// change of network can end it. Empty where no answer came.
QByteArray sor(const QByteArray& koken, const QProcessEnvironment& ortam)
{
    static auto* const surec = new QProcess;
    static auto* const adresler = new QList<QHostAddress>;
    const auto bitir = [] {
        surec->kill();
        surec->waitForFinished();
    };
    // It keeps what it has found out about a network also in the next one.
    const auto simdikiler = QNetworkInterface::allAddresses();
    if (*adresler != simdikiler || surec->processEnvironment() != ortam)
        bitir();
    if (surec->state() == QProcess::NotRunning) {
        *adresler = simdikiler;
        surec->setProcessEnvironment(ortam);
        surec->setStandardErrorFile(QProcess::nullDevice());
        surec->setChildProcessModifier([] {
            ::prctl(PR_SET_PDEATHSIG, SIGKILL);
            // The browser engine's connections, which it would keep open.
            ::close_range(STDERR_FILENO + 1, ~0U, CLOSE_RANGE_CLOEXEC);
        });
        surec->start(u"stdbuf"_s, {u"-oL"_s, arac});
    }
    surec->write(koken + '\n');
    while (!surec->canReadLine()) {
        if (!surec->waitForReadyRead(60'000)) {
            bitir();
            return {};
        }
    }
    return surec->readLine().trimmed();
}

QNetworkProxy ilkVekil(const QByteArray& yanit)
{
    const QHash<QString, QNetworkProxy::ProxyType> turler{{u"direct"_s, QNetworkProxy::NoProxy},
                                                          {u"http"_s, QNetworkProxy::HttpProxy},
                                                          {u"socks"_s, QNetworkProxy::Socks5Proxy},
                                                          {u"socks5"_s, QNetworkProxy::Socks5Proxy}};
    for (const QByteArray& parca : yanit.split(' ')) {
        const QUrl vekil = QUrl::fromEncoded(parca);
        if (const auto tur = turler.constFind(vekil.scheme()); tur != turler.cend())
            return {*tur, vekil.host(), quint16(vekil.port(0)), vekil.userName(), vekil.password()};
    }
    return QNetworkProxy::NoProxy;
}

QNetworkProxy bul(const QUrl& koken, const QProcessEnvironment& ortam)
{
    // An installation that updates itself brings no packages along.
    if (!QFile::exists(arac))
        return QNetworkProxyFactory::systemProxyForQuery(QNetworkProxyQuery(koken))
            .value(0, QNetworkProxy::NoProxy);
    const QByteArray yanit = sor(koken.toEncoded(), ortam);
    // The old one may have fallen over a change of network.
    return ilkVekil(yanit.isEmpty() ? sor(koken.toEncoded(), ortam) : yanit);
}

void bak(const QUrl& koken, const QProcessEnvironment& ortam)
{
    const auto vekil = bul(koken, ortam);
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
            b.havuz.start([koken, ortam = ortam()] { bak(koken, ortam); });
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
