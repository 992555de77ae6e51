#include "Kovenar/Sayfalar/Editor/DuzenlenebilirSayfa.h"

#include "Kovenar/Sayfalar/Editor/BelgeEditoruModeli.h"
#include "Kovenar/Sayfalar/Editor/GovdeMetni.h"

namespace kovenar::arayuz {

DuzenlenebilirSayfa::DuzenlenebilirSayfa(BelgeEditoruModeli& model)
    : UdfSayfaKabi(new GovdeMetni(model.depo()), 28)
    , model_(model)
{
    const auto kilitle = [this] {
        if (alan()->isReadOnly() != model_.saltOkunur())
            alan()->setReadOnly(model_.saltOkunur());
    };
    connect(&model, &BelgeEditoruModeli::degisti, this, kilitle);
    connect(&model, &BelgeEditoruModeli::yuklenecek, this, [this] {
        secimBasi_ = alan()->textCursor().anchor();
        secimSonu_ = alan()->textCursor().position();
    });
    connect(&model, &BelgeEditoruModeli::yuklendi, this, &DuzenlenebilirSayfa::surumUygula);
    connect(static_cast<GovdeMetni*>(alan()), &GovdeMetni::yapistirmaUyarisi, &model,
            &BelgeEditoruModeli::bildirimAyarla);
    kilitle();
    surumUygula();
    gercekBoyaSigdir();
}

void DuzenlenebilirSayfa::surumUygula()
{
    // At the end of a shorter text, not before its first word: she may go on typing.
    const int son = model_.depo().characterCount() - 1;
    QTextCursor imlec(&model_.depo());
    imlec.setPosition(std::min(secimBasi_, son));
    imlec.setPosition(std::min(secimSonu_, son), QTextCursor::KeepAnchor);
    alan()->setTextCursor(imlec);
    sayfaAyarla(model_.sabit());
}

} // namespace kovenar::arayuz
