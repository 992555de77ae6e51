/*
 * Puts together the local API's request handler and server on one port of this computer and starts
 * them on construction. The port goes into both the origin rules and the server, and the request
 * headers are made from the same rules and pairing store that the handler works with.
 */
#pragma once

#include "KovenarAltyapi/Depo/BellekKasasi.h"
#include "KovenarAltyapi/Gunluk/SessizGunluk.h"
#include "KovenarAltyapi/YerelApi/YerelSunucu.h"

#include <QTcpServer>

namespace kovenar::olcum {

// The whole local API on a free port, with a paired browser.
struct YerelApiOrtami
{
    explicit YerelApiOrtami(UyapIstemciPortu* uyap = nullptr)
        : isleyici(kokenler, depo, eslestirme, baglantilar(uyap), kimlik, saat, gunluk)
    {
        sunucu.baslat();
    }

    static int bosPort()
    {
        // Given no port, the system picks a free one. The listener closes on return, which frees
        // the number for `sunucu`.
        QTcpServer yoklayan;
        yoklayan.listen(QHostAddress::LocalHost);
        return yoklayan.serverPort();
    }
    static altyapi::YerelApiBaglantilari baglantilar(UyapIstemciPortu* uyap)
    {
        altyapi::YerelApiBaglantilari b;
        b.uyap = uyap;
        b.hesapOzeti = [] { return altyapi::HesapOzeti{true, u"avukat@buro.example"_s}; };
        b.bilesenDurumlari = [] {
            return QMap<Bilesen, BilesenDurumu>{{Bilesen::hesap, {}}, {Bilesen::uyapAvukat, {}}};
        };
        return b;
    }
    // The header lines that a paired browser sends.
    std::string basliklar() const
    {
        return (u"host: "_s + kokenler.anaHost + u"\r\nauthorization: Bearer "_s + depo.tarayiciAnahtari() +
                u"\r\naccept: application/json\r\nuser-agent: olcum\r\n"_s)
            .toStdString();
    }

    // Members are built in this order, whatever the constructor's list says. `kokenler` and
    // `sunucu` need the port, `depo` needs the three above it, and `isleyici` takes references to
    // most of them, so it has to stay below.
    const int port = bosPort();
    SistemSaati saat;
    altyapi::BellekKasasi kasa;
    altyapi::SessizGunluk gunluk;
    altyapi::UygulamaKimligi kimlik{u"1.0.0"_s, u"linux"_s, u"kovenar"_s};
    altyapi::KokenKurallari kokenler{port, {}};
    altyapi::EslesmeDeposu depo{kasa, saat, gunluk};
    altyapi::Eslestirme eslestirme{depo, nullptr, kokenler, kimlik, saat, 120'000};
    altyapi::YerelApiIsleyicisi isleyici;
    altyapi::YerelSunucu sunucu{isleyici, port};
};

} // namespace kovenar::olcum
