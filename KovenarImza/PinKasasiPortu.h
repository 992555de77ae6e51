#pragma once

#include "KovenarTemel/Metin.h"

#include <optional>

namespace kovenar::imza {

// The store of the card PIN that the user asked to remember. Synchronous, from any thread.
class PinKasasiPortu
{
public:
    virtual ~PinKasasiPortu() = default;
    virtual bool kullanilabilir() const = 0;
    virtual bool pinVar() const = 0;
    virtual std::optional<QString> pinOku() const = 0;
    // Throws when the PIN could not be stored.
    virtual void pinKaydet(const QString& pin) = 0;
    virtual void pinSil() = 0;
};

} // namespace kovenar::imza
