/*
 * Joins the socket thread to the request handler on the main thread. A request arrives through
 * istekGeldi, runs as a task in kapsam_ and goes back to the loop as an answer; baslikGeldi does
 * the same for the check that precedes the body. isler_ holds the running task of each connection
 * so that it can be cancelled, and kendi_ tells late tasks and queued calls whether the server
 * still runs.
 */
#include "KovenarTemel/Http/HTTPSunucusu.h"

#include "KovenarTemel/Http/SoketDongusu.h"

#include <QNetworkProxy>
#include <QTcpServer>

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
    // Opens the port and nothing more: the connections are accepted on the sockets' thread.
    auto dinleyici = std::make_unique<QTcpServer>();
    dinleyici->setProxy(QNetworkProxy::NoProxy);
    dinleyici->setListenBacklogSize(256);
    // Still a local here, so a failed attempt leaves the server stopped and baslat can be tried
    // again.
    if (!dinleyici->listen(ayar_.adres, ayar_.port))
        throw DinlemeHatasi(dinleyici->serverError() == QAbstractSocket::AddressInUseError);
    dinleyici->pauseAccepting();
    dinleyici_ = std::move(dinleyici);
    kendi_ = std::make_shared<HTTPSunucusu*>(this);
    kapsam_ = std::make_unique<GorevKapsami>();
    dongu_ = std::make_unique<http_ic::SoketDongusu>(ayar_, int(dinleyici_->socketDescriptor()), kendi_);
}

void HTTPSunucusu::durdur()
{
    // Goes first, so that tasks resumed during the teardown see it expired and leave the other
    // members alone. The loop is ended before the listener, whose descriptor it watches.
    kendi_.reset();
    dongu_.reset();
    dinleyici_.reset();
    isler_.clear();
    kapsam_.reset();
}

Gorev<void> HTTPSunucusu::bosalt()
{
    if (!dinleyici_)
        co_return;
    const Bekleyis<void> bosaldi;
    // Returns once the thread has stopped watching the listener; only then may the descriptor be
    // closed below.
    dongu_->dinlemeyiBirak(bosaldi);
    dinleyici_.reset();
    co_await bosaldi;
    durdur();
}

quint16 HTTPSunucusu::port() const
{
    return dinleyici_ ? dinleyici_->serverPort() : 0;
}

void HTTPSunucusu::istekGeldi(quint64 baglanti, HTTPIstegi istek)
{
    const auto tutamac = kapsam_->baslat(yanitla(baglanti, std::move(istek)));
    // A task that is already over has done its own removal from isler_; inserting it now would
    // leave a stale entry.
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
    // Taken before the first suspension: `this` may be gone when the handler returns, and the weak
    // pointer can be asked without touching it.
    const std::weak_ptr<HTTPSunucusu*> kendi = kendi_;
    std::optional<HTTPYaniti> yanit;
    std::exception_ptr hata;
    try {
        yanit = co_await isleyici_(std::move(istek));
    } catch (const IptalEdildi&) {
        yanit.reset();
    } catch (...) {
        hata = std::current_exception();
        yanit = HTTPYaniti{500, {}, {}};
    }
    if (kendi.expired())
        co_return;
    isler_.remove(baglanti);
    dongu_->yanitla(baglanti, std::move(yanit));
    // Thrown on after the answer is handed over, so the caller gets the 500 and the error still
    // leaves the task.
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
    // Cleared before the body is let through, because the full request is later entered under the
    // same connection number.
    isler_.remove(baglanti);
    if (ret)
        dongu_->yanitla(baglanti, std::move(ret));
    else
        dongu_->govdeyeGec(baglanti);
    if (hata)
        std::rethrow_exception(hata);
}

} // namespace kovenar
