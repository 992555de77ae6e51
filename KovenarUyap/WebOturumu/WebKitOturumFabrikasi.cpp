#include "KovenarUyap/WebOturumu/WebKitOturumFabrikasi.h"

#include "KovenarTemel/KapiGunlugu.h"
#include "KovenarUyap/WebOturumu/WebKitOturumu.h"

#include <QCoreApplication>
#include <QDir>
#include <QPluginLoader>

namespace kovenar::uyap {

namespace {

SayfaHatasi motorYok(const QString& neden)
{
    kapidaOlan(u"sayfa motoru"_s, neden);
    return SayfaHatasi::betik(neden);
}

// Beside the program's own folder, wherever that was put.
QString motorYolu()
{
    const QString ad = u"libKovenarSayfaMotoru.so"_s;
    const QString yol = QDir::cleanPath(QCoreApplication::applicationDirPath() + u"/../lib/kovenar/"_s + ad);
    if (!QFile::exists(yol))
        throw motorYok(ad + u" bulunamadı."_s);
    return yol;
}

// The engine sends a request again by itself when an HTTP/2 or HTTP/3 connection ends without an answer, and
// there every request shares one. The engine reads this once; set it before other threads read the
// environment.
void ortakHatlariKapat()
{
    const char* const degisken = "QTWEBENGINE_CHROMIUM_FLAGS";
    QByteArray bayraklar = qgetenv(degisken);
    for (const auto* bayrak : {"--disable-http2", "--disable-quic", "--log-level=3"}) {
        if (!bayraklar.contains(bayrak))
            bayraklar += QByteArray(" ") + bayrak;
    }
    qputenv(degisken, bayraklar.trimmed());
}

SayfaMotoruEklentisi& motorEklentisi()
{
    static SayfaMotoruEklentisi* eklenti = nullptr;
    if (!eklenti) {
        QPluginLoader yukleyici(motorYolu());
        eklenti = qobject_cast<SayfaMotoruEklentisi*>(yukleyici.instance());
        if (!eklenti)
            throw motorYok(yukleyici.errorString());
    }
    return *eklenti;
}

} // namespace

WebKitOturumFabrikasi::WebKitOturumFabrikasi(std::weak_ptr<WebPenceresiDenetcisi> denetci,
                                             std::shared_ptr<SaatPortu> saat)
    : denetci_(std::move(denetci))
    , saat_(std::move(saat))
{
    ortakHatlariKapat();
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
