/*
 * Derives the local host names from the port and reduces the configured addresses to origins,
 * which can be compared as text with what a browser sends.
 */
#include "KovenarAltyapi/Kurallar/KokenKurallari.h"

namespace kovenar::altyapi {

namespace {

// As a browser names the site of a page.
QString koken(const QString& adres)
{
    const QUrl url(adres);
    // Browsers leave the default port out: https with `:443` loses it, with `:8443` keeps it.
    const bool olagan = url.port() == (url.scheme() == "https"_L1 ? 443 : 80);
    const auto atilan = QUrl::RemoveUserInfo | QUrl::RemovePath | QUrl::RemoveQuery | QUrl::RemoveFragment |
                        (olagan ? QUrl::RemovePort : QUrl::None);
    return url.toString(QUrl::FullyEncoded | atilan);
}

} // namespace

// `anaHost` must stay declared before `izinliHostlar`, which reads it during initialisation.
KokenKurallari::KokenKurallari(int port, const Ayarlar& ayarlar)
    : anaHost(u"127.0.0.1:%1"_s.arg(port))
    , izinliHostlar{anaHost, u"localhost:%1"_s.arg(port)}
    , corsKokenleri{koken(ayarlar.webKoku), koken(ayarlar.apiKoku)}
{
    std::ranges::transform(ayarlar.ekKokenler, std::back_inserter(corsKokenleri), koken);
}

} // namespace kovenar::altyapi
