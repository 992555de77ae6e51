#include "KovenarHizmetler/Asistan/KomutCalistirici.h"

#include "KovenarAlan/KovenarHatasi.h"
#include "KovenarTemel/Gorev/Bekleyis.h"

#include <QDir>
#include <QFileInfo>
#include <QProcess>

namespace kovenar::hizmet {

Gorev<std::optional<QString>> SurecKomutCalistirici::bul(QString arac)
{
    const auto ev = QDir::homePath();
    for (const auto& klasor :
         {ev + u"/.local/bin"_s, ev + u"/.claude/local"_s, u"/opt/homebrew/bin"_s, u"/usr/local/bin"_s,
          ev + u"/.npm-global/bin"_s, ev + u"/.bun/bin"_s, u"/usr/bin"_s}) {
        const QFileInfo dosya(klasor + u'/' + arac);
        if (dosya.isFile() && dosya.isExecutable())
            co_return dosya.filePath();
    }
    // Tools that only the user's own shell set-up puts on the path.
    const auto kabuk = qEnvironmentVariable("SHELL", u"/bin/sh"_s);
    try {
        const auto sonuc = co_await calistir(kabuk, {u"-lc"_s, u"command -v "_s + arac});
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
                         bitti.coz(KomutCiktisi{durum == QProcess::NormalExit ? kod : -1,
                                                QString::fromUtf8(surec.readAll())});
                     });
    QObject::connect(&surec, &QProcess::errorOccurred, &surec, [&surec, bitti](QProcess::ProcessError hata) {
        if (hata == QProcess::FailedToStart)
            bitti.hataVer(KovenarHatasi(u"KOMUT_BASLAMADI"_s, surec.errorString(), 500));
    });
    surec.start(program, argumanlar);
    surec.closeWriteChannel();
    co_return co_await bitti;
}

} // namespace kovenar::hizmet
