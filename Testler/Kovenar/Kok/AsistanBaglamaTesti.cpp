/*
 * Connects assistants against a fake desktop: links go to a slot instead of real programs, and
 * commands go to a runner that answers xdg-mime and hangs on everything else. The first test
 * checks that the result tells whether a link was really taken, the second that a hanging tool is
 * given up by the clock.
 */
#include "Kovenar/Kok/AsistanBaglama.h"

#include "Testler/Ciftler/EkranElleri.h"
#include "Testler/Ciftler/ElleSaat.h"

#include <gtest/gtest.h>

#include <QDesktopServices>

using namespace kovenar;
using namespace kovenar::arayuz;
using namespace kovenar::deneme;

namespace {

const QUrl adres(u"https://kovenar.example/mcp"_s);

// A desktop without a program for Cursor's links, and with tools that never end.
class Masaustu : public hizmet::KomutCalistiriciPortu
{
public:
    Gorev<std::optional<QString>> bul(QString arac) override { co_return u"/bin/"_s + arac; }
    Gorev<hizmet::KomutCiktisi> calistir(QString program, QStringList argumanlar) override
    {
        if (program != u"xdg-mime")
            co_await Bekleyis<void>();
        // No output means that no program is registered for the scheme. Only a query ending in
        // "/cursor" gets that answer; other schemes get the name of a desktop file.
        co_return hizmet::KomutCiktisi{0, argumanlar.last().endsWith(u"/cursor") ? QString()
                                                                                 : u"acan.desktop\n"_s};
    }
};

// Takes links in the desktop's place: any slot will do.
class Acici : public QObject
{
    Q_OBJECT
public:
    QStringList semalar;
    Q_SLOT void ac(const QUrl& acilan) { semalar << acilan.scheme(); }
};

} // namespace

TEST(AsistanBaglama, ALinkThatNothingTakesIsNotToldAsOpened)
{
    Masaustu masaustu;
    ElleSaat saat;
    Acici acici;
    const QStringList semalar{u"cursor"_s, u"vscode"_s, u"https"_s};
    for (const QString& sema : semalar)
        QDesktopServices::setUrlHandler(sema, &acici, "ac");
    const auto bagla = [&](AsistanTuru tur) { return bekle(asistaniBagla(masaustu, saat, tur, adres)); };

    // The slot would take this link too, so the failure has to come from the empty xdg-mime
    // answer.
    EXPECT_TRUE(std::holds_alternative<BaglantiAcilamadi>(bagla(AsistanTuru::cursor)));
    EXPECT_TRUE(std::holds_alternative<DerinBaglantiAcildi>(bagla(AsistanTuru::vsCode)));
    EXPECT_TRUE(std::holds_alternative<KopyalandiVeAcildi>(bagla(AsistanTuru::claude)));
    // Without its first entry the list is vscode, https: the cursor link was never handed over.
    EXPECT_EQ(acici.semalar, semalar.mid(1));
    EXPECT_EQ(pano(), adres.toString());

    // Without such a slot the opening fails.
    QDesktopServices::setUrlHandler(u"https"_s, &acici, "yok");
    EXPECT_TRUE(std::holds_alternative<BaglantiAcilamadi>(bagla(AsistanTuru::chatgpt)));
    // URL handlers belong to the whole process and would otherwise reach into later tests.
    for (const QString& sema : semalar)
        QDesktopServices::unsetUrlHandler(sema);
}

TEST(AsistanBaglama, AToolThatNeverEndsIsGivenUp)
{
    Masaustu masaustu;
    ElleSaat saat;
    GorevKapsami kapsam;
    auto sonuc = kapsam.yurut(asistaniBagla(masaustu, saat, AsistanTuru::geminiCli, adres));
    // Lets the task reach its wait first, so that its time limit is counted from before the clock
    // moves.
    dondur();
    saat.ilerlet(120'000);
    EXPECT_FALSE(std::get<KomutCalisti>(bekle(std::move(sonuc))).basarili);
}

#include "AsistanBaglamaTesti.moc"
