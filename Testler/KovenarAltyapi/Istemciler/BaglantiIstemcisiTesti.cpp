/*
 * Checks the client for connections, devices and shared signing permissions by the exact requests
 * it sends and by how it reads poor replies. The fixture joins the fake server's environment with
 * a clock set by hand, so expiry times can be compared exactly. Replies scripted for the same
 * request are used up in the order they were added, and several tests depend on that order.
 */
#include "KovenarAlan/Ortak/OrtakImzaMetinleri.h"
#include "KovenarAlan/Yanit/BelirsizHata.h"
#include "KovenarAltyapi/Istemciler/BaglantiIstemcisi.h"
#include "Testler/Ciftler/ElleSaat.h"
#include "Testler/Ciftler/HataBekle.h"
#include "Testler/Ciftler/SunucuOrtami.h"

#include <gtest/gtest.h>

using namespace kovenar;
using namespace kovenar::altyapi;
using deneme::bekle;
using deneme::hatasi;
using Nesne = JSONDegeri::Nesne;

namespace {

const QString belirtecAl = u"POST /ortak-imza/belirtec"_s;

struct BaglantiIstemcisiTesti : testing::Test, deneme::SunucuOrtami
{
    deneme::ElleSaat saat;
    BaglantiIstemcisi baglanti{ag, kasa, saat};
};

} // namespace

TEST_F(BaglantiIstemcisiTesti, istekleriYollarinaGonderir)
{
    girisYapilmis();
    // Each row holds a call, the method and path it must produce, and the exact body. An id is
    // escaped as one path segment, so a/b c becomes a%2Fb%20c, and JSON keys come out sorted.
    const struct
    {
        std::function<Gorev<void>(BaglantiIstemcisi&)> islem;
        QString istek;
        QByteArray govde;
    } durumlar[] = {
        {[](auto& b) { return b.apiAnahtariSil(u"a/b c"_s); },
         u"DELETE /baglantilar/api-anahtari/a%2Fb%20c"_s, ""},
        {[](auto& b) { return b.cihazSil(u"1"_s); }, u"DELETE /arac/cihazlar/1"_s, ""},
        {[](auto& b) { return b.ortakYetkiKabul(u"s"_s); }, u"POST /ortak-imza/bana-verilen/s/kabul"_s, ""},
        {[](auto& b) { return b.ortakYetkiBirak(u"s"_s); }, u"DELETE /ortak-imza/bana-verilen/s"_s, ""},
        {[](auto& b) { return b.ortakYetkiEkle(u"a@b.c"_s, true, false); }, u"POST /ortak-imza/yetki"_s,
         R"({"eposta":"a@b.c","imza":false,"sorgu":true})"},
        {[](auto& b) { return b.ortakIstasyonBulut(u"i"_s, u"Büro"_s, true); },
         u"POST /ortak-imza/istasyon/bulut"_s, "{\"acik\":true,\"ad\":\"Büro\",\"istasyonId\":\"i\"}"},
    };
    for (const auto& durum : durumlar) {
        sunucu.yanitla(durum.istek, {204, {}, {}});
        EXPECT_NO_THROW(bekle(durum.islem(baglanti))) << durum.istek.toStdString();
        EXPECT_EQ(sunucu.son().govde.bayt, durum.govde) << durum.istek.toStdString();
        EXPECT_EQ(sunucu.son().baslik(u"authorization"), u"Bearer gizli"_s);
    }
}

TEST_F(BaglantiIstemcisiTesti, yazmaninEksikYanitiIsteneneDuser)
{
    // These writes succeed with no body. The client then reports the values it was asked to set,
    // since the server accepted them.
    for (const QString& istek :
         {u"POST /baglantilar/ayarlar"_s, u"PUT /ortak-imza/yetki/k"_s, u"POST /baglantilar/api-anahtari"_s})
        sunucu.yanitla(istek, {200, {}, {}});
    EXPECT_FALSE(bekle(baglanti.tcknMaskesiKaydet(false)));
    EXPECT_EQ(bekle(baglanti.ortakYetkiVer(u"k"_s, true, false)), (OrtakYetkiSatiri::Yetkiler{true, false}));
    EXPECT_TRUE(bekle(baglanti.ortakYetkiUzak(u"k"_s, true, true, true)));
    // An API key cannot be filled in from the request, so here the missing body is an error, and
    // one that leaves the outcome open.
    EXPECT_TRUE(belirsizMi(hatasi(baglanti.apiAnahtariUret(u"ad"_s)))) << "there may be a new one";

    const QString sayi = u"GET /ortak-imza/bana-verilen/sayi"_s;
    // A negative count is raised to 0. In the next reply sayi is not a number, so the count is
    // taken from bekleyen.
    sunucu.yanitla(sayi, 200, Nesne{{u"sayi"_s, -3}});
    sunucu.yanitla(sayi, 200, Nesne{{u"sayi"_s, u"x"_s}, {u"bekleyen"_s, 2}});
    EXPECT_EQ(bekle(baglanti.ortakBekleyenYetkiSayisi()), 0);
    EXPECT_EQ(bekle(baglanti.ortakBekleyenYetkiSayisi()), 2);
}

