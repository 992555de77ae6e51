#include "Kovenar/Sayfalar/Belge/MasaustundeAc.h"

#include "Kovenar/Sayfalar/Belge/Indirilenler.h"
#include "KovenarTemel/Metin/Metin.h"

#include <QCoreApplication>
#include <QDBusConnection>
#include <QDBusMessage>
#include <QDBusPendingCallWatcher>
#include <QDesktopServices>
#include <QFileInfo>
#include <QMimeDatabase>
#include <QUrl>

#include <algorithm>

namespace kovenar::arayuz {

namespace {

// Programs, what installs them, and links that lead elsewhere.
bool calisirMi(const QMimeType& tur)
{
    static const QStringList calisanlar =
        u"x-executable x-sharedlib x-desktop x-ms-dos-executable x-java-archive x-java-jnlp-file x-mswinurl "
        "x-msi x-rpm vnd.debian.binary-package vnd.flatpak vnd.flatpak.ref vnd.flatpak.repo vnd.snap"_s.split(
            u' ');
    return std::ranges::any_of(calisanlar,
                               [&](const QString& ad) { return tur.inherits(u"application/"_s + ad); });
}

bool sayfaMi(const QMimeType& tur)
{
    return tur.inherits(u"text/html"_s) || tur.inherits(u"application/xhtml+xml"_s) ||
           tur.inherits(u"application/x-mimearchive"_s);
}

} // namespace

bool calistirilirAdMi(const QString& ad)
{
    return std::ranges::any_of(QMimeDatabase().mimeTypesForFileName(ad), calisirMi);
}

bool acilabilirBelgeMi(const QString& yol)
{
    const QMimeDatabase turler;
    QFile dosya(yol);
    if (dosyaUzantisi(yol).isEmpty() || calistirilirAdMi(yol) ||
        std::ranges::any_of(turler.mimeTypesForFileName(yol), sayfaMi) || !dosya.open(QIODevice::ReadOnly))
        return false;
    // Some desktops go by the content, whatever the name says.
    const QByteArray bas = dosya.read(4096);
    const QMimeType tur = turler.mimeTypeForData(bas);
    return !bas.startsWith("#!") && !bas.startsWith("\177ELF") && !bas.contains("[Desktop Entry]") &&
           !calisirMi(tur) && !sayfaMi(tur);
}

void belgeyiAc(const QString& yol)
{
    if (acilabilirBelgeMi(yol))
        QDesktopServices::openUrl(QUrl::fromLocalFile(yol));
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
    auto* yanit = new QDBusPendingCallWatcher(veriyolu.asyncCall(cagri), qApp);
    QObject::connect(yanit, &QDBusPendingCallWatcher::finished, yanit, [yanit, klasoruAc] {
        if (yanit->isError())
            klasoruAc();
        yanit->deleteLater();
    });
}

} // namespace kovenar::arayuz
