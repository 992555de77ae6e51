/*
 * Checks how a computer is linked to an account, how the stored token is used and removed, and a
 * few calls made with it. Linking has two steps: starting sends only a digest of a verifier, and
 * asking for the result sends the verifier itself, which lets the server match the two. Only a
 * completed link stores a token, and later calls read it from the vault. Failures of the server
 * and of the vault are told apart by their codes.
 */
#include "KovenarAltyapi/Istemciler/HesapIstemcisi.h"
#include "Testler/Ciftler/HataBekle.h"
#include "Testler/Ciftler/SunucuOrtami.h"

#include <gtest/gtest.h>

using namespace kovenar;
using namespace kovenar::altyapi;
using deneme::bekle;
using deneme::hatasi;
using Tur = BaglanmaSonucu::Tur;
using Nesne = JSONDegeri::Nesne;

namespace {

const QString baslat = u"POST /uygulama/baglan/baslat"_s;
const QString al = u"POST /uygulama/baglan/al"_s;
const QString ben = u"GET /uygulama/ben"_s;

struct HesapIstemcisiTesti : testing::Test, deneme::SunucuOrtami
{
    HesapIstemcisi hesap{ag, kasa, kimlik};
};

} // namespace

TEST_F(HesapIstemcisiTesti, bilgisayariHesabaBaglar)
{
    // The interval arrives as text, not as a number, so the default of 2 seconds applies; no
    // lifetime is given, which makes it 600.
    sunucu.yanitla(baslat, 200,
                   Nesne{{u"istek"_s, u"i1"_s},
                         {u"kullaniciKodu"_s, u"ABCD"_s},
                         {u"dogrulamaUrl"_s, u"https://panel.ornek.test/bagla"_s},
                         {u"aralikSn"_s, u"5"_s}});
    const CihazBaglanmaIstegi istek = bekle(hesap.baglanmayiBaslat(u"Büro"_s));
    EXPECT_EQ(istek.aralikSn, 2);
    EXPECT_EQ(istek.sureSn, 600);
    const QString beklenen = uR"({"cihazAd":"Büro","ozet":"%1","platform":"linux","surum":"1.2.3"})"_s.arg(
        HesapIstemcisi::ozet(istek.dogrulayici));
    EXPECT_EQ(QString::fromUtf8(sunucu.son().govde.bayt), beklenen);
    EXPECT_EQ(sunucu.son().baslik(u"authorization"), std::nullopt);

    // The first poll finds the request pending and must store nothing; the second brings the
    // token.
    sunucu.yanitla(al, 428, Nesne{{u"kod"_s, u"BEKLIYOR"_s}});
    sunucu.yanitla(al, 200, Nesne{{u"belirtec"_s, u"gizli-belirtec"_s}, {u"cihazId"_s, 7}});
    EXPECT_EQ(bekle(hesap.baglanmaSonucu(istek)).tur, Tur::bekliyor);
    EXPECT_EQ(hesap.belirtec(), std::nullopt);
    const BaglanmaSonucu sonuc = bekle(hesap.baglanmaSonucu(istek));
    EXPECT_EQ(sonuc.tur, Tur::tamam);
    EXPECT_EQ(sonuc.cihaz->cihazId, u"7");
    EXPECT_EQ(sunucu.sonGovde()[u"dogrulayici"], JSONDegeri(istek.dogrulayici));

    sunucu.yanitla(ben, 200, Nesne{{u"kullanici"_s, Nesne{{u"id"_s, 3}}}});
    // Any code the server gives with this 401 is replaced by HESAP_IPTAL and the client's own
    // text. The token stays in the vault: removing it is left to the caller.
    sunucu.yanitla(ben, 401, Nesne{{u"kod"_s, u"BASKA"_s}, {u"hata"_s, u"Sunucunun sözü"_s}});
    EXPECT_EQ(bekle(hesap.ben()).kullanici.id, u"3");
    EXPECT_EQ(sunucu.son().baslik(u"authorization"), u"Bearer gizli-belirtec"_s);
    EXPECT_EQ(hatasi(hesap.ben()),
              KovenarHatasi(u"HESAP_IPTAL"_s, u"Bu bilgisayarın Kovenar bağlantısı kaldırıldı."_s, 401));
    EXPECT_TRUE(hesap.belirtec());
}

