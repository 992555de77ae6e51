#include "KovenarUyap/Yanit/YanitSinifi.h"

#include <gtest/gtest.h>

using namespace kovenar;
using namespace kovenar::uyap;

namespace {

QString kodu(const std::optional<UyapHataSinifi>& sinif)
{
    return sinif ? sinif->kod : QString();
}

std::optional<UyapHataSinifi> sinifla(int durum, const QString& govde, const QString& tur = {})
{
    return YanitSinifi::sinifla(durum, UyapJSON::ayristir(govde), govde, tur);
}

} // namespace

TEST(YanitSinifi, portalinYanitlariniSiniflar)
{
    const struct
    {
        int durum;
        QString govde;
        QString kod;
        QString tur = {};
    } ornekler[] = {
        {429, u""_s, u"KOTA"_s},
        {429, u"{}"_s, u"KOTA"_s},
        {200, u"YETERLİ BAKİYE YOK"_s, u"KOTA"_s},
        {200, u"GÜVENLİK DOĞRULAMASI"_s, u"ROBOT"_s},
        {200, u"SİSTEM BAKIMI"_s, u"BAKIM"_s},
        {401, u"x"_s, u"OTURUM"_s},
        {401, u"{}"_s, u""_s},
        {200, uR"({"errorCode":"PRTL_GNL_1-1"})"_s, u"KOTA"_s},
        {200, uR"({"errorCode":"PRTL_GNL_100026"})"_s, u"COK_OTURUM"_s},
        {200, uR"({"errorCode":"PRTL_AVKT_10041","error":"?"})"_s, u"DIGER"_s},
        {200, uR"({"success":false,"message":"Saatlik  limit doldu"})"_s, u"KOTA"_s},
        {200, uR"({"message":"Saatlik limit doldu"})"_s, u""_s},
        {200, uR"({"type":"ERROR","mesaj":"Oturum sona erdi"})"_s, u"OTURUM"_s},
        {200, u"Sistem bakımı yapılıyor"_s, u"BAKIM"_s},
        {200, u"Hizmet verilememektedir"_s, u"BAKIM"_s},
        {503, u""_s, u"BAKIM"_s},
        {500, u""_s, u""_s},
        {403, u"  <!DOCTYPE html><p>yok"_s, u"ROBOT"_s},
        {404, u"<html><p>yok"_s, u""_s},
        {403, u"yok"_s, u"ROBOT"_s, u"Text/HTML"_s},
        {200, u"The Requested URL was REJECTED. Support ID: 5"_s, u"ROBOT"_s},
        {200, u"En fazla 5 oturum; oturum bulunamadı"_s, u"COK_OTURUM"_s},
    };
    for (const auto& o : ornekler)
        EXPECT_EQ(kodu(sinifla(o.durum, o.govde, o.tur)), o.kod) << o.durum << ' ' << o.govde.toStdString();
}

TEST(YanitSinifi, portalinKodunuVeIletisiniTasir)
{
    const auto diger = sinifla(200, uR"({"errorCode":"PRTL_AVKT_10041","error":"?"})"_s);
    EXPECT_EQ(diger->mesaj, u"Dosya türü uyumsuz — önce dosya ayrıntı priming gerekiyor."_s);
    EXPECT_EQ(diger->uyapKodu, u"PRTL_AVKT_10041"_s);
    EXPECT_EQ(diger->json()[u"uyapKodu"], UyapJSON(u"PRTL_AVKT_10041"_s));
    EXPECT_FALSE(sinifla(429, uR"({"error":"?","errorCode":"X"})"_s)->uyapKodu);
}

TEST(YanitSinifi, oturumunBittiginiGorur)
{
    const struct
    {
        QString govde;
        bool yok;
    } ornekler[] = {
        {u"Oturum bulunamadı"_s, true},
        {uR"({"a":"NoSessionObject"})"_s, true},
        {uR"({"a":"oturum yok )"_s + QString(700, u'x') + uR"("})"_s, false},
        {uR"(["nosessionobject"])"_s, false},
        {uR"("no session")"_s, true},
        {QString(5000, u'x') + u"oturum yok"_s, false},
        {QString(5000, u'x') + u"NOSESSIONOBJECT"_s, true},
        {u""_s, false},
    };
    for (const auto& o : ornekler)
        EXPECT_EQ(YanitSinifi::oturumYokMu(o.govde), o.yok) << o.govde.left(40).toStdString();
    // What a write answers is the write's own.
    EXPECT_FALSE(YanitSinifi::oturumDustuMu(200, u"oturum yok"_s, true, {}));
    EXPECT_TRUE(YanitSinifi::oturumDustuMu(401, {}, true, {}));
}

