#include "Kovenar/Kit/Pencere/Tepsi.h"

#include "KovenarTemel/Metin/Metin.h"

#include <gtest/gtest.h>

#include <QProcess>
#include <QScopeGuard>
#include <QStandardPaths>
#include <QThread>

using namespace kovenar;
using namespace kovenar::arayuz;

class SahteTepsi : public QObject
{
    Q_OBJECT
    Q_CLASSINFO("D-Bus Interface", "org.kde.StatusNotifierWatcher")
    Q_PROPERTY(bool IsStatusNotifierHostRegistered READ gosterir)
public:
    std::atomic<bool> panel = false;
    bool gosterir() const { return panel; }
};

TEST(TepsiTesti, IsThereOnceSomethingShowsItsIcons)
{
    if (QStandardPaths::findExecutable(u"dbus-daemon"_s).isEmpty())
        GTEST_SKIP() << "dbus-daemon is not installed";
    QProcess yol;
    // The question waits for its answer, so another thread gives it.
    QThread yanitlayan;
    SahteTepsi tepsi;
    const auto sonunda = qScopeGuard([&] {
        yanitlayan.quit();
        yanitlayan.wait();
        for (const auto& ad : {u"tepsi-servisi"_s, u"tepsi-programi"_s})
            QDBusConnection::disconnectFromBus(ad);
        yol.kill();
        yol.waitForFinished();
    });
    yol.start(u"dbus-daemon"_s, {u"--session"_s, u"--nofork"_s, u"--print-address"_s});
    ASSERT_TRUE(yol.waitForReadyRead());
    const QString adres = QString::fromUtf8(yol.readLine()).trimmed();
    const auto program = QDBusConnection::connectToBus(adres, u"tepsi-programi"_s);
    EXPECT_FALSE(tepsiVar(program));

    tepsi.moveToThread(&yanitlayan);
    yanitlayan.start();
    auto servis = QDBusConnection::connectToBus(adres, u"tepsi-servisi"_s);
    ASSERT_TRUE(
        servis.registerObject(u"/StatusNotifierWatcher"_s, &tepsi, QDBusConnection::ExportAllProperties));
    ASSERT_TRUE(servis.registerService(u"org.kde.StatusNotifierWatcher"_s));
    EXPECT_FALSE(tepsiVar(program)) << "the watcher runs before the desktop's panel";
    tepsi.panel = true;
    EXPECT_TRUE(tepsiVar(program));
}

#include "TepsiTesti.moc"
