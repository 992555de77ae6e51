/*
 * Shows the latest summary of the bulk download as a card with a button to pause or resume it. The
 * constructor looks up the downloader and starts one coroutine, which redraws the card for each
 * summary the stream delivers. The button just calls the downloader; the card changes when another
 * summary arrives.
 */
#include "Kovenar/Sayfalar/Arsiv/TopluIndirmeDurumSatiri.h"

#include "Kovenar/Kit/Kit.h"
#include "Kovenar/Model/ArayuzOrtami.h"
#include "KovenarHizmetler/Arsivli/YerelArsivHizmeti.h"

namespace kovenar::arayuz {

hizmet::TopluIndirici* indirici(const ArayuzOrtami& ortam)
{
    auto* arsiv = ortam.kaynakDeposu.servisler().arsiv();
    return arsiv ? &arsiv->indirici : nullptr;
}

QWidget* duraklatDevamDugmesi(hizmet::TopluIndirici& indirici, const hizmet::IndirmeOzeti& ozet)
{
    if (!ozet.bitmedi())
        return nullptr;
    // Neither finished nor running: what is left can be resumed.
    if (ozet.suruyor())
        return dugme(u"Duraklat"_s, [&indirici] { indirici.duraklat(); });
    return dugme(u"Devam"_s, [&indirici] { indirici.devamEt(); });
}

TopluIndirmeDurumSatiri::TopluIndirmeDurumSatiri(const ArayuzOrtami& ortam)
{
    if (auto* kaynak = indirici(ortam))
        kapsam_.baslat(izle(*kaynak));
    else
        hide();
}

Gorev<void> TopluIndirmeDurumSatiri::izle(hizmet::TopluIndirici& indirici)
{
    auto akis = indirici.ozetAkisi();
    // Two optionals are nested here: an empty outer one ends the loop, an empty inner one means
    // there is no download and hides the row.
    while (const auto gelen = co_await akis.sonraki()) {
        const auto& ozet = *gelen;
        if (ozet)
            goster(dikey(0, {kartYuzeyi(yatay(14, {simgeGorunumu(u"arrow.down.doc"_s, 22, altinRengi),
                                                   pay(dikey(4, {etiketMetni(u"Evrak indirme"_s, altinYazisi),
                                                                 metin(ozet->metin())})),
                                                   duraklatDevamDugmesi(indirici, *ozet)}))}));
        // Without a parent it would open as a window; its layout will show it.
        if (parentWidget() || !ozet)
            setVisible(ozet.has_value());
    }
}

} // namespace kovenar::arayuz
