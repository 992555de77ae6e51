// The program of the trial run, as a newcomer meets it.
#include "AjanTesti.h"

#include <QProcess>

using namespace kovenar;

namespace {

class ProgramTesti : public ::testing::Test
{
protected:
    // On its terminal somebody approves every pairing.
    void baslat()
    {
        auto ortam = QProcessEnvironment::systemEnvironment();
        for (const auto& ad : {u"DISPLAY"_s, u"WAYLAND_DISPLAY"_s})
            ortam.remove(ad);
        program.setProcessEnvironment(ortam);
        program.setProcessChannelMode(QProcess::MergedChannels);
        // The program's output and the shell commands run side by side, so pairing questions are
        // answered here, from the event loop, while kabukta() waits.
        QObject::connect(&program, &QProcess::readyRead, &program, [this] {
            const auto yeni = program.readAll();
            cikti += yeni;
            if (yeni.contains("[e/h]"))
                program.write("e\n");
        });
        program.start(QStringLiteral(DENEME_PROGRAMI),
                      {u"--klasor"_s, dunya(), u"--port"_s, QString::number(port)});
        ASSERT_TRUE(olana([&] { return cikti.contains("Yerel API"); })) << cikti.constData();
    }
    // Clearing cikti matters for a restart: baslat() waits for "Yerel API" in it and would
    // otherwise be satisfied by the text of the dead process.
    void oldur()
    {
        program.kill();
        ASSERT_TRUE(olana([&] { return program.state() == QProcess::NotRunning; }));
        cikti.clear();
    }
    QString dunya() const { return klasor.filePath(u"dunya"_s); }

    // The commands of the README, at this test's port and folder.
    QString beniokuKomutlari() const
    {
        // The first section() keeps what follows the first sh fence, the second cuts at the
        // closing fence: "a ```sh\nX``` b" becomes "X``` b", then "X". Later blocks are not run.
        QFile dosya(QStringLiteral(BENIOKU));
        EXPECT_TRUE(dosya.open(QIODevice::ReadOnly));
        return QString::fromUtf8(dosya.readAll())
            .section(u"```sh\n"_s, 1, 1)
            .section(u"```"_s, 0, 0)
            .replace(u"7373"_s, QString::number(port))
            .replace(u"build/deneme-dunyasi"_s, dunya());
    }
    QByteArray kabukta(const QString& komutlar)
    {
        QProcess kabuk;
        kabuk.setWorkingDirectory(klasor.path());
        kabuk.setProcessChannelMode(QProcess::MergedChannels);
        kabuk.start(u"bash"_s, {u"-c"_s, komutlar});
        EXPECT_TRUE(olana([&] { return kabuk.state() == QProcess::NotRunning; }));
        return kabuk.readAll();
    }

    // Declared before `program`, so the folder is deleted after the child process has been killed.
    const QTemporaryDir klasor;
    const int port = bosPort();
    QByteArray cikti;
    QProcess program;
};

} // namespace

TEST_F(ProgramTesti, PairsSignsAndIsFoundAgainAfterACrash)
{
    baslat();
    // The README's commands leave the key in a shell variable that dies with this shell, so it is
    // saved for the later ones. printf adds no newline, and the log check at the end gets the
    // exact key.
    const auto sonuc = kabukta(beniokuKomutlari() + u"\nprintf %s \"$anahtar\" > anahtar"_s);
    EXPECT_TRUE(sonuc.contains("DENİZ ÖRNEK")) << sonuc.constData();
    EXPECT_TRUE(sonuc.contains("merhaba")) << sonuc.constData();
    EXPECT_TRUE(sonuc.contains("CMS Verification successful")) << sonuc.constData();

    const QString belirtec = u"deneme-belirteci-0"_s;
    const QString cagri =
        u"curl -s -H \"authorization: Bearer $(cat anahtar)\" http://127.0.0.1:%1"_s.arg(port);
    EXPECT_TRUE(kabukta(cagri + u"/rele/belirtec -d '{\"belirtec\":\"%1\"}'"_s.arg(belirtec))
                    .contains("\"ok\":true"));
    // Killed straight after the token was accepted: key and token must both be stored already, as
    // the second run is asked with the old key and has to report the account as connected.
    oldur();
    baslat();
    const auto saglik = kabukta(cagri + u"/health"_s);
    EXPECT_TRUE(saglik.contains("\"bagli\":true")) << saglik.constData();
    oldur();

    QFile anahtar(klasor.filePath(u"anahtar"_s));
    ASSERT_TRUE(anahtar.open(QIODevice::ReadOnly));
    gunluguDenetle(dunya() + u"/durum/Kovenar/ajan.log"_s,
                   {belirtec, QString::fromLatin1(anahtar.readAll()), u"123456"_s});
}
