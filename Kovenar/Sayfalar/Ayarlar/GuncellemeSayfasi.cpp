/*
 * Shows how an update check goes, from checking to ready or failed. The updater holds the whole
 * state: each of its signals makes goster() build the content anew from the current phase, and the
 * page keeps nothing of its own. The page needs the updater to outlive it.
 */
#include "Kovenar/Sayfalar/Ayarlar/GuncellemeSayfasi.h"

#include "Kovenar/Kit/Kit.h"
#include "Kovenar/Model/Guncelleyici.h"

namespace kovenar::arayuz {

GuncellemeSayfasi::GuncellemeSayfasi(Guncelleyici& guncelleyici, QWidget* ust)
    : SayfaPenceresi(ust, 420)
    , guncelleyici_(guncelleyici)
    , bolge_(new Bolge)
{
    setAccessibleName(u"Güncellemeler"_s);
    icerikAyarla(dikey(8, {baslik(accessibleName(), Yazi::bolmeBasligi), bolge_}));
    connect(&guncelleyici, &Guncelleyici::degisti, this, &GuncellemeSayfasi::goster);
    goster();
}

Oge GuncellemeSayfasi::durum() const
{
    const QString& yeni = guncelleyici_.yeniSurum();
    switch (guncelleyici_.asama()) {
    case Guncelleyici::Asama::denetleniyor:
        return yukleniyorSatiri(u"Güncellemeler denetleniyor…"_s);
    case Guncelleyici::Asama::guncel:
        return aciklama(u"Kovenar güncel (%1)."_s.arg(uygulamaSurumu()), Yazi::govde);
    case Guncelleyici::Asama::indiriliyor:
        return yukleniyorSatiri(u"Kovenar "_s + yeni + u" indiriliyor… %"_s +
                                QString::number(guncelleyici_.yuzde()));
    case Guncelleyici::Asama::hazir:
        return aciklama(u"Kovenar %1 hazır. Şimdi yeniden başlatmazsanız çıkarken kurulur."_s.arg(yeni),
                        Yazi::govde);
    // This phase has no view of its own. It leaves the switch and is shown as an error note with
    // the updater's message.
    case Guncelleyici::Asama::bos:
        break;
    }
    return notKutusu(NotKutusu::Tur::hata, guncelleyici_.hata().value_or(QString()));
}

void GuncellemeSayfasi::goster()
{
    // The page closes before the installation starts, since that is to restart the application.
    const auto kur = [this] {
        accept();
        guncelleyici_.simdiKur();
    };
    // "Kapat" keeps its place when the update gets ready: a hand may be on its way there.
    auto* yenidenBaslat = guncelleyici_.guncellemeHazir() ? birincilDugme(u"Yeniden başlat"_s, kur) : nullptr;
    // Given without values to compare, so that every signal redraws it; the percentage changes
    // while the phase stays the same.
    bolge_->goster(
        dikey(24, {durum(), yatay(8, {esnek(), yenidenBaslat,
                                      dugme(u"Kapat"_s, [this] { reject(); }, {.boy = Boy::buyuk})})}));
}

} // namespace kovenar::arayuz
