#pragma once

#include "KovenarImza/Hizmet/ImzaHizmeti.h"
#include "KovenarUyap/ImzaPortlari.h"

namespace kovenar::hizmet {

// Puts the portal clients' card operations behind the signature service's PIN guard.
class PinKorumaBaglayicisi : public uyap::PinKorumaPortu
{
public:
    // A station's client never logs in by itself, whatever PIN it still remembers.
    explicit PinKorumaBaglayicisi(imza::ImzaHizmeti& hizmet, std::function<bool()> istemciModu = {})
        : hizmet_(hizmet)
        , istemciModu_(std::move(istemciModu))
    {}

    Gorev<void> korumaliCalistir(std::optional<KartPini> pin, Islem islem) override
    {
        return hizmet_.pinKoruma().kilitli(std::move(pin), std::move(islem));
    }
    Gorev<KartPini> kartaBagla(KartPini pin) override
    {
        return hizmet_.pinKoruma().kartaBagla(std::move(pin));
    }
    Gorev<bool> sakliPinVar() override
    {
        co_return !(istemciModu_ && istemciModu_()) && co_await hizmet_.pinVarMi();
    }

private:
    imza::ImzaHizmeti& hizmet_;
    std::function<bool()> istemciModu_;
};

} // namespace kovenar::hizmet
