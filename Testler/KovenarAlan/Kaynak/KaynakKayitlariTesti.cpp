/*
 * Checks how case-law hits, statutes and account features are read from loose JSON, and what text
 * the screens then show. Most tests pass a small JSON text through json() and a record's coz, then
 * compare the result with a fixed expectation. Unreadable parts drop out or fall back to a
 * default, while a record that lacks its core is refused. One test goes the other way and checks
 * the body a search sends.
 */
#include "KovenarAlan/Json/JSONOkuma.h"
#include "KovenarAlan/Kaynak/Ictihat.h"
#include "KovenarAlan/Kaynak/KaynakHesapBaglami.h"
#include "KovenarAlan/Kaynak/Mevzuat.h"
#include "KovenarAlan/Kaynak/VurguluMetin.h"
#include "KovenarTemel/Zaman/KaynakTarihi.h"
#include "Testler/Ciftler/BaskaDilim.h"
#include "Testler/Ciftler/Json.h"

#include <gtest/gtest.h>

using namespace kovenar;

TEST(KaynakKayitlari, plainTextComesFromNumbersAndTextsOnly)
{
    // An empty optional means no text. A double keeps its decimal part, so 3.0 gives "3.0", and
    // blanks stay untrimmed, yet an empty string counts as none.
    const std::pair<JSONDegeri, std::optional<QString>> durumlar[] = {
        {-7, u"-7"_s},   {3.0, u"3.0"_s}, {2.5, u"2.5"_s}, {u"  "_s, u"  "_s},
        {QString(), {}}, {true, {}},      {nullptr, {}},   {JSONDegeri::Dizi{1}, {}},
    };
    for (const auto& [deger, beklenen] : durumlar)
        EXPECT_EQ(duzMetin(deger), beklenen) << deger.veri().toStdString();
}

TEST(KaynakTarihleri, areReadFromNumbersAndTextsAndShownByIstanbulsClock)
{
    const deneme::BaskaDilim dilim;
    struct Durum
    {
        const char* metin;
        std::optional<qint64> ms;
        QString gorunen;
    };
    // 1700000000000 ms is 22:13 UTC, shown as 01:13 the next day. Zero and out-of-range numbers
    // count as no date. A day alone, or a time without an offset, becomes midnight UTC and so
    // shows 03:00.
    const Durum durumlar[] = {
        {"1700000000000", 1700000000000, u"15.11.2023 01:13"_s},
        {"1500.0", 1500, u"01.01.1970 02:00"_s},
        {"0", {}, u"—"_s},
        {"0.0", {}, u"—"_s},
        {"1e300", {}, u"—"_s},
        {"null", {}, u"—"_s},
        {R"("2024-03-05T10:20:30+03:00")", 1709623230000, u"05.03.2024 10:20"_s},
        {R"(" 2024-03-05\t")", 1709596800000, u"05.03.2024 03:00"_s},
        {R"("2024-03-05T10:20:30")", 1709596800000, u"05.03.2024 03:00"_s},
        {R"("05.03.2024")", {}, u"—"_s},
        {R"("  ")", {}, u"—"_s},
    };
    for (const auto& [metin, ms, gorunen] : durumlar) {
        EXPECT_EQ(tarih(json(metin)), ms) << metin;
        EXPECT_EQ(tarihMetni(json(metin)), gorunen) << metin;
    }
    EXPECT_EQ(KaynakTarihi::gunMetni(1700000000000), u"2023-11-15"_s);
}

TEST(KaynakKayitlari, hitsAreSplitFromTheTextAroundThem)
{
    using Parcalar = QList<VurguluMetin::Parca>;
    // Tags mark a hit only in pairs: an unclosed opening tag still cuts the text into two plain
    // parts, while a stray closing tag leaves "ab" in one piece.
    const std::pair<QString, Parcalar> durumlar[] = {
        {u"a <m>b</m> c"_s, {{u"a "_s, false}, {u"b"_s, true}, {u" c"_s, false}}},
        {u"<m>a</m><m>b</m>"_s, {{u"a"_s, true}, {u"b"_s, true}}},
        {u"a<m></m>"_s, {{u"a"_s, false}}},
        {u"a<m>b"_s, {{u"a"_s, false}, {u"b"_s, false}}},
        {u"a</m>b"_s, {{u"ab"_s, false}}},
        {u""_s, {}},
    };
    for (const auto& [metin, beklenen] : durumlar)
        EXPECT_EQ(VurguluMetin::coz(metin).parcalar, beklenen) << metin.toStdString();
}

TEST(KaynakKayitlari, aSearchAnswerKeepsWhatCanBeRead)
{
    const auto yanit = IctihatYaniti::coz(json(R"({"toplam":12345,"sayfa":2,"boyut":20,"kaynak":7,"uyari":"",
        "sonuclar":[{"id":1,"kunye":"9. HD","merci":"Yargıtay","daire":"9. HD","tarih":"?","sonuc":"Ret"},
                    {"kunye":"x"},{"id":"2","skor":0.875,"tarih":null}]})"));
    ASSERT_EQ(yanit.sonuclar.size(), 2);
    // A date that was sent but can't be read keeps its place as a dash; the null date of the next
    // row leaves nothing.
    EXPECT_EQ(yanit.sonuclar[0].altSatir(), u"Yargıtay · — · Ret"_s);
    EXPECT_EQ(yanit.sonuclar[1].altSatir(), QString());
    EXPECT_EQ(yanit.sonuclar[1].skorMetni(), u"%88"_s);
    // 12345 results at 20 a page would need 618 pages, but the page count stops at 50.
    EXPECT_EQ(yanit.ozetMetni(), u"Yaklaşık 12.345 karar · sayfa 2/50"_s);
    EXPECT_EQ(yanit.kaynak, u"7"_s);
    EXPECT_FALSE(yanit.uyari);

    const auto bos = IctihatYaniti::coz(json(R"([{"toplam":3}])"));
    EXPECT_EQ(bos, (IctihatYaniti{.kip = u"hibrit"_s}));
    EXPECT_EQ(bos.ozetMetni(), u"Sonuç bulunamadı."_s);
    // A negative page size and a huge total must still end at the cap, not in a negative or
    // overflowing count.
    EXPECT_EQ(IctihatYaniti::coz(json(R"({"toplam":9e17,"boyut":-5})")).sayfaSayisi(), 50);
}

