#pragma once

#include "KovenarTemel/Gorev/SaatPortu.h"

#include <QHash>

namespace kovenar::imza {

// Shuts an address out from its twentieth failed request until a minute after its first.
class HataSayaci
{
public:
    explicit HataSayaci(const SaatPortu& saat)
        : saat_(saat)
    {}
    bool cokHataliMi(const QString& adres) const;
    void hataSay(const QString& adres);

private:
    struct Sayac
    {
        int n = 0;
        qint64 zaman = 0;
    };

    const SaatPortu& saat_;
    QHash<QString, Sayac> sayaclar_;
};

} // namespace kovenar::imza
