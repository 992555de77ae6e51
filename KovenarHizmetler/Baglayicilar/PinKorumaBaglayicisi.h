#pragma once

#include "KovenarImza/Hizmet/ImzaHizmeti.h"
#include "KovenarUyap/ImzaPortlari.h"

namespace kovenar::hizmet {

// Puts the portal clients' card operations behind the signature service's PIN guard.
class PinKorumaBaglayicisi : public uyap::PinKorumaPortu
{
public:
    // A station's client never logs in by itself, whatever PIN it still remembers. `istasyonSahibi`: whose
    // card alone logs in unasked; nobody's unless this computer is an open station.
    explicit PinKorumaBaglayicisi(imza::ImzaHizmeti& hizmet, std::function<bool()> istemciModu = {},
                                  std::function<Sahip()> istasyonSahibi = {})
        : hizmet_(hizmet)
        , istemciModu_(std::move(istemciModu))
        , istasyonSahibi_(std::move(istasyonSahibi))
    {}

    Gorev<void> korumaliCalistir(std::optional<KartPini> pin, Islem islem,
                                 std::optional<KartYolu> yol) override
    {
        const Sahip imzaci = !pin && istasyonSahibi_ ? istasyonSahibi_() : std::nullopt;
        return hizmet_.kilitli(std::move(pin), std::move(islem), {.yol = yol, .imzaci = imzaci});
    }
    Gorev<KartPini> kartaBagla(KartPini pin, Sahip imzaci) override
    {
        co_return (co_await hizmet_.pinKoruma().kartaBagla(std::move(pin), {.imzaci = imzaci})).pin;
    }
    Gorev<bool> sakliPinVar() override
    {
        co_return !(istemciModu_ && istemciModu_()) && co_await hizmet_.pinVarMi();
    }

private:
    imza::ImzaHizmeti& hizmet_;
    std::function<bool()> istemciModu_;
    std::function<Sahip()> istasyonSahibi_;
};

} // namespace kovenar::hizmet
