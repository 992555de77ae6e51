/*
 * Holds off sleep over D-Bus and stores the user's choice about it. kilitAl first takes the log-in
 * service's lock and then the desktop's, and joins them into one handle. There is no release
 * method: a lock ends when the last copy of its handle goes, which closes the descriptor or sends
 * the desktop's release call.
 */
#include "Kovenar/Kok/MasaustuUykusu.h"

#include "Kovenar/Model/KullaniciTercihleri.h"
#include "Kovenar/Model/VeriyoluCagrisi.h"

#include <QDBusReply>
#include <QDBusUnixFileDescriptor>
#include <QScopeGuard>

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

Gorev<hizmet::UykuPortu::Kilit> MasaustuUykusu::sistemKilidi(QString neden)
{
    auto cagri = QDBusMessage::createMethodCall(u"org.freedesktop.login1"_s, u"/org/freedesktop/login1"_s,
                                                u"org.freedesktop.login1.Manager"_s, u"Inhibit"_s);
    // Not "idle": that would keep some desktops from locking the screen.
    cagri << u"sleep"_s << u"Kovenar"_s << neden << u"block"_s;
    const auto veriyolu = veriyolu_ ? *veriyolu_ : QDBusConnection::systemBus();
    // The inhibitor holds until the descriptor is closed.
    const QDBusReply<QDBusUnixFileDescriptor> yanit = co_await veriyolundaCagir(veriyolu, cagri);
    co_return yanit.isValid() ? std::make_shared<QDBusUnixFileDescriptor>(yanit.value()) : nullptr;
}

Gorev<std::optional<hizmet::UykuPortu::Kilit>> MasaustuUykusu::masaustuKilidi(QString neden)
{
    const QString gnome = u"org.gnome.SessionManager"_s, otekiler = u"org.freedesktop.PowerManagement"_s;
    // GNOME's flag 4 stops suspending only, and 0 means that no window belongs to the request. The
    // type matters: QVariant passes it on to D-Bus, where the method expects unsigned numbers and
    // an int would not match.
    constexpr quint32 yalnizUyku = 4, penceresiz = 0;
    const struct
    {
        QString servis, yol, arayuz, birakan;
        QVariantList degerler;
    } yoneticiler[] = {{gnome,
                        u"/org/gnome/SessionManager"_s,
                        gnome,
                        u"Uninhibit"_s,
                        {u"kovenar"_s, penceresiz, neden, yalnizUyku}},
                       {otekiler,
                        u"/org/freedesktop/PowerManagement/Inhibit"_s,
                        otekiler + u".Inhibit"_s,
                        u"UnInhibit"_s,
                        {u"Kovenar"_s, neden}}};
    const auto veriyolu = veriyolu_ ? *veriyolu_ : QDBusConnection::sessionBus();
    // The managers are tried in order, and the first that grants the request ends the search.
    for (const auto& y : yoneticiler) {
        auto cagri = QDBusMessage::createMethodCall(y.servis, y.yol, y.arayuz, u"Inhibit"_s);
        cagri.setArguments(y.degerler);
        const QDBusReply<quint32> yanit = co_await veriyolundaCagir(veriyolu, cagri);
        if (yanit.isValid()) {
            auto birak = QDBusMessage::createMethodCall(y.servis, y.yol, y.arayuz, y.birakan);
            birak << yanit.value();
            // The guard copies the connection and the message, as it outlives this coroutine.
            // Moving it into the shared pointer disarms the local one, so the release goes out
            // once, with the number that the manager gave for this request.
            auto birakinca = qScopeGuard([veriyolu, birak] { veriyolu.send(birak); });
            co_return std::make_shared<decltype(birakinca)>(std::move(birakinca));
        }
        // Only a missing service or bus leads on to the next manager. Another error, such as
        // AccessDenied, is a refusal and gives a null lock, which kilitAl tells apart from
        // nullopt.
        const auto hata = yanit.error().type();
        if (hata != QDBusError::ServiceUnknown && hata != QDBusError::Disconnected)
            co_return Kilit();
    }
    co_return std::nullopt;
}

// A desktop puts the computer to sleep by its own list alone: the log-in service doesn't hold a user back
// from what she has inhibited herself.
Gorev<hizmet::UykuPortu::Kilit> MasaustuUykusu::kilitAl(QString neden)
{
    const Kilit sistem = co_await sistemKilidi(neden);
    const auto masaustu = co_await masaustuKilidi(neden);
    // No desktop manager answered, so the system's lock is the whole result.
    if (!masaustu)
        co_return sistem;
    // When the desktop refuses, the system's lock is dropped too and the caller gets null.
    co_return *masaustu ? std::make_shared<std::pair<Kilit, Kilit>>(sistem, *masaustu) : nullptr;
}

} // namespace kovenar::arayuz
