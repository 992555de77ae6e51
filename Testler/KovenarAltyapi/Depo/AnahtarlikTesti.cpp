/*
 * Runs the keyring store against a real gnome-keyring that is in turn locked, stalled, resumed and
 * restarted. The test starts its own program again inside a private session bus, and the variable
 * KENDI_OTURUMU tells the inner run from the outer one. The inner run then works through
 * kendiOturumunda, whose steps build on each other: the secret written early is the one later
 * read, locked away and deleted. Files in the temporary home carry signs between the processes.
 */
#include "Deneme/Dongu.h"
#include "KovenarAlan/Portlar.h"
#include "KovenarAltyapi/Depo/AnahtarZinciriKasasi.h"
#include "KovenarAltyapi/Depo/SozluKasa.h"

#include <gtest/gtest.h>

#include <QDir>
#include <QProcess>
#include <QTemporaryDir>
#include <QTimer>

#include <csignal>
#include <thread>

using namespace kovenar;
using altyapi::AnahtarZinciriKasasi;
using altyapi::SozluKasa;
using deneme::dondur;

namespace {

// Returns the error's message, or an empty text if the read went through. A missing secret also
// gives an empty text, because the value is not looked at.
QString hatasi(AnahtarZinciriKasasi& kasa, const QString& ad)
{
    try {
        kasa.oku(ad);
        return {};
    } catch (const KovenarHatasi& hata) {
        return hata.ileti;
    }
}

// Returns the exit code of dbus-send, which is 0 once the service has replied.
int servisiCagir(const QStringList& cagri)
{
    return QProcess::execute(u"dbus-send"_s,
                             QStringList{u"--session"_s, u"--print-reply"_s,
                                         u"--dest=org.freedesktop.secrets"_s, u"/org/freedesktop/secrets"_s} +
                                 cagri);
}

// The daemon reads the password from its input up to the end, so the channel must be closed after
// writing. With acik false it is started without --unlock. The ping is repeated because the
// process runs before it can answer on the bus.
void baslat(QProcess& servis, bool acik = true)
{
    QStringList secenekler{u"--foreground"_s, u"--components=secrets"_s};
    if (acik)
        secenekler.append(u"--unlock"_s);
    servis.start(u"gnome-keyring-daemon"_s, secenekler);
    servis.write("parola");
    servis.closeWriteChannel();
    const QStringList yokla{u"org.freedesktop.DBus.Peer.Ping"_s};
    ASSERT_TRUE(dondur([&] { return servisiCagir(yokla) == 0; }, 30'000));
}

// HOME is the outer run's temporary folder, so this finds the file that the fake prompter touches.
QString evde(const QString& ad)
{
    return qEnvironmentVariable("HOME") + u'/' + ad;
}

void kendiOturumunda()
{
    QTimer nabiz;
    nabiz.start(50);
    QProcess servis;
    baslat(servis, false);
    EXPECT_THROW(AnahtarZinciriKasasi().sormadanYaz("anahtar", u"a"_s), KovenarHatasi);
    // The write has to fail without a prompt, so the prompter's file must still be missing after
    // the wait.
    EXPECT_FALSE(dondur([] { return QFile::exists(evde(u"soruldu"_s)); }, 2'000)) << "asked amid her typing";
    servis.kill();
    servis.waitForFinished();

    baslat(servis);
    AnahtarZinciriKasasi().yaz("sır", u"a"_s);

    // SIGSTOP freezes the daemon without ending it: it keeps its name on the bus but no longer
    // replies, which is different from having no keyring.
    AnahtarZinciriKasasi kasa;
    ::kill(pid_t(servis.processId()), SIGSTOP);
    EXPECT_TRUE(hatasi(kasa, u"a"_s).contains(u"yanıt vermiyor"));
    // Were each of them to wait, the test's time would be over.
    for (int i = 0; i < 100; ++i)
        EXPECT_FALSE(hatasi(kasa, u"b"_s).isEmpty());
    ::kill(pid_t(servis.processId()), SIGCONT);
    // The same object must recover after SIGCONT, so an earlier timeout may not condemn it for
    // good.
    ASSERT_TRUE(dondur([&] { return hatasi(kasa, u"a"_s).isEmpty(); }, 30'000));
    EXPECT_EQ(kasa.oku(u"a"_s), "sır");

    ASSERT_EQ(servisiCagir({u"org.freedesktop.Secret.Service.Lock"_s,
                            u"array:objpath:/org/freedesktop/secrets/collection/login"_s}),
              0);
    // The desktop is asked, and nobody answers. The program ends meanwhile.
    {
        AnahtarZinciriKasasi kilitli;
        EXPECT_TRUE(hatasi(kilitli, u"a"_s).contains(u"kilitli"));
        // The prompter is started in the background after the read has already failed, hence the
        // wait for its file.
        EXPECT_TRUE(dondur([] { return QFile::exists(evde(u"soruldu"_s)); }, 30'000));
        // The keyring cannot delete while locked, so the name is noted in the file, which outlives
        // both objects.
        SozluKasa(kilitli, evde(u"silinecekler"_s)).sil(u"a"_s);
    }
    // False means that the daemon was still running after a second.
    EXPECT_FALSE(servis.waitForFinished(1'000)) << "the user's keyring went down with the program";
    servis.kill();
    servis.waitForFinished();

    // What was deleted behind the lock goes once it is open.
    baslat(servis);
    AnahtarZinciriKasasi acik;
    // Read past SozluKasa, the secret is still there, which proves that the deletion was only
    // noted.
    EXPECT_EQ(AnahtarZinciriKasasi().oku(u"a"_s), "sır");
    // Reading b, which was never written, is enough to carry out the noted deletion of a.
    std::thread([&] { SozluKasa(acik, evde(u"silinecekler"_s)).oku(u"b"_s); }).join();
    EXPECT_EQ(AnahtarZinciriKasasi().oku(u"a"_s), std::nullopt);
    servis.kill();
    servis.waitForFinished();
}

void yaz(const QString& yol, const QString& metin)
{
    QFile dosya(yol);
    ASSERT_TRUE(dosya.open(QIODevice::WriteOnly));
    dosya.write(metin.toUtf8());
}

} // namespace

// Against a real keyring, on a session bus of its own whose password prompt never comes up.
TEST(Anahtarlik, neitherAStalledNorALockedOneHoldsTheProgram)
{
    if (qEnvironmentVariableIsSet("KENDI_OTURUMU"))
        return kendiOturumunda();

    const QTemporaryDir ev;
    // Takes the place of the real password prompt: it leaves the file soruldu and then sleeps
    // without claiming its bus name. Its closed outputs keep it from holding the pipe that the
    // outer run reads.
    yaz(ev.filePath(u"org.gnome.keyring.SystemPrompter.service"_s),
        u"[D-BUS Service]\nName=org.gnome.keyring.SystemPrompter\nExec=/bin/sh -c 'touch %1/soruldu; exec sleep 15 >&- 2>&-'\n"_s
            .arg(ev.path()));
    // The only service folder is the temporary one, so the bus cannot start an installed prompter
    // or keyring.
    yaz(ev.filePath(u"yol.conf"_s),
        u"<busconfig><type>session</type><listen>unix:dir=%1</listen><servicedir>%1</servicedir><policy "
        u"context='default'>"
        "<allow send_destination='*'/><allow receive_sender='*'/><allow own='*'/></policy></busconfig>"_s.arg(
            ev.path()));
    // Starts from an empty environment, so the inner run knows nothing of the user's bus, display
    // or home.
    QProcessEnvironment ortam;
    ortam.insert(u"PATH"_s, qEnvironmentVariable("PATH"));
    for (const QString& ad : {u"HOME"_s, u"XDG_RUNTIME_DIR"_s, u"KENDI_OTURUMU"_s})
        ortam.insert(ad, ev.path());
    QProcess oturum;
    oturum.setProcessEnvironment(ortam);
    oturum.setProcessChannelMode(QProcess::MergedChannels);
    oturum.start(u"dbus-run-session"_s,
                 {u"--config-file="_s + ev.filePath(u"yol.conf"_s), u"--"_s,
                  QCoreApplication::applicationFilePath(), u"--gtest_filter=Anahtarlik.*"_s});
    ASSERT_TRUE(oturum.waitForFinished(100'000));
    EXPECT_EQ(oturum.exitCode(), 0) << oturum.readAll().constData();
}
