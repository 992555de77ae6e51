#include "KovenarImza/Kart/Surucu.h"

namespace kovenar::imza {

std::optional<Surucu> Surucu::coz(const JSONDegeri& deger)
{
    const auto path = deger[u"path"].metinDegeri();
    const auto brand = deger[u"brand"].metinDegeri();
    if (!path || !brand)
        return std::nullopt;
    const auto bits = deger[u"bits"].tamsayiDegeri();
    return Surucu{*path, *brand, deger[u"note"].metinDegeri(),
                  bits ? std::optional(int(*bits)) : std::nullopt};
}

JSONDegeri Surucu::jsonDegeri() const
{
    return JSONDegeri::Nesne::olanlar(
        {{u"path"_s, path}, {u"brand"_s, brand}, {u"note"_s, note}, {u"bits"_s, bits}});
}

std::optional<SurucuKisa> SurucuKisa::coz(const JSONDegeri& deger)
{
    const auto surucu = Surucu::coz(deger);
    return surucu ? std::optional(SurucuKisa(*surucu)) : std::nullopt;
}

JSONDegeri SurucuKisa::jsonDegeri() const
{
    return JSONDegeri::Nesne{{u"path"_s, path}, {u"brand"_s, brand}};
}

} // namespace kovenar::imza
