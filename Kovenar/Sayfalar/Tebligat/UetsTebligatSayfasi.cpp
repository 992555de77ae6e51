/*
 * Shows one opened notification in a sheet and redraws it from the model's state. The constructor
 * lays out a lasting frame of title, subject, scrolling body and close button; later changes
 * replace what stands in `bolge_`. Each `degisti` leads to `goster`, which copies the model's
 * opened state into `gosterilen_` and builds the details, documents and evidence with that copy.
 * The buttons for documents and evidence just call the model, and what comes of it returns with a
 * later signal.
 */
#include "Kovenar/Sayfalar/Tebligat/UetsTebligatSayfasi.h"

#include "Kovenar/Kit/Kit.h"
#include "Kovenar/Sayfalar/Tebligat/TebligatlarModeli.h"
#include "KovenarTemel/Metin/BoyutMetni.h"

namespace kovenar::arayuz {

namespace {

const QString yok = u"—"_s;

} // namespace

UetsTebligatSayfasi::UetsTebligatSayfasi(TebligatlarModeli& model, UetsTebligati tebligat, QWidget* ust)
    : SayfaPenceresi(ust, 640)
    , model_(model)
    , tebligat_(std::move(tebligat))
    , bolge_(new Bolge)
{
    // The title below reads this name back, so it has to be set first.
    setAccessibleName(tebligat_.merci.value_or(tebligat_.gonderen));
    auto* govde = new KaydirmaAlani(kutu(dikey(0, {bolge_, esnek()})));
    // Worked out once, from the window's height at opening, so `ust` must not be null. A window
    // 700 high gives a body of 430, one of 500 gets the least, 280, and from 760 on it stays at
    // 490.
    govde->setFixedHeight(std::clamp(ust->window()->height() - 270, 280, 490));
    auto* kapat = dugme(u"Kapat"_s, [this] { reject(); }, {.boy = Boy::buyuk});
    icerikAyarla(dikey(14, {dikey(3, {baslik(accessibleName(), Yazi::bolmeBasligi)->satirSiniri(2),
                                      aciklama(tebligat_.konu)->satirSiniri(2)}),
                            ayirici(), genis(govde), yatay(8, {esnek(), kapat})}));
    kapat->setFocus();
    // The model may have reached its state before the sheet was there to hear of it, so the first
    // drawing doesn't wait for a signal.
    goster();
    connect(&model, &TebligatlarModeli::degisti, this, &UetsTebligatSayfasi::goster);
}

void UetsTebligatSayfasi::goster()
{
    // `degisti` also comes for changes that have nothing to do with this sheet. An equal state
    // would rebuild the widgets for nothing, and a state in which another notification is chosen
    // must not be drawn under this title; the last contents then stay.
    if (model_.acik() == gosterilen_ || model_.acik().uetsSecili != tebligat_)
        return;
    // Copied before anything is built, since `belgeler` and `deliller` read the copy and not the
    // model.
    gosterilen_ = model_.acik();
    bolge_->goster(dikey(
        0, {yuklemeGorunumu(
               gosterilen_.uetsDetay, u"Tebligat açılıyor…"_s, [this] { model_.acmayiIste(tebligat_); },
               [this](const UetsTebligatDetayi& detay) {
                   return kutu(dikey(18, {ayrintilar(detay.tebligat), belgeler(detay.parcalar), deliller()}));
               })}));
}

QLayout* UetsTebligatSayfasi::ayrintilar(const UetsTebligati& acilan) const
{
    const auto satir = [](const QString& ad, const QString& deger) {
        auto* etiket = aciklama(ad)->sarma();
        etiket->setFixedWidth(72);
        return yatay(
            14, {ustte(etiket), pay(metin(deger.isEmpty() ? yok : deger, Yazi::aciklama)->secilebilir())});
    };
    // Takes a pointer to one of the optional fields. The opened notification is asked first, then
    // the entry that the sheet was made with; if neither has the field, the empty string becomes a
    // dash in `satir`. A barcode missing from the details is thus still shown from the entry.
    const auto deger = [&](std::optional<QString> UetsTebligati::*alan) {
        return (acilan.*alan).value_or((tebligat_.*alan).value_or(QString()));
    };
    const QString gonderen = acilan.gonderen.isEmpty() ? tebligat_.gonderen : acilan.gonderen;
    return dikey(6, {satir(u"Makam"_s, acilan.merci.value_or(gonderen)),
                     satir(u"Esas no"_s, deger(&UetsTebligati::dosyaNo)),
                     satir(u"Barkod"_s, deger(&UetsTebligati::barkod)),
                     satir(u"Gönderim"_s, deger(&UetsTebligati::gonderim)),
                     satir(u"Okunma"_s, deger(&UetsTebligati::okunma))});
}

QLayout* UetsTebligatSayfasi::belgeler(const QList<UetsParcasi>& parcalar)
{
    // Names the part being fetched, if there is one. Meanwhile the buttons of all rows are
    // disabled, and the row with this id shows the spinner.
    const auto& inen = gosterilen_.uetsParcaMesgul;
    QList<Oge> satirlar;
    for (const UetsParcasi& parca : parcalar) {
        const auto eylem = [&](const QString& yazi, bool ac) {
            // The part is captured by value, because the button outlives the loop and a later
            // state may replace the list.
            auto* yeni = dugme(yazi, [this, parca, ac] { model_.parcaIndir(parca, ac); }, {.etkin = !inen});
            yeni->setAccessibleName(yazi + u": "_s + parca.ad);
            return yeni;
        };
        satirlar << yatay(
            10, {simgeGorunumu(u"doc.text"_s, 16, ikincilMetinRengi),
                 pay(dikey(1, {metin(parca.ad, Yazi::aciklama)->satirSiniri(2),
                               parca.boyut ? aciklama(boyutMetni(*parca.boyut), Yazi::dipnot) : nullptr})),
                 inen == parca.id ? bekleme(14) : nullptr, eylem(u"İndir"_s, false), eylem(u"Aç"_s, true)});
    }
    const auto& hata = gosterilen_.uetsParcaHatasi;
    return dikey(
        8, {baslik(u"Belgeler"_s),
            satirlar.isEmpty() ? Oge(aciklama(u"Bu tebligatta belge listelenmedi."_s)) : satirKarti(satirlar),
            hata ? satirHatasi(*hata) : nullptr});
}

QLayout* UetsTebligatSayfasi::deliller()
{
    using Durum = Yukleme<QList<UetsDelilOlayi>>::Durum;
    // An empty list means that evidence was fetched and there was none, which is said in words.
    // Before the first fetch there is no body at all, and loading shows on the button.
    const auto& yukleme = gosterilen_.uetsDeliller;
    Oge govde = nullptr;
    if (const auto* olaylar = yukleme.deger()) {
        QList<Oge> satirlar;
        for (const UetsDelilOlayi& olay : *olaylar)
            satirlar << yatay(
                10, {pay(metin(olay.olay, Yazi::aciklama)), aciklama(olay.zaman.value_or(yok))->sarma()});
        govde = satirlar.isEmpty() ? Oge(aciklama(u"Delil kaydı bulunamadı."_s)) : satirKarti(satirlar);
    } else if (yukleme.durum() == Durum::hata) {
        govde = satirHatasi(yukleme.ileti());
    }
    return dikey(8, {yatay(8, {pay(baslik(u"Teslim / tebellüğ delilleri"_s)),
                               dugme(yukleme.deger() ? u"Yenile"_s : u"Delilleri getir"_s,
                                     [this] { model_.delilleriYukle(); },
                                     {.mesgul = yukleme.durum() == Durum::yukleniyor})}),
                     govde});
}

} // namespace kovenar::arayuz
