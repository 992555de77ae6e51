/*
 * Signs the user in at a provider's page in the browser and collects the answer through a
 * DonusDinleyicisi. google() and apple() each make a listener and a nonce, then let tarayicidaSor
 * open the page and wait. Google answers with a code, which googleJetonu exchanges for the ID
 * token; Apple's answer brings the token itself. Both give back the token with the nonce's text,
 * and girisYap turns their failures into one error for the user.
 */
#include "Kovenar/Kok/Saglayici/SaglayiciGirisi.h"

#include "Kovenar/Kok/Saglayici/DonusDinleyicisi.h"
#include "Kovenar/Kok/Saglayici/YetkiDegerleri.h"
#include "KovenarAlan/KovenarHatasi.h"
#include "KovenarTemel/Metin/YuzdeKodlama.h"

namespace kovenar::arayuz {

namespace {

using Saglayici = SosyalGirdi::Saglayici;

// Doesn't leave girisYap, which logs this text and throws a KovenarHatasi in its place.
struct Basarisiz : std::exception
{
    const char* what() const noexcept override { return "The provider's answer is unusable"; }
};

// Apple tells the name once, at the first sign-in.
std::optional<QString> adAyikla(const QString& kullanici)
{
    JSONDegeri deger;
    try {
        deger = JSONDegeri::oku(kullanici.toUtf8());
    } catch (const std::exception&) {
        // The sign-in works without a name, so unreadable text is no failure.
        return std::nullopt;
    }
    QStringList adlar;
    for (const auto alan : {u"firstName", u"lastName"}) {
        if (const auto ad = deger[u"name"][alan].metinDegeri())
            adlar << *ad;
    }
    // The parts "A" and "B" give "A B"; one part alone gets no extra space.
    const QString ad = adlar.join(u' ');
    return ad.isEmpty() ? std::nullopt : std::optional(ad);
}

std::optional<QString> varsa(const QMap<QString, QString>& alanlar, const QString& ad)
{
    // value() gives an empty string for a missing key, so missing and empty fields count as the
    // same.
    const QString deger = alanlar.value(ad);
    return deger.isEmpty() ? std::nullopt : std::optional(deger);
}

QString zorunlu(const QMap<QString, QString>& alanlar, const QString& ad)
{
    const auto deger = varsa(alanlar, ad);
    if (!deger)
        throw Basarisiz();
    return *deger;
}

} // namespace

SaglayiciGirisi::SaglayiciGirisi(HTTPIstemciPortu& http, SaatPortu& saat, SaglayiciAyarlari ayarlar,
                                 Tarayici tarayici)
    : http_(http)
    , saat_(saat)
    , ayarlar_(std::move(ayarlar))
    , tarayici_(std::move(tarayici))
{}

Gorev<SosyalGirdi> SaglayiciGirisi::girisYap(Saglayici saglayici)
{
    const bool googleMi = saglayici == Saglayici::google;
    try {
        // The task is awaited inside the try, since its exceptions come out at the co_await.
        co_return co_await (googleMi ? google() : apple());
    } catch (const IptalEdildi&) {
        // This handler has to stand before the general one, or a cancelled sign-in could be
        // reported as a failed one.
        throw;
    } catch (const std::exception& hata) {
        qWarning("The sign-in with %s failed: %s", googleMi ? "Google" : "Apple", hata.what());
        throw KovenarHatasi(u"SAGLAYICI_GIRISI"_s,
                            (googleMi ? u"Google"_s : u"Apple"_s) +
                                u" ile giriş tamamlanamadı. Lütfen tekrar deneyin."_s,
                            502);
    }
}

Gorev<SosyalGirdi> SaglayiciGirisi::google()
{
    DonusDinleyicisi donus(u"/"_s);
    // 48 bytes become 64 characters, within the 43 to 128 that PKCE allows. The browser sees only
    // the challenge made from them; the verifier itself goes straight to the token address, so a
    // code without it can't be exchanged.
    const QString dogrulayici = rastgeleDizgi(48);
    const QString nonce = rastgeleDizgi(32);
    const auto alanlar =
        co_await tarayicidaSor(&donus, ayarlar_.googleYetkiAdresi + u'?' +
                                           sorguYaz({{u"client_id"_s, ayarlar_.googleIstemciKimligi},
                                                     {u"redirect_uri"_s, donus.kok()},
                                                     {u"response_type"_s, u"code"_s},
                                                     {u"scope"_s, u"openid email profile"_s},
                                                     {u"code_challenge"_s, kodSinamasi(dogrulayici)},
                                                     {u"code_challenge_method"_s, u"S256"_s},
                                                     {u"state"_s, donus.durum()},
                                                     {u"nonce"_s, nonceOzeti(nonce)},
                                                     {u"prompt"_s, u"select_account"_s}}));
    SosyalGirdi girdi{.saglayici = Saglayici::google};
    // OAuth wants the same redirect address here as in the first request. The listener still runs,
    // so kok() gives the same port.
    girdi.jeton = co_await googleJetonu(zorunlu(alanlar, u"code"_s), dogrulayici, donus.kok());
    // The provider was told only the hash, so whoever checks the token needs this text to compare.
    girdi.nonce = nonce;
    co_return girdi;
}

Gorev<QString> SaglayiciGirisi::googleJetonu(QString kod, QString dogrulayici, QString donusAdresi)
{
    QList<std::pair<QString, QString>> alanlar{{u"grant_type"_s, u"authorization_code"_s},
                                               {u"code"_s, kod},
                                               {u"client_id"_s, ayarlar_.googleIstemciKimligi},
                                               {u"code_verifier"_s, dogrulayici},
                                               {u"redirect_uri"_s, donusAdresi}};
    if (!ayarlar_.googleIstemciSirri.isEmpty())
        alanlar.append({u"client_secret"_s, ayarlar_.googleIstemciSirri});
    GidenIstek istek;
    istek.yontem = "POST";
    istek.adres = ayarlar_.googleJetonAdresi;
    istek.basliklar = {{"content-type", "application/x-www-form-urlencoded"}};
    istek.govde = sorguYaz(alanlar).toUtf8();
    // Limits the exchange alone; the wait for the user before it has no limit.
    istek.toplamSinir = std::chrono::seconds(60);
    const GelenYanit yanit = co_await http_.gonder(istek);
    // The body is read only after a 200; another status ends as a missing token.
    const auto jeton = yanit.durum == 200 ? JSONDegeri::oku(yanit.govde)[u"id_token"].metinDegeri()
                                          : std::optional<QString>();
    if (!jeton)
        throw Basarisiz();
    co_return *jeton;
}

Gorev<SosyalGirdi> SaglayiciGirisi::apple()
{
    // Apple posts its answer to the registered web page, not to this listener. That page has to
    // pass the fields on to the path "/apple" at the port named in the state.
    DonusDinleyicisi donus(u"/apple"_s);
    const QString nonce = rastgeleDizgi(32);
    const auto alanlar =
        co_await tarayicidaSor(&donus, ayarlar_.appleYetkiAdresi + u'?' +
                                           sorguYaz({{u"client_id"_s, ayarlar_.appleHizmetKimligi},
                                                     {u"redirect_uri"_s, ayarlar_.appleDonusAdresi},
                                                     {u"response_type"_s, u"code id_token"_s},
                                                     {u"response_mode"_s, u"form_post"_s},
                                                     {u"scope"_s, u"name email"_s},
                                                     {u"state"_s, donus.durum()},
                                                     {u"nonce"_s, nonceOzeti(nonce)}}));
    // Asked before the token is read: a declined answer has none, and zorunlu would make a failure
    // of it.
    if (alanlar.value(u"error"_s) == u"user_cancelled_authorize")
        throw IptalEdildi();
    SosyalGirdi girdi{.saglayici = Saglayici::apple};
    girdi.jeton = zorunlu(alanlar, u"id_token"_s);
    girdi.nonce = nonce;
    girdi.ad = adAyikla(alanlar.value(u"user"_s));
    // The code may be absent, as the token is already here.
    girdi.yetkiKodu = varsa(alanlar, u"code"_s);
    co_return girdi;
}

// The listener lives in the caller's coroutine, which waits for this one, so the pointer stays
// valid throughout.
Gorev<SaglayiciGirisi::Alanlar> SaglayiciGirisi::tarayicidaSor(DonusDinleyicisi* donus, QString adres)
{
    // Without a browser no answer would ever come, so the wait doesn't begin.
    if (!tarayici_(QUrl(adres, QUrl::StrictMode)))
        throw Basarisiz();
    const auto alanlar = co_await donus->yanit();
    // The browser still reads the last page, and the listener goes with the caller.
    co_await saat_.bekle(250);
    // Checked after the pause, so that the browser also gets its page when the answer is turned
    // down.
    if (!alanlar)
        throw Basarisiz();
    co_return *alanlar;
}

} // namespace kovenar::arayuz