TEST_F(BaglantiIstemcisiTesti, istasyonBelirteciAlir)
{
    const QString alinamadi = u"Ortak e-imza yetkisi alınamadı."_s;
    // Five replies for the five calls below, in this order. The first names no expiry, so the
    // token is taken to last 300,000 ms, five minutes, from the clock's present time.
    sunucu.yanitla(belirtecAl, 200, Nesne{{u"belirtec"_s, u"b"_s}});
    sunucu.yanitla(belirtecAl, 200, Nesne{});
    sunucu.yanitla(belirtecAl, {403, {}, {}});
    sunucu.yanitla(belirtecAl, 403,
                   Nesne{{u"kod"_s, OrtakImzaMetinleri::yetkiOnayBekliyorKodu()}, {u"hata"_s, u"x"_s}});
    sunucu.yanitla(belirtecAl, 403, Nesne{{u"kod"_s, u"BASKA"_s}, {u"hata"_s, u"x"_s}});
    EXPECT_EQ(bekle(baglanti.ortakBelirtec({})), (OrtakBelirteci{u"b"_s, double(saat.simdiMs() + 300'000)}));
    EXPECT_EQ(sunucu.son().govde.bayt, "{}");
    // A success without a token counts as a missing permission and gets status 502; the bare 403
    // after it gives the same code and text but keeps its own status.
    EXPECT_EQ(hatasi(baglanti.ortakBelirtec({})), KovenarHatasi(u"ORTAK_YETKI_YOK"_s, alinamadi, 502));
    EXPECT_EQ(hatasi(baglanti.ortakBelirtec({})), KovenarHatasi(u"ORTAK_YETKI_YOK"_s, alinamadi, 403));
    // For this code the server's text x is replaced by the application's own hint. Another code,
    // as in the last call, passes through with the server's text.
    EXPECT_EQ(hatasi(baglanti.ortakBelirtec({})),
              KovenarHatasi(OrtakImzaMetinleri::yetkiOnayBekliyorKodu(),
                            OrtakImzaMetinleri::yetkiOnayBekliyorIpucu(), 403));
    EXPECT_EQ(hatasi(baglanti.ortakBelirtec({})), KovenarHatasi(u"BASKA"_s, u"x"_s, 403));
}

TEST_F(BaglantiIstemcisiTesti, uzakIstasyonunYanitiHataDegildir)
{
    const QString uzak = u"POST /ortak-imza/uzak/i"_s;
    // The remote station's status is a result for the caller to judge, so even 500 is returned,
    // not thrown. The body is parsed and written again, which sorts its keys.
    sunucu.yanitla(uzak, 500, Nesne{{u"b"_s, 1}, {u"a"_s, 2}});
    sunucu.yanitla(uzak, {404, {}, "<html>"});
    const auto ilk = bekle(baglanti.ortakUzak(u"i"_s, u"/ortak/durum"_s, "{\"x\": 1}", 5));
    EXPECT_EQ(ilk.durum, 500);
    EXPECT_EQ(ilk.govde, R"({"a":2,"b":1})");
    EXPECT_EQ(sunucu.son().govde.bayt, R"({"govde":{"x":1},"yol":"/ortak/durum"})");
    // Input that is not JSON is sent as null, and the HTML reply is likewise returned as null.
    EXPECT_EQ(bekle(baglanti.ortakUzak(u"i"_s, u"/"_s, "bozuk", 5)).govde, "null");
    EXPECT_EQ(sunucu.son().govde.bayt, R"({"govde":null,"yol":"/"})");
}
