#include "KovenarUyap/Motor/WebEngineMotoru.h"

#include <QFile>
#include <QNetworkCookie>
#include <QStandardPaths>
#include <QTimer>
#include <QWebEngineCookieStore>
#include <QWebEngineDownloadRequest>
#include <QWebEngineLoadingInfo>
#include <QWebEngineScript>
#include <QWebEngineScriptCollection>
#include <QWebEngineSettings>

namespace kovenar::uyap {

namespace {

QString betikOku(const QString& yol)
{
    QFile dosya(yol);
    if (!dosya.open(QIODevice::ReadOnly))
        qFatal("%s is missing", qPrintable(yol));
    return QString::fromUtf8(dosya.readAll());
}

QWebEngineScript betik(const QString& ad, const QString& kaynak, quint32 dunya)
{
    QWebEngineScript sonuc;
    sonuc.setName(ad);
    sonuc.setInjectionPoint(QWebEngineScript::DocumentCreation);
    sonuc.setWorldId(dunya);
    sonuc.setRunsOnSubFrames(false);
    sonuc.setSourceCode(kaynak);
    return sonuc;
}

WebCerezi cerezdenOku(const QNetworkCookie& cerez)
{
    WebCerezi sonuc{QString::fromUtf8(cerez.name()),
                    QString::fromUtf8(cerez.value()),
                    cerez.domain(),
                    cerez.path(),
                    cerez.isSecure(),
                    cerez.isHttpOnly(),
                    std::nullopt};
    if (!cerez.isSessionCookie())
        sonuc.bitis = cerez.expirationDate().toMSecsSinceEpoch();
    return sonuc;
}

// Where the engine reads the system's settings itself, asking Qt would look them up in this thread.
QNetworkProxy motorunVekili()
{
    return QNetworkProxyFactory::usesSystemConfiguration() ? QNetworkProxy()
                                                           : QNetworkProxy::applicationProxy();
}

} // namespace

OturumProfili::OturumProfili()
    : vekil_(motorunVekili())
{
    profil.setUrlRequestInterceptor(&hatlar);
    profil.setHttpUserAgent(sayfaKullaniciAraci);
    profil.setHttpAcceptLanguage(u"tr-TR,tr;q=0.9"_s);
    profil.setDownloadPath(QStandardPaths::writableLocation(QStandardPaths::DownloadLocation));
    QObject::connect(&profil, &QWebEngineProfile::downloadRequested, [](QWebEngineDownloadRequest* indirme) {
        const auto* isteyen = qobject_cast<PortalSayfasi*>(indirme->page());
        if (isteyen && isteyen->gosteriliyor())
            indirme->accept();
        else
            indirme->cancel();
    });
}

void OturumProfili::guncelVekille(const QObject* baglam, const std::function<void()>& is)
{
    if (const auto vekil = motorunVekili(); vekil != vekil_) {
        vekil_ = vekil;
        haberVeriliyor_ = true;
        haberci_ = std::make_unique<QWebEnginePage>(&profil);
        haberci_->settings()->setAttribute(QWebEngineSettings::ErrorPageEnabled, false);
        QObject::connect(haberci_.get(), &QWebEnginePage::loadFinished, haberci_.get(), [this] {
            haberVeriliyor_ = false;
            QTimer::singleShot(0, haberci_.get(), [this] { haberci_.reset(); });
        });
        haberci_->load(QUrl(u"http://127.0.0.1:2/"_s));
    }
    if (haberVeriliyor_)
        QObject::connect(haberci_.get(), &QWebEnginePage::loadFinished, baglam, is);
    else
        is();
}

SayfaKaynaklari::SayfaKaynaklari(WebOturumuTuru tur, SayfaMotoruDinleyicisi& dinleyici,
                                 std::shared_ptr<OturumProfili> profili)
    : profil(std::move(profili))
    , kopru(dinleyici)
    , sayfa(&profil->profil, sorular)
{
    // The portal gets no request that nobody asked for, and a write's page no idle connection.
    sayfa.settings()->setAttribute(QWebEngineSettings::AutoLoadIconsForPage, false);

    kanal.registerObject(u"kopru"_s, &kopru);
    sayfa.setWebChannel(&kanal, QWebEngineScript::ApplicationWorld);
    sayfa.scripts().insert(betik(
        u"istek"_s, betikOku(u":/qtwebchannel/qwebchannel.js"_s) + betikOku(u":/kovenar/motor/istek.js"_s),
        QWebEngineScript::ApplicationWorld));
    if (tur == WebOturumuTuru::uyapAvukat)
        sayfa.scripts().insert(
            betik(u"yakala"_s, betikOku(u":/kovenar/motor/yakala.js"_s), QWebEngineScript::MainWorld));
    // Before its first use the engine takes no cookies.
    sayfa.runJavaScript(u"0"_s);
}

void SayfaKaynaklari::birak()
{
    sorular.kapat([this] { deleteLater(); });
}

WebEngineMotoru::WebEngineMotoru(WebOturumuTuru tur, SayfaMotoruDinleyicisi& dinleyici,
                                 std::shared_ptr<OturumProfili> profil)
    : tur_(tur)
    , dinleyici_(dinleyici)
    , kaynaklar_(new SayfaKaynaklari(tur, dinleyici, std::move(profil)))
{
    auto* sayfa = &kaynaklar_->sayfa;
    QObject::connect(sayfa, &QWebEnginePage::loadingChanged, baglanti_.get(),
                     [this](const QWebEngineLoadingInfo& bilgi) { yuklemeDegisti(bilgi); });
    QObject::connect(sayfa, &QWebEnginePage::urlChanged, baglanti_.get(),
                     [this](const QUrl& adres) { dinleyici_.gezindi(adres); });
    QObject::connect(sayfa, &QWebEnginePage::renderProcessTerminated, baglanti_.get(),
                     [this] { dinleyici_.surecBitti(); });
    cerezleriDinle();
}

WebEngineMotoru::~WebEngineMotoru()
{
    kes();
    kaynaklar_->birak();
}

std::unique_ptr<SayfaMotoru> WebEngineMotoru::yanSayfa(SayfaMotoruDinleyicisi& dinleyici)
{
    return std::make_unique<WebEngineMotoru>(tur_, dinleyici, kaynaklar_->profil);
}

void WebEngineMotoru::cerezleriDinle()
{
    auto* depo = kaynaklar_->profil->profil.cookieStore();
    QObject::connect(depo, &QWebEngineCookieStore::cookieAdded, baglanti_.get(),
                     [this](const QNetworkCookie& cerez) { dinleyici_.cerezEklendi(cerezdenOku(cerez)); });
    QObject::connect(depo, &QWebEngineCookieStore::cookieRemoved, baglanti_.get(),
                     [this](const QNetworkCookie& cerez) { dinleyici_.cerezSilindi(cerezdenOku(cerez)); });
}

void WebEngineMotoru::yuklemeDegisti(const QWebEngineLoadingInfo& bilgi)
{
    if (bilgi.status() == QWebEngineLoadingInfo::LoadStartedStatus) {
        dinleyici_.yuklemeBasladi();
        return;
    }
    const bool sayfaGeldi = bilgi.status() == QWebEngineLoadingInfo::LoadSucceededStatus ||
                            bilgi.errorDomain() == QWebEngineLoadingInfo::HttpStatusCodeDomain;
    dinleyici_.yuklemeBitti(bilgi.url(), sayfaGeldi ? std::nullopt : std::optional(bilgi.errorString()));
}

void WebEngineMotoru::ac(const QUrl& adres)
{
    kaynaklar_->sayfa.load(adres);
}

void WebEngineMotoru::bosSayfaAc(const QUrl& adres)
{
    kaynaklar_->sayfa.setHtml(u"<!DOCTYPE html><title></title>"_s, adres);
}

void WebEngineMotoru::durdur()
{
    kaynaklar_->sayfa.triggerAction(QWebEnginePage::Stop);
}

void WebEngineMotoru::kes()
{
    if (!baglanti_)
        return;
    baglanti_.reset();
    kaynaklar_->kopru.kes();
    durdur();
}

void WebEngineMotoru::istekGonder(int no, const QString& parca, bool son)
{
    kaynaklar_->profil->guncelVekille(
        baglanti_.get(), [this, no, parca, son] { Q_EMIT kaynaklar_->kopru.istek(no, parca, son); });
}

void WebEngineMotoru::cerezYaz(const WebCerezi& cerez)
{
    QNetworkCookie yazilan(cerez.ad.toUtf8(), cerez.deger.toUtf8());
    const bool altAlanlar = cerez.alan.startsWith(u'.');
    if (altAlanlar)
        yazilan.setDomain(cerez.alan);
    yazilan.setPath(cerez.yol);
    yazilan.setSecure(cerez.guvenli);
    yazilan.setHttpOnly(cerez.yalnizHttp);
    if (cerez.bitis)
        yazilan.setExpirationDate(QDateTime::fromMSecsSinceEpoch(*cerez.bitis, Qt::UTC));
    QUrl koken;
    koken.setScheme(u"https"_s);
    koken.setHost(altAlanlar ? cerez.alan.mid(1) : cerez.alan);
    koken.setPath(u"/"_s);
    kaynaklar_->profil->profil.cookieStore()->setCookie(yazilan, koken);
}

QWidget* WebEngineMotoru::gorunum()
{
    if (!kaynaklar_->gorunum)
        kaynaklar_->gorunum = std::make_unique<QWebEngineView>(&kaynaklar_->sayfa, nullptr);
    return kaynaklar_->gorunum.get();
}

} // namespace kovenar::uyap
