/*
 * Covers the plain rules around an account: its features, stored settings, version numbers,
 * consent and pairing requests, notifications, and the classification of UYAP calls. Most tests
 * hand JSON or text to a static reader and compare the value that comes out. The shared theme is
 * what happens to input that is incomplete or mistyped. The classification test at the end is the
 * strictest, since a changing call must not pass for a query.
 */
#include "KovenarAlan/Ayarlar.h"
#include "KovenarAlan/Bildirim.h"
#include "KovenarAlan/Hesap/HesapKayitlari.h"
#include "KovenarAlan/Hesap/McpOnayIstegi.h"
#include "KovenarAlan/Portal/UyapSiniflama.h"
#include "KovenarAlan/SurumNumarasi.h"
#include "KovenarAlan/YerelApi/EslesmeTalebi.h"
#include "Testler/Ciftler/Json.h"

#include <gtest/gtest.h>

using namespace kovenar;

TEST(Hesap, TheServersFeaturesCountAndTheKindsOnlyWithoutThem)
{
    const auto avukat = HesapOzellikleri::turden(u"avukat"_s);
    EXPECT_EQ(avukat.size(), 5);
    // Without the member the kind supplies the features. An empty list sent by the server is an
    // answer too and leaves the account with none.
    EXPECT_EQ(HesapKullanicisi::coz(json(R"({"hesapTuru":"avukat"})")).ozellikler, avukat);
    EXPECT_TRUE(
        HesapKullanicisi::coz(json(R"({"hesapTuru":"avukat","ozellikler":[]})")).ozellikler.isEmpty());
    // Duplicates and elements that are not text are dropped, so four elements leave one feature.
    EXPECT_EQ(HesapKullanicisi::coz(json(R"({"id":7,"ozellikler":["uyap",3,"uyap",null]})")),
              (HesapKullanicisi{u"7"_s, {}, {}, {}, {u"uyap"_s}, {}}));
    // Three components are visible even to an account without features.
    EXPECT_EQ(HesapOzellikleri::gorunurBilesenler({}).size(), 3u);
    EXPECT_EQ(HesapOzellikleri::gorunurBilesenler({u"uyap"_s, u"vatandas"_s, u"arac"_s}).size(), 8u);
    const auto gorunur = [](const QString& tur) {
        return HesapOzellikleri::gorunurBilesenler(HesapOzellikleri::turden(tur));
    };
    EXPECT_TRUE(gorunur(u"vatandas"_s).contains(Bilesen::uets)) << "she has the page e-Tebligat";
    EXPECT_FALSE(gorunur(u"hakim"_s).contains(Bilesen::uets));
}

TEST(Hesap, ReadsWhatItCanOfTheAccount)
{
    const auto hesap = HesapBilgisi::coz(json(
        R"({"kullanici":null,"cihaz":{"id":12},"mcp":{"istemciler":[{"ad":"A"},{"sonKullanim":"x"},"B",)"
        R"({"ad":5},{"ad":"C","sonKullanim":9}]},"esitleme":{"durusma":{},"uets":3},"uygulama":{"enDusukSurum":2}})"));
    EXPECT_EQ(hesap.cihazId, u"12"_s);
    // A client needs a name that is text, so the nameless one, the bare "B" and the one named 5
    // are dropped. The last use is read more loosely, and 9 becomes "9".
    EXPECT_EQ(hesap.mcpIstemcileri, (QList<McpIstemcisi>{{u"A"_s, {}}, {u"C"_s, u"9"_s}}));
    // An empty object still says that this synchronisation exists, with default values; a 3 in its
    // place says nothing.
    EXPECT_EQ(hesap.durusmaEsitleme, EsitlemeTuru{});
    EXPECT_FALSE(hesap.uetsEsitleme);
    EXPECT_FALSE(hesap.enDusukSurum);
}

