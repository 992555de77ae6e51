/*
 * Fills the card of the upload button according to the synchronisation's state: a reason why it
 * can't run, an offer to start it, or its details with controls. A changed summary calls `goster`
 * with whether uploads are running, while the card's content comes from `icerik`, through the
 * function handed to the base class. The buttons only call the cloud service; what they show
 * follows from the summary.
 */
#include "Kovenar/Sayfalar/Bulut/BulutaYukleDugmesi.h"

#include "Kovenar/Kit/Kit.h"
#include "Kovenar/Sayfalar/Arsiv/GeriSayim.h"
#include "Kovenar/Sayfalar/Arsiv/IlerlemeCubugu.h"
#include "KovenarHizmetler/Arsivli/YerelArsivHizmeti.h"
#include "KovenarTemel/Metin/BoyutMetni.h"

namespace kovenar::arayuz {

using Durum = hizmet::BulutOzeti::Durum;

Oge kotaCubugu(const std::optional<BulutSunucuDurumu>& sunucu)
{
    // No server state, no quota and a quota of 0 all count as none, which also keeps the division
    // below from dividing by zero.
    const qint64 kota = sunucu ? sunucu->kotaBayt.value_or(0) : 0;
    if (kota < 1)
        return nullptr;
    const qint64 dolu = sunucu->kullanilanBayt.value_or(0);
    // 90 of 100 still has the normal colour, 91 of 100 the warning colour. The bar stops at the
    // quota, but the text doesn't: 120 of 100 gives a full bar and the true amounts.
    const Renk renk = double(dolu) / double(kota) > 0.9 ? uyariRengi : markaRengi;
    return dikey(4,
                 {new IlerlemeCubugu(u"Bulut arşiv kotası"_s, std::min(dolu, kota), kota, renk),
                  aciklama(u"%1 / %2 kullanılıyor"_s.arg(boyutMetni(dolu), boyutMetni(kota)), Yazi::dipnot)});
}

BulutaYukleDugmesi::BulutaYukleDugmesi(const ArayuzOrtami& ortam)
    : ArkaPlanIsDugmesi(u"icloud.and.arrow.up"_s, u"Buluta yükle"_s,
                        [this] {
                            return dikey(10, {etiketMetni(u"Bulut arşiv"_s, altinYazisi), icerik()});
                        })
    , ozet_(ortam, [this] { goster(ozet_.yukleniyor()); })
{
    goster(ozet_.yukleniyor());
}

Oge BulutaYukleDugmesi::icerik()
{
    if (ozet_->durum == Durum::hazirDegil)
        return aciklama(ozet_.metin());
    if (ozet_->durum == Durum::kilitli)
        return dikey(10, {metin(ozet_->ileti), aciklama(bulutAciklamasi)});
    if (ozet_->durum != Durum::kapali)
        return ayrinti();
    auto* baslat = dugme(u"Buluta yüklemeyi başlat"_s, [this] { ozet_.arsiv->bulut.acikAyarla(true); },
                         {.tur = DugmeTuru::birincil});
    return dikey(10, {aciklama(bulutAciklamasi), aciklama(bulutSifrelemesi), baslat});
}

Oge BulutaYukleDugmesi::ayrinti()
{
    QList<Oge> ogeler{metin(ozet_.metin(), Yazi::aciklama)};
    // The whole is what is uploaded plus what waits: 30 and 70 give 30 of 100. If 50 more join the
    // queue, it is 30 of 150 and the bar goes back.
    if (ozet_.yukleniyor())
        ogeler << new IlerlemeCubugu(u"Buluta yükleme"_s, ozet_->yuklenen, ozet_->yuklenen + ozet_->kuyrukta)
               << aciklamaVarsa(ozet_->etkinlik.value_or(QString()), Yazi::dipnot);
    if (ozet_->durum == Durum::agBekliyor)
        ogeler << new GeriSayim(ozet_.saat, ozet_->sonrakiDeneme, u"Yeniden deneme:"_s);
    if (ozet_->sonHata && !ozet_.yukleniyor())
        ogeler << satirHatasi(u"Son hata: "_s + *ozet_->sonHata);
    return dikey(10, ogeler << kotaCubugu(ozet_->sunucu) << dugmeler());
}

Oge BulutaYukleDugmesi::dugmeler()
{
    auto* bulut = &ozet_.arsiv->bulut;
    // Stopping switches uploading off, while pausing leaves the switch alone.
    auto* durdur = dugme(u"Durdur"_s, [bulut] { bulut->acikAyarla(false); }, {.tur = DugmeTuru::tehlike});
    ipucuVer(durdur, u"Buluta yükleme kapanır; buluttaki veriler silinmez."_s);
    if (ozet_.yukleniyor())
        return yatay(12, {dugme(u"Duraklat"_s, [bulut] { bulut->duraklat(); }), durdur});
    // Only the word differs; each of the three calls `devamEt`.
    QString yazi = u"Başlat"_s;
    if (ozet_->durum == Durum::duraklatildi)
        yazi = u"Devam"_s;
    else if (ozet_->durum == Durum::agBekliyor || ozet_->durum == Durum::kotaDoldu)
        yazi = u"Yeniden dene"_s;
    return yatay(12, {dugme(yazi, [bulut] { bulut->devamEt(); }), durdur});
}

} // namespace kovenar::arayuz
