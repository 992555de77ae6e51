/*
 * Shows one draft in full and offers the step its status calls for: approving it, settling an
 * uncertain filing, or waiting for one that runs. The model's change signal drives goster(), which
 * draws the head from the list's row, if there is one, and the rest only once the full draft has
 * come. bolumleriKur() then makes the sections a single time, and later rounds fill them anew.
 * adimiGoster() swaps the form only when the step changes. Newer rows arrive through listedeki(),
 * and goster() reports the loaded draft back through degisti_.
 */
#include "Kovenar/Sayfalar/Taslak/TaslakAyrintiBolmesi.h"

#include "Kovenar/Kit/Kit.h"
#include "Kovenar/Kit/Tema/Erisilebilirlik.h"
#include "Kovenar/Model/ArayuzOrtami.h"
#include "Kovenar/Sayfalar/Taslak/BelirsizKararFormu.h"
#include "Kovenar/Sayfalar/Taslak/EklerBolumu.h"
#include "Kovenar/Sayfalar/Taslak/GonderimBolumu.h"
#include "Kovenar/Sayfalar/Taslak/OnayBilesenleri.h"
#include "Kovenar/Sayfalar/Taslak/OnayFormu.h"
#include "Kovenar/Sayfalar/Udf/UdfSayfaGorunumu.h"
#include "KovenarHizmetler/Gonderim/TaslakBelgesi.h"
#include "KovenarTemel/Metin/TurkceMetin.h"

#include <QTimer>

