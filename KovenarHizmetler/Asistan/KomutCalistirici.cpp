/*
 * Finds a command-line tool and runs it as a child process, giving back its exit code and output.
 * bul tries known folders first and then asks the user's login shell through calistir, where a
 * shell that won't start just means not found. calistir turns QProcess's signals into one awaited
 * result.
 */
#include "KovenarHizmetler/Asistan/KomutCalistirici.h"

#include "KovenarAlan/KovenarHatasi.h"
#include "KovenarTemel/Gorev/Bekleyis.h"

#include <QDir>
#include <QFileInfo>
#include <QProcess>

namespace kovenar::hizmet {

namespace {

// The first hit wins, so the order of the folders is their precedence.
std::optional<QString> klasorlerde(const QString& arac, const QStringList& klasorler)
{
    for (const QString& klasor : klasorler) {
        const QFileInfo dosya(klasor + u'/' + arac);
        if (dosya.isFile() && dosya.isExecutable())
            return dosya.filePath();
    }
    return std::nullopt;
}

} // namespace

Gorev<std::optional<QString>> SurecKomutCalistirici::bul(QString arac)
{
    // Returns even when the tool isn't there: the other folders and the shell are not tried.
    if (const auto tek = qEnvironmentVariable("TZ_ARAC_KLASORU"); !tek.isEmpty())
        co_return klasorlerde(arac, {tek});
    const auto ev = QDir::homePath();
    if (const auto yol = klasorlerde(arac, {ev + u"/.local/bin"_s, ev + u"/.claude/local"_s,
                                            u"/opt/homebrew/bin"_s, u"/usr/local/bin"_s,
                                            ev + u"/.npm-global/bin"_s, ev + u"/.bun/bin"_s, u"/usr/bin"_s}))
        co_return yol;
    // Tools that only the user's own shell set-up puts on the path.
    const auto kabuk = qEnvironmentVariable("SHELL", u"/bin/sh"_s);
    try {
        const auto sonuc = co_await calistir(kabuk, {u"-lc"_s, u"command -v "_s + arac});
        // For a builtin or an alias the shell prints no path, hence the test for a leading slash.
        const auto yol = sonuc.cikti.trimmed();
        if (sonuc.cikisKodu == 0 && yol.startsWith(u'/'))
            co_return yol;
    } catch (const KovenarHatasi&) {
    }
    co_return std::nullopt;
}

Gorev<KomutCiktisi> SurecKomutCalistirici::calistir(QString program, QStringList argumanlar)
{
    const Bekleyis<KomutCiktisi> bitti;
    QProcess surec;
    surec.setProcessChannelMode(QProcess::MergedChannels);
    QObject::connect(&surec, &QProcess::finished, &surec,
                     [&surec, bitti](int kod, QProcess::ExitStatus durum) {
                         // After a crash the exit code means nothing, so -1 stands for it.
                         bitti.coz(KomutCiktisi{durum == QProcess::NormalExit ? kod : -1,
                                                QString::fromUtf8(surec.readAll())});
                     });
    QObject::connect(&surec, &QProcess::errorOccurred, &surec, [&surec, bitti](QProcess::ProcessError hata) {
        // Other errors don't settle the wait here; a crash, for one, is still followed by
        // finished.
        if (hata == QProcess::FailedToStart)
            bitti.hataVer(KovenarHatasi(u"KOMUT_BASLAMADI"_s, surec.errorString(), 500));
    });
    // A script's interpreter lies beside it, in a folder that the desktop's session may not know.
    if (const QFileInfo dosya(program); dosya.isAbsolute()) {
        auto ortam = QProcessEnvironment::systemEnvironment();
        // For /opt/homebrew/bin/x the path begins with /opt/homebrew/bin. It must be set before
        // the start.
        ortam.insert(u"PATH"_s, dosya.path() + u':' + ortam.value(u"PATH"_s, u"/usr/bin:/bin"_s));
        surec.setProcessEnvironment(ortam);
    }
    surec.start(program, argumanlar);
    // A tool that reads its input gets end of file instead of waiting for ever.
    surec.closeWriteChannel();
    co_return co_await bitti;
}

} // namespace kovenar::hizmet
