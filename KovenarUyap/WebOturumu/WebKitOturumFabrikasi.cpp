#include "KovenarUyap/WebOturumu/WebKitOturumFabrikasi.h"

#include "KovenarUyap/WebOturumu/WebKitOturumu.h"

#include <QCoreApplication>
#include <QDir>
#include <QPluginLoader>

namespace kovenar::uyap {

namespace {

// Beside the program, in Qt's plug-in folders, or in the build folder.
QString motorYolu()
{
    const QString ad = u"libKovenarSayfaMotoru.so"_s;
    const auto klasorler =
        QCoreApplication::libraryPaths() + QStringList(QStringLiteral(KOVENAR_MOTOR_KLASORU));
    for (const auto& klasor : klasorler) {
        const QString yol = QDir(klasor).filePath(ad);
        if (QFile::exists(yol))
            return yol;
    }
    throw SayfaHatasi::betik(ad + u" bulunamadı."_s);
}

// The engine sends a request again by itself when an HTTP/2 connection closes without an answer, and there
// every request shares one. The engine reads this once; set it before other threads read the environment.
void http2Kapat()
{
    const char* const degisken = "QTWEBENGINE_CHROMIUM_FLAGS";
    const QByteArray bayrak = "--disable-http2";
    const QByteArray eski = qgetenv(degisken);
    if (!eski.contains(bayrak))
        qputenv(degisken, (eski + ' ' + bayrak).trimmed());
}

SayfaMotoruEklentisi& motorEklentisi()
{
    static SayfaMotoruEklentisi* eklenti = nullptr;
    if (!eklenti) {
        QPluginLoader yukleyici(motorYolu());
        eklenti = qobject_cast<SayfaMotoruEklentisi*>(yukleyici.instance());
        if (!eklenti)
            throw SayfaHatasi::betik(yukleyici.errorString());
    }
    return *eklenti;
}

} // namespace

WebKitOturumFabrikasi::WebKitOturumFabrikasi(std::weak_ptr<WebPenceresiDenetcisi> denetci,
                                             std::shared_ptr<SaatPortu> saat)
    : denetci_(std::move(denetci))
    , saat_(std::move(saat))
{
    http2Kapat();
}

Gorev<std::shared_ptr<WebOturumuPortu>> WebKitOturumFabrikasi::oturumAc(WebOturumuTuru tur, bool goster)
{
    if (denetci_.expired())
        throw SayfaHatasi::kapandi();
    const auto oturum = WebKitOturumu::olustur(tur, motorEklentisi(), denetci_, saat_);
    if (goster)
        oturum->goster();
    co_return oturum;
}

} // namespace kovenar::uyap