TEST_F(HesapIstemcisiTesti, baglanmaYanitlariniAyirir)
{
    const QString genel = u"Kovenar sunucusu isteği tamamlayamadı (HTTP %1)."_s;
    // The same status can mean different things, so the code decides first. A plain 410 is an
    // expired request, but with KULLANILDI it was already used; a 403 is a refusal only with
    // REDDEDILDI and otherwise a general error.
    const struct
    {
        int durum;
        JSONDegeri govde;
        std::variant<Tur, KovenarHatasi> sonuc;
    } durumlar[] = {
        {403, Nesne{{u"kod"_s, u"REDDEDILDI"_s}}, Tur::reddedildi},
        {403, Nesne{}, KovenarHatasi(u"HTTP_403"_s, genel.arg(403), 403)},
        {410, Nesne{}, Tur::sureDoldu},
        {410, Nesne{{u"code"_s, u"KULLANILDI"_s}}, Tur::kullanildi},
        {400, Nesne{{u"kod"_s, u"DOGRULAYICI"_s}}, Tur::dogrulayiciHatali},
        {500, Nesne{{u"kod"_s, u"X"_s}, {u"mesaj"_s, u"Söz"_s}}, KovenarHatasi(u"X"_s, u"Söz"_s, 500)},
        {200, Nesne{{u"cihazId"_s, 1}, {u"belirtec"_s, u""_s}},
         KovenarHatasi(u"HESAP_YANIT"_s, u"Kovenar sunucusunun yanıtı okunamadı."_s, 502)},
    };
    for (const auto& durum : durumlar) {
        // Each row gets its own server, so its reply cannot be mixed up with one from another row.
        deneme::SahteSunucu yeni;
        sunucuKoku(yeni.kok());
        yeni.yanitla(al, durum.durum, durum.govde);
        if (const auto* tur = std::get_if<Tur>(&durum.sonuc))
            EXPECT_EQ(bekle(hesap.baglanmaSonucu({})).tur, *tur) << durum.durum;
        else
            EXPECT_EQ(hatasi(hesap.baglanmaSonucu({})), std::get<KovenarHatasi>(durum.sonuc)) << durum.durum;
    }
    EXPECT_EQ(hesap.belirtec(), std::nullopt);
}

TEST_F(HesapIstemcisiTesti, girisYoksaHicbirSeyGondermez)
{
    kasa.metinYaz(u""_s, KasaHesabi::cihazBelirteci);
    EXPECT_EQ(hatasi(hesap.ben()).kod, u"HESAP_YOK");
    girisYapilmis();
    // The vault now fails on reading. That has its own code, so the user is not told to sign in
    // again, and no request goes out without a token.
    kasa.okumaz = true;
    EXPECT_EQ(hatasi(hesap.webGirisKodu()).kod, u"NO_DPAPI") << "locked is not signed out";
    EXPECT_TRUE(sunucu.istekler.empty());
}

TEST_F(HesapIstemcisiTesti, cikisSunucuSussaDaBelirteciSiler)
{
    girisYapilmis();
    sunucu.kapat(u"POST /uygulama/cikis"_s);
    // The token is deleted before the server is told, which is why cikis() takes it as an
    // argument. The dropped connection must not surface as an error.
    EXPECT_TRUE(hesap.belirteciSil());
    bekle(hesap.cikis(u"eski"_s));
    EXPECT_EQ(sunucu.sayi(u"POST /uygulama/cikis"_s), 1);
    EXPECT_EQ(hesap.belirtec(), std::nullopt);

    // What cannot be deleted is overwritten; when that fails too, the caller hears of it.
    girisYapilmis();
    kasa.silmez = true;
    EXPECT_TRUE(hesap.belirteciSil());
    EXPECT_EQ(hesap.belirtec(), std::nullopt);
    girisYapilmis();
    // Deleting is still blocked from above, so with writing blocked too no way is left to remove
    // the token.
    kasa.yazmaz = true;
    EXPECT_FALSE(hesap.belirteciSil());
}

TEST_F(HesapIstemcisiTesti, asistanIzninePanelOnayiniTasir)
{
    girisYapilmis();
    // One reply serves both decisions, since the last one scripted for a request keeps being used.
    sunucu.yanitla(u"POST /oauth/onay"_s, {200, {}, {}});
    bekle(hesap.mcpOnayKarari(u"ist_1"_s, true, u"v2"_s));
    EXPECT_EQ(sunucu.son().govde.bayt, R"({"istek_id":"ist_1","karar":"onay","kvkk_onay_surum":"v2"})");
    // The consent version is given here too but is sent only with an approval.
    bekle(hesap.mcpOnayKarari(u"ist_1"_s, false, u"v2"_s));
    EXPECT_EQ(sunucu.son().govde.bayt, R"({"istek_id":"ist_1","karar":"red"})");
    // No lifetime is given with the code, so 60 is assumed.
    sunucu.yanitla(u"POST /uygulama/web-giris"_s, 200, Nesne{{u"kod"_s, u"k"_s}});
    EXPECT_EQ(bekle(hesap.webGirisKodu()), (WebGirisKodu{u"k"_s, 60}));
    EXPECT_EQ(sunucu.son().govde.bayt, "{}");
    EXPECT_EQ(hatasi(hesap.mcpOnayIstegi(u"ist_2"_s)).ileti,
              u"Kovenar sunucusu bu işlemi henüz desteklemiyor (HTTP 404). Daha sonra yeniden deneyin.");
}
