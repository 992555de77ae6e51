/*
 * Checks the secret stores: deletions that have to be finished later, the keyring's behaviour
 * across program runs, and text kept as bytes. SozluKasa is tested over a store that can be told
 * to refuse deletions. The keyring test starts its own program once per step, with KASA_ADIMI
 * choosing the function to run. Those steps share a keyring file, so yaz must come before oku.
 */
#include "KovenarAlan/KovenarHatasi.h"
#include "KovenarAltyapi/Depo/AnahtarZinciriKasasi.h"
#include "KovenarAltyapi/Depo/BellekKasasi.h"
#include "KovenarAltyapi/Depo/SirSilme.h"
#include "KovenarAltyapi/Depo/SozluKasa.h"
#include "Testler/Ciftler/InatciKasa.h"

#include <gtest/gtest.h>

#include <QCoreApplication>
#include <QProcess>
#include <QProcessEnvironment>
#include <QTemporaryDir>

#include <functional>
#include <thread>

using namespace kovenar;
using namespace kovenar::altyapi;

namespace {

// Four bytes: zero, 0xFF and the two of ğ. The length is given because the zero would end the
// text, and together they show that values need not be valid UTF-8.
const QByteArray sir("\x00\xffğ", 4);

// Leaves behind an overwritten value, an empty one and a deleted one for okuAdimi. Deleting a name
// that was never written is no error.
void yazAdimi()
{
    AnahtarZinciriKasasi kasa;
    EXPECT_EQ(kasa.oku(u"a"_s), std::nullopt);
    kasa.yaz("eski", u"a"_s);
    kasa.yaz(sir, u"a"_s);
    kasa.yaz({}, u"bos"_s);
    kasa.yaz("x", u"silinen"_s);
    kasa.sil(u"silinen"_s);
    kasa.sil(u"hicYok"_s);
    EXPECT_EQ(kasa.oku(u"a"_s), sir);
    EXPECT_EQ(kasa.oku(u"silinen"_s), std::nullopt);
}

void okuAdimi()
{
    AnahtarZinciriKasasi kasa;
    EXPECT_EQ(kasa.oku(u"a"_s), sir);
    // An empty secret exists and reads as empty, unlike the deleted one below, which gives
    // std::nullopt.
    EXPECT_EQ(kasa.oku(u"bos"_s), QByteArray(""));
    EXPECT_EQ(kasa.oku(u"silinen"_s), std::nullopt);
    // Another service name does not see this one's secrets.
    EXPECT_EQ(AnahtarZinciriKasasi(u"baska"_s).oku(u"a"_s), std::nullopt);
    // From memory: the file is gone.
    ASSERT_TRUE(QFile::remove(qEnvironmentVariable("SECRET_FILE_TEST_PATH")));
    EXPECT_EQ(kasa.oku(u"a"_s), sir);
}

// Reading, writing and deleting must each report a missing keyring in the same way, not pass it
// off as an absent secret.
void anahtarliksizAdim()
{
    AnahtarZinciriKasasi kasa;
    const std::function<void()> islemler[] = {[&] { kasa.oku(u"a"_s); }, [&] { kasa.yaz("x", u"a"_s); },
                                              [&] { kasa.sil(u"a"_s); }};
    for (const auto& islem : islemler) {
        try {
            islem();
            ADD_FAILURE() << "no error";
        } catch (const KovenarHatasi& hata) {
            EXPECT_EQ(hata.kod, u"NO_DPAPI"_s);
            EXPECT_EQ(hata.httpDurum, 503);
            EXPECT_TRUE(hata.ileti.contains(u"gnome-keyring"));
        }
    }
}

} // namespace

