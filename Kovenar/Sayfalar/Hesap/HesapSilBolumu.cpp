/*
 * Asks for the password and a typed confirmation word before it sends the deletion of the account.
 * One button opens the panel, and cancelling closes it and empties both fields. `goster` enables
 * the final button only while the word matches and no action is running; it runs again when the
 * word, the model or the action changes.
 */
#include "Kovenar/Sayfalar/Hesap/HesapSilBolumu.h"

#include "Kovenar/Kit/Kit.h"
#include "KovenarTemel/Metin/GorunurMetin.h"
#include "KovenarTemel/Metin/TurkceMetin.h"

namespace kovenar::arayuz {

HesapSilBolumu::HesapSilBolumu(HesabimModeli& model)
    : IslemliBolum(model, u"Hesabı sil"_s, u"Kalıcıdır; geri alınamaz."_s)
    , sifre_(parolaAlani(u"Şifre"_s))
    , onay_(metinAlani(u"Onaylamak için SİL yazın"_s, {}, u"SİL"_s))
    , ac_(dugme(u"Hesabımı sil"_s, [this] { ac(); }, {.tur = DugmeTuru::tehlike}))
    , sil_(dugme({}, [this] { islem_.calistir(sil()); }, {.tur = DugmeTuru::tehlike}))
    , panel_(paneliKur())
{
    connect(onay_, &QLineEdit::textChanged, this, &HesapSilBolumu::goster);
    basla({ac_, panel_, mesaj_});
}

bool HesapSilBolumu::onayDogru(const QString& yazi)
{
    const QString kelime = trBuyuk(kenarBosluksuz(yazi).toString().normalized(QString::NormalizationForm_C));
    return kelime == u"SİL" || kelime == u"SIL";
}

// Runs in the constructor's initialiser list and uses `sifre_`, `onay_` and `sil_`, so `panel_`
// has to stay declared after them.
QWidget* HesapSilBolumu::paneliKur()
{
    auto* uyari =
        metin(u"Hesabınız ve tüm sohbet, belge, araştırma ve klasörleriniz kalıcı olarak silinir; geri "
              u"alınamaz. Bu bilgisayarda saklanan UYAP verileri (dosya, evrak, tebligat) de silinir."_s,
              Yazi::govde, hataRengi);
    auto* alanlar = yatay(10, {pay(formAlani(sifre_->accessibleName(), sifre_), 3),
                               pay(formAlani(onay_->accessibleName(), onay_), 2)});
    auto* geri = dugme(u"Vazgeç"_s, [this] { vazgec(); }, {.tur = DugmeTuru::baglanti});
    return kartYuzeyi(dikey(12, {uyari, enCok(480, alanlar), yatay(12, {sil_, geri})}), hataRengi);
}

void HesapSilBolumu::goster()
{
    ac_->setVisible(!acik_);
    panel_->setVisible(acik_);
    sil_->yaziAyarla(islem_.mesgul() ? u"Siliniyor…"_s : u"Kalıcı olarak sil"_s);
    etkinAyarla(sil_, !islem_.mesgul() && onayDogru(onay_->text()));
}

void HesapSilBolumu::ac()
{
    acik_ = true;
    goster();
    sifre_->setFocus(Qt::OtherFocusReason);
}

void HesapSilBolumu::vazgec()
{
    acik_ = false;
    sifre_->clear();
    onay_->clear();
    islem_.mesajAyarla({});
    goster();
    // The focus may have been inside the panel that was just hidden, so it moves to the button
    // that is visible again.
    ac_->setFocus(Qt::OtherFocusReason);
}

Gorev<QString> HesapSilBolumu::sil()
{
    // Sends the word as typed except for the outer spaces, not the upper-case form that
    // `onayDogru` compares: “ sil ” goes out as “sil”.
    const QString kelime = kenarBosluksuz(onay_->text()).toString();
    co_await model_.servisler.hesabiSil(sifre_->text(), kelime);
    co_return QString();
}

} // namespace kovenar::arayuz
