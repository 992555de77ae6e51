#include "Kovenar/Kok/MotorVekili.h"

#include "KovenarAlan/Portal/PortalAdresleri.h"
#include "KovenarTemel/Http/SistemVekili.h"
#include "KovenarUyap/WebOturumu/SayfaMotoru.h"

#include <QCoreApplication>

#include <algorithm>
#include <array>

namespace kovenar::arayuz {

namespace {

constexpr qint64 bakisAraligi = 15'000;

// The environment's and KDE's the engine reads by itself, with their exceptions.
bool motorKendiBulur()
{
    const auto verilmis = [](const char* ad) {
        return !qEnvironmentVariableIsEmpty(ad) ||
               !qEnvironmentVariableIsEmpty(QByteArray(ad).toUpper().constData());
    };
    return std::ranges::any_of(std::array{"https_proxy", "http_proxy", "all_proxy", "auto_proxy"},
                               verilmis) ||
           qgetenv("XDG_CURRENT_DESKTOP").split(':').contains("KDE");
}

// The engine has one for all pages: the first that a portal needs.
Gorev<QNetworkProxy> portallarinVekili()
{
    const auto& adresler = PortalAdresleri::guncel();
    const QStringList hepsi{adresler.uyap, adresler.uets, adresler.vatandas};
    for (const QString& adres : hepsi) {
        const auto vekil = co_await sistemVekili(adres);
        if (vekil.type() != QNetworkProxy::NoProxy)
            co_return vekil;
    }
    co_return QNetworkProxy::NoProxy;
}

} // namespace

Gorev<void> motorunVekiliniIzle(SaatPortu& saat)
{
    const bool verilir = !motorKendiBulur();
    // Also keeps Qt's own sockets from looking for one in this thread.
    if (verilir)
        QNetworkProxy::setApplicationProxy(QNetworkProxy::NoProxy);
    for (;;) {
        const auto vekil = co_await portallarinVekili();
        qApp->setProperty(uyap::vekilKimligi, QStringList{vekil.user(), vekil.password()});
        if (verilir)
            QNetworkProxy::setApplicationProxy({vekil.type(), vekil.hostName(), vekil.port()});
        co_await saat.bekle(bakisAraligi);
    }
}

} // namespace kovenar::arayuz
