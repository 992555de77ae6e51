#pragma once

#include "KovenarUyap/WebOturumu/WebKitOturumu.h"

#include <QDeadlineTimer>
#include <QHash>
#include <QObject>
#include <QWidget>

namespace kovenar::arayuz {

// Gives each portal session at most one window and turns the user's closing of it into the session's own
// close request.
class WebOturumPencereleri final : public QObject, public uyap::WebPenceresiDenetcisi
{
public:
    ~WebOturumPencereleri() override;

    void goster(uyap::WebKitOturumu& oturum) override;
    void gizle(uyap::WebKitOturumu& oturum) override;
    void kapat(uyap::WebKitOturumu& oturum) override;
    void sayfaIstiyor(uyap::WebKitOturumu& oturum, const QUrl& adres) override;
    uyap::PencereIsi pencereIsi(const uyap::WebKitOturumu& oturum) const override;

    bool eventFilter(QObject* nesne, QEvent* olay) override;

private:
    struct Kayit
    {
        std::shared_ptr<uyap::WebKitOturumu> oturum;
        QWidget* pencere;
        // The page on which the user has typed something that it hasn't sent.
        std::optional<QUrl> yazilan = {};
        // What the page asks for so soon after her last key or click comes from that.
        QDeadlineTimer eli = {};
        bool gonderir = false;
        // How often a page has asked for what by itself: once as it came, or every few seconds.
        std::optional<QUrl> sayfa = {};
        QHash<QString, int> kendiSordugu = {};
    };

    void eliyle(Kayit& kayit, const QEvent& olay);
    QWidget* pencereAc(uyap::WebKitOturumu& oturum);
    static void ayir(const Kayit& kayit);

    std::map<const uyap::WebKitOturumu*, Kayit> pencereler_;
};

} // namespace kovenar::arayuz
