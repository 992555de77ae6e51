#include "Kovenar/Sayfalar/Hesap/BildirimBolumu.h"

#include "Kovenar/Kit/Kit.h"

namespace kovenar::arayuz {

BildirimBolumu::BildirimBolumu(HesabimModeli& model)
    : HesapBolumu(u"Bildirimler"_s)
    , model_(model)
    , kutucuk_(
          onayKutusu(u"Ürün yenilikleri ve kampanya e-postaları almak istiyorum."_s, false, {}, Yazi::govde))
    , hata_(satirHatasi({}))
{
    icerikEkle({kutucuk_, hata_});
    connect(kutucuk_, &QCheckBox::clicked, this, [this](bool acik) { model_.epostaBildiriminiKaydet(acik); });
    connect(&model_, &HesabimModeli::degisti, this, &BildirimBolumu::goster);
    goster();
}

void BildirimBolumu::goster()
{
    const auto& durum = model_.durum();
    kutucuk_->setChecked(durum.epostaBildirim.value_or(false));
    kutucuk_->setEnabled(durum.epostaBildirim.has_value());
    hata_->ayarla(durum.tercihHatasi.value_or(QString()));
}

} // namespace kovenar::arayuz
