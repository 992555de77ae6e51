/*
 * Edits the name kept with the account. Typing, model changes and the action's progress all redraw
 * the save button, and saving sends the name and then reloads the summary.
 */
#include "Kovenar/Sayfalar/Hesap/ProfilBolumu.h"

#include "Kovenar/Kit/Kit.h"
#include "KovenarTemel/Metin/GorunurMetin.h"

namespace kovenar::arayuz {

ProfilBolumu::ProfilBolumu(HesabimModeli& model)
    : IslemliBolum(model, u"Profil"_s,
                   u"Dilekçe taslaklarında vekil bilgisi olarak kullanılmaz; yalnız hesabınız içindir."_s)
    , ad_(metinAlani(u"Ad soyad"_s, mevcutAd(), u"Ad Soyad"_s))
    , kaydet_(dugme({}, [this] { islem_.calistir(kaydet()); }, {.tur = DugmeTuru::birincil}))
{
    connect(ad_, &QLineEdit::textChanged, this, &ProfilBolumu::goster);
    connect(ad_, &QLineEdit::returnPressed, this, [this] { islem_.calistir(kaydet()); });
    basla({enCok(360, formAlani(u"Ad soyad"_s, ad_)),
           yatay(12, {kaydet_, pay(hizala(mesaj_, Qt::AlignVCenter), 1000), esnek()})});
}

QString ProfilBolumu::mevcutAd() const
{
    return model_.kullanici().ad.value_or(QString());
}

// Leaves the field's text alone: it is filled once, in the constructor, so a later summary does
// not overwrite what is being typed.
void ProfilBolumu::goster()
{
    kaydet_->yaziAyarla(islem_.mesgul() ? u"Kaydediliyor…"_s : u"Kaydet"_s);
    // Compared without outer spaces, so adding a blank at the end does not count as a change.
    etkinAyarla(kaydet_, !islem_.mesgul() && kenarBosluksuz(ad_->text()) != mevcutAd());
}

Gorev<QString> ProfilBolumu::kaydet()
{
    // Trimmed before the cut, so outer spaces do not use up the limit of 120.
    const QString ad = ilkGorunur(kenarBosluksuz(ad_->text()), 120).toString();
    co_await model_.servisler.hesapGuncelle(ad);
    // Brings the saved name into `mevcutAd`, which the button's state is compared with.
    co_await model_.ozetiYukle();
    co_return u"Kaydedildi."_s;
}

} // namespace kovenar::arayuz
