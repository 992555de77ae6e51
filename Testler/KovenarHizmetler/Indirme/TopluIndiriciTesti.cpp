/*
 * Runs the bulk downloader against a simulated portal and archive under a clock that moves only by
 * hand. A test queues answers in portal.arizalar, one for each request, where std::nullopt lets
 * the portal answer normally. It then moves the time with gecir(), which wakes the worker, and
 * reads the state from ozet() and the requests the portal has noted. The requests keep two seconds
 * apart, so the helpers move in steps of that length and a step lets at most one leave.
 */
#include "KovenarAlan/Portal/AvukatDosyaAyristirici.h"
#include "KovenarTemel/Zaman/IsoZaman.h"
#include "Testler/Ciftler/ArsivOrtami.h"
#include "Testler/Ciftler/Json.h"

#include <gtest/gtest.h>

using namespace kovenar;
using namespace kovenar::deneme;
using namespace kovenar::hizmet;
using Durum = IndirmePlani::Durum;

namespace {

const QString& ayse = KurguPortal::ayse;
constexpr qint64 dakika = 60'000;

KurguPortal::Evrak karar(int sira)
{
    return {sira, u"Karar"_s, u"01.02.2024"_s, QString::number(sira)};
}

class TopluIndiriciTesti : public testing::Test
{
protected:
    TopluIndiriciTesti()
    {
        // Two cases with two and one judgments; the totals of 3 in the tests come from here.
        portal.dosyalar[ayse] = {{u"2024/1"_s, {karar(1), karar(2)}}, {u"2024/2"_s, {karar(3)}}};
        k = o.baglan(ayse);
    }
    TopluIndirici& indirici() { return o.hizmet->indirici; }
    // Throws when there is no plan; tests that expect none ask indirici().ozet() themselves.
    IndirmeOzeti ozet() { return indirici().ozet().value(); }
    // The listed cases; the first request leaves at once.
    void baslat(std::deque<std::optional<YerelYanit>> arizalar = {})
    {
        const auto dosyalar = AvukatDosyaAyristirici::dosyalar(o.dosyalar()[u"data"]);
        portal.istekler.clear();
        // Queued only after the case list above has been read, so that the first answer meets the
        // downloader's own first request.
        portal.arizalar = std::move(arizalar);
        bekle(indirici().baslat(dosyalar));
        o.durul();
    }
    void adimla(int adet)
    {
        for (int i = 0; i < adet; ++i)
            o.gecir(2000);
    }
    QString bitir()
    {
        // Ends as soon as the plan is no longer running, so a plan that waits or has stopped
        // returns its text at once. The limit of 100 steps keeps a stuck one from looping for
        // ever.
        for (int i = 0; i < 100 && ozet().durum == Durum::calisiyor; ++i)
            o.gecir(2000);
        return ozet().metin();
    }
    // Gives the message of a refusal, or an empty text if the call went through.
    static QString red(Gorev<void> gorev)
    {
        try {
            bekle(std::move(gorev));
        } catch (const KovenarHatasi& hata) {
            return hata.ileti;
        }
        return {};
    }

    // The clock must be declared before o, which is built with it, and portal after o, which it
    // refers into.
    ElleSaat saat;
    ArsivOrtami o{saat};
    KurguPortal& portal = o.portal;
    QString k;
};

} // namespace

