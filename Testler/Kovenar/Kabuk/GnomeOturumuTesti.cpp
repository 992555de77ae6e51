#include "Kovenar/Kabuk/GnomeOturumu.h"

#include "Deneme/Dongu.h"
#include "SahteGnomeYoneticisi.h"

#include <gtest/gtest.h>

#include <QDBusMessage>
#include <QProcess>
#include <QScopeGuard>
#include <QStandardPaths>

using namespace kovenar;
using namespace kovenar::deneme;

TEST(GnomeOturumuTesti, OnlyTheEndEndsTheProgramAndNotTheQuestionBeforeIt)
{
    if (QStandardPaths::findExecutable(u"dbus-daemon"_s).isEmpty())
        GTEST_SKIP() << "dbus-daemon is not installed";
    QProcess yol;
    yol.start(u"dbus-daemon"_s, {u"--session"_s, u"--nofork"_s, u"--print-address"_s});
    const auto sonunda = qScopeGuard([&] {
        for (const auto& ad : {u"gnome-servisi"_s, u"gnome-programi"_s})
            QDBusConnection::disconnectFromBus(ad);
        yol.kill();
        yol.waitForFinished();
    });
    ASSERT_TRUE(yol.waitForReadyRead());
    const QString adres = QString::fromUtf8(yol.readLine()).trimmed();
    arayuz::GnomeOturumu oturum(QDBusConnection::connectToBus(adres, u"gnome-programi"_s));
    int bitisler = 0;
    QObject::connect(&oturum, &arayuz::GnomeOturumu::bitiyor, [&] { ++bitisler; });
    oturum.kaydol();
    dondur();
    EXPECT_FALSE(oturum.kayitli()) << "another desktop";

    auto servisYolu = QDBusConnection::connectToBus(adres, u"gnome-servisi"_s);
    SahteGnomeYoneticisi yonetici;
    SahteGnomeIstemcisi istemci;
    servisYolu.registerObject(u"/org/gnome/SessionManager"_s, &yonetici, QDBusConnection::ExportAllSlots);
    servisYolu.registerObject(SahteGnomeYoneticisi::yol, &istemci, QDBusConnection::ExportAllSlots);
    ASSERT_TRUE(servisYolu.registerService(u"org.gnome.SessionManager"_s));
    oturum.kaydol();
    ASSERT_TRUE(dondur([&] { return oturum.kayitli(); }));
    const auto bildir = [&](const QString& sinyal, const QVariantList& degerler) {
        auto ileti = QDBusMessage::createSignal(SahteGnomeYoneticisi::yol,
                                                u"org.gnome.SessionManager.ClientPrivate"_s, sinyal);
        ileti.setArguments(degerler);
        servisYolu.send(ileti);
    };

    oturum.soruldu = [] { return u"Evrak gönderiliyor"_s; };
    bildir(u"QueryEndSession"_s, {0u});
    ASSERT_TRUE(dondur([&] { return istemci.yanitlar.size() == 1; }));
    bildir(u"CancelEndSession"_s, {});
    oturum.soruldu = [] { return QString(); };
    bildir(u"QueryEndSession"_s, {0u});
    ASSERT_TRUE(dondur([&] { return istemci.yanitlar.size() == 2; }));
    EXPECT_EQ(istemci.yanitlar, (QStringList{u"Evrak gönderiliyor"_s, u"olur"_s}));
    EXPECT_EQ(bitisler, 0);
    bildir(u"EndSession"_s, {0u});
    EXPECT_TRUE(dondur([&] { return bitisler == 1; }));
}
