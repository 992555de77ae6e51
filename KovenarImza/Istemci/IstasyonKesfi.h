#pragma once

#include "KovenarTemel/Gorev/SaatPortu.h"

#include <QString>

namespace kovenar::imza {

// Finds a station whose address has changed.
class IstasyonKesfi
{
public:
    virtual ~IstasyonKesfi() = default;
    // "address:port" of the first station that answers to this identifier.
    virtual Gorev<std::optional<QString>> ara(QString istasyonId, quint16 port) = 0;
};

// One broadcast on every network of this computer, and 2.5 s for the answer.
class UdpIstasyonKesfi final : public IstasyonKesfi
{
public:
    explicit UdpIstasyonKesfi(SaatPortu& saat)
        : saat_(saat)
    {}
    Gorev<std::optional<QString>> ara(QString istasyonId, quint16 port) override;

private:
    SaatPortu& saat_;
};

} // namespace kovenar::imza
