/*
 * Shows the signing queue and lets waiting entries be taken out. The list is rebuilt when
 * something other than the waiting times changes; those are written into the labels that liste()
 * kept in beklemeler_.
 */
#include "Kovenar/Sayfalar/Ortak/SiraKarti.h"

#include "Kovenar/Sayfalar/Ortak/OrtakParcalar.h"

namespace kovenar::arayuz {

SiraKarti::SiraKarti(OrtakImzaModeli& model)
    : model_(model)
    , bolge_(new Bolge)
{
    setLayout(dikey(0, {bolumKarti(u"list.bullet.clipboard"_s, u"İmza sırası"_s,
                                   u"Kart aynı anda tek imza atabilir; istekler geliş sırasıyla imzalanır."_s,
                                   dikey(0, {bolge_}))}));
    goster();
    connect(&model_, &OrtakImzaModeli::degisti, this, &SiraKarti::goster);
}

void SiraKarti::goster()
{
    const auto& hal = model_.durum();
    const auto isler = hal.sira && hal.sira->uzunluk > 0 ? hal.sira->tumIsler() : QList<OrtakSiraIsi>();
    auto suresiz = isler;
    // With the times set to zero, two refreshes that differ in seconds alone give equal tuples,
    // and the rows with their buttons stay.
    for (auto& is : suresiz)
        is.bekleme = 0;
    bolge_->goster(std::tuple(suresiz, hal.mesgul), [&] { return liste(isler); });
    // The index holds because liste() adds one label per entry in the same order, and a changed
    // number of entries changes the tuple.
    for (qsizetype i = 0; i < isler.size(); ++i)
        beklemeler_[i]->setText(isler[i].beklemeMetni());
}

QLayout* SiraKarti::liste(const QList<OrtakSiraIsi>& isler)
{
    beklemeler_.clear();
    if (isler.isEmpty())
        return dikey(0, {aciklama(u"Şu an bekleyen imza yok."_s)});
    QList<Oge> satirlar;
    for (const auto& is : isler) {
        auto* isaret = kutu(yatay(0, {is.sira == 0 ? Oge(simgeGorunumu(u"signature"_s))
                                                   : aciklama(u"%1."_s.arg(is.sira))->sarma()}));
        isaret->setFixedSize(24, 26);
        beklemeler_ << aciklama(is.beklemeMetni())->sarma();
        const auto cikar = [this, id = is.id] { model_.siradanCikar(id); };
        // Position 0 gets the signature mark and no button; position 2 shows "2." and can be taken
        // out.
        satirlar << yatay(10,
                          {isaret, pay(metin(is.baslik(), Yazi::aciklama)->tekSatir()), beklemeler_.last(),
                           is.sira < 1 ? nullptr
                                       : kucukDugme(u"Sıradan çıkar"_s, u"xmark"_s, DugmeTuru::duz,
                                                    !model_.durum().mesgul, cikar, is.baslik())});
    }
    return cizgiliListe(satirlar);
}

} // namespace kovenar::arayuz
