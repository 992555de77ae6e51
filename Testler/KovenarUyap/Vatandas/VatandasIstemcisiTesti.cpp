#include "Testler/Ciftler/Json.h"
#include "Testler/Ciftler/SiteOrtami.h"

#include <gtest/gtest.h>

namespace kovenar::uyap {
namespace {

using namespace deneme;
using enum UyapOturumDurumu;
const QString cerezler = u"vatandas-cerezler.json"_s;

struct VatandasIstemcisiTesti : ::testing::Test
{
    VatandasIstemcisi& vatandas() { return o.modul->vatandas(); }
    void gir()
    {
        bekle(vatandas().girisPenceresiAc());
        o.penceredeGir(o.vatandas, vatandas(), SahteSite::ornekKimlik);
    }
    void yenidenBaslat()
    {
        bekle(o.modul->durdur());
        o.yenidenBaslat();
        o.modul->baslat();
        EXPECT_TRUE(o.ilerlet([&] { return vatandas().durum() != baglaniyor; }));
    }
    UyapJSON oturum() { return bekle(o.iste(u"/vatandas/oturum"_s)).govde; }

    SiteOrtami o;
};

TEST_F(VatandasIstemcisiTesti, IsConnectedOnlyWithItsList)
{
    o.vatandas.arizala(u"/dosyalar"_s, SahteSite::Ariza::bakim, 5);
    gir();
    EXPECT_EQ(oturum(), json(R"({"status":"DISCONNECTED","hata":"Bakım"})"));
    EXPECT_EQ(bekle(o.iste(u"/vatandas/dosyalar"_s)).durum, 409);
    gir();
    EXPECT_EQ(o.vatandas.kacKez(u"/dosyalar"_s), 6);
    EXPECT_EQ(oturum()[u"dosyaSayisi"], UyapJSON(5));
    EXPECT_EQ(
        bekle(o.iste(u"/vatandas/evraklar"_s, json(R"({"dosyaId":5004})"))).govde,
        json(
            R"({"evraklar":[{"evrakId":"61","ad":"Son tutanak.udf","tur":"Tutanak","tarih":"28.02.2025"}]})"));
    EXPECT_EQ(bekle(o.iste(u"/vatandas/evrak"_s, json(R"({"dosyaId":"5004"})"))).durum, 400);
}

TEST_F(VatandasIstemcisiTesti, KeepsItsOwnCookiesUntilThePortalRefusesThem)
{
    gir();
    EXPECT_EQ(UyapJSON::oku(o.depo->oku(cerezler).veri).dizi().size(), 1);

    o.vatandas.arizala(u"/kullanici"_s, SahteSite::Ariza::kopuk);
    yenidenBaslat();
    EXPECT_EQ(vatandas().durum(), bagliDegil);
    yenidenBaslat();
    EXPECT_EQ(vatandas().durum(), bagli);
    EXPECT_EQ(o.vatandas.kacKez(u"/cikis"_s), 0);

    o.vatandas.oturumlariBitir();
    yenidenBaslat();
    EXPECT_EQ(
        oturum(),
        json(R"({"status":"EXPIRED","hata":"e-Devlet oturumunuzun süresi dolmuş; yeniden giriş yapın."})"));
    EXPECT_FALSE(o.depo->var(cerezler));

    gir();
    o.vatandas.oturumlariBitir();
    EXPECT_EQ(bekle(o.iste(u"/vatandas/yenile"_s, json("{}"))).govde[u"code"],
              UyapJSON(u"VATANDAS_OTURUM_DUSTU"_s));
    EXPECT_FALSE(o.depo->var(cerezler));
}

TEST_F(VatandasIstemcisiTesti, ASignOutDuringTheLogInLeavesNothingBehind)
{
    gir();
    bekle(o.modul->durdur());
    o.yenidenBaslat();
    o.vatandas.arizala(u"/dosyalar"_s, SahteSite::Ariza::asili);
    o.modul->baslat();
    ASSERT_TRUE(dondur([&] { return o.vatandas.kacKez(u"/dosyalar"_s) == 2; }, 30'000));
    EXPECT_EQ(oturum(), json(R"({"status":"CONNECTING","asama":"DOSYALAR"})"));
    bekle(vatandas().kes());
    dondur();
    EXPECT_EQ(oturum(), json(R"({"status":"DISCONNECTED"})"));
    EXPECT_FALSE(o.depo->var(cerezler));
    EXPECT_EQ(vatandas().kayitliKimlik(), std::nullopt);
    EXPECT_TRUE(o.sayfa().kapali);
}

} // namespace
} // namespace kovenar::uyap
