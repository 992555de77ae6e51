#include "KovenarHizmetler/Baglayicilar/KaynakYaniti.h"
#include "KovenarHizmetler/Baglayicilar/OrtakImzaKaynakBaglayicisi.h"
#include "KovenarHizmetler/Baglayicilar/VatandasKaynakBaglayicisi.h"

#include "Testler/Ciftler/HataBekle.h"

#include <gtest/gtest.h>

using namespace kovenar;
using namespace kovenar::hizmet;
using deneme::bekle;
using deneme::hatasi;
using Nesne = JSONDegeri::Nesne;

namespace {

// Keeps what it was asked and answers what the test says.
template <class Port, class Islem>
class SahteModul final : public Port
{
public:
    // Checks on every call that the path in the context is the operation's own name and that the
    // caller counts as a browser. The answer is copied out, so it stays in force until a test sets
    // another.
    Gorev<YerelYanit> isle(Islem islem, JSONDegeri govdesi, IstekBaglami baglami) override
    {
        EXPECT_EQ(baglami.yol, hamDeger(islem));
        EXPECT_EQ(baglami.kimlik, KimlikTuru::tarayici);
        govde = govdesi;
        baglam = baglami;
        co_return yanit;
    }

    // Method, path and body in one text. The members of the body come sorted by name, not in the
    // order of the call's arguments.
    QString istek() const { return baglam.yontem + u' ' + baglam.yol + u' ' + govde.jsonMetni(); }

    YerelYanit yanit = YerelYanit::tamam(Nesne{});
    JSONDegeri govde;
    IstekBaglami baglam;
};

JSONDegeri json(const char* metin)
{
    return JSONDegeri::oku(metin);
}

} // namespace

// Entries without an id can't be asked for later and are dropped, while an answer whose list is
// missing or of the wrong kind is an error for the whole call.
TEST(VatandasKaynakBaglayicisi, asksTheRoutesAndReadsTheirAnswers)
{
    SahteModul<VatandasPortu, VatandasIslemi> modul;
    VatandasKaynakBaglayicisi kaynak(modul);

    modul.yanit = YerelYanit::tamam(json(R"({"status":"CONNECTED","dosyaSayisi":3})"));
    EXPECT_EQ(bekle(kaynak.oturum()).dosyaSayisi, 3);
    EXPECT_EQ(modul.istek(), u"GET /vatandas/oturum {}"_s);
    EXPECT_TRUE(bekle(kaynak.baglan()).bagli());
    EXPECT_EQ(modul.istek(), u"POST /vatandas/baglan {}"_s);
    bekle(kaynak.cikis());
    EXPECT_EQ(modul.istek(), u"POST /vatandas/cikis {}"_s);

    // The second entry has no dosyaId, so one of the two is left.
    modul.yanit = YerelYanit::tamam(json(R"({"dosyalar":[{"dosyaId":"d1"},{"esasNo":"2024/1"}]})"));
    EXPECT_EQ(bekle(kaynak.dosyalar()).dosyalar.size(), 1);
    EXPECT_EQ(modul.istek(), u"GET /vatandas/dosyalar {}"_s);
    EXPECT_EQ(bekle(kaynak.yenile()).dosyalar.size(), 1);
    EXPECT_EQ(modul.istek(), u"POST /vatandas/yenile {}"_s);

    // The numeric id 7 becomes the text "7", and the entry without an id is dropped.
    modul.yanit = YerelYanit::tamam(json(R"({"evraklar":[{"evrakId":7,"ad":"Karar"},{"ad":"Adsız"}]})"));
    EXPECT_EQ(bekle(kaynak.evraklar(u"d1"_s)), (QList<VatandasEvraki>{{u"7"_s, u"Karar"_s, {}, {}}}));
    EXPECT_EQ(modul.istek(), u"POST /vatandas/evraklar {\"dosyaId\":\"d1\"}"_s);
    // Here evraklar is an object instead of a list. The same answer has no dosyalar at all, so
    // yenile fails too instead of passing for an empty list.
    modul.yanit = YerelYanit::tamam(json(R"({"evraklar":{}})"));
    EXPECT_EQ(hatasi(kaynak.evraklar(u"d1"_s)), yanitOkunamadi());
    EXPECT_EQ(hatasi(kaynak.yenile()), yanitOkunamadi());
}

TEST(VatandasKaynakBaglayicisi, givesADocumentOnlyWhenItsContentCanBeRead)
{
    SahteModul<VatandasPortu, VatandasIslemi> modul;
    VatandasKaynakBaglayicisi kaynak(modul);

    modul.yanit = YerelYanit::tamam(json(R"({"base64":"YWI="})"));
    // "YWI=" decodes to "ab". The answer names neither title nor type, so the caller's title and
    // the general binary type fill in.
    const VatandasBelgesi beklenen{u"Karar"_s, u"application/octet-stream"_s, "ab"};
    EXPECT_EQ(bekle(kaynak.evrak(u"d1"_s, u"e1"_s, u"Karar"_s)), beklenen);
    EXPECT_EQ(modul.istek(), u"POST /vatandas/evrak {\"dosyaId\":\"d1\",\"evrakId\":\"e1\"}"_s);

    // The same text without its padding is refused, so a damaged content never passes for a
    // document.
    modul.yanit = YerelYanit::tamam(json(R"({"base64":"YWI"})"));
    EXPECT_EQ(hatasi(kaynak.evrak(u"d1"_s, u"e1"_s, {})),
              KovenarHatasi(u"YANIT"_s, u"Yanıt okunamadı."_s, 502));
}

