#pragma once

#include "KovenarTemel/Gorev/GorevKapsami.h"
#include "KovenarTemel/Http/HTTPIletisi.h"

#include <QHash>
#include <QHostAddress>

#include <chrono>

class QTcpServer;

namespace kovenar {

namespace http_ic {
class SoketDongusu;
}

struct HTTPSunucuAyari
{
    QHostAddress adres = QHostAddress::LocalHost;
    quint16 port = 0; // 0: any free one

    // These are called on the sockets' thread.
    // The body's limit, known once the head is read.
    std::function<qint64(const HTTPIstegi&)> govdeSiniri = [](const auto&) { return qint64(1) << 28; };
    // The answer to a request whose head cannot be read (400) or is too large (431).
    std::function<HTTPYaniti(int)> redYaniti = [](int durum) { return HTTPYaniti{durum, {}, {}}; };
    // The reason phrase of a status.
    std::function<QByteArray(int)> durumMetni = [](int) { return QByteArray(); };
    // Whether a caller is let in at all; the others are hung up on.
    std::function<bool(int soket)> kabul = [](int) { return true; };

    // On the main thread, before the body is read; an answer ends the request.
    std::function<Gorev<std::optional<HTTPYaniti>>(HTTPIstegi)> onDenetim;

    int baslikSiniri = 81'920;
    int enCokBaslik = 1000;
    // Further callers wait outside: the program needs its file descriptors for other things, too.
    std::size_t enCokBaglanti = 512;
    // For a server that strangers reach; 0: no limit. Past the first, an address loses its oldest connection
    // that is not being served. Past the second, the address that holds the most loses a request that is
    // still coming in.
    std::size_t adresBasinaBaglanti = 0;
    qint64 toplamIstekSiniri = 0;
    // For the whole head, for silence in the body, and for a body that trickles. Waiting for an answer has no
    // limit.
    std::chrono::milliseconds eksikIstekSiniri{30'000};
};

class DinlemeHatasi : public std::exception
{
public:
    explicit DinlemeHatasi(bool portDolu_)
        : portDolu(portDolu_)
    {}
    const char* what() const noexcept override { return "The port cannot be opened"; }

    bool portDolu;
};

// An HTTP/1.1 server. The sockets live on a thread of their own; whole requests reach the handler on the
// main thread, one at a time from each connection. The handler's task is cancelled when its caller leaves.
class HTTPSunucusu
{
public:
    // A handler that throws IptalEdildi closes the connection without an answer.
    using Isleyici = std::function<Gorev<HTTPYaniti>(HTTPIstegi)>;

    explicit HTTPSunucusu(Isleyici isleyici, HTTPSunucuAyari ayar = {});
    HTTPSunucusu(const HTTPSunucusu&) = delete;
    HTTPSunucusu& operator=(const HTTPSunucusu&) = delete;
    ~HTTPSunucusu();

    // Throws DinlemeHatasi.
    void baslat();
    // Closes every connection at once.
    void durdur();
    // Frees the port at once and stops when the callers that are in have been served.
    Gorev<void> bosalt();
    bool dinliyor() const { return dongu_ != nullptr; }
    quint16 port() const;

private:
    friend class http_ic::SoketDongusu;

    void istekGeldi(quint64 baglanti, HTTPIstegi istek);
    void baslikGeldi(quint64 baglanti, HTTPIstegi istek);
    void ayrildi(quint64 baglanti);
    Gorev<void> yanitla(quint64 baglanti, HTTPIstegi istek);
    Gorev<void> denetle(quint64 baglanti, HTTPIstegi istek);

    Isleyici isleyici_;
    HTTPSunucuAyari ayar_;
    std::unique_ptr<QTcpServer> dinleyici_;
    std::unique_ptr<http_ic::SoketDongusu> dongu_;
    QHash<quint64, GorevTutamaci> isler_;
    std::shared_ptr<HTTPSunucusu*> kendi_;
    std::unique_ptr<GorevKapsami> kapsam_;
};

} // namespace kovenar
