/*
 * Shows the model's document in an editable field and keeps the selection in place when another
 * version is loaded. Before the load the old text and both ends of the selection are put aside;
 * after it surumUygula finds those places again in the new text. The field's lock follows the
 * model.
 */
#include "Kovenar/Sayfalar/Editor/DuzenlenebilirSayfa.h"

#include "Kovenar/Sayfalar/Editor/BelgeEditoruModeli.h"
#include "Kovenar/Sayfalar/Editor/GovdeMetni.h"

namespace kovenar::arayuz {

namespace {

// Where the words around a place stand by now: she goes on typing there, whatever has changed before it.
int yeniYeri(const QString& eski, int yer, const QString& yeni)
{
    constexpr int enAz = 8; // fewer letters stand anywhere
    // Wide surroundings are tried first, and both sides before one side alone. For place 50 in a
    // 90-letter text that got five letters in front, bas is 0, the whole old text is found at 5,
    // and the result is 5 + 50 - 0 = 55.
    for (const int cevre : {200, 40, enAz}) {
        for (const auto& [once, sonra] : {std::pair(cevre, cevre), {cevre, 0}, {0, cevre}}) {
            const int bas = std::max(yer - once, 0);
            const QString parca = eski.mid(bas, yer + sonra - bas);
            const qsizetype geride = yeni.lastIndexOf(parca, bas), ileride = yeni.indexOf(parca, bas);
            if (parca.size() < enAz || std::max(geride, ileride) < 0)
                continue;
            // The nearer match wins: with bas at 100, one at 90 beats one at 130.
            const bool gerisi = ileride < 0 || (geride >= 0 && bas - geride < ileride - bas);
            return int(gerisi ? geride : ileride) + yer - bas;
        }
    }
    // At the end of a shorter text, not before its first word.
    return std::min(yer, int(yeni.size()));
}

} // namespace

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
        eskiMetin_ = model_.depo().toRawText();
        secimBasi_ = alan()->textCursor().anchor();
        secimSonu_ = alan()->textCursor().position();
    });
    connect(&model, &BelgeEditoruModeli::yuklendi, this, &DuzenlenebilirSayfa::surumUygula);
    connect(static_cast<GovdeMetni*>(alan()), &GovdeMetni::yapistirmaUyarisi, &model,
            &BelgeEditoruModeli::bildirimAyarla);
    // The signals tell of later changes only, so the present state is applied here.
    kilitle();
    surumUygula();
    gercekBoyaSigdir();
}

void DuzenlenebilirSayfa::surumUygula()
{
    const QString yeni = model_.depo().toRawText();
    QTextCursor imlec(&model_.depo());
    imlec.setPosition(yeniYeri(eskiMetin_, secimBasi_, yeni));
    // The anchor has to be looked up before this, which empties the old text.
    imlec.setPosition(yeniYeri(std::exchange(eskiMetin_, {}), secimSonu_, yeni), QTextCursor::KeepAnchor);
    alan()->setTextCursor(imlec);
    sayfaAyarla(model_.sabit());
}

} // namespace kovenar::arayuz
