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

Gorev<void> PanelBaglantisi::yap(QString yontem, QString yol, std::optional<JSONDegeri> govde) const
{
    const AgYaniti yanit = co_await gonder(yontem, yol, govde, AgIstemcisi::varsayilanZamanAsimi);
    if (!yanit.yapildi())
        throw hatasi(yontem, yanit);
}

Gorev<AgYaniti> PanelBaglantisi::gonder(QString yontem, QString yol, std::optional<JSONDegeri> govde,
                                        qint64 zamanAsimiMs) const
{
    const QString belirtec = belirtec_ ? *belirtec_ : gerekliBelirtec(*kasa_);
    co_return co_await ag_->istek(yontem, yol, govde, belirtec, zamanAsimiMs);
}

KovenarHatasi PanelBaglantisi::hatasi(const QString& yontem, const AgYaniti& yanit)
{
    KovenarHatasi hata = yanit.basarili() && !yanit.hataBildirir()
                             ? sunucuYanitiOkunamadi(u"PANEL_YANIT"_s)
                             : hataEslestir(yanit.hataDurumu(), yanit.govde.value_or(JSONDegeri()));
    // Who joined with Google or Apple: the server doesn't know where this program lets her set one.
    if (hata.kod == "SIFRE_YOK"_L1)
        hata.ileti = u"Önce hesabınıza bir şifre belirleyin (Hesabım → Şifre ve oturumlar)."_s;
    return yontem == "GET"_L1 ? hata : yazmaHatasi(hata, yanit);
}

} // namespace kovenar::altyapi
