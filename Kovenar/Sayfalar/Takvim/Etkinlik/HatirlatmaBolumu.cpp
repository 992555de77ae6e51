/*
 * Edits the form's list of reminder texts as rows with a selector each. Changes go through
 * degistir(), which writes to the model, rebuilds the rows only if their number no longer matches
 * the list, and then shows or hides the row for adding.
 */
#include "Kovenar/Sayfalar/Takvim/Etkinlik/HatirlatmaBolumu.h"

#include "Kovenar/Kit/Kit.h"
#include "Kovenar/Sayfalar/Takvim/Etkinlik/EtkinlikModeli.h"
#include "Kovenar/Sayfalar/Takvim/Etkinlik/ZamanAlani.h"
#include "KovenarTemel/Metin/SayiOkuma.h"

namespace kovenar::arayuz {

namespace {

// Five reminders at most, and no further one while the last is still empty.
bool eklenebilir(const QStringList& hat)
{
    return hat.size() < 5 && (hat.isEmpty() || !hat.last().isEmpty());
}

} // namespace

HatirlatmaBolumu::HatirlatmaBolumu(EtkinlikModeli& model)
    : model_(model)
    , satirlar_(new Bolge)
{
    const auto satirEkle = [this] {
        degistir([](QStringList& hat) { hat.append(QString()); });
        odakla(seciciler_.size() - 1);
    };
    auto* ekleyen = dugme(u"+ Hatırlatma ekle"_s, satirEkle, {.tur = DugmeTuru::baglanti, .boy = Boy::kucuk});
    ekleSatiri_ = kutu(yatay(8, {satirEtiketi({}), ekleyen, esnek()}));
    satirlariKur();
    auto* nereden =
        aciklama(u"Bu bilgisayar hatırlatmaz; telefonunuza gelmesi için “Telefon takvimine bağla”yı açın."_s,
                 Yazi::dipnot);
    setLayout(dikey(6, {satirlar_, ekleSatiri_, nereden}));
    ekleSatiri_->setVisible(eklenebilir(model.f().hat));
}

void HatirlatmaBolumu::degistir(const std::function<void(QStringList&)>& islem)
{
    model_.degistir([&](EtkinlikFormu& f) { islem(f.hat); });
    // Another choice in a row keeps the count, so the selector in use survives its own callback.
    if (seciciler_.size() != model_.f().hat.size())
        satirlariKur();
    ekleSatiri_->setVisible(eklenebilir(model_.f().hat));
}

void HatirlatmaBolumu::odakla(qsizetype sira)
{
    // Removing the last of three rows asks for index 2, and min(2, 1) focuses the new last row.
    // There must be at least one row, which the removal below preserves.
    seciciler_[std::min(sira, seciciler_.size() - 1)]->setFocus();
}

void HatirlatmaBolumu::satirlariKur()
{
    // satir() appends one selector a row, so the list has to start empty for its indexes to match
    // those of the reminders.
    seciciler_.clear();
    QList<Oge> satirlar;
    for (qsizetype sira = 0; sira < model_.f().hat.size(); ++sira)
        satirlar.append(satir(sira));
    satirlar_->goster(dikey(6, satirlar));
}

QLayout* HatirlatmaBolumu::satir(qsizetype sira)
{
    const QString deger = model_.f().hat[sira];
    auto secenekler = hatirlatmaSecenekleri();
    QStringList yazilar, degerler;
    // A stored number of minutes that isn't offered becomes a choice of its own, so the row can
    // show it. Other unknown text isn't added, and indexOf() below gives -1 for it.
    if (const auto dakika = katiTamsayi(deger);
        dakika && !std::ranges::count(secenekler, deger, &HatirlatmaSecenegi::deger))
        secenekler.append({deger, hatirlatmaEtiketi(*dakika)});
    for (const HatirlatmaSecenegi& aday : std::as_const(secenekler)) {
        yazilar.append(aday.etiket);
        degerler.append(aday.deger);
    }
    const auto secildi = [this, sira, degerler](int secim) {
        degistir([&](QStringList& hat) {
            if (sira < hat.size())
                hat[sira] = degerler[secim];
        });
    };
    const auto kaldir = [this, sira] {
        degistir([sira](QStringList& hat) {
            if (sira < hat.size() && hat.size() > 1)
                hat.removeAt(sira);
        });
        odakla(sira);
    };
    seciciler_.append(secici(u"Hatırlatma"_s, yazilar, int(degerler.indexOf(deger)), secildi));
    return yatay(
        8, {satirEtiketi(sira == 0 ? u"Hatırlatma"_s : QString()), seciciler_.last(),
            model_.f().hat.size() > 1 ? simgeDugmesi(u"xmark"_s, u"Hatırlatmayı kaldır"_s, kaldir) : nullptr,
            esnek()});
}

} // namespace kovenar::arayuz
