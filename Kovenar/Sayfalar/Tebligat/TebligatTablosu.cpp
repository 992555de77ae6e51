/*
 * Shows one page of the notification list with a pager below it. The row widgets are made once, as
 * many as a page holds, and goster() fills, shows or hides them from the model's current page.
 * Clicks on rows and pager buttons go to the model, and the screen calls goster() again when the
 * model reports a change.
 */
#include "Kovenar/Sayfalar/Tebligat/TebligatTablosu.h"

#include "Kovenar/Kit/Kit.h"
#include "Kovenar/Sayfalar/Tebligat/TebligatSatiriGorunumu.h"
#include "Kovenar/Sayfalar/Tebligat/TebligatlarModeli.h"

namespace kovenar::arayuz {

TebligatTablosu::TebligatTablosu(TebligatlarModeli& model)
    : model_(model)
    , bosMetni_(aciklama({}))
    , bos_(kutu(dikey(0, {ayirici(), kenarli({14, 12, 14, 12}, dikey(0, {bosMetni_}))})))
    , aralikMetni_(aciklama({}, Yazi::dipnot))
    , sayfaMetni_(aciklama({}, Yazi::dipnot)->sarma())
{
    QList<Oge> kart{listeBasligi()};
    for (int i = 0; i < TebligatKutusu::sayfaBoyutu; ++i) {
        auto* satir = new TebligatSatiriGorunumu;
        // The row is asked at the time of the click, since the same widget shows other
        // notifications later.
        connect(satir, &QPushButton::clicked, this, [this, satir] { model_.satirAc(satir->satir()); });
        satir->hide();
        satirlar_ << satir;
        kart << satir;
    }
    const auto adim = [this](const QString& yazi, const QString& simge, int fark) {
        auto* yeni = dugme(yazi,
                           [this, fark] {
                               // The step is added to the page that the model has at the click,
                               // and the view then returns to the first row.
                               model_.sayfayaGit(model_.listeSayfasi().sayfa + fark);
                               gorunurYap(satirlar_.constFirst());
                           },
                           {.boy = Boy::kucuk, .simge = simge});
        yeni->setAccessibleName(yazi + u" sayfa"_s);
        return yeni;
    };
    onceki_ = adim(u"Önceki"_s, u"chevron.left"_s, -1);
    sonraki_ = adim(u"Sonraki"_s, u"chevron.right"_s, 1);
    // Puts the chevron after the word, so that it points onwards.
    sonraki_->setLayoutDirection(Qt::RightToLeft);
    setLayout(dikey(12, {new KartYuzeyi(dikey(0, kart << bos_), {}, {1, 1, 1, 1}),
                         yatay(8, {pay(aralikMetni_), onceki_, sayfaMetni_, sonraki_})}));
}

void TebligatTablosu::goster(qint64 simdi)
{
    const auto satirlar = model_.sayfaSatirlari();
    // Otherwise each row that is shown lays the card out again.
    QLayout* kart = bos_->parentWidget()->layout();
    kart->setEnabled(false);
    // Runs over the widgets, not the data. With 3 rows on the page, indexes 0 to 2 are filled,
    // index 2 is marked as the last, and the rest are hidden.
    for (qsizetype i = 0; i < satirlar_.size(); ++i) {
        if (i < satirlar.size()) {
            satirlar_[i]->ayarla(satirlar[i], simdi);
            satirlar_[i]->koseAyarla(false, i + 1 == satirlar.size());
        }
        satirlar_[i]->setVisible(i < satirlar.size());
    }
    bosMetni_->setText(TebligatKutusu::bosListeMetni(model_.filtreli(), model_.baglanti().uetsBagli()));
    bos_->setVisible(satirlar.isEmpty());
    kart->setEnabled(true);
    // The changes made while the layout was off are laid out together now.
    kart->invalidate();

    const ListeSayfasi sayfa = model_.listeSayfasi();
    const auto not_ = model_.kaynaklar().canliSayiMetni();
    aralikMetni_->setText(sayfa.aralikMetni() + (not_ ? u" · "_s + *not_ : QString()));
    sayfaMetni_->setText(sayfa.sayfaMetni());
    // A disabled button would pass the focus, and the next Return, to whatever comes after it.
    if ((onceki_->hasFocus() && !sayfa.oncekiVar()) || (sonraki_->hasFocus() && !sayfa.sonrakiVar()))
        setFocus(Qt::OtherFocusReason);
    onceki_->setEnabled(sayfa.oncekiVar());
    sonraki_->setEnabled(sayfa.sonrakiVar());
}

} // namespace kovenar::arayuz
