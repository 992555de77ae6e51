#pragma once

#include "KovenarAlan/Json/JSONDegeri.h"

namespace kovenar::imza {

// A PKCS#11 driver found on this computer.
struct Surucu
{
    QString path;
    // "AKIS", "SAFENET", "ETUGRA", "OPENSC", or "CUSTOM" for the one that the environment names.
    QString brand;
    std::optional<QString> note;
    std::optional<int> bits;

    static std::optional<Surucu> coz(const JSONDegeri& deger);
    JSONDegeri jsonDegeri() const;
    bool operator==(const Surucu&) const = default;
};

// What callers of the local API learn of a driver.
struct SurucuKisa
{
    QString path;
    QString brand;

    SurucuKisa() = default;
    SurucuKisa(QString yol, QString marka)
        : path(std::move(yol))
        , brand(std::move(marka))
    {}
    explicit SurucuKisa(const Surucu& surucu)
        : SurucuKisa(surucu.path, surucu.brand)
    {}

    static std::optional<SurucuKisa> coz(const JSONDegeri& deger);
    JSONDegeri jsonDegeri() const;
    bool operator==(const SurucuKisa&) const = default;
};

} // namespace kovenar::imza
