#pragma once

#include "KovenarTemel/Http/HTTPIstemciPortu.h"

#include <chrono>
#include <exception>

namespace kovenar::imza {

struct HttpYanit
{
    int durum = 0;
    QByteArray govde;
    bool operator==(const HttpYanit&) const = default;
};

class HttpHatasi : public std::exception
{
public:
    enum class Tur {
        gonderilemedi, // certainly not sent
        yanitYok,      // perhaps sent; the outcome is unknown
        zamanAsimi,
    };

    HttpHatasi(Tur turu, QString aciklamasi = {})
        : tur(turu)
        , aciklama(std::move(aciklamasi))
    {}
    const char* what() const noexcept override { return "No answer"; }
    bool operator==(const HttpHatasi& diger) const { return tur == diger.tur && aciklama == diger.aciklama; }

    Tur tur;
    QString aciklama;
};

// Carries requests of the signature module to other programs and to the office's signature station.
class HttpTasiyici
{
public:
    virtual ~HttpTasiyici() = default;
    // Every status is an answer. Throws HttpHatasi; the limit holds for the whole exchange.
    virtual Gorev<HttpYanit> gonder(GidenIstek istek, std::chrono::milliseconds sinir) = 0;
};

// Each exchange on a connection of its own, never through a proxy.
class DogrudanTasiyici final : public HttpTasiyici
{
public:
    explicit DogrudanTasiyici(HTTPIstemciPortu& istemci)
        : istemci_(istemci)
    {}
    Gorev<HttpYanit> gonder(GidenIstek istek, std::chrono::milliseconds sinir) override;

private:
    HTTPIstemciPortu& istemci_;
};

} // namespace kovenar::imza
