/*
 * Checks that PanelGonderimi answers a repeated filing from what it knows and sends to the portal
 * only what is new or was proved unsent. The fake Uyap counts the requests that get through, so
 * nearly every test compares the verdict with that count. Calisma is one run of the program: two
 * of them on the same folder share nothing but the log and the clock, which shows what outlasts a
 * run. One test uses the real lawyer connector and a test portal instead, to see what becomes of
 * filings that wait in its queue.
 */
#include "KovenarHizmetler/Gonderim/PanelGonderimi.h"

#include "KovenarAlan/Yanit/YazmaHukmu.h"
#include "KovenarHizmetler/Arsiv/ArsivHaritasi.h"
#include "KovenarHizmetler/Baglayicilar/KaynakYaniti.h"
#include "KovenarHizmetler/Baglayicilar/UyapAvukatBaglayicisi.h"
#include "KovenarHizmetler/Baglayicilar/UyapSorgusu.h"
#include "KovenarHizmetler/Gonderim/YerelGonderimGunlugu.h"
#include "Testler/Ciftler/ElleSaat.h"
#include "Testler/Ciftler/HataBekle.h"
#include "Testler/Ciftler/PortalOrtami.h"

#include <gtest/gtest.h>

#include <QTemporaryDir>

using namespace kovenar;
using namespace kovenar::hizmet;
using deneme::bekle;
using deneme::dondur;

namespace {

const QString mahkeme = u"Ankara 7. Asliye Hukuk Mahkemesi"_s;
// A day in milliseconds, the time for which a successful filing answers its repeats.
constexpr qint64 gun = 86'400'000;

struct Uyap final : UyapIstemciPortu
{
    Gorev<YerelYanit> isle(UyapIslemi islem, JSONDegeri govde, IstekBaglami) override
    {
        // A request that names a session must name the current one; one without a session passes.
        // Neither this refusal nor the next is counted in giden.
        if (govde.uye(u"oturum") && govde[u"oturum"] != JSONDegeri(oturum))
            co_return YerelYanit::hata(409, u"OTURUM_DEGISTI"_s, u"Yeniden giriş yapıldı."_s);
        if (govde[u"dosyaId"] == JSONDegeri(eskiDosya))
            co_return YerelYanit::hata(409, u"OTURUM_DEGISTI"_s, u"Dosyayı yeniden bulun."_s,
                                       {{u"uyapHata"_s, JSONDegeri::Nesne{{u"kod"_s, u"DIGER"_s}}}});
        // Counted before the wait, so a test can tell that the request has arrived while it is
        // still held.
        ++giden;
        sonIslem = islem;
        if (devam)
            co_await devam->iptalde([] {});
        // A status of 0 stands for no answer at all.
        if (yanit.durum == 0)
            throw KovenarHatasi(u"ZAMAN_ASIMI"_s, u"Yanıt yok."_s, 504);
        // The session is set on a copy, so the canned answer stays as the test gave it.
        YerelYanit cevap = yanit;
        cevap.govde->ayarla(u"oturum"_s, oturum);
        co_return cevap;
    }
    QString oturum = u"1"_s;
    // An identifier that the portal refuses in any session, as it would one from an earlier
    // log-in.
    static constexpr int eskiDosya = 4;
    YerelYanit yanit =
        YerelYanit::tamam(JSONDegeri::oku(R"({"ok":true,"data":{"success":true,"isEmriNo":"77"}})"));
    // While this is set, counted requests wait on it.
    std::optional<Bekleyis<void>> devam;
    int giden = 0;
    UyapIslemi sonIslem = {};
};

// One run of the program; the folder stays.
struct Calisma
{
    explicit Calisma(const QTemporaryDir& klasor, SaatPortu& saat)
        : gunluk(klasor.path())
        , panel(uyap, gunluk, harita, saat)
    {}
    Gorev<YerelYanit> gonder(const JSONDegeri::Nesne& ek = {})
    {
        // The fields of ek are added to these or replace them. Without ek the case is known by its
        // identifier alone.
        return panel.gonder(
            UyapIslemi::evrakGonder,
            JSONDegeri::oku(R"({"onay":true,"dosyaId":5,"turKodu":101,"udfB64":"AAAA"})").birlestir(ek), {});
    }
    YazmaHukmu hukum(const JSONDegeri::Nesne& ek = {}) { return yazmaHukmu(bekle(gonder(ek))); }

