/*
 * Describes a request as the browser's and turns a local answer into its body or a KovenarHatasi,
 * so that callers handle failures in one way.
 */
#include "KovenarHizmetler/KaynakYaniti.h"

#include "KovenarAlan/JSONOkuma.h"

namespace kovenar::hizmet {

namespace {

std::optional<QString> ilkMetin(const JSONDegeri& govde, std::initializer_list<QStringView> anahtarlar)
{
    for (const auto anahtar : anahtarlar) {
        if (auto metin = duzMetin(govde[anahtar]))
            return metin;
    }
    return std::nullopt;
}

} // namespace

IstekBaglami kaynakBaglami(const QString& yontem, const QString& yol)
{
    return {yontem, yol, {}, KimlikTuru::tarayici, false, {}, {}, false};
}

JSONDegeri yanitiOku(const YerelYanit& yanit)
{
    const auto govde = yanit.govde.value_or(JSONDegeri(JSONDegeri::Nesne{}));
    const bool basarili = yanit.durum >= 200 && yanit.durum <= 299;
    // Only an explicit false in `ok` makes a 2xx answer a failure; a body without it passes. A 404
    // without a code of its own becomes HTTP_404, with the general message if it has no text.
    if (basarili && govde[u"ok"].mantiksalDegeri() != false)
        return govde;
    throw KovenarHatasi(ilkMetin(govde, {u"code", u"kod"}).value_or(u"HTTP_%1"_s.arg(yanit.durum)),
                        ilkMetin(govde, {u"error", u"hata", u"mesaj"}).value_or(u"İşlem tamamlanamadı."_s),
                        yanit.durum);
}

KovenarHatasi yanitOkunamadi()
{
    return {u"YANIT"_s, u"Yanıt okunamadı."_s, 502};
}

} // namespace kovenar::hizmet
