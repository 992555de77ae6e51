#include "KovenarAltyapi/Istemciler/PanelBaglantisi.h"

#include "KovenarAltyapi/Depo/CihazBelirteci.h"
#include "KovenarAltyapi/Istemciler/PanelHatasi.h"

namespace kovenar::altyapi {

Gorev<JSONDegeri> PanelBaglantisi::istek(QString yontem, QString yol, std::optional<JSONDegeri> govde,
                                         qint64 zamanAsimiMs) const
{
    const auto belirtec = cihazBelirteci(*kasa_);
    if (!belirtec)
        throw hesapYok();
    const AgYaniti yanit = co_await ag_->istek(yontem, yol, govde, belirtec, zamanAsimiMs);
    if (!yanit.basarili())
        throw hataEslestir(yanit.durum, yanit.govde.value_or(JSONDegeri()));
    co_return yanit.govde.value_or(JSONDegeri::Nesne());
}

} // namespace kovenar::altyapi
