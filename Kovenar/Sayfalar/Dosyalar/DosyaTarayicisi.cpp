#include "Kovenar/Sayfalar/Dosyalar/DosyaTarayicisi.h"

#include "Kovenar/Kit/Kit.h"
#include "Kovenar/Model/ArayuzOrtami.h"
#include "Kovenar/Sayfalar/Dosyalar/DosyaTarayiciModeli.h"

namespace kovenar::arayuz {

DosyaTarayicisi::DosyaTarayicisi(const ArayuzOrtami& ortam, DosyaTarayiciModeli& model,
                                 EvrakOnizlemesi::EditordeAc editordeAc)
    : etiket_(ortam.kaynakDeposu.hesap().uyapEtiketi())
    , model_(model)
    , editordeAc_(std::move(editordeAc))
    , hata_(new Bolge)
{
    // What arrived while another page was shown is no longer waited for.
    model.onizlemeyiKapat();
    connect(&model, &DosyaTarayiciModeli::degisti, this, &DosyaTarayicisi::hatayiGoster);
    connect(&model, &DosyaTarayiciModeli::degisti, this, &DosyaTarayicisi::onizlemeyiGoster);
}

void DosyaTarayicisi::kur(const Cerceve& cerceve, QLayout* icerik)
{
    auto* kart = bolumKarti(u"folder"_s, cerceve.kartBasligi, {},
                            dikey(12, {icerik, aciklama(cerceve.asistanMetni, Yazi::dipnot)}));
    auto* govde =
        ekranGovdesi(900, {sayfaBasligi(etiket_, u"Dosyalarım"_s, cerceve.aciklama, true, cerceve.dugmeler),
                           cerceve.rozet, kart});
    // Outside what scrolls: at the end of a long list nobody would see it.
    setLayout(dikey(0, {pay(govde), hata_}));
    hatayiGoster();
}

QWidget* DosyaTarayicisi::cevrimdisiSatiri() const
{
    const auto saklanan = model_.saklanan();
    return saklanan ? notKutusu(NotKutusu::Tur::uyari, model_.saklananMetni(*saklanan)) : nullptr;
}

void DosyaTarayicisi::odagiAl(const QWidget* parca)
{
    if (parca->isAncestorOf(window()->focusWidget()))
        setFocus(Qt::OtherFocusReason);
}

void DosyaTarayicisi::hatayiGoster()
{
    const auto& hata = model_.hata();
    hata_->setVisible(hata.has_value());
    if (hata)
        hata_->goster(
            kenarli({32, 12, 32, 12}, dikey(0, {enCok(900, notKutusu(NotKutusu::Tur::hata, *hata,
                                                                     [this] { model_.hatayiKapat(); }))})));
}

void DosyaTarayicisi::onizlemeyiGoster()
{
    if (std::exchange(onizlenen_, model_.onizlenen()) == model_.onizlenen())
        return;
    sayfacik_.reset();
    if (!onizlenen_)
        return;
    auto* sayfacik = new EvrakOnizlemesi(this, onizlenen_, editordeAc_);
    sayfacik_.emplace(sayfacik);
    connect(sayfacik, &QDialog::finished, &model_, &DosyaTarayiciModeli::onizlemeyiKapat);
    sayfacik->open();
}

} // namespace kovenar::arayuz