    Uyap uyap;
    ArsivHaritasi harita;
    YerelGonderimGunlugu gunluk;
    PanelGonderimi panel;
};

struct PanelGonderimiTesti : testing::Test
{
    // The folder and the clock belong to the test and not to a run, so a second Calisma finds the
    // log of the first.
    QTemporaryDir klasor;
    deneme::ElleSaat saat;
    const JSONDegeri::Nesne adli{{u"birimAdi"_s, mahkeme}, {u"dosyaNo"_s, u"2025/412"_s}};
};

} // namespace

TEST_F(PanelGonderimiTesti, aRepeatedCallGetsTheFirstOnesOutcomeForADay)
{
    // Once with the bare identifier, once with court and number as well.
    for (const JSONDegeri::Nesne& ad : {JSONDegeri::Nesne(), adli}) {
        Calisma ilk(klasor, saat);
        EXPECT_EQ(ilk.hukum(ad), YazmaHukmu::yapildi);
        EXPECT_EQ(ilk.hukum(ad), YazmaHukmu::yapildi);
        EXPECT_EQ(ilk.uyap.giden, 1);

        Calisma sonraki(klasor, saat);
        // The new run never asked the portal, so the number 77 can only come from the log.
        EXPECT_EQ((*bekle(sonraki.gonder(ad)).govde)[u"data"][u"isEmriNo"], JSONDegeri(u"77"_s));
        EXPECT_EQ(sonraki.uyap.giden, 0);
        // At exactly one day the record no longer counts, and the same call is sent again.
        saat.ilerlet(gun);
        EXPECT_EQ(sonraki.hukum(ad), YazmaHukmu::yapildi);
        EXPECT_EQ(sonraki.uyap.giden, 1);
        // Lets this round's last record expire before the next round files the same document.
        saat.ilerlet(gun);
    }
}

TEST_F(PanelGonderimiTesti, anEnforcementRequestGoesOnceForEachDebtor)
{
    Calisma c(klasor, saat);
    // The second call for 4 is a repeat. The call for 5 differs only in the debtor and must go
    // out, which makes two requests.
    for (const int borclu : {4, 4, 5}) {
        const JSONDegeri talep =
            JSONDegeri::Nesne{{u"dosyaId"_s, 5}, {u"udfB64"_s, u"AAAA"_s}, {u"kisiKurumId"_s, borclu}};
        EXPECT_EQ(yazmaHukmu(bekle(c.panel.gonder(UyapIslemi::yazmaTalepEvrakiGonder, talep, {}))),
                  YazmaHukmu::yapildi);
    }
    EXPECT_EQ(c.uyap.giden, 2);
    EXPECT_EQ(c.uyap.sonIslem, UyapIslemi::yazmaTalepEvrakiGonder);
}

TEST_F(PanelGonderimiTesti, aRepeatedCallSharesTheOutcomeOfTheOneUnderWay)
{
    Calisma c(klasor, saat);
    c.uyap.devam.emplace();
    GorevKapsami panel;
    auto ikinci = panel.yurut(c.gonder());
    {
        // Its time is up while the portal works.
        GorevKapsami birakan;
        birakan.baslat([](Gorev<YerelYanit> g) -> Gorev<void> { co_await std::move(g); }(c.gonder()));
        // Two calls are waiting, but a single request has reached the portal.
        ASSERT_TRUE(dondur([&] { return c.uyap.giden == 1; }));
    }
    // One caller has given up, yet the request is still out and has to count as work under way.
    EXPECT_TRUE(c.panel.suruyor()) << "a log-out waits for it";
    c.uyap.devam->coz();
    // The caller that stayed gets the outcome of the shared request.
    EXPECT_EQ(yazmaHukmu(bekle(std::move(ikinci))), YazmaHukmu::yapildi);
    EXPECT_EQ(c.uyap.giden, 1);
}

