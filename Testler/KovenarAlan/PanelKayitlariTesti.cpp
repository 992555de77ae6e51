/*
 * Checks the panel's records for notifications, calendars, drafts and accounts, which are read in
 * two ways. Strict records go through kesinOku and are refused as a whole when a needed field is
 * missing or of the wrong kind. Lenient ones go through their own coz, which replaces or drops
 * broken fields and fails only without the core of the record. Other tests check the JSON that
 * jsonYap writes, down to its exact text.
 */
#include "KovenarAlan/Hesap/PanelHesabi.h"
#include "KovenarAlan/Takvim/Takvim.h"
#include "KovenarAlan/Taslak/Taslak.h"
#include "KovenarAlan/Tebligat/Esitleme.h"
#include "KovenarAlan/Tebligat/Uets.h"
#include "Testler/Ciftler/Json.h"

#include <gtest/gtest.h>

using namespace kovenar;

namespace {

// Reduces each record type to the same yes-or-no function, so that one table can hold plain
// function pointers for all of them.
template <class X>
bool okunur(const char* metin)
{
    return kesinOku<X>(json(metin)).has_value();
}

} // namespace

TEST(PanelKayitlari, strictRecordsRefuseWhatIsMissingOrOfAnotherKind)
{
    struct Durum
    {
        bool (*oku)(const char*);
        const char* metin;
        bool beklenen;
    };
    constexpr auto tebligatlar = okunur<TebligatListesi>;
    constexpr auto esitleme = okunur<EsitlemeDurumu>;
    constexpr auto takvimler = okunur<TakvimListesi>;
    constexpr auto abonelik = okunur<TakvimAboneligi>;
    constexpr auto tekrar = okunur<TakvimTekrari>;
    // Kinds are strict but not narrow: 3.0 passes as a whole number where 2.5 fails, and 1 is no
    // boolean. A status of 3 is accepted while a missing one is refused. Times must be in ISO
    // form, enum names are case-sensitive, and a null "gunler" counts as absent.
    const Durum durumlar[] = {
        {tebligatlar, R"({"tebligatlar":[{"id":"1","durum":3}]})", true},
        {tebligatlar, R"({"tebligatlar":[{"id":"1"}]})", false},
        {tebligatlar, R"({"tebligatlar":[{"id":null,"durum":"okundu"}]})", false},
        {tebligatlar,
         R"({"tebligatlar":[{"id":"1","durum":"okundu","okunma":"2025-03-01T09:30:00.25+03:00"}]})", true},
        {tebligatlar, R"({"tebligatlar":[{"id":"1","durum":"okundu","okunma":"01.03.2025 09:30"}]})", false},
        {tebligatlar, R"({"tebligatlar":{}})", false},
        {esitleme, R"({"acik":true,"aracBagli":false,"durusma":{},"uets":{"adet":3.0}})", true},
        {esitleme, R"({"acik":true,"aracBagli":false,"durusma":{}})", false},
        {esitleme, R"({"acik":true,"aracBagli":false,"durusma":{},"uets":{"adet":2.5}})", false},
        {esitleme, R"({"acik":1,"aracBagli":false,"durusma":{},"uets":{}})", false},
        {takvimler, R"({"takvimler":[],"tatilTakvimi":{"id":"tatiller","ad":"","renk":""}})", true},
        {takvimler, R"({"takvimler":[]})", false},
        {abonelik, R"({"var":false})", true},
        {abonelik, R"({"var":true,"adres":{"https":"https://a"}})", false},
        {tekrar, R"({"siklik":"hafta","aralik":2,"gunler":null})", true},
        {tekrar, R"({"siklik":"Hafta","aralik":2})", false},
        {okunur<HesapTercihleri>, "{}", false},
        {okunur<HesapTercihleri>, R"({"epostaBildirim":1})", false},
        {okunur<SosyalBaglantilar>, R"({"baglantilar":[]})", true},
        {okunur<SosyalBaglantilar>, R"({"baglantilar":[{"saglayici":"apple"}]})", false},
        {okunur<GonderimSonucuGovdesi>, R"({"icerik_sha256":"a","sonuc":"oldu"})", false},
        {okunur<EsitlemeSonucu>, "[]", false},
    };
    for (const Durum& durum : durumlar)
        EXPECT_EQ(durum.oku(durum.metin), durum.beklenen) << durum.metin;
}

TEST(PanelKayitlari, writtenRecordsLeaveOutWhatIsAbsent)
{
    // A field set to false is still written; only a field that holds no value is left out, as the
    // empty object below shows.
    EXPECT_EQ(jsonYap(TakvimDegisikligi{.gorunur = false}).veri(), R"({"gorunur":false})");
    EXPECT_EQ(jsonYap(TakvimDegisikligi{}).veri(), "{}");
    EXPECT_EQ(jsonYap(TakvimTekrari{.siklik = TekrarSikligi::hafta, .aralik = 1, .gunler = {{1, 3}}}).veri(),
              R"({"aralik":1,"gunler":[1,3],"siklik":"hafta"})");
    EXPECT_EQ(
        jsonYap(GonderimSonucuGovdesi{.icerikSha256 = u"ab"_s, .sonuc = GonderimSonucuGovdesi::Sonuc::hata})
            .veri(),
        R"({"icerik_sha256":"ab","sonuc":"hata"})");

    // Reading and writing must give back the same text, so the fixture has its keys in
    // alphabetical order and its time in UTC with milliseconds.
    const char* metin = R"({"baglantilar":[{"eposta":"a@b.tr","gizliEposta":true,)"
                        R"("olusturma":"2025-03-01T06:30:00.250Z","saglayici":"apple"}]})";
    EXPECT_EQ(jsonYap(*kesinOku<SosyalBaglantilar>(json(metin))).veri(), metin);
}

TEST(PanelKayitlari, aDraftSurvivesWhateverIsWrongInIt)
{
    // The id alone makes a draft; everything else takes its default.
    const auto yalin = Taslak::coz(json(R"({"id":"t"})"));
    ASSERT_TRUE(yalin);
    EXPECT_EQ(*yalin, Taslak{.id = u"t"_s});

    const auto taslak = Taslak::coz(json(R"({"id":"t","durum":"ucuyor","baslik":4,"olusturma":"dün",
        "dosya":{"birim":"Ankara 1. İcra","dosyaNo":7},"icerikSha256":"AB",
        "ekler":[{"sira":9},{"sira":9,"sha256":"ABC"}]})"));
    ASSERT_TRUE(taslak);
    // An unknown status has a value of its own, so the draft stays in the list instead of being
    // refused.
    EXPECT_EQ(taslak->durum, TaslakDurumu::bilinmiyor);
    // The file number came as a number and is dropped, while the unit beside it is kept.
    EXPECT_EQ(taslak->dosya, (TaslakDosyasi{.birim = u"Ankara 1. İcra"_s}));
    EXPECT_EQ(taslak->icerikSha256, u"AB"_s);
    // Both attachments were sent with position 9 and are renumbered 0 and 1. Their hash is put in
    // lower case, unlike the content hash above, which stays "AB".
    EXPECT_EQ(taslak->ekler, (QList<TaslakEki>{{.sira = 0}, {.sira = 1, .sha256 = u"abc"_s}}));

    // Neither attachment is kept, yet the draft itself is still read.
    EXPECT_TRUE(Taslak::coz(json(R"({"id":"t","ekler":[{"ad":"a"},{"bayt":"12"}]})"))->ekler.isEmpty());
    EXPECT_FALSE(Taslak::coz(json(R"({"id":5})")));
    // The list is strict: one draft without a usable id refuses the whole answer.
    EXPECT_FALSE(kesinOku<TaslakListesi>(json(R"({"taslaklar":[{"id":5}],"toplam":1,"bekleyen":1})")));
}

TEST(PanelKayitlari, aDraftsDetailLosesOnlyItsBrokenHalf)
{
    // The declaration's version is text instead of a number, and the second evidence entry has no
    // hash. Both blocks fall back to their defaults, and the draft is kept.
    const auto ayrinti = TaslakAyrintisi::coz(json(R"({"taslak":{"id":"t"},"beyan":{"surum":"2"},
        "kanit":[{"id":1,"olay":"onay","kayitSha256":"a"},{"id":2,"olay":"red"}]})"));
    ASSERT_TRUE(ayrinti);
    EXPECT_EQ(*ayrinti, TaslakAyrintisi{.taslak = {.id = u"t"_s}});
    // Without a readable draft there is no detail at all, however well the rest reads.
    EXPECT_FALSE(TaslakAyrintisi::coz(json(R"({"taslak":{},"kanit":[]})")));
}

TEST(PanelKayitlari, anAttachmentIsStrictBase64)
{
    EXPECT_EQ((TaslakEkIcerigi{.icerikBase64 = u"YWJj"_s}.veri()), QByteArray("abc"));
    // A line break inside the text is refused, not skipped, so wrapped base64 gives no data.
    EXPECT_FALSE((TaslakEkIcerigi{.icerikBase64 = u"YW\nJj"_s}.veri()));
}

TEST(PanelKayitlari, theAccountSummaryNeedsOnlyItsUser)
{
    EXPECT_FALSE(PanelHesapOzeti::coz(json(R"({"kullanici":null})")));
    // A numeric id becomes text. A boolean one, as in the next check, leaves the id empty but
    // keeps the user.
    EXPECT_EQ(*PanelHesapOzeti::coz(json(R"({"kullanici":{"id":42}})")),
              PanelHesapOzeti{.kullanici = {.id = u"42"_s}});
    EXPECT_EQ(PanelHesapOzeti::coz(json(R"({"kullanici":{"id":true}})"))->kullanici.id, QString());

    const auto ozet = PanelHesapOzeti::coz(json(R"({"kullanici":{"id":"7"},"cihaz":{"id":3,"olusturma":"?"},
        "mcp":{"erisim":{"izin":"evet"},"istemciler":[{"ad":"A"},{}]},"webAdresi":5})"));
    ASSERT_TRUE(ozet);
    EXPECT_EQ(ozet->cihaz, PanelHesapOzeti::Cihaz{.id = u"3"_s});
    // The permission is text and one client has no name; the block ends up as its default, without
    // the client "A" that could be read.
    EXPECT_EQ(ozet->mcp, PanelHesapOzeti::Mcp{});
    EXPECT_FALSE(ozet->webAdresi);
    EXPECT_FALSE(PanelHesapOzeti::coz(json(R"({"kullanici":{},"cihaz":"masa"})"))->cihaz);
}

TEST(PanelKayitlari, theUetsSessionReadsAnyAnswer)
{
    using Durum = UetsOturumu::Durum;
    // The status is matched without regard to case, and an unknown one gives the default record.
    // An empty error stays an empty text instead of becoming absent, the numeric code is dropped,
    // and "false" sent as text turns pinKoruma on.
    const std::pair<const char*, UetsOturumu> durumlar[] = {
        {R"({"status":"Connected"})", {.durum = Durum::bagli}},
        {R"({"status":"OPEN"})", {}},
        {R"({"status":1,"code":42,"error":"","pinKoruma":"false"})", {.hata = u""_s, .pinKoruma = true}},
        {"[]", {}},
    };
    for (const auto& [metin, beklenen] : durumlar)
        EXPECT_EQ(UetsOturumu::coz(json(metin)), beklenen) << metin;
}

TEST(PanelKayitlari, aStoredEventStandsForItself)
{
    const TakvimEtkinligi etkinlik{.id = u"e"_s,
                                   .takvimId = TatilTakvimi::kimlik.toString(),
                                   .tekrar = TakvimTekrari{},
                                   .anaOrnek = u"x"_s};
    const TakvimOrnegi ornek = TakvimOrnegi::etkinlikten(etkinlik);
    EXPECT_TRUE(ornek.tekrarli);
    EXPECT_TRUE(ornek.tatilMi());
    // The key is the event's id, a bar and an empty second half: the "x" the event carries in
    // anaOrnek does not get into it.
    EXPECT_EQ(ornek.anahtar(), u"e|"_s);
}
