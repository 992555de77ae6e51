/*
 * Takes a station frame through identifier, refusals, local call and size limit, and returns the
 * frame to send back. kabulEt decides what may run, isleyici_ does the work, and cagrilar_ keeps
 * the running calls so that tumunuIptalEt can reach them.
 */
#include "KovenarAltyapi/Rele/ReleOrtakIsleyicisi.h"

#include "KovenarAlan/Json/JSONOkuma.h"
#include "KovenarAltyapi/Rele/ReleSabitleri.h"

namespace kovenar::altyapi {

Gorev<std::optional<GidenCerceve>> ReleOrtakIsleyicisi::isle(JSONDegeri cerceve)
{
    static const auto buyuk =
        YerelYanit::hata(413, u"ORTAK_BUYUK"_s, u"Yanıt 20 MB bulut sınırını aşıyor."_s);
    const auto id = cerceveKimligi(cerceve);
    if (!id)
        co_return std::nullopt;
    auto yanit = kabulEt(*id, cerceve);
    // Tested after kabulEt, so a path that is not carried gets 400 even while the station is
    // closed.
    if (!yanit && !isleyici_)
        yanit = YerelYanit::hata(503, u"ORTAK_KAPALI"_s, u"Ortak e-imza istasyonu kapalı."_s);
    if (!yanit) {
        const Bekleyis<YerelYanit> bekleyis;
        const auto tutamac = cagrilar_.baslat(
            *id, isleyici_(*cerceve[u"yol"].metinDegeri(), nullDegilse(cerceve[u"govde"])), bekleyis);
        // If this wait is itself cancelled, the cancellation is passed on to the running call.
        yanit = co_await bekleyis.iptalde([tutamac] { tutamac.iptalEt(); });
    }
    co_return sinirliYanit(*id, std::move(*yanit), ReleSabitleri::ortakYanitSiniri, buyuk);
}

std::optional<YerelYanit> ReleOrtakIsleyicisi::kabulEt(const QString& id, const JSONDegeri& cerceve) const
{
    static const QStringList tasinanYollar{u"/ortak/merhaba"_s, u"/ortak/eslestir-basla"_s,
                                           u"/ortak/eslestir"_s, u"/ortak/istek"_s};
    if (auto ret = cagrilar_.tekrarRetti(id))
        return ret;
    // The comparison is exact: a path with a query is refused, and so is a missing one, which
    // becomes an empty string.
    if (!tasinanYollar.contains(cerceve[u"yol"].metinDegeri().value_or(QString())))
        return YerelYanit::hata(400, u"ORTAK_YOL"_s, u"Bu yol bulut üzerinden taşınmaz."_s);
    return govdeRetti(cerceve);
}

} // namespace kovenar::altyapi
