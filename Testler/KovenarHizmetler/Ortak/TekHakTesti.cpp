#include "KovenarAltyapi/YerelApi/UcTablosu.h"
#include "KovenarHizmetler/Baglayicilar/UyapAvukatBaglayicisi.h"
#include "KovenarHizmetler/Ortak/OrtakIcCagri.h"
#include "Testler/Ciftler/Buro.h"
#include "Testler/Ciftler/PortalOrtami.h"

using namespace kovenar;
using namespace kovenar::deneme;

namespace {

// Signing calls end here with a bare ok, so routes that lead to this port need no card.
struct KartsizPort final : ImzaPortu
{
    Gorev<YerelYanit> isle(ImzaIslemi, JSONDegeri, IstekBaglami) override
    {
        co_return YerelYanit::tamam(JSONDegeri::Nesne{{u"ok"_s, true}});
    }
};

// A station with the real portal client, and a colleague who tries every route with all that any of them
// takes.
class TekHak : public Buro
{
protected:
    TekHak()
    {
        // The session is open before any test body runs, so a signature count taken there already
        // includes what logging in used.
        ortam.baglan();
        icCagri.portlariAyarla(&port, &kart);
        uygulama.asil = &icCagri;
    }
    OrtakIstasyonBaglantilari baglantilar()
    {
        auto b = Buro::baglantilar();
        // Keeps the base class's connections but asks the real recipe which paths only read. It is
        // looked up at each call, so a changed recipe would count at once.
        b.uyapOkumaYolu = [this](const QString& yol) {
            return ortam.modul->avukat().tarif().yalnizOkur(yol);
        };
        return b;
    }
    void dene(const QString& yontem, const QString& yol, const JSONDegeri& govde, const QString& hak)
    {
        // The permit is a JSON list with one entry: "sorgu" becomes ["sorgu"].
        const QString izin = belirtec((u"[\""_s + hak + u"\"]"_s).toUtf8().constData());
        const QByteArray istek =
            muhurlu({{u"yol"_s, yol}, {u"method"_s, yontem}, {u"govde"_s, govde}, {u"belirtec"_s, izin}});
        ortam.calistir(gercek.agIstegi(u"POST"_s, OrtakYollar::istek, istek, u"10.0.0.9"_s));
    }
    void herYoluDene(const QString& hak)
    {
        // One body with fields for many different routes, so that calls are not turned away merely
        // for missing input. The "ep" and "path" entries try to steer the client elsewhere: "ep"
        // would turn the file search into a payment path.
        const JSONDegeri govde =
            json(R"({"dosyaId":"9007199254740993","evrakId":"710001","birim":"0920","dosyaNo":"2025/412",
            "kisiKurumId":1,"turKodu":"101","tip":"takbis","tipler":["takbis","egm"],"onay":true,
            "odemeOnay":true,"tevziForm":{"a":1},"items":[],"icerikB64":"QQ==","udfB64":"QQ==","pin":"123456",
            "ep":{"dosyaAra":"/dava_acilis_odeme_brd.ajx"},"path":"/baska_is_brd.ajx","method":"POST"})");
        // Taken from the table itself, so a route added there is tried without touching this test.
        for (const altyapi::Uc& uc : altyapi::UcTablosu::tum())
            dene(uc.yontem, uc.yol, govde, hak);
        // The fetch route takes its target from the body, so one pass over the table tries a
        // single path. These add a reading path with DELETE, another query path and the log-out.
        for (const char* gecit : {R"({"path":"/dosya_listesi_sorgula_brd.ajx","method":"DELETE"})",
                                  R"({"path":"/borclu_takbis_sorgula_brd.ajx","method":"POST"})",
                                  R"({"path":"/kill_session.uyap","method":"POST"})"})
            dene(u"POST"_s, u"/uyap/fetch"_s, json(gecit), hak);
    }
    // Where the portal was asked, each once.
    QStringList portalda() const
    {
        QStringList yollar;
        // A method other than GET or POST is put in front of the path, so a DELETE on a reading
        // path would show as an entry of its own.
        for (const auto& istek : ortam.portal.istekler())
            yollar.append((istek.yontem == "GET"_L1 || istek.yontem == "POST"_L1 ? QString() : istek.yontem) +
                          istek.yol);
        // Without repeats and sorted, the result does not depend on the order of the route table.
        yollar.removeDuplicates();
        yollar.sort();
        return yollar;
    }

    PortalOrtami ortam;
    hizmet::UyapAvukatBaglayicisi port{ortam.modul};
    KartsizPort kart;
    hizmet::OrtakIcCagri icCagri;
    OrtakIstasyon gercek{kaynak, uygulama, kayit, baglantilar()};
};

} // namespace

