#include "Kovenar/Kok/MasaustuUykusu.h"

#include "Deneme/Dongu.h"
#include "Kovenar/Model/KullaniciTercihleri.h"
#include "SahteOturumServisi.h"

#include <gtest/gtest.h>

#include <QProcess>
#include <QScopeGuard>
#include <QStandardPaths>
#include <QTemporaryDir>

using namespace kovenar;

TEST(MasaustuUykusu, holdsTheInhibitorsOfTheLogInServiceAndOfTheDesktop)
{
    if (QStandardPaths::findExecutable(u"dbus-daemon"_s).isEmpty())
        GTEST_SKIP() << "dbus-daemon is not installed";
    QProcess yol;
    yol.start(u"dbus-daemon"_s, {u"--session"_s, u"--nofork"_s, u"--print-address"_s});
    const auto sonunda = qScopeGuard([&] {
        for (const auto& ad : {u"uyku-servisi"_s, u"uyku-programi"_s})
            QDBusConnection::disconnectFromBus(ad);
        yol.kill();
        yol.waitForFinished();
    });
    ASSERT_TRUE(yol.waitForReadyRead());
    const QString adres = QString::fromUtf8(yol.readLine()).trimmed();
    const QTemporaryDir klasor;
    arayuz::KullaniciTercihleri tercihler(klasor.path());
    arayuz::MasaustuUykusu uyku(tercihler, QDBusConnection::connectToBus(adres, u"uyku-programi"_s));
    EXPECT_TRUE(uyku.uyanikTut());
    EXPECT_FALSE(deneme::bekle(uyku.kilitAl({})));

    SahteOturumServisi servis;
    auto servisYolu = QDBusConnection::connectToBus(adres, u"uyku-servisi"_s);
    servisYolu.registerObject(u"/org/freedesktop/login1"_s, &servis, QDBusConnection::ExportAllSlots);
    ASSERT_TRUE(servisYolu.registerService(u"org.freedesktop.login1"_s));
    auto kilit = deneme::bekle(uyku.kilitAl(u"neden"_s));
    deneme::dondur();
    EXPECT_EQ(servis.istenen, u"sleep block");
    EXPECT_TRUE(kilit && servis.tutuluyor());
    kilit.reset();
    EXPECT_TRUE(deneme::dondur([&] { return !servis.tutuluyor(); }));

    // A desktop that manages power goes by its own list alone.
    ASSERT_TRUE(servisYolu.registerService(u"org.gnome.SessionManager"_s));
    EXPECT_FALSE(deneme::bekle(uyku.kilitAl(u"neden"_s))) << "the desktop refuses";
    SahteGnomeOturumu gnome;
    servisYolu.registerObject(u"/org/gnome/SessionManager"_s, &gnome, QDBusConnection::ExportAllSlots);
    kilit = deneme::bekle(uyku.kilitAl(u"neden"_s));
    EXPECT_TRUE(kilit && servis.tutuluyor());
    EXPECT_EQ(gnome.tutulanlar, QList<uint>{41});
    EXPECT_EQ(gnome.istenen, 4u) << "suspend, and nothing else";
    kilit.reset();
    EXPECT_TRUE(deneme::dondur([&] { return gnome.tutulanlar.isEmpty() && !servis.tutuluyor(); }));
}
