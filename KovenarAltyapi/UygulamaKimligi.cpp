#include "KovenarAltyapi/UygulamaKimligi.h"

#include <QCoreApplication>

namespace kovenar::altyapi {

UygulamaKimligi UygulamaKimligi::paket()
{
    const QString surum = QCoreApplication::applicationVersion();
    return {surum.isEmpty() ? u"1.0.0"_s : surum, u"linux"_s, u"kovenar"_s};
}

} // namespace kovenar::altyapi
