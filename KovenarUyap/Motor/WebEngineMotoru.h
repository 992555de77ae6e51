#pragma once

#include "KovenarUyap/Motor/PortalSayfasi.h"
#include "KovenarUyap/Motor/SayfaKoprusu.h"

#include <QNetworkProxy>
#include <QWebChannel>
#include <QWebEngineProfile>
#include <QWebEngineUrlRequestInterceptor>
#include <QWebEngineView>

namespace kovenar::uyap {

// Asks that every connection serve one request: when one that has served before closes without an answer,
// the engine sends its request again by itself. A portal need not obey, so writes have a page of their own.
class TekIstekliHatlar final : public QWebEngineUrlRequestInterceptor
{
public:
    void interceptRequest(QWebEngineUrlRequestInfo& istek) override
    {
        istek.setHttpHeader("connection", "close");
    }
};

// The log-in that a session's pages share.
class OturumProfili
{
public:
    OturumProfili();
    // The engine learns of another proxy from a request, and that one still leaves by the old, where it may
    // hang for a minute: one to nowhere goes first.
    void guncelVekille(const QObject* baglam, const std::function<void()>& is);

    TekIstekliHatlar hatlar;
    QWebEngineProfile profil;

private:
    QNetworkProxy vekil_;
    std::unique_ptr<QWebEnginePage> haberci_;
    bool haberVeriliyor_ = false;
};

// What one page has of the engine; the members are destroyed in the order that the engine needs.
class SayfaKaynaklari final : public QObject
{
public:
    SayfaKaynaklari(WebOturumuTuru tur, SayfaMotoruDinleyicisi& dinleyici,
                    std::shared_ptr<OturumProfili> profili);
    // Deletes this as soon as no code of the page is running.
    void birak();

    const std::shared_ptr<OturumProfili> profil;
    AcikSorular sorular;
    SayfaKoprusu kopru;
    QWebChannel kanal;
    PortalSayfasi sayfa;
    std::unique_ptr<QWebEngineView> gorunum;
};

class WebEngineMotoru final : public SayfaMotoru
{
public:
    WebEngineMotoru(WebOturumuTuru tur, SayfaMotoruDinleyicisi& dinleyici,
                    std::shared_ptr<OturumProfili> profil = std::make_shared<OturumProfili>());
    ~WebEngineMotoru() override;

    std::unique_ptr<SayfaMotoru> yanSayfa(SayfaMotoruDinleyicisi& dinleyici) override;
    void ac(const QUrl& adres) override;
    void bosSayfaAc(const QUrl& adres) override;
    void durdur() override;
    void kes() override;
    QUrl adres() const override { return kaynaklar_->sayfa.url(); }
    void istekGonder(int no, const QString& parca, bool son) override;
    void cerezYaz(const WebCerezi& cerez) override;
    QWidget* gorunum() override;
    bool gosteriliyor() const override { return kaynaklar_->sayfa.gosteriliyor(); }

private:
    void cerezleriDinle();
    void yuklemeDegisti(const QWebEngineLoadingInfo& bilgi);

    const WebOturumuTuru tur_;
    SayfaMotoruDinleyicisi& dinleyici_;
    SayfaKaynaklari* kaynaklar_;
    // The context of every connection to the listener.
    std::unique_ptr<QObject> baglanti_ = std::make_unique<QObject>();
};

} // namespace kovenar::uyap
