/*
 * Fills the station section of the settings page when the account first qualifies, and from then
 * on only shows or hides it. goster runs once from the constructor and again on each change of the
 * repository, so it has to be repeatable.
 */
#include "Kovenar/Sayfalar/Ortak/OrtakIstasyonBolumu.h"

#include "Kovenar/Sayfalar/Ortak/IstasyonHazirlikListesi.h"
#include "Kovenar/Sayfalar/Ortak/OrtakParcalar.h"

namespace kovenar::arayuz {

OrtakIstasyonBolumu::OrtakIstasyonBolumu(const ArayuzOrtami& ortam)
    : ortam_(ortam)
    , model_(ortam.kaynakDeposu.servisler())
{
    goster();
    connect(&ortam.kaynakDeposu, &KaynakDeposu::degisti, this, &OrtakIstasyonBolumu::goster);
}

void OrtakIstasyonBolumu::goster()
{
    const auto& depo = ortam_.kaynakDeposu;
    const bool var = depo.hesap().uyapVar() && depo.servisler().istasyonHazirligi();
    // Without a parent, showing would open a window.
    if (!var || parentWidget())
        setVisible(var);
    // An existing layout marks the section as built. It is kept when the account loses access, and
    // building it again would add a second readiness list.
    if (!var || layout())
        return;
    const QString tanim =
        u"Kart bu bilgisayara takılıysa büro ağındaki diğer bilgisayarlar imzayı bu bilgisayar üzerinden "
        u"atar. İstasyon Ortak e-İmza sayfasından açılır; PIN bu bilgisayardan çıkmaz."_s;
    auto* denetle = dugme(u"Yeniden denetle"_s, [this] { model_.denetle(); }, {.boy = Boy::kucuk});
    setLayout(dikey(10, {baslik(u"Ortak e-İmza istasyonu (bu bilgisayar)"_s),
                         satirKarti({new IstasyonHazirlikListesi(ortam_, model_, false),
                                     yatay(16, {pay(aciklama(tanim)), denetle})})}));
}

} // namespace kovenar::arayuz
