#pragma once

#include "KovenarTemel/Gorev/IsKutusu.h"
#include "KovenarTemel/Http/HTTPBaglantisi.h"
#include "KovenarTemel/Http/HTTPSunucusu.h"

#include <thread>
#include <unordered_map>

namespace kovenar::http_ic {

// The thread of a server's sockets. QTcpSocket would cost each request twice the system calls.
class SoketDongusu
{
public:
    // Accepts from a socket that already listens, and stays open until dinlemeyiBirak() or the end of this.
    SoketDongusu(const HTTPSunucuAyari& ayar, int dinleyen, std::weak_ptr<HTTPSunucusu*> sunucu);
    SoketDongusu(const SoketDongusu&) = delete;
    SoketDongusu& operator=(const SoketDongusu&) = delete;
    // Closes every connection.
    ~SoketDongusu();

    const HTTPSunucuAyari& ayar() const { return ayar_; }

    // From the main thread. No answer closes the connection.
    void yanitla(quint64 baglanti, std::optional<HTTPYaniti> yanit);
    void govdeyeGec(quint64 baglanti);
    // Returns when the listening socket is no longer used; `bosaldi` is answered when no connection is left.
    void dinlemeyiBirak(Bekleyis<void> bosaldi);

    // From the connections.
    void istekGeldi(quint64 baglanti, HTTPIstegi istek);
    void baslikGeldi(quint64 baglanti, HTTPIstegi istek);
    void arayanAyrildi(quint64 baglanti);
    void sonraOku(quint64 baglanti);

private:
    void calis();
    void olay(quint64 kimlik, std::uint32_t olaylar);
    void baglantilariAl();
    void suskunlariKapat();
    void adresiSinirla(const QString& adres);
    void tutulaniSinirla();
    void kapat(quint64 kimlik);
    void burada(std::function<void()> islem);
    void anada(std::function<void(HTTPSunucusu&)> islem);
    void izle(int soket, quint64 kimlik, std::uint32_t olaylar);
    template <class F>
    void baglantida(quint64 kimlik, F islem);

    const HTTPSunucuAyari ayar_;
    const int dinleyen_;
    const std::weak_ptr<HTTPSunucusu*> sunucu_;
    const int epoll_;
    const int uyandiran_;
    std::atomic<bool> bitiyor_ = false;
    IsKutusu gelen_;
    const std::shared_ptr<IsKutusu> giden_ = std::make_shared<IsKutusu>();
    std::unordered_map<quint64, std::unique_ptr<HTTPBaglantisi>> baglantilar_;
    quint64 sonKimlik_ = 1;
    // Callers may wait for a free place or descriptor.
    bool alinamayanVar_ = false;
    std::optional<Bekleyis<void>> bosaldi_;
    std::thread parcacik_;
};

} // namespace kovenar::http_ic
