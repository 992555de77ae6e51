/*
 * Checks that an answer can be described for a log by its structure alone, without its values.
 * jsonSekli reduces JSON to names and kinds, yanitSekli adds the content type or what came in its
 * place, and yanitiKaydet passes a line to the listener set by kapilariDinle when the shape is
 * new. The listener is shared by the whole program, so the test that sets it also removes it.
 */
#include "KovenarAlan/Yanit/YanitSekli.h"
#include "Testler/Ciftler/Json.h"

#include <gtest/gtest.h>

using namespace kovenar;

TEST(YanitSekli, namesMembersAndKindsButNoValue)
{
    // Names come out sorted, and the elements of a list are merged, so null beside a string leaves
    // string. A member that is only ever null is dropped. Names that look like data become *,
    // among them numbers, a person's name and random keys with equal contents, while son20Evrak
    // stays. Very deep nesting is cut off before its innermost value.
    const std::pair<const char*, const char*> ornekler[] = {
        {R"({"dosyaListesi":[{"dosyaId":7,"ad":null},{"dosyaId":8,"ad":"Ali","acik":true}],"n":0.5})",
         "{dosyaListesi:[{acik:boolean, ad:string, dosyaId:number}], n:number}"},
        {R"([])", "[]"},
        {R"({"a":{},"b":[1,"x"],"c":null})", "{a:{}, b:[number|string], c:null}"},
        {R"("Ali")", "string"},
        {R"({"2024/123":1,"10000000146":1,"Ayşe Yılmaz":1,"a b":1,"k3Jd9+=":1,"son20Evrak":"1"})",
         "{*:number, son20Evrak:string}"},
        {R"({"kQxZ":{"ad":"x"},"ZbVt":{"ad":"y"},"pLmN":{"ad":"z"}})", "{*:{ad:string}}"},
        {R"([[[[[[[[1]]]]]]]])", "[[[[[[[]]]]]]]"},
    };
    for (const auto& [yanit, sekil] : ornekler)
        EXPECT_EQ(jsonSekli(json(yanit)).metin.toStdString(), sekil) << yanit;
}

TEST(YanitSekli, saysWhatCameInPlaceOfJson)
{
    // Parameters must not leak: the file name in the PDF type disappears, and "Ali Can" is not
    // accepted as a type. The charset is named for ISO-8859-9 but not for utf-8. A JSON body is
    // described even under text/plain.
    const std::tuple<const char*, const char*, const char*> ornekler[] = {
        {"application/json; charset=utf-8", R"({"a":1})", "json {a:number}"},
        {"text/plain;charset=ISO-8859-9", R"({"a":1})", "text/plain iso-8859-9 {a:number}"},
        {"application/json", R"({"a":)", "json okunamadı"},
        {"application/json", "<html>Ali</html>", "json HTML"},
        {"text/html", "<html>Ali</html>", "text/html"},
        {"application/pdf; name=\"Ali Can.pdf\"", "%PDF-1.7", "application/pdf"},
        {"Ali Can", " ", "türsüz boş"},
    };
    for (const auto& [tur, govde, sekil] : ornekler)
        EXPECT_EQ(yanitSekli(govde, QString::fromUtf8(tur)).metin.toStdString(), sekil) << govde;
}

TEST(YanitSekli, tellsOfAnAnswerOncePerShape)
{
    QStringList satirlar;
    kapilariDinle([&satirlar](const QString& satir) { satirlar << satir; });
    const auto gelir = [](int durum, const QByteArray& govde, const QString& son) {
        yanitiKaydet(u"POST"_s, u"https://a.tr/ara.ajx?no=1"_s, durum, u"application/json"_s, govde, son);
    };
    // The 27 answers of this loop give one line. An empty list and a null add nothing to the shape
    // already told, and a final address that differs only in its query is no redirect.
    for (int i = 0; i < 9; ++i) {
        gelir(200, R"({"liste":[{"id":1,"ad":"Ali"}]})", {});
        gelir(200, R"({"liste":[]})", u"https://a.tr/ara.ajx?no=2"_s);
        gelir(200, R"({"liste":[{"id":1,"ad":null}]})", {});
    }
    gelir(200, R"({"liste":[{"kimlik":1,"ad":"Ali"}]})", {});
    // The redirect to another path makes this a new line, although its empty list alone would not.
    gelir(200, R"({"liste":[]})", u"https://a.tr/giris?x=1"_s);
    EXPECT_EQ(satirlar,
              (QStringList{u"POST https://a.tr/ara.ajx: 200 json {liste:[{ad:string, id:number}]}"_s,
                           u"POST https://a.tr/ara.ajx: 200 json {liste:[{ad:string, kimlik:number}]}"_s,
                           u"POST https://a.tr/ara.ajx: 200 → https://a.tr/giris json {liste:[]}"_s}));
    // The listener refers to the local satirlar, so it must be gone before the test returns.
    kapilariDinle({});
}
