/*
 * Shows a lawyer's cases as four parts: a connection notice, the filters, a line for the list's
 * state, and the list. Choices go to the model, and its `degisti` signal leads back to `goster`,
 * which redraws all four; changes of the application's model redraw only the notice. Cases come
 * from the portal or from what this computer has stored, so most decisions depend on `bagli`,
 * `saklanan` and `cevrimdisi`. The focus is taken out of a part before the part is hidden or
 * disabled.
 */
#include "Kovenar/Sayfalar/Dosyalar/AvukatDosyalarimIcerigi.h"

#include "Kovenar/Kit/Kit.h"
#include "Kovenar/Kit/Tema/Erisilebilirlik.h"
#include "Kovenar/Model/ArayuzOrtami.h"
#include "Kovenar/Sayfalar/Arsiv/BilgisayaraIndirDugmesi.h"
#include "Kovenar/Sayfalar/Bulut/BulutGostergeleri.h"
#include "Kovenar/Sayfalar/Bulut/BulutaYukleDugmesi.h"
#include "Kovenar/Sayfalar/Dosyalar/AvukatDosyalarimModeli.h"
#include "Kovenar/Sayfalar/Dosyalar/DosyaListesi.h"
#include "KovenarAlan/Portal/AvukatDosyaKurallari.h"

