/*
 * Feeds server answers with missing, mistyped and odd members to the readers for account
 * connections and cloud storage. A bad member falls back to its default or its list element is
 * dropped, while the rest of the answer survives. The last test sorts server errors into the
 * classes that decide how to react.
 */
#include "KovenarAlan/Bulut/BulutIstemciPortu.h"
#include "KovenarAlan/Hesap/BaglantiPortu.h"
#include "Testler/Ciftler/Json.h"

#include <gtest/gtest.h>

using namespace kovenar;

TEST(Baglanti, readsAndTellsTheAccountsConnections)
{
    EXPECT_EQ(BaglantiHesapDurumu::coz(json("{}")), BaglantiHesapDurumu());
    const auto durum = BaglantiHesapDurumu::coz(
        json(R"({"kullanim":{"buAy":1234,"aylikKota":5000,"dakikaSiniri":"7"},"arac":{"bagli":true},)"
             R"("kvkk":{"guncelSurum":"2","onaylananSurum":3,"onayZamani":null},"mcpAdresi":""})"));
    // The limit came as the text "7", which does not count as a number here.
    EXPECT_EQ(durum.dakikaSiniri, 0);
    EXPECT_FALSE(durum.mcpAdresi);
    EXPECT_EQ(durum.kullanimMetni(), u"1.234 / 5.000 çağrı"_s);
    EXPECT_EQ(durum.uzaktanErisimMetni(), u"Bir bilgisayar bağlı · —"_s);
    // Approved 3 against current 2 already brings the notice, so the versions are compared for
    // being different, not for being older. The missing approval time appears as a dash.
    EXPECT_EQ(durum.kvkkMetni(),
              u"Sürüm 3 · — (metin güncellendi; bir sonraki bağlantıda yeniden onay istenir)"_s);
    EXPECT_FALSE(BaglantiHesapDurumu::coz(json(R"({"arac":{"bagli":1}})")).aracBagli);
}

TEST(Baglanti, elementsWithoutAnIdentifierAreDropped)
{
    const auto liste = ApiAnahtarListesi::coz(
        json(R"({"anahtarlar":["x",{},{"ad":"a"},{"id":""},{"id":[]},{"id":0}],"sinir":"5"})"));
    // The number 0 is a valid identifier and becomes "0"; an empty text, a list or no identifier
    // at all drops the element.
    EXPECT_EQ(liste, (ApiAnahtarListesi{{{u"0"_s, {}, {}, {}}}, {}}));
    const auto cihaz = HesapCihazi::coz(json(R"({"id":"c","surum":"1","sonBaglanti":null})"));
    ASSERT_TRUE(cihaz);
    EXPECT_FALSE(cihaz->surum);
    EXPECT_TRUE(cihaz->sonBaglanti);
    EXPECT_EQ(cihaz->gorunenAd(), u"Adsız bilgisayar"_s);
}

TEST(Bulut, readsWhatItCanOfTheServersStatus)
{
    EXPECT_EQ(BulutSunucuDurumu::coz(json("3")), BulutSunucuDurumu());
    const auto durum = BulutSunucuDurumu::coz(json(
        R"({"acik":true,"kota":2.5,"kullanim":{"bayt":10},"kimlikler":[{"kimlikId":7,"tur":1},{},3,)"
        R"({"kimlikId":"b","sonSenkron":"2024-05-01T06:30:00.5Z"},{"kimlikId":"c","sonSenkron":"2024-05-01"}]})"));
    // A quota of 2.5 bytes is no whole number and is left unset.
    EXPECT_FALSE(durum.kotaBayt);
    EXPECT_EQ(durum.kullanilanBayt, 10);
    // Five elements came in; the empty object and the bare 3 are dropped.
    ASSERT_EQ(durum.kimlikler.size(), 3);
    EXPECT_EQ(durum.kimlikler[0], (BulutSunucuDurumu::Kimlik{.kimlikId = u"7"_s}));
    // Half a second is kept as 500 ms. A date without a time, as in the next element, is not
    // accepted.
    EXPECT_EQ(durum.kimlikler[1].sonSenkron, 1'714'545'000'500);
    EXPECT_FALSE(durum.kimlikler[2].sonSenkron);
}

TEST(Bulut, theCodeDecidesWhatToDoThenTheStatus)
{
    using Sinif = BulutHatasi::Sinif;
    // A known code outranks the status, so BULUT_KOTA means quota even with 200. Without a code
    // the status decides: 429 and 503 count as network trouble, 302 as an invalid answer.
    const std::tuple<int, QString, Sinif> ornekler[] = {
        {200, u"BULUT_KOTA"_s, Sinif::kota},
        {404, u"BULUT_EVRAK_YOK"_s, Sinif::kayitYok},
        {403, u"BULUT_BASKA"_s, Sinif::gecersiz},
        {401, u"HESAP_YOK"_s, Sinif::yetki},
        {429, u""_s, Sinif::ag},
        {503, u""_s, Sinif::ag},
        {302, u""_s, Sinif::gecersiz},
    };
    for (const auto& [durum, kod, sinif] : ornekler)
        EXPECT_EQ(BulutHatasi(durum, kod, {}).sinif(), sinif) << durum;
    EXPECT_EQ(BulutHatasi::ag().sinif(), Sinif::ag);
    // A network failure has no HTTP status, so it carries 0 and the code AG.
    EXPECT_STREQ(BulutHatasi::ag().what(), "0 AG");
}
