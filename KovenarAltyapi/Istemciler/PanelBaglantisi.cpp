#include "KovenarAltyapi/Istemciler/PanelBaglantisi.h"

#include "KovenarAltyapi/Depo/CihazBelirteci.h"
#include "KovenarAltyapi/Istemciler/PanelHatasi.h"

namespace kovenar::altyapi {

PanelBaglantisi PanelBaglantisi::kisiyle() const
{
    PanelBaglantisi b = *this;
    b.belirtec_ = cihazBelirteci(*kasa_);
    return b;
}

Gorev<JSONDegeri> PanelBaglantisi::istek(QString yontem, QString yol, std::optional<JSONDegeri> govde,
                                         qint64 zamanAsimiMs) const
{
    const QString belirtec = belirtec_ ? *belirtec_ : gerekliBelirtec(*kasa_);
    const AgYaniti yanit = co_await ag_->istek(yontem, yol, govde, belirtec, zamanAsimiMs);
    if (const auto icerik = yanit.icerik())
        co_return *icerik;
    throw hatasi(yontem, yanit);
}

KovenarHatasi PanelBaglantisi::hatasi(const QString& yontem, const AgYaniti& yanit)
{
    const KovenarHatasi hata = yanit.basarili()
                                   ? sunucuYanitiOkunamadi(u"PANEL_YANIT"_s)
                                   : hataEslestir(yanit.durum, yanit.govde.value_or(JSONDegeri()));
    return yontem == "GET"_L1 ? hata : yazmaHatasi(hata, yanit);
}

} // namespace kovenar::altyapi
