#pragma once

#include "KovenarTemel/Http/HTTPAyristirici.h"

#include <chrono>

namespace kovenar::http_ic {

class SoketDongusu;

// One caller, on the sockets' thread.
class HTTPBaglantisi
{
public:
    using Saat = std::chrono::steady_clock;

    // Owns the socket.
    HTTPBaglantisi(SoketDongusu& dongu, quint64 kimlik, int soket);
    HTTPBaglantisi(const HTTPBaglantisi&) = delete;
    HTTPBaglantisi& operator=(const HTTPBaglantisi&) = delete;
    ~HTTPBaglantisi();

    void okunabilir();
    void yazilabilir();
    // The caller has closed its end.
    void ayrildi();

    void yanitla(const HTTPYaniti& yanit);
    void govdeyeGec();
    // An unfinished request, or an answered caller, that has kept quiet or trickled for too long. When others
    // wait for its place, also a caller between two requests, a slow one and one that has stopped reading.
    bool bitmeli(Saat::time_point simdi, bool yerGerekli) const;

    const QString& uzakAdres() const { return uzakAdres_; }
    // The handler has its request, or its answer is on the way.
    bool hizmette() const { return durum_ == Durum::bekliyor || yaziyor(); }
    // The bytes of its request that the program holds.
    qint64 tutulan() const { return durum_ == Durum::okuyor || durum_ == Durum::bekliyor ? okunan_ : 0; }

private:
    enum class Durum {
        okuyor,
        denetleniyor, // the head is judged before the body is read
        bekliyor,     // for the handler's answer
        yaziyor,      // the next request is not read before the caller has taken this answer
        kapaniyor,    // answered; what still comes is thrown away
    };

    bool soketiOku();
    void isle();
    void baslikTamam();
    void teslimEt();
    void siradakineGec();
    void sayaclariSifirla();
    QByteArray basligiYaz(const HTTPYaniti& yanit, bool surer) const;
    bool yaziyor() const { return !giden_.isEmpty() || !govde_.isEmpty(); }
    qsizetype gonder(QByteArrayView veri);

    SoketDongusu& dongu_;
    const quint64 kimlik_;
    const int soket_;
    QString uzakAdres_;
    HTTPAyristirici ayristirici_;
    QByteArray gelen_;
    QByteArray giden_;
    // A large body follows `giden_` without being copied.
    QByteArray govde_;
    qsizetype govdedenGiden_ = 0;
    Durum durum_ = Durum::okuyor;
    bool okunacakVar_ = false;  // more may wait in the socket
    bool yalnizBaslik_ = false; // HEAD
    bool bosta_ = false;        // between two requests
    Saat::time_point sonAn_;
    Saat::time_point istekBasi_ = sonAn_;
    qint64 okunan_ = 0; // since then
};

} // namespace kovenar::http_ic
