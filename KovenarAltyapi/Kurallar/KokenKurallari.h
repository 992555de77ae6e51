#pragma once

#include "KovenarAlan/Ayarlar.h"

namespace kovenar::altyapi {

// The names and pages under which the local API may be called.
struct KokenKurallari
{
    KokenKurallari(int port, const Ayarlar& ayarlar);

    QString anaHost;
    QStringList izinliHostlar;
    QStringList corsKokenleri;
};

} // namespace kovenar::altyapi
