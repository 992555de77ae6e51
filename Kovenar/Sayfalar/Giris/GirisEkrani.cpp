/*
 * Shows the sign-in card as a view of GirisModeli. The fields write into the model's form, so
 * their text outlives a rebuild, and the model's changed signal leads back to goster. That
 * rebuilds the content only when the kind of content changes, then refreshes texts, the busy state
 * and the marked field. The order matters: building fills parcalar_, which the later steps read,
 * and the focus for an error is set last.
 */
#include "Kovenar/Sayfalar/Giris/GirisEkrani.h"

#include "Kovenar/Kit/Kit.h"
#include "Kovenar/Kit/Parca/HesapTuruSecici.h"
#include "Kovenar/Kit/Tema/Erisilebilirlik.h"
#include "Kovenar/Kit/Tema/GirdiBekcisi.h"
#include "Kovenar/Sayfalar/Giris/SosyalGirisDugmeleri.h"
#include "KovenarAlan/Hesap/SifreKurali.h"

#include <QApplication>
#include <QCheckBox>
#include <QKeyEvent>

namespace kovenar::arayuz {

namespace {

// Return in a field, before the window's main button takes it.
class ReturnYakalayici : public QObject
{
public:
    // The field is the parent, so the filter goes when the field goes.
    ReturnYakalayici(QWidget* alan, std::function<void()> eylem)
        : QObject(alan)
        , eylem_(std::move(eylem))
    {
        alan->installEventFilter(this);
    }

protected:
    bool eventFilter(QObject*, QEvent* olay) override
    {
        if (olay->type() != QEvent::KeyPress)
            return false;
        const auto* tus = static_cast<QKeyEvent*>(olay);
        if (tus->key() != Qt::Key_Return && tus->key() != Qt::Key_Enter)
            return false;
        // A held key acts once, but its repeats are still swallowed; otherwise they would go on to
        // the window's main button.
        if (!tus->isAutoRepeat())
            eylem_();
        return true;
    }

private:
    std::function<void()> eylem_;
};

// Keeps a reference to the target string, which must outlive the field. The callers pass members
// of the model's form.
QLineEdit* yazilan(QLineEdit* alan, QString& nereye)
{
    QObject::connect(alan, &QLineEdit::textChanged, alan,
                     [&nereye](const QString& metin) { nereye = metin; });
    return alan;
}

// Accepts a field that the present mode lacks. Equal text is left alone, because setText would
// move the cursor to the end while the user is typing.
void esitle(QLineEdit* alan, const QString& metin)
{
    if (alan && alan->text() != metin)
        alan->setText(metin);
}

QString baslikMetni(GirisModeli::Mod mod)
{
    // There is no default case, so a compiler can warn when a new mode has no title. Reaching the
    // end is undefined behaviour.
    switch (mod) {
    case GirisModeli::Mod::giris:
        return u"Giriş yapın"_s;
    case GirisModeli::Mod::kayit:
        return u"Ücretsiz hesap oluşturun"_s;
    case GirisModeli::Mod::kod:
        return u"E-postanızı doğrulayın"_s;
    case GirisModeli::Mod::unuttum:
        return u"Şifremi unuttum"_s;
    case GirisModeli::Mod::sosyalOnay:
        return u"Hesabınızı oluşturun"_s;
    }
    Q_UNREACHABLE();
}

} // namespace

GirisEkrani::GirisEkrani(const ArayuzOrtami& ortam, const QString& aciklama, Mod baslangic)
    : ortam_(ortam)
    , aciklama_(aciklama)
    , model_(ortam.modeller.al<GirisModeli>(ortam, baslangic))
{
    // Comes before the connection below, so whatever this changes is first shown by the goster
    // call at the end.
    model_.kartAcildi(this, baslangic);
    setLayout(dikey(0, {new KartYuzeyi(dikey(0, {bolge_}), {}, {28, 28, 28, 28})}));
    connect(&model_, &GirisModeli::degisti, this, &GirisEkrani::goster);
    goster();
}

GirisEkrani::~GirisEkrani()
{
    // Matches kartAcildi in the constructor, with the same pointer.
    model_.kartKapandi(this);
}

void GirisEkrani::showEvent(QShowEvent* olay)
{
    QWidget::showEvent(olay);
    // The page has come by itself.
    if (GirdiBekcisi::yazilanPencere())
        return;
    // In a window that opens, and where no control has the keyboard, it begins here.
    const QWidget* odak = window()->focusWidget();
    // A remembered widget whose focus policy is NoFocus, which is zero, counts as no focus at all.
    // The code and social consent modes have no e-mail field and leave the focus as it is.
    if (parcalar_.eposta && (!odak || !odak->focusPolicy()))
        parcalar_.eposta->setFocus(Qt::OtherFocusReason);
}

void GirisEkrani::goster()
{
    const auto& durum = model_.durum();
    // The second value separates the two faces of the forgotten password mode, the form and the
    // message after sending. In other modes it stays false, so a new notice there does not rebuild
    // the card and lose the cursor.
    const std::pair icerikTuru{durum.mod, durum.mod == Mod::unuttum && durum.bilgi};
    if (gosterilen_ != icerikTuru) {
        // On the first build nothing asks for the focus here, because a card inside a page should
        // not take it by itself; showEvent decides.
        const bool ilk = !gosterilen_;
        gosterilen_ = icerikTuru;
        kur();
        // Whoever changed the mode goes on in its first field.
        if (QWidget* alan = parcalar_.kod ? parcalar_.kod : parcalar_.eposta; alan && !ilk)
            odaktaki_ = alan;
    }
    parcalariGoster();
    mesgulGoster(durum.mesgul);
    // After mesgulGoster, so a field with an error wins over the one that had the focus before.
    hataliAlanaGit();
}

void GirisEkrani::kur()
{
    // The old pointers belong to the content that is about to be replaced. icerik then sets only
    // those that the new mode has, and the rest stay null.
    parcalar_ = {};
    auto* ust = dikey(6, {durumOlsun(baslik(baslikMetni(model_.durum().mod), Yazi::sayfacikBasligi)),
                          aciklama(altBaslik(), Yazi::govde)});
    parcalar_.govde = kutu(icerik());
    bolge_->goster(dikey(18, {ust, parcalar_.govde}));
}

void GirisEkrani::parcalariGoster()
{
    const auto& durum = model_.durum();
    esitle(parcalar_.eposta, model_.form.eposta);
    esitle(parcalar_.sifre, model_.form.sifre);
    esitle(parcalar_.kod, model_.form.kod);
    if (parcalar_.saglayicilar)
        parcalar_.saglayicilar->goster(durum.tarayicida);
    if (parcalar_.hata)
        parcalar_.hata->ayarla(durum.hata.value_or(QString()));
    if (parcalar_.bilgi)
        parcalar_.bilgi->ayarla(durum.bilgi.value_or(QString()));
    if (parcalar_.yeniKod) {
        // With 30 left the link reads "Kodu tekrar gönder (30 sn)" and is disabled; at 0 it loses
        // the number and can be pressed.
        parcalar_.yeniKod->yaziAyarla(durum.geriSayim > 0
                                          ? u"Kodu tekrar gönder (%1 sn)"_s.arg(durum.geriSayim)
                                          : u"Kodu tekrar gönder"_s);
        parcalar_.yeniKod->setEnabled(durum.geriSayim < 1);
    }
}

void GirisEkrani::mesgulGoster(bool mesgul)
{
    // Must be read before the body is disabled, since Qt takes the focus away from a disabled
    // widget. A field already waiting for the focus, such as the one goster chose, is not
    // replaced.
    QWidget* odak = QApplication::focusWidget();
    if (mesgul && !odaktaki_ && odak && parcalar_.govde->isAncestorOf(odak))
        odaktaki_ = odak;
    if (mesgul && parcalar_.ana)
        parcalar_.ana->mesgulAyarla(true);
    // The whole body is switched at once. It has to be enabled again before setFocus below, which
    // has no effect on a disabled widget.
    parcalar_.govde->setEnabled(!mesgul);
    if (mesgul)
        return;
    if (parcalar_.ana) {
        parcalar_.ana->mesgulAyarla(false);
        // Only the code mode holds the button back, until the code is complete.
        parcalar_.ana->setEnabled(!parcalar_.kod || model_.kodTamam());
    }
    // Taken out and cleared together, so the focus is given back once. Otherwise each later
    // refresh, such as one for every typed digit, would pull it there again.
    if (QWidget* alan = std::exchange(odaktaki_, nullptr)) {
        // The button that asks for another code has to wait now.
        if (!alan->isEnabled() && parcalar_.kod)
            alan = parcalar_.kod;
        // Screen readers say it with the field.
        alan->setAccessibleDescription(model_.durum().hata.value_or(QString()));
        alan->setFocus(Qt::OtherFocusReason);
    }
}

void GirisEkrani::hataliAlanaGit()
{
    const auto hatali = model_.durum().hataliAlan;
    // Every field is set on each pass, which also clears the mark from a field that is no longer
    // wrong.
    for (auto alan = parcalar_.alanlar.cbegin(); alan != parcalar_.alanlar.cend(); ++alan)
        hataliGoster(alan.value(), hatali == alan.key());
    // The exchange runs even when there is no error. So e-mail, none, e-mail moves the focus
    // twice, while the same field reported in two passes running moves it once and leaves the user
    // free to go elsewhere.
    if (hatali == std::exchange(sonHataliAlan_, hatali) || !hatali)
        return;
    if (QWidget* alan = parcalar_.alanlar.value(*hatali)) {
        // The model must give an error text whenever it names a field.
        alan->setAccessibleDescription(*model_.durum().hata);
        alan->setFocus(Qt::OtherFocusReason);
    }
}

QString GirisEkrani::altBaslik() const
{
    switch (model_.durum().mod) {
    case Mod::giris:
        // The reason handed to the constructor appears in this mode only.
        return aciklama_.isEmpty() ? u"Kaldığınız yerden devam edin."_s : aciklama_;
    case Mod::kayit:
        return u"Bir dakikadan kısa sürer; kart bilgisi istenmez."_s;
    case Mod::kod:
        // Read when the content is built; a later change of the address shows only after another
        // rebuild.
        return model_.form.eposta + u" adresine gelen 6 haneli kodu girin."_s;
    case Mod::unuttum:
        return u"Kayıtlı e-posta adresinizi yazın; sıfırlama bağlantısı gönderelim."_s;
    case Mod::sosyalOnay:
        return u"Son bir adım: hesap türünüzü seçin ve koşulları onaylayın."_s;
    }
    Q_UNREACHABLE();
}

QLayout* GirisEkrani::icerik()
{
    // Reads gosterilen_, not the model, so goster has to set it before it calls kur.
    switch (gosterilen_->first) {
    case Mod::kod:
        return kodIcerigi();
    case Mod::sosyalOnay:
        return sosyalOnayIcerigi();
    case Mod::unuttum:
        return gosterilen_->second ? sifirlamaIletisi() : formIcerigi();
    case Mod::giris:
    case Mod::kayit:
        break;
    }
    return formIcerigi();
}

QLayout* GirisEkrani::formIcerigi()
{
    return dikey(18, {saglayicilar(), formAlanlari(), altBaglanti()});
}

// Null in the forgotten password mode, or when neither provider is on. parcalar_.saglayicilar then
// stays null as well, and parcalariGoster passes over it.
Oge GirisEkrani::saglayicilar()
{
    if (model_.durum().mod == Mod::unuttum)
        return nullptr;
    QList<SosyalGirdi::Saglayici> acik;
    if (ortam_.panelServisleri.appleGirisiAcikMi())
        acik << SosyalGirdi::Saglayici::apple;
    if (ortam_.panelServisleri.googleGirisiAcikMi())
        acik << SosyalGirdi::Saglayici::google;
    if (acik.isEmpty())
        return nullptr;
    parcalar_.saglayicilar = new SosyalGirisDugmeleri(
        acik, [this](auto saglayici) { model_.saglayiciylaGir(saglayici); },
        [this](auto saglayici) { model_.saglayicidanVazgec(saglayici); });
    return dikey(18, {parcalar_.saglayicilar,
                      yatay(10, {pay(ayirici()), aciklama(u"veya e-postayla"_s, Yazi::dipnot)->sarma(),
                                 pay(ayirici())})});
}

QLayout* GirisEkrani::formAlanlari()
{
    const Mod mod = model_.durum().mod;
    const bool kayit = mod == Mod::kayit;
    // The e-mail and name fields are made before the layout below, because sifreAlani and
    // turSecici, called inside it, use them.
    parcalar_.eposta = yazilan(metinAlani(u"E-posta"_s, model_.form.eposta,
                                          GirisModeli::ornekEposta(kayit ? model_.form.tur : std::nullopt)),
                               model_.form.eposta);
    parcalar_.eposta->setInputMethodHints(Qt::ImhEmailCharactersOnly);
    parcalar_.alanlar[Alan::eposta] = parcalar_.eposta;
    if (kayit)
        parcalar_.ad = yazilan(metinAlani(u"Ad soyad"_s, model_.form.ad), model_.form.ad);
    const QString eylem = kayit               ? u"Hesap oluştur"_s
                          : mod == Mod::giris ? u"Giriş yap"_s
                                              : u"Sıfırlama bağlantısı gönder"_s;
    return dikey(12, {kayit ? formAlani(u"Hesap türü"_s, turSecici()) : nullptr,
                      kayit ? formAlani(u"Ad soyad"_s, parcalar_.ad) : nullptr,
                      formAlani(u"E-posta"_s, parcalar_.eposta), mod == Mod::unuttum ? nullptr : sifreAlani(),
                      kayit ? onaylar() : nullptr, parcalar_.hata = satirHatasi({}),
                      anaDugme(eylem, [this] { model_.gonder(); })});
}

QLayout* GirisEkrani::sifreAlani()
{
    const bool kayit = model_.durum().mod == Mod::kayit;
    parcalar_.sifre = yazilan(parolaAlani(u"Şifre"_s, u"Şifreniz"_s), model_.form.sifre);
    parcalar_.alanlar[Alan::sifre] = parcalar_.sifre;
    // Return in the e-mail field goes on to the password instead of sending a half-filled form.
    // The forgotten password mode has no password field and does not come here, so Return there is
    // left to the main button.
    new ReturnYakalayici(parcalar_.eposta, [this] { parcalar_.sifre->setFocus(Qt::OtherFocusReason); });
    return dikey(
        4, {formAlani(u"Şifre"_s, parcalar_.sifre, kayit ? SifreKurali::kuralMetni() : QString()),
            kayit ? nullptr : baglanti(u"Şifremi unuttum"_s, [this] { model_.moduDegistir(Mod::unuttum); })});
}

QWidget* GirisEkrani::turSecici()
{
    const auto ornekleriYaz = [this] {
        // The social consent mode has this selector but no name or e-mail field, so the missing
        // name stands for both.
        if (!parcalar_.ad)
            return;
        parcalar_.ad->setPlaceholderText(model_.form.tur == HesapTuru::avukat ? u"Av. Ad Soyad"_s
                                                                              : u"Ad Soyad"_s);
        parcalar_.eposta->setPlaceholderText(GirisModeli::ornekEposta(model_.form.tur));
    };
    ornekleriYaz();
    auto* secici = new HesapTuruSecici(model_.form.tur, true);
    connect(secici, &HesapTuruSecici::secildi, this, [this, ornekleriYaz](HesapTuru tur) {
        // Set before the examples are written, since they are chosen from the form.
        model_.form.tur = tur;
        ornekleriYaz();
    });
    parcalar_.alanlar[Alan::tur] = secici;
    return secici;
}

QLayout* GirisEkrani::onaylar()
{
    const auto yasal = [this](const QString& ad, const QString& sayfa) {
        QUrl adres = ortam_.model.servisler.webAdresi();
        // Joins with exactly one slash: a base path of "/app" or "/app/" gives "/app/yasal/kvkk",
        // and an empty one gives "/yasal/kvkk".
        adres.setPath(adres.path() + (adres.path().endsWith(u'/') ? u"yasal/"_s : u"/yasal/"_s) + sayfa);
        return MetinParcasi{ad, adres};
    };
    auto* kosullar = new OnayCumlesi({yasal(u"Kullanım Koşulları"_s, u"kullanim-kosullari"_s),
                                      {u"'nı okudum, kabul ediyorum; "_s},
                                      yasal(u"KVKK Aydınlatma Metni"_s, u"kvkk"_s),
                                      {u"'ni okudum."_s}},
                                     model_.form.onay, [this](bool acik) { model_.form.onay = acik; });
    auto* riza = new OnayCumlesi(
        {yasal(u"Açık Rıza Metni"_s, u"acik-riza"_s),
         {u" kapsamında verilerimin yurt dışındaki hizmet sağlayıcılara aktarılmasına rıza veriyorum "
          u"(isteğe bağlı)."_s}},
        model_.form.acikRiza, [this](bool acik) { model_.form.acikRiza = acik; });
    // An error is shown on the check box itself. The second consent is optional and has no entry,
    // so no error can be led to it.
    parcalar_.alanlar[Alan::onay] = kosullar->findChild<QCheckBox*>();
    return dikey(8, {kosullar, riza});
}

QLayout* GirisEkrani::altBaglanti()
{
    // Also used by the forgotten password form, which gets the link back to signing in, as sign-up
    // does.
    const bool giris = model_.durum().mod == Mod::giris;
    return yatay(4, {esnek(), aciklama(giris ? u"Hesabınız yok mu?"_s : u"Hesabınız var mı?"_s)->sarma(),
                     baglanti(giris ? u"Ücretsiz üye olun"_s : u"Giriş yapın"_s,
                              [this, giris] { model_.moduDegistir(giris ? Mod::kayit : Mod::giris); }),
                     esnek()});
}

// Has no fields and no main button, so in parcalar_ only the body is set while this is shown.
QLayout* GirisEkrani::sifirlamaIletisi()
{
    return dikey(
        0, {icKutu(dikey(12, {yatay(10, {ustte(simgeGorunumu(u"envelope.badge"_s, 18, basariRengi)),
                                         pay(haberOlsun(metin(model_.durum().bilgi.value_or(QString()))))}),
                              dugme(u"Girişe dön"_s, [this] { model_.moduDegistir(Mod::giris); })}),
                   zeminRengi, {14, 14, 14, 14})});
}

QLayout* GirisEkrani::kodIcerigi()
{
    auto* kod = metinAlani(u"Doğrulama kodu"_s, model_.form.kod, u"6 haneli kod"_s);
    kod->setProperty("boy", u"buyuk"_s);
    kod->setFont(etiketTipi(20));
    kod->setAlignment(Qt::AlignCenter);
    kod->setInputMethodHints(Qt::ImhDigitsOnly);
    // Not tied through yazilan, because the text is filtered first. goster then writes the
    // filtered text back into the field, which fires this signal again; it ends once field and
    // form are equal. The same pass updates the main button.
    connect(kod, &QLineEdit::textChanged, this, [this](const QString& metin) {
        model_.form.kod = GirisModeli::kodSuz(metin);
        goster();
    });
    new ReturnYakalayici(kod, [this] { model_.kodDogrula(); });
    parcalar_.kod = kod;
    parcalar_.alanlar[Alan::kod] = kod;
    // Made without a text; parcalariGoster writes it with the countdown right after the build.
    parcalar_.yeniKod = baglanti({}, [this] { model_.koduYenidenGonder(); });
    return dikey(12, {kod, parcalar_.hata = satirHatasi({}), parcalar_.bilgi = satirBilgisi({}),
                      anaDugme(u"Doğrula ve devam et"_s, [this] { model_.kodDogrula(); }),
                      yatay(8, {parcalar_.yeniKod, esnek(),
                                baglanti(u"Vazgeç"_s, [this] { model_.moduDegistir(Mod::giris); })})});
}

QLayout* GirisEkrani::sosyalOnayIcerigi()
{
    return dikey(12, {formAlani(u"Hesap türü"_s, turSecici()), onaylar(), parcalar_.hata = satirHatasi({}),
                      anaDugme(u"Hesabı oluştur ve devam et"_s, [this] { model_.sosyalOnayla(); }),
                      ortada(baglanti(u"Vazgeç"_s, [this] { model_.sosyalVazgec(); }))});
}

// Remembers the button for mesgulGoster, so a content should make only one.
Dugme* GirisEkrani::anaDugme(const QString& yazi, std::function<void()> eylem)
{
    return parcalar_.ana = genis(birincilDugme(yazi, std::move(eylem)));
}

Dugme* GirisEkrani::baglanti(const QString& yazi, std::function<void()> eylem)
{
    return dugme(yazi, std::move(eylem), {.tur = DugmeTuru::baglanti, .boy = Boy::kucuk});
}

} // namespace kovenar::arayuz