TEST(Ayarlar, TakesEachMemberForItself)
{
    EXPECT_EQ(Ayarlar::coz(json("{}")), Ayarlar{});
    EXPECT_FALSE(Ayarlar::coz(json("[]")));
    const auto okunan = Ayarlar::coz(json(
        R"({"releAcik":"x","releBaskaCihazdaKapatildi":1,"ekKokenler":["a",2],"webKoku":"https://w.example/","ek":1})"));
    // Everything but webKoku had the wrong type and falls back to its default. One number among
    // the ekKokenler discards that whole list, and the unknown member is ignored.
    Ayarlar beklenen;
    beklenen.webKoku = u"https://w.example/"_s;
    EXPECT_EQ(okunan, beklenen);
    EXPECT_EQ(Ayarlar::coz(beklenen.jsonDegeri()), beklenen);
    // Just one trailing slash is removed, so of two one remains.
    beklenen.apiKoku = u"https://a.example//"_s;
    EXPECT_EQ(beklenen.apiKokuDuzgun(), u"https://a.example/"_s);
}

TEST(SurumNumarasi, OrdersVersionsAsPeopleDo)
{
    // Missing parts are filled with zeros, a leading v and outer spaces are ignored, and build
    // data after the plus is dropped, while a pre-release label is kept. An empty part, an inner
    // space or a final newline makes the text unreadable.
    const std::pair<QString, std::optional<QString>> okumalar[] = {
        {u" v1.4 "_s, u"1.4.0"_s},
        {u"1.4.0+build7"_s, u"1.4.0"_s},
        {u"1.4.0-beta+7"_s, u"1.4.0-beta"_s},
        {u"1.2--x"_s, u"1.2.0--x"_s},
        {u"-1"_s, u"1.0.0"_s},
        {u"1..2"_s, {}},
        {u"1.2."_s, {}},
        {u"1.x"_s, {}},
        {u"1.2 .3"_s, {}},
        {u"+1"_s, {}},
        {u""_s, {}},
        {u"1.2.3\n"_s, {}},
        {u"-beta"_s, {}},
    };
    for (const auto& [metin, beklenen] : okumalar) {
        const auto surum = SurumNumarasi::oku(metin);
        EXPECT_EQ(surum ? std::optional(surum->metin()) : std::nullopt, beklenen) << metin.toStdString();
    }
    // A pre-release comes before its release, and digits compare as numbers: rc2 before rc10, 1.9
    // before 1.10.
    const QStringList artan{u"1.4.0-beta"_s, u"1.4.0-rc2"_s, u"1.4.0-rc10"_s, u"1.4"_s, u"1.9"_s, u"1.10"_s};
    for (int i = 1; i < artan.size(); ++i)
        EXPECT_LT(*SurumNumarasi::oku(artan[i - 1]), *SurumNumarasi::oku(artan[i])) << artan[i].toStdString();
    EXPECT_EQ(SurumNumarasi::oku(u"1.4"_s), SurumNumarasi::oku(u"1.4.0.0"_s));
    EXPECT_TRUE(SurumNumarasi::eskiMi(u"1.0"_s, u"1.1"_s));
    // If either side cannot be read, nothing is called outdated.
    EXPECT_FALSE(SurumNumarasi::eskiMi(u"?"_s, u"1.1"_s));
    EXPECT_FALSE(SurumNumarasi::eskiMi(u"1.0"_s, u"yeni"_s));
}

TEST(McpOnayIstegi, NeedsWhatTheUserMustSeeAndAnIdentifierFitForAPath)
{
    const auto istek = McpOnayIstegi::coz(
        json(R"({"istek":{"id":"ist_1"},"istemci":{"ad":"Asistan","yonlendirmeKonak":"k.example"},)"
             R"("kvkk":{"surum":"3"},"kapsamlar":[{"kod":"oku"},{"aciklama":"x"}],"oncedenBagli":"true"})"));
    ASSERT_TRUE(istek);
    // A scope without a description shows its code instead, and one without a code is dropped.
    EXPECT_EQ(istek->kapsamlar, (QList<McpOnayIstegi::Kapsam>{{u"oku"_s, u"oku"_s}}));
    // Only a real boolean counts, so the text "true" leaves this off.
    EXPECT_FALSE(istek->oncedenBagli);
    EXPECT_FALSE(istek->onaylanabilir());
    // The request does not mention this permission, and it is on by default.
    EXPECT_TRUE(istek->erisimIzni);
    EXPECT_FALSE(McpOnayIstegi::coz(json(R"({"istek":{"id":"ist_1"},"istemci":{"ad":"A"}})")));

    // The prefix is followed here by six characters, and five are too few. Slashes, a newline and
    // letters beyond ASCII are refused because the identifier becomes part of a path.
    EXPECT_TRUE(McpOnayIstegi::kimlikGecerli(u"ist_aZ0-_9"_s));
    for (const auto& kotu : {u"ist_12345"_s, u"ist_12345/"_s, u"IST_123456"_s, u"ist_123456\n"_s,
                             u"ist_12345ş"_s, u"ist_"_s + QString(77, u'a')})
        EXPECT_FALSE(McpOnayIstegi::kimlikGecerli(kotu)) << kotu.toStdString();
}

TEST(EslesmeTalebi, SaysWhoAsksForWhat)
{
    const EslesmeTalebi uygulama{EslesmeTuru::uygulama, u"123456"_s, {}, {}};
    EXPECT_TRUE(uygulama.ileti().startsWith(u"Bir uygulama bu bilgisayardaki"_s));
    EXPECT_TRUE(uygulama.ileti().endsWith(u"Kod: 123 456"_s));
    const EslesmeTalebi panel{EslesmeTuru::tarayici, u"12"_s, u"https://p.example"_s, u"Tarayıcı 1"_s};
    // The space goes in after the first three characters, even if none follow.
    EXPECT_EQ(panel.kodGrup(), u"12 "_s);
    EXPECT_TRUE(panel.ayrinti().startsWith(u"Tarayıcı: Tarayıcı 1\n\nPanelde"_s));
}

TEST(Bildirim, AnnouncesOnlyLossesThatMatter)
{
    EXPECT_FALSE(BildirimMetinleri::baglantiKoptu(Bilesen::asistanlar));
    EXPECT_FALSE(BildirimMetinleri::baglantiKoptu(Bilesen::esitleme));
    // The identifier joins a fixed prefix to the component's raw name.
    EXPECT_EQ(BildirimMetinleri::baglantiKoptu(Bilesen::uyapAvukat)->kimlik, u"kopuk-uyapAvukat"_s);
}

TEST(UyapSiniflama, NoSpellingHidesAWrite)
{
    // Paths are matched by exact case and without their query string. Paths inside a fetch are
    // first reduced to one spelling: %256F becomes %6F and then o, so evrak_g%256Fnder is
    // evrak_gonder. In evrak_%6%097onder the %09 turns into a tab, removing the tab leaves %67,
    // and that is g. Decoding and removal therefore have to be repeated, as one pass would let the
    // write through as a query.
    const std::tuple<QString, const char*, UcSinifi> ornekler[] = {
        {u"/uyap/session?x=1"_s, "{}", UcSinifi::cihaz},
        {u"/uyap/malvarligi/tipler"_s, "{}", UcSinifi::cihaz},
        {u"/uyap/malvarligi/sorgula"_s, R"({"tip":"mernis"})", UcSinifi::sorgu},
        {u"/uyap/malvarligi/sorgula?x"_s, R"({"tip":"takbis"})", UcSinifi::yazma},
        {u"/uyap/malvarligi/toplu"_s, R"({"tipler":["mernis","egm"]})", UcSinifi::yazma},
        {u"/uyap/yazma/odeme"_s, "{}", UcSinifi::yazma},
        {u"/uyap/yazma"_s, "{}", UcSinifi::yasak},
        {u"/UYAP/session"_s, "{}", UcSinifi::yasak},
        {u"/uyap/connect"_s, "{}", UcSinifi::yasak},
        {u"/uyap/fetch"_s, "{}", UcSinifi::sorgu},
        {u"/uyap/fetch"_s, R"({"path":"/a_TEVZI.ajx"})", UcSinifi::yazma},
        {u"/uyap/fetch"_s, R"({"path":"/evrak_g%6Fnder.ajx"})", UcSinifi::yazma},
        {u"/uyap/fetch"_s, R"({"path":"/evrak_g%256Fnder.ajx"})", UcSinifi::yazma},
        {u"/uyap/fetch"_s, R"({"path":"/evrak_gon\tder.ajx"})", UcSinifi::yazma},
        {u"/uyap/fetch"_s, R"({"path":"/evrak_%6%097onder.ajx"})", UcSinifi::yazma},
        {u"/uyap/fetch"_s, R"({"path":"/liste.ajx","yazma":true})", UcSinifi::yazma},
        {u"/uyap/fetch"_s, R"({"path":"/liste.ajx","yazma":"true"})", UcSinifi::sorgu},
        {u"/uyap/fetch"_s, R"({"path":"/liste.ajx","multipart":{}})", UcSinifi::yazma},
        {u"/uyap/fetch"_s, R"({"path":"/liste.ajx","method":"delete"})", UcSinifi::yazma},
        {u"/uets/folders"_s, "{}", UcSinifi::sorgu},
        {u"/uets/baska"_s, "{}", UcSinifi::yasak},
    };
    for (const auto& [yol, govde, beklenen] : ornekler)
        EXPECT_EQ(UyapSiniflama::sinifla(yol, json(govde)), beklenen) << yol.toStdString() << govde;

    // Given a test for known read paths, the default turns round: a path it does not know, or no
    // path, counts as a write, where without it the call passed as a query. POST alone does not
    // make a known read path a write.
    const auto okumaYolu = [](const QString& yol) { return yol == "/liste.ajx"_L1; };
    const auto gecit = [&](const char* govde) {
        return UyapSiniflama::sinifla(u"/uyap/fetch"_s, json(govde), okumaYolu);
    };
    EXPECT_EQ(gecit(R"({"path":"/liste.ajx","method":"POST"})"), UcSinifi::sorgu);
    EXPECT_EQ(gecit(R"({"path":"/baska.ajx"})"), UcSinifi::yazma);
    EXPECT_EQ(gecit("{}"), UcSinifi::yazma);

    // degistirebilir() asks something narrower than sinifla(). The unknown /baska.ajx is classed
    // as a write above but is not held to change anything, and harc-hesap changes nothing although
    // it lies under /uyap/yazma. An explicit "yazma":true makes even a known read path count as
    // changing.
    const std::tuple<QString, const char*, bool> degistirenler[] = {
        {u"/uyap/fetch"_s, R"({"path":"/evrakSil.ajx","method":"POST"})", true},
        {u"/uyap/fetch"_s, R"({"path":"/liste.ajx","method":"post"})", false},
        {u"/uyap/fetch"_s, R"({"path":"/liste.ajx","method":"POST","yazma":true})", true},
        {u"/uyap/fetch"_s, R"({"path":"/baska.ajx"})", false},
        {u"/uyap/fetch"_s, R"({"path":"/evrak_gonder.ajx"})", true},
        {u"/uyap/yazma/odeme"_s, "{}", true},
        {u"/uyap/yazma/harc-hesap"_s, "{}", false},
        {u"/uyap/evrak/imzala"_s, "{}", true},
        {u"/uyap/malvarligi/sorgula"_s, R"({"tip":"egm"})", true},
        {u"/uyap/dosya/ara"_s, "{}", false},
    };
    for (const auto& [yol, govde, beklenen] : degistirenler)
        EXPECT_EQ(UyapSiniflama::degistirebilir(yol, json(govde), okumaYolu), beklenen)
            << yol.toStdString() << govde;
}
