/*
 * Drives the session client over the test bus against two fake objects, a manager that hands out a
 * client path and a client that records the answers it gets. The test registers once with no
 * manager present, then publishes both and registers again, and at last sends the manager's
 * signals by hand to see which of them reaches bitiyor.
 */
#include "Kovenar/Kabuk/GnomeOturumu.h"

#include "Deneme/Dongu.h"
#include "SahteGnomeYoneticisi.h"
#include "Testler/Ciftler/VeriyoluTesti.h"

#include <QDBusMessage>

using namespace kovenar;
using namespace kovenar::deneme;

using GnomeOturumuTesti = VeriyoluTesti;

TEST_F(GnomeOturumuTesti, OnlyTheEndEndsTheProgramAndNotTheQuestionBeforeIt)
{
    arayuz::GnomeOturumu oturum(program);
    int bitisler = 0;
    QObject::connect(&oturum, &arayuz::GnomeOturumu::bitiyor, [&] { ++bitisler; });
    oturum.kaydol();
    dondur();
    EXPECT_FALSE(oturum.kayitli()) << "another desktop";

    SahteGnomeYoneticisi yonetici;
    SahteGnomeIstemcisi istemci;
    masaustu.registerObject(u"/org/gnome/SessionManager"_s, &yonetici, QDBusConnection::ExportAllSlots);
    masaustu.registerObject(SahteGnomeYoneticisi::yol, &istemci, QDBusConnection::ExportAllSlots);
    // The name is claimed after both objects are registered, so whoever finds the service can
    // already call them.
    ASSERT_TRUE(masaustu.registerService(u"org.gnome.SessionManager"_s));
    oturum.kaydol();
    ASSERT_TRUE(dondur([&] { return oturum.kayitli(); }));
    const auto bildir = [&](const QString& sinyal, const QVariantList& degerler) {
        auto ileti = QDBusMessage::createSignal(SahteGnomeYoneticisi::yol,
                                                u"org.gnome.SessionManager.ClientPrivate"_s, sinyal);
        ileti.setArguments(degerler);
        masaustu.send(ileti);
    };

    oturum.soruldu = [] { return u"Evrak gönderiliyor"_s; };
    bildir(u"QueryEndSession"_s, {0u});
    ASSERT_TRUE(dondur([&] { return istemci.yanitlar.size() == 1; }));
    bildir(u"CancelEndSession"_s, {});
    oturum.soruldu = [] { return QString(); };
    bildir(u"QueryEndSession"_s, {0u});
    ASSERT_TRUE(dondur([&] { return istemci.yanitlar.size() == 2; }));
    // yanitlar takes the reason for a refusal and "olur" for consent, so a text from soruldu
    // refused the log-out and an empty one agreed to it.
    EXPECT_EQ(istemci.yanitlar, (QStringList{u"Evrak gönderiliyor"_s, u"olur"_s}));
    EXPECT_EQ(bitisler, 0);
    bildir(u"EndSession"_s, {0u});
    EXPECT_TRUE(dondur([&] { return bitisler == 1; }));
}