TEST_F(TopluIndiriciTesti, FetchesAScopeAtItsPaceAndAsksForNothingTwice)
{
    portal.dosyalar[ayse].append({u"2019/5"_s, {karar(4)}, false});
    portal.istekler.clear();
    bekle(indirici().kapsamlaBaslat(IndirmeKapsami::acik));
    o.durul();
    // One millisecond short of the gap, so the second request must still be held back.
    o.gecir(1999);
    EXPECT_EQ(portal.istekler.size(), 1);
    EXPECT_EQ(ozet().metin(), u"Dosyalar UYAP'tan alınıyor: dosya listesi 1/26 birim"_s);
    EXPECT_EQ(red(indirici().kapsamlaBaslat(IndirmeKapsami::tumu)), u"Evrak indirme zaten sürüyor."_s);

    EXPECT_EQ(bitir(), u"Tamamlandı: 3 evrak şifreli arşive indirildi"_s);
    EXPECT_EQ(o.saklananlar(k).size(), 3);
    EXPECT_EQ(o.bildirimler.value(0).govde, ozet().metin());
    // 26 case lists, 2 lists of documents and 3 documents. The closed case is outside the scope
    // and adds nothing.
    ASSERT_EQ(portal.istekler.size(), 26 + 2 + 3);
    // The plan books 37 for these 31 requests, as each of the two lists of documents weighs four
    // against the hourly limit.
    EXPECT_EQ((*bekle(o.hizmet->arsiv.oku(k, ArsivAdi::indirme)))[u"istekler"].dizi().size(), 26 + 2 * 4 + 3)
        << "the portal gets four for each list of documents";
    EXPECT_EQ(portal.istekler[0].govde,
              json(R"({"yargiTuru":"1","dosyaDurumKod":0,"birim":"0920","pageSize":500,"pageNumber":1})"));
    for (qsizetype i = 1; i < portal.istekler.size(); ++i) {
        EXPECT_GE(portal.istekler[i].zaman - portal.istekler[i - 1].zaman, 2000);
        EXPECT_TRUE(portal.istekler[i].baglam.arkaPlan);
    }
    EXPECT_EQ(bekle(indirici().tahmin(IndirmeKapsami::acik)), (IndirmeTahmini{2, 0, 2, 0, 0, 3}));

    // A start by hand finds a new judgment and a new case; a closed one is no failure.
    portal.dosyalar[ayse][0].acik = false;
    portal.dosyalar[ayse][1].evraklar.append(karar(5));
    portal.dosyalar[ayse].append({u"2024/3"_s, {karar(6)}});
    o.baglan(ayse);
    for (const QString& metin : {u"Tamamlandı: 2 evrak şifreli arşive indirildi"_s,
                                 u"Tamamlandı: 0 evrak şifreli arşive indirildi"_s}) {
        portal.istekler.clear();
        bekle(indirici().kapsamlaBaslat(IndirmeKapsami::acik));
        EXPECT_EQ(bitir(), metin);
        // Each start by hand reads all 26 case lists and the lists of the two open cases again;
        // only documents already stored are spared. The second round therefore asks as much and
        // downloads nothing.
        EXPECT_EQ(portal.istekler.size() - portal.kacKez(UyapIslemi::belge), 26 + 2);
    }
}

class KapsamTesti : public TopluIndiriciTesti, public testing::WithParamInterface<bool>
{};
INSTANTIATE_TEST_SUITE_P(RunningAndPaused, KapsamTesti, testing::Bool());

TEST_P(KapsamTesti, AWiderScopeKeepsTheListsThatThePlanHasFetched)
{
    portal.dosyalar[ayse].append({u"2019/5"_s, {karar(4)}, false});
    bekle(indirici().kapsamlaBaslat(IndirmeKapsami::acik));
    // Two downloads mean that the first case is done, while the second has not been started.
    while (ozet().indirilen < 2)
        o.gecir(2000);
    if (GetParam())
        indirici().duraklat();
    portal.istekler.clear();
    bekle(indirici().kapsamDegistir(IndirmeKapsami::tumu));
    EXPECT_EQ(bitir(), u"Tamamlandı: 2 evrak şifreli arşive indirildi"_s);
    // Only the lists of 2024/2 and 2019/5 are fetched; the one of 2024/1 is kept. The count of
    // downloads starts anew, so the text says 2 and not 4.
    EXPECT_EQ(portal.kacKez(UyapIslemi::dosyaEvraklar), 2);
}

TEST_F(TopluIndiriciTesti, AnotherScopeAfterALongPauseFindsWhatHasComeSince)
{
    bekle(indirici().kapsamlaBaslat(IndirmeKapsami::acik));
    while (ozet().indirilen < 2)
        o.gecir(2000);
    indirici().duraklat();
    portal.dosyalar[ayse][0].evraklar.append(karar(4));
    // After two days the kept list is no longer good enough: the added judgment is found, and with
    // the one still open that makes 2.
    o.gecir(2 * 24 * 60 * dakika);
    bekle(indirici().kapsamDegistir(IndirmeKapsami::tumu));
    EXPECT_EQ(bitir(), u"Tamamlandı: 2 evrak şifreli arşive indirildi"_s);
}

TEST_F(TopluIndiriciTesti, ADamagedCopyIsFetchedAgain)
{
    baslat();
    bitir();
    const QString ad = o.saklananlar(k).value(0);
    // Cut to 20 bytes, the copy still exists under its name, so its mere presence must not count
    // as stored.
    ASSERT_TRUE(QFile::resize(o.hizmet->arsiv.kok() + u'/' + k + u'/' + ad, 20));
    o.gecir(1000);
    baslat();
    EXPECT_EQ(bitir(), u"Tamamlandı: 1 evrak şifreli arşive indirildi"_s);
    EXPECT_TRUE(bekle(o.hizmet->arsiv.belgeOku(k, ad)));
}

