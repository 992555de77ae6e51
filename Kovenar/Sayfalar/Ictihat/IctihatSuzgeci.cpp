/*
 * Shows the filter column: a tick box for each listed court, the number of active filters, and the
 * remaining criteria with a button that searches. A click on a box goes to the model through
 * merciSec(), and degisti brings the new state back to goster(). There the previous state in
 * gosterilen_ decides which parts are rebuilt; the ticks are taken from the filter every time.
 */
#include "Kovenar/Sayfalar/Ictihat/IctihatSuzgeci.h"

#include "Kovenar/Kit/Kit.h"
#include "Kovenar/Sayfalar/Ictihat/IctihatAyrintiAlanlari.h"

namespace kovenar::arayuz {

IctihatSuzgeci::IctihatSuzgeci(IctihatModeli& model)
    : model_(model)
    , sayi_(new Bolge)
    , merciler_(new Bolge)
    , alanlar_(new IctihatAyrintiAlanlari(model, false))
    , tarihNotu_(aciklama(IctihatMetinleri::tarihNotu(), Yazi::dipnot))
{
    // The fixed height keeps the courts below in place when the filter count comes and goes.
    sayi_->setFixedHeight(22);
    auto* uygula = genis(dugme(u"Uygula"_s, [this] { model_.ara(); }, {.tur = DugmeTuru::birincil}));
    auto* sutun = dikey(16, {dikey(6, {sayi_, merciler_}), alanlar_,
                             yatay(6, {pay(uygula), suzgeciTemizleDugmesi(model_)}), tarihNotu_, esnek()});
    setLayout(dikey(0, {pay(new KaydirmaAlani(kutu(kenarli({16, 14, 16, 16}, sutun))))}));
    connect(&model_, &IctihatModeli::degisti, this, &IctihatSuzgeci::goster);
    goster();
}

void IctihatSuzgeci::goster()
{
    const IctihatDurumu& d = model_.durum();
    // Empty on the first run, which therefore builds both the heading and the court list.
    const auto onceki = std::exchange(gosterilen_, d);
    if (const int sayi = d.filtre.etkinSayisi(); !onceki || onceki->filtre.etkinSayisi() != sayi) {
        sayi_->goster(yatay(8, {pay(etiketMetni(u"Merci"_s)),
                                sayi ? hapEtiket(u"%1 süzgeç"_s.arg(sayi), markaRengi) : nullptr}));
    }
    if (!onceki || onceki->merciler != d.merciler || onceki->merciHatasi != d.merciHatasi)
        merciler_->goster(merciListesi());
    // Has to follow merciListesi(), which makes its boxes unticked. setChecked() does not emit
    // clicked, so this loop does not call merciSec() again.
    for (auto o = kutucuklar_.begin(); o != kutucuklar_.end(); ++o)
        o.value()->setChecked(d.filtre.merciler.contains(o.key()));
    // The start page has its own criteria and date note, so these are hidden as long as it is due.
    alanlar_->setVisible(!d.girisGorunur());
    tarihNotu_->setVisible(!d.girisGorunur());
}

QLayout* IctihatSuzgeci::merciListesi()
{
    const IctihatDurumu& d = model_.durum();
    // The old boxes are about to be replaced; after an error the hash stays empty and goster() has
    // nothing to tick.
    kutucuklar_.clear();
    if (d.merciHatasi) {
        return dikey(8, {satirHatasi(*d.merciHatasi),
                         dugme(u"Yeniden dene"_s, [this] { model_.baslat(); }, {.boy = Boy::kucuk})});
    }
    QList<Oge> gruplar;
    for (const auto& [grup, ad] : Merci::gruplar()) {
        QList<Oge> satirlar;
        for (const Merci& merci : d.merciler) {
            if (merci.grup != grup)
                continue;
            auto* kutucuk = onayKutusu(merci.ad, false);
            // A long name must not widen the column.
            kutucuk->setSizePolicy(QSizePolicy::Ignored, QSizePolicy::Fixed);
            ipucuVer(kutucuk, merci.ad);
            connect(kutucuk, &QCheckBox::clicked, this,
                    [this, anahtar = merci.anahtar](bool secili) { model_.merciSec(anahtar, secili); });
            // Courts that share a key each keep their box here and are ticked together.
            kutucuklar_.insert(merci.anahtar, kutucuk);
            satirlar << kutucuk;
        }
        if (!satirlar.isEmpty())
            gruplar << dikey(4, QList<Oge>{aciklama(ad, Yazi::dipnot)} + satirlar);
    }
    return dikey(12, gruplar);
}

} // namespace kovenar::arayuz
