/*
 * Shows the decision or article that the model holds, rebuilding no more than a change needs.
 * goster() compares the new state with the last one shown: changed content builds header, body and
 * note afresh, while a change in the similar decisions alone replaces the footer under the text.
 * The build methods read the copy in gosterilen_, so goster() sets that first. The close, retry
 * and similar-decision buttons call the model, whose signal leads back to goster().
 */
#include "Kovenar/Sayfalar/Kaynak/KaynakAyrintiBolmesi.h"

#include "Kovenar/Kit/Kit.h"
#include "Kovenar/Kit/Tema/Erisilebilirlik.h"
#include "Kovenar/Sayfalar/Kaynak/MetinDugmesi.h"
#include "Kovenar/Sayfalar/Kaynak/UzunMetin.h"
#include "KovenarAlan/Kaynak/MevzuatKurallari.h"

namespace kovenar::arayuz {

namespace {

// Without what changes while the text is being read.
KaynakAyrintisi ozu(KaynakAyrintisi ayrinti)
{
    ayrinti.benzer.clear();
    ayrinti.kopyalandi = false;
    return ayrinti;
}

} // namespace

KaynakAyrintiBolmesi::KaynakAyrintiBolmesi(KaynakAyrintiModeli& model)
    : model_(model)
    , bolge_(new Bolge)
{
    setLayout(dikey(0, {pay(zemin(kartRengi, dikey(0, {pay(bolge_)})))}));
    connect(&model_, &KaynakAyrintiModeli::degisti, this, &KaynakAyrintiBolmesi::goster);
    goster();
}

void KaynakAyrintiBolmesi::goster()
{
    const auto onceki = std::exchange(gosterilen_, model_.durum());
    // Nothing is stored before the first call, so that one builds the content. When only the
    // similar decisions have arrived, the text widget stays and the reader keeps the place in it.
    if (!onceki || ozu(*onceki) != ozu(*gosterilen_))
        bolge_->goster(bolme());
    else if (metin_ && onceki->benzer != gosterilen_->benzer)
        metin_->dipAyarla(dip());
    kopyaDugmesiniGoster();
}

QLayout* KaynakAyrintiBolmesi::bolme()
{
    // Both pointers belong to the content that is being replaced. ust() and govde() set them again
    // only when there is a text, so they must not keep their old values.
    kopyala_ = nullptr;
    metin_ = nullptr;
    if (!gosterilen_->ref) {
        return dikey(
            0, {pay(ortaMesaj(
                   u"doc.text.magnifyingglass"_s, u"Metin burada açılır"_s,
                   u"Listeden bir sonuç seçin; metni okuyun, künyesini ya da tamamını kopyalayın."_s))});
    }
    auto* alt = kenarli({16, 8, 16, 8}, dikey(0, {aciklama(KaynakMetinleri::bilgiNotu(), Yazi::dipnot)}));
    return dikey(0, {ust(), ayirici(), pay(govde()), ayirici(), alt});
}

QLayout* KaynakAyrintiBolmesi::ust()
{
    const KaynakAyrintisi& d = *gosterilen_;
    auto* tur = hapEtiket(d.ref->tur == KaynakRef::Tur::karar ? u"Karar"_s : u"Madde"_s, markaRengi);
    auto* kapat = simgeDugmesi(u"xmark"_s, u"Kapat"_s, [this] { model_.kapat(); });
    kapat->setShortcut(Qt::Key_Escape);
    auto* ad = baslik(d.baslik(), Yazi::kaynakBasligi)->secilebilir();
    if (d.metin())
        haberOlsun(ad);
    auto* basliklar = dikey(3, {ad, aciklamaVarsa(d.altBaslik().value_or(QString()), Yazi::dipnot)});
    auto* sutun = dikey(10, {yatay(10, {ustte(kenarli({0, 2, 0, 0}, dikey(0, {tur}))), pay(ustte(basliklar)),
                                        ustte(kapat)})});
    if (const auto yazi = d.metin()) {
        // Made without a label, which kopyaDugmesiniGoster() fills in at the end of goster().
        kopyala_ =
            dugme({}, [this] { model_.kunyeyiKopyala(); }, {.boy = Boy::kucuk, .simge = u"doc.on.doc"_s});
        ekle(sutun, yatay(6, {kopyala_, dugme(u"Metni kopyala"_s, [yazi] { panoyaYaz(*yazi); },
                                              {.boy = Boy::kucuk, .simge = u"doc.plaintext"_s})}));
    }
    return kenarli({16, 12, 12, 11}, sutun);
}

void KaynakAyrintiBolmesi::kopyaDugmesiniGoster()
{
    if (!kopyala_)
        return;
    const KaynakAyrintisi& d = *gosterilen_;
    kopyala_->yaziAyarla(d.kopyalandi ? u"Kopyalandı"_s : d.karar ? u"Künyeyi kopyala"_s : u"Atfı kopyala"_s);
    kopyala_->setIcon(d.kopyalandi ? simge(u"checkmark"_s, basariRengi) : simge(u"doc.on.doc"_s));
}

QWidget* KaynakAyrintiBolmesi::govde()
{
    const KaynakAyrintisi& d = *gosterilen_;
    if (const auto yazi = d.metin()) {
        metin_ = new UzunMetin(*yazi, d.isabetler);
        metin_->dipAyarla(dip());
        return metin_;
    }
    // The reference is copied, as gosterilen_ may hold another state by the time of the click; the
    // hits are read from the model then.
    const auto yenidenDene = [this, ref = *d.ref] { model_.ac(ref, model_.durum().isabetler); };
    auto* ileti = d.hata ? panelHataGorunumu(*d.hata, yenidenDene) : yukleniyorSatiri(u"Yükleniyor…"_s);
    return kutu(kenarli({24, 18, 24, 18}, dikey(0, {ileti, esnek()})));
}

QWidget* KaynakAyrintiBolmesi::dip()
{
    const KaynakAyrintisi& d = *gosterilen_;
    // An article has no footer, and neither has a complete decision without similar ones. Null
    // also takes an earlier footer away in dipAyarla().
    if (!d.karar || (!d.karar->kisaltildi && d.benzer.isEmpty()))
        return nullptr;
    QList<Oge> ogeler;
    if (d.karar->kisaltildi)
        ogeler << notKutusu(NotKutusu::Tur::bilgi, KaynakMetinleri::girisNotu()) << bosluk(12);
    if (!d.benzer.isEmpty())
        ogeler << ayirici() << bosluk(10) << baslik(u"Benzer kararlar"_s);
    for (const BenzerKarar& benzer : d.benzer) {
        // The id is copied because the list it comes from is replaced with the next state. The
        // hits go along, so the same words are marked in the decision that opens.
        ogeler << new MetinDugmesi(benzer.kunye, Yazi::aciklama, markaRengi, [this, id = benzer.id] {
            model_.ac({KaynakRef::Tur::karar, id}, model_.durum().isabetler);
        });
    }
    return kutu(dikey(4, ogeler));
}

} // namespace kovenar::arayuz