TEST_F(TopluIndiriciTesti, GoesOnAfterAPauseAndARestartWithTheNewSessionsIds)
{
    baslat();
    adimla(1);
    // The wait is over, but the worker has not woken yet.
    saat.ilerlet(2000);
    indirici().duraklat();
    o.gecir(dakika);
    EXPECT_EQ(portal.istekler.size(), 2);

    o.yenidenBaslat();
    EXPECT_EQ(red(indirici().kapsamlaBaslat(IndirmeKapsami::acik)),
              u"Evrak indirmek için önce UYAP'a bağlanın."_s);
    o.baglan(ayse);
    // The plan outlives the restart but stays paused after the log-in until devamEt() is called.
    EXPECT_EQ(ozet().metin(), u"Duraklatıldı: 1/2 · 2 dosya kaldı"_s);
    // A limit while the ids are renewed gives nothing up.
    portal.arizalar = {KurguPortal::sinir(u"KOTA"_s)};
    indirici().devamEt();
    o.durul();
    o.gecir(30 * dakika);
    EXPECT_EQ(bitir(), u"Tamamlandı: 3 evrak şifreli arşive indirildi"_s);
    // Counted over the pause, the restart and the limit: no document was asked for twice.
    EXPECT_EQ(portal.kacKez(UyapIslemi::belge), 3);
}

TEST_F(TopluIndiriciTesti, ANewLogInGivesNothingUpAlsoWhereAStationsIsHeardOfLater)
{
    baslat();
    for (int i = 0; i < 4; ++i) {
        o.gecir(1000);
        // In rounds 0 and 2 the portal has a new session five seconds before the downloader hears
        // of it, so requests in between carry old ids. They must not count as failures.
        if (i % 2 == 0) {
            portal.yenidenGir();
            o.gecir(5000);
        }
        o.baglan(ayse);
        o.gecir(1000);
    }
    EXPECT_EQ(bitir(), u"Tamamlandı: 3 evrak şifreli arşive indirildi"_s);
}

TEST_F(TopluIndiriciTesti, WaitsOutLimitsAndStopsAtTheThirdInARow)
{
    const auto kota = KurguPortal::sinir(u"KOTA"_s);
    const qint64 sabah = saat.simdiMs() + 300 * dakika;
    baslat({YerelYanit::hata(429, u"TEMPO"_s, {}, {{u"bitis"_s, isoZamanYaz(sabah)}}), kota, std::nullopt,
            kota, kota, kota});
    // This answer names its own end, which is taken exactly; a limit without one waits 30 minutes.
    EXPECT_EQ(ozet().bekleBitis, sabah);
    o.gecir(300 * dakika);
    EXPECT_EQ(ozet().durum, Durum::sinirBekliyor);
    o.gecir(30 * dakika - 1);
    EXPECT_EQ(portal.istekler.size(), 2);
    // A jump wakes the worker once, at its end. The three bring the good answer, then the first
    // and second limit of a new row. The good answer has reset the count, so the earlier limit
    // doesn't add to it and the stop comes one jump later.
    for (int i = 0; i < 3; ++i) {
        o.gecir(30 * dakika);
        EXPECT_TRUE(o.bildirimler.isEmpty());
    }
    o.gecir(30 * dakika);
    EXPECT_EQ(ozet().durum, Durum::durdu);
    EXPECT_EQ(o.bildirimler.value(0).baslik, u"Evrak indirme durduruldu"_s);
    o.baglan(ayse);
    // Unlike a plan that waits for the session, a stopped one isn't revived by a log-in; it takes
    // devamEt().
    EXPECT_EQ(ozet().durum, Durum::durdu);
    indirici().devamEt();
    EXPECT_EQ(bitir(), u"Tamamlandı: 3 evrak şifreli arşive indirildi"_s);
}

TEST_F(TopluIndiriciTesti, WaitsForThePortalWhetherItIsGoneOrOnlySilent)
{
    const auto gecikti = YerelYanit::hata(504, u"ZAMAN_ASIMI"_s, {});
    baslat({KurguPortal::ulasilamadi(), std::nullopt, gecikti, gecikti, gecikti});
    // One answer that was cut holds nothing up; only then it takes longer.
    for (const qint64 ara : {dakika / 2, dakika / 2, 10 * dakika - 2000}) {
        EXPECT_EQ(ozet().durum, Durum::oturumBekliyor);
        const qsizetype once = portal.istekler.size();
        o.gecir(ara - 1);
        EXPECT_EQ(portal.istekler.size(), once);
        o.gecir(1);
        adimla(1);
    }
    adimla(5);
    EXPECT_EQ(ozet().atlanan, 1) << "it never arrives in time";

    o.kop();
    adimla(2);
    EXPECT_EQ(ozet().durum, Durum::oturumBekliyor);
    o.baglan(ayse);
    // After the log-in it goes on by itself, without devamEt().
    EXPECT_EQ(bitir(), u"Tamamlandı: 2 evrak şifreli arşive indirildi, 1 evrak alınamadı"_s);
}