namespace kovenar::arayuz {

namespace {

namespace kurallar = AvukatDosyaKurallari;
using Model = AvukatDosyalarimModeli;
using DosyaDurumu = Model::Dosyalar::Durum;

const QString eksikDosyalar = u"Liste eksik: bir birimin dosyalarının yalnız ilk bölümü burada. Aradığınız "
                              u"dosya yoksa UYAP Avukat Portalı'nda arayın."_s;

QStringList yargiTurleri()
{
    // The strip hands back a position that the constructor casts to YargiTuru, so the titles must
    // stand in the order of the enum's values, counted from 0.
    QStringList adlar;
    for (const YargiTuru tur : butunDegerler<YargiTuru>())
        adlar.append(yargiTuruBasligi(tur));
    return adlar;
}

QString oturumMetni(const BilesenDurumu& uyap)
{
    // A detail that the connection reports comes before the fixed sentences.
    if (uyap.ayrinti)
        return *uyap.ayrinti;
    if (uyap.durum == BaglantiDurumu::baglaniyor)
        return u"UYAP'a bağlanılıyor…"_s;
    return uyap.durum == BaglantiDurumu::kopuk ? u"Oturum düştü; yeniden bağlanın."_s
                                               : u"Oturum açık değil."_s;
}

QWidget* eksikListeNotu(const QStringList& birimler)
{
    if (birimler.isEmpty())
        return nullptr;
    return notKutusu(NotKutusu::Tur::uyari,
                     u"Liste eksik; şu birimlerdeki dosyalar UYAP'tan alınamadı: %1. “Yenile” ile yeniden "
                     u"deneyin."_s.arg(birimler.join(u", "_s)));
}

QString getirYazisi(const Model& model)
{
    return model.durum().dosyalar.durum() == DosyaDurumu::bekliyor ? u"Dosyaları getir"_s : u"Yenile"_s;
}

QWidget* yalnizBirimlerNotu(const Model& model)
{
    const QStringList birimler = model.yalnizBirimler();
    if (birimler.isEmpty())
        return nullptr;
    return notKutusu(NotKutusu::Tur::uyari,
                     u"Bu bilgisayarda yalnız şu birimlerdeki dosyalar saklanıyor: %1. %2"_s.arg(
                         birimler.join(u", "_s), model.tumuIcin()));
}

} // namespace

// The strips are built once, with the model's present choice, and report positions: in the second,
// 0 is “Açık” and 1 “Kapalı”. The connection, unit and state areas start empty and are filled by
// `goster`.
AvukatDosyalarimIcerigi::AvukatDosyalarimIcerigi(const ArayuzOrtami& ortam, Model& model,
                                                 EvrakOnizlemesi::EditordeAc editordeAc)
    : DosyaTarayicisi(ortam, model, std::move(editordeAc))
    , uygulama_(ortam.model)
    , model_(model)
    , baglanti_(new Bolge)
    , yargiTuru_(secimSeridi(u"Yargı türü"_s, yargiTurleri(), int(model.durum().yargiTuru),
                             [&model](int sira) { model.yargiTuruSec(YargiTuru(sira)); }))
    , acik_(secimSeridi(u"Dosya durumu"_s, {u"Açık"_s, u"Kapalı"_s}, model.durum().acik ? 0 : 1,
                        [&model](int sira) { model.acikSec(sira == 0); }))
    , birim_(new Bolge)
    , suzgecler_(kutu(dikey(10, {yatay(12, {yargiTuru_, acik_, esnek()}), birim_})))
    , durum_(new Bolge)
    , cokDosya_(aciklama({}, Yazi::dipnot))
    , liste_(new DosyaListesi(model, u"Birim, dosya no, tür ara"_s, cokDosya_))
{
    kur({kurallar::kaynakMetni, u"UYAP Avukat — dosyalarım"_s, kurallar::asistanMetni,
         kutu(yatay(8, {new BilgisayaraIndirDugmesi(ortam), new BulutaYukleDugmesi(ortam)})),
         new BulutRozeti(ortam, hizmet::ArsivTuru::avukat)},
        dikey(12, {baglanti_, suzgecler_, durum_, liste_}));
    // Called before `degisti` is connected, so nothing is redrawn halfway through; the `goster` at
    // the end shows whatever state this has left.
    model.hazirla();
    connect(&model, &Model::degisti, this, &AvukatDosyalarimIcerigi::goster);
    connect(&model, &Model::sifirlandi, this, [&model] { model.hazirla(); });
    connect(&uygulama_, &UygulamaModeli::degisti, this, &AvukatDosyalarimIcerigi::baglantiyiGoster);
    goster();
}

void AvukatDosyalarimIcerigi::goster()
{
    const auto& d = model_.durum();
    baglantiyiGoster();
    // Filters make sense only with a source to choose from: a connection or stored cases.
    const bool kaynakVar = model_.bagli() || model_.saklanan();
    suzgecler_->setVisible(kaynakVar);
    // Only the portal makes anybody wait.
    const bool getiriliyor = d.dosyalar.durum() == DosyaDurumu::yukleniyor && model_.bagli();
    if (getiriliyor)
        odagiAl(suzgecler_);
    suzgecler_->setEnabled(!getiriliyor);
    // Rebuilt at each change, so `birimAlani` has to set the chosen unit again. Offline there is
    // nothing to fetch, and the button is left out.
    birim_->goster(yatay(
        10, {birimAlani(),
             model_.cevrimdisi() ? nullptr : dugme(getirYazisi(model_), [this] { model_.dosyalariGetir(); }),
             esnek()}));

    const qsizetype adet = model_.liste().size();
    // The state line can also stand above a filled list: with 40 cases but no result yet for this
    // choice, it says how to get the current list.
    const bool bekleniyor = adet == 0 || !d.dosyalar.deger();
    durum_->setVisible(kaynakVar && bekleniyor);
    if (bekleniyor) {
        QWidget* durum = listeDurumu();
        // Not each unit that is being searched, and not what stands there until stored cases have been read.
        if (d.dosyalar.durum() != DosyaDurumu::yukleniyor && (model_.bagli() || d.dosyalar.deger()))
            haberOlsun(durum);
        durum_->goster(dikey(0, {durum}));
    }
    // The list is hidden below when it is empty, and the focus must not be in it then.
    if (adet == 0)
        odagiAl(liste_);
    cokDosya_->setText(model_.liste().eksik ? eksikDosyalar : QString());
    liste_->goster();
    liste_->setVisible(adet > 0);
    // When cases are there and the focus rests on this widget itself, typing can start in the
    // search field at once.
    if (adet > 0 && window()->focusWidget() == this)
        liste_->aramayaGec();
}

void AvukatDosyalarimIcerigi::baglantiyiGoster()
{
    const QStringList& eksikler = model_.durum().eksikBirimler;
    // Hidden only when connected, with nothing stored and no unit missing. Connected with one
    // missing unit, it shows the warning without the login prompt.
    const bool gorunur = !model_.bagli() || model_.saklanan() || !eksikler.isEmpty();
    if (!gorunur)
        odagiAl(baglanti_);
    baglanti_->setVisible(gorunur);
    if (gorunur)
        baglanti_->goster(dikey(12, {cevrimdisiSatiri(), yalnizBirimlerNotu(model_), eksikListeNotu(eksikler),
                                     model_.bagli() ? nullptr : baglantiIstemi()}));
}

QLayout* AvukatDosyalarimIcerigi::baglantiIstemi()
{
    const BilesenDurumu uyap = uygulama_.bilesenDurumu(Bilesen::uyapAvukat);
    const bool kartHazir = uygulama_.kartTakili();
    // Busy from either side: a job of this component is running here, or the connection itself
    // reports that it is being made.
    const bool mesgul =
        uygulama_.mesgulBilesenler->contains(Bilesen::uyapAvukat) || uyap.durum == BaglantiDurumu::baglaniyor;
    const auto baglan = [this] {
        // The error of the last attempt goes first, so that it doesn't stand beside the new one.
        uygulama_.uyapHatasi.ata(std::nullopt);
        uygulama_.bilesenIsiCalistir(Bilesen::uyapAvukat, uygulama_.servisler.uyapBaglan());
    };
    // Not the window's main button: Return in the search field must not log in.
    auto* baglanDugmesi =
        dugme(uyap.durum == BaglantiDurumu::kopuk ? u"UYAP'a yeniden bağlan"_s : u"UYAP'a bağlan"_s, baglan,
              {DugmeTuru::birincil, Boy::buyuk, u"building.columns"_s, kartHazir, mesgul});
    // With stored cases there is a list to search, so Return is given to this button only without
    // them.
    if (!model_.saklanan())
        returnIleBasilsin(baglanDugmesi);
    // A missing card is named first, whatever is stored. With a card, stored cases need no hint,
    // and without them the general text explains the login.
    const QString ipucu = !kartHazir ? u"UYAP'a bağlanmak için e-İmza kartınız takılı ve okunuyor olmalı."_s
                          : model_.saklanan() ? QString()
                                              : kurallar::baglanMetni;
    return dikey(8, {yatay(8, {durumRozeti(uyap.durum), pay(aciklama(oturumMetni(uyap)))}),
                     yatay(12, {baglanDugmesi,
                                dugme(u"UYAP sayfası"_s, [this] { uygulama_.secilenSayfa.ata(Sayfa::uyap); },
                                      {DugmeTuru::baglanti})}),
                     *uygulama_.uyapHatasi ? satirHatasi((*uygulama_.uyapHatasi)->ileti) : nullptr,
                     aciklamaVarsa(ipucu, Yazi::dipnot)});
}

Oge AvukatDosyalarimIcerigi::birimAlani()
{
    const auto& d = model_.durum();
    // The error is asked for before the value; otherwise a failed request without a value would
    // look as if it were still loading.
    if (d.birimler.durum() == Model::Birimler::Durum::hata)
        return yatay(10, {satirHatasi(d.birimler.ileti()),
                          dugme(u"Tekrar dene"_s, [this] { model_.hazirla(); }, {DugmeTuru::baglanti})});
    if (!d.birimler.deger())
        return yukleniyorSatiri(u"Birimler getiriliyor…"_s);
    if (d.birimler.deger()->isEmpty())
        return aciklama(u"Bu yargı türünde birim bulunamadı."_s);
    // The second entry is the divider.
    QStringList kodlar{kurallar::tumBirimler, {}}, adlar{u"Tüm birimler"_s};
    for (const YargiBirimi& birim : *d.birimler.deger()) {
        kodlar.append(birim.kod);
        adlar.append(birim.ad);
    }
    auto* birimler =
        secici(u"Birim"_s, adlar, 0, [this, kodlar](int sira) { model_.birimSec(kodlar[sira]); });
    // The separator takes a position of its own, which brings names and codes into step. With
    // units A and B the codes are all, empty, A, B; the names all, A, B move to 0, 2, 3, so
    // choosing A gives 2 and finds its code.
    birimler->insertSeparator(1);
    // A unit that is not in this list gives -1, which means no choice in a combo box.
    birimler->setCurrentIndex(int(kodlar.indexOf(d.birimKod)));
    return birimler;
}

QWidget* AvukatDosyalarimIcerigi::listeDurumu() const
{
    const auto& d = model_.durum();
    // What was never stored may well be in the portal.
    if (model_.saklanan() && d.dosyalar.deger())
        return aciklama(u"Bu seçim için bu bilgisayarda saklanan dosya yok."_s);
    if (model_.cevrimdisi())
        return yukleniyorSatiri(u"Saklanan dosyalar okunuyor…"_s);
    // Reached only when neither a stored result nor being offline has decided the text, so the
    // sentences from here on speak of the portal.
    switch (d.dosyalar.durum()) {
    case DosyaDurumu::yukleniyor:
        // While units are searched one by one the pair gives the progress, such as (3/12);
        // otherwise the sentence has no numbers.
        return yukleniyorSatiri(
            d.tarama ? u"Birimler taranıyor (%1/%2)…"_s.arg(d.tarama->first).arg(d.tarama->second)
                     : u"Dosyalar UYAP'tan getiriliyor…"_s);
    case DosyaDurumu::bekliyor:
        // Cases may already be listed before anything was fetched; the text then asks for a
        // current list, not for a first one.
        return aciklama(model_.liste().isEmpty() ? u"Dosyaları görmek için “Dosyaları getir”e basın."_s
                                                 : u"Güncel liste için “Dosyaları getir”e basın."_s);
    case DosyaDurumu::hata:
        return satirHatasi(d.dosyalar.ileti());
    case DosyaDurumu::hazir:
        break;
    }
    // Only `hazir` leaves the switch, so the value is read here without a check. If the list or a
    // unit is incomplete, the text speaks only of the part received and doesn't claim that there
    // are no cases.
    if (d.dosyalar.deger()->eksik || !d.eksikBirimler.isEmpty())
        return aciklama(u"UYAP listenin yalnız bir bölümünü gönderdi; o bölümde dosya yok."_s);
    return aciklama(u"%1 %2 dosyanız yok."_s.arg(d.birimKod == kurallar::tumBirimler ? u"Bu yargı türünde"_s
                                                                                     : u"Bu birimde"_s,
                                                 d.acik ? u"açık"_s : u"kapalı"_s));
}

} // namespace kovenar::arayuz
