#pragma once

#include "KovenarTemel/Metin/Metin.h"

namespace kovenar::altyapi {

// Which application is speaking, for the maker's server.
struct UygulamaKimligi
{
    QString surum;
    QString platform;
    QString uygulama;

    // This program; the version is the application's (QCoreApplication::applicationVersion).
    static UygulamaKimligi paket();
    // By this name the agents of the product line know each other on the local API.
    inline static const QString urunAilesi = u"tz-desktop-agent"_s;

    bool operator==(const UygulamaKimligi&) const = default;
};

} // namespace kovenar::altyapi
