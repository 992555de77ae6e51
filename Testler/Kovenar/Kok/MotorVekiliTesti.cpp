/*
 * Watches how the web engine's proxy follows the system settings, with a hand-moved clock driving
 * the repeated readings. While the settings hang or name no proxy, the engine must go direct; once
 * a proxy is named, it must use one. Environment variables and the application proxy belong to the
 * whole process, so the tests set them back at the end.
 */
#include "Kovenar/Kok/MotorVekili.h"

#include "Deneme/Dongu.h"
#include "Testler/Ciftler/ElleSaat.h"
#include "Testler/Ciftler/SusanVekilAyari.h"

#include <gtest/gtest.h>

#include <QElapsedTimer>
#include <QNetworkProxy>

using namespace kovenar;

TEST(MotorVekili, readsTheSettingsOnlyWhileTheyAnswerAndNeverInTheMainThread)
{
    deneme::ElleSaat saat;
    GorevKapsami kapsam;
    const auto olunca = [&](auto kosul) {
        return deneme::dondur([&] {
            // Moves the clock on before each look, so the watcher gets a new turn as often as the
            // condition needs.
            saat.ilerlet(15'000);
            return kosul();
        });
    };
    const auto dogrudan = [] {
        return !QNetworkProxyFactory::usesSystemConfiguration() &&
               QNetworkProxy::applicationProxy() == QNetworkProxy::NoProxy;
    };
    {
        const deneme::SusanVekilAyari susan(std::chrono::seconds(5));
        QElapsedTimer gecen;
        gecen.start();
        kapsam.baslat(arayuz::motorunVekiliniIzle(
            saat, {u"https://uyap.test"_s, u"https://uets.test"_s, u"https://vatandas.test"_s},
            [](QString adres, std::chrono::milliseconds) {
                // Replaces the limit the watcher passes with 100 ms, far below the five seconds of
                // silence, so the reading gives up early.
                return sistemVekili(std::move(adres), std::chrono::milliseconds(100));
            }));
        EXPECT_TRUE(dogrudan());
        // Had the start waited for the silent settings on this thread, it would have taken about
        // as long as they stay silent.
        EXPECT_LT(gecen.elapsed(), 1'000);
        EXPECT_TRUE(olunca(sistemVekiliSusuyor));
        EXPECT_TRUE(dogrudan());
    }
    // Whatever they name: the engine knows the exceptions, and may find a proxy where the desktop names none.
    for (const char* muaf : {"uyap.test", ".test"}) {
        // "uyap.test" exempts one of the three portals and ".test" all of them. Even in the second
        // case, where no portal needs the proxy, the engine must switch to the system
        // configuration.
        qputenv("no_proxy", muaf);
        qputenv("https_proxy", "http://127.0.0.1:1");
        EXPECT_TRUE(olunca([] { return QNetworkProxyFactory::usesSystemConfiguration(); })) << muaf;
        qunsetenv("https_proxy");
        EXPECT_TRUE(olunca(dogrudan)) << muaf;
    }
    qunsetenv("no_proxy");
}

TEST(MotorVekili, reachesAPortalBehindAProxyAlsoWhereUyapNeedsNone)
{
    const QByteArray masaustu = qgetenv("XDG_CURRENT_DESKTOP");
    qputenv("XDG_CURRENT_DESKTOP", "GNOME");
    deneme::ElleSaat saat;
    GorevKapsami kapsam;
    kapsam.baslat(arayuz::motorunVekiliniIzle(
        saat, {u"https://uyap.test"_s, u"https://uets.test"_s, u"https://vatandas.test"_s},
        [](QString adres, std::chrono::milliseconds) -> Gorev<QNetworkProxy> {
            // Only the second address has a proxy, so a watcher that asked about the first alone
            // would go direct.
            if (adres == "https://uets.test"_L1)
                co_return QNetworkProxy(QNetworkProxy::HttpProxy, u"vekil.test"_s, 3128);
            co_return QNetworkProxy::NoProxy;
        }));
    EXPECT_EQ(QNetworkProxy::applicationProxy().hostName(), u"vekil.test");
    qputenv("XDG_CURRENT_DESKTOP", masaustu);
    QNetworkProxy::setApplicationProxy(QNetworkProxy::NoProxy);
}
