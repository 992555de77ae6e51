/*
 * Settles the origin of each portal: the environment's value where one is set, else the public
 * address. A value that `koken` rejects becomes a loopback address and does not fall back to the
 * public one.
 */
#include "KovenarAlan/Portal/PortalAdresleri.h"

#include "KovenarTemel/Http/HTTPAdresi.h"

#include <QUrl>

namespace kovenar {

namespace {

QString koken(const std::optional<QString>& ayar, const QString& varsayilan)
{
    if (!ayar)
        return varsayilan;
    const QUrl url(*ayar, QUrl::StrictMode);
    const auto adres = HTTPAdresi::coz(*ayar);
    const bool kokenMi = url.isValid() && url.userInfo().isEmpty() && !url.hasQuery() && !url.hasFragment() &&
                         (url.path().isEmpty() || url.path() == "/"_L1);
    if (!adres || !kokenMi || (adres->sema != "https"_L1 && !adres->geriDongu()))
        return u"http://127.0.0.1:1"_s;
    return url.toString(QUrl::RemovePath);
}

} // namespace

PortalAdresleri PortalAdresleri::ortamdan(const Ortam& ortam)
{
    const auto uyap = ortam("TZ_UYAP_KOKU");
    return {koken(uyap, u"https://avukat.uyap.gov.tr"_s),
            koken(ortam("TZ_UETS_KOKU"), u"https://www.etebligat.gov.tr"_s),
            koken(ortam("TZ_VATANDAS_KOKU"), u"https://vatandas.uyap.gov.tr"_s), uyap.has_value()};
}

const PortalAdresleri& PortalAdresleri::guncel()
{
    static const PortalAdresleri adresler = ortamdan([](const char* ad) -> std::optional<QString> {
        // A variable that is set but empty counts as set, and `koken` then rejects it.
        return qEnvironmentVariableIsSet(ad) ? std::optional(qEnvironmentVariable(ad)) : std::nullopt;
    });
    return adresler;
}

} // namespace kovenar