namespace kovenar::arayuz {

namespace {

using Not = NotKutusu::Tur;

QString yargiTuruEtiketi(const std::optional<QString>& tur)
{
    static const QHash<QString, QString> etiketler{{u"hukuk"_s, u"Hukuk"_s},
                                                   {u"ceza"_s, u"Ceza"_s},
                                                   {u"idari"_s, u"İdari yargı"_s},
                                                   {u"cbs"_s, u"Soruşturma"_s},
                                                   {u"icra"_s, u"İcra"_s}};
    // A value the table lacks is shown as it came, and a missing or empty one as a dash.
    return etiketler.value(trKucuk(yoksaTire(tur)), yoksaTire(tur));
}

QLayout* basligi(const Taslak& taslak)
{
    const auto kaynak = taslak.kaynakEtiketi();
    const QString alt =
        zamanYaDaTire(taslak.olusturma) + (kaynak ? u" · %1 hazırladı"_s.arg(*kaynak) : QString());
    return yatay(12,
                 {pay(dikey(4, {baslik(taslak.baslik, Yazi::iletiBasligi)->secilebilir(), aciklama(alt)})),
                  ustte(durumOlsun(taslakDurumRozeti(taslak.durum)))});
}

QWidget* hedefDosya(const Taslak& taslak)
{
    return taslakBolumu(u"building.columns"_s, u"Hedef dosya"_s, {},
                        dikey(0, {bilgiSatiri(u"Mahkeme / birim"_s, taslak.dosya.birim),
                                  bilgiSatiri(u"Dosya no"_s, taslak.dosya.dosyaNo),
                                  bilgiSatiri(u"Yargı türü"_s, yargiTuruEtiketi(taslak.dosya.yargiTuru)),
                                  bilgiSatiri(u"Evrak türü"_s, yoksaTire(taslak.evrakTuru))}));
}

QWidget* sonucBolumu(const Taslak& t)
{
    const auto zaman = [&t] { return bilgiSatiri(u"Zaman"_s, zamanYaDaTire(t.guncelleme)); };
    // Missing and empty texts are treated alike here: no work order number gives the hint to look
    // in UYAP, no explanation leaves its row out.
    const QString isEmri = t.isEmriNo.value_or(QString()), ek = t.aciklama.value_or(QString());
    switch (t.durum) {
    case TaslakDurumu::gonderildi:
        return taslakBolumu(
            u"checkmark.circle"_s, u"Gönderildi"_s, {},
            dikey(0, {zaman(),
                      bilgiSatiri(u"İş emri no"_s,
                                  isEmri.isEmpty() ? u"Okunamadı — UYAP İşlemlerim'den bakın"_s : isEmri),
                      ek.isEmpty() ? nullptr : bilgiSatiri(u"Açıklama"_s, ek)}));
    case TaslakDurumu::reddedildi:
        return taslakBolumu(
            u"nosign"_s, u"Reddedildi"_s, {},
            dikey(0,
                  {zaman(), bilgiSatiri(u"Neden"_s, yoksaTire(t.aciklama ? t.aciklama : t.durumAciklama))}));
    case TaslakDurumu::arsiv:
        return taslakBolumu(
            u"archivebox"_s, u"Arşivde"_s, {},
            notKutusu(Not::bilgi, t.durumAciklama.value_or(u"Bu taslak uzun süre onaylanmadığı "
                                                           u"için arşivlendi; onaylanamaz."_s)));
    default:
        // The other statuses have no result to show yet, and goster() passes the null on to its
        // column.
        return nullptr;
    }
}

} // namespace

TaslakAyrintiBolmesi::TaslakAyrintiBolmesi(const ArayuzOrtami& ortam, const QString& id,
                                           std::optional<Taslak> bilinen, TaslakAcici editordeAc,
                                           TaslakBildirimi degisti)
    : uygulama_(ortam.model)
    , saat_(ortam.saat)
    , model_(ortam.panelServisleri, ortam.saat, id, std::move(bilinen))
    , editordeAc_(std::move(editordeAc))
    , degisti_(std::move(degisti))
    , sutun_(dikey(16, {}))
    , ust_(new Bolge)
{
    // Only the head exists at first. The other sections join this column when the full draft is
    // there.
    ekle(sutun_, ust_);
    auto* icerik = kutu(kenarli({24, 24, 24, 24}, dikey(0, {enCok(860, sutun_), esnek()})));
    setLayout(dikey(0, {pay(new KaydirmaAlani(icerik))}));
    connect(&model_, &TaslakAyrintiModeli::degisti, this, &TaslakAyrintiBolmesi::goster);
    // Draws what is known already, or the loading row, before the load starts.
    goster();
    yenile();
}

void TaslakAyrintiBolmesi::yenile()
{
    kapsam_.baslat([](TaslakAyrintiModeli& model) -> Gorev<void> { co_await model.yukle(); }(model_));
}

void TaslakAyrintiBolmesi::listedeki(const Taslak& taslak)
{
    const auto& d = model_.durum();
    // The row counts as news only when the full draft is loaded, no load of this pane is running
    // and the row's update time is later. The pane's own load would bring the newer state anyway.
    const bool yeni = d.tam && kapsam_.bos() && taslak.guncelleme > d.taslak->guncelleme;
    // While she is reading a draft that still waits for approval, the model is only told of the
    // newer one. A reload would swap the text and drop her tick, so the form offers it as a button
    // instead.
    if (yeni && gosterilenAdim_ == Adim::onay && taslak.durum == TaslakDurumu::bekliyor)
        model_.yenisiVar(taslak);
    else if (yeni)
        yenile();
    else if (d.tam)
        adimiGoster();
}

void TaslakAyrintiBolmesi::goster()
{
    const auto& d = model_.durum();
    QWidget* durum = nullptr;
    // With a full draft on screen the error is a note above it; without one it takes the place of
    // the content and offers another try.
    if (d.hata)
        durum = d.tam ? notKutusu(Not::hata, *d.hata) : panelHataGorunumu(*d.hata, [this] { yenile(); });
    ust_->goster(
        dikey(16, {d.taslak ? basligi(*d.taslak) : nullptr, durum, d.taslak ? hedefDosya(*d.taslak) : nullptr,
                   d.tam || d.hata ? nullptr : panelYukleniyor(u"Taslak yükleniyor…"_s)}));
    // A row of the list may lack the text, so nothing below is drawn from it.
    if (!d.tam)
        return;
    // metin_ stays null until the sections are made, so this happens once. It has to come before
    // the calls below, which use the regions and gonderim_.
    if (!metin_)
        bolumleriKur();
    metniGoster(d.taslak->metin);
    ozet_->goster(ozetSatirlari());
    adimiGoster();
    alt_->goster(dikey(16, {sonucBolumu(*d.taslak),
                            taslakBolumu(u"checkmark.shield"_s, u"Kanıt kaydı"_s,
                                         u"Onay ve gönderim adımları değiştirilemez biçimde, sıralı özet "
                                         u"zinciriyle kaydedilir."_s,
                                         kanitListesi(d.kanit))}));
    // Comes last, when the pane already shows the draft it reports.
    degisti_(*d.taslak);
}

void TaslakAyrintiBolmesi::bolumleriKur()
{
    // Walks over the addresses of the members, so that each pointer gets a region of its own,
    // empty until goster() fills it.
    for (Bolge** bolge : {&metin_, &ozet_, &adim_, &alt_})
        *bolge = new Bolge(dikey(0, {}));
    ekle(sutun_,
         taslakBolumu(u"doc.text"_s, u"Belge"_s,
                      u"Asistanın hazırladığı metin. UYAP'a bu metin, UYAP belge biçimine (UDF) çevrilip "
                      u"e-imzanızla gönderilir."_s,
                      dikey(12, {genis(metin_), genis(ozet_)})));
    gonderim_ = new GonderimBolumu(uygulama_, model_);
    // The step depends on whether this section is filing, and the end of that calls for a new look
    // at the step.
    connect(gonderim_, &GonderimBolumu::bitti, this, &TaslakAyrintiBolmesi::adimiGoster);
    for (QWidget* bolum : std::initializer_list<QWidget*>{new EklerBolumu(model_), gonderim_, adim_, alt_})
        ekle(sutun_, genis(bolum));
}

void TaslakAyrintiBolmesi::metniGoster(const QString& yazi)
{
    // Stores the new text and compares the old one in a single step. An unchanged text keeps its
    // page view, and with it the place to which she has scrolled.
    if (std::exchange(gosterilenMetin_, yazi) == yazi)
        return;
    auto* gorunum = new UdfSayfaGorunumu(hizmet::TaslakBelgesi::gosterilen(yazi));
    gorunum->setFixedHeight(560);
    metin_->goster(dikey(0, {icKutu(dikey(0, {genis(gorunum)}), ikincilZeminRengi, {3, 3, 3, 3})}));
}

QLayout* TaslakAyrintiBolmesi::ozetSatirlari()
{
    const Taslak& t = *model_.durum().taslak;
    const bool uyumlu = model_.durum().ozetUyumlu;
    auto* satirlar = dikey(
        3, {aciklama(u"İçerik özeti (SHA-256; dosya, tür, başlık, metin ve ekler):"_s, Yazi::dipnot),
            metin(yoksaTire(t.icerikSha256), Yazi::kucukKod)->ortadanKisalt()->secilebilir(),
            yatay(6, {simgeGorunumu(uyumlu ? u"checkmark.seal.fill"_s : u"exclamationmark.triangle.fill"_s,
                                    14, uyumlu ? basariRengi : hataRengi),
                      pay(metin(uyumlu ? u"Gördüğünüz içerik bu özetle birebir aynı."_s
                                       : u"Gördüğünüz içeriğin özeti sunucudakiyle uyuşmuyor."_s,
                                Yazi::dipnot, uyumlu ? basariYazisi : hataRengi))}),
            t.onayZamani ? aciklama(u"Onay: %1 · beyan sürümü %2"_s.arg(zamanYaDaTire(t.onayZamani),
                                                                        yoksaTire(t.beyanSurum)),
                                    Yazi::dipnot)
                         : nullptr});
    // The editor is offered only before approval; in any other status the rows stand alone.
    if (t.durum != TaslakDurumu::bekliyor)
        return satirlar;
    return dikey(12, {satirlar, dugme(u"Belge düzenleyicide aç"_s, [this] { kapsam_.baslat(editordeAc()); },
                                      {.simge = u"pencil"_s})});
}

TaslakAyrintiBolmesi::Adim TaslakAyrintiBolmesi::adim() const
{
    switch (model_.durum().taslak->durum) {
    case TaslakDurumu::bekliyor:
        // Without a declaration there is nothing to tick, so a note takes the place of the form.
        return model_.durum().beyan ? Adim::onay : Adim::beyansiz;
    case TaslakDurumu::belirsiz:
        return Adim::belirsiz;
    case TaslakDurumu::gonderiliyor:
        // A filing of its own tells its steps by itself.
        if (gonderim_->gonderiyor())
            return Adim::yok;
        // A filing started elsewhere is waited for until the model calls it stuck. Then she may
        // report the outcome herself, as for an uncertain one.
        return model_.gonderimTakildi() ? Adim::belirsiz : Adim::suruyor;
    default:
        return Adim::yok;
    }
}

// A form keeps what was typed for as long as its step is the one.
void TaslakAyrintiBolmesi::adimiGoster()
{
    const Adim yeni = adim();
    // The new step is stored before any widget is built, so a nested call that finds the same step
    // returns at once.
    const auto onceki = std::exchange(gosterilenAdim_, yeni);
    if (onceki == yeni)
        return;
    QWidget* bolum = nullptr;
    if (yeni == Adim::onay || yeni == Adim::beyansiz)
        bolum = taslakBolumu(
            u"signature"_s, u"Onay"_s,
            uygulama_.sayfaIzinliMi(Sayfa::uyap)
                ? u"Onay, evrakı göndermez; gönderim bir sonraki adımda sizin düğmenizle yapılır. "
                  u"Onaydan sonra metin değişirse evrak gönderilmez."_s
                : u"Onay, evrakı göndermez; UYAP'a buradan yalnız avukatlar gönderebilir."_s,
            yeni == Adim::onay ? Oge(new OnayFormu(uygulama_, model_, saat_))
                               : notKutusu(Not::hata, u"Sorumluluk beyanı okunamadı; listeyi yenileyin."_s));
    if (yeni == Adim::belirsiz)
        bolum = taslakBolumu(u"questionmark.circle"_s, u"Gönderim sonucu belirsiz"_s, {},
                             new BelirsizKararFormu(model_));
    if (yeni == Adim::suruyor)
        bolum = taslakBolumu(
            u"hourglass"_s, u"Gönderim sürüyor"_s, {},
            notKutusu(Not::uyari,
                      u"Bu taslak için bir gönderim başlatılmış ve sonucu henüz yazılmamış. Başka "
                      u"bir bilgisayarda ya da sekmede sürüyor olabilir; yeniden göndermeyin. 10 "
                      u"dakika içinde sonuç yazılmazsa UYAP'ta kontrol edip sonucu burada "
                      u"bildirebilirsiniz."_s));
    // Nothing signals that a filing has become stuck, so a task watches for it as long as this
    // step is shown.
    if (yeni == Adim::suruyor)
        takilma_.degistir(takilirsaGoster());
    adim_->goster(dikey(0, {bolum}));
    // Hidden, it would hand the keyboard to whatever comes next.
    if (!bolum && window()->focusWidget() == adim_)
        setFocus(Qt::OtherFocusReason);
    adim_->setVisible(bolum);
    // The form's answer has brought the draft, but not the evidence of the step.
    if (onceki == Adim::onay) {
        // Leaving the approval step, also by a rejection, reloads the draft so that the evidence
        // list gains the new entry.
        yenile();
        gorunurYap(gonderim_);
        // The section shows itself after this.
        QTimer::singleShot(0, gonderim_, [this] {
            if (window()->focusWidget() == this)
                gonderim_->setFocus(Qt::OtherFocusReason);
        });
    }
}

Gorev<void> TaslakAyrintiBolmesi::takilirsaGoster()
{
    // Looks every ten seconds and stops early when another step has taken over.
    while (gosterilenAdim_ == Adim::suruyor && !model_.gonderimTakildi())
        co_await saat_.bekle(10'000);
    // Its outcome may have been written meanwhile.
    if (gosterilenAdim_ == Adim::suruyor)
        co_await model_.yukle();
    // Covers a reload that brought no change: the step can now be the uncertain one though the
    // draft is the same. If the step hasn't changed, the call does nothing.
    adimiGoster();
}

Gorev<void> TaslakAyrintiBolmesi::editordeAc()
{
    // The editor must get the full and current draft, so it isn't opened when the load fails.
    if (!co_await model_.yukle())
        co_return;
    // The editor window can outlive this pane. While the model lives it takes the newer version;
    // after that the version goes straight to the list's callback. degisti is a copy, so nothing
    // here touches the pane itself.
    editordeAc_(*model_.durum().taslak,
                [model = QPointer(&model_), degisti = degisti_](const Taslak& taslak) {
                    model ? model->yeniTaslak(taslak) : degisti(taslak);
                });
}

} // namespace kovenar::arayuz
