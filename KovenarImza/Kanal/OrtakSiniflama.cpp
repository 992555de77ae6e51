/*
 * Decides how a client computer treats calls that belong to the computer with the card: it answers
 * some paths itself, takes the PIN out of a body and sets how long a request may take. A path in
 * none of the lists gets nullopt, and so no local answer.
 */
#include "KovenarImza/Kanal/OrtakSiniflama.h"

#include "KovenarTemel/Http/HTTPIletisi.h"

#include <algorithm>

namespace kovenar::imza::OrtakSiniflama {

QString istemciMesaji()
{
    return u"Bu bilgisayar ortak e-imza istasyonuna bağlı. UYAP girişi ve PIN işlemleri kartın takılı olduğu "
           u"bilgisayarda yapılır."_s;
}

std::optional<JSONDegeri> istemcideYerelYanit(const QString& tamYol)
{
    static const QStringList etkisizler{u"/esign/pin/clear"_s, u"/uyap/onbellek/temizle"_s,
                                        u"/uyap/onbellek/senkron"_s};
    static const QStringList girisler{u"/uyap/connect"_s, u"/uyap/login-eimza"_s, u"/uyap/login-mobil"_s,
                                      u"/esign/pin/save"_s};
    static const QStringList kartIsleri{u"/esign/sign"_s, u"/esign/cades"_s, u"/esign/xades"_s,
                                        u"/esign/certs"_s, u"/esign/discover"_s};
    const QString yol = yalinYol(tamYol);
    // Nothing is disconnected here, so the answer still says CONNECTED.
    if (yol == "/uyap/disconnect"_L1)
        return JSONDegeri::Nesne{{u"status"_s, u"CONNECTED"_s}, {u"ortak"_s, true}};
    if (etkisizler.contains(yol))
        return JSONDegeri::Nesne{{u"ok"_s, true}, {u"ortak"_s, true}};
    if (girisler.contains(yol))
        return YerelYanit::hata(200, u"ORTAK_ISTEMCI"_s, istemciMesaji(), {{u"status"_s, u"DISCONNECTED"_s}})
            .govde;
    if (kartIsleri.contains(yol))
        return YerelYanit::hata(
                   200, u"ORTAK_DESTEKLENMIYOR"_s,
                   u"Bu işlem ortak e-imza ile yapılamaz; kartın takılı olduğu bilgisayarda yapın."_s)
            .govde;
    return std::nullopt;
}

JSONDegeri pinsizGovde(JSONDegeri govde)
{
    if (!govde.uye(u"pin"))
        return govde;
    JSONDegeri::Nesne uyeler = govde.nesne();
    uyeler.sil(u"pin");
    return uyeler;
}

std::chrono::milliseconds istekSuresi(UcSinifi sinif, const JSONDegeri& govde)
{
    const double istenen = govde[u"zamanAsimiMs"].sayiDegeri().value_or(0);
    const double siraBeklemesi = sinif == UcSinifi::imza ? 240'000 : 0;
    // A value under 1 counts as not given. A signature without one gets 300,000 + 240,000 + 15,000
    // = 555,000 ms; a call of another class that asks for 5,000 comes to 20,000, which the clamp
    // raises to 30,000.
    const double sure = (istenen >= 1 ? istenen : 300'000) + siraBeklemesi + 15'000;
    return std::chrono::milliseconds(qint64(std::clamp(sure, 30'000.0, 600'000.0)));
}

} // namespace kovenar::imza::OrtakSiniflama
