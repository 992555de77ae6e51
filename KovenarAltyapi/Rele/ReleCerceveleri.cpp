/*
 * Translates between the relay's text messages and typed frames. Reading picks the frame by the
 * text under `t`, and writing sets the same key from the frame's type. Requests keep their whole
 * object, so their identifier isn't checked while reading; `cerceveKimligi` does that as a
 * separate step.
 */
#include "KovenarAltyapi/Rele/ReleCerceveleri.h"

#include "KovenarTemel/Metin/GorunurMetin.h"

#include <QRegularExpression>

namespace kovenar::altyapi {

namespace {

// Joins several lambdas into one object with all their call operators, so that `std::visit` picks
// one by the frame's type. A frame type that no lambda accepts fails to compile.
template <class... F>
struct Ayri : F...
{
    using F::operator()...;
};
// Lets the lambdas' types be deduced from the braces.
template <class... F>
Ayri(F...) -> Ayri<F...>;

cerceve::Kapat kapatCoz(const JSONDegeri& deger)
{
    // A closing frame is accepted even without details: the reason then stays `bilinmiyor` and the
    // code empty.
    cerceve::Kapat kapat{u"bilinmiyor"_s, std::nullopt};
    if (const auto neden = deger[u"neden"].metinDegeri())
        kapat.neden = ilkGorunur(*neden, 120).toString();
    if (const auto kod = deger[u"kod"].metinDegeri())
        kapat.kod = hamdan<KapatKodu>(*kod);
    return kapat;
}

} // namespace

std::optional<GelenCerceve> cerceveCoz(const QString& metin)
{
    JSONDegeri deger;
    try {
        // Text that can't be parsed is reported as no frame, so the exception doesn't reach the
        // caller.
        deger = JSONDegeri::oku(metin.toUtf8());
    } catch (const std::exception&) {
        return std::nullopt;
    }
    const auto tur = deger[u"t"].metinDegeri();
    if (!tur)
        return std::nullopt;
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
    // An unknown type gives the same empty result as broken JSON; the caller can't tell them
    // apart.
    return std::nullopt;
}

QByteArray cerceveYaz(const GidenCerceve& giden)
{
    using Nesne = JSONDegeri::Nesne;
    const auto deger = std::visit(Ayri{[](const cerceve::Yanit& y) -> JSONDegeri {
                                           // An answer without a body still has the key `govde`,
                                           // with null as its value.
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
    // The pattern must cover the whole text. `\z`, unlike `$`, also rejects a trailing line break,
    // so `abc` passes but `abc` with a line break doesn't.
    static const QRegularExpression desen(u"\\A[A-Za-z0-9._:-]{1,128}\\z"_s);
    const auto id = cerceve[u"id"].metinDegeri();
    // A missing, non-text, empty or 129-character identifier gives nothing.
    return id && desen.match(*id).hasMatch() ? id : std::nullopt;
}

} // namespace kovenar::altyapi