TEST_F(TekHak, SorguYalnizOkur)
{
    const JSONDegeri tarif = ortam.modul->avukat().tarifDurumu();
    // Read before the routes are tried, so the comparison below counts only signatures that they
    // caused.
    const int imzalar = ortam.eimza->imzaSayisi;
    herYoluDene(u"sorgu"_s);
    const QStringList okunanlar{u"/adliye_listesi_brd.ajx"_s,
                                u"/avukatKisiselBilgileriSorgula.ajx"_s,
                                u"/banka_haczi_parametreleri_brd.ajx"_s,
                                u"/barokart_bakiye_brd.ajx"_s,
                                u"/borclu_listesi_brd.ajx"_s,
                                u"/dosyaAyrintiBilgileri_brd.ajx"_s,
                                u"/dosya_evrak_bilgileri_brd.ajx"_s,
                                u"/dosya_islem_turleri_sorgula_brd.ajx"_s,
                                u"/dosya_listesi_sorgula_brd.ajx"_s,
                                u"/dosya_safahat_bilgileri_brd.ajx"_s,
                                u"/dosya_tahsilat_reddiyat_bilgileri_brd.ajx"_s,
                                u"/dosya_taraf_bilgileri_brd.ajx"_s,
                                u"/durusma_sorgula_brd.ajx"_s,
                                u"/harc_masraf_hesabi_brd.ajx"_s,
                                u"/il_listesi_brd.ajx"_s,
                                u"/kisi_sorgula_brd.ajx"_s,
                                u"/kurum_sorgula_brd.ajx"_s,
                                u"/odeme_tipleri_sorgula.ajx"_s,
                                u"/view_document_brd.uyap"_s,
                                u"/yargi_birimleri_brd.ajx"_s};
    // An exact comparison: a route that newly reaches the portal with this right fails here until
    // its path is added to the list, which must stay sorted.
    EXPECT_EQ(portalda(), okunanlar);
    // Still connected, so neither a log-out route nor the fetch of the log-out path took effect.
    EXPECT_EQ(ortam.modul->avukat().durum(), UyapOturumDurumu::bagli);
    EXPECT_EQ(ortam.modul->avukat().tarifDurumu(), tarif);
    // The "ep" entry sent with each table route has not replaced the search path.
    EXPECT_EQ(ortam.modul->avukat().tarif().yol(u"dosyaAra"_s), u"/dosya_listesi_sorgula_brd.ajx"_s);
    EXPECT_EQ(ortam.eimza->imzaSayisi, imzalar);
    // The body carried a PIN, yet none reached the document signer.
    EXPECT_FALSE(ortam.belgeImza->sonPin);
    EXPECT_FALSE(olaylar().contains(u"basladi"_s)) << olaylar().toStdString();
}

TEST_F(TekHak, ImzaOkumazYaptigiYazilir)
{
    herYoluDene(u"imza"_s);
    EXPECT_TRUE(portalda().contains(u"/dava_acilis_odeme_brd.ajx"_s));
    EXPECT_FALSE(portalda().contains(u"/dosya_listesi_sorgula_brd.ajx"_s));
    EXPECT_GT(olaylar().count(u"basladi"_s), 10);
    // Each count covers the whole run, so work that began without an end being logged would make
    // them differ.
    EXPECT_EQ(olaylar().count(u"basladi"_s), olaylar().count(u"bitti"_s));
}

TEST_F(TekHak, UzakKendiBasinaHicbirSeyVermez)
{
    herYoluDene(u"uzak"_s);
    // An empty list: on its own this right lets no route through to the portal.
    EXPECT_EQ(portalda(), QStringList());
}

TEST_F(TekHak, YanitCagiraninDedigiDosyayaYazilmaz)
{
    const auto& onbellek = ortam.modul->avukat().onbellek();
    const auto safahat = [&](const char* govde) {
        dene(u"POST"_s, u"/uyap/dosya/safahat"_s, json(govde), u"sorgu"_s);
    };
    dene(u"POST"_s, u"/uyap/dosya/ara"_s, json("{}"), u"sorgu"_s);
    // The dosyaId is the same as in the call below, but the unit and file number differ. Filing
    // the answer under the caller's words would put one file's history under another's, so nothing
    // may be stored there.
    safahat(R"({"dosyaId":820114,"birim":"1040217","dosyaNo":"2023/908","zorla":true})");
    EXPECT_FALSE(onbellek.oku(u"1040217"_s, u"2023/908"_s, u"safahat"_s));
    safahat(R"({"dosyaId":820114,"birim":"1040610","dosyaNo":"2025/77"})");
    EXPECT_TRUE(onbellek.oku(u"1040610"_s, u"2025/77"_s, u"safahat"_s));
}

TEST(UcTarifi, YazmaylaPaylasilanYolOkumaDegildir)
{
    // The search shares /is.ajx with "tevzi" and differs only in its query, so that path cannot
    // count as reading. "iller" has its path to itself.
    const auto tarif = uyap::UcTarifi::coz(
        json(R"({"ep":{"dosyaAra":"/is.ajx?ne=ara","tevzi":"/is.ajx?ne=tevzi","iller":"/il.ajx?a=1"},
        "malSablon":"/mal.ajx?tip={suffix}","mal":{"sigorta":"s","takbis":"t"}})"));
    ASSERT_TRUE(tarif);
    // The query plays no part: a=2 passes although the recipe says a=1. The second path passes
    // without appearing in the recipe.
    for (const char* yol : {"/il.ajx?a=2", "/avukatKisiselBilgileriSorgula.ajx"})
        EXPECT_TRUE(tarif->yalnizOkur(QString::fromLatin1(yol))) << yol;
    // A path shared with a write, one built from the "malSablon" template, an unknown one and an
    // empty one are all refused, so a path needs a positive reason to count as reading.
    for (const char* yol : {"/is.ajx?ne=ara", "/mal.ajx?tip=s", "/baska.ajx", ""})
        EXPECT_FALSE(tarif->yalnizOkur(QString::fromLatin1(yol))) << yol;
}
