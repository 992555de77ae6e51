/*
 * Keeps the checkbox for news e-mails in step with the model. A click goes to the model to be
 * saved, and every change of the model comes back through goster, which sets the box again from
 * the state.
 */
#include "Kovenar/Sayfalar/Hesap/BildirimBolumu.h"

#include "Kovenar/Kit/Kit.h"

namespace kovenar::arayuz {

BildirimBolumu::BildirimBolumu(HesabimModeli& model)
    : HesapBolumu(u"Bildirimler"_s)
    , model_(model)
    , kutucuk_(
          onayKutusu(u"Ürün yenilikleri ve kampanya e-postaları almak istiyorum."_s, false, {}, Yazi::govde))
    , okumaHatasi_(new Bolge)
    , hata_(satirHatasi({}))
{
    icerikEkle({kutucuk_, okumaHatasi_, hata_});
    // clicked, not toggled: setChecked in goster must not save anything.
    connect(kutucuk_, &QCheckBox::clicked, this, [this](bool acik) { model_.epostaBildiriminiKaydet(acik); });
    connect(&model_, &HesabimModeli::degisti, this, &BildirimBolumu::goster);
    goster();
}

void BildirimBolumu::goster()
{
    const auto& durum = model_.durum();
    const bool okundu = durum.epostaBildirim.has_value();
    kutucuk_->setChecked(durum.epostaBildirim.value_or(false));
    kutucuk_->setEnabled(okundu);
    const QString hata = durum.tercihHatasi.value_or(QString());
    // An error with a known preference belongs to saving and stands at the row; without one,
    // reading has failed.
    hata_->ayarla(okundu ? hata : QString());
    // Nobody has done anything here yet: the page stays where it is.
    okumaHatasi_->setVisible(!okundu && !hata.isEmpty());
    okumaHatasi_->goster(dikey(0, {notKutusu(NotKutusu::Tur::hata, hata)}));
}

} // namespace kovenar::arayuz
