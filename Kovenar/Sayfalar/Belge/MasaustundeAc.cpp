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

bool calisirMi(const QMimeType& tur)
{
    static const QStringList calisanlar{u"application/x-executable"_s, u"application/x-sharedlib"_s,
                                        u"application/x-desktop"_s, u"application/x-ms-dos-executable"_s,
                                        u"application/x-java-archive"_s};
    return std::ranges::any_of(calisanlar, [&](const QString& ad) { return tur.inherits(ad); });
}

} // namespace

bool calistirilirAdMi(const QString& ad)
{
    return std::ranges::any_of(QMimeDatabase().mimeTypesForFileName(ad), calisirMi);
}

bool acilabilirBelgeMi(const QString& yol)
{
    static const QStringList belgeler =
        u"pdf udf eyp tif tiff png jpg jpeg gif bmp txt rtf doc docx xls xlsx odt ods zip"_s.split(u' ');
    QFile dosya(yol);
    if (!belgeler.contains(dosyaUzantisi(yol), Qt::CaseInsensitive) || !dosya.open(QIODevice::ReadOnly))
        return false;
    // Some desktops go by the content, whatever the name says.
    const QByteArray bas = dosya.read(4096);
    const QMimeType tur = QMimeDatabase().mimeTypeForData(bas);
    return !bas.startsWith("#!") && !bas.startsWith("\177ELF") && !bas.contains("[Desktop Entry]") &&
           !calisirMi(tur) && !tur.inherits(u"text/html"_s);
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
