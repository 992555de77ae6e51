#include "KovenarAltyapi/TebligatIstemcisi.h"

namespace kovenar::altyapi {

Gorev<TebligatListesi> TebligatIstemcisi::kayitlilariListele(int adet) const
{
    return b_.al<TebligatListesi>(u"GET"_s, u"/tebligat/kayitli?adet=%1"_s.arg(std::clamp(adet, 1, 300)));
}

Gorev<EsitlemeDurumu> EsitlemeIstemcisi::durumAl() const
{
    return b_.al<EsitlemeDurumu>(u"GET"_s, u"/esitleme/durum"_s);
}

Gorev<void> EsitlemeIstemcisi::ayarla(bool acik) const
{
    co_await b_.istek(u"PUT"_s, u"/esitleme/ayar"_s, JSONDegeri::Nesne{{u"acik"_s, acik}});
}

Gorev<EsitlemeSonucu> EsitlemeIstemcisi::simdiEsitle() const
{
    return b_.al<EsitlemeSonucu>(u"POST"_s, u"/esitleme/simdi"_s, JSONDegeri::Nesne(), 300'000);
}

} // namespace kovenar::altyapi
