/*
 * Takes sleep locks on a test bus where the services appear one after another: none, then the
 * log-in service, then a session manager as well. One lock object stands for everything held, so
 * dropping it must release each inhibitor.
 */
#include "Kovenar/Kok/MasaustuUykusu.h"

#include "Deneme/Dongu.h"
#include "Kovenar/Model/KullaniciTercihleri.h"
#include "SahteOturumServisi.h"
#include "Testler/Ciftler/VeriyoluTesti.h"

#include <QTemporaryDir>

using namespace kovenar;

using MasaustuUykusu = VeriyoluTesti;

TEST_F(MasaustuUykusu, holdsTheInhibitorsOfTheLogInServiceAndOfTheDesktop)
{
    const QTemporaryDir klasor;
    arayuz::KullaniciTercihleri tercihler(klasor.path());
    arayuz::MasaustuUykusu uyku(tercihler, program);
    EXPECT_TRUE(uyku.uyanikTut());
    // With neither service on the bus the result is empty, not an error.
    EXPECT_FALSE(deneme::bekle(uyku.kilitAl({})));

    SahteOturumServisi servis;
    masaustu.registerObject(u"/org/freedesktop/login1"_s, &servis, QDBusConnection::ExportAllSlots);
    ASSERT_TRUE(masaustu.registerService(u"org.freedesktop.login1"_s));
    auto kilit = deneme::bekle(uyku.kilitAl(u"neden"_s));
    deneme::dondur();
    EXPECT_EQ(servis.istenen, u"sleep block");
    EXPECT_TRUE(kilit && servis.tutuluyor());
    kilit.reset();
    // The release reaches the service over the bus, so the loop has to turn until it is seen.
    EXPECT_TRUE(deneme::dondur([&] { return !servis.tutuluyor(); }));

    // A desktop that manages power goes by its own list alone.
    ASSERT_TRUE(masaustu.registerService(u"org.gnome.SessionManager"_s));
    // The name has an owner but no object answers yet. The log-in service alone could still give a
    // lock, yet that does not count as success here.
    EXPECT_FALSE(deneme::bekle(uyku.kilitAl(u"neden"_s))) << "the desktop refuses";
    SahteGnomeOturumu gnome;
    masaustu.registerObject(u"/org/gnome/SessionManager"_s, &gnome, QDBusConnection::ExportAllSlots);
    kilit = deneme::bekle(uyku.kilitAl(u"neden"_s));
    EXPECT_TRUE(kilit && servis.tutuluyor());
    EXPECT_EQ(gnome.tutulanlar, QList<uint>{41});
    EXPECT_EQ(gnome.istenen, 4u) << "suspend, and nothing else";
    kilit.reset();
    EXPECT_TRUE(deneme::dondur([&] { return gnome.tutulanlar.isEmpty() && !servis.tutuluyor(); }));
}
