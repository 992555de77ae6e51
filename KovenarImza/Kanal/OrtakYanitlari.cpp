/*
 * Gives errors and local answers the form in which they travel to another computer, inside the
 * sealed channel or outside it. Both ways build on the same error members, so a caller reads one
 * form.
 */
#include "KovenarImza/Kanal/OrtakYanitlari.h"

namespace kovenar::imza {

JsonDeger::Nesne ortakHataUyeleri(const KovenarHatasi& hata)
{
    JsonDeger::Nesne uyeler{{u"ok"_s, false}, {u"error"_s, hata.ileti}, {u"code"_s, hata.kod}};
    // At most one of the two marks is written, and doubt wins: a call that may have run must not
    // be announced as unsent.
    if (hata.kod == "BELIRSIZ"_L1 || hata.ayrinti.value(u"belirsiz"_s) == "true"_L1)
        uyeler.append({u"belirsiz"_s, true});
    else if (hata.ayrinti.value(u"gonderilmedi"_s) == "true"_L1)
        uyeler.append({u"gonderilmedi"_s, true});
    return uyeler;
}

YerelYanit baslamadiYaniti(const KovenarHatasi& neden)
{
    return YerelYanit::hata(neden.httpDurum, neden.kod, neden.ileti, {{u"gonderilmedi"_s, true}});
}

OrtakIcYanit OrtakIcYanit::yerelden(const YerelYanit& yanit)
{
    return {yanit.durum, yanit.govde ? std::optional(yanit.govde->veri()) : std::nullopt};
}

OrtakIcYanit OrtakIcYanit::hata(const KovenarHatasi& hata)
{
    return {hata.httpDurum, JsonDeger(ortakHataUyeleri(hata)).veri()};
}

JsonDeger OrtakIcYanit::jsonDegeri() const
{
    return JsonDeger::Nesne{{u"kod"_s, kod}, {u"json"_s, JsonDeger::ham(json.value_or(QByteArray()))}};
}

} // namespace kovenar::imza
