/*
 * Puts together the case-law search page: a query field, a mode picker, a search button, the
 * filter, and a region that holds either the start view or the results beside their details. The
 * inputs write to the model, and Return and the button both start its search. Model changes come
 * back through `goster`, which updates the button and swaps the region's content.
 */
#include "Kovenar/Sayfalar/Ictihat/IctihatEkrani.h"

#include "Kovenar/Kit/Kit.h"
#include "Kovenar/Model/ModelAlani.h"
#include "Kovenar/Sayfalar/Ictihat/IctihatGirisi.h"
#include "Kovenar/Sayfalar/Ictihat/IctihatSonuclari.h"
#include "Kovenar/Sayfalar/Ictihat/IctihatSuzgeci.h"
#include "Kovenar/Sayfalar/Kaynak/KaynakAyrintiBolmesi.h"
#include "Kovenar/Sayfalar/Kaynak/KaynakDuzeni.h"

#include <QSplitter>

namespace kovenar::arayuz {

// The model comes from the environment's store rather than from the page. The other constructor
// does the whole setup, including a first `baslat`; this one adds another start for when the
// account is connected.
IctihatEkrani::IctihatEkrani(const ArayuzOrtami& ortam)
    : IctihatEkrani(ortam.modeller.al<IctihatModeli>(ortam.kaynakDeposu.servisler().kaynak(), ortam.saat))
{
    hesapBaglaninca(ortam.model, this, [this] { model_.baslat(); });
}

IctihatEkrani::IctihatEkrani(IctihatModeli& model)
    : model_(model)
    , ara_(dugme(u"Ara"_s, [this] { model_.ara(); }, {.tur = DugmeTuru::birincil}))
    , sag_(new Bolge)
{
    auto* sorgu = aramaAlani(IctihatMetinleri::sorguYertutucu());
    sorgu->setAccessibleName(u"İçtihat arama"_s);
    uzunlukSinirla(sorgu, 500);
    modeleBagla(sorgu, model_, &IctihatDurumu::sorgu);
    connect(sorgu, &QLineEdit::returnPressed, this, [this] { model_.ara(); });

    QStringList kipler;
    for (const auto kip : butunDegerler<AramaKipi>())
        kipler << kovenar::baslik(kip);
    // The row number is cast straight to `AramaKipi`, so its values must count up from 0 in the
    // order `butunDegerler` lists them.
    auto* kip = secici(u"Arama kipi"_s, kipler, int(model_.durum().kip),
                       [this](int sira) { model_.ata(&IctihatDurumu::kip, AramaKipi(sira)); });

    setLayout(kaynakSayfasi({pay(sorgu), kip, ara_}, new IctihatSuzgeci(model_), sag_));
    connect(&model_, &IctihatModeli::degisti, this, &IctihatEkrani::goster);
    goster();
    // Started after the connection above, so that changes made while starting reach `goster`.
    model_.baslat();
    acilincaOdaklan(sorgu);
}

void IctihatEkrani::goster()
{
    const IctihatDurumu& d = model_.durum();
    // Stands before the early return, because loading can begin and end without a change of view.
    ara_->mesgulAyarla(d.yukleniyor);
    // Stores the new value and compares the old one. While they are equal the current view stays,
    // and with it its selection and scroll position.
    if (std::exchange(giriste_, d.girisGorunur()) == d.girisGorunur())
        return;
    // The cast gives both branches one common pointer type, which the conditional operator needs.
    QWidget* icerik = d.girisGorunur() ? static_cast<QWidget*>(new IctihatGirisi(model_))
                                       : bolunmus({new IctihatSonuclari(model_), 320, 460},
                                                  {new KaynakAyrintiBolmesi(model_.ayrinti), 380, 520});
    sag_->goster(dikey(0, {pay(icerik)}));
}

} // namespace kovenar::arayuz
