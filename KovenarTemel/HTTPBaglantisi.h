/*
 * Declares the two halves of the HTTP server's socket side: a listener that owns the connections,
 * and the connection with its state machine. Both live on the sockets' thread. The listener's
 * public calls carry answers in and requests out through job boxes, so neither side touches the
 * other's objects directly.
 */
#pragma once

#include "KovenarTemel/HTTPAyristirici.h"
#include "KovenarTemel/HTTPSunucusu.h"
#include "KovenarTemel/IsKutusu.h"

#include <QTcpServer>
#include <QTcpSocket>
#include <QTimer>

#include <unordered_map>

namespace kovenar::http_ic {

class SoketDongusu;

// One caller, on the sockets' thread.
class HTTPBaglantisi
{
public:
    using Saat = std::chrono::steady_clock;

    HTTPBaglantisi(SoketDongusu& dongu, quint64 kimlik, qintptr soket);
    HTTPBaglantisi(const HTTPBaglantisi&) = delete;
    HTTPBaglantisi& operator=(const HTTPBaglantisi&) = delete;
    ~HTTPBaglantisi();

    void yanitla(const HTTPYaniti& yanit);
    void govdeyeGec();
    // Drops unsent bytes as well. The disconnected signal then leads to ayrildi(), which has the
    // connection removed.
    void kopar() { soket_->abort(); }
    void sessizligeBak(Saat::time_point simdi);

private:
    // A request goes from okuyor to bekliyor, with denetleniyor and a second okuyor between them
    // if heads are checked. The answer leads back to okuyor or on to the end.
    enum class Durum {
        okuyor,
        denetleniyor, // the head is judged before the body is read
        bekliyor,     // for the handler's answer
        kapaniyor,    // answered; what still comes is thrown away
    };

    void veriGeldi();
    void oku();
    void baslikTamam();
    void teslimEt();
    void ayrildi();
    void siradakineGec();
    void bosaltarakKapat();
    void gonder(const QByteArray& ileti);
    QByteArray yaz(const HTTPYaniti& yanit, bool surer) const;

    SoketDongusu& dongu_;
    const quint64 kimlik_;
    // A child of the listener, but given up by this class's destructor.
    QTcpSocket* soket_;
    QString uzakAdres_;
    HTTPAyristirici ayristirici_;
    // Bytes taken from the socket that the parser has not used up yet.
    QByteArray birikim_;
    Durum durum_ = Durum::okuyor;
    bool yalnizBaslik_ = false; // HEAD
    bool bosta_ = false;        // between two requests
    Saat::time_point sonAn_;
};

class SoketDongusu final : public QTcpServer
{
public:
    SoketDongusu(const HTTPSunucuAyari& ayar, std::weak_ptr<HTTPSunucusu*> sunucu);
    SoketDongusu(const SoketDongusu&) = delete;
    SoketDongusu& operator=(const SoketDongusu&) = delete;
    ~SoketDongusu() override;

    const HTTPSunucuAyari& ayar() const { return ayar_; }
    // Has to run on the sockets' thread, because it creates the timer and starts listening there.
    bool ac();

    // From the main thread. No answer closes the connection.
    void yanitla(quint64 baglanti, std::optional<HTTPYaniti> yanit);
    void govdeyeGec(quint64 baglanti);

    // From the connections.
    void istekGeldi(quint64 baglanti, HTTPIstegi istek);
    void baslikGeldi(quint64 baglanti, HTTPIstegi istek);
    void ayrildi(quint64 baglanti, bool bekliyordu);

private:
    void incomingConnection(qintptr soket) override;
    void anada(std::function<void(HTTPSunucusu&)> islem);
    void burada(std::function<void()> islem);
    HTTPBaglantisi* bul(quint64 baglanti);

    // A copy of its own, which the sockets' thread reads without a lock.
    const HTTPSunucuAyari ayar_;
    // Expires when the server stops; lock it on the main thread only.
    const std::weak_ptr<HTTPSunucusu*> sunucu_;
    // Touched only on the sockets' thread.
    std::unordered_map<quint64, std::unique_ptr<HTTPBaglantisi>> baglantilar_;
    quint64 sonKimlik_ = 0;
    QTimer* sessizlik_ = nullptr;
    IsKutusu gelen_;
    // Shared, because a call already posted to the main thread may outlive this object.
    const std::shared_ptr<IsKutusu> giden_ = std::make_shared<IsKutusu>();
};

} // namespace kovenar::http_ic
