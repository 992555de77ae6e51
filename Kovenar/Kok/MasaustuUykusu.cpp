#include "Kovenar/Kok/MasaustuUykusu.h"

#include "Kovenar/Model/KullaniciTercihleri.h"

#include <QDBusPendingCallWatcher>
#include <QDBusPendingReply>
#include <QDBusUnixFileDescriptor>

namespace kovenar::arayuz {

namespace {

const QString uyanikAnahtari = u"ortakIstasyonUyanikTut"_s;

} // namespace

bool MasaustuUykusu::uyanikTut() const
{
    return tercihler_.acikMi(uyanikAnahtari, true);
}

void MasaustuUykusu::uyanikTutYaz(bool acik)
{
    tercihler_.yaz(uyanikAnahtari, acik);
}

Gorev<hizmet::UykuPortu::Kilit> MasaustuUykusu::kilitAl(QString neden)
{
    const QDBusConnection veriyolu = veriyolu_ ? *veriyolu_ : QDBusConnection::systemBus();
    if (!veriyolu.isConnected())
        co_return nullptr;
    auto cagri = QDBusMessage::createMethodCall(u"org.freedesktop.login1"_s, u"/org/freedesktop/login1"_s,
                                                u"org.freedesktop.login1.Manager"_s, u"Inhibit"_s);
    // Not "idle": that would keep some desktops from locking the screen.
    cagri << u"sleep"_s << u"Kovenar"_s << neden << u"block"_s;
    const Bekleyis<void> geldi;
    QDBusPendingCallWatcher bekleyen(veriyolu.asyncCall(cagri));
    QObject::connect(&bekleyen, &QDBusPendingCallWatcher::finished, [geldi] { geldi.coz(); });
    co_await geldi;
    // The inhibitor holds until the descriptor is closed.
    const QDBusPendingReply<QDBusUnixFileDescriptor> yanit = bekleyen;
    co_return yanit.isValid() ? std::make_shared<QDBusUnixFileDescriptor>(yanit.value()) : nullptr;
}

} // namespace kovenar::arayuz
