#include "Kovenar/Kabuk/SayfaIcerigi.h"

#include "Kovenar/Kabuk/Ekranlar.h"
#include "Kovenar/Kabuk/SayfaKaydi.h"
#include "Kovenar/Kit/PanelParcalari.h"

#include <QBoxLayout>

namespace kovenar::arayuz {

SayfaIcerigi::SayfaIcerigi(const ArayuzOrtami& ortam, Sayfa sayfa)
{
    const auto icerik = [ortam, sayfa] { return SayfaKaydi::olustur(sayfa, ortam); };
    const auto& bilgi = sayfaBilgisi(sayfa);
    if (!bilgi.girisGerekli) {
        setLayout(dikey(0, {pay(icerik())}));
        return;
    }
    const auto giris = [ortam](const QString& aciklama) { return girisEkrani(ortam, aciklama); };
    auto& model = ortam.model;
    auto* kapi = new OturumKapisi(bilgi.baslik, icerik, giris, model.hesap->has_value());
    connect(&model, &UygulamaModeli::degisti, kapi,
            [kapi, &model] { kapi->hesapAyarla(model.hesap->has_value()); });
    setLayout(dikey(0, {pay(kapi)}));
}

} // namespace kovenar::arayuz
