/*
 * Shows the model's error and, below it, one row that is either the buttons of the form or the
 * question the model is asking. The buttons call kaydet, sil, zamanSec or soruyuKapat and change
 * nothing here themselves; the model answers with degisti, and goster compares its state with what
 * is on the screen. An answer often calls the same method that raised the question, and the model
 * knows from its soru that it has been asked.
 */
#include "Kovenar/Sayfalar/Takvim/Etkinlik/EtkinlikAltligi.h"

#include "Kovenar/Kit/Kit.h"

namespace kovenar::arayuz {

using Soru = EtkinlikModeli::Soru;

EtkinlikAltligi::EtkinlikAltligi(EtkinlikModeli& model, std::function<void()> kapat)
    : model_(model)
    , kapat_(std::move(kapat))
    , hataKutusu_(new Bolge)
    , satir_(new Bolge)
{
    setLayout(dikey(12, {hataKutusu_, ayirici(), satir_}));
    hataKutusu_->hide();
    connect(&model, &EtkinlikModeli::degisti, this, &EtkinlikAltligi::goster);
    goster();
}

void EtkinlikAltligi::goster()
{
    if (hata_ != model_.hata()) {
        hata_ = model_.hata();
        hataKutusu_->goster(dikey(0, {hata_.isEmpty() ? nullptr : notKutusu(NotKutusu::Tur::hata, hata_)}));
        hataKutusu_->setVisible(!hata_.isEmpty());
    }
    const Soru soru = model_.soru();
    // degisti also comes with each edit in the form. Comparing question and busy state keeps the
    // buttons, and the focus on them, until one of the two changes.
    const auto onceki = std::exchange(gosterilen_, std::pair(soru, model_.mesgul()));
    if (onceki == gosterilen_)
        return;
    // The last branch serves two questions, the scope of a save and the scope of a deletion.
    satir_->goster(soru == Soru::yok       ? eylemSatiri()
                   : soru == Soru::silOnay ? silmeOnayi()
                   : soru == Soru::yeniden ? yenidenSorusu()
                   : soru == Soru::zaman   ? zamanSorusu()
                                           : kapsamSorusu());
    // The builder of the row has just set ilkOdak_. The first row leaves the focus where it is,
    // and a busy one has a disabled main button that could not take it.
    if (onceki && !model_.mesgul())
        ilkOdak_->setFocus();
}

QLayout* EtkinlikAltligi::eylemSatiri()
{
    const bool etkin = !model_.mesgul();
    const QString yazi = !etkin ? u"Kaydediliyor…"_s : model_.etkinlik() ? u"Kaydet"_s : u"Ekle"_s;
    ilkOdak_ = birincilDugme(yazi, [this] { model_.kaydet(); }, {.etkin = etkin});
    auto* sil =
        model_.etkinlik()
            ? dugme(u"Sil"_s, [this] { model_.sil(); },
                    {.tur = DugmeTuru::tehlike, .boy = Boy::buyuk, .simge = u"trash"_s, .etkin = etkin})
            : nullptr;
    return yatay(8,
                 {ilkOdak_, dugme(u"Vazgeç"_s, kapat_, {.boy = Boy::buyuk, .etkin = etkin}), esnek(), sil});
}

// The model asks for the scope instead when one occurrence of a series is open, so a recurring
// event that gets here was opened as a whole series. The button calls sil() a second time, which
// now sends.
QLayout* EtkinlikAltligi::silmeOnayi()
{
    const QString soru =
        model_.etkinlik()->tekrar ? u"Tekrarlayan serinin tamamı silinsin mi?"_s : u"Etkinlik silinsin mi?"_s;
    ilkOdak_ = dugme(u"Vazgeç"_s, [this] { model_.soruyuKapat(); }, {.boy = Boy::buyuk});
    // The focus lands on this button, so its description brings the question to a screen reader.
    ilkOdak_->setAccessibleDescription(soru);
    auto* sil = dugme(u"Sil"_s, [this] { model_.sil(); },
                      {.tur = DugmeTuru::tehlike, .boy = Boy::buyuk, .etkin = !model_.mesgul()});
    return yatay(8, {pay(metin(soru)), sil, ilkOdak_});
}

// Saving again needs no scope here: the model has kept the one chosen before it asked.
QLayout* EtkinlikAltligi::yenidenSorusu()
{
    const QString soru = u"Etkinlik kaydedilmiş olabilir. Takvimde görünmüyorsa yeniden kaydedin."_s;
    ilkOdak_ = dugme(u"Vazgeç"_s, [this] { model_.soruyuKapat(); }, {.boy = Boy::buyuk});
    ilkOdak_->setAccessibleDescription(soru);
    return yatay(8, {pay(metin(soru)),
                     dugme(u"Yeniden kaydet"_s, [this] { model_.kaydet(); }, {.boy = Boy::buyuk}), ilkOdak_});
}

QLayout* EtkinlikAltligi::zamanSorusu()
{
    // Either choice saves at once; true first puts the calendar's time into the form.
    const auto secim = [this](const QString& yazi, bool takvimdeki) {
        return dugme(yazi, [this, takvimdeki] { model_.zamanSec(takvimdeki); }, {.boy = Boy::buyuk});
    };
    const QString soru = u"Hangisi kalsın?"_s;
    ilkOdak_ = dugme(u"Vazgeç"_s, [this] { model_.soruyuKapat(); }, {.boy = Boy::buyuk});
    ilkOdak_->setAccessibleDescription(soru);
    return yatay(8, {pay(metin(soru)), secim(u"Takvimdeki kalsın"_s, true),
                     secim(u"Yazdığımı kaydet"_s, false), ilkOdak_});
}

QLayout* EtkinlikAltligi::kapsamSorusu()
{
    const bool silme = model_.soru() == Soru::sil;
    const auto secim = [&](const QString& yazi, EtkinlikKapsami kapsam) {
        // The click comes after this method has returned, so the handler copies silme and kapsam,
        // while secim itself may refer to locals.
        return dugme(yazi + (silme ? u"sil"_s : u"değiştir"_s),
                     [this, silme, kapsam] { silme ? model_.sil(kapsam) : model_.kaydet(kapsam); },
                     {.boy = Boy::kucuk});
    };
    const QString soru = u"Bu tekrarlayan bir etkinlik. "_s +
                         (silme ? u"Neyi silmek istiyorsunuz?"_s : u"Değişiklik nereye uygulansın?"_s);
    ilkOdak_ =
        dugme(u"Vazgeç"_s, [this] { model_.soruyuKapat(); }, {.tur = DugmeTuru::yalin, .boy = Boy::kucuk});
    ilkOdak_->setAccessibleDescription(soru);
    return dikey(8, {yatay(8, {pay(metin(soru)), ilkOdak_}),
                     yatay(6, {secim(u"Yalnız bu etkinliği "_s, EtkinlikKapsami::bu),
                               secim(u"Bu ve sonrakileri "_s, EtkinlikKapsami::sonraki),
                               secim(u"Tüm seriyi "_s, EtkinlikKapsami::tum)})});
}

} // namespace kovenar::arayuz
