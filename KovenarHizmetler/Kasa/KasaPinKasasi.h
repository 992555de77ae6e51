#pragma once

#include "KovenarAlan/Portlar.h"
#include "KovenarImza/Kart/PinKasasiPortu.h"

namespace kovenar::hizmet {

// Keeps the remembered card PIN in the secret vault. A vault that cannot be read has no PIN to offer.
class KasaPinKasasi : public imza::PinKasasiPortu
{
public:
    explicit KasaPinKasasi(KasaPortu& kasa)
        : kasa_(kasa)
    {}

    bool kullanilabilir() const override { return true; }
    bool pinVar() const override { return pinOku().has_value(); }
    std::optional<QString> pinOku() const override;
    void pinKaydet(QString pin) override;
    void pinSil() override;

private:
    KasaPortu& kasa_;
};

} // namespace kovenar::hizmet
