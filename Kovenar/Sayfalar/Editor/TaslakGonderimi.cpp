/*
 * Shows the approval and filing pane for the editor's draft once the draft is saved. ac() starts
 * kaydetVeAc(), which saves through the shared model, builds or refreshes the pane and only then
 * emits gorunurlukDegisti(true). Whoever listens has to do the showing, as nothing here changes
 * the widget's visibility. modelDegisti() hands later changes of the draft to the pane, or drops
 * the pane and goes back when the model has no draft.
 */
#include "Kovenar/Sayfalar/Editor/TaslakGonderimi.h"

#include "Kovenar/Kit/Kit.h"
#include "Kovenar/Sayfalar/Taslak/GonderimBolumu.h"
#include "Kovenar/Sayfalar/Taslak/TaslakAyrintiBolmesi.h"

namespace kovenar::arayuz {

TaslakGonderimi::TaslakGonderimi(const ArayuzOrtami& ortam, BelgeEditoruModeli& model)
    : ortam_(ortam)
    , model_(model)
    , icerik_(new Bolge)
{
    auto* ust = yatay(12, {pay(baslik(u"Onay ve gönderim"_s, Yazi::baslik)),
                           dugme(u"Belgeye dön"_s, [this] { belgeyeDon(); })});
    setLayout(dikey(0, {zemin(kartRengi, kenarli({18, 10, 14, 10}, ust)), ayirici(), pay(icerik_)}));
    connect(&model, &BelgeEditoruModeli::degisti, this, &TaslakGonderimi::modelDegisti);
}

void TaslakGonderimi::ac()
{
    // A second call while a save is still running does nothing.
    if (kapsam_.bos())
        kapsam_.baslat(kaydetVeAc());
}

bool TaslakGonderimi::gonderiyor() const
{
    const auto* bolum = findChild<GonderimBolumu*>();
    return bolum && bolum->gonderiyor();
}

Gorev<void> TaslakGonderimi::kaydetVeAc()
{
    model_.bildirimAyarla({});
    co_await model_.kaydet(false);
    if (!model_.taslak() || model_.catisma())
        co_return;
    if (model_.kayit() != BelgeEditoruModeli::KayitDurumu::kaydedildi) {
        model_.bildirimAyarla(u"Son değişiklikleriniz kaydedilmeden taslak onaylanamaz."_s);
        co_return;
    }
    // The pane stays, with what it has to say of a filing.
    if (bolme_) {
        bolme_->metniOkundu(*model_.taslak());
        bolme_->yenile();
    } else {
        bolme_ = new TaslakAyrintiBolmesi(
            ortam_, model_.taslak()->id, model_.taslak(),
            [this](const Taslak&, const TaslakBildirimi&) { belgeyeDon(); }, [](const Taslak&) {});
        icerik_->goster(dikey(0, {pay(bolme_)}));
        bolme_->metniOkundu(*model_.taslak());
    }
    Q_EMIT gorunurlukDegisti(true);
}

void TaslakGonderimi::modelDegisti()
{
    if (!bolme_)
        return;
    if (model_.taslak()) {
        bolme_->listedeki(*model_.taslak());
        return;
    }
    // Cleared as well as taken off the screen, so that the next ac() builds a new pane for the
    // draft the model then has.
    bolme_ = nullptr;
    icerik_->goster(dikey(0, {}));
    belgeyeDon();
}

void TaslakGonderimi::belgeyeDon()
{
    Q_EMIT gorunurlukDegisti(false);
}

} // namespace kovenar::arayuz
