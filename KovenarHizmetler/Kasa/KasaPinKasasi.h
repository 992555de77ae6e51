#pragma once

#include "KovenarAlan/Portlar.h"
#include "KovenarImza/Kart/PinKasasiPortu.h"

namespace kovenar::hizmet {

// Keeps the remembered card PIN in the secret vault, and beside it whose it is. A vault that cannot be read
// has no PIN to offer.
class KasaPinKasasi : public imza::PinKasasiPortu
{
public:
    explicit KasaPinKasasi(KasaPortu& kasa)
        : kasa_(kasa)
    {}

    bool kullanilabilir() const override { return true; }
    bool pinVar() const override { return metinOku().has_value(); }
    std::optional<KartPini> pinOku() const override;
    void pinKaydet(KartPini pin) override;
    void pinSil() override;

private:
    std::optional<QString> metinOku() const;

    KasaPortu& kasa_;
};

} // namespace kovenar::hizmet
