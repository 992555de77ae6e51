/*
 * Makes a call on the desktop's bus awaitable: the watcher's signal resumes the coroutine, which
 * returns the reply. A call that is already finished isn't waited for, as its signal would never
 * come.
 */
#include "Kovenar/Model/VeriyoluCagrisi.h"

#include "KovenarTemel/Gorev/Bekleyis.h"

#include <QDBusPendingCallWatcher>

namespace kovenar::arayuz {

Gorev<QDBusMessage> veriyolundaCagir(QDBusConnection veriyolu, QDBusMessage cagri)
{
    const Bekleyis<void> geldi;
    QDBusPendingCallWatcher bekleyen(veriyolu.asyncCall(cagri));
    QObject::connect(&bekleyen, &QDBusPendingCallWatcher::finished, [geldi] { geldi.coz(); });
    // Without a bus nothing is signalled.
    if (!bekleyen.isFinished())
        co_await geldi;
    co_return bekleyen.reply();
}

} // namespace kovenar::arayuz
