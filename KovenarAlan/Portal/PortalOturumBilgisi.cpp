/*
 * Reads the logged-in person from an answer whose fields stand either at the top or under `data`.
 * Without a number that `sahipOku` accepts there is no person, but a missing name is allowed.
 */
#include "KovenarAlan/Portal/PortalOturumBilgisi.h"

#include "KovenarAlan/Json/JSONOkuma.h"
#include "KovenarAlan/Portal/AvukatDosyaAyristirici.h"

namespace kovenar {

using AvukatDosyaAyristirici::doluMetin;

std::optional<PortalKisisi> portalKisisi(const JSONDegeri& yanit)
{
    const JSONDegeri& kisi = yanit.uye(u"data") ? yanit[u"data"] : yanit;
    auto no = ilkOkunan(kisi, {u"tcKimlikNo", u"tcKimlikNumarasi", u"tckn"}, doluMetin);
    if (no)
        no->remove(u' ');
    const Sahip tc = sahipOku(no);
    if (!tc)
        return std::nullopt;
    QStringList ad;
    for (const QStringView uye : {u"ad", u"soyad"}) {
        if (const auto parca = doluMetin(kisi[uye]))
            ad << *parca;
    }
    // One of `ad` and `soyad` is enough; the combined fields are read only when both are missing.
    return PortalKisisi{*tc, ad.isEmpty() ? ilkOkunan(kisi, {u"adSoyad", u"adiSoyadi"}, doluMetin)
                                          : ad.join(u' ')};
}

} // namespace kovenar