TEST(OrtakImzaKaynakBaglayicisi, sendsOnlyWhatIsGiven)
{
    SahteModul<ImzaPortu, ImzaIslemi> modul;
    OrtakImzaKaynakBaglayicisi kaynak(modul);
    // Waits for the call first, since the module knows the request only after that.
    const auto istek = [&](auto gorev) {
        bekle(std::move(gorev));
        return modul.istek().toStdString();
    };

    EXPECT_EQ(istek(kaynak.durum()), "GET /ortak/durum {}");
    EXPECT_EQ(istek(kaynak.istasyonAc(u"b"_s, u"a"_s, {})),
              R"(POST /ortak/istasyon/ac {"api":"a","belirtec":"b"})");
    // The station's name appears only now; the call above left it out instead of sending null.
    EXPECT_EQ(istek(kaynak.istasyonAc(u"b"_s, u"a"_s, u"Büro"_s)),
              R"(POST /ortak/istasyon/ac {"ad":"Büro","api":"a","belirtec":"b"})");
    EXPECT_EQ(istek(kaynak.istasyonKapat(true)), R"(POST /ortak/istasyon/kapat {"cihazlariSil":true})");
    EXPECT_EQ(istek(kaynak.eslesmeKoduUret()), "POST /ortak/istasyon/eslesme-kodu {}");
    EXPECT_EQ(istek(kaynak.cihazKaldir(u"c"_s)), R"(POST /ortak/istasyon/cihaz-kaldir {"id":"c"})");
    EXPECT_EQ(istek(kaynak.sira()), "GET /ortak/sira {}");
    EXPECT_EQ(istek(kaynak.siradanCikar(u"i"_s)), R"(POST /ortak/sira/iptal {"id":"i"})");
    EXPECT_EQ(istek(kaynak.istasyonaBaglan(u"10.0.0.2"_s, u"K"_s, u"PC"_s)),
              R"(POST /ortak/istemci/eslestir {"adres":"10.0.0.2","cihazAd":"PC","kod":"K"})");
    EXPECT_EQ(istek(kaynak.istasyondanAyril()), "POST /ortak/istemci/ayril {}");
    EXPECT_EQ(istek(kaynak.uyapOturumlari()), "GET /ortak/uyap-oturumlar {}");
    EXPECT_EQ(istek(kaynak.uyapKapat(u"p"_s)), R"(POST /ortak/uyap-kapat {"pencereId":"p"})");
    EXPECT_EQ(istek(kaynak.bulutAyarla({}, {})), "POST /ortak/istasyon/bulut {}");
    // A false is sent and an unset value is not, so the receiver can tell "switch off" from "leave
    // as it is".
    EXPECT_EQ(istek(kaynak.bulutAyarla({}, false)), R"(POST /ortak/istasyon/bulut {"uzakOnay":false})");
    EXPECT_FALSE(modul.baglam.ortakBelirtec);
    // The token goes into the request's context and not into the body, which stays empty.
    EXPECT_EQ(istek(kaynak.uyapAc(u"sahip"_s)), "POST /ortak/uyap-ac {}");
    EXPECT_EQ(modul.baglam.ortakBelirtec, u"sahip"_s);

    // The 5 is no object and is skipped, so one entry is left. The number asked for travels as
    // query text and shows neither in the path nor in the body.
    modul.yanit = YerelYanit::tamam(json(R"({"kayitlar":[{"olay":"imza"},5]})"));
    EXPECT_EQ(bekle(kaynak.kayitlar(200)).size(), 1);
    EXPECT_EQ(modul.istek(), u"GET /ortak/istasyon/kayit {}"_s);
    EXPECT_EQ(modul.baglam.sorgu, (QMap<QString, QString>{{u"adet"_s, u"200"_s}}));
}

TEST(OrtakImzaKaynakBaglayicisi, passesOnARefusal)
{
    SahteModul<ImzaPortu, ImzaIslemi> modul;
    OrtakImzaKaynakBaglayicisi kaynak(modul);
    modul.yanit = YerelYanit::tamam(json(R"({"ok":false,"code":"KOD","error":"Olmadı."})"));
    // A refusal may come with status 200; ok false is enough to make it an error, which keeps the
    // module's code, text and status.
    EXPECT_EQ(hatasi(kaynak.cihazKaldir(u"c"_s)), KovenarHatasi(u"KOD"_s, u"Olmadı."_s, 200));
    // Without a body the code is made from the status, 409 giving HTTP_409, and a general text
    // stands in.
    modul.yanit = {409, {}};
    EXPECT_EQ(hatasi(kaynak.durum()), KovenarHatasi(u"HTTP_409"_s, u"İşlem tamamlanamadı."_s, 409));
}
