#pragma once

#include "KovenarTemel/Metin.h"

namespace kovenar::altyapi {

// Which application is speaking, for the maker's server.
struct UygulamaKimligi
{
    QString surum;
    QString platform;
    QString uygulama;

    // This program; the version is the application's (QCoreApplication::applicationVersion).
    static UygulamaKimligi paket();

    bool operator==(const UygulamaKimligi&) const = default;
};

} // namespace kovenar::altyapi
