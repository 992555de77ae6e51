/*
 * Shows the account's address and changes it in two steps. kodBekleyen_ decides which step is
 * visible: while it is empty the form is shown, otherwise the row for the code. Requests run
 * through islem_, and goster derives visibility and enabled buttons from the fields and that
 * state. An exception leaves the step as it was, because the state changes only after the server
 * has answered.
 */
#include "Kovenar/Sayfalar/Hesap/EpostaBolumu.h"

#include "Kovenar/Kit/Denetim/YalnizRakamlar.h"
#include "Kovenar/Kit/Kit.h"
#include "Kovenar/Sayfalar/Giris/GirisModeli.h"
#include "KovenarAlan/Hesap/SifreKurali.h"
#include "KovenarTemel/Metin/GorunurMetin.h"

namespace kovenar::arayuz {

namespace {

constexpr int kodUzunlugu = 6;

QString ornekAdres()
{
    return GirisModeli::ornekEposta(HesapTuru::avukat);
}

} // namespace

// formuKur and kodSatiriniKur use the fields, the buttons and the hint, so those members must be
// declared before form_ and kodSatiri_.
EpostaBolumu::EpostaBolumu(HesabimModeli& model)
    : IslemliBolum(model, u"E-posta"_s)
    , adres_(metin({}, Yazi::govdeOrta)->secilebilir())
    , kodIpucu_(aciklama({}, Yazi::dipnot))
    , yeni_(metinAlani(u"Yeni e-posta"_s, {}, ornekAdres()))
    , sifre_(parolaAlani(u"Mevcut şifre"_s, u"Şifreniz"_s))
    , kod_(metinAlani(u"Doğrulama kodu"_s, {}, u"123456"_s))
    , degistir_(dugme(u"Değiştir"_s, [this] { degistir(); }))
    , onayla_(dugme(u"Onayla"_s, [this] { onayla(); }, {.tur = DugmeTuru::birincil}))
    , form_(formuKur())
    , kodSatiri_(kodSatiriniKur())
{
    auto* dogrula = dugme(u"Doğrulama e-postası gönder"_s, [this] { islem_.calistir(dogrulamaGonder()); });
    basla({yatay(10, {adres_, dogrula, esnek()}), form_, kodSatiri_, mesaj_});
}

QWidget* EpostaBolumu::formuKur()
{
    yeni_->setInputMethodHints(Qt::ImhEmailCharactersOnly);
    connect(yeni_, &QLineEdit::textChanged, this, &EpostaBolumu::goster);
    return kutu(dikey(0, {enCok(620, yatay(10, {pay(formAlani(u"Yeni e-posta"_s, yeni_)),
                                                pay(formAlani(u"Mevcut şifre"_s, sifre_)),
                                                hizala(degistir_, Qt::AlignBottom)}))}));
}

QWidget* EpostaBolumu::kodSatiriniKur()
{
    kod_->setFont(yaziTipi(Yazi::kod));
    kod_->setFixedWidth(140);
    kod_->setInputMethodHints(Qt::ImhDigitsOnly);
    connect(kod_, &QLineEdit::textChanged, this, [this](const QString& yazi) {
        // setText sends textChanged again. "12a" becomes "12", and the nested call finds nothing
        // more to remove, so it ends there.
        if (const QString rakamlar = yalnizRakamlar(yazi, kodUzunlugu); rakamlar != yazi)
            kod_->setText(rakamlar);
        goster();
    });
    connect(kod_, &QLineEdit::returnPressed, this, &EpostaBolumu::onayla);
    auto* geri = dugme(u"Vazgeç"_s, [this] { vazgec(); }, {.tur = DugmeTuru::baglanti});
    return kutu(dikey(
        5, {metin(u"Doğrulama kodu"_s, Yazi::aciklamaOrta), yatay(10, {kod_, onayla_, geri}), kodIpucu_}));
}

bool EpostaBolumu::kodTamam() const
{
    return gorunurUzunluk(kod_->text()) == kodUzunlugu;
}

void EpostaBolumu::goster()
{
    adres_->setText(model_.kullanici().eposta.value_or(u"—"_s));
    kodIpucu_->setText(kodBekleyen_.value_or(QString()) + u" adresine gelen 6 haneli kod."_s);
    form_->setVisible(!kodBekleyen_);
    kodSatiri_->setVisible(kodBekleyen_.has_value());
    etkinAyarla(degistir_, !islem_.mesgul() && !kenarBosluksuz(yeni_->text()).isEmpty());
    etkinAyarla(onayla_, !islem_.mesgul() && kodTamam());
}

void EpostaBolumu::degistir()
{
    const QString adres = yeni_->text().trimmed();
    if (SifreKurali::epostaGecerli(adres))
        islem_.calistir(kodIste(adres));
    else
        islem_.mesajAyarla(BolumMesaji::hata(GirisModeli::gecersizEpostaMetni()));
}

void EpostaBolumu::onayla()
{
    // The return key comes here even while the button is disabled, so the length is checked again;
    // calistir drops the call if an action is running.
    if (kodTamam())
        islem_.calistir(koduIlet());
}

void EpostaBolumu::vazgec()
{
    // Taken before the row is hidden, which would pass the focus on to some other control.
    setFocus(Qt::OtherFocusReason);
    kodBekleyen_.reset();
    kod_->clear();
    islem_.mesajAyarla({});
    goster();
}

Gorev<QString> EpostaBolumu::dogrulamaGonder()
{
    co_await model_.servisler.dogrulamaEpostasiGonder();
    co_return u"Doğrulama bağlantısı e-postanıza gönderildi."_s;
}

Gorev<QString> EpostaBolumu::kodIste(QString adres)
{
    // The password is cleared only after this succeeds, so a refused request can be corrected
    // without typing it again.
    co_await model_.servisler.epostaDegistir(adres, sifre_->text());
    // Unless the user has gone on to another section.
    const bool odakBurada = isAncestorOf(window()->focusWidget());
    kodBekleyen_ = adres;
    sifre_->clear();
    // The code row has to be visible before its field can take the focus.
    goster();
    if (odakBurada)
        kod_->setFocus(Qt::OtherFocusReason);
    co_return adres + u" adresine 6 haneli kod gönderildi."_s;
}

Gorev<QString> EpostaBolumu::koduIlet()
{
    co_await model_.servisler.epostaDegisikliginiDogrula(kod_->text());
    // Loads the new address before the form comes back, so that the old one is not shown beside
    // the success message.
    co_await model_.ozetiYukle();
    if (kod_->hasFocus())
        setFocus(Qt::OtherFocusReason);
    // Reset before the fields are cleared: their textChanged calls goster, which then already
    // shows the form.
    kodBekleyen_.reset();
    yeni_->clear();
    kod_->clear();
    co_return u"E-posta adresiniz değişti."_s;
}

} // namespace kovenar::arayuz