TEST(SozluKasa, FinishesARefusedDeletionOverARestartBeforeItReadsAnything)
{
    deneme::InatciKasa asil;
    const QTemporaryDir klasor;
    const QString dosya = klasor.filePath(u"silinecekler"_s);
    // Runs the step on another thread and waits for it, so the checks that follow see its result.
    const auto baskaParcacikta = [](const std::function<void()>& islem) { std::thread(islem).join(); };
    {
        SozluKasa kasa(asil, dosya);
        kasa.yaz("1", u"a"_s);
        kasa.yaz("2", u"b"_s);
        asil.silmez = true;
        kasa.sil(u"a"_s);
        kasa.sil(u"b"_s);
        // The secret still lies in the underlying store, but must already read as gone.
        EXPECT_EQ(kasa.oku(u"a"_s), std::nullopt);
        // A new value cancels the pending deletion of b; otherwise the restart would destroy it.
        kasa.yaz("yeni", u"b"_s);
    }
    // A new object on the same file stands for the restarted program, so what it knows of the
    // deletions comes from that file.
    SozluKasa kasa(asil, dosya);
    EXPECT_EQ(kasa.oku(u"a"_s), std::nullopt);
    EXPECT_EQ(asil.oku(u"a"_s), "1");
    asil.silmez = false;
    // Once deletions work again, reading an unrelated name carries out the pending one.
    baskaParcacikta([&] { kasa.oku(u"c"_s); });
    EXPECT_EQ(asil.oku(u"a"_s), std::nullopt);
    EXPECT_EQ(kasa.oku(u"b"_s), "yeni");

    // A promise that cannot be kept over a restart is none.
    asil.silmez = true;
    // /dev/null is no folder, so the note cannot be written and sil has to throw.
    SozluKasa yazilamayan(asil, u"/dev/null/x"_s);
    EXPECT_THROW(yazilamayan.sil(u"b"_s), KovenarHatasi);
}

// Every step is a program run of its own: the library reads its surroundings once.
TEST(AnahtarZinciriKasasi, YenidenBaslatmadanSonraDaBilir)
{
    // Set only in the runs started below, which do their one step and return.
    const QByteArray adim = qgetenv("KASA_ADIMI");
    if (!adim.isEmpty())
        return adim == "yaz" ? yazAdimi() : adim == "oku" ? okuAdimi() : anahtarliksizAdim();

    const QTemporaryDir gecici;
    auto ortam = QProcessEnvironment::systemEnvironment();
    // Points to a socket that does not exist, so no run can reach the user's keyring.
    ortam.insert(u"DBUS_SESSION_BUS_ADDRESS"_s, u"unix:path=/olmayan"_s);
    // The environment is captured by reference, so variables added between the calls reach the
    // later runs.
    const auto calistir = [&ortam](const QString& ad) {
        ortam.insert(u"KASA_ADIMI"_s, ad);
        QProcess program;
        program.setProcessEnvironment(ortam);
        program.setProcessChannelMode(QProcess::MergedChannels);
        program.start(QCoreApplication::applicationFilePath(),
                      {u"--gtest_filter=AnahtarZinciriKasasi.YenidenBaslatmadanSonraDaBilir"_s});
        EXPECT_TRUE(program.waitForFinished());
        EXPECT_EQ(program.exitCode(), 0) << program.readAll().constData();
    };
    // Comes first, while SECRET_BACKEND is not yet set here and the bus address leads nowhere.
    calistir(u"anahtarliksiz"_s);
    ortam.insert(u"SECRET_BACKEND"_s, u"file"_s);
    ortam.insert(u"SECRET_FILE_TEST_PATH"_s, gecici.filePath(u"anahtarlik"_s));
    ortam.insert(u"SECRET_FILE_TEST_PASSWORD"_s, u"deneme"_s);
    calistir(u"yaz"_s);
    calistir(u"oku"_s);
}

TEST(KasaPortu, MetniBaytOlarakSaklar)
{
    BellekKasasi kasa;
    EXPECT_EQ(kasa.metinOku(u"a"_s), std::nullopt);
    kasa.metinYaz(u"ğüşİ"_s, u"a"_s);
    EXPECT_EQ(kasa.metinOku(u"a"_s), u"ğüşİ"_s);
    // A byte that is not UTF-8 becomes U+FFFD when read as text, and the read still gives a value.
    kasa.yaz("a\xff", u"a"_s);
    EXPECT_EQ(kasa.metinOku(u"a"_s), u"a\ufffd"_s);
    EXPECT_TRUE(sirriSil(kasa, u"a"_s));
    EXPECT_EQ(kasa.metinOku(u"a"_s), std::nullopt);
}
