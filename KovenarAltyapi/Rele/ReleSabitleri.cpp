/*
 * Stateless rules for the relay client: where to connect, how long to wait, and what a refused or
 * closed connection means. Results depend on the arguments alone, apart from the random share of
 * the wait, which the caller supplies.
 */
#include "KovenarAltyapi/Rele/ReleSabitleri.h"

#include "KovenarTemel/Http/HTTPAdresi.h"

#include <QRegularExpression>

#include <algorithm>
#include <cmath>

namespace kovenar::altyapi {

std::optional<QUrl> ReleSabitleri::adres(const QString& sunucuKoku)
{
    const auto kok = HTTPAdresi::coz(sunucuKoku);
    if (!kok)
        return std::nullopt;
    const bool sifreli = kok->sema == "https"_L1;
    if (!sifreli && !kok->geriDongu())
        return std::nullopt;
    QUrl url(sunucuKoku);
    url.setScheme(sifreli ? u"wss"_s : u"ws"_s);
    url.setPath(u"/mcp/rele"_s);
    url.setQuery(QString());
    url.setFragment(QString());
    return url;
}

int ReleSabitleri::bekleme(int deneme, double rastgele)
{
    // Doubles from 1 s up to 60 s, then adds up to 30 percent so that many clients do not return
    // together. Attempt 3 with 0.5 gives 8 + 1.2, rounded to 9.
    const double taban = std::min(std::exp2(std::clamp(deneme, 0, 16)), double(enUzunBekleme));
    return int(std::lround(taban + rastgele * 0.3 * taban));
}

ReleDurumu ReleSabitleri::kapanisDurumu(std::optional<int> httpDurumu, bool sunucuKapatti,
                                        const std::optional<QString>& neden, bool yenidenDene)
{
    static const QStringList geciciNedenler{u"yeniden-baslat"_s, u"bakim"_s, u"sunucu-kapaniyor"_s,
                                            u"zaman-asimi"_s};
    if (httpDurumu == 401 || httpDurumu == 403)
        return ReleDurumu::reddedildi;
    // Only the listed reasons lead to a retry; an unknown or missing one closes the relay for
    // good.
    if (sunucuKapatti && !geciciNedenler.contains(neden.value_or(QString())))
        return ReleDurumu::kapatildi;
    return yenidenDene ? ReleDurumu::bekliyor : ReleDurumu::kapali;
}

bool ReleSabitleri::cihazKaldirildiMi(std::optional<KapatKodu> kod, const QString& neden)
{
    static const QString kaldirildiIletisi = u"Bu bilgisayarın bağlantısı Kovenar panelinden kaldırıldı"_s;
    return kod == KapatKodu::cihazKaldirildi || (!kod && neden == kaldirildiIletisi);
}

std::optional<int> ReleSabitleri::acilisDurumu(const QString& hataMetni)
{
    // Newer versions of the library speak of the challenge in a 401 instead.
    if (hataMetni.contains("WWW-Authenticate"_L1) || hataMetni.contains("Host requires authentication"_L1))
        return 401;
    // Finds a status such as the 503 in ": 503 (".
    static const QRegularExpression desen(u": ([1-5][0-9]{2}) \\("_s);
    const auto eslesme = desen.match(hataMetni);
    return eslesme.hasMatch() ? std::optional(eslesme.captured(1).toInt()) : std::nullopt;
}

} // namespace kovenar::altyapi
