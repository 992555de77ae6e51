#pragma once

#include "KovenarImza/Hizmet/ImzaHizmeti.h"
#include "KovenarUyap/ImzaPortlari.h"

namespace kovenar::hizmet {

// Puts the portal clients' card operations behind the signature service's PIN guard.
class PinKorumaBaglayicisi : public uyap::PinKorumaPortu
{
public:
    explicit PinKorumaBaglayicisi(imza::ImzaHizmeti& hizmet)
        : hizmet_(hizmet)
    {}

    Gorev<void> korumaliCalistir(std::optional<QString> pin, Islem islem) override
    {
        return hizmet_.pinKoruma().kilitli(std::move(pin), std::move(islem));
    }
    Gorev<bool> sakliPinVar() override { return hizmet_.pinVarMi(); }

private:
    imza::ImzaHizmeti& hizmet_;
};

} // namespace kovenar::hizmet
