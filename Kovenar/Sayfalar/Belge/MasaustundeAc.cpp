/*
 * Opens a saved file in the desktop's program for it, or shows it in its folder. belgeyiAc() lets
 * acilabilirBelgeMi() judge the name and the first bytes; what passes goes to xdg-open, the rest
 * to klasordeGoster(), which also steps in when the opener fails early. The file manager is asked
 * over the session bus. Results arrive as signals, so the application's event loop has to be
 * running.
 */
#include "Kovenar/Sayfalar/Belge/MasaustundeAc.h"

#include "Kovenar/Sayfalar/Belge/Indirilenler.h"
#include "KovenarTemel/Metin/Metin.h"

#include <QCoreApplication>
#include <QDBusConnection>
#include <QDBusMessage>
#include <QDBusPendingCallWatcher>
#include <QDeadlineTimer>
#include <QDesktopServices>
#include <QFileInfo>
#include <QMimeDatabase>
#include <QProcess>
#include <QUrl>

#include <algorithm>
#include <functional>

namespace kovenar::arayuz {

namespace {

constexpr int hemenMs = 10'000;

// Programs, what installs them, and links that lead elsewhere.
bool calisirMi(const QMimeType& tur)
{
    static const QStringList calisanlar =
        u"x-executable x-sharedlib x-desktop x-ms-dos-executable x-java-archive x-java-jnlp-file x-mswinurl "
        "x-msi x-rpm vnd.debian.binary-package vnd.flatpak vnd.flatpak.ref vnd.flatpak.repo vnd.snap"_s.split(
            u' ');
    // A type that descends from one in the list counts as well.
    return std::ranges::any_of(calisanlar,
                               [&](const QString& ad) { return tur.inherits(u"application/"_s + ad); });
}

bool sayfaMi(const QMimeType& tur)
{
    return tur.inherits(u"text/html"_s) || tur.inherits(u"application/xhtml+xml"_s) ||
           tur.inherits(u"application/x-mimearchive"_s);
}

// `acilmazsa`: the desktop has no program for it.
void masaustundeAc(const QUrl& adres, std::function<void()> acilmazsa)
{
    // Without an owner: what the opener has started outlives this program.
    auto* acici = new QProcess;
    acici->setProgram(u"xdg-open"_s);
    acici->setArguments({adres.toString(QUrl::FullyEncoded)});
    acici->setStandardOutputFile(QProcess::nullDevice());
    acici->setStandardErrorFile(QProcess::nullDevice());
    const QDeadlineTimer hemen(hemenMs);
    // A failure after 2 seconds calls `acilmazsa`; one after 30 seconds is ignored.
    const auto bitti = [acici, hemen, acilmazsa = std::move(acilmazsa)](bool acildi) {
        // Some openers stay as long as the program that they have found.
        if (!acildi && !hemen.hasExpired())
            acilmazsa();
        acici->deleteLater();
    };
    // A process that fails to start never emits finished(), and the other errors are passed over
    // below, so `bitti` runs once for a process.
    QObject::connect(acici, &QProcess::finished, qApp, [bitti](int kod) { bitti(kod == 0); });
    QObject::connect(acici, &QProcess::errorOccurred, qApp, [bitti](QProcess::ProcessError hata) {
        if (hata == QProcess::FailedToStart)
            bitti(false);
    });
    acici->start();
}

} // namespace

bool calistirilirAdMi(const QString& ad)
{
    // Several types can claim one file name, and a single one that runs is enough.
    return std::ranges::any_of(QMimeDatabase().mimeTypesForFileName(ad), calisirMi);
}

bool acilabilirBelgeMi(const QString& yol)
{
    const QMimeDatabase turler;
    QFile dosya(yol);
    // The name is judged before the file is opened. A file without an extension, or one that can't
    // be read, is refused and so ends up shown in its folder.
    if (dosyaUzantisi(yol).isEmpty() || calistirilirAdMi(yol) ||
        std::ranges::any_of(turler.mimeTypesForFileName(yol), sayfaMi) || !dosya.open(QIODevice::ReadOnly))
        return false;
    // Some desktops go by the content, whatever the name says.
    const QByteArray bas = dosya.read(4096);
    const QMimeType tur = turler.mimeTypeForData(bas);
    // "#!" and the ELF mark count only at the very beginning, but the launcher's heading anywhere
    // in these 4096 bytes, since comments may stand before it.
    return !bas.startsWith("#!") && !bas.startsWith("\177ELF") && !bas.contains("[Desktop Entry]") &&
           !calisirMi(tur) && !sayfaMi(tur);
}

void belgeyiAc(const QString& yol)
{
    if (acilabilirBelgeMi(yol))
        masaustundeAc(QUrl::fromLocalFile(yol), [yol] { klasordeGoster(yol); });
    else
        klasordeGoster(yol);
}

// Where no file manager can select the file, its folder is opened.
void klasordeGoster(const QString& yol)
{
    const QString yonetici = u"org.freedesktop.FileManager1"_s;
    auto cagri = QDBusMessage::createMethodCall(yonetici, u"/org/freedesktop/FileManager1"_s, yonetici,
                                                u"ShowItems"_s);
    cagri << QStringList{QUrl::fromLocalFile(yol).toString(QUrl::FullyEncoded)} << QString();
    const auto klasoruAc = [yol] { QDesktopServices::openUrl(QUrl::fromLocalFile(QFileInfo(yol).path())); };
    const auto veriyolu = QDBusConnection::sessionBus();
    if (!veriyolu.isConnected())
        return static_cast<void>(klasoruAc());
    // The call does not block. The application owns the watcher in case it quits before an answer
    // comes.
    auto* yanit = new QDBusPendingCallWatcher(veriyolu.asyncCall(cagri), qApp);
    QObject::connect(yanit, &QDBusPendingCallWatcher::finished, yanit, [yanit, klasoruAc] {
        if (yanit->isError())
            klasoruAc();
        yanit->deleteLater();
    });
}

} // namespace kovenar::arayuz
