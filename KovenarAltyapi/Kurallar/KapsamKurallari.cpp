#include "KovenarAltyapi/Kurallar/KapsamKurallari.h"

#include "KovenarAlan/Portal/UyapSiniflama.h"
#include "KovenarAltyapi/Kurallar/GovdeKurallari.h"
#include "KovenarTemel/Metin/GorunurMetin.h"

namespace kovenar::altyapi {

std::optional<QString> KapsamKurallari::mcpEngeli(const QString& yol)
{
    if (!yol.startsWith(u'/') || yol.contains(".."_L1) || yol.contains(u'\\') || yol.contains("//"_L1))
        return u"geçersiz yol"_s;
    // They count as queries, but a path alone cannot show a write behind the first, and the others decide
    // what reading means or open and end sessions, which is the user's business.
    static const QStringList kapaliUclar{u"/uyap/fetch"_s, u"/uyap/tarif"_s, u"/uyap/oto-baglan"_s,
                                         u"/vatandas/baglan"_s, u"/vatandas/cikis"_s};
    if (kapaliUclar.contains(yol))
        return u"kapalı uç"_s;
    if (yol.startsWith("/esign/"_L1))
        return u"kapalı önek"_s;
    const auto sinif = UyapSiniflama::sinifla(yol);
    if (sinif == UcSinifi::imza || sinif == UcSinifi::yazma || sinif == UcSinifi::yasak)
        return u"sınıf "_s + hamDeger(sinif);
    return std::nullopt;
}

YerelYanit KapsamKurallari::mcpYazmaYasak(const QString& hedef)
{
    return YerelYanit::hata(
        403, HataKodlari::mcpYazmaYasak,
        u"Bu bağlantı (Claude / MCP) yalnız UYAP OKUMASI yapabilir. Bu işlem buradan "
        u"yapılamaz: gönderim için taslak oluşturun ve panelden onaylayın."_s,
        {{u"gonderilmedi"_s, true}, {u"yol"_s, ilkGorunur(yalinYol(hedef), 120).toString()}});
}

} // namespace kovenar::altyapi
