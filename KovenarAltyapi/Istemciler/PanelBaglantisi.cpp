#include "KovenarAltyapi/Istemciler/PanelBaglantisi.h"

#include "KovenarAltyapi/Depo/CihazBelirteci.h"
#include "KovenarAltyapi/Istemciler/PanelHatasi.h"

namespace kovenar::altyapi {

namespace {

// A proxy or a network's log-in page has answered, not the server.
bool sayfaMi(const AgYaniti& yanit)
{
    const bool bos = yanit.durum == 204 || yanit.basliklar.value(u"content-length"_s) == "0"_L1;
    return !bos && !yanit.govde &&
           yanit.basliklar.value(u"content-type"_s).startsWith("text/html"_L1, Qt::CaseInsensitive);
}

} // namespace

Gorev<JSONDegeri> PanelBaglantisi::istek(QString yontem, QString yol, std::optional<JSONDegeri> govde,
                                         qint64 zamanAsimiMs) const
{
    const auto belirtec = cihazBelirteci(*kasa_);
    if (!belirtec)
        throw hesapYok();
    const AgYaniti yanit = co_await ag_->istek(yontem, yol, govde, belirtec, zamanAsimiMs);
    if (!yanit.basarili())
        throw hataEslestir(yanit.durum, yanit.govde.value_or(JSONDegeri()));
    if (sayfaMi(yanit))
        throw sunucuYanitiOkunamadi(u"PANEL_YANIT"_s);
    co_return yanit.govde.value_or(JSONDegeri::Nesne());
}

} // namespace kovenar::altyapi
