#include "Deneme/Dongu.h"
#include "KovenarTemel/Http/HTTPIstemcisi.h"
#include "KovenarTemel/Http/HTTPSunucusu.h"
#include "KovenarUyap/Avukat/URLSessionKesif.h"
#include "KovenarUyap/Desen.h"
#include "KovenarUyap/UyapHatasi.h"
#include "KovenarUyap/WebOturumu/SayfaMotoru.h"
#include "KovenarUyap/WebOturumu/YakalananIstek.h"
#include "KovenarUyap/YerelIstek.h"
#include "Testler/Ciftler/SahteWebOturumu.h"

#include <gtest/gtest.h>

namespace kovenar::uyap {

using deneme::bekle;

TEST(Desen, classesAndLettersKnowUnicode)
{
    const Desen desen(u"çıkış\\s+yap"_s);
    EXPECT_TRUE(desen.bulur(u"Önce ÇıKıŞ\u00a0YAP"_s));
    EXPECT_FALSE(desen.bulur(u"cikis yap"_s));
}

TEST(SayfaYaniti, aDocumentsTypeIsWhatItsBytesSayAndThenItsName)
{
    const auto tur = [](const QString& soylenen, const QByteArray& govde, const QString& ad = {}) {
        const QString yerlesim = u"attachment; filename=\"%1\""_s.arg(ad);
        return SayfaYaniti{
            200, {}, {{u"content-type"_s, soylenen}, {u"content-disposition"_s, yerlesim}}, govde}
            .icerikTuru();
    };
    EXPECT_EQ(tur(u"text/html"_s, "%PDF-1.7"), u"application/pdf"_s);
    EXPECT_EQ(tur(u"application/pdf"_s, "II\x2A\0"_ba), u"image/tiff"_s);
    EXPECT_EQ(tur(u"application/x-udf"_s, "PK\x03\x04"), u"application/x-udf"_s) << "one of many";
    EXPECT_EQ(tur({}, "PK\x03\x04"), u"application/octet-stream"_s);
    EXPECT_EQ(tur(u"application/octet-stream"_s, "PK\x03\x04", u"Rapor.odt"_s),
              u"application/vnd.oasis.opendocument.text"_s);
    EXPECT_EQ(tur(u"application/x-udf"_s, "PK\x03\x04", u"karar.udf"_s), u"application/x-udf"_s);
}

TEST(UyapHatasi, everyFailureBecomesOneAndGoesBack)
{
    const auto cevir = [](auto hata) { return UyapHatasi::hatadan(std::make_exception_ptr(hata)); };
    const UyapHatasi asil(u"KOTA"_s, u"Sınır"_s, {{u"bitis"_s, 5}});
    EXPECT_EQ(cevir(asil), asil);
    EXPECT_EQ(cevir(KovenarHatasi(u"BAD_PIN"_s, u"PIN yanlış"_s, 401,
                                  {{u"pinKoruma"_s, u"true"_s}, {u"sebep"_s, u"kart"_s}, {u"x"_s, u"y"_s}})),
              UyapHatasi(u"BAD_PIN"_s, u"PIN yanlış"_s, {{u"pinKoruma"_s, true}, {u"sebep"_s, u"kart"_s}}));
    EXPECT_EQ(cevir(IptalEdildi()), UyapHatasi(u"GIRIS_IPTAL"_s, u"İstek iptal edildi."_s));
    EXPECT_EQ(cevir(std::runtime_error("dosya açılamadı")), UyapHatasi({}, u"dosya açılamadı"_s));

    EXPECT_EQ(asil.kovenarHatasi(), KovenarHatasi(u"KOTA"_s, u"Sınır"_s, 500, {{u"bitis"_s, u"5"_s}}));
    EXPECT_EQ(UyapHatasi({}, u"x"_s).kovenarHatasi().kod, u"INTERNAL"_s);
}

TEST(YerelIstek, carriesTheBodyTheMarksAndTheScope)
{
    IstekBaglami baglam;
    baglam.yontem = u"post"_s;
    baglam.yol = u"/uyap/fetch"_s;
    baglam.kimlik = KimlikTuru::uygulama;
    baglam.arkaPlan = true;
    const YerelIstek istek(baglam, JSONDegeri(5), [] { return true; });
    EXPECT_EQ(istek.yontem, u"POST"_s);
    EXPECT_EQ(istek.govde, JSONDegeri(5));
    EXPECT_EQ(istek.kapsam, YerelIstek::Kapsam::mcp);
    EXPECT_EQ(istek.basliklar, (QMap<QString, QString>{{u"x-tz-arka-plan"_s, u"1"_s}}));
    EXPECT_TRUE(istek.istemciAyrildi());

    baglam = {};
    baglam.yontem = u"GET"_s;
    baglam.ortakIc = true;
    const YerelIstek okuma(baglam, JSONDegeri(5), [] { return false; });
    EXPECT_EQ(okuma.govde, std::nullopt);
    EXPECT_EQ(okuma.kapsam, YerelIstek::Kapsam::tarayici);
    EXPECT_EQ(okuma.basliklar, (QMap<QString, QString>{{u"x-tz-ortak-ic"_s, u"1"_s}}));
}

TEST(YakalananIstek, forgedReportsAreDroppedAndSecretsCut)
{
    const QUrl sayfa(u"https://avukat.ornek.test/giris"_s);
    const auto adresi = [&](const QString& url) -> QString {
        const auto istek =
            yakalananIstegiOku(JSONDegeri(JSONDegeri::Nesne{{u"url"_s, url}}).jsonMetni(), sayfa);
        return istek ? (*istek)[u"url"].metinHali() : u"-"_s;
    };
    const std::pair<QString, QString> durumlar[] = {
        {u"https://avukat.ornek.test/a?b=1"_s, u"https://avukat.ornek.test/a?b=1"_s},
        {u"https://avukat.ornek.test:443/a"_s, u"https://avukat.ornek.test:443/a"_s},
        {u"https://avukat.ornek.test/web1.uyap?Signature=MII"_s, u"https://avukat.ornek.test/web1.uyap"_s},
        {u"https://avukat.ornek.test/a?x=1&%70in=1234"_s, u"https://avukat.ornek.test/a"_s},
        {u"http://avukat.ornek.test/a"_s, u"-"_s},
        {u"https://baska.ornek.test/a"_s, u"-"_s},
        {u"/goreli"_s, u"-"_s},
        {u"https://avukat.ornek.test/"_s + QString(9000, u'a'), u"-"_s},
    };
    for (const auto& [url, beklenen] : durumlar)
        EXPECT_EQ(adresi(url), beklenen);
    for (const auto& metin : {u"{"_s, u"[]"_s, u"{\"url\":5}"_s})
        EXPECT_EQ(yakalananIstegiOku(metin, sayfa), std::nullopt);
}

TEST(URLSessionKesif, followsThePortalToAnotherHostButNeverOutOfTheTrialWorld)
{
    QString hedef;
    std::vector<HTTPIstegi> gelenler;
    const auto yanitla = [&](HTTPIstegi istek) {
        gelenler.push_back(istek);
        return [](QString yol, QString h) -> Gorev<HTTPYaniti> {
            if (yol == "/"_L1 && !h.isEmpty())
                co_return HTTPYaniti{302, {{u"location"_s, h}}, {}};
            co_return HTTPYaniti{200, {}, QByteArray("sayfa")};
        }(istek.yol(), hedef);
    };
    HTTPSunucusu eski(yanitla);
    HTTPSunucusu yeni(yanitla);
    eski.baslat();
    yeni.baslat();
    const auto koken = [](const HTTPSunucusu& s) { return u"http://127.0.0.1:%1"_s.arg(s.port()); };
    HTTPIstemcisi http;
    PortalAdresleri adresler{koken(eski), {}, {}, false};

    hedef = koken(yeni) + u"/giris"_s;
    EXPECT_EQ(bekle(URLSessionKesif(http, adresler).yokla(QUrl(koken(eski)), 5'000)),
              (KesifYaniti{200, QUrl(hedef)}));
    EXPECT_EQ(gelenler.back().baslik(u"accept-language"), u"tr-TR,tr;q=0.9"_s);
    EXPECT_EQ(gelenler.back().baslik(u"user-agent"), sayfaKullaniciAraci);

    adresler.uyapAyarli = true;
    gelenler.clear();
    EXPECT_EQ(bekle(URLSessionKesif(http, adresler).yokla(QUrl(koken(eski)), 5'000)),
              (KesifYaniti{302, QUrl(hedef)}));
    EXPECT_EQ(gelenler.size(), 1U);

    // Round in circles.
    adresler.uyapAyarli = false;
    hedef = koken(yeni) + u'/';
    EXPECT_EQ(bekle(URLSessionKesif(http, adresler).yokla(QUrl(koken(eski)), 5'000)), std::nullopt);
    EXPECT_EQ(bekle(URLSessionKesif(http, adresler).yokla(QUrl(u"http://127.0.0.1:1"_s), 5'000)),
              std::nullopt);
}

} // namespace kovenar::uyap
