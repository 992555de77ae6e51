#pragma once

#include "KovenarTemel/Gorev/Gorev.h"

#include <QByteArray>
#include <QMap>
#include <QString>

#include <chrono>
#include <vector>

namespace kovenar {

struct GidenIstek
{
    QByteArray yontem = "GET";
    QString adres;
    std::vector<std::pair<QByteArray, QByteArray>> basliklar; // sent in this order
    std::optional<QByteArray> govde;

    // How long nothing may move in either direction.
    std::chrono::milliseconds sessizlikSiniri{15'000};
    // How long the whole exchange may take; 0: no such limit.
    std::chrono::milliseconds toplamSinir{0};
    // How long connecting may take; 0: the other two limits hold.
    std::chrono::milliseconds baglanmaSiniri{0};

    bool yonlendirmeIzle = true; // of a read, within the same origin; any other redirect is the answer itself
    bool duzMetneIzin = false;   // plain "http" to another computer (an office network's own sealed calls)
    bool vekilKullan = true;     // the system's proxy; never for this computer
    bool baglantiyiKapat = false; // sends "connection: close" and keeps nothing open
    bool yalnizBaslik = false;    // ends at the head of the answer
    bool sirTasir = false;        // on this computer: leaves for no program of another user

    // Replaces a header of the same name, whatever its case.
    void baslikKoy(const QByteArray& ad, const QByteArray& deger);
};

struct GelenYanit
{
    int durum = 0;
    QMap<QString, QString> basliklar; // names in lower case; the last of a repeated one
    QByteArray govde;
    QString sonAdres;                   // after redirects
    std::optional<QString> yonlendirme; // the absolute target of a redirect that was not followed

    bool operator==(const GelenYanit&) const = default;
};

// Why there is no answer.
class TasimaHatasi : public std::exception
{
public:
    enum class Tur {
        gecersizIstek, // an unusable address or header, or plain "http" to another computer
        baglanilamadi,
        guvenliDegil, // the TLS handshake or the certificate
        zamanAsimi,
        baglantiKoptu,
        gecersizYanit, // what came is not HTTP
    };

    TasimaHatasi(Tur tur_, bool gonderilmisOlabilir_)
        : tur(tur_)
        , gonderilmisOlabilir(gonderilmisOlabilir_)
    {}
    const char* what() const noexcept override;
    // For the user.
    QString aciklama() const;

    Tur tur;
    // False: no byte of the request has left, so it may be sent again. True: the other side may have acted.
    bool gonderilmisOlabilir;
};

// Requests to other programs and computers. Nothing but a GET is ever sent a second time.
class HTTPIstemciPortu
{
public:
    virtual ~HTTPIstemciPortu() = default;
    // Every status is an answer. Throws TasimaHatasi; a cancelled task's request is broken off at once.
    virtual Gorev<GelenYanit> gonder(GidenIstek istek) = 0;
};

} // namespace kovenar
