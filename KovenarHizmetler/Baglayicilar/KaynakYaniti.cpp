/*
 * Reads a module's answer for the screens: the body of a good one, the error of a failed one, and
 * the owner, time and reason of one that came from the store.
 */
#include "KovenarHizmetler/Baglayicilar/KaynakYaniti.h"

#include "KovenarAlan/Json/JSONOkuma.h"
#include "KovenarHizmetler/Arsiv/ArsivKurallari.h"

namespace kovenar::hizmet {

IstekBaglami kaynakBaglami(const QString& yontem, const QString& yol)
{
    return {yontem, yol, {}, KimlikTuru::tarayici, false, {}, {}, false};
}

JSONDegeri yanitiOku(const YerelYanit& yanit)
{
    const auto govde = yanit.govde.value_or(JSONDegeri(JSONDegeri::Nesne{}));
    const bool basarili = yanit.durum >= 200 && yanit.durum <= 299;
    // Only an explicit false fails here; a body without ok passes.
    if (basarili && govde[u"ok"].mantiksalDegeri() != false)
        return govde;
    // The body's own code and message come first. A 503 with an empty body gives HTTP_503 and the
    // general message.
    throw KovenarHatasi(
        ilkOkunan(govde, {u"code", u"kod"}, duzMetin).value_or(u"HTTP_%1"_s.arg(yanit.durum)),
        ilkOkunan(govde, {u"error", u"hata", u"mesaj"}, duzMetin).value_or(u"İşlem tamamlanamadı."_s),
        yanit.durum);
}

std::optional<SaklananVeri> saklananVeri(const JSONDegeri& govde)
{
    if (!bayrak(govde[u"onbellek"]))
        return std::nullopt;
    // Without a warning code the reason given is that UYAP didn't answer.
    const auto kod = govde[u"uyariKodu"].metinDegeri();
    return SaklananVeri{metinYaDaBos(govde[u"kimlik"][u"tcMaske"]), govde[u"ts"].tamsayiDegeri().value_or(0),
                        kod ? ArsivKurallari::sinirNedeni(*kod) : u"UYAP yanıt vermedi"_s};
}

KovenarHatasi yanitOkunamadi()
{
    return {u"YANIT"_s, u"Yanıt okunamadı."_s, 502};
}

} // namespace kovenar::hizmet
