/*
 * Builds a dialog that names the notification, shows the warning and has `ac` as its one accepting
 * button; `vazgec` rejects and takes the focus at the end.
 */
#include "Kovenar/Sayfalar/Tebligat/AcmaSorusu.h"

#include "Kovenar/Kit/Kit.h"
#include "KovenarAlan/Tebligat/TebligatSatiri.h"

namespace kovenar::arayuz {

AcmaSorusu::AcmaSorusu(const UetsTebligati& t, QWidget* ust)
    : SayfaPenceresi(ust, 460)
{
    setAccessibleName(u"Tebligat açılsın mı?"_s);
    auto* ac = kasitliDugme(u"Aç (tebellüğ)"_s, [this] { accept(); }, {DugmeTuru::tehlike});
    auto* vazgec = birincilDugme(u"Vazgeç"_s, [this] { reject(); });
    const auto satir = [](const QString& ad, const std::optional<QString>& deger) {
        // A missing value gives null, so no label stands there alone.
        return deger ? aciklama(ad + *deger)->tekSatir() : nullptr;
    };
    // `merci` comes first, then `gonderen`, then `konu`: with `merci` unset and `gonderen` empty,
    // the subject is shown.
    const QString kimden = t.merci.value_or(t.gonderen.isEmpty() ? t.konu : t.gonderen);
    icerikAyarla(dikey(12, {baslik(accessibleName(), Yazi::bolmeBasligi),
                            dikey(2, {metin(kimden, Yazi::govdeOrta)->satirSiniri(3),
                                      satir(u"Esas: "_s, t.dosyaNo), satir(u"Barkod: "_s, t.barkod)}),
                            notKutusu(NotKutusu::Tur::uyari, TebligatKutusu::acmaUyarisi), bosluk(4),
                            yatay(8, {esnek(), ac, vazgec})}));
    vazgec->setFocus();
}

} // namespace kovenar::arayuz
