/*
 * Checks how court units listed by the portal are added to the built-in table, kept in a folder
 * and read back. A connection state sent through a stream starts the questions, and a hand-driven
 * clock takes the learner past its delay. The table is shared by the whole process, so the first
 * test has to undo what it learned.
 */
#include "KovenarHizmetler/Baglayicilar/PortalBirimleri.h"

#include "Deneme/Dongu.h"
#include "Testler/Ciftler/ElleSaat.h"

#include <gtest/gtest.h>

#include <QScopeGuard>
#include <QTemporaryDir>

using namespace kovenar;
using namespace kovenar::hizmet;

namespace {

const YargiBirimi asliyeCeza{u"0999"_s, u"Asliye Ceza Mahkemesi"_s};

// Lists the court kinds of the jurisdiction that it is asked about.
struct Portal final : UyapIstemciPortu
{
    Gorev<YerelYanit> isle(UyapIslemi islem, JSONDegeri govde, IstekBaglami baglam) override
    {
        EXPECT_EQ(islem, UyapIslemi::dosyaBirimler);
        EXPECT_TRUE(baglam.arkaPlan);
        ++soru;
        if (kapali)
            co_return YerelYanit::hata(502, u"UYAP_HATA"_s, u"x"_s);
        // The portal answers in two shapes, a list of objects or an object from code to name, and
        // both must be understood. Of the three criminal rows only 0999 may end up in the table.
        const bool ceza = govde[u"yargiTuru"].metinDegeri() == yargiTuruKodu(YargiTuru::ceza);
        co_return YerelYanit::tamam(
            JSONDegeri::oku(ceza ? R"({"ok":true,"data":[{"birimKodu":"0901","birimAdi":"Ağır Ceza"},
                        {"birimKodu":"0925","birimAdi":"İcra Hukuk Mahkemesi"},
                        {"sira":1,"birimKodu":"0999","birimAdi":"Asliye Ceza Mahkemesi","kisa":"ASCM"}]})"
                                 : R"({"ok":true,"data":{"1101":"İcra Dairesi"}})"));
    }

    int soru = 0;
    bool kapali = true;
};

} // namespace

TEST(PortalBirimleri, addsWhatThePortalListsBehindTheTableAndRemembersIt)
{
    const QTemporaryDir klasor, bosKlasor;
    // Runs on every way out of the test, before the folders are removed, and builds the class over
    // an empty folder so that other tests don't meet the rows learned here.
    const auto sifirla = qScopeGuard([&] {
        Portal portal;
        deneme::ElleSaat saat;
        PortalBirimleri(portal, saat, bosKlasor.path());
    });
    Portal portal;
    deneme::ElleSaat saat;
    Yayin<QMap<Bilesen, BilesenDurumu>> durumlar;
    // The learner has to take in the state and begin its wait before the minute passes, and needs
    // another turn afterwards to ask and store.
    const auto bildir = [&](BaglantiDurumu durum) {
        durumlar.yayinla({{Bilesen::uyapAvukat, {.durum = durum}}});
        deneme::dondur();
        saat.ilerlet(60'000);
        deneme::dondur();
    };
    PortalBirimleri birimler(portal, saat, klasor.path());
    const auto yerlesik = YargiBirimTablosu::birimler(YargiTuru::ceza);
    GorevKapsami kapsam;
    kapsam.baslat(birimler.ogren(durumlar.akis()));

    bildir(BaglantiDurumu::bagli);
    // A second bagli without a break is no new log-in, so the failed question isn't repeated.
    bildir(BaglantiDurumu::bagli);
    EXPECT_EQ(portal.soru, 1) << "asked again only after the next log-in";
    portal.kapali = false;
    bildir(BaglantiDurumu::kapali);
    bildir(BaglantiDurumu::bagli);
    // One failed question from before and four after the new log-in.
    EXPECT_EQ(portal.soru, 5);
    EXPECT_EQ(YargiBirimTablosu::birimler(YargiTuru::ceza), yerlesik + QList{asliyeCeza});
    EXPECT_EQ(YargiBirimTablosu::birimler(YargiTuru::icra).size(), 1);

    // Empties the learned rows in memory, so that their return can only come from the folder.
    YargiBirimTablosu::eklenenler(YargiTuru::ceza).clear();
    PortalBirimleri(portal, saat, klasor.path());
    EXPECT_EQ(YargiBirimTablosu::birimler(YargiTuru::ceza), yerlesik + QList{asliyeCeza});
}

TEST(PortalBirimleri, leavesTheTableAloneWhenTheAnswerIsAnothers)
{
    // The rows are well formed but belong to the criminal courts, so the table for hukuk must
    // refuse them.
    EXPECT_FALSE(YargiBirimTablosu::ekle(
        YargiTuru::hukuk,
        PortalBirimleri::oku(JSONDegeri::oku(
            R"([{"kod":"0999","ad":"Asliye Ceza Mahkemesi"},{"kod":"0901","ad":"Ağır Ceza"}])"))));
    // The error object is the tricky one: "hataKodu":"1001" is a pair of texts just like
    // "1101":"İcra Dairesi" and must not be read as a unit. A code given as a number and a row
    // without a name yield nothing either.
    for (const char* yanit :
         {"{}", "null", R"(["0999","Asliye Ceza"])", R"([{"kod":999,"ad":"x"}])", R"([{"kod":"0999"}])",
          R"({"ok":true,"data":{"hataKodu":"1001","mesaj":"Yetkiniz yok"}})", R"("<html>0999</html>")"})
        EXPECT_TRUE(PortalBirimleri::oku(JSONDegeri::oku(yanit)).isEmpty()) << yanit;
}
