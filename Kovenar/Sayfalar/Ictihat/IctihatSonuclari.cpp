/*
 * Shows the answer held by the model: summary, sort order, result card and pager, with boxes for
 * errors and stale results. Sorting, paging and selecting only call the model; its degisti signal
 * leads back to goster(). That method compares the new state with the copies in gosterilenYanit_
 * and gosterilenHata_, so the list is rebuilt and scrolled to the top only for a different answer,
 * while visibility is set on every call.
 */
#include "Kovenar/Sayfalar/Ictihat/IctihatSonuclari.h"

#include "Kovenar/Kit/Kit.h"
#include "Kovenar/Kit/Tema/Erisilebilirlik.h"
#include "Kovenar/Sayfalar/Kaynak/KaynakDuzeni.h"
#include "Kovenar/Sayfalar/Kaynak/SonucKarti.h"

#include <QScrollBar>

namespace kovenar::arayuz {

IctihatSonuclari::IctihatSonuclari(IctihatModeli& model)
    : model_(model)
    , hata_(new Bolge)
    , liste_(new Bolge)
    , ozet_(aciklama({}))
    , sayfa_(aciklama({}, Yazi::dipnot)->sarma())
    , araniyor_(yukleniyorSatiri(u"Aranıyor…"_s))
    , eski_(eskiSonucNotu())
{
    haberOlsun(ozet_);
    ust_ = ustuKur();
    sayfalayici_ = sayfalayiciyiKur();
    alan_ = new KaydirmaAlani(kutu(kenarli(
        {18, 16, 18, 18}, dikey(12, {hata_, eski_, ust_, liste_, sayfalayici_, araniyor_, esnek()}))));
    setLayout(dikey(0, {pay(alan_)}));
    connect(&model_, &IctihatModeli::degisti, this, &IctihatSonuclari::goster);
    goster();
}

QWidget* IctihatSonuclari::ustuKur()
{
    // The selector reports a position that is cast straight to the enum, so butunDegerler() must
    // list the values in the order of their numbers, starting at 0.
    QStringList adlar;
    for (const auto siralama : butunDegerler<IctihatSiralamasi>())
        adlar << kovenar::baslik(siralama);
    return kutu(yatay(8, {pay(ozet_), secici(u"Sıralama"_s, adlar, int(model_.durum().siralama),
                                             [this](int sira) { model_.sirala(IctihatSiralamasi(sira)); })}));
}

QWidget* IctihatSonuclari::sayfalayiciyiKur()
{
    const auto adim = [this](const QString& yazi, const QString& simge, int fark) {
        // The page is read at the click, not when the button is made: with page 3 on show, Sonraki
        // asks for page 4. value() throws without an answer, but the pager is hidden then.
        return dugme(yazi, [this, fark] { model_.ara(int(gosterilenYanit_.value().sayfa + fark)); },
                     {.boy = Boy::kucuk, .simge = simge});
    };
    onceki_ = adim(u"Önceki"_s, u"chevron.left"_s, -1);
    sonraki_ = adim(u"Sonraki"_s, u"chevron.right"_s, 1);
    // Puts the arrow behind the text.
    sonraki_->setLayoutDirection(Qt::RightToLeft);
    return kutu(yatay(10, {esnek(), onceki_, sayfa_, sonraki_, esnek()}));
}

void IctihatSonuclari::goster()
{
    const IctihatDurumu& d = model_.durum();
    // Only a new error builds a new box. A cleared error is also stored, so the same error counts
    // as new when it comes back after a further attempt.
    if (std::exchange(gosterilenHata_, d.hata) != d.hata && d.hata) {
        hata_->goster(
            dikey(0, {islemHatasiKutusu(*d.hata, [this] { model_.ata(&IctihatDurumu::hata, {}); })}));
        alan_->verticalScrollBar()->setValue(0);
    }
    // "Sonuç bulunamadı." was the answer to the question before.
    const bool yanitVar = d.yanit && !(d.yukleniyor && d.yanit->toplam == 0);
    // Must be set before liste() runs, because that announces this label.
    ozet_->setText(yanitVar ? d.yanit->ozetMetni() : QString());
    if (std::exchange(gosterilenYanit_, d.yanit) != d.yanit) {
        liste_->goster(liste());
        alan_->verticalScrollBar()->setValue(0);
    }
    hata_->setVisible(d.hata.has_value());
    eski_->setVisible(yanitVar && d.yanitEski);
    ust_->setVisible(d.yanit.has_value());
    liste_->setVisible(yanitVar);
    araniyor_->setVisible(d.yukleniyor && !yanitVar);
    if (kart_)
        kart_->seciliAyarla(d.seciliSonuc);
    sayfalayiciyiGoster();
}

QLayout* IctihatSonuclari::liste()
{
    // Stays null when there is no answer or no row, and goster() then skips the selection.
    kart_ = nullptr;
    if (!gosterilenYanit_)
        return dikey(0, {});
    const IctihatYaniti& yanit = *gosterilenYanit_;
    // When the constructor calls goster() the page is not visible yet, so an answer already in the
    // model is not announced.
    if (ozet_->isVisible())
        haberVer(ozet_);
    QList<SonucKarti::Satir> satirlar;
    for (const IctihatSonucu& sonuc : yanit.sonuclar)
        satirlar.append({sonuc.id, sonuc.kunye, sonuc.altSatir(), sonuc.ozet, sonuc.skorMetni()});
    if (!satirlar.isEmpty()) {
        kart_ = new SonucKarti(satirlar, u"Künyeyi kopyala"_s);
        connect(kart_, &SonucKarti::secildi, &model_, &IctihatModeli::sonucSec);
    }
    return dikey(12, {yanit.uyari ? notKutusu(NotKutusu::Tur::uyari, *yanit.uyari) : nullptr,
                      yanit.toplam == 0 ? aciklama(yanit.bosSonucIpucu()) : nullptr, kart_});
}

void IctihatSonuclari::sayfalayiciyiGoster()
{
    const IctihatDurumu& d = model_.durum();
    const qint64 sayfa = d.yanit ? d.yanit->sayfa : 0;
    const int son = d.yanit ? d.yanit->sayfaSayisi() : 0;
    // The next page's first row is then one Tab away.
    if (d.yukleniyor && (onceki_->hasFocus() || sonraki_->hasFocus()))
        liste_->setFocus(Qt::OtherFocusReason);
    // It would turn the pages of the question that failed.
    sayfalayici_->setVisible(son >= 2 && !d.yanitEski);
    sayfa_->setText(u"%1 / %2"_s.arg(sayfa).arg(son));
    // Comes after the focus has been moved above, since Qt takes the focus from a button that is
    // disabled. On page 1 of 3 only Sonraki is enabled, on page 3 of 3 only Önceki.
    onceki_->setEnabled(!d.yukleniyor && sayfa >= 2);
    sonraki_->setEnabled(!d.yukleniyor && sayfa < son);
}

} // namespace kovenar::arayuz
