/*
 * Puts the list of drafts beside the detail pane of the chosen one. Both parts follow model_: its
 * change signal leads to ayrintiyiGoster(), which keeps the pane while the chosen id stays the
 * same and otherwise builds another. A draft requested through the application's model is selected
 * here and also fetched and opened in an editor window. Newer versions come back to the list
 * through the callback of listeyeBildiren().
 */
#include "Kovenar/Sayfalar/Taslak/OnayKutusuEkrani.h"

#include "Kovenar/Kit/Kit.h"
#include "Kovenar/Sayfalar/Taslak/TaslakAyrintiBolmesi.h"
#include "Kovenar/Sayfalar/Taslak/TaslakListesiBolmesi.h"

#include <QSplitter>

namespace kovenar::arayuz {

OnayKutusuEkrani::OnayKutusuEkrani(const ArayuzOrtami& ortam, TaslakAcici editordeAc)
    : ortam_(ortam)
    , editordeAc_(std::move(editordeAc))
    , model_(ortam.panelServisleri, ortam.saat)
    , ayrinti_(new Bolge)
{
    auto* liste = new TaslakListesiBolmesi(ortam.model, model_);
    liste->setMinimumWidth(360);
    liste->setMaximumWidth(480);
    ayrinti_->setMinimumWidth(420);
    auto* bolucu = new QSplitter;
    bolucu->setChildrenCollapsible(false);
    bolucu->setHandleWidth(1);
    bolucu->addWidget(liste);
    bolucu->addWidget(ayrinti_);
    // Extra width goes to the detail pane; the list stays between its limits of 360 and 480.
    bolucu->setStretchFactor(1, 1);
    bolucu->setSizes({380, 420});
    setLayout(dikey(0, {pay(bolucu)}));
    connect(&model_, &OnayKutusuModeli::degisti, this, &OnayKutusuEkrani::ayrintiyiGoster);
    connect(&ortam.model, &UygulamaModeli::degisti, this, &OnayKutusuEkrani::istenenTaslagiAl);
    // The signals tell only of later changes, so the present state and a request already waiting
    // are taken up here.
    ayrintiyiGoster();
    istenenTaslagiAl();
}

void OnayKutusuEkrani::ayrintiyiGoster()
{
    const auto& d = model_.durum();
    const auto secili = model_.secili();
    // Rebuilding the pane at each refresh of the list would lose what was typed in its form, so
    // the same draft only gets its newer row.
    if (bolme_ && bolme_->id() == d.seciliId) {
        if (secili)
            bolme_->listedeki(*secili);
        return;
    }
    bolme_ = d.seciliId
                 ? new TaslakAyrintiBolmesi(ortam_, *d.seciliId, secili, editordeAc_, listeyeBildiren())
                 : nullptr;
    QWidget* gorunum = bolme_;
    if (!gorunum)
        gorunum = d.taslaklar ? ortaMesaj(u"tray"_s, u"Taslak seçilmedi"_s,
                                          u"Ayrıntısını görmek için soldan bir taslak seçin."_s)
                              : panelYukleniyor(u"Taslaklar yükleniyor…"_s);
    ayrinti_->goster(dikey(0, {pay(gorunum)}));
}

// From the event loop: the caller may be in the middle of showing the draft, or outlive the page.
TaslakBildirimi OnayKutusuEkrani::listeyeBildiren()
{
    // The pointer is tested when the event runs, as the page may be gone by then.
    return [model = QPointer(&model_)](const Taslak& taslak) {
        anaDongude([model, taslak] {
            if (model)
                model->guncelle(taslak);
        });
    };
}

void OnayKutusuEkrani::istenenTaslagiAl()
{
    // A link that asks for a draft chooses the editor's page, and this one is on its way out.
    const auto id = *ortam_.model.istenenTaslak;
    if (!id || *ortam_.model.secilenSayfa == Sayfa::udfEditoru)
        return;
    // The request is taken back before it is acted on, so that a further change signal doesn't
    // open the draft again. id is a copy and outlasts this.
    ortam_.model.istenenTaslak.ata(std::nullopt);
    model_.sec(*id);
    kapsam_.baslat(getirVeAc(*id));
}

Gorev<void> OnayKutusuEkrani::getirVeAc(QString id)
{
    try {
        editordeAc_((co_await ortam_.panelServisleri.taslakAyrintisi(id)).taslak, listeyeBildiren());
    } catch (const KovenarHatasi&) {
        // The detail pane tells why.
    }
}

} // namespace kovenar::arayuz
