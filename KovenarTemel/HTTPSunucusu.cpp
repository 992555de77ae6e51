/*
 * Runs the request handler on the main thread for connections that live on a thread of their own.
 * baslat() starts that thread and waits until it listens; from then on each request or head
 * arrives as a call and becomes a task, kept by connection number so that a departure can cancel
 * it. durdur() takes it all down, and baslat() may follow again.
 */
#include "KovenarTemel/HTTPSunucusu.h"

#include "KovenarTemel/HTTPBaglantisi.h"

#include <QThread>

namespace kovenar {

HTTPSunucusu::HTTPSunucusu(Isleyici isleyici, HTTPSunucuAyari ayar)
    : isleyici_(std::move(isleyici))
    , ayar_(std::move(ayar))
{}

HTTPSunucusu::~HTTPSunucusu()
{
    durdur();
}

void HTTPSunucusu::baslat()
{
    if (dongu_)
        return;
    kendi_ = std::make_shared<HTTPSunucusu*>(this);
    kapsam_ = std::make_unique<GorevKapsami>();
    parcacik_ = std::make_unique<QThread>();
    parcacik_->setObjectName("http");
    dongu_ = new http_ic::SoketDongusu(ayar_, kendi_);
    dongu_->moveToThread(parcacik_.get());
    parcacik_->start();
    bool acildi = false;
    bool portDolu = false;
    const auto ac = [&] {
        acildi = dongu_->ac();
        port_ = dongu_->serverPort();
        portDolu = dongu_->serverError() == QAbstractSocket::AddressInUseError;
    };
    // Blocks until ac() has run, which is why the lambda may hold references to locals and write
    // port_ from the other thread.
    QMetaObject::invokeMethod(dongu_, ac, Qt::BlockingQueuedConnection);
    if (acildi)
        return;
    durdur();
    throw DinlemeHatasi(portDolu);
}

void HTTPSunucusu::durdur()
{
    if (!dongu_)
        return;
    // Goes first: jobs still on their way and tasks still suspended see by it that the server has
    // stopped, and leave its members alone.
    kendi_.reset();
    dongu_->deleteLater(); // on its own thread, which ends after that
    dongu_ = nullptr;
    port_ = 0;
    parcacik_->quit();
    parcacik_->wait();
    isler_.clear();
    kapsam_.reset();
}

void HTTPSunucusu::istekGeldi(quint64 baglanti, HTTPIstegi istek)
{
    const auto tutamac = kapsam_->baslat(yanitla(baglanti, std::move(istek)));
    // A task that finished at once has already tried to remove its entry; inserting it now would
    // leave a stale one.
    if (tutamac.suruyor())
        isler_.insert(baglanti, tutamac);
}

void HTTPSunucusu::baslikGeldi(quint64 baglanti, HTTPIstegi istek)
{
    const auto tutamac = kapsam_->baslat(denetle(baglanti, std::move(istek)));
    if (tutamac.suruyor())
        isler_.insert(baglanti, tutamac);
}

void HTTPSunucusu::ayrildi(quint64 baglanti)
{
    isler_.take(baglanti).iptalEt();
}

Gorev<void> HTTPSunucusu::yanitla(quint64 baglanti, HTTPIstegi istek)
{
    const std::weak_ptr<HTTPSunucusu*> kendi = kendi_;
    std::optional<HTTPYaniti> yanit;
    std::exception_ptr hata;
    try {
        yanit = co_await isleyici_(std::move(istek));
    } catch (const IptalEdildi&) {
        // A cancelled task gives no answer, which closes the connection.
        yanit.reset();
    } catch (...) {
        hata = std::current_exception();
        yanit = HTTPYaniti{500, {}, {}};
    }
    // The server may have been stopped or destroyed during the wait, so this comes before any use
    // of a member.
    if (kendi.expired())
        co_return;
    isler_.remove(baglanti);
    dongu_->yanitla(baglanti, std::move(yanit));
    // Thrown on only after the caller has got the 500.
    if (hata)
        std::rethrow_exception(hata);
}

Gorev<void> HTTPSunucusu::denetle(quint64 baglanti, HTTPIstegi istek)
{
    const std::weak_ptr<HTTPSunucusu*> kendi = kendi_;
    std::optional<HTTPYaniti> ret;
    std::exception_ptr hata;
    try {
        ret = co_await ayar_.onDenetim(std::move(istek));
    } catch (...) {
        hata = std::current_exception();
        ret = HTTPYaniti{500, {}, {}};
    }
    if (kendi.expired())
        co_return;
    isler_.remove(baglanti);
    // An answer from the check refuses the request; none lets the body be read.
    if (ret)
        dongu_->yanitla(baglanti, std::move(ret));
    else
        dongu_->govdeyeGec(baglanti);
    if (hata)
        std::rethrow_exception(hata);
}

} // namespace kovenar