// She gives a filing up while the portal is busy, and files the corrected one; or repeats it as it was.
TEST_F(PanelGonderimiTesti, aBusyPortalGetsOnlyWhatIsStillWanted)
{
    deneme::PortalOrtami ortam;
    ortam.portal.kalem.denetimsiz = true;
    ortam.baglan();
    UyapAvukatBaglayicisi uyap(ortam.modul);
    ArsivHaritasi harita;
    YerelGonderimGunlugu gunluk(klasor.path());
    PanelGonderimi panel(uyap, gunluk, harita, saat);
    const auto gonder = [&](const QByteArray& metin) {
        const auto baglam = kaynakBaglami(u"POST"_s, hamDeger(UyapIslemi::evrakGonder));
        return panel.gonder(
            UyapIslemi::evrakGonder,
            JSONDegeri::Nesne{{u"onay"_s, true},
                              {u"dosyaId"_s, 1},
                              {u"turKodu"_s, 101},
                              {u"dosyaAdi"_s, u"Dilekçe.udf"_s},
                              {u"udfB64"_s, base64Yaz(deneme::SahteBelgeImza::udf(metin, "CMS"))}},
            baglam);
    };
    const QString liste = u"/dosya_listesi_sorgula_brd.ajx"_s;
    const auto& alinanlar = ortam.portal.kalem.alinanlar;
    // First a corrected text, then the same text again. The second round shows that giving up a
    // filing does not block its repeat.
    for (const QByteArray& sonraki : {QByteArray("100.000 TL"), QByteArray("10.000 TL")}) {
        const Bekleyis<void> mesgul;
        ortam.portal.gunlukSil();
        ortam.portal.beklet(liste, mesgul);
        GorevKapsami isler;
        const auto bitir = [](Gorev<YerelYanit> g) -> Gorev<void> { co_await std::move(g); };
        // A held case search keeps the portal busy, so the filings below have to wait behind it.
        isler.baslat(bitir(UyapSorgusu::sor(uyap, UyapIslemi::dosyaAra, JSONDegeri::Nesne{})));
        ASSERT_TRUE(dondur([&] { return ortam.portal.kacKez(liste) == 1; }));
        const GorevTutamaci birakilan = isler.baslat(bitir(gonder("10.000 TL")));
        // The condition never holds, so this only gives the first filing time to get into the
        // queue before it is given up.
        dondur([] { return false; }, 300);
        birakilan.iptalEt();
        // Started before the portal is free again, so the abandoned filing and the new one meet in
        // the queue.
        auto yeni = isler.yurut(gonder(sonraki));
        mesgul.coz();
        EXPECT_EQ(yazmaHukmu(ortam.calistir(std::move(yeni))), YazmaHukmu::yapildi);
        EXPECT_EQ(ortam.portal.kacKez(deneme::SahteKalem::yol), 1);
        // The count alone would also fit if the abandoned text had gone out, so the content that
        // arrived is compared too.
        EXPECT_EQ(zipGirdisi(alinanlar.last().dosyalar.value(0).veri, u"content.xml"_s), sonraki);
    }
}

