/*
 * Checks the cloud client: whatever goes wrong, from a missing account to an unreadable reply,
 * must reach the caller as a BulutHatasi with status, code and text. The other tests cover
 * uploads, whose metadata travels in headers, and the lists of missing items the server returns
 * after a sync. Replies are scripted on the fake server before each call, and its record shows
 * what was sent.
 */
#include "KovenarAltyapi/Istemciler/BulutIstemcisi.h"
#include "Testler/Ciftler/HataBekle.h"
#include "Testler/Ciftler/SunucuOrtami.h"

#include <gtest/gtest.h>

using namespace kovenar;
using namespace kovenar::altyapi;
using deneme::bekle;
using Nesne = JSONDegeri::Nesne;

namespace {

const QString kimlikKaydet = u"POST /bulut/kimlik"_s;

struct BulutIstemcisiTesti : testing::Test, deneme::SunucuOrtami
{
    template <class T>
    BulutHatasi hatasi(Gorev<T> gorev)
    {
        return deneme::hatasi<BulutHatasi>(std::move(gorev));
    }

    BulutIstemcisi bulut{ag, kasa};
};

} // namespace

TEST_F(BulutIstemcisiTesti, herBasarisizlikBulutHatasidir)
{
    EXPECT_EQ(hatasi(bulut.durum()),
              BulutHatasi(401, u"HESAP_YOK"_s, u"Kovenar hesabınızla giriş yapılmamış."_s));
    girisYapilmis();
    // The key is refused for its capital TC before anything is sent, as the empty request list
    // below confirms; tc:1 is accepted further down.
    EXPECT_EQ(hatasi(bulut.kimlikKaydet(u"TC:1"_s, {}, u"avukat"_s)),
              BulutHatasi(400, u"GECERSIZ"_s, u"Geçersiz kimlik."_s));
    EXPECT_TRUE(sunucu.istekler.empty());

    // No reply is scripted for this request, so the server answers 404 and the client makes up
    // both code and text from the status.
    EXPECT_EQ(hatasi(bulut.durum()),
              BulutHatasi(404, u"HTTP_404"_s, u"Kovenar sunucusu isteği tamamlayamadı (HTTP 404)."_s));
    sunucu.yanitla(kimlikKaydet, 409, Nesne{{u"code"_s, u"BULUT_KOTA"_s}, {u"error"_s, u"Dolu"_s}});
    // A success without kimlikId is of no use to the caller and becomes BULUT_YANIT with status
    // 502.
    sunucu.yanitla(kimlikKaydet, 200, Nesne{});
    EXPECT_EQ(hatasi(bulut.kimlikKaydet(u"tc:1"_s, {}, u"avukat"_s)),
              BulutHatasi(409, u"BULUT_KOTA"_s, u"Dolu"_s));
    EXPECT_EQ(hatasi(bulut.kimlikKaydet(u"tc:1"_s, {}, u"avukat"_s)),
              BulutHatasi(502, u"BULUT_YANIT"_s, u"Kovenar sunucusunun yanıtı okunamadı."_s));
    // A page of HTML can arrive with status 200. It must not pass for a finished upload or for an
    // empty list of missing documents.
    for (const QString& istek : {u"PUT /bulut/belge/a"_s, u"POST /bulut/senkron/evraklar"_s})
        sunucu.yanitla(istek, {200, {}, "<html>Bakım</html>"});
    EXPECT_EQ(hatasi(bulut.belgeYukle(u"k1"_s, u"a"_s, "abc", {})).kod, u"BULUT_YANIT"_s);
    EXPECT_EQ(hatasi(bulut.evraklar(u"k1"_s, u"d"_s, nullptr, {})).kod, u"BULUT_YANIT"_s);
    sunucuKoku(u"olmaz"_s);
    EXPECT_EQ(hatasi(bulut.durum()), BulutHatasi::ag());
}

TEST_F(BulutIstemcisiTesti, belgeyiOzetiyleYukler)
{
    girisYapilmis();
    sunucu.yanitla(u"PUT /bulut/belge/a%2Fb"_s, 200, Nesne{{u"tekrar"_s, true}});
    EXPECT_TRUE(bekle(bulut.belgeYukle(u"k1"_s, u"a/b"_s, "abc", u""_s)));
    // The digest expected below is the SHA-256 of the three bytes abc, sent in hexadecimal.
    const HTTPIstegi istek = sunucu.son();
    EXPECT_EQ(istek.govde.bayt, "abc");
    EXPECT_EQ(istek.baslik(u"x-sha256"),
              u"ba7816bf8f01cfea414140de5dae2223b00361a396177a9cb410ff61f20015ad"_s);
    EXPECT_EQ(istek.baslik(u"x-kimlik"), u"k1"_s);
    EXPECT_EQ(istek.baslik(u"content-type"), u"application/octet-stream"_s);
    EXPECT_EQ(istek.baslik(u"authorization"), u"Bearer gizli"_s);
    sunucu.yanitla(u"PUT /bulut/tebligat-parca/7/3"_s, {204, {}, {}});
    bekle(bulut.parcaYukle(u"k1"_s, {u"7"_s, 3}, {}, u"application/pdf"_s));
    EXPECT_EQ(sunucu.son().baslik(u"content-type"), u"application/pdf"_s);
}

TEST_F(BulutIstemcisiTesti, eksikleriOkur)
{
    girisYapilmis();
    // The numeric id is returned as text. In the request, ortak:s1 is split into type and owner
    // id, and the name of 200 letters is cut to 150.
    sunucu.yanitla(kimlikKaydet, 200, Nesne{{u"kimlikId"_s, 42}});
    EXPECT_EQ(bekle(bulut.kimlikKaydet(u"ortak:s1"_s, QString(200, u'a'), u"ortak"_s)), u"42");
    EXPECT_EQ(sunucu.sonGovde(),
              JSONDegeri(Nesne{
                  {u"tur"_s, u"ortak"_s}, {u"ortakSahipId"_s, u"s1"_s}, {u"ad"_s, QString(150, u'a')}}));

    const auto parca = [](const JSONDegeri& uetsId, const JSONDegeri& no) {
        return JSONDegeri(Nesne{{u"uetsId"_s, uetsId}, {u"parcaNo"_s, no}});
    };
    // Only the first of the four entries survives: its id 7 becomes text. The others have a part
    // number that is not whole, a null id, or are no object.
    sunucu.yanitla(u"POST /bulut/senkron/tebligatlar"_s, 200,
                   Nesne{{u"eksikParcalar"_s,
                          JSONDegeri::Dizi{parca(7, 3), parca(u"8"_s, 2.5), parca(nullptr, 1), u"x"_s}}});
    EXPECT_EQ(bekle(bulut.tebligatlar(u"42"_s, {})), (QList<BulutParcaAnahtari>{{u"7"_s, 3}}));
    // Document ids must already be text, so the number 1 is dropped and not converted as uetsId is
    // above.
    sunucu.yanitla(u"POST /bulut/senkron/evraklar"_s, 200,
                   Nesne{{u"eksikBelgeler"_s, JSONDegeri::Dizi{u"a"_s, 1, u"b"_s}}});
    EXPECT_EQ(bekle(bulut.evraklar(u"42"_s, u"d"_s, nullptr, {})), (QStringList{u"a"_s, u"b"_s}));
}