TEST_F(TopluIndiriciTesti, PassesOverWhatThePortalNeverDeliversButNothingWhileAllOfItIsDown)
{
    const auto kesildi = KurguPortal::ulasilamadi();
    const auto gecikti = YerelYanit::hata(504, u"ZAMAN_ASIMI"_s, {});
    const auto bekleVeDene = [&](int kez) {
        for (int i = 0; i < kez; ++i) {
            o.gecir(10 * dakika);
            adimla(2);
        }
    };
    baslat({std::nullopt});
    portal.agYok = true;
    bekleVeDene(6);
    // An hour without network has cost no file and no document, as these failures are not held
    // against a single item.
    EXPECT_EQ(ozet().metin(), u"UYAP bağlantısı bekleniyor: 0/2 · 2 dosya kaldı"_s);

    portal.agYok = false;
    // The portal is up again, so failures count: three cuts and three late answers cost one list
    // and one document, and the rest goes on.
    portal.arizalar = {std::nullopt, kesildi, kesildi, kesildi, gecikti, gecikti, gecikti};
    bekleVeDene(7);
    EXPECT_EQ(
        bitir(),
        u"Tamamlandı: 1 evrak şifreli arşive indirildi, 1 evrak alınamadı, 1 dosyanın evrak listesi alınamadı"_s);
}

TEST_F(TopluIndiriciTesti, CountsAsDownloadedOnlyDocumentsThatAreStored)
{
    portal.dosyalar[ayse][1].evraklar = {
        {3, u"Zabıt"_s, u"dün"_s, {}, u"A"_s}, {4, u"Zabıt"_s, u"dün"_s, {}, u"B"_s}, {5, u"Ek"_s}};
    const auto metin = YerelYanit::tamam(JSONDegeri::Nesne{{u"base64"_s, base64Yaz("Teslim edildi.")}});
    baslat({std::nullopt, metin});
    EXPECT_EQ(bitir(), u"Tamamlandı: 2 evrak şifreli arşive indirildi, 2 evrak alınamadı"_s);
    // One request brought the text and two were stored, so the other missing document was counted
    // without a request.
    EXPECT_EQ(portal.kacKez(UyapIslemi::belge), 3);
    EXPECT_EQ(bekle(indirici().tahmin(IndirmeKapsami::acik))->eksikEvrak, 2);

    // A text came, and isn't asked for again, though it isn't stored.
    o.gecir(1000);
    baslat();
    EXPECT_EQ(bitir(), u"Tamamlandı: 0 evrak şifreli arşive indirildi, 2 evrak alınamadı"_s);
    EXPECT_EQ(portal.kacKez(UyapIslemi::belge), 0);
}

TEST_F(TopluIndiriciTesti, StopsWhenNothingCanBeStored)
{
    baslat();
    o.diskDolu = true;
    adimla(3);
    // The first document that can't be written ends the run; more requests would only use up the
    // limit. It isn't lost: after devamEt() all three arrive.
    EXPECT_EQ(portal.kacKez(UyapIslemi::belge), 1);
    EXPECT_EQ(o.bildirimler.value(0).govde,
              u"Evraklar bu bilgisayara yazılamıyor (disk dolu olabilir). Dosyalarım'da “Devam” ile "
              u"sürdürebilirsiniz."_s);
    o.diskDolu = false;
    indirici().devamEt();
    EXPECT_EQ(bitir(), u"Tamamlandı: 3 evrak şifreli arşive indirildi"_s);

    o.hizmet->arsiv.ayarlariDegistir({.dosya = false});
    portal.istekler.clear();
    bekle(indirici().kapsamlaBaslat(IndirmeKapsami::acik));
    EXPECT_EQ(bitir(),
              u"Evrakların bu bilgisayarda saklanması kapalı; durduruldu (Devam ile sürdürün): dosya "
              u"listesi 0/26 birim"_s);
    // With storing switched off the run stops before its first request.
    EXPECT_TRUE(portal.istekler.isEmpty());
}

