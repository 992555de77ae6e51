/*
 * Changes the password, signs out other devices and mails a link for setting a first password.
 * Input is checked here before a request goes to islem_, which allows one action at a time and
 * shows the outcome as the section's message. goster only sets which buttons are enabled, and runs
 * again whenever the new password is edited.
 */
#include "Kovenar/Sayfalar/Hesap/GuvenlikBolumu.h"

#include "Kovenar/Kit/Kit.h"
#include "KovenarAlan/Hesap/SifreKurali.h"
#include "KovenarTemel/Metin/GorunurMetin.h"

namespace kovenar::arayuz {

GuvenlikBolumu::GuvenlikBolumu(HesabimModeli& model)
    : IslemliBolum(model, u"Şifre ve oturumlar"_s)
    , eski_(parolaAlani(u"Mevcut şifre"_s))
    , yeni_(parolaAlani(u"Yeni şifre"_s))
    , yeni2_(parolaAlani(u"Yeni şifre (tekrar)"_s))
    , degistir_(dugme(u"Şifreyi değiştir"_s, [this] { sifreyiDegistir(); }, {.tur = DugmeTuru::birincil}))
    , kapat_(dugme(u"Diğer cihazlardaki oturumları kapat"_s, [this] { sorular_.baslat(kapatSor()); },
                   {.simge = u"rectangle.portrait.and.arrow.right"_s}))
    , belirle_(dugme(u"Şifre belirleme bağlantısı gönder"_s, [this] { islem_.calistir(baglantiGonder()); }))
{
    connect(yeni_, &QLineEdit::textChanged, this, &GuvenlikBolumu::goster);
    // The label is the field's accessible name, so the two cannot differ.
    const auto sutun = [](QLineEdit* alan) { return pay(formAlani(alan->accessibleName(), alan)); };
    basla({yatay(10, {sutun(eski_), sutun(yeni_), sutun(yeni2_)}),
           aciklama(u"En az 8 karakter; harf ve rakam içermeli."_s), yatay(10, {degistir_, kapat_}),
           yatay(10, {belirle_, pay(aciklama(u"Google ya da Apple ile katıldıysanız henüz şifreniz yok; "
                                             u"e-postanıza gelen bağlantıyla belirlersiniz."_s))}),
           mesaj_});
}

void GuvenlikBolumu::goster()
{
    // Length alone enables the button; the other rules are checked on the press, where a message
    // can explain them.
    etkinAyarla(degistir_, !islem_.mesgul() && gorunurUzunluk(yeni_->text()) >= SifreKurali::enAzUzunluk);
    etkinAyarla(kapat_, !islem_.mesgul());
    etkinAyarla(belirle_, !islem_.mesgul() && model_.kullanici().eposta);
}

// Compares the two entries in composed form: "ö" typed as one character equals "o" with a
// combining mark. A mismatch is reported before a weak password.
void GuvenlikBolumu::sifreyiDegistir()
{
    const auto yalin = [](const QLineEdit* alan) {
        return alan->text().normalized(QString::NormalizationForm_C);
    };
    if (yalin(yeni_) != yalin(yeni2_))
        islem_.mesajAyarla(BolumMesaji::hata(u"Yeni şifreler eşleşmiyor."_s));
    else if (const auto kusur = SifreKurali::denetle(yeni_->text()))
        islem_.mesajAyarla(BolumMesaji::hata(*kusur));
    else
        islem_.calistir(sifreyiIlet());
}

Gorev<QString> GuvenlikBolumu::sifreyiIlet()
{
    co_await model_.servisler.sifreDegistir(eski_->text(), yeni_->text());
    // Reached only on success; after an error the entries stay for another try.
    for (auto* alan : {eski_, yeni_, yeni2_})
        alan->clear();
    co_return u"Şifreniz değişti. Diğer cihazlardaki oturumlar kapatıldı."_s;
}

Gorev<void> GuvenlikBolumu::kapatSor()
{
    // The question runs in sorular_, so islem_ is not busy while it is open and takes the action
    // only after a yes.
    if (co_await onayAl(this,
                        u"Diğer cihazlardaki oturumlar kapatılsın mı? Web ve diğer cihazlardaki açık "
                        u"oturumlardan çıkış yapılır."_s,
                        u"Oturumları kapat"_s))
        islem_.calistir(oturumlariKapat());
}

Gorev<QString> GuvenlikBolumu::oturumlariKapat()
{
    co_await model_.servisler.tumOturumlariKapat();
    co_return u"Diğer tüm oturumlar kapatıldı."_s;
}

Gorev<QString> GuvenlikBolumu::baglantiGonder()
{
    // Copied before the wait, so that the message names the address the request was made for even
    // if the account's data changes meanwhile.
    const QString adres = model_.kullanici().eposta.value_or(QString());
    co_await model_.servisler.sifreSifirlamaIste(adres);
    co_return adres + u" adresine şifre belirleme bağlantısı gönderildi. Bağlantı 1 saat geçerlidir."_s;
}

} // namespace kovenar::arayuz
