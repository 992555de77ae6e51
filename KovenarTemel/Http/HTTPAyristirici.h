#pragma once

#include "KovenarTemel/Http/HTTPIletisi.h"

#include <memory>

namespace kovenar::http_ic {

// Reads one HTTP/1.1 request from bytes as they arrive.
class HTTPAyristirici
{
public:
    enum class Durum {
        eksik,       // more bytes are needed
        baslikTamam, // said once: set the body's limit and go on
        tamam,
        bozuk, // the head or a chunk's frame cannot be read: see hataDurumu()
    };

    HTTPAyristirici(int baslikSiniri, int enCokBaslik);
    HTTPAyristirici(HTTPAyristirici&&) noexcept;
    HTTPAyristirici& operator=(HTTPAyristirici&&) noexcept;
    ~HTTPAyristirici();

    // Uses up bytes at the front of `veri`; the rest belongs to the next call.
    Durum oku(QByteArray& veri);

    // After the head. The body stays `buyuk` when it is or declares to be larger.
    void govdeSiniri(qint64 sinir);
    // The request without its body.
    const HTTPIstegi& istek() const;
    HTTPIstegi istegiAl();
    bool baslikOkundu() const;
    bool govdeTamOkundu() const;
    bool devamBekliyor() const; // "expect: 100-continue"
    bool baglantiSurer() const;
    int hataDurumu() const; // 400 or 431

private:
    struct Ic;
    std::unique_ptr<Ic> ic_;
};

} // namespace kovenar::http_ic
