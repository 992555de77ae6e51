#pragma once

#include "KovenarImza/Istasyon/IstasyonOrtami.h"
#include "KovenarImza/Istasyon/OrtakImzaSirasi.h"

namespace kovenar::imza {

// What a paired computer learns of the station: its portal session, its card, its queue.
class UzakDurumYaniti
{
public:
    UzakDurumYaniti(const IstasyonOrtami& ortam, const OrtakImzaSirasi& sira)
        : ortam_(ortam)
        , sira_(sira)
    {}
    // `kimlikle`: with the identity number of whoever's portal session it is.
    Gorev<JsonDeger> al(bool kimlikle);

private:
    Gorev<JsonDeger> uyap(bool kimlikle);
    Gorev<JsonDeger> kart();
    Gorev<void> kartaBak();

    const IstasyonOrtami& ortam_;
    const OrtakImzaSirasi& sira_;
    // Tells two log-ins apart for those who don't learn whose they are; also one person's, since each numbers
    // her cases anew.
    qint64 sonGiris_ = 0;
    qint64 girisZamani_ = 0;
    struct Kart
    {
        QString no;       // empty: there is none
        Sahip istasyonun; // for whose station it was looked at
        qint64 okundu = 0;
        bool baskasinin = false;
        std::optional<QString> sahip = {};
    };
    Kart kart_;
};

} // namespace kovenar::imza
