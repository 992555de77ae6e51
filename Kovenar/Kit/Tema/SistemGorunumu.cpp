#include "Kovenar/Kit/Tema/SistemGorunumu.h"

#include "KovenarTemel/Metin/Metin.h"

#include <QDBusConnection>
#include <QDBusError>
#include <QDBusPendingCallWatcher>
#include <QDBusVariant>

namespace kovenar::arayuz {

namespace {

const QString hizmet = u"org.freedesktop.portal.Desktop"_s;
const QString yol = u"/org/freedesktop/portal/desktop"_s;
const QString arabirim = u"org.freedesktop.portal.Settings"_s;
const QString alan = u"org.freedesktop.appearance"_s;
const QString anahtar = u"color-scheme"_s;

} // namespace

bool SistemGorunumu::koyuDegeri(QVariant deger)
{
    while (deger.canConvert<QDBusVariant>())
        deger = deger.value<QDBusVariant>().variant();
    return deger.toUInt() == 1;
}

void SistemGorunumu::basla()
{
    auto veriyolu = QDBusConnection::sessionBus();
    if (!veriyolu.isConnected())
        return;
    // Only a slot that takes the whole message can be connected to this signal.
    veriyolu.connect(hizmet, yol, arabirim, u"SettingChanged"_s, this, SLOT(ayarDegisti(QDBusMessage)));
    auto cagri = QDBusMessage::createMethodCall(hizmet, yol, arabirim, u"Read"_s);
    cagri << alan << anahtar;
    // A portal that runs answers at once, and the first window opens in the right colours. One that has
    // to be started first is not waited for.
    const auto yanit = veriyolu.call(cagri, QDBus::Block, 100);
    if (yanit.type() == QDBusMessage::ReplyMessage)
        return yanitGeldi(yanit);
    if (QDBusError(yanit).type() != QDBusError::NoReply)
        return;
    auto* bekleyen = new QDBusPendingCallWatcher(veriyolu.asyncCall(cagri, 20000), this);
    connect(bekleyen, &QDBusPendingCallWatcher::finished, this, [this, bekleyen] {
        bekleyen->deleteLater();
        yanitGeldi(bekleyen->reply());
    });
}

void SistemGorunumu::yanitGeldi(const QDBusMessage& yanit)
{
    if (yanit.type() == QDBusMessage::ReplyMessage && !yanit.arguments().isEmpty())
        Q_EMIT koyuDegisti(koyuDegeri(yanit.arguments().constFirst()));
}

void SistemGorunumu::ayarDegisti(const QDBusMessage& ileti)
{
    const auto degerler = ileti.arguments();
    if (degerler.size() == 3 && degerler[0] == alan && degerler[1] == anahtar)
        Q_EMIT koyuDegisti(koyuDegeri(degerler[2]));
}

} // namespace kovenar::arayuz
