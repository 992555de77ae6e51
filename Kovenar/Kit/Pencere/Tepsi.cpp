#include "Kovenar/Kit/Pencere/Tepsi.h"

#include "Kovenar/Kit/Tema/X11Secimi.h"
#include "KovenarTemel/Metin/Metin.h"

#include <QDBusConnection>
#include <QDBusConnectionInterface>

namespace kovenar::arayuz {

bool tepsiVar()
{
    const auto veriyolu = QDBusConnection::sessionBus();
    return (veriyolu.isConnected() &&
            veriyolu.interface()->isServiceRegistered(u"org.kde.StatusNotifierWatcher"_s)) ||
           x11SecimiSahipli("_NET_SYSTEM_TRAY_S0").value_or(false);
}

} // namespace kovenar::arayuz
