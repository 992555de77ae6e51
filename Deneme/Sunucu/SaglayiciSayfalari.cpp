/*
 * Plays the sign-in of Google and Apple: saglayiciAyarlari hands out the addresses below one root,
 * and saglayiciSayfasi answers them. The two authorization paths redirect straight back with a
 * fixed code or identity token and the caller's state unchanged, and Google's token path returns
 * fixed JSON. Nothing is kept between requests.
 */
#include "Deneme/Sunucu/SaglayiciSayfalari.h"

#include "KovenarAlan/Json/JSONDegeri.h"
#include "KovenarTemel/Metin/YuzdeKodlama.h"

namespace kovenar::deneme {

namespace {

HTTPYaniti yonlendir(const QString& adres, const QList<std::pair<QString, QString>>& alanlar)
{
    return {302, {{u"location"_s, adres + u'?' + sorguYaz(alanlar)}}, std::nullopt};
}

} // namespace

std::optional<HTTPYaniti> saglayiciSayfasi(const HTTPIstegi& istek)
{
    const auto sorgu = istek.sorgu();
    // Apple's answer finds its port in the second dotted part of the state: "x.5000" leads to port
    // 5000 on this machine.
    const QString durum = sorgu.value(u"state"_s);
    if (istek.yol() == "/google/yetki"_L1)
        return yonlendir(sorgu.value(u"redirect_uri"_s) + u'/',
                         {{u"code"_s, u"deneme"_s}, {u"state"_s, durum}});
    if (istek.yol() == "/google/jeton"_L1)
        return HTTPYaniti{200, {}, R"({"id_token":"deneme"})"};
    // The registered page brings the answer back to the port that the state names.
    if (istek.yol() == "/apple/yetki"_L1)
        return yonlendir(u"http://127.0.0.1:%1/apple"_s.arg(durum.section(u'.', 1, 1)),
                         {{u"id_token"_s, u"deneme"_s}, {u"state"_s, durum}});
    return std::nullopt;
}

// `kok` comes without a slash at its end, since the paths appended here begin with one and are
// compared whole.
QByteArray saglayiciAyarlari(const QString& kok)
{
    return JSONDegeri(JSONDegeri::Nesne{{u"googleIstemciKimligi"_s, u"deneme.apps.googleusercontent.com"_s},
                                        {u"googleYetkiAdresi"_s, kok + u"/google/yetki"_s},
                                        {u"googleJetonAdresi"_s, kok + u"/google/jeton"_s},
                                        {u"appleHizmetKimligi"_s, u"deneme"_s},
                                        {u"appleDonusAdresi"_s, kok + u"/apple"_s},
                                        {u"appleYetkiAdresi"_s, kok + u"/apple/yetki"_s}})
        .veri();
}

} // namespace kovenar::deneme
