/*
 * Reads the server's answer about an assistant's request for access into the record behind the
 * consent sheet. The request's id, the assistant's name, the return host and the notice's version
 * are required, and without one of them there is no record; the other members fall back to a
 * substitute. `kimlikGecerli` is separate: `coz` does not call it, so the caller has to.
 */
#include "KovenarAlan/Hesap/McpOnayIstegi.h"

#include "KovenarAlan/Json/JSONOkuma.h"

#include <QRegularExpression>

namespace kovenar {

std::optional<McpOnayIstegi::Kapsam> McpOnayIstegi::Kapsam::coz(const JSONDegeri& deger)
{
    const auto kod = deger[u"kod"].metinDegeri();
    if (!kod)
        return std::nullopt;
    // A scope without a description shows its code instead; one without a code is no scope.
    return Kapsam{*kod, deger[u"aciklama"].metinDegeri().value_or(*kod)};
}

std::optional<McpOnayIstegi> McpOnayIstegi::coz(const JSONDegeri& yanit)
{
    const auto id = yanit[u"istek"][u"id"].metinDegeri();
    const auto& istemci = yanit[u"istemci"];
    const auto istemciAd = istemci[u"ad"].metinDegeri();
    const auto konak = istemci[u"yonlendirmeKonak"].metinDegeri();
    const auto& kvkk = yanit[u"kvkk"];
    const auto surum = kvkk[u"surum"].metinDegeri();
    if (!id || !istemciAd || !konak || !surum)
        return std::nullopt;

    const auto& kullanici = yanit[u"kullanici"];
    const auto& erisim = yanit[u"erisim"];
    // An answer without an `erisim` object counts as permission; where the object is there, its
    // `izin` decides.
    return McpOnayIstegi{*id,
                         *istemciAd,
                         *konak,
                         nesneDizisi<Kapsam>(yanit[u"kapsamlar"]),
                         *surum,
                         metinYaDaBos(kvkk[u"metin"]),
                         bayrak(kvkk[u"dahaOnceOnaylandi"]),
                         metinYaDaBos(kullanici[u"eposta"]),
                         bayrak(kullanici[u"epostaDogrulandi"]),
                         bayrak(yanit[u"oncedenBagli"]),
                         !erisim.nesneDegeri() || bayrak(erisim[u"izin"]),
                         metinYaDaBos(erisim[u"metin"])};
}

bool McpOnayIstegi::kimlikGecerli(const QString& kimlik)
{
    // Matches the whole text, 10 to 80 characters with the prefix; \z, unlike $, also refuses a
    // line break at the end.
    static const QRegularExpression desen(u"\\Aist_[A-Za-z0-9_-]{6,76}\\z"_s);
    return desen.match(kimlik).hasMatch();
}

} // namespace kovenar
