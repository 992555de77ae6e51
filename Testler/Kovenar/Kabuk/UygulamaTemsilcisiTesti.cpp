/*
 * Checks the course of quitting with callbacks that note their calls: the documents are asked to
 * close, the program hides, the agent is stopped, and the end is reported as clean or forced. The
 * tests steer it through kapanir, the answer to the closing question, through durdu, which holds
 * the stop open until it is solved, and through a clock moved by hand. dondur lets the coroutines
 * run on between the steps. The last test stands apart and works on the login entry on disk.
 */
#include "Kovenar/Kabuk/UygulamaTemsilcisi.h"

#include "Deneme/Dongu.h"
#include "Kovenar/Model/OturumAcilisi.h"
#include "Testler/Ciftler/ElleSaat.h"

#include <gtest/gtest.h>

#include <QDir>
#include <QStandardPaths>
#include <QTemporaryDir>

using namespace kovenar;
using namespace kovenar::arayuz;
using namespace kovenar::deneme;

namespace {

Gorev<bool> yanitVer(bool yanit)
{
    co_return yanit;
}

Gorev<void> bekleyip(Bekleyis<void> bitti)
{
    co_await bitti;
}

class UygulamaTemsilcisiTesti : public testing::Test
{
protected:
    ElleSaat saat;
    QStringList olanlar;
    QList<bool> guncellemeler;
    bool kapanir = true;
    Bekleyis<void> durdu;
    // Declared last, so it is built after the members its callbacks write to and destroyed before
    // them.
    UygulamaTemsilcisi temsilci{
        {.belgeleriKapat =
             [this](bool sor) {
                 olanlar << (sor ? u"sor"_s : u"sorma"_s);
                 return yanitVer(kapanir);
             },
         .gizle = [this] { olanlar << u"gizle"_s; },
         .durdur =
             [this] {
                 olanlar << u"durdur"_s;
                 return bekleyip(durdu);
             },
         .bitir = [this](bool temiz) { olanlar << (temiz ? u"temiz"_s : u"zorla"_s); },
         .guncelle = [this](bool yeniden) { guncellemeler << yeniden; }},
        saat};
};

} // namespace

TEST_F(UygulamaTemsilcisiTesti, EndsOnceTheAgentHasStopped)
{
    temsilci.cikisIste(true);
    // A request made while the first is under way adds nothing: neither "sorma" nor a second
    // "gizle" appears.
    temsilci.cikisIste(false);
    dondur();
    EXPECT_EQ(olanlar, (QStringList{u"sor"_s, u"gizle"_s, u"durdur"_s}));
    durdu.coz();
    dondur();
    EXPECT_EQ(olanlar.last(), u"temiz");
}

TEST_F(UygulamaTemsilcisiTesti, RestartThatWasCalledOffIsForgotten)
{
    kapanir = false;
    // The second argument asks for a restart. The refusal must clear it, or the plain request
    // below would reach guncelle as true.
    temsilci.cikisIste(true, true);
    dondur();
    kapanir = true;
    temsilci.cikisIste(true);
    dondur();
    EXPECT_TRUE(guncellemeler.isEmpty());
    durdu.coz();
    dondur();
    EXPECT_EQ(guncellemeler, QList{false});
}

TEST_F(UygulamaTemsilcisiTesti, UserWithAnOpenDocumentGoesOnWorking)
{
    kapanir = false;
    temsilci.cikisIste(true);
    dondur();
    EXPECT_EQ(olanlar, QStringList{u"sor"_s});
    kapanir = true;
    temsilci.cikisIste(true);
    dondur();
    EXPECT_TRUE(olanlar.contains(u"gizle"_s));
}

TEST_F(UygulamaTemsilcisiTesti, HangingAgentDoesNotKeepTheProcess)
{
    temsilci.cikisIste(true);
    dondur();
    // durdu is never solved here, so only the 30 s on the manual clock can bring the end.
    saat.ilerlet(30'000);
    dondur();
    EXPECT_EQ(olanlar.last(), u"zorla");
}

TEST(OturumAcilisiTesti, IsReadBackFromTheDesktopsEntry)
{
    QTemporaryDir klasor;
    const QByteArray onceki = qgetenv("XDG_CONFIG_HOME");
    qputenv("XDG_CONFIG_HOME", klasor.path().toUtf8());
    EXPECT_FALSE(oturumAcilisindaBasliyorMu());
    EXPECT_EQ(oturumAcilisindaBaslatAyarla(true), std::nullopt);
    EXPECT_TRUE(oturumAcilisindaBasliyorMu());

    QFile girdi(klasor.filePath(u"autostart/kovenar.desktop"_s));
    // Writes an entry with the given program, runs the repair and returns what the file then
    // holds.
    const auto onarilinca = [&girdi](const QByteArray& program) {
        EXPECT_TRUE(girdi.open(QIODevice::WriteOnly | QIODevice::Truncate));
        girdi.write("[Desktop Entry]\nExec=" + program + "\n");
        girdi.close();
        oturumAcilisiniOnar();
        EXPECT_TRUE(girdi.open(QIODevice::ReadOnly));
        const QByteArray sonra = girdi.readAll();
        girdi.close();
        return sonra;
    };
    EXPECT_TRUE(onarilinca("\"/bin/sh\"").contains("/bin/sh"));
    EXPECT_FALSE(onarilinca("\"/silinen/kovenar\"").contains("/silinen")) << "the program was moved";
    // A bare name is looked up in the search path, so the expected result depends on the machine:
    // the line stays only where the program is found.
    EXPECT_EQ(onarilinca("kovenar").contains("Exec=kovenar\n"),
              !QStandardPaths::findExecutable(u"kovenar"_s).isEmpty())
        << "the package was removed";
    EXPECT_EQ(oturumAcilisindaBaslatAyarla(false), std::nullopt);
    EXPECT_EQ(oturumAcilisindaBaslatAyarla(false), std::nullopt);
    EXPECT_FALSE(oturumAcilisindaBasliyorMu());

    // Switching off has emptied the folder, so rmdir can remove it; a plain file under its name
    // then makes the next switching on fail.
    QDir(klasor.path()).rmdir(u"autostart"_s);
    QFile engel(klasor.filePath(u"autostart"_s));
    EXPECT_TRUE(engel.open(QIODevice::WriteOnly));
    EXPECT_TRUE(oturumAcilisindaBaslatAyarla(true)->startsWith(u"Oturum açılışı ayarlanamadı: "_s));
    // A null value means the variable was not set, so it is removed again instead of being set to
    // an empty text.
    onceki.isNull() ? qunsetenv("XDG_CONFIG_HOME") : qputenv("XDG_CONFIG_HOME", onceki);
}
