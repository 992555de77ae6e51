/*
 * Registers the program with GNOME's session manager over D-Bus and passes on what it says about
 * the session's end. kayit() obtains a client path and then listens on it. QueryEndSession()
 * answers at once with the reason that soruldu gives, while the two ending signals are forwarded
 * as bitiyor.
 */
#include "Kovenar/Kabuk/GnomeOturumu.h"

#include "Kovenar/Model/VeriyoluCagrisi.h"

#include <QDBusObjectPath>
#include <QDBusReply>

namespace kovenar::arayuz {

namespace {

const QString yonetici = u"org.gnome.SessionManager"_s;
const QString istemci = yonetici + u".ClientPrivate"_s;

} // namespace

Gorev<void> GnomeOturumu::kayit()
{
    if (!veriyolu_)
        veriyolu_ = QDBusConnection::sessionBus();
    auto cagri = QDBusMessage::createMethodCall(yonetici, u"/org/gnome/SessionManager"_s, yonetici,
                                                u"RegisterClient"_s);
    cagri << u"kovenar"_s << QString();
    // A service of that name is never started for it.
    cagri.setAutoStartService(false);
    const QDBusReply<QDBusObjectPath> yanit = co_await veriyolundaCagir(*veriyolu_, cagri);
    // An error reply, as when no such service runs, leaves yol_ empty, so kayitli() stays false
    // and nothing is connected.
    if (!yanit.isValid())
        co_return;
    yol_ = yanit.value().path();
    veriyolu_->connect(yonetici, yol_, istemci, u"QueryEndSession"_s, this, SLOT(QueryEndSession(uint)));
    // Not answered: the session waits until the process has gone.
    for (const QString& son : {u"EndSession"_s, u"Stop"_s})
        veriyolu_->connect(yonetici, yol_, istemci, son, this, SIGNAL(bitiyor()));
}

void GnomeOturumu::QueryEndSession(uint)
{
    const QString neden = soruldu();
    auto yanit = QDBusMessage::createMethodCall(yonetici, yol_, istemci, u"EndSessionResponse"_s);
    // An empty reason sends true, so the session may end; otherwise false goes out with the text.
    yanit << neden.isEmpty() << neden;
    veriyolu_->send(yanit);
}

} // namespace kovenar::arayuz