TEST(KaynakKayitlari, aSearchSendsOnlyWhatIsInUse)
{
    IctihatAramaIstegi istek{.sorgu = u"  "_s, .filtre = {.daire = u"   "_s}};
    EXPECT_TRUE(istek.bosMu());
    istek.sorgu = u" kira\n"_s;
    istek.filtre.merciler = {u"yargitay"_s};
    istek.filtre.tarihBas = u"2024-05-01"_s;
    // The query goes out trimmed and unset filters are left out. The comparison is on the exact
    // text, so the keys must stay in alphabetical order.
    EXPECT_EQ(istek.govde().veri(),
              R"({"boyut":20,"filtre":{"merciler":["yargitay"],"tarihBas":"2024-05-01"},)"
              R"("kip":"hibrit","sayfa":1,"siralama":"alaka","sorgu":"kira"})");
    EXPECT_FALSE(istek.filtre.tarihHatasi());
    istek.filtre.tarihSon = u"2024-04-30"_s;
    EXPECT_TRUE(istek.filtre.tarihHatasi());
    istek.filtre.tarihSon = istek.filtre.tarihBas;
    EXPECT_FALSE(istek.filtre.tarihHatasi());
}

TEST(KaynakKayitlari, recentQueriesAreOfferedOnce)
{
    QList<AramaGecmisiKaydi> gecmis{{u"ictihat"_s, u"A"_s}, {u"baska"_s, u"B"_s}, {u"ictihat"_s, u"A"_s}};
    for (const QChar harf : u"CDEFGH"_s)
        gecmis.append({u"ictihat"_s, harf});
    // The second A and the entry of the other kind drop out, and the list ends at six, which cuts
    // H. Splitting by an empty string adds empty parts at both ends, hence the flag.
    EXPECT_EQ(AramaGecmisiKaydi::sonSorgular(gecmis, u"ictihat"),
              u"ACDEFG"_s.split(QString(), Qt::SkipEmptyParts));
}

TEST(KaynakKayitlari, lawsAndArticlesFillTheirGaps)
{
    const auto kanun = KanunAyrintisi::coz(json(R"({"kanun":{"no":6098,"kisaltma":"","maddeSayisi":"649"},
        "maddeler":[{"id":"a","maddeNo":49},{"maddeNo":50}]})"));
    ASSERT_TRUE(kanun);
    // The missing name falls back to the number, and the article count is ignored because it came
    // as text.
    EXPECT_EQ(kanun->kanun, (Kanun{.no = u"6098"_s, .ad = u"6098"_s}));
    ASSERT_EQ(kanun->maddeler.size(), 1);
    EXPECT_EQ(kanun->maddeler[0].baslikMetni(), u"Madde 49"_s);
    EXPECT_FALSE(KanunAyrintisi::coz(json(R"({"maddeler":[]})")));

    const auto madde = MaddeMetni::coz(
        json(R"({"kanunNo":"","kisaltma":"TBK","maddeNo":"49","baslik":"Genel"})"), u"TBK:49"_s);
    ASSERT_TRUE(madde);
    // The answer has no id, so the one asked for takes its place.
    EXPECT_EQ(madde->id, u"TBK:49"_s);
    EXPECT_EQ(madde->baslikMetni(), u"TBK m.49 — Genel"_s);
    EXPECT_FALSE(MaddeMetni::coz(json(R"({"id":"a"})"), u"a"_s));
}

TEST(KaynakKayitlari, featuresDecideWhatTheScreensOpen)
{
    struct Durum
    {
        std::optional<QStringList> ozellikler;
        bool avukat, portal, yerel;
    };
    // No list at all opens everything, while an empty list opens nothing. "vatandas" takes the
    // lawyer's screens away but leaves the portal, and names are case-sensitive: "UYAP" opens
    // neither.
    const Durum durumlar[] = {
        {std::nullopt, true, true, true},
        {QStringList{}, false, false, false},
        {QStringList{u"uyap"_s}, true, true, false},
        {QStringList{u"uyap"_s, u"vatandas"_s}, false, true, false},
        {QStringList{u"UYAP"_s, u"arac"_s}, false, false, true},
    };
    for (const Durum& durum : durumlar) {
        const KaynakHesapBaglami hesap{.ozellikler = durum.ozellikler};
        SCOPED_TRACE(durum.ozellikler.value_or(QStringList{u"yok"_s}).join(u',').toStdString());
        EXPECT_EQ(hesap.avukatUyapVar(), durum.avukat);
        EXPECT_EQ(hesap.portalVar(), durum.portal);
        EXPECT_EQ(hesap.gelismisSekmeler().contains(GelismisSekme::yerel), durum.yerel);
    }
    EXPECT_EQ(KaynakHesapBaglami{.hesapTuru = u"hakim"_s}.uyapEtiketi(), u"Bağlantı"_s);
}
