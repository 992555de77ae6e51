/*
 * Finds whether something shows tray icons by asking D-Bus for a registered StatusNotifier host
 * first and, only on a no, whether the X11 tray selection has an owner.
 */
#include "Kovenar/Kit/Pencere/Tepsi.h"

#include "Kovenar/Kit/Tema/X11Sorulari.h"
#include "KovenarTemel/Metin/Metin.h"

#include <QDBusReply>

namespace kovenar::arayuz {

namespace {

constexpr int yanitMs = 1000;

// The watcher often runs long before the panel that shows what it collects.
bool panelGosterir(const QDBusConnection& veriyolu)
{
    const QString izleyici = u"org.kde.StatusNotifierWatcher"_s;
    auto soru = QDBusMessage::createMethodCall(izleyici, u"/StatusNotifierWatcher"_s,
                                               u"org.freedesktop.DBus.Properties"_s, u"Get"_s);
    // Without this, asking could start the watcher. One that does not run gives an error reply,
    // which counts as no host.
    soru.setAutoStartService(false);
    soru << izleyici << u"IsStatusNotifierHostRegistered"_s;
    const QDBusReply<QVariant> yanit = veriyolu.call(soru, QDBus::Block, yanitMs);
    return yanit.isValid() && yanit.value().toBool();
}

} // namespace

bool tepsiVar(const QDBusConnection& veriyolu)
{
    return panelGosterir(veriyolu) || x11SecimiSahipli("_NET_SYSTEM_TRAY_S0").value_or(false);
}

} // namespace kovenar::arayuz
