/*
 * Splits an HTTP address into scheme, host and port with curl's parser and compares origins. coz()
 * brings scheme and host to lower case and fills in the default port, so ayniKoken() can compare
 * the fields directly.
 */
#include "KovenarTemel/Http/HTTPAdresi.h"

#include "KovenarTemel/Metin/Metin.h"

#include <QHostAddress>
#include <QUrl>

#include <curl/curl.h>

#include <algorithm>
#include <memory>

namespace kovenar {

namespace {

// A part that is missing gives an empty text. curl allocates the string, so it is freed after the
// copy.
QString parca(CURLU* adres, CURLUPart hangi, unsigned secenek = 0)
{
    char* metin = nullptr;
    if (curl_url_get(adres, hangi, &metin, secenek) != CURLUE_OK)
        return {};
    const QString sonuc = QString::fromUtf8(metin);
    curl_free(metin);
    return sonuc;
}

} // namespace

std::optional<HTTPAdresi> HTTPAdresi::coz(const QString& metin)
{
    // Blanks and control characters are refused before curl sees the text.
    const auto bosluk = [](QChar c) { return c.unicode() <= u' ' || c.unicode() == 0x7F; };
    if (std::any_of(metin.begin(), metin.end(), bosluk))
        return std::nullopt;
    const std::unique_ptr<CURLU, decltype(&curl_url_cleanup)> adres(curl_url(), curl_url_cleanup);
    if (curl_url_set(adres.get(), CURLUPART_URL, metin.toUtf8().constData(), CURLU_PATH_AS_IS) != CURLUE_OK)
        return std::nullopt;
    HTTPAdresi sonuc{metin, parca(adres.get(), CURLUPART_SCHEME).toLower(),
                     parca(adres.get(), CURLUPART_HOST).toLower(),
                     parca(adres.get(), CURLUPART_PORT, CURLU_DEFAULT_PORT).toInt()};
    if ((sonuc.sema != "http"_L1 && sonuc.sema != "https"_L1) || sonuc.sunucu.isEmpty())
        return std::nullopt;
    // QHostAddress reads IPv6 only without brackets: "[::1]" has 5 characters, and the middle 3
    // give "::1".
    if (sonuc.sunucu.startsWith(u'['))
        sonuc.sunucu = sonuc.sunucu.mid(1, sonuc.sunucu.size() - 2);
    return sonuc;
}

bool HTTPAdresi::ayniKoken(const HTTPAdresi& diger) const
{
    return sema == diger.sema && sunucu == diger.sunucu && port == diger.port;
}

bool HTTPAdresi::geriDongu() const
{
    // A host name other than localhost is not looked up; it does not parse as an address and so
    // counts as not local.
    return sunucu == "localhost"_L1 || QHostAddress(sunucu).isLoopback();
}

bool ayniKoken(const QUrl& a, const QUrl& b)
{
    // A port left out equals the default one written out, such as 443 for https.
    const auto port = [](const QUrl& adres) { return adres.port(adres.scheme() == "https"_L1 ? 443 : 80); };
    return !a.host().isEmpty() && a.scheme() == b.scheme() && a.host() == b.host() && port(a) == port(b);
}

} // namespace kovenar
