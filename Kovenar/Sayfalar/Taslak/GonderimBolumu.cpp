/*
 * Takes a draft from the press of the button, through the lawyer's consent, to its filing in UYAP,
 * and shows how that went. gonder lets onayIste find the case and ask, files with the consent it
 * gets back, and loads the draft again. goster rebuilds the section from the draft's state and
 * from adim_, sonuc_ and hata_. It runs when the model changes, when the UYAP connection comes or
 * goes, and at the steps of a filing. A kept result blocks another filing until goster drops it.
 */
#include "Kovenar/Sayfalar/Taslak/GonderimBolumu.h"

#include "Kovenar/Kit/Kit.h"
#include "Kovenar/Model/UygulamaModeli.h"
#include "Kovenar/Sayfalar/Taslak/OnayBilesenleri.h"
#include "Kovenar/Sayfalar/Taslak/TaslakAyrintiModeli.h"
#include "Kovenar/Sayfalar/Udf/UdfMetinCozucu.h"
#include "Kovenar/Servisler/PanelServisleri.h"
#include "KovenarHizmetler/Gonderim/TaslakBelgesi.h"

#include <QTimer>

namespace kovenar::arayuz {

namespace {

using Not = NotKutusu::Tur;

QWidget* sonucKutusu(const GonderimSonucu& sonuc)
{
    const auto uyari = [](bool varsa, const QString& yazi) {
        return varsa ? metin(yazi, Yazi::aciklama, hataRengi) : nullptr;
    };
    // An unclear outcome must not read as a failure, as the document may have arrived: the box
    // sends the lawyer to look in UYAP and says that nothing was sent again.
    if (sonuc.sonuc == GonderimSonucu::Tur::belirsiz)
        return new NotKutusu(
            Not::uyari,
            u"Sonuç belirsiz: UYAP'tan anlaşılır bir yanıt alınamadı (%1). Evrak gitmiş olabilir."_s.arg(
                sonuc.mesaj),
            {},
            dikey(
                4,
                {metin(u"Kendiliğinden yeniden gönderilmedi."_s, Yazi::aciklamaKalin),
                 metin(u"UYAP Avukat Portalı → İşlemlerim bölümünden kontrol edip sonucu aşağıda bildirin."_s,
                       Yazi::aciklama),
                 uyari(!sonuc.kayitYazildi, u"Sonuç sunucuya yazılamadı; listeyi yenileyin."_s)}));
    // Missing order numbers do not turn a filing into a failure; the text only says where to look.
    // The numbers 12 and 13 give "İş emri no: 12, 13."
    const QString isEmri = sonuc.isEmriNolari.isEmpty()
                               ? u"İş emri numarası okunamadı; UYAP İşlemlerim'den bakın."_s
                               : u"İş emri no: %1."_s.arg(sonuc.isEmriNolari.join(u", "_s));
    return new NotKutusu(
        Not::tamam, u"Evrak UYAP'a gönderildi. "_s + isEmri, {},
        dikey(4, {sonuc.mesaj.isEmpty() ? nullptr : aciklama(u"UYAP: "_s + sonuc.mesaj),
                  uyari(sonuc.dosyaUyusmazligi,
                        u"UYAP mesajı başka bir dosya numarası anıyor; UYAP'ta hemen kontrol edin."_s),
                  uyari(!sonuc.kayitYazildi,
                        u"Gönderim kaydı sunucuya yazılamadı; iş emri numarasını not edin."_s)}));
}

} // namespace

GonderimBolumu::GonderimBolumu(UygulamaModeli& uygulama, TaslakAyrintiModeli& model)
    : uygulama_(uygulama)
    , model_(model)
{
    connect(&model, &TaslakAyrintiModeli::degisti, this, &GonderimBolumu::goster);
    // The lambda keeps the last known connection state. exchange stores the new one and returns
    // the old, so other changes in the application do not rebuild the section.
    connect(&uygulama, &UygulamaModeli::degisti, this, [this, bagli = uyapBagli()]() mutable {
        if (std::exchange(bagli, uyapBagli()) != uyapBagli())
            goster();
    });
    goster();
}

bool GonderimBolumu::gonderilebilir() const
{
    // A draft in the state hata may be filed again. hata_ does not block that, but sonuc_ does.
    const TaslakDurumu durum = model_.durum().taslak->durum;
    return !sonuc_ && uygulama_.sayfaIzinliMi(Sayfa::uyap) &&
           (durum == TaslakDurumu::onaylandi || durum == TaslakDurumu::hata);
}

bool GonderimBolumu::uyapBagli() const
{
    return uygulama_.bilesenDurumu(Bilesen::uyapAvukat).durum == BaglantiDurumu::bagli;
}

void GonderimBolumu::goster()
{
    // The lawyer has settled what was uncertain.
    const TaslakDurumu durum = model_.durum().taslak->durum;
    // sonDurum_ starts as bilinmiyor, so the first call clears nothing. A later step from belirsiz
    // to onaylandi, with no filing running, drops the old result, and gonderilebilir can be true
    // again. During a filing the change of state may come from that filing itself, so its result
    // is kept.
    const TaslakDurumu onceki = std::exchange(sonDurum_, durum);
    if (onceki != durum && (onceki == TaslakDurumu::belirsiz || onceki == TaslakDurumu::gonderiliyor) &&
        !adim_) {
        sonuc_.reset();
        hata_.reset();
    }
    const bool gorunur = gonderilebilir() || adim_ || sonuc_ || hata_;
    // Without a parent it would open as a window.
    if (!gorunur || parentWidget())
        setVisible(gorunur);
    // While a filing runs, the draft's state may no longer allow one, yet the row with the current
    // step must stay; hence the test of adim_. Once there is a result, it takes the row's place.
    Bolge::goster(dikey(
        0, {taslakBolumu(
               u"arrow.up.doc"_s, u"UYAP'a gönder"_s,
               u"Gönderim bu bilgisayardaki Kovenar ve UYAP oturumunuzla yapılır. Dosya ve evrak türü "
               u"gönderimden hemen önce UYAP'ta yeniden doğrulanır; harçlı evrak gönderilmez."_s,
               dikey(12, {gonderilebilir() || (adim_ && !sonuc_) ? gondermeSatirlari() : nullptr,
                          adim_ ? aciklama(u"Gönderim sürerken Kovenar'ı kapatmayın."_s) : nullptr,
                          sonuc_ ? sonucKutusu(*sonuc_) : nullptr, hata_ ? hata_->gorunum() : nullptr}))}));
}

QLayout* GonderimBolumu::gondermeSatirlari()
{
    const Taslak& taslak = *model_.durum().taslak;
    auto* gonderDugmesi =
        birincilDugme(u"UYAP'a gönder"_s, [this] { kapsam_.baslat(gonder()); },
                      {.simge = u"arrow.up.doc"_s, .etkin = uyapBagli(), .mesgul = bool(adim_)});
    if (adim_) {
        gonderDugmesi->setAccessibleName(u"Gönderiliyor: "_s + *adim_);
        return yatay(12, {gonderDugmesi, pay(metin(*adim_ + u'…', Yazi::aciklama))});
    }
    // Without an explanation the sentence closes with a full stop: "almadı. Yeniden". With one, a
    // colon and the explanation follow. The whole note is left out when hata_ already has a newer
    // message to show.
    const QString neden = taslak.aciklama ? u": "_s + *taslak.aciklama : u"."_s;
    return dikey(12,
                 {taslak.durum == TaslakDurumu::hata && !hata_
                      ? notKutusu(Not::uyari,
                                  u"UYAP önceki gönderimi almadı%1 Yeniden gönderebilirsiniz."_s.arg(neden))
                      : nullptr,
                  gonderDugmesi,
                  uyapBagli()
                      ? nullptr
                      : yatay(8, {pay(aciklama(u"Göndermek için önce UYAP'a bağlanın (e-imza; mobil imza ile "
                                               u"gönderim yapılamaz)."_s)),
                                  uyapSayfasiDugmesi(uygulama_)})});
}

Gorev<void> GonderimBolumu::gonder()
{
    // adim_ is set before the first wait, so a second press ends here.
    if (adim_ || !gonderilebilir())
        co_return;
    // A copy, because the model may change during the waits: the draft that is asked about is the
    // one that is filed.
    const Taslak taslak = *model_.durum().taslak;
    const auto adim = [this](const QString& yazi) {
        adim_ = yazi;
        goster();
    };
    hata_.reset();
    adim(u"Dosya UYAP'ta doğrulanıyor"_s);
    // Until she has answered, this task goes with the section, and nothing is filed.
    auto ayrilinca = qScopeGuard([&uygulama = uygulama_, kisi = uygulama_.kullaniciId(), taslak] {
        // Runs when the task is destroyed during the wait, possibly along with the section, so it
        // captures the application and copies but not `this`. If another user has signed in by
        // then, the message is not for them.
        if (uygulama.kullaniciId() != kisi)
            return;
        uygulama.hataIletisi.ata(
            u"“%1” gönderilmedi: dosya UYAP'ta doğrulanırken taslaktan ayrıldınız. Göndermek için taslağı "
            u"açıp yeniden “UYAP'a gönder”e basın."_s.arg(taslak.baslik));
        // The window has half a page now.
        QTimer::singleShot(0, &uygulama, [&uygulama] { uygulama.pencereyiOneGetir(); });
    });
    std::optional<GonderimOnayi> onay;
    try {
        onay = co_await onayIste(taslak);
        // From the answer on, the message about having left the draft would be untrue. An error
        // dismisses it as well, since hata_ reports that.
        ayrilinca.dismiss();
        // Checked again, as the draft's state or the access to UYAP may have changed while the
        // question was open.
        if (onay && gonderilebilir())
            sonuc_ = co_await model_.servisler.taslakGonder(taslak, *onay, adim);
    } catch (const std::exception& hata) {
        ayrilinca.dismiss();
        hata_ = GonderimSorunu::hatadan(hata);
    }
    goster();
    // When she gave up, nothing was begun.
    if (onay || hata_)
        co_await model_.yukle();
    // adim_ is held until the reload is over, so a change of state that comes with it does not
    // make goster clear the new result.
    adim_.reset();
    goster();
    // Sent after adim_ is reset, so a slot that asks gonderiyor() gets false.
    Q_EMIT bitti();
}

// Shows the case that UYAP has found: only that one gets the draft. Nothing when she gives up.
Gorev<std::optional<GonderimOnayi>> GonderimBolumu::onayIste(Taslak taslak)
{
    auto& servisler = model_.servisler;
    const GonderimHedefi hedef = co_await servisler.taslakHedefiBul(taslak);
    // The first kind found serves both the filing and the search for an earlier one below.
    GonderimOnayi onay{.dosya = hedef.dosya, .turKodu = hedef.turler.first().turKodu};
    const QString imza = hedef.imzalayan
                             ? u"\nOfis istasyonundaki kartla, %1 adına imzalanır."_s.arg(*hedef.imzalayan)
                             : QString();
    QStringList soru{
        u"Evrak UYAP'a gönderilsin mi? %1\n%2%3"_s.arg(hedef.dosya.tanim(), taslak.evrakTuru, imza),
        u"Gönderim geri alınamaz."_s};
    // The warnings compare the draft's text with the case that was found, so they can be made only
    // after the search for it.
    const auto belge = hizmet::TaslakBelgesi::gosterilen(taslak.metin);
    soru += hedefUyarilari(UdfMetinCozucu::duzMetin(belge.bloklar), hedef.dosya);
    const auto onceki =
        co_await servisler.mukerrerGonderimBul(hedef.dosya.birimAdi, hedef.dosya.dosyaNo, *onay.turKodu);
    // An earlier filing with the same unit, case number and kind adds a warning to the question,
    // and its identity goes into the consent: the service learns which one the lawyer was told of.
    if (onceki) {
        onay.mukerrer = onceki->kimlik;
        soru.append(mukerrerUyarisi(*onceki));
    }
    // co_await binds tighter than the conditional: a yes returns the filled consent, anything else
    // returns nothing, and gonder then files nothing.
    co_return co_await onayAl(this, soru.join(u"\n\n"_s), u"Gönder"_s) ? std::optional(onay) : std::nullopt;
}

} // namespace kovenar::arayuz
