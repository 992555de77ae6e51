#pragma once

#include "KovenarAlan/Hesap/KartPini.h"

#include <mutex>

namespace kovenar::imza {

// Keeps the card PIN that the user asked to remember, with whose it is. From any thread.
class PinKasasiPortu
{
public:
    virtual ~PinKasasiPortu() = default;

    virtual bool kullanilabilir() const = 0;
    virtual bool pinVar() const = 0;
    virtual std::optional<KartPini> pinOku() const = 0;
    // Throws when it could not be stored.
    virtual void pinKaydet(KartPini pin) = 0;
    virtual void pinSil() = 0;
};

// For as long as the object lives.
class BellekPinKasasi : public PinKasasiPortu
{
public:
    explicit BellekPinKasasi(std::optional<KartPini> pin = std::nullopt)
        : pin_(std::move(pin))
    {}

    bool kullanilabilir() const override { return true; }
    bool pinVar() const override { return pinOku().has_value(); }
    std::optional<KartPini> pinOku() const override
    {
        const std::lock_guard kilit(kilit_);
        return pin_;
    }
    void pinKaydet(KartPini pin) override
    {
        const std::lock_guard kilit(kilit_);
        pin_ = std::move(pin);
    }
    void pinSil() override
    {
        const std::lock_guard kilit(kilit_);
        pin_.reset();
    }

private:
    mutable std::mutex kilit_;
    std::optional<KartPini> pin_;
};

} // namespace kovenar::imza
