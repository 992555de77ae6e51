/*
 * Checks signing in by e-mail or through a provider, and signing up. Each call sends the device
 * name, platform and version along with the user's input where the server needs them, and its
 * reply becomes either a finished session or a request to verify the address. Anything else is an
 * error, which the tests compare by its code.
 */
#include "KovenarAltyapi/Istemciler/GirisIstemcisi.h"
#include "Testler/Ciftler/HataBekle.h"
#include "Testler/Ciftler/SunucuOrtami.h"

#include <gtest/gtest.h>

using namespace kovenar;
using namespace kovenar::altyapi;
using deneme::bekle;
using deneme::hatasi;
using Nesne = JSONDegeri::Nesne;

namespace {

const QString eposta = u"POST /uygulama/giris/eposta"_s;

struct GirisIstemcisiTesti : testing::Test, deneme::SunucuOrtami
{
    // A token is stored from the start, so the check for a missing authorization header proves
    // that signing in does not send it.
    GirisIstemcisiTesti() { girisYapilmis(); }

    // The extra member ek must survive: the result carries the server's whole object, not only the
    // fields the client checks.
    const JSONDegeri oturum = Nesne{{u"belirtec"_s, u"b"_s}, {u"cihazId"_s, 1}, {u"ek"_s, true}};
    GirisIstemcisi giris{ag, kimlik, u"Büro"_s};
};

} // namespace

TEST_F(GirisIstemcisiTesti, epostaylaGirisinSonuclari)
{
    const GirisSonucu dogrulama = DogrulamaGerekli{u"a@b.c"_s};
    const struct
    {
        int durum;
        JSONDegeri govde;
        std::variant<GirisSonucu, QString> sonuc; // or the error's code
    } durumlar[] = {
        {200, oturum, GirisSonucu(GirisTamam{oturum})},
        {200, Nesne{{u"dogrulamaGerekli"_s, 1}}, dogrulama},
        {200, Nesne{{u"dogrulamaGerekli"_s, u""_s}}, u"HESAP_YANIT"_s},
        {200, Nesne{{u"belirtec"_s, u""_s}, {u"cihazId"_s, 1}}, u"HESAP_YANIT"_s},
        {200, Nesne{{u"belirtec"_s, u"b"_s}, {u"cihazId"_s, true}}, u"HESAP_YANIT"_s},
        {403, Nesne{{u"kod"_s, u"EPOSTA_DOGRULANMADI"_s}}, dogrulama},
        {403, Nesne{{u"kod"_s, u"EPOSTA_DOGRULANMADI"_s}, {u"eposta"_s, u"d@e.f"_s}},
         GirisSonucu(DogrulamaGerekli{u"d@e.f"_s})},
        {403, Nesne{}, u"HTTP_403"_s},
    };
    for (const auto& durum : durumlar) {
        // A new server for each row keeps its reply and recorded request apart from those of other
        // rows. The client has to be pointed at it before the call.
        deneme::SahteSunucu yeni;
        sunucuKoku(yeni.kok());
        yeni.yanitla(eposta, durum.durum, durum.govde);
        if (const auto* sonuc = std::get_if<GirisSonucu>(&durum.sonuc))
            EXPECT_EQ(bekle(giris.epostaIleGiris(u"a@b.c"_s, u"şifre"_s)), *sonuc);
        else
            EXPECT_EQ(hatasi(giris.epostaIleGiris(u"a@b.c"_s, u"şifre"_s)).kod,
                      std::get<QString>(durum.sonuc));
        EXPECT_EQ(yeni.son().baslik(u"authorization"), std::nullopt);
        EXPECT_EQ(
            QString::fromUtf8(yeni.son().govde.bayt),
            uR"({"cihazAd":"Büro","eposta":"a@b.c","platform":"linux","sifre":"şifre","surum":"1.2.3"})");
    }
}

TEST_F(GirisIstemcisiTesti, sosyalGirisYalnizVerileniYollar)
{
    // Builds the expected body from the three device fields and the given extras. Comparing whole
    // objects also catches a field that should have been left out.
    const auto govde = [](const Nesne& ek) {
        return JSONDegeri(
                   Nesne{{u"cihazAd"_s, u"Büro"_s}, {u"platform"_s, u"linux"_s}, {u"surum"_s, u"1.2.3"_s}})
            .birlestir(ek);
    };
    // No provider is set, and the request goes to the apple path. The unset consent and account
    // type must not appear in the body.
    SosyalGirdi girdi{.jeton = u"j"_s, .nonce = u"n"_s, .ad = u""_s, .yetkiKodu = u"y"_s};
    sunucu.yanitla(u"POST /uygulama/giris/apple"_s, 200, Nesne{{u"dogrulamaGerekli"_s, true}});
    sunucu.yanitla(u"POST /uygulama/giris/google"_s, 200, oturum);
    EXPECT_EQ(bekle(giris.sosyalGiris(girdi)), GirisSonucu(DogrulamaGerekli{}));
    EXPECT_EQ(sunucu.sonGovde(),
              govde({{u"identityToken"_s, u"j"_s}, {u"nonce"_s, u"n"_s}, {u"authorizationCode"_s, u"y"_s}}));
    // The same input now goes to google: the token is sent as idToken, and the authorization code
    // is left out although girdi still holds it.
    girdi.saglayici = SosyalGirdi::Saglayici::google;
    girdi.onay = true;
    girdi.hesapTuru = HesapTuru::hakim;
    bekle(giris.sosyalGiris(girdi));
    EXPECT_EQ(
        sunucu.sonGovde(),
        govde(
            {{u"idToken"_s, u"j"_s}, {u"nonce"_s, u"n"_s}, {u"onay"_s, true}, {u"hesapTuru"_s, u"hakim"_s}}));
}

TEST_F(GirisIstemcisiTesti, kayitOnaylariHepYollar)
{
    sunucu.yanitla(u"POST /uygulama/kayit"_s, 200, oturum);
    // Both consents were left unset and are still sent, as false, so the server sees a clear no. A
    // missing name, by contrast, is omitted.
    bekle(giris.kayit({.eposta = u"a@b.c"_s, .sifre = u"s"_s}));
    EXPECT_EQ(sunucu.sonGovde()[u"onay"], JSONDegeri(false));
    EXPECT_EQ(sunucu.sonGovde()[u"acikRiza"], JSONDegeri(false));
    EXPECT_EQ(sunucu.sonGovde().uye(u"ad"), nullptr);

    // Verifying must yield a session, so an empty success is an error; sending the code again
    // needs no body and accepts 204.
    sunucu.yanitla(u"POST /uygulama/kayit/dogrula"_s, {200, {}, {}});
    EXPECT_EQ(hatasi(giris.kayitDogrula(u"a@b.c"_s, u"1"_s)).kod, u"HESAP_YANIT");
    sunucu.yanitla(u"POST /auth/kod-yenile"_s, {204, {}, {}});
    bekle(giris.koduYenidenGonder(u"a@b.c"_s));
    EXPECT_EQ(sunucu.son().govde.bayt, R"({"eposta":"a@b.c"})");
}
