/*
 * Asks over a test bus whether a tray can show icons, first with no watcher, then with a watcher
 * that has no panel, then with both.
 */
#include "Kovenar/Kit/Pencere/Tepsi.h"

#include "Testler/Ciftler/VeriyoluTesti.h"

#include <QScopeGuard>
#include <QThread>

using namespace kovenar;
using namespace kovenar::arayuz;

class SahteTepsi : public QObject
{
    Q_OBJECT
    Q_CLASSINFO("D-Bus Interface", "org.kde.StatusNotifierWatcher")
    Q_PROPERTY(bool IsStatusNotifierHostRegistered READ gosterir)
public:
    // Atomic, because the test writes it while the answering thread reads it.
    std::atomic<bool> panel = false;
    bool gosterir() const { return panel; }
};

using TepsiTesti = VeriyoluTesti;

TEST_F(TepsiTesti, IsThereOnceSomethingShowsItsIcons)
{
    // The question waits for its answer, so another thread gives it.
    QThread yanitlayan;
    SahteTepsi tepsi;
    // Declared after the thread and the object, so it runs before either is destroyed, also when
    // an ASSERT leaves early. A QThread must not be destroyed while it runs.
    const auto sonunda = qScopeGuard([&] {
        yanitlayan.quit();
        yanitlayan.wait();
    });
    EXPECT_FALSE(tepsiVar(program));

    tepsi.moveToThread(&yanitlayan);
    yanitlayan.start();
    ASSERT_TRUE(
        masaustu.registerObject(u"/StatusNotifierWatcher"_s, &tepsi, QDBusConnection::ExportAllProperties));
    ASSERT_TRUE(masaustu.registerService(u"org.kde.StatusNotifierWatcher"_s));
    EXPECT_FALSE(tepsiVar(program)) << "the watcher runs before the desktop's panel";
    tepsi.panel = true;
    EXPECT_TRUE(tepsiVar(program));
}

#include "TepsiTesti.moc"
