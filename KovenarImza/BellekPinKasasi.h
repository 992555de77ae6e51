/*
 * Keeps an optional PIN in memory only, with a mutex around each access to the value so that
 * threads can share one object.
 */
#pragma once

#include "KovenarImza/PinKasasiPortu.h"

#include <mutex>

namespace kovenar::imza {

// Keeps the PIN as long as the object lives.
class BellekPinKasasi : public PinKasasiPortu
{
public:
    explicit BellekPinKasasi(std::optional<QString> pin = std::nullopt)
        : pin_(std::move(pin))
    {}

    bool kullanilabilir() const override { return true; }
    bool pinVar() const override { return pinOku().has_value(); }
    std::optional<QString> pinOku() const override
    {
        const std::scoped_lock tut(kilit_);
        // The copy is made while the lock is held.
        return pin_;
    }
    void pinKaydet(const QString& pin) override
    {
        const std::scoped_lock tut(kilit_);
        pin_ = pin;
    }
    void pinSil() override
    {
        const std::scoped_lock tut(kilit_);
        pin_.reset();
    }

private:
    // Mutable because the const pinOku has to lock it.
    mutable std::mutex kilit_;
    std::optional<QString> pin_;
};

} // namespace kovenar::imza
