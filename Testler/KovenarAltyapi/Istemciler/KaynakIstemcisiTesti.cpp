/*
 * Checks the client for decisions and legislation. Its errors keep the server's status, but their
 * text is chosen for the operation that failed, and the tests compare it word for word. Nobody is
 * signed in here, and requests are sent all the same, without a token.
 */
#include "KovenarAltyapi/Istemciler/KaynakIstemcisi.h"
#include "Testler/Ciftler/HataBekle.h"
#include "Testler/Ciftler/SunucuOrtami.h"

#include <gtest/gtest.h>

using namespace kovenar;
using namespace kovenar::altyapi;
using deneme::bekle;
using deneme::hatasi;
using Nesne = JSONDegeri::Nesne;

namespace {

struct KaynakIstemcisiTesti : testing::Test, deneme::SunucuOrtami
{
    KaynakIstemcisi kaynak{ag, kasa};
};

} // namespace

TEST_F(KaynakIstemcisiTesti, reddiIsleminDiliyleAnlatir)
{
    const QString karar = u"GET /karar/a%2Fb"_s;
    const QString benzer = u"GET /karar/a%2Fb/benzer"_s;
    // The server's code is kept while its sentence is replaced by the client's own.
    sunucu.yanitla(karar, 404, Nesne{{u"hata"_s, u"Sunucunun sözü"_s}, {u"kod"_s, u"YOK"_s}});
    EXPECT_EQ(hatasi(kaynak.karar(u"a/b"_s)), KovenarHatasi(u"YOK"_s, u"Kaynak bulunamadı."_s, 404));
    EXPECT_EQ(sunucu.son().baslik(u"authorization"), std::nullopt);

    // A 404 or a redirect gets the sentence of this operation. For 429 the server's text is
    // preferred, with a fixed one to fall back on.
    const struct
    {
        int durum;
        JSONDegeri govde;
        QString ileti;
    } durumlar[] = {
        {404, nullptr, u"Benzer kararlar yüklenemedi."_s},
        {302, nullptr, u"Benzer kararlar yüklenemedi."_s},
        {429, nullptr, u"Çok sık istek gönderildi. Lütfen biraz bekleyip tekrar deneyin."_s},
        {429, Nesne{{u"hata"_s, u"Yavaş"_s}}, u"Yavaş"_s},
        {503, Nesne{{u"hata"_s, u""_s}},
         u"Beklenmeyen bir sorun oluştu. Lütfen biraz sonra tekrar deneyin."_s},
    };
    for (const auto& durum : durumlar) {
        deneme::SahteSunucu yeni;
        sunucuKoku(yeni.kok());
        yeni.yanitla(benzer, durum.durum, durum.govde);
        EXPECT_EQ(hatasi(kaynak.benzerKararlar(u"a/b"_s)),
                  KovenarHatasi(u"HTTP_%1"_s.arg(durum.durum), durum.ileti, durum.durum));
    }
}

TEST_F(KaynakIstemcisiTesti, maddeyiKanunVeNumarayladaBulur)
{
    // The id is split at its first colon only: T K is the law and 4:9 the number. The result keeps
    // the id that was asked for.
    sunucu.yanitla(u"GET /mevzuat/madde?kanun=T%20K&no=4%3A9"_s, 200, Nesne{{u"kanunNo"_s, 6098}});
    EXPECT_EQ(bekle(kaynak.madde(u"T K:4:9"_s)).id, u"T K:4:9");
    sunucu.yanitla(u"POST /mevzuat/ara"_s, 200, Nesne{{u"sonuclar"_s, JSONDegeri::Dizi()}});
    // The argument left as nullopt does not appear in the body.
    bekle(kaynak.maddeAra(u"kira"_s, std::nullopt, 5));
    EXPECT_EQ(sunucu.son().govde.bayt, R"({"limit":5,"sorgu":"kira"})");
    // A law without a list of articles is valid and yields an empty list.
    sunucu.yanitla(u"GET /mevzuat/kanun/6098"_s, 200, Nesne{{u"kanun"_s, Nesne{{u"no"_s, 6098}}}});
    EXPECT_TRUE(bekle(kaynak.kanun(u"6098"_s)).maddeler.isEmpty());
}
