#include "KovenarAltyapi/Istemciler/EsitlemeIstemcisi.h"

namespace kovenar::altyapi {

Gorev<EsitlemeDurumu> EsitlemeIstemcisi::durumAl() const
{
    return b_.al<EsitlemeDurumu>(u"GET"_s, u"/esitleme/durum"_s);
}

Gorev<void> EsitlemeIstemcisi::ayarla(bool acik) const
{
    co_await b_.yap(u"PUT"_s, u"/esitleme/ayar"_s, JSONDegeri::Nesne{{u"acik"_s, acik}});
}

Gorev<EsitlemeSonucu> EsitlemeIstemcisi::simdiEsitle() const
{
    return b_.al<EsitlemeSonucu>(u"POST"_s, u"/esitleme/simdi"_s, JSONDegeri::Nesne(), 300'000);
}

} // namespace kovenar::altyapi