TEST(YanitSinifi, belgeYerineGeleniAyirir)
{
    const QByteArray pdf = "%PDF-1.4 ...";
    const struct
    {
        int durum;
        QString tur;
        QByteArray veri;
        QString kod;
        QString ad = {};
    } ornekler[] = {
        {200, u"text/html"_s, pdf, u""_s},
        {500, u"application/pdf"_s, pdf, u"BELGE_ALINAMADI"_s},
        {403, u"text/html"_s, pdf, u"ROBOT"_s},
        {401, {}, pdf, u"OTURUM"_s},
        {200, u"text/html"_s, "<html><a href='/giris'>", u"OTURUM"_s},
        {200, {}, "<html><p>karar", u"BELGE_DEGIL"_s},
        {200, {}, "\xEF\xBB\xBF <html><p>bilgi", u"BELGE_DEGIL"_s},
        {200, u"application/pdf"_s, "", u"BELGE_BOS"_s},
        {200, u"text/plain"_s, "duz metin", u"BELGE_DEGIL"_s},
        {200, u"text/plain"_s, "Saatlik sorgu limitini aştınız.", u"KOTA"_s},
        {200, u"application/pdf"_s, "Sistem bakımda", u"BAKIM"_s},
        {200, {}, "<yanit>nosessionobject</yanit>", u"OTURUM"_s},
        {200, {}, R"({"ileti":"NoSessionObject"})", u"OTURUM"_s},
        {200, {}, "oturum yok " + QByteArray(4'000, 'x'), u"BELGE_DEGIL"_s},
        {200, u"application/json"_s, R"({"errorCode":"PRTL_GNL_1-1"})", u"KOTA"_s},
        {200, u"application/json"_s, "{bozuk", u"BELGE_DEGIL"_s},
        {200, u"video/mp4"_s, "\0\0\0\x18 ftypmp42"_ba, u""_s},
        // A text is a document under a text's name.
        {200, u"text/plain"_s, "duz metin", u""_s, u"ek.txt"_s},
        {200, u"text/plain"_s, "duz metin", u"BELGE_DEGIL"_s, u"ek.pdf"_s},
        {200, u"text/html"_s, "<html><p>karar", u""_s, u"Döküm.HTML"_s},
        {200, u"text/html"_s, "<html><a href='https://baro.test/giris'>Oturum sona erdi</a>", u""_s,
         u"Yazı.html"_s},
        {200, {}, "Asansör bakım çalışması nedeniyle kapalı.", u""_s, u"Tutanak.txt"_s},
        {200, {}, "<?xml version='1.0'?><Invoice/>", u""_s, u"fatura.xml"_s},
        {200, u"message/rfc822"_s, "From: a@b\r\n\r\n" + QByteArray(5'000, 'x'), u""_s, u"ileti.eml"_s},
        {200, u"text/plain"_s, "Sistem bakımda", u"BAKIM"_s, u"f.txt"_s},
        {200, u"application/json"_s, R"({"error":"Evrak silinmiş."})", u"BELGE_DEGIL"_s, u"ek.json"_s},
    };
    for (const auto& o : ornekler)
        EXPECT_EQ(kodu(YanitSinifi::belgeSinifla(o.durum, o.tur, o.ad, o.veri)), o.kod)
            << o.durum << ' ' << o.tur.toStdString() << ' ' << o.veri.left(30).toStdString();

    const auto mesaj = [](const QByteArray& govde) {
        return YanitSinifi::belgeSinifla(200, u"application/json"_s, {}, govde)->mesaj;
    };
    EXPECT_EQ(mesaj(R"({"error":"Evrak silinmiş."})"), u"Belge alınamadı: Evrak silinmiş."_s);
    EXPECT_EQ(mesaj(R"({"error":"12"})"), YanitSinifi::sinifMesaji(SinifKodu::belgeDegil));
    EXPECT_TRUE(YanitSinifi::belgeSinifla(500, {}, {}, pdf)->mesaj.endsWith(u"(HTTP 500)"_s));
    EXPECT_TRUE(YanitSinifi::belgeSinifla(401, {}, {}, {})->oturum);
}
