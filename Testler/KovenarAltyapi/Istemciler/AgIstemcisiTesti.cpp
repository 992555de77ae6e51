/*
 * Checks the HTTP client that the other service clients are built on, against a fake server in the
 * same process. A test scripts a reply under a method and path, sends a request through the
 * client, then inspects both the answer and the request the server recorded. An HTTP error status
 * comes back as an ordinary answer; only a failed connection, a cancelled call or an unusable
 * address is thrown.
 */
#include "KovenarTemel/Gorev/GorevAraclari.h"
#include "KovenarTemel/KapiGunlugu.h"
#include "Testler/Ciftler/HataBekle.h"
#include "Testler/Ciftler/SunucuOrtami.h"

#include <gtest/gtest.h>

#include <QScopeGuard>

using namespace kovenar;
using namespace kovenar::altyapi;
using deneme::bekle;

namespace {

struct AgIstemcisiTesti : testing::Test, deneme::SunucuOrtami
{
    KovenarHatasi hatasi(const QString& yol) { return deneme::hatasi(ag.istek(u"GET"_s, yol)); }
};

} // namespace

TEST_F(AgIstemcisiTesti, istegiAyniKalipKurar)
{
    // The root ends in a slash and the path starts with one; the request must still arrive as /a.
    sunucuKoku(sunucu.kok() + u'/');
    // The numeric kod is no usable error code, so hataKodu() goes on to code and returns K.
    sunucu.yanitla(u"POST /a"_s, 404,
                   JSONDegeri::Nesne{{u"hata"_s, u"Yok"_s}, {u"kod"_s, 4}, {u"code"_s, u"K"_s}});
    const JSONDegeri govde = JSONDegeri::Nesne{{u"z"_s, 1}, {u"a"_s, u"/"_s}};
    const AgYaniti yanit = bekle(ag.istek(u"POST"_s, u"/a"_s, govde, u""_s));
    EXPECT_EQ(yanit.durum, 404);
    EXPECT_EQ(yanit.hataKodu(), u"K"_s);
    EXPECT_EQ(yanit.hataIletisi(), u"Yok"_s);
    EXPECT_EQ(yanit.basliklar.value(u"content-type"_s), u"application/json");

    EXPECT_EQ(sunucu.son().govde.bayt, R"({"a":"/","z":1})");
    EXPECT_EQ(sunucu.son().baslik(u"x-arac-surum"), u"1.2.3"_s);
    EXPECT_EQ(sunucu.son().baslik(u"accept"), u"application/json"_s);
    EXPECT_EQ(sunucu.son().baslik(u"content-type"), u"application/json"_s);
    EXPECT_EQ(sunucu.son().baslik(u"authorization"), u"Bearer"_s);

    // The raw call adds less: the caller's Accept is kept, and without a body or token there is no
    // content type or authorization header.
    bekle(ag.hamIstek(u"PUT"_s, u"/b"_s, {}, {{u"Accept"_s, u"*/*"_s}}, std::nullopt));
    EXPECT_EQ(sunucu.son().baslik(u"accept"), u"*/*"_s);
    EXPECT_EQ(sunucu.son().baslik(u"content-type"), std::nullopt);
    EXPECT_EQ(sunucu.son().baslik(u"authorization"), std::nullopt);
    EXPECT_EQ(sunucu.son().baslik(u"content-length"), u"0"_s);
}

TEST_F(AgIstemcisiTesti, govdeYalnizJSONsaOkunur)
{
    // A JSON null is a body that holds null, which differs from having no body, as with the HTML
    // and the 204 below.
    sunucu.yanitla(u"GET /null"_s, 200, nullptr);
    sunucu.yanitla(u"GET /html"_s, {502, {}, "<html>"});
    sunucu.yanitla(u"GET /bos"_s, {204, {}, {}});
    EXPECT_EQ(bekle(ag.istek(u"GET"_s, u"/null"_s)).govde, std::optional(JSONDegeri()));
    EXPECT_EQ(bekle(ag.istek(u"GET"_s, u"/html"_s)).govde, std::nullopt);
    EXPECT_EQ(bekle(ag.istek(u"GET"_s, u"/bos"_s)).govde, std::nullopt);
}

TEST_F(AgIstemcisiTesti, gunlugeYalnizSekliniYazar)
{
    QStringList satirlar;
    kapilariDinle([&satirlar](const QString& satir) { satirlar << satir; });
    // The listener outlives the test unless it is removed, and it holds a reference to satirlar.
    // Declared after the list, the guard runs before the list is destroyed.
    const auto bitince = qScopeGuard([] { kapilariDinle({}); });
    sunucu.yanitla(u"GET /kisi/12345"_s, 200, JSONDegeri::Nesne{{u"ad"_s, u"Ali"_s}});
    sunucu.kapat(u"GET /kapat"_s);
    bekle(ag.istek(u"GET"_s, u"/kisi/12345"_s));
    hatasi(u"/kapat"_s);
    EXPECT_EQ(satirlar, (QStringList{u"GET %1/kisi/*: 200 json {ad:string}"_s.arg(sunucu.kok()),
                                     u"GET %1/kapat: Ağ bağlantısı koptu."_s.arg(sunucu.kok())}));
}

TEST_F(AgIstemcisiTesti, ulasilamayaniBildirir)
{
    const QString ulasilamadi = u"Kovenar sunucusuna ulaşılamadı. İnternet bağlantınızı kontrol edin."_s;
    sunucu.kapat(u"GET /kapat"_s);
    EXPECT_EQ(hatasi(u"/kapat"_s), KovenarHatasi(u"AG"_s, ulasilamadi, 502));

    // A cancelled caller gets the same error.
    sunucu.sus(u"GET /sus"_s);
    GorevKapsami kapsam;
    QString kod;
    // The lambda captures nothing: it is a temporary, gone after this statement, while its
    // coroutine is still suspended. What the coroutine needs is passed as references to objects of
    // the test.
    const auto istek = kapsam.baslat([](AgIstemcisi& a, QString& k) -> Gorev<void> {
        try {
            co_await a.istek(u"GET"_s, u"/sus"_s);
        } catch (const KovenarHatasi& hata) {
            k = hata.kod;
        }
    }(ag, kod));
    // Cancelling earlier could stop the call before it was sent; here the request is known to be
    // waiting for its reply.
    EXPECT_TRUE(deneme::dondur([&] { return sunucu.sayi(u"GET /sus"_s) == 1; }));
    istek.iptalEt();
    EXPECT_TRUE(deneme::dondur([&] { return kod == u"AG"; }));

    for (const QString& kok : {u""_s, u"ornek"_s, u"http://ornek.test"_s}) {
        sunucuKoku(kok);
        EXPECT_EQ(hatasi(u"/a"_s), KovenarHatasi(u"AG_ADRES"_s, u"Kovenar sunucu adresi geçersiz."_s, 500));
    }
}

TEST_F(AgIstemcisiTesti, belirtecBaskaKokeneGitmez)
{
    const deneme::SahteSunucu yabanci;
    // The redirect is handed to the caller and not followed, so the other origin receives no
    // request at all, with or without the token.
    sunucu.yanitla(u"GET /a"_s, {302, {{u"location"_s, yabanci.kok() + u"/a"_s}}, {}});
    EXPECT_EQ(bekle(ag.istek(u"GET"_s, u"/a"_s, {}, u"gizli"_s)).durum, 302);
    EXPECT_TRUE(yabanci.istekler.empty());
}