TEST_F(TopluIndiriciTesti, AFullPageIsOneWithFiveHundredRows)
{
    const auto sayfa = [](int ilk, int adet) {
        JSONDegeri::Dizi satirlar;
        // Every case stands there twice.
        for (int i = 0; i < adet; ++i)
            satirlar.append(JSONDegeri::Nesne{
                {u"dosyaId"_s, ilk + i / 2}, {u"dosyaNo"_s, ilk + i / 2}, {u"birimId"_s, 1}});
        return YerelYanit::tamam(JSONDegeri::Nesne{{u"data"_s, satirlar}});
    };
    portal.arizalar = {sayfa(0, 500), KurguPortal::sinir(u"KOTA"_s), sayfa(0, 500), sayfa(1000, 500),
                       YerelYanit{500, {}}};
    bekle(indirici().kapsamlaBaslat(IndirmeKapsami::acik));
    o.durul();
    adimla(1);
    EXPECT_EQ(ozet().tarama->biten, 0) << "after the limit the list is fetched again";
    o.gecir(30 * dakika);
    adimla(2);
    EXPECT_EQ(ozet().tarama->biten, 1);
    // 250 cases from each of the two pages that came. They are kept although the third failed, and
    // the list counts both as finished and as incomplete.
    EXPECT_EQ(ozet().kalanDosya, 500);
    EXPECT_EQ(ozet().atlananListe, 1) << "its third page failed";
}

TEST_F(TopluIndiriciTesti, ACaseThatNoListHasIsGoneOnlyWhenTheListsAreWhole)
{
    // With whole lists the missing case is dropped without a word. When one list fails, the case
    // may stand in it, so it stays in the plan and its failure is told. That run downloads 0
    // because the first run has stored both documents.
    const std::pair<std::deque<std::optional<YerelYanit>>, QString> durumlar[] = {
        {{}, u"Tamamlandı: 2 evrak şifreli arşive indirildi"_s},
        {{std::nullopt, YerelYanit{500, {}}},
         u"Tamamlandı: 0 evrak şifreli arşive indirildi, 1 dosyanın evrak listesi alınamadı, 1 birimin dosya "
         u"listesi tam "
         u"alınamadı"_s},
    };
    for (const auto& [arizalar, metin] : durumlar) {
        portal.dosyalar[ayse] = {{u"2024/1"_s, {karar(1), karar(2)}}, {u"2024/2"_s, {karar(3)}}};
        // Brings both cases into the archive before the portal loses the second.
        o.dosyalar();
        portal.dosyalar[ayse].removeLast();
        o.baglan(ayse);
        portal.arizalar = arizalar;
        bekle(indirici().kapsamlaBaslat(IndirmeKapsami::acik));
        o.durul();
        EXPECT_EQ(bitir(), metin);
    }
}

TEST_F(TopluIndiriciTesti, APlanBelongsToItsLawyerAndGoesWithTheirData)
{
    baslat();
    adimla(1);
    o.baglan(KurguPortal::mehmet);
    portal.istekler.clear();
    adimla(3);
    // The other lawyer sees no plan and causes no request, while the first one's rests with its
    // count until she is back.
    EXPECT_FALSE(indirici().ozet());
    EXPECT_TRUE(portal.istekler.isEmpty());
    o.baglan(ayse);
    EXPECT_EQ(ozet().indirilen, 1);

    // Deleting the data takes the plan along even while she is logged in, and the worker must not
    // write the folder anew.
    bekle(o.hizmet->arsiv.kimlikSil(k));
    adimla(3);
    EXPECT_FALSE(indirici().ozet());
    EXPECT_FALSE(bekle(o.hizmet->arsiv.etkinKlasor(ArsivTuru::avukat)));
    bekle(indirici().kapsamlaBaslat(IndirmeKapsami::kapali));
    bekle(indirici().kapsamDegistir(IndirmeKapsami::tumu));
    EXPECT_EQ(ozet().kapsam, IndirmeKapsami::tumu);
    EXPECT_EQ(bekle(indirici().kayitliKapsam()), IndirmeKapsami::tumu);

    o.kop();
    EXPECT_EQ(red(indirici().kapsamDegistir(IndirmeKapsami::acik)),
              u"Kapsamı değiştirmek için önce UYAP'a bağlanın."_s);
    // durdur() discards the plan for good: unlike a paused one, it isn't there after the restart.
    indirici().durdur();
    o.yenidenBaslat();
    o.baglan(ayse);
    EXPECT_FALSE(indirici().ozet());
}
