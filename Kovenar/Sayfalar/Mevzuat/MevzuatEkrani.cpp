/*
 * Puts the law filter, the query field, the law list, the work area and the detail pane on one
 * page and ties them to a shared MevzuatModeli. The fields are bound to the model's state, and the
 * button and Return start its search. Changes in the model or in its detail model come back
 * through goster(), which refreshes the few parts this page handles itself.
 */
#include "Kovenar/Sayfalar/Mevzuat/MevzuatEkrani.h"

#include "Kovenar/Kit/Kit.h"
#include "Kovenar/Model/ModelAlani.h"
#include "Kovenar/Sayfalar/Kaynak/KaynakAyrintiBolmesi.h"
#include "Kovenar/Sayfalar/Kaynak/KaynakDuzeni.h"
#include "Kovenar/Sayfalar/Mevzuat/KanunListesi.h"
#include "Kovenar/Sayfalar/Mevzuat/MevzuatIcerigi.h"
#include "KovenarAlan/Kaynak/MevzuatKurallari.h"

#include <QAction>
#include <QSplitter>

namespace kovenar::arayuz {

MevzuatEkrani::MevzuatEkrani(const ArayuzOrtami& ortam)
    : MevzuatEkrani(ortam.modeller.al<MevzuatModeli>(ortam.kaynakDeposu.servisler().kaynak(), ortam.saat))
{
    hesapBaglaninca(ortam.model, this, [this] { model_.kanunlariYukle(); });
}

MevzuatEkrani::MevzuatEkrani(MevzuatModeli& model)
    : model_(model)
    , sorgu_(aramaAlani({}))
    , ara_(dugme(u"Ara"_s, [this] { model_.ara(); }, {.tur = DugmeTuru::birincil}))
    , ayrinti_(new KaynakAyrintiBolmesi(model.ayrinti))
{
    auto* suzgec = aramaAlani(u"Kanun ara (ad, kısaltma, no)"_s);
    suzgec->setAccessibleName(u"Kanun süz"_s);
    suzgec->actions().constFirst()->setIcon(simge(u"line.3.horizontal.decrease"_s));
    suzgec->setFixedWidth(226);
    sorgu_->setAccessibleName(u"Mevzuat arama"_s);
    for (auto* alan : {suzgec, sorgu_})
        uzunlukSinirla(alan, 400);
    modeleBagla(suzgec, model_, &MevzuatDurumu::kanunSuzgeci);
    modeleBagla(sorgu_, model_, &MevzuatDurumu::sorgu);
    connect(sorgu_, &QLineEdit::returnPressed, &model_, &MevzuatModeli::ara);

    setLayout(kaynakSayfasi({suzgec, bosluk(9), pay(sorgu_), ara_}, new KanunListesi(model_),
                            bolunmus({new MevzuatIcerigi(model_), 340, 500}, {ayrinti_, 360, 460})));
    connect(&model_, &MevzuatModeli::degisti, this, &MevzuatEkrani::goster);
    connect(&model_.ayrinti, &KaynakAyrintiModeli::degisti, this, &MevzuatEkrani::goster);
    // The signals report only later changes, so the state the model already holds is shown here
    // once.
    goster();
    // The model may still hold the list from an earlier page; kanunlariYukle() then returns
    // without fetching it again.
    model_.kanunlariYukle();
    acilincaOdaklan(sorgu_);
}

void MevzuatEkrani::goster()
{
    sorgu_->setPlaceholderText(MevzuatKurallari::aramaIpucu(model_.durum().seciliKanun()));
    ara_->mesgulAyarla(model_.durum().yukleniyor());
    // The pane is visible only while the detail model has a source to show.
    ayrinti_->setVisible(model_.ayrinti.durum().ref.has_value());
}

} // namespace kovenar::arayuz