TEST_F(PanelGonderimiTesti, onlyWhatMayHaveReachedTheCourtIsHeldBack)
{
    const auto yanit = [](const char* govde) { return YerelYanit::tamam(JSONDegeri::oku(govde)); };
    // The first answer of the portal, then the verdict and the total of requests after the same
    // call is made again with the usual answer.
    const struct
    {
        YerelYanit portalin;
        YazmaHukmu sonra;
        int giden;
    } ornekler[] = {
        {yanit(R"({"ok":false,"error":"Oturum yok","gonderilmedi":true})"), YazmaHukmu::yapildi, 2},
        {yanit(R"({"ok":false,"data":{"success":false,"message":"Yetkiniz yok."}})"), YazmaHukmu::yapildi, 2},
        {YerelYanit{0, {}}, YazmaHukmu::belirsiz, 1},
    };
    for (const auto& o : ornekler) {
        Calisma c(klasor, saat);
        const YerelYanit olagan = std::exchange(c.uyap.yanit, o.portalin);
        try {
            bekle(c.gonder(adli));
        } catch (const KovenarHatasi&) {
        }
        c.uyap.yanit = olagan;
        EXPECT_EQ(c.hukum(adli), o.sonra);
        EXPECT_EQ(c.uyap.giden, o.giden);
        // The successful filing that ends a round expires here, so the next example does not meet
        // it.
        saat.ilerlet(gun);
    }
}

TEST_F(PanelGonderimiTesti, anotherDocumentOrCaseIsAFilingOfItsOwn)
{
    Calisma c(klasor, saat);
    // The map gives identifier 6 the same court and number as adli, whose own identifier is 5.
    c.harita.dosyalariKaydet(
        {{.kimlik = 6, .dosyaNo = u"2025/412"_s, .birimAdi = mahkeme, .birimId = u"10"_s}}, true);
    EXPECT_EQ(c.hukum(adli), YazmaHukmu::yapildi);
    // Each differs from the first filing in one respect: the document, the attachments, the case
    // number or, with no names given, the identifier.
    const JSONDegeri::Nesne baskalari[] = {
        JSONDegeri(adli).birlestir({{u"udfB64"_s, u"AAAB"_s}}).nesne(),
        JSONDegeri(adli).birlestir({{u"ekler"_s, JSONDegeri::oku(R"([{"base64":"AAAA"}])")}}).nesne(),
        // After the next log-in the identifier is another case's.
        JSONDegeri(adli).birlestir({{u"dosyaNo"_s, u"2025/413"_s}}).nesne(),
        {{u"dosyaId"_s, 7}}};
    for (const auto& baskasi : baskalari) {
        const int once = c.uyap.giden;
        c.hukum(baskasi);
        EXPECT_EQ(c.uyap.giden, once + 1) << JSONDegeri(baskasi).veri().constData();
    }
    // Of one court and number are a case and a request of its own kind: only their identifiers differ.
    const int once = c.uyap.giden;
    // Case 5 was filed above and the second 6 repeats the first, so only one of these three calls
    // reaches the portal.
    for (const int id : {6, 5, 6})
        EXPECT_EQ(c.hukum(JSONDegeri(adli).birlestir({{u"dosyaId"_s, id}}).nesne()), YazmaHukmu::yapildi);
    EXPECT_EQ(c.uyap.giden, once + 1);
    EXPECT_EQ(c.hukum(JSONDegeri(adli).birlestir({{u"dosyaId"_s, Uyap::eskiDosya}}).nesne()),
              YazmaHukmu::gonderilmedi)
        << "the portal's refusal may be for the other case";
    c.uyap.oturum = u"2"_s;
    // After the new log-in the map knows the same case as 8. The calls below give only that
    // number, so the earlier filing has to be found through court and number.
    c.harita.dosyalariKaydet(
        {{.kimlik = 8, .dosyaNo = u"2025/412"_s, .birimAdi = mahkeme, .birimId = u"10"_s}}, true);
    for (int kez = 0; kez < 2; ++kez)
        EXPECT_EQ(c.hukum({{u"dosyaId"_s, 8}}), YazmaHukmu::yapildi);
    EXPECT_EQ(c.uyap.giden, once + 1) << "the same case under its new identifier";

    // What the window asks before it files.
    EXPECT_TRUE(bekle(c.gunluk.mukerrerBul(mahkeme, u"2025/412"_s, u"101"_s, saat.simdiMs())));
    // 2025/412 and 2025/413 were filed above, 2025/414 never was.
    EXPECT_FALSE(bekle(c.gunluk.mukerrerBul(mahkeme, u"2025/414"_s, u"101"_s, saat.simdiMs())));
}
