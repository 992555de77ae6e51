/*
 * Translates between the text on the socket and typed frames, and applies the rules for
 * identifiers, addresses, waits and closings. In both directions the field "t" names the kind of
 * frame. cerceveCoz yields nothing for text it cannot use, so the reader can skip it, while
 * cerceveYaz has a form for each kind that is sent. No state is kept between calls.
 */
#include "KovenarAltyapi/ReleCerceveleri.h"

#include "KovenarTemel/GorunurMetin.h"
#include "KovenarTemel/HTTPAdresi.h"

#include <QRegularExpression>

#include <algorithm>
#include <cmath>

namespace kovenar::altyapi {

namespace {

const QString kaldirildiIletisi = u"Bu bilgisayarın bağlantısı Kovenar panelinden kaldırıldı"_s;

// Joins several lambdas into one object whose call operators form a single overload set, as
// std::visit needs. A kind of frame that none of them accepts is an error at compile time.
template <class... F>
struct Ayri : F...
{
    using F::operator()...;
};
template <class... F>
Ayri(F...) -> Ayri<F...>;

cerceve::Kapat kapatCoz(const JSONDegeri& deger)
{
    // The default is not among the temporary reasons in kapanisDurumu, so a close frame without a
    // reason ends the relay instead of starting a retry.
    cerceve::Kapat kapat{u"bilinmiyor"_s, std::nullopt};
    if (const auto neden = deger[u"neden"].metinDegeri())
        kapat.neden = ilkGorunur(*neden, 120).toString();
    // Without this field the code stays empty, and cihazKaldirildiMi falls back on the wording of
    // the reason.
    if (const auto kod = deger[u"kod"].metinDegeri())
        kapat.kod = hamdan<KapatKodu>(*kod);
    return kapat;
}

} // namespace

std::optional<GelenCerceve> cerceveCoz(const QString& metin)
{
    JSONDegeri deger;
    try {
        // Broken JSON is treated like an unknown kind of frame and is not reported as an error.
        deger = JSONDegeri::oku(metin.toUtf8());
    } catch (const std::exception&) {
        return std::nullopt;
    }
    const auto tur = deger[u"t"].metinDegeri();
    if (!tur)
        return std::nullopt;
    // Requests keep the whole JSON value. Identifier, path and body are examined later by the
    // handler that receives them.
    if (*tur == "istek"_L1)
        return cerceve::Istek{deger};
    if (*tur == "ortak"_L1)
        return cerceve::Ortak{deger};
    if (*tur == "ping"_L1)
        return cerceve::Ping{};
    if (*tur == "pong"_L1)
        return cerceve::Pong{};
    if (*tur == "kapat"_L1)
        return kapatCoz(deger);
    return std::nullopt;
}

QByteArray cerceveYaz(const GidenCerceve& giden)
{
    using Nesne = JSONDegeri::Nesne;
    const auto deger = std::visit(Ayri{[](const cerceve::Yanit& y) -> JSONDegeri {
                                           // The key "govde" is written even for an answer without
                                           // a body, with an empty JSONDegeri as its value.
                                           return Nesne{{u"t"_s, u"yanit"_s},
                                                        {u"id"_s, y.id},
                                                        {u"durum"_s, y.durum},
                                                        {u"govde"_s, y.govde.value_or(JSONDegeri())}};
                                       },
                                       [](const cerceve::Merhaba& m) -> JSONDegeri {
                                           return Nesne{{u"t"_s, u"merhaba"_s},
                                                        {u"surum"_s, m.surum},
                                                        {u"platform"_s, m.platform},
                                                        {u"uygulama"_s, m.uygulama}};
                                       },
                                       [](const cerceve::Ping&) -> JSONDegeri {
                                           return Nesne{{u"t"_s, u"ping"_s}};
                                       },
                                       [](const cerceve::Pong&) -> JSONDegeri {
                                           return Nesne{{u"t"_s, u"pong"_s}};
                                       }},
                                  giden);
    return deger.veri();
}

std::optional<QString> cerceveKimligi(const JSONDegeri& cerceve)
{
    // Accepts 1 to 128 characters: "a:1" passes, "a b" and an empty text do not. The end is marked
    // with \z because $ would also let a final line break through.
    static const QRegularExpression desen(u"\\A[A-Za-z0-9._:-]{1,128}\\z"_s);
    const auto id = cerceve[u"id"].metinDegeri();
    return id && desen.match(*id).hasMatch() ? id : std::nullopt;
}

std::optional<QUrl> ReleSabitleri::adres(const QString& sunucuKoku)
{
    const auto kok = HTTPAdresi::coz(sunucuKoku);
    if (!kok)
        return std::nullopt;
    const bool sifreli = kok->sema == "https"_L1;
    // Plain "http" is accepted only for a loopback root, and the socket then uses "ws".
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
    // With a random share of 0 the attempts from 0 wait 1, 2, 4, 8, 16, 32 and then 60 s. The
    // clamp turns a negative attempt into 0 and keeps the power small.
    const double taban = std::min(std::exp2(std::clamp(deneme, 0, 16)), double(enUzunBekleme));
    return int(std::lround(taban + rastgele * 0.3 * taban));
}

ReleDurumu ReleSabitleri::kapanisDurumu(std::optional<int> httpDurumu, bool sunucuKapatti,
                                        const std::optional<QString>& neden, bool yenidenDene)
{
    static const QStringList geciciNedenler{u"yeniden-baslat"_s, u"bakim"_s, u"sunucu-kapaniyor"_s,
                                            u"zaman-asimi"_s};
    // The HTTP status outranks a close frame: 401 and 403 mean a refusal whatever else is known.
    if (httpDurumu == 401 || httpDurumu == 403)
        return ReleDurumu::reddedildi;
    if (sunucuKapatti && !geciciNedenler.contains(neden.value_or(QString())))
        return ReleDurumu::kapatildi;
    return yenidenDene ? ReleDurumu::bekliyor : ReleDurumu::kapali;
}

bool ReleSabitleri::cihazKaldirildiMi(std::optional<KapatKodu> kod, const QString& neden)
{
    // The text decides only when no code came; a different code is not overruled by it.
    return kod == KapatKodu::cihazKaldirildi || (!kod && neden == kaldirildiIletisi);
}

std::optional<int> ReleSabitleri::acilisDurumu(const QString& hataMetni)
{
    // The status must stand between ": " and " (" and begin with 1 to 5. Error texts without such
    // a part, as for a lost line, give no status.
    static const QRegularExpression desen(u": ([1-5][0-9]{2}) \\("_s);
    const auto eslesme = desen.match(hataMetni);
    return eslesme.hasMatch() ? std::optional(eslesme.captured(1).toInt()) : std::nullopt;
}

} // namespace kovenar::altyapi
