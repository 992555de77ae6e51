/*
 * Draws the filing dialog from the state of its UdfGonderModeli and passes what the user does back
 * to it. Edits in the form go through alanlariOku() to the model, whose `degisti` signal calls
 * goster(); that shows or hides the fixed widgets and fills `bolge_` anew. The path runs from
 * verifying the case, with a choice if several match, to the document type and the consents, and
 * then to the filing. Since the widgets in `bolge_` are replaced at each redraw, choices live in
 * the model, and goster() has to move the keyboard focus along.
 */
#include "Kovenar/Sayfalar/Taslak/UdfGonderPenceresi.h"

#include "Kovenar/Kit/Kit.h"
#include "Kovenar/Kit/Tema/Erisilebilirlik.h"
#include "Kovenar/Model/ArayuzOrtami.h"
#include "Kovenar/Sayfalar/Taslak/OnayBilesenleri.h"

namespace kovenar::arayuz {

namespace {

using Not = NotKutusu::Tur;

// Joined to the labels of `yargiTuru_` by position alone, so both must keep the same order: "ceza"
// has index 1 and selects the second label, and alanlariOku() turns index 1 back into "ceza".
const QStringList yargiTurleri{u"hukuk"_s, u"ceza"_s, u"idari"_s};

QLayout* uyariNotlari(const QStringList& uyarilar)
{
    QList<Oge> notlar;
    for (const QString& uyari : uyarilar)
        notlar.append(notKutusu(Not::uyari, uyari));
    return dikey(10, notlar);
}

Oge isEmriSatiri(const QStringList& nolar)
{
    if (nolar.isEmpty())
        return metin(u"İş emri numarası okunamadı; UYAP İşlemlerim'den bakın."_s, Yazi::aciklama);
    // Label and clipboard get the same joined text: the numbers 11 and 12 are copied as "11, 12".
    const QString hepsi = nolar.join(u", "_s);
    return yatay(6, {metin(u"İş emri no:"_s, Yazi::aciklama)->sarma(),
                     metin(hepsi, Yazi::aciklamaKalin)->secilebilir(),
                     dugme(u"Kopyala"_s, [hepsi] { panoyaYaz(hepsi); }, {DugmeTuru::baglanti, Boy::kucuk}),
                     esnek()});
}

} // namespace

// Members are initialised in the order of their declaration, so `model_` exists before the fields
// that take their first values from it. They read model_.durum() and not `belge`, which has been
// moved from by then.
UdfGonderPenceresi::UdfGonderPenceresi(const ArayuzOrtami& ortam, QWidget* ust, GonderilecekBelge belge)
    : SayfaPenceresi(ust, 560)
    , uygulama_(ortam.model)
    , model_(ortam.panelServisleri, std::move(belge))
    , uyari_(aciklama(u"Lütfen aşağıdaki bilgileri tek tek kontrol edin. Gönderilen evrak geri alınamaz."_s))
    , baglanNotu_(new NotKutusu(Not::uyari,
                                u"Göndermek için önce Kovenar'dan UYAP'a e-imza ile bağlanın (mobil imza "
                                u"ile gönderim yapılamaz)."_s,
                                {}, dikey(0, {uyapSayfasiDugmesi(ortam.model)})))
    , yargiTuru_(secimSeridi(u"Yargı türü"_s, {u"Hukuk"_s, u"Ceza"_s, u"İdari"_s},
                             int(yargiTurleri.indexOf(*model_.durum().dosya.yargiTuru)),
                             [this](int) { alanlariOku(); }))
    , birim_(metinAlani(u"Mahkeme"_s, model_.durum().dosya.birim,
                        u"Mahkeme (ör. Ankara 1. Asliye Hukuk Mahkemesi)"_s))
    , dosyaNo_(metinAlani(u"Esas no"_s, model_.durum().dosya.dosyaNo, u"Esas no (2025/123)"_s))
    , form_(kutu(dikey(10, {yargiTuru_, yatay(10, {pay(genis(birim_)), dosyaNo_})})))
    , bolge_(new Bolge)
    , vazgec_(dugme(u"Vazgeç"_s, [this] { reject(); }, {.boy = Boy::buyuk}))
    , gonder_(kasitliDugme(u"UYAP'a gönder"_s, [this] { model_.evrakiGonder(); },
                           {.tur = DugmeTuru::birincil, .simge = u"arrow.up.doc"_s}))
{
    setAccessibleName(u"UYAP'a gönder"_s);
    dosyaNo_->setFixedWidth(180);
    icerikAyarla(dikey(12, {dikey(4, {baslik(u"UYAP'a gönder"_s, Yazi::sayfacikBasligi), uyari_, bosluk(2)}),
                            baglanNotu_, form_, bolge_, bosluk(4), yatay(8, {esnek(), vazgec_, gonder_})}));
    // Connected only after the fields hold their first values, so that filling them does not count
    // as an edit.
    for (QLineEdit* alan : {birim_, dosyaNo_})
        connect(alan, &QLineEdit::textChanged, this, &UdfGonderPenceresi::alanlariOku);
    connect(&model_, &UdfGonderModeli::degisti, this, &UdfGonderPenceresi::goster);
    // The lambda remembers the last connection state in `bagli`, so a signal that leaves the
    // connection as it was does not rebuild `bolge_`.
    connect(&uygulama_, &UygulamaModeli::degisti, this, [this, bagli = uyapBagli()]() mutable {
        if (std::exchange(bagli, uyapBagli()) != uyapBagli())
            goster();
    });
    goster();
    birim_->setFocus();
}

void UdfGonderPenceresi::reject()
{
    // Disabling `vazgec_` covers only that button; this stops every other call of reject() while a
    // filing runs.
    if (!gonderiyor())
        SayfaPenceresi::reject();
}

bool UdfGonderPenceresi::uyapBagli() const
{
    return uygulama_.bilesenDurumu(Bilesen::uyapAvukat).durum == BaglantiDurumu::bagli;
}

void UdfGonderPenceresi::alanlariOku()
{
    // The whole case is handed over, whichever field changed. A selection outside the list, such
    // as -1, falls back to its first entry, "hukuk". The last part has no field here and is
    // cleared.
    model_.dosyaAyarla({birim_->text(), dosyaNo_->text(),
                        yargiTurleri.value(yargiTuru_->secili(), yargiTurleri.first()), std::nullopt});
}

void UdfGonderPenceresi::goster()
{
    const auto& d = model_.durum();
    // Taken before `bolge_` is refilled, while `turler_` still tells what the last draw showed. It
    // is null if there was no type list, so this holds when a target first appears and not at
    // later redraws, which would pull the focus away from the consents.
    const bool dogrulandi = d.hedef && !turler_;
    // True for one draw only, the first after a search has ended without a target: `araniyor_`
    // still held true and is overwritten with false here, so the next redraw leaves the focus
    // alone.
    const bool bulunamadi = std::exchange(araniyor_, d.dogrulaniyor) && !d.dogrulaniyor && !d.hedef;
    baglanNotu_->setVisible(!uyapBagli() && !d.sonuc);
    uyari_->setVisible(!d.sonuc);
    form_->setVisible(!d.sonuc);
    // Locked during a search or filing, so that the fields keep showing the case it was started
    // with.
    form_->setEnabled(!d.dogrulaniyor && !d.adim);
    // A null entry stands for a row that does not apply now. dosyaSecimi() and turBolumu() also
    // set `dosyalar_` and `turler_`, so this has to run before the focus is moved below.
    bolge_->goster(
        dikey(16, {d.sonuc ? Oge(sonucKutusu(*d.sonuc)) : dogrulamaSatiri(),
                   d.adaylar.isEmpty() ? nullptr : dosyaSecimi(), d.hedef && !d.sonuc ? turBolumu() : nullptr,
                   d.hata ? d.hata->gorunum() : nullptr,
                   d.adim ? dikey(6, {yukleniyorSatiri(*d.adim + u'…'),
                                      aciklama(u"Pencereyi kapatmayın; e-imza kartı takılı kalsın."_s)})
                          : nullptr}));
    dugmeleriGoster();
    // The keyboard goes on with the next step, or with what may be wrong, and rests on what does no harm
    // after the last.
    if (bulunamadi)
        (d.adaylar.isEmpty() ? birim_ : dosyalar_.data())->setFocus(Qt::OtherFocusReason);
    // `turler_` is tested again because turBolumu() is not called once there is a result.
    if (dogrulandi && turler_)
        turler_->setFocus(Qt::OtherFocusReason);
    if (d.sonuc)
        vazgec_->setFocus(Qt::OtherFocusReason);
}

// These buttons stand outside `bolge_` and outlive each redraw, so every property has to be set
// for both of its states here.
void UdfGonderPenceresi::dugmeleriGoster()
{
    const auto& d = model_.durum();
    gonder_->mesgulAyarla(d.adim.has_value());
    gonder_->setEnabled(model_.gonderilebilir());
    gonder_->setVisible(!d.sonuc);
    vazgec_->yaziAyarla(d.sonuc ? u"Kapat"_s : u"Vazgeç"_s);
    vazgec_->setEnabled(!d.adim);
    // Return gives up nothing, but closes what is done.
    vazgec_->setAutoDefault(d.sonuc.has_value());
}

QLayout* UdfGonderPenceresi::dogrulamaSatiri()
{
    const auto& d = model_.durum();
    // The connection is asked for beside the model's own condition, which is one reason why the
    // constructor redraws when it changes.
    auto* dogrula =
        dugme(d.dogrulaniyor ? u"UYAP'ta aranıyor…"_s : u"Dosyayı UYAP'ta doğrula"_s,
              [this] { model_.dosyayiDogrula(); }, {.etkin = model_.dogrulanabilir() && uyapBagli()});
    // Later it would take back what was chosen since.
    if (!d.hedef)
        returnIleBasilsin(dogrula);
    if (d.dogrulaniyor || !d.hedef)
        return yatay(10, {dogrula, d.dogrulaniyor ? bekleme() : nullptr});
    auto* bulunan = metin(d.hedef->dosya.tanim(), Yazi::aciklama, basariYazisi);
    haberOlsun(bulunan);
    return yatay(
        10,
        {dogrula, pay(yatay(6, {simgeGorunumu(u"checkmark.seal.fill"_s, 16, basariRengi), pay(bulunan)}))});
}

QWidget* UdfGonderPenceresi::dosyaSecimi()
{
    const auto& adaylar = model_.durum().adaylar;
    QStringList yazilar{u"Seçin…"_s};
    for (const DogrulanmisDosya& aday : adaylar)
        yazilar.append(aday.tanim());
    // The first entry is only a prompt, so entry `sira` belongs to adaylar[sira - 1]: `sira` 2 is
    // adaylar[1]. The lambda holds its own copy of the list, so the positions fit what is shown
    // even after the model's list has changed. A choice starts the verification again, now with
    // that id.
    dosyalar_ = genis(secici(u"Dosya"_s, yazilar, 0, [this, adaylar](int sira) {
        if (sira > 0)
            model_.dosyayiDogrula(adaylar[sira - 1].dosyaId);
    }));
    // A long name is cut short rather than what stands around it.
    dosyalar_->setMinimumWidth(1);
    return kutu(dikey(10, {notKutusu(Not::uyari, u"Bu mahkeme ve numarayla birden çok dosya var. Evrakın "
                                                 u"gideceği dosyayı seçin."_s),
                           formAlani(u"Dosya"_s, dosyalar_)}));
}

QLayout* UdfGonderPenceresi::turBolumu()
{
    const auto& d = model_.durum();
    // `kodlar` runs parallel to `yazilar`, and its empty first code belongs to the prompt. An
    // empty `turKodu` is therefore found at 0, and choosing the prompt hands the model an empty
    // code.
    QStringList kodlar{QString()}, yazilar{u"Seçin…"_s};
    for (const SecilebilirTur& tur : d.hedef->turler) {
        // Types with a fee are listed and marked rather than left out; choosing one brings up the
        // note below.
        kodlar.append(tur.turKodu);
        yazilar.append(tur.aciklama + (tur.harcli ? u" — harçlı, UYAP'tan gönderin"_s : QString()));
    }
    turler_ = genis(secici(u"Evrak türü"_s, yazilar, int(kodlar.indexOf(d.turKodu)),
                           [this, kodlar](int sira) { model_.turSec(kodlar.value(sira)); }));
    turler_->setMinimumWidth(1);
    const SecilebilirTur* secilen = model_.secilenTur();
    const auto& imzalayan = d.hedef->imzalayan;
    // Both consents take their tick from the model, since these widgets are new at each redraw and
    // a tick kept only in them would be lost.
    auto* bolum = kutu(dikey(
        10,
        {formAlani(u"Evrak türü"_s, turler_),
         secilen && secilen->harcli
             ? notKutusu(Not::uyari,
                         u"Bu tür harç/ödeme istiyor; Kovenar harçlı evrak göndermez. UYAP Avukat "
                         u"Portalı'ndan gönderin."_s)
             : nullptr,
         d.uyarilar.isEmpty() ? nullptr : uyariNotlari(d.uyarilar),
         d.mukerrer ? new OnayCumlesi({{mukerrerUyarisi(*d.mukerrer) + u" Yine de göndermek istiyorum."_s}},
                                      d.mukerrerOnay, [this](bool onay) { model_.mukerrerOnayAyarla(onay); })
                    : nullptr,
         imzalayan ? notKutusu(Not::bilgi,
                               u"Evrak ofis istasyonundaki kartla, %1 adına imzalanır."_s.arg(*imzalayan))
                   : nullptr,
         new OnayCumlesi(
             {{u"Mahkemeyi, esas numarasını, evrak türünü ve dilekçe içeriğini kendim kontrol ettim; "
               u"evrakın %1UYAP'a gönderilmesi talimatı ve sorumluluğu bana aittir."_s.arg(
                   imzalayan ? *imzalayan + u" adına imzalanıp "_s : QString())}},
             d.onay, [this](bool onay) { model_.onayAyarla(onay); })}));
    // Neither the type nor a consent can be changed under a running filing.
    bolum->setEnabled(!d.adim);
    return dikey(0, {bolum});
}

QWidget* UdfGonderPenceresi::sonucKutusu(const GonderimSonucu& sonuc) const
{
    const auto uyari = [](bool varsa, const QString& yazi) {
        return varsa ? metin(yazi, Yazi::aciklama, hataRengi) : nullptr;
    };
    // Built ahead of the branches because either outcome may lack its local record; null when the
    // record was written.
    auto* kayitsiz =
        uyari(!sonuc.kayitYazildi, u"Gönderim kaydı bu bilgisayara yazılamadı; sonucu not edin."_s);
    // An uncertain result must not read like a failure, as a second try could file the document
    // twice. The work order row is left out here.
    if (sonuc.sonuc == GonderimSonucu::Tur::belirsiz)
        return new NotKutusu(
            Not::uyari,
            u"Gönderim sonucu BELİRSİZ (%1). Evrak gitmiş olabilir. Yeniden göndermeyin; önce UYAP "
            u"Avukat Portalı → İşlemlerim'den bakın."_s.arg(sonuc.mesaj),
            {}, kayitsiz);
    return new NotKutusu(
        Not::tamam, u"Evrak UYAP'a gönderildi. Kâtip onaylayana kadar dosyanın evrak listesinde görünmez."_s,
        {},
        dikey(4, {isEmriSatiri(sonuc.isEmriNolari),
                  aciklama(QStringList{sonuc.dosya.birimAdi, sonuc.dosya.dosyaNo, sonuc.tur.aciklama}.join(
                      u" · "_s)),
                  uyari(sonuc.dosyaUyusmazligi, u"UYAP'ın mesajı başka bir esas numarası anıyor. Hemen UYAP "
                                                u"İşlemlerim'den kontrol edin."_s),
                  kayitsiz}));
}

} // namespace kovenar::arayuz
