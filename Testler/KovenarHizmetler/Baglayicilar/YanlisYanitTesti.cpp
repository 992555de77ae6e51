#include "Testler/Ciftler/YanlisYanitlar.h"

#include "KovenarHizmetler/Baglayicilar/AvukatDosyaKaynakBaglayicisi.h"
#include "KovenarHizmetler/Baglayicilar/KaynakYaniti.h"
#include "KovenarHizmetler/Baglayicilar/UyapAvukatBaglayicisi.h"
#include "KovenarHizmetler/Gonderim/GonderimHukmu.h"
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
void yanitla(SahteWebOturumu& sayfa, const YanlisYanit& yanlis, bool boyu = true)
{
    QMap<QString, QString> basliklar{{u"content-type"_s, yanlis.tur},
                                     {u"content-disposition"_s, u"attachment; filename=\"karar.pdf\""_s}};
    if (boyu)
        basliklar.insert(u"content-length"_s, QString::number(yanlis.govde.size()));
    sayfa.yanitla = [yanlis, basliklar](SayfaIstegi istek) {
        return [](SayfaYaniti yanit) -> Gorev<SayfaYaniti> {
            co_return yanit;
        }({yanlis.durum, istek.url, basliklar, yanlis.govde});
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
        EXPECT_EQ(GonderimHukmu::yanittan(gonder(UyapIslemi::evrakGonder, evrak)).sonuc,
                  GonderimHukmu::Sonuc::belirsiz);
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
        EXPECT_TRUE(hataVerir(uets.belgeIndir(u"41028"_s, u"1"_s)));
        uetsHazir(yanlis);
        EXPECT_EQ(hatasi<uyap::UyapHatasi>(uets.tebligatAc(u"41030"_s, true)).kod, u"BELIRSIZ"_s);
    }
    uetsHazir({200, u"image/jpeg"_s, "\xFF\xD8\xFF yarim"}, false);
    EXPECT_EQ(hatasi<uyap::UyapHatasi>(uets.belgeIndir(u"41028"_s, u"1"_s)).kod, u"PORTAL_ULASILAMADI"_s);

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

} // namespace
} // namespace kovenar::hizmet
