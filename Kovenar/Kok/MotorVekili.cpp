#include "Kovenar/Kok/MotorVekili.h"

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

} // namespace

Gorev<void> motorunVekiliniIzle(SaatPortu& saat, PortalAdresleri adresler, decltype(&sistemVekili) vekilBul)
{
    const QStringList portallar{adresler.uyap, adresler.uets, adresler.vatandas};
    // Also keeps Qt's own sockets from looking for one in this thread.
    QNetworkProxy::setApplicationProxy(QNetworkProxy::NoProxy);
    for (;;) {
        // The engine has one for all pages: the first that a portal needs.
        QNetworkProxy vekil(QNetworkProxy::NoProxy);
        for (const QString& adres : portallar) {
            if (vekil.type() == QNetworkProxy::NoProxy)
                vekil = co_await vekilBul(adres, vekilSiniri);
        }
        qApp->setProperty(uyap::vekilKimligi, QStringList{vekil.user(), vekil.password()});
        // The engine holds its pages until they answer.
        if (motorKendiBulur() && !sistemVekiliSusuyor())
            QNetworkProxyFactory::setUseSystemConfiguration(true);
        else
            QNetworkProxy::setApplicationProxy({vekil.type(), vekil.hostName(), vekil.port()});
        co_await saat.bekle(bakisAraligi);
    }
}

} // namespace kovenar::arayuz
