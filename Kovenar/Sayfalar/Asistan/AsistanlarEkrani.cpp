/*
 * Lays out the assistants page once and afterwards refills just two regions of it, the address and
 * the advanced settings. goster() runs on every change of the model and compares with what it last
 * showed, so an unrelated change leaves both regions alone.
 */
#include "Kovenar/Sayfalar/Asistan/AsistanlarEkrani.h"

#include "Kovenar/Kit/Kit.h"
#include "Kovenar/Sayfalar/Asistan/AsistanSatiri.h"
#include "Kovenar/Sayfalar/Asistan/GelismisAyarlarBolumu.h"

namespace kovenar::arayuz {

AsistanlarEkrani::AsistanlarEkrani(const ArayuzOrtami& ortam)
    : ortam_(ortam)
    , adres_(new Bolge)
    , gelismis_(new Bolge)
{
    const auto turler = butunDegerler<AsistanTuru>();
    auto* ust =
        sayfaBasligi(u"Asistanlar"_s, u"Yapay zekâ bağlantıları"_s,
                     u"Kovenar'ı kullandığınız asistana tek tıkla ekleyin. Hepsi aynı adresi kullanır."_s);
    setLayout(dikey(0, {pay(ekranGovdesi(760, {ust, dikey(8, {etiketMetni(u"Bağlantı adresi"_s), adres_}),
                                               asistanKarti(ortam, {turler.begin(), turler.end()}, false),
                                               gelismis_}))}));
    connect(&ortam_.model, &UygulamaModeli::degisti, this, &AsistanlarEkrani::goster);
    goster();
}

void AsistanlarEkrani::goster()
{
    // gosterilenAdres_ starts empty, so the first call always fills the region.
    if (const QUrl adres = ortam_.model.servisler.mcpAdresi();
        std::exchange(gosterilenAdres_, adres) != adres)
        adres_->goster(dikey(0, {kopyalanabilirMetin(adres.toString(QUrl::FullyEncoded))}));
    // Replaced just when signing in or out; rebuilding it on other changes would throw away the
    // tabs in use.
    if (const bool girisli = ortam_.model.hesap->has_value(); std::exchange(girisli_, girisli) != girisli)
        gelismis_->goster(girisli ? dikey(24, {ayirici(), new GelismisAyarlarBolumu(ortam_)}) : dikey(0, {}));
}

} // namespace kovenar::arayuz
