/*
 * Shows the application's settings and saves each change at once. The constructor lays out fixed
 * cards and three regions; goster() fills the regions from the model and the updater, and runs
 * again whenever one of them reports a change. Each region is given the values it depends on and a
 * builder, so a builder that starts to read something new may need it among those values too.
 * Handlers change a copy of the settings and hand it to the model. Questions and slow queries run
 * as tasks in kapsam_.
 */
#include "Kovenar/Sayfalar/Ayarlar/AyarlarEkrani.h"

#include "Kovenar/Kit/Kit.h"
#include "Kovenar/Model/OturumAcilisi.h"
#include "Kovenar/Model/PaketYoneticisiNotu.h"
#include "Kovenar/Sayfalar/Arsiv/YerelArsivBolumu.h"
#include "Kovenar/Sayfalar/Bulut/BulutArsivBolumu.h"
#include "Kovenar/Sayfalar/Ortak/OrtakIstasyonBolumu.h"
#include "KovenarAlan/Ortak/OrtakImzaKaynakPortu.h"
#include "KovenarTemel/Http/HTTPAdresi.h"

#include <QDesktopServices>
#include <QLineEdit>

namespace kovenar::arayuz {

namespace {

const QString bozukDosyaNotu =
    u"Ayarlar dosyası (ayarlar.json) okunamadı; varsayılan ayarlar geçerli. Dosyayı düzeltip Kovenar'ı "
    u"yeniden "
    u"başlatın. Burada bir ayar değiştirirseniz okunamayan dosya ayarlar-bozuk.json adıyla saklanır."_s;

// Everything that the account sends goes to this address: unencrypted only within this computer.
std::optional<QUrl> sunucuKoku(const QString& yazi)
{
    const auto adres = HTTPAdresi::coz(yazi);
    if (!adres || !yazi.startsWith(u"http") || (adres->sema != u"https" && !adres->geriDongu()))
        return std::nullopt;
    const QUrl kok(yazi);
    return kok.host().isEmpty() ? std::nullopt : std::optional(kok);
}

QLayout* bolum(const QString& ad, QWidget* kart)
{
    return dikey(10, {baslik(ad), kart});
}

// A value at the right of its name, which may be long.
QLayout* degerSatiri(const QString& ad, const QString& deger)
{
    return yatay(16, {metin(ad)->sarma(), esnek(), metin(deger, Yazi::govde, ikincilMetinRengi)->tekSatir()});
}

QLayout* uyariSatiri(const QString& yazi)
{
    return yatay(8, {simgeGorunumu(u"exclamationmark.triangle.fill"_s, 16, uyariRengi),
                     pay(metin(yazi, Yazi::aciklama, uyariYazisi))});
}

} // namespace

// The address field is made here and not in a builder, since gelismis() runs only once and
// goster() must not replace a field that is being typed in. It is saved on Enter; leaving the
// field saves nothing.
AyarlarEkrani::AyarlarEkrani(const ArayuzOrtami& ortam)
    : model_(ortam.model)
    , servisler_(ortam.kaynakDeposu.servisler())
    , guncelleyici_(ortam.guncelleyici)
    , apiKoku_(metinAlani(u"API kökü"_s))
    , genelBolge_(new Bolge)
    , guncellemeBolgesi_(new Bolge)
    , hesapBolgesi_(new Bolge)
{
    apiKoku_->setFont(yaziTipi(Yazi::kod));
    apiKoku_->setFixedWidth(300);
    connect(apiKoku_, &QLineEdit::returnPressed, this, &AyarlarEkrani::kokuKaydet);
    goster();
    setLayout(dikey(
        0, {pay(ekranGovdesi(
               760, {sayfaBasligi({}, u"Ayarlar"_s),
                     bolum(u"Görünüm"_s, satirKarti({ayarSatiri(u"Tema"_s, {}, gorunumSecici())})),
                     bolum(u"Genel"_s, genelBolge_), bolum(u"Güncellemeler"_s, guncellemeBolgesi_),
                     bolum(u"Gelişmiş"_s, gelismis()), new OrtakIstasyonBolumu(ortam),
                     yerelArsivBolumu(ortam), bulutArsivBolumu(ortam), bolum(u"Hesap"_s, hesapBolgesi_)}))}));
    connect(&model_, &UygulamaModeli::degisti, this, &AyarlarEkrani::goster);
    connect(&guncelleyici_, &Guncelleyici::degisti, this, &AyarlarEkrani::goster);
    // Until the answer comes, bildirimIzniYok_ is false and no warning shows. The query runs once
    // for each screen, so a permission changed later in the system is not noticed here.
    kapsam_.baslat(bildirimIzniniOku());
}

// Cheap to call for any change, as each region gets its own values to compare. The permission flag
// is among those of the general region, so bildirimIzniniOku() only has to set it and call this.
void AyarlarEkrani::goster()
{
    genelBolge_->goster(std::tuple(*model_.ayarlar, oturumAcilisindaBasliyorMu(), bildirimIzniYok_),
                        [this] { return dikey(0, {genel()}); });
    guncellemeBolgesi_->goster(std::tuple(guncelleyici_.otomatikDenetim(), guncelleyici_.hata()),
                               [this] { return dikey(0, {guncellemeler()}); });
    hesapBolgesi_->goster(*model_.hesap, [this] { return dikey(0, {hesap()}); });
    // What is being typed stays until the stored address changes.
    if (kayitliKok() != gosterilenKok_)
        kokuGoster();
}

// While the settings are not loaded, the notification switch stands at on. The switch for starting
// at login reads the system's state and not the settings.
QWidget* AyarlarEkrani::genel()
{
    const auto& ayarlar = *model_.ayarlar;
    const QString oturum = u"Oturum açılışında başlat"_s;
    const QString bildirim = u"Bağlantı kopunca bildir"_s;
    return satirKarti({ayarlar && ayarlar->dosyaOkunamadi ? Oge(uyariSatiri(bozukDosyaNotu)) : nullptr,
                       ayarSatiri(oturum, {},
                                  anahtar(oturum, oturumAcilisindaBasliyorMu(),
                                          [this](bool acik) { oturumAcilisiAyarla(acik); })),
                       oturumHatasi_ ? Oge(satirHatasi(*oturumHatasi_)) : nullptr,
                       ayarSatiri(bildirim, {},
                                  anahtar(bildirim, !ayarlar || ayarlar->bildirimler,
                                          [this](bool acik) { bildirimAyarla(acik); })),
                       bildirimIzniYok_ ? Oge(uyariSatiri(u"Bildirim izni sistemde kapalı."_s)) : nullptr});
}

QWidget* AyarlarEkrani::guncellemeler()
{
    const QString otomatik = u"Güncellemeleri otomatik denetle"_s;
    const auto ayarla = [this](bool acik) { guncelleyici_.otomatikDenetimAyarla(acik); };
    QWidget* sonuc = nullptr;
    // Where the system's package manager looks after the application, its note takes the place of
    // an updater error. The error is declared in the condition so that the second branch can use
    // it.
    if (const auto& hata = guncelleyici_.hata(); guncelleyici_.sistemde())
        sonuc = aciklama(paketYoneticisiNotu);
    else if (hata)
        sonuc = satirHatasi(*hata);
    return satirKarti(
        {ayarSatiri(otomatik, {}, anahtar(otomatik, guncelleyici_.otomatikDenetim(), ayarla)),
         yatay(12, {metin(u"Sürüm"_s)->sarma(), esnek(),
                    metin(surumEtiketi(), Yazi::kucukKod, ikincilMetinRengi)->sarma()->secilebilir(),
                    dugme(u"Şimdi denetle"_s, [this] { guncelleyici_.kullaniciDenetimi(); },
                          {.boy = Boy::kucuk})}),
         sonuc});
}

QWidget* AyarlarEkrani::gelismis()
{
    const auto gunlukleriAc = [this] { QDesktopServices::openUrl(model_.servisler.gunlukKlasoru()); };
    return satirKarti(
        {ayarSatiri(u"API kökü"_s, {}, apiKoku_),
         ayarSatiri(u"Günlükler"_s, {}, dugme(u"Günlükleri aç"_s, gunlukleriAc, {.boy = Boy::kucuk}))});
}

QWidget* AyarlarEkrani::hesap()
{
    const auto& hesap = *model_.hesap;
    // Without an account only the button to sign in is shown; the rows below read `hesap` and need
    // it to be set.
    if (!hesap)
        return satirKarti({yatay(
            0, {dugme(u"Hesabımla giriş yap"_s, [this] { model_.bilesenYenidenBaglan(Bilesen::hesap); })})});
    const auto cik = [this] { kapsam_.baslat(cikisYap()); };
    return satirKarti({degerSatiri(u"Hesap"_s, hesap->eposta),
                       degerSatiri(u"Bu bilgisayar"_s, hesap->cihazAd),
                       yatay(0, {dugme(u"Hesaptan çık…"_s, cik, {.tur = DugmeTuru::tehlike})})});
}

void AyarlarEkrani::oturumAcilisiAyarla(bool acik)
{
    // Holds the error, or nothing after a success, which also clears an earlier message. The
    // rebuild then reads the real state, so after a failure the switch goes back and the reason
    // stands below it.
    oturumHatasi_ = oturumAcilisindaBaslatAyarla(acik);
    // Also when nothing has changed: the switch has moved.
    genelBolge_->goster(dikey(0, {genel()}));
}

void AyarlarEkrani::bildirimAyarla(bool acik)
{
    // Works on a copy, which the model gets as a whole. Without loaded settings nothing is saved,
    // and the rebuild puts the switch back to on.
    if (auto yeni = *model_.ayarlar) {
        yeni->bildirimler = acik;
        model_.ayarlariKaydet(*yeni);
    }
    genelBolge_->goster(dikey(0, {genel()}));
}

QString AyarlarEkrani::kayitliKok() const
{
    return *model_.ayarlar ? (*model_.ayarlar)->apiKoku.toString() : QString();
}

// Remembers what was put into the field. goster() compares this with the stored address, not with
// the text, and so does not take typing for a change.
void AyarlarEkrani::kokuGoster()
{
    gosterilenKok_ = kayitliKok();
    apiKoku_->setText(gosterilenKok_);
}

void AyarlarEkrani::kokuKaydet()
{
    auto yeni = *model_.ayarlar;
    const auto adres = sunucuKoku(apiKoku_->text().trimmed());
    if (!yeni || !adres) {
        kokuGoster();
        return;
    }
    yeni->apiKoku = *adres;
    model_.ayarlariKaydet(*yeni);
}

// Signs out only after a yes. The question mentions the shared station only where this computer
// runs it, and a client skips that query altogether.
Gorev<void> AyarlarEkrani::cikisYap()
{
    QString soru = u"Hesaptan çıkılsın mı? UYAP, UETS ve e-Devlet oturumları kapanır, kayıtlı PIN silinir. "
                   u"Bu bilgisayarda saklanan veriler silinmez."_s;
    // A client would ask its station, which may be out of reach.
    if (!model_.eimza->ortakIstemci && co_await istasyonAcik())
        soru += u" Ortak e-İmza istasyonunuz kapanır; yeniden giriş yaptığınızda açılır."_s;
    if (co_await onayAl(this, soru, u"Çıkış yap"_s))
        co_await model_.cikisYap();
}

Gorev<bool> AyarlarEkrani::istasyonAcik() const
{
    try {
        co_return (co_await servisler_.ortakImza().durum()).mod == OrtakDurum::Mod::istasyon;
    } catch (const KovenarHatasi&) {
        co_return false;
    }
}

Gorev<void> AyarlarEkrani::bildirimIzniniOku()
{
    bildirimIzniYok_ = !co_await model_.bildirimGosterici.izinDurumu();
    goster();
}

} // namespace kovenar::arayuz
