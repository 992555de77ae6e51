#pragma once

#include "KovenarAltyapi/YerelApi/YerelApiIsleyicisi.h"
#include "KovenarTemel/Http/HTTPSunucusu.h"

namespace kovenar::altyapi {

// The local API's door on the loopback address. It decides nothing: every request goes to the handler.
class YerelSunucu
{
public:
    static constexpr int varsayilanPort = 7373;

    YerelSunucu(YerelApiIsleyicisi& isleyici, int port);

    // Throws PORT_DOLU or PORT_ACILAMADI.
    void baslat();
    void durdur() { sunucu_.durdur(); }

private:
    int port_;
    HTTPSunucusu sunucu_;
};

} // namespace kovenar::altyapi
