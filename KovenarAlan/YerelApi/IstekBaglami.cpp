/*
 * Builds the error answer of the local API as a JSON body; the extra members are set last, so one
 * named "error" or "code" wins.
 */
#include "KovenarAlan/YerelApi/IstekBaglami.h"

namespace kovenar {

YerelYanit YerelYanit::hata(int durum, const std::optional<QString>& kod, const QString& ileti,
                            const JSONDegeri::Nesne& ek)
{
    JSONDegeri govde(JSONDegeri::Nesne{{u"ok"_s, false}, {u"error"_s, ileti}});
    if (kod)
        govde.ayarla(u"code"_s, *kod);
    for (const auto& [anahtar, deger] : ek)
        govde.ayarla(anahtar, deger);
    return {durum, govde};
}

} // namespace kovenar
