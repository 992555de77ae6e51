/*
 * Checks how the first start in a folder becomes the instance that listens, and how a later one
 * hands its request over, gives up waiting, or takes the folder once the first has gone. Each test
 * has its own temporary folder, passed for both constructor arguments, so the lock and the socket
 * lie side by side. Later starts run on a worker thread while the test's thread waits in bekle,
 * where the first instance can still answer.
 */
#include "Kovenar/Kabuk/TekOrnek.h"

#include "Deneme/Dongu.h"
#include "KovenarTemel/Gorev/GorevAraclari.h"

#include <gtest/gtest.h>

#include <QFile>
#include <QLocalSocket>
#include <QSemaphore>
#include <QTemporaryDir>
#include <QTimer>

#include <sys/file.h>

using namespace kovenar;
using namespace kovenar::arayuz;
using namespace kovenar::deneme;
using Sonuc = TekOrnek::Sonuc;

namespace {

class TekOrnekTesti : public testing::Test
{
protected:
    // The later start is another process: here another thread.
    Gorev<Sonuc> sonrakiBaslangic(AcilisIstegi istek, int enCokMs = 5000)
    {
        // Copied to a local so that the lambda holds the path itself; naming klasor inside it
        // would capture this and read the fixture from the other thread.
        const QString yer = klasor.path();
        return arkaPlanda([=] { return TekOrnek(yer, yer).basla(istek, enCokMs); });
    }

    QTemporaryDir klasor;
};

} // namespace

TEST_F(TekOrnekTesti, LaterStartHandsOverItsLinksAndFiles)
{
    TekOrnek ilk(klasor.path(), klasor.path());
    QList<AcilisIstegi> gelenler;
    QObject::connect(&ilk, &TekOrnek::istekGeldi, &ilk, [&](const AcilisIstegi& i) { gelenler.append(i); });
    ASSERT_EQ(ilk.basla({}), Sonuc::ilk);
    const AcilisIstegi istek{{u"kovenar://ac?sayfa=tebligat"_s}, {u"/belgeler/Dilekçe ğ.udf"_s}, u"jeton"_s};
    EXPECT_EQ(bekle(sonrakiBaslangic(istek)), Sonuc::devredildi);
    EXPECT_EQ(gelenler, QList{istek});

    // A stranger on the socket sends a number where a list belongs. It is disconnected without a
    // reply, and gelenler stays at the one request from before.
    QLocalSocket yabanci;
    yabanci.connectToServer(klasor.path() + u'/' +
                            QDir(klasor.path()).entryList({u"*.sock"_s}, QDir::System)[0]);
    yabanci.write("{\"adresler\": 5}\n");
    EXPECT_TRUE(dondur([&] { return yabanci.state() == QLocalSocket::UnconnectedState; }));
    EXPECT_EQ(yabanci.readAll(), "");
    EXPECT_EQ(gelenler.size(), 1);
}

TEST_F(TekOrnekTesti, LaterStartDoesNotWaitForItsDocumentToBeRead)
{
    TekOrnek ilk(klasor.path(), klasor.path());
    ASSERT_EQ(ilk.basla({}), Sonuc::ilk);
    QSemaphore devredildi;
    bool okurken = false;
    // The slot blocks the first instance until the later start has returned. Were the answer sent
    // only after the slot, tryAcquire would run out after 4 s, within the later start's 5 s, and
    // okurken would be false.
    QObject::connect(&ilk, &TekOrnek::istekGeldi, &ilk, [&] { okurken = devredildi.tryAcquire(1, 4000); });
    const auto sonraki = [yer = klasor.path(), &devredildi] {
        const Sonuc sonuc = TekOrnek(yer, yer).basla({{}, {u"/belgeler/tarama.udf"_s}, {}}, 5000);
        devredildi.release();
        return sonuc;
    };
    EXPECT_EQ(bekle(arkaPlanda(sonraki)), Sonuc::devredildi);
    EXPECT_TRUE(okurken);
}

TEST_F(TekOrnekTesti, StartWaitsForACopyThatQuits)
{
    auto ilk = std::make_unique<TekOrnek>(klasor.path(), klasor.path());
    ASSERT_EQ(ilk->basla({}), Sonuc::ilk);
    // No longer listening, ilk still keeps the folder: a start that waits 500 ms gets yanitYok,
    // while one with the default 5 s outlasts the reset after 300 ms.
    ilk->dinlemeyiBirak();
    EXPECT_EQ(bekle(sonrakiBaslangic({}, 500)), Sonuc::yanitYok);
    QTimer::singleShot(300, [&] { ilk.reset(); });
    EXPECT_EQ(bekle(sonrakiBaslangic({})), Sonuc::ilk);
}

TEST_F(TekOrnekTesti, FolderCopiedFromARunningComputerOpensHereWhenTheUserSaysSo)
{
    const QString dosya = klasor.filePath(u"kovenar.kilit"_s);
    for (const QByteArray& bilgisayar : {QByteArray("eski-bilgisayar\n"),
                                         QSysInfo::machineHostName().toUtf8() + "\n0123456789abcdef\nb\n"}) {
        QFile kilit(dosya);
        ASSERT_TRUE(kilit.open(QIODevice::WriteOnly));
        kilit.write("1\nkovenar\n" + bilgisayar);
        kilit.close();
        TekOrnek tek(klasor.path(), klasor.path());
        ASSERT_EQ(tek.basla({}, 500), Sonuc::baskaBilgisayarda);
        EXPECT_EQ(tek.kilitleyen().toUtf8(), bilgisayar.split('\n')[0]);
        EXPECT_TRUE(tek.kilidiKaldir());
        EXPECT_EQ(tek.basla({}, 500), Sonuc::ilk);
    }
}

// After a power cut the lock may be empty; while its program runs it is held all the same.
TEST_F(TekOrnekTesti, LockThatNamesNobodyKeepsOutOnlyWhileSomebodyHoldsIt)
{
    QFile kilit(klasor.filePath(u"kovenar.kilit"_s));
    ASSERT_TRUE(kilit.open(QIODevice::WriteOnly));
    // flock belongs to the open file, so it keeps out another open of the same file even within
    // one process; close() releases it.
    ASSERT_EQ(::flock(kilit.handle(), LOCK_EX), 0);
    TekOrnek tek(klasor.path(), klasor.path());
    EXPECT_EQ(tek.basla({}, 700), Sonuc::yanitYok);
    kilit.close();
    EXPECT_EQ(tek.basla({}, 3000), Sonuc::ilk);
}

TEST_F(TekOrnekTesti, ArgumentsAreSortedByWhatTheyAre)
{
    const QString belge = klasor.filePath(u"kovenar:belge.udf"_s);
    QFile(belge).open(QIODevice::WriteOnly);
    // Scheme case does not matter and the address stays as typed; a file link is decoded even if
    // its file is missing; the option and the foreign link end up in neither list.
    const auto istek = AcilisIstegi::oku(
        {belge, u"KOVENAR://ac"_s, u"file:///yok/a%20b.udf"_s, u"--ayar"_s, u"https://ornek.example"_s});
    EXPECT_EQ(istek.adresler, QStringList{u"KOVENAR://ac"_s});
    EXPECT_EQ(istek.dosyalar, (QStringList{belge, u"/yok/a b.udf"_s}));
}
