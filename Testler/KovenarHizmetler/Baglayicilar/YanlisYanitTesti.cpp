#include "Testler/Ciftler/YanlisYanitlar.h"

#include "KovenarAlan/Yanit/BelgeBicimi.h"
#include "KovenarAlan/Yanit/YazmaHukmu.h"
#include "KovenarHizmetler/Baglayicilar/AvukatDosyaKaynakBaglayicisi.h"
#include "KovenarHizmetler/Baglayicilar/KaynakYaniti.h"
#include "KovenarHizmetler/Baglayicilar/UyapAvukatBaglayicisi.h"
#include "KovenarHizmetler/Gonderim/GonderimHukmu.h"
#include "KovenarTemel/Metin/Base64.h"
#include "Testler/Ciftler/DurustYanitlar.h"
#include "Testler/Ciftler/HataBekle.h"
#include "Testler/Ciftler/Json.h"
#include "Testler/Ciftler/SiteOrtami.h"

#include <gtest/gtest.h>

// Portals and proxies answer errors with any status: none of them is a document, a list or a success.
namespace kovenar::hizmet {
namespace {

using namespace deneme;
using uyap::SayfaIstegi;
using uyap::SayfaYaniti;

// From now on the page gets this answer, with its length unless it is cut.
void yanitla(SahteWebOturumu& sayfa, const YanlisYanit& yanlis, bool boyu = true,
             const QString& ad = u"karar.pdf"_s)
{
    QMap<QString, QString> basliklar{{u"content-type"_s, yanlis.tur}};
    if (!ad.isEmpty())
        basliklar.insert(u"content-disposition"_s, u"attachment; filename=\"%1\""_s.arg(ad));
    if (boyu)
        basliklar.insert(u"content-length"_s, QString::number(yanlis.govde.size()));
    sayfa.yanitla = [yanlis, basliklar](SayfaIstegi istek) {
        // Where this fails, too, nothing is sent.
        const bool soru = istek.url.path() == uyap::UcTarifi::yoklama;
        return [](SayfaYaniti yanit) -> Gorev<SayfaYaniti> {
            co_return yanit;
        }(soru ? SayfaYaniti{200, istek.url, {}, "[]"}
               : SayfaYaniti{yanlis.durum, istek.url, basliklar, yanlis.govde});
    };
}

std::string adi(const YanlisYanit& yanlis)
{
    return std::to_string(yanlis.durum) + ' ' + yanlis.govde.toStdString();
}

template <class T>
bool hataVerir(Gorev<T> gorev)
{
    try {
        bekle(std::move(gorev));
        return false;
    } catch (const std::exception&) {
        return true;
    }
}

TEST(YanlisYanit, lawyersPortal)
{
    PortalOrtami ortam;
    UyapAvukatBaglayicisi port(ortam.modul);
    AvukatDosyaKaynakBaglayicisi kaynak(port);
    const auto hazir = [&](const YanlisYanit& yanlis) {
        if (ortam.modul->avukat().durum() != UyapOturumDurumu::bagli)
            ortam.baglan();
        yanitla(ortam.sayfa(), yanlis);
    };
    const auto gonder = [&](UyapIslemi islem, const JSONDegeri& govde) {
        return ortam.calistir(port.isle(islem, govde, kaynakBaglami(u"POST"_s, hamDeger(islem))));
    };
    const JSONDegeri evrak = JSONDegeri::Nesne{
        {u"onay"_s, true},
        {u"dosyaId"_s, 1},
        {u"turKodu"_s, 2},
        {u"udfB64"_s, base64Yaz(SahteBelgeImza::udf("metin", "CMS"))},
    };
    const AvukatDosyasi dosya{.kimlik = 1};
    for (const YanlisYanit& yanlis : yanlisYanitlar()) {
        SCOPED_TRACE(adi(yanlis));
        hazir(yanlis);
        EXPECT_TRUE(hataVerir(kaynak.dosyaAra(YargiTuru::hukuk, u"0920"_s, true, 1, 500)));
        hazir(yanlis);
        EXPECT_TRUE(hataVerir(kaynak.evraklar(dosya)));
        hazir(yanlis);
        EXPECT_TRUE(hataVerir(kaynak.evrakIndir({.evrakId = u"1"_s}, dosya)));
        hazir(yanlis);
        EXPECT_NE(GonderimHukmu::yanittan(gonder(UyapIslemi::evrakGonder, evrak)).sonuc, YazmaHukmu::yapildi);
        hazir(yanlis);
        const JSONDegeri tevzi = json(R"({"onay":true,"tevziForm":{"a":1}})");
        if (yanlis.durum == 500)
            EXPECT_EQ((*gonder(UyapIslemi::yazmaTevzi, tevzi).govde)[u"code"], JSONDegeri(u"BELIRSIZ"_s));
    }
}

TEST(YanlisYanit, uetsAndCitizensPortal)
{
    SiteOrtami o;
    auto& uets = o.modul->uets();
    auto& vatandas = o.modul->vatandas();
    const auto uetsHazir = [&](const YanlisYanit& yanlis, bool boyu = true) {
        if (uets.durum() != UyapOturumDurumu::bagli) {
            bekle(uets.girisPenceresiAc());
            o.penceredeGir(o.uets, uets, SahteSite::ornekKimlik);
        }
        yanitla(o.sayfa(), yanlis, boyu);
    };
    for (const YanlisYanit& yanlis : yanlisYanitlar()) {
        SCOPED_TRACE(adi(yanlis));
        for (const auto& [yol, govde] : {std::pair(u"/uets/messages"_s, std::optional(json("{}"))),
                                         {u"/uets/folders"_s, std::nullopt},
                                         {u"/uets/unread"_s, std::nullopt}}) {
            uetsHazir(yanlis);
            EXPECT_GE(bekle(o.iste(yol, govde)).durum, 400) << yol.toStdString();
        }
        uetsHazir(yanlis);
        EXPECT_TRUE(hataVerir(uets.deliller(u"41028"_s)));
        uetsHazir(yanlis);
        EXPECT_TRUE(hataVerir(uets.belgeIndir(u"41028"_s, {u"1"_s})));
        uetsHazir(yanlis);
        EXPECT_EQ(hatasi<uyap::UyapHatasi>(uets.tebligatAc(u"41030"_s, true)).kod, u"BELIRSIZ"_s);
    }
    uetsHazir({200, u"image/jpeg"_s, "\xFF\xD8\xFF yarim"}, false);
    EXPECT_EQ(hatasi<uyap::UyapHatasi>(uets.belgeIndir(u"41028"_s, {u"1"_s})).kod, u"PORTAL_ULASILAMADI"_s);

    for (const YanlisYanit& yanlis : yanlisYanitlar()) {
        SCOPED_TRACE(adi(yanlis));
        const auto hazir = [&] {
            if (vatandas.durum() != UyapOturumDurumu::bagli) {
                bekle(vatandas.girisPenceresiAc());
                o.penceredeGir(o.vatandas, vatandas, SahteSite::ornekKimlik);
            }
            yanitla(o.sayfa(), yanlis);
        };
        hazir();
        EXPECT_TRUE(hataVerir(vatandas.yenile()));
        hazir();
        EXPECT_TRUE(hataVerir(vatandas.evraklar(u"5004"_s)));
        hazir();
        EXPECT_TRUE(hataVerir(vatandas.evrak(u"5004"_s, u"61"_s)));
    }
}

// Every one can be opened, with a length and without.
TEST(DurustYanit, documentsOfAllPortals)
{
    PortalOrtami ortam;
    UyapAvukatBaglayicisi port(ortam.modul);
    AvukatDosyaKaynakBaglayicisi avukat(port);
    ortam.baglan();
    SiteOrtami o;
    auto& uets = o.modul->uets();
    auto& vatandas = o.modul->vatandas();
    const auto herBelge = [](SahteWebOturumu& sayfa, const std::function<QByteArray()>& indir) {
        for (const DurustBelge& belge : durustBelgeler()) {
            for (const bool boyu : {true, false}) {
                yanitla(sayfa, {200, belge.tur, belge.govde}, boyu, belge.ad);
                EXPECT_EQ(indir(), belge.govde) << belge.ad.toStdString() << ' ' << boyu;
            }
            EXPECT_EQ(BelgeBicimi::taninir(belge.govde), belge.saklanir) << belge.ad.toStdString();
        }
    };
    herBelge(ortam.sayfa(),
             [&] { return bekle(avukat.evrakIndir({.evrakId = u"1"_s}, AvukatDosyasi{.kimlik = 1})).veri; });
    bekle(uets.girisPenceresiAc());
    o.penceredeGir(o.uets, uets, SahteSite::ornekKimlik);
    herBelge(o.sayfa(), [&] { return bekle(uets.belgeIndir(u"41028"_s, {u"1"_s})).veri; });

    // The part of a notification is known by its length, whatever it is and however it is called.
    const QByteArray sayfa = "<html><a href='/giris'>Sistem bakımda</a>";
    yanitla(o.sayfa(), {200, u"text/html"_s, sayfa});
    const auto parca = [&](qint64 boyut) { return uets.belgeIndir(u"41030"_s, {u"2"_s, {}, boyut}); };
    EXPECT_EQ(bekle(parca(sayfa.size())).icerikTuru, u"text/plain"_s);
    EXPECT_TRUE(hataVerir(parca(sayfa.size() + 1)));

    bekle(vatandas.girisPenceresiAc());
    o.penceredeGir(o.vatandas, vatandas, SahteSite::ornekKimlik);
    herBelge(o.sayfa(),
             [&] { return *base64Coz(*bekle(vatandas.evrak(u"5004"_s, u"61"_s))[u"base64"].metinDegeri()); });
}

TEST(DurustYanit, listsOfAllPortals)
{
    PortalOrtami ortam;
    UyapAvukatBaglayicisi port(ortam.modul);
    AvukatDosyaKaynakBaglayicisi avukat(port);
    ortam.baglan();
    const auto gelsin = [](SahteWebOturumu& sayfa, const char* govde) {
        yanitla(sayfa, {200, u"text/html"_s, govde}, true, {});
    };
    const auto dosyalar = [&] { return avukat.dosyaAra(YargiTuru::hukuk, u"0920"_s, true, 1, 500); };
    for (const auto& [govde, adet] : {std::pair("[]", 0),
                                      {R"({"data":[]})", 0},
                                      {"[[],0]", 0},
                                      {R"([[{"dosyaId":1}],1])", 1},
                                      {R"([{"mesaj":"Liste"},{"dosyaID":"a"}])", 1},
                                      {R"({"sonuc":{"liste":[{"dosyaId":1}]}})", 1}}) {
        gelsin(ortam.sayfa(), govde);
        EXPECT_EQ(bekle(dosyalar()).dosyalar.size(), adet) << govde;
    }
    for (const auto& [govde, adet] : {std::pair("[]", 0),
                                      {R"({"tumEvraklar":null,"son20Evrak":[]})", 0},
                                      {R"({"tumEvraklar":{}})", 0},
                                      {R"({"a":{"b":[{"evrakId":1}]}})", 1}}) {
        gelsin(ortam.sayfa(), govde);
        EXPECT_EQ(bekle(avukat.evraklar(AvukatDosyasi{.kimlik = 1})).size(), adet) << govde;
    }
    // Rows that are all something else are no list, and say why.
    gelsin(ortam.sayfa(), R"([{"mesaj":"Sorgunuz sıraya alındı."}])");
    EXPECT_EQ(hatasi(dosyalar()).ileti, u"Sorgunuz sıraya alındı."_s);
    for (const char* govde : {R"([{"mesaj":"Sorgunuz sıraya alındı."}])", R"({"tumEvraklar":"Bakımda"})",
                              R"({"tumEvraklar":{"a":[{"mesaj":"Sıraya alındı."}]}})"}) {
        gelsin(ortam.sayfa(), govde);
        EXPECT_TRUE(hataVerir(avukat.evraklar(AvukatDosyasi{.kimlik = 1}))) << govde;
    }

    SiteOrtami o;
    auto& uets = o.modul->uets();
    bekle(uets.girisPenceresiAc());
    o.penceredeGir(o.uets, uets, SahteSite::ornekKimlik);
    for (const char* govde : {"[]", R"({"items":[]})", R"({"data":{"content":[]}})", R"([{"id":1}])"}) {
        gelsin(o.sayfa(), govde);
        EXPECT_EQ(bekle(o.iste(u"/uets/messages"_s, json("{}"))).durum, 200) << govde;
        EXPECT_EQ(bekle(o.iste(u"/uets/folders"_s, std::nullopt)).durum, 200) << govde;
    }
    auto& vatandas = o.modul->vatandas();
    bekle(vatandas.girisPenceresiAc());
    o.penceredeGir(o.vatandas, vatandas, SahteSite::ornekKimlik);
    gelsin(o.sayfa(), R"({"dosyalar":[]})");
    EXPECT_FALSE(hataVerir(vatandas.yenile()));
    gelsin(o.sayfa(), R"({"evraklar":[]})");
    EXPECT_FALSE(hataVerir(vatandas.evraklar(u"5004"_s)));
}

TEST(DurustYanit, writesOfThePortals)
{
    PortalOrtami ortam;
    UyapAvukatBaglayicisi port(ortam.modul);
    ortam.baglan();
    const JSONDegeri tevzi = json(R"({"onay":true,"tevziForm":{"a":1}})");
    for (const char* govde : {"[]", "true", "5", R"({"success":true})", R"({"mesaj":"Alındı."})"}) {
        yanitla(ortam.sayfa(), {200, u"application/json"_s, govde}, true, {});
        const YerelYanit yanit = ortam.calistir(port.isle(
            UyapIslemi::yazmaTevzi, tevzi, kaynakBaglami(u"POST"_s, hamDeger(UyapIslemi::yazmaTevzi))));
        EXPECT_EQ(yazmaHukmu(yanit), YazmaHukmu::yapildi) << govde;
    }
    SiteOrtami o;
    auto& uets = o.modul->uets();
    bekle(uets.girisPenceresiAc());
    o.penceredeGir(o.uets, uets, SahteSite::ornekKimlik);
    for (const char* govde : {R"({"id":41030})", R"({"parts":[]})"}) {
        yanitla(o.sayfa(), {200, u"application/json"_s, govde}, true, {});
        EXPECT_FALSE(hataVerir(uets.tebligatAc(u"41030"_s, true))) << govde;
    }
}

} // namespace
} // namespace kovenar::hizmet
