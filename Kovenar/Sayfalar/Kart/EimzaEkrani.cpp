/*
 * Shows whether signing is possible on this computer and what the user has to do when it is not.
 * One watcher reads the card reader, another the shared signature service; both run in kapsam_.
 * Their readings and the changes of the application model all lead to goster(), which builds the
 * whole content anew. istasyonIstemcisi() chooses between the station view and the local card
 * view, and the station view can unfold the local one inside itself. Because the widgets are
 * replaced each time, what must last between two runs, such as yerelKartAcik_, is kept in the
 * page.
 */
#include "Kovenar/Sayfalar/Kart/EimzaEkrani.h"

#include "Kovenar/Kit/Kit.h"
#include "Kovenar/Kit/Tema/Erisilebilirlik.h"
#include "Kovenar/Sayfalar/Kart/SertifikaYonergesi.h"

#include <QDesktopServices>

namespace kovenar::arayuz {

namespace {

const QString surucuSayfasi = u"https://kamusm.bilgem.tubitak.gov.tr/islemler/surucu_yukleme_servisi/"_s;

// The caller passes bitti only when fewer than 0 days remain, so a certificate with 0 days left
// still reads as valid until its date.
QWidget* sertifikaKarti(const SertifikaOzeti& sertifika, bool bitti)
{
    const QString bitis = sertifikaBitisi(sertifika);
    return kartYuzeyi(dikey(
        8, {etiketMetni(u"Sertifika"_s),
            dikey(0, {bilgiSatiri(u"Sahibi"_s, sertifika.sahip), bilgiSatiri(u"Veren"_s, sertifika.veren),
                      bilgiSatiri(u"Geçerlilik"_s,
                                  bitis + (bitti ? u" tarihinde doldu"_s : u" tarihine kadar"_s))})}));
}

// Without a reader name the sentence begins with a general “Okuyucudaki” instead of the quoted
// name.
QWidget* surucuYonergesi(const std::optional<QString>& okuyucu)
{
    const QString yer = okuyucu ? u"“%1” okuyucusundaki"_s.arg(*okuyucu) : u"Okuyucudaki"_s;
    return yonergeKutusu(
        YonergeKutusu::Ton::uyari, u"Kart sürücüsü kurulu değil"_s,
        yer + u" kart görünüyor; Kovenar'ın karta erişmesi için kartın sürücüsü gerekir. Nitelikli e-imza "
              u"kartlarının çoğu AKİS kartıdır."_s,
        {u"Kamu SM Sürücü Yükleme Servisi'nden Linux için AKİS sürücüsünü (AKİS Kart İzleme Aracı) indirip "
         u"kurun."_s,
         u"Kurulumdan sonra Kovenar'ı kapatıp yeniden açın; kart otomatik algılanır."_s},
        dugme(u"Sürücü sayfasını aç"_s, [] { QDesktopServices::openUrl(QUrl(surucuSayfasi)); },
              {.tur = DugmeTuru::baglanti, .simge = u"arrow.up.forward.square"_s}));
}

QWidget* adaletYonergesi()
{
    return yonergeKutusu(
        YonergeKutusu::Ton::uyari, u"Adalet e-İmza'yı açın"_s,
        u"Kart sürücünüz bu bilgisayarın işlemcisi için yayımlanmamış. UYAP girişi ve evrak imzası için "
        u"Adalet e-İmza uygulaması açık olmalı."_s,
        {u"Adalet e-İmza uygulamasını açın."_s,
         u"Kartınız takılıyken uygulamada “Cihaz Seç”i yapın; Kovenar birkaç saniye içinde algılar."_s});
}

SimgeGorunumu* durumSimgesi(bool hazir, const QString& degilse)
{
    return hazir ? simgeGorunumu(u"checkmark.circle.fill"_s, 26, basariRengi)
                 : simgeGorunumu(degilse, 26, markaRengi);
}

QWidget* istasyonKarti(const std::optional<OrtakIstemciBilgisi>& istemci, std::function<void()> ortakImzayiAc)
{
    QList<Oge> satirlar;
    if (istemci) {
        for (const auto& satir : istemci->satirlar())
            satirlar << bilgiSatiri(satir.ad, satir.deger, satir.iyi);
    } else {
        satirlar << yukleniyorSatiri(u"Yükleniyor…"_s);
    }
    // Each step guards the next: without client information, a connection or a remote state, the
    // card counts as not ready. Before the first reading the loading row therefore stands beside
    // the symbol for “not ready”.
    const bool hazir = istemci && istemci->bagli && istemci->uzak && istemci->uzak->kartHazir;
    return kartYuzeyi(dikey(
        12, {yatay(14, {ustte(durumSimgesi(hazir, u"person.2.badge.key"_s)),
                        pay(dikey(4, {baslik(u"Ortak e-İmza istasyonu üzerinden imzalanıyor"_s),
                                      aciklama(u"Bu bilgisayardaki imzalar, kartın takılı olduğu istasyonda "
                                               u"atılır; PIN girmeniz gerekmez."_s,
                                               Yazi::govde)}))}),
             dikey(0, satirlar),
             dugme(u"Ortak e-İmza'yı aç"_s, std::move(ortakImzayiAc),
                   {.tur = DugmeTuru::birincil, .boy = Boy::kucuk, .simge = u"person.2.badge.key"_s})}));
}

} // namespace

EimzaEkrani::EimzaEkrani(const ArayuzOrtami& ortam, OkuyucuGozcusu::Sorgu okuyucuSorgusu)
    : model_(ortam.model)
    , bolge_(new Bolge)
{
    // Fills bolge_ once from what is known already, before any watcher has read anything.
    goster();
    setLayout(dikey(0, {pay(ekranGovdesi(760, {bolge_}))}));
    connect(&model_, &UygulamaModeli::degisti, this, &EimzaEkrani::goster);
    // The handles are kept in a member so that the subscriptions last as long as the page.
    abonelikler_ = {okuyucu_.durum.dinle([this] { goster(); }), istasyon_.durum.dinle([this] { goster(); })};
    // Both watchers loop until they are cancelled. kapsam_ is the last member declared, so it is
    // destroyed before okuyucu_ and istasyon_, into which these loops write.
    kapsam_.baslat(okuyucu_.izle(std::move(okuyucuSorgusu), ortam.saat));
    kapsam_.baslat(istasyon_.izle(ortam.kaynakDeposu.servisler().ortakImza(), ortam.saat));
}

bool EimzaEkrani::istasyonIstemcisi() const
{
    // Until the first reading arrives, the application model's own flag decides, so the page need
    // not open with the wrong view. After that the reading wins, even when the two differ.
    const auto& durum = *istasyon_.durum;
    return durum ? durum->mod == OrtakDurum::Mod::istemci : model_.eimza->ortakIstemci;
}

// A card sits in a reader, but nothing was found that reaches it.
bool EimzaEkrani::kartGorunuyorSurucuEksik() const
{
    // All three must hold: the model reports no card, no driver path is known, and the reader
    // itself sees a card. Once a driver path is known, the missing card is not blamed on the
    // driver.
    return !model_.eimza->kartTakili && !model_.eimza->surucuYolu && okuyucu_.durum->kartVar;
}

void EimzaEkrani::goster()
{
    const bool istasyonda = istasyonIstemcisi();
    const QString tanim =
        istasyonda ? u"Bu bilgisayar Ortak e-İmza istasyonuna bağlı; imzalar istasyondaki kartla atılır."_s
                   : u"Kartınız takılı kaldıkça Kovenar UYAP ve UETS oturumlarını açık tutar."_s;
    bolge_->goster(dikey(24, {sayfaBasligi(u"e-İmza"_s, u"Kart ve sertifika"_s, tanim),
                              istasyonda ? istasyonIcerigi() : kartIcerigi()}));
}

QLayout* EimzaEkrani::istasyonIcerigi()
{
    // Either source is enough, so a card that only the reader sees can be unfolded too.
    const bool yerelKartVar = model_.eimza->kartTakili || okuyucu_.durum->kartVar;
    // Folds the section when the card is gone. If the card comes back, the section stays closed
    // until the user opens it again.
    yerelKartAcik_ = yerelKartAcik_ && yerelKartVar;
    Dugme* acan = nullptr;
    if (yerelKartVar) {
        const auto cevir = [this] {
            yerelKartAcik_ = !yerelKartAcik_;
            goster();
        };
        acan = dugme(
            u"Bu bilgisayardaki kart"_s, cevir,
            {.tur = DugmeTuru::yalin, .simge = yerelKartAcik_ ? u"chevron.down"_s : u"chevron.right"_s});
        acan->setAccessibleDescription(yerelKartAcik_ ? u"Açık"_s : u"Kapalı"_s);
    }
    const auto& durum = *istasyon_.durum;
    // No reading yet and a reading without client information look the same here: both give the
    // card nullopt and show its loading row.
    return dikey(24, {istasyonKarti(durum ? durum->istemci : std::nullopt,
                                    [this] { model_.secilenSayfa.ata(Sayfa::ortakImza); }),
                      dikey(12, {acan, yerelKartAcik_ ? kartIcerigi() : nullptr})});
}

QLayout* EimzaEkrani::kartIcerigi()
{
    const EimzaBilgisi& eimza = *model_.eimza;
    const auto hatirlat = [this](bool hatirla) {
        model_.pinHatirlamaAyarla(hatirla);
        // The switch stands for what is remembered, not for what was asked.
        goster();
    };
    // The two instructions answer different troubles. The driver one needs a card that is seen but
    // not reached; the other needs a driver that does not fit the processor, and goes away once
    // Adalet e-İmza is open.
    return dikey(
        24, {kartOzeti(), sertifikaYonergesi(model_),
             kartGorunuyorSurucuEksik() ? surucuYonergesi(okuyucu_.durum->okuyucu) : nullptr,
             eimza.surucuMimariUyusmazligi && !eimza.adaletEimzaAcik ? adaletYonergesi() : nullptr,
             eimza.sertifika ? sertifikaKarti(*eimza.sertifika, model_.sertifikaKalanGun() < 0) : nullptr,
             anahtarSatiri(u"PIN'i bu bilgisayarda hatırla"_s,
                           u"PIN anahtarlıkta saklanır; UYAP oturumu düşünce Kovenar sessizce yeniden "
                           u"bağlanır. Hesaptan çıkınca silinir."_s,
                           eimza.pinHatirlaniyor, hatirlat)});
}

QWidget* EimzaEkrani::kartOzeti()
{
    const EimzaBilgisi& eimza = *model_.eimza;
    const auto& okuyucu = okuyucu_.durum->okuyucu;
    const bool surucuEksik = kartGorunuyorSurucuEksik();
    // Two cases count: the driver does not fit the processor, or the card is reached although no
    // driver path is known. The reader and Adalet e-İmza rows appear only then.
    const bool adaletten = eimza.surucuMimariUyusmazligi || (eimza.kartTakili && !eimza.surucuYolu);
    // The text is put together by the caller even when varMi is false. That is why the rows below
    // use value_or() instead of dereferencing an optional that may be empty.
    const auto satir = [](bool varMi, const QString& yazi) {
        return varMi ? aciklama(yazi, Yazi::govde) : nullptr;
    };
    // The first title that applies wins: card present, driver missing, reported problem, then
    // plain absence. The waiting indicator belongs to the last case alone. The symbol shows
    // success only for a card whose certificate has 0 or more days left.
    return kartYuzeyi(yatay(
        14,
        {ustte(durumSimgesi(eimza.kartTakili && model_.sertifikaKalanGun() >= 0, u"creditcard"_s)),
         pay(dikey(
             6,
             {durumOlsun(baslik(eimza.kartTakili ? u"Kart takılı"_s
                                : surucuEksik    ? u"Kart görünüyor, sürücü eksik"_s
                                                 : eimza.kartSorunu.value_or(u"Kart takılı değil"_s))),
              satir(adaletten && eimza.kartTakili && okuyucu, u"Okuyucu: "_s + okuyucu.value_or(QString())),
              satir(adaletten && eimza.adaletEimzaAcik, u"İmza Adalet e-İmza üzerinden yapılır"_s),
              satir(eimza.surucuAd.has_value(), u"Sürücü: "_s + eimza.surucuAd.value_or(QString())),
              eimza.surucuYolu ? metin(*eimza.surucuYolu, Yazi::kucukKod, ikincilMetinRengi)->secilebilir()
                               : nullptr,
              !eimza.kartTakili && !surucuEksik && !eimza.kartSorunu
                  ? beklemeGostergesi(u"Kartınızı takın; Kovenar otomatik algılar"_s)
                  : nullptr}))}));
}

} // namespace kovenar::arayuz
