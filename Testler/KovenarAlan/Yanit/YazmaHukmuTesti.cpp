/*
 * Checks the verdict on a write request: done, refused, not sent or uncertain. The first test
 * judges a portal's raw status, body and error class. The second puts the same question to local
 * answers that wrap the portal's, and to exceptions. An answer that proves neither success nor
 * refusal must come out as uncertain, so that a write which may have happened is not reported as
 * failed.
 */
#include "KovenarAlan/Yanit/YazmaHukmu.h"

#include "KovenarAlan/KovenarHatasi.h"
#include "Testler/Ciftler/Json.h"

#include <gtest/gtest.h>

using namespace kovenar;

namespace {

using enum YazmaHukmu;

// Compares verdicts as text, so that a failed expectation prints a readable name.
std::string adi(YazmaHukmu hukum)
{
    return hamDeger(hukum).toStdString();
}

} // namespace

TEST(YazmaHukmu, judgesAPortalsOwnAnswer)
{
    // Success needs a 2xx status and a positive sign: a success mark, an identifier, a list even
    // if empty, true, a number or a text with content. A 4xx refuses whatever the body claims, as
    // 413 with success true shows. Statuses 0, 302 and 502 prove nothing, nor does a body that
    // contradicts itself. Under status 200 the classes BAKIM and OTURUM turn a refusal into doubt,
    // while KOTA leaves it standing.
    const struct
    {
        int durum;
        const char* govde;
        const char* sinif;
        YazmaHukmu hukum;
    } ornekler[] = {
        {200, R"({"success":true,"message":"Alındı"})", "", yapildi},
        {201, R"({"id":5,"status":200,"error":""})", "", yapildi},
        {200, "[]", "", yapildi},
        {200, "true", "", yapildi},
        {200, "918273", "", yapildi},
        {200, R"("2026/5")", "", yapildi},
        {400, "", "", reddedildi},
        {401, "{}", "OTURUM", reddedildi},
        {413, R"({"success":true})", "", reddedildi},
        {200, R"({"success":false})", "", reddedildi},
        {200, "false", "", reddedildi},
        {200, R"({"type":"error","message":"Bakiye yok"})", "KOTA", reddedildi},
        {200, R"({"errorCode":5})", "DIGER", reddedildi},
        {200, R"({"message":"Sorgu hakkınız doldu","data":[]})", "KOTA", reddedildi},
        {200, R"({"status":403,"message":"Olmaz"})", "", reddedildi},
        {200, R"({"success":false,"message":"Sistem bakımda"})", "BAKIM", belirsiz},
        {200, R"("No session object")", "OTURUM", belirsiz},
        {200, R"({"success":true,"errorCode":5})", "", belirsiz},
        {200, R"({"status":500,"message":"Olmadı"})", "", belirsiz},
        {200, "", "", belirsiz},
        {200, "null", "", belirsiz},
        {200, "{}", "", belirsiz},
        {200, R"("")", "", belirsiz},
        {0, "", "", belirsiz},
        {302, R"({"success":true})", "", belirsiz},
        {502, R"({"success":false,"message":"Bad gateway"})", "BAKIM", belirsiz},
    };
    for (const auto& o : ornekler) {
        // Parsed without a check, since an empty body is itself a case to be judged.
        const auto govde = JSONDegeri::ayristir(QByteArray(o.govde));
        EXPECT_EQ(adi(yazmaHukmu(o.durum, govde, QString::fromLatin1(o.sinif))), adi(o.hukum))
            << o.durum << ' ' << o.govde;
    }
}

TEST(YazmaHukmu, judgesTheSameWhateverRoadTheAnswerTook)
{
    // The wrapper is opened and the portal's own answer judged, so an inner status of 403 refuses
    // although the outer one is 200. One success among several sonuclar is enough for yapildi. The
    // mark gonderilmedi holds even with 503, and belirsiz overrides an inner success. A local 404
    // means not sent, and 409 depends on its code.
    const struct
    {
        int durum;
        const char* govde;
        YazmaHukmu hukum;
    } ornekler[] = {
        {200, R"({"ok":true,"data":{"success":true}})", yapildi},
        {200, R"({"ok":true,"data":[]})", yapildi},
        {200, R"({"ok":true,"udfB64":"UEs="})", yapildi},
        {200, R"({"status":200,"json":{"id":1}})", yapildi},
        {200, R"({"ok":false,"sonuclar":{"gsm":{"ok":false},"egm":{"ok":true}}})", yapildi},
        {200, R"({"ok":true,"data":{"type":"error"}})", reddedildi},
        {200, R"({"ok":true,"status":403,"data":{"a":1}})", reddedildi},
        {200, R"({"status":403,"json":null,"text":"Yasak"})", reddedildi},
        {200, R"({"ok":false,"expired":true,"status":401,"uyapHata":{"kod":"OTURUM"}})", reddedildi},
        {200, R"({"ok":false,"mesaj":"dosyaId gerekli.","gonderilmedi":true})", gonderilmedi},
        {409, R"({"ok":false,"code":"OTURUM_YOK"})", gonderilmedi},
        {404, "{}", gonderilmedi},
        {503, R"({"ok":false,"gonderilmedi":true})", gonderilmedi},
        {200, R"({"ok":true,"data":{"success":true},"belirsiz":true})", belirsiz},
        {200, R"({"ok":true,"data":{"success":false},"uyapHata":{"kod":"BAKIM"}})", belirsiz},
        {200, R"({"ok":false,"status":200,"raw":"<html>"})", belirsiz},
        {200, R"({"ok":true,"data":{}})", belirsiz},
        {409, R"({"ok":false,"code":"BELIRSIZ"})", belirsiz},
        {504, R"({"ok":false,"code":"ZAMAN_ASIMI"})", belirsiz},
    };
    for (const auto& o : ornekler)
        EXPECT_EQ(adi(yazmaHukmu(YerelYanit{o.durum, json(o.govde)})), adi(o.hukum)) << o.govde;

    // Builds an error with a single extra field; an empty name stands for no mark.
    const auto hata = [](int durum, const QString& isaret) {
        return yazmaHukmu(KovenarHatasi(u"X"_s, {}, durum, {{isaret, u"true"_s}}));
    };
    EXPECT_EQ(hata(503, u"gonderilmedi"_s), gonderilmedi);
    // Without a mark the status decides: 403 counts as not sent, 504 leaves the outcome open.
    EXPECT_EQ(hata(403, {}), gonderilmedi);
    EXPECT_EQ(hata(409, u"belirsiz"_s), belirsiz);
    EXPECT_EQ(hata(504, {}), belirsiz);
    // A foreign exception tells nothing about how far the request got.
    EXPECT_EQ(yazmaHukmu(std::runtime_error("x")), belirsiz);
}
