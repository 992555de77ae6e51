/*
 * Runs requests through the archive that sits between callers and a scripted portal, and checks
 * when a stored answer may stand in for a live one. Each test starts connected as ayse, lists
 * cases and documents so that the archive learns of them, then disturbs something: the connection,
 * the keyring, the disk, the clock or the portal's data. Entries put in portal.arizalar are used
 * up in order, one for each request that reaches the portal, so their number and order must match
 * the calls that follow. The onbellek field of an answer tells whether it came from storage.
 */
#include "KovenarAlan/Portal/AvukatDosyaAyristirici.h"
#include "KovenarHizmetler/Baglayicilar/KaynakYaniti.h"
#include "Testler/Ciftler/ArsivOrtami.h"
#include "Testler/Ciftler/HazirOlan.h"
#include "Testler/Ciftler/Json.h"

#include <gtest/gtest.h>

using namespace kovenar;
using namespace kovenar::deneme;
using namespace kovenar::hizmet;

namespace {

const QString& ayse = KurguPortal::ayse;
const QString& mehmet = KurguPortal::mehmet;

class ArsivliUyapTesti : public testing::Test
{
protected:
    ArsivliUyapTesti()
    {
        // Both lawyers have a Karar of the same day and number under 2024/15, and just the sıra
        // differs, 1 against 2. Mixed-up archives therefore show in the document bytes, not in the
        // case number.
        portal.dosyalar[ayse] = {{u"2024/15"_s, {{1, u"Karar"_s, u"01.02.2024"_s, u"7"_s}}}};
        portal.dosyalar[mehmet] = {{u"2024/15"_s, {{2, u"Karar"_s, u"01.02.2024"_s, u"7"_s}}}, {u"2023/9"_s}};
        // Keeps the name of the archive folder that belongs to ayse; an empty name would mean that
        // no folder could be settled.
        k = o.baglan(ayse);
    }
    // Refers into the portal's live data, so a change here is what the portal serves next. The
    // archive learns of it with the next listele().
    QList<KurguPortal::Evrak>& evraklar() { return portal.dosyalar[ayse][0].evraklar; }
    void listele()
    {
        o.dosyalar();
        o.evraklar(portal.dosyaId(0));
    }
    // Takes both ids from the portal at the moment of the call, so the same sıra still works after
    // a new log-in has changed the ids.
    JSONDegeri belge(int sira, const QString& format = u"udf"_s)
    {
        return o.belge(portal.dosyaId(0), portal.evrakId(sira), format);
    }
    // As the screens ask for what belongs to a row.
    JSONDegeri satirdan(const AvukatDosyasi& satir, UyapIslemi islem, const QString& evrakId = {})
    {
        // Sends the row's own id instead of asking the portal for the current one, so a row kept
        // from an earlier log-in goes out with its old id.
        return o.iste(islem, {{u"dosyaId"_s, satir.id()},
                              {u"birimId"_s, satir.birimId},
                              {u"birimAdi"_s, satir.birimAdi},
                              {u"dosyaNo"_s, satir.dosyaNo},
                              {u"evrakId"_s, evrakId},
                              {u"format"_s, u"udf"_s}});
    }
    static JSONDegeri reddi(const JSONDegeri& yanit) { return yanit[u"uyapHata"][u"uyapKodu"]; }
    // A case search that waits in front of the portal.
    Gorev<YerelYanit> bekleyenArama(GorevTutamaci* tutamac = nullptr)
    {
        // The portal gets a copy that shares its state with the fixture's kapi, which is why
        // kapi.coz() in a test lets the search go on.
        portal.kapi = kapi;
        auto yanit = kapsam.yurut(
            o.port->isle(UyapIslemi::dosyaAra, JSONDegeri::Nesne{{u"birim"_s, KurguPortal::birimKodu}}, {}),
            tutamac);
        // Brings the search as far as the gate. Without this a test could change the connection
        // before the request was under way.
        o.durul();
        return yanit;
    }

    // The order of these members matters: o is built from saat, and portal refers into o.
    ElleSaat saat;
    ArsivOrtami o{saat};
    KurguPortal& portal = o.portal;
    QString k;
    Bekleyis<void> kapi;
    // Declared last and so destroyed first, before the gate and the environment that its tasks
    // use.
    GorevKapsami kapsam;
};

} // namespace

TEST_F(ArsivliUyapTesti, AnswersFromTheArchiveAfterARestartWithoutThePortal)
{
    const JSONDegeri canli = o.dosyalar();
    EXPECT_EQ(canli[u"onbellek"], JSONDegeri(false));
    const JSONDegeri liste = o.evraklar(portal.dosyaId(0));
    EXPECT_EQ(belge(1)[u"onbellek"], JSONDegeri(false));
    // The minute must not show in the answers below: ts stays at the time of reading,
    // 1760000000000, and does not become 1760000060000.
    saat.ilerlet(60'000);
    o.yenidenBaslat();

    const JSONDegeri zarf = json(
        R"({"ok":true,"onbellek":true,"ts":1760000000000,"kimlik":{"tcMaske":"*******0146","ad":"Ayşe"}})");
    // The document first: its key is found through the stored lists alone.
    const QByteArray icerik = KurguPortal::icerik(ayse, 1);
    EXPECT_EQ(belge(1), zarf.birlestir({{u"base64"_s, base64Yaz(icerik)},
                                        {u"contentType"_s, u"application/pdf"_s},
                                        {u"size"_s, icerik.size()}}));
    EXPECT_EQ(o.dosyalar(), zarf.birlestir({{u"data"_s, canli[u"data"]}}));
    EXPECT_EQ(o.evraklar(portal.dosyaId(0)), zarf.birlestir({{u"data"_s, liste[u"data"]}}));
    // The closed cases were not listed before the restart, so nothing can stand in for them and
    // the missing session is reported.
    EXPECT_EQ(o.dosyalar(false), json(R"({"ok":false,"code":"OTURUM_YOK","error":"Oturum yok."})"));
    EXPECT_EQ(
        o.iste(UyapIslemi::onbellekDurum, {})[u"yerelArsiv"],
        json(
            R"({"acik":true,"dosya":1,"evrak":1,"tebligat":0,"kimlik":{"tcMaske":"*******0146","ad":"Ayşe"}})"));

    EXPECT_EQ(bekle(o.hizmet->dosyaListesiBilgisi(ArsivTuru::avukat))->zaman, 1'760'000'000'000);
    EXPECT_EQ(bekle(o.hizmet->arsivDosyalari(YargiTuru::hukuk, true)).value(0).dosyaNo, u"2024/15"_s);
    // The stored case belongs neither to unit 0902 nor to the icra jurisdiction, so each filter
    // leaves an empty list.
    EXPECT_TRUE(bekle(o.hizmet->arsivDosyalari(YargiTuru::hukuk, true, QSet{u"0902"_s})).isEmpty());
    EXPECT_TRUE(bekle(o.hizmet->arsivDosyalari(YargiTuru::icra, true)).isEmpty());
}

TEST_F(ArsivliUyapTesti, AStoredListTellsWhenItWasReadNotWhenAnotherWas)
{
    constexpr qint64 gun = 86'400'000;
    // The false marks a closed case. Open and closed cases are stored as separate lists, each with
    // its own time.
    portal.dosyalar[ayse].append({u"2019/5"_s, {}, false});
    o.dosyalar();
    saat.ilerlet(gun);
    o.dosyalar(false);
    const auto zaman = [this](bool acik) {
        return bekle(o.hizmet->arsivDosyalari(YargiTuru::hukuk, acik)).saklanan->zaman;
    };
    // The open list was read first and the closed one a day later, so the difference is 86400000
    // ms. One time shared by both would give 0.
    EXPECT_EQ(zaman(false) - zaman(true), gun);
}

TEST_F(ArsivliUyapTesti, StandsInOnlyForALimitOrAMissingSession)
{
    listele();
    // One fault for each of the next four requests: the limit gives the stored list with a
    // warning, the 500 passes through with its own body, the second limit meets a caller who wants
    // live data, and the last meets a page that the stored list does not answer.
    portal.arizalar = {KurguPortal::sinir(u"KOTA"_s), YerelYanit{500, json(R"({"a":1})")},
                       KurguPortal::sinir(u"KOTA"_s), KurguPortal::ulasilamadi()};
    EXPECT_EQ(o.dosyalar()[u"uyari"].metinHali(),
              u"UYAP sorgu sınırına ulaşıldı; bu bilgisayarda saklanan son veri gösteriliyor."_s);
    EXPECT_EQ(o.dosyalar(), json(R"({"a":1})"));
    IstekBaglami yalnizCanli;
    // With this in the query the caller gets the limit's own code, although a stored list is
    // there.
    yalnizCanli.sorgu = {{u"_yalnizCanli"_s, u"1"_s}};
    EXPECT_EQ(o.iste(UyapIslemi::dosyaAra, {{u"birim"_s, KurguPortal::birimKodu}}, yalnizCanli)[u"code"]
                  .metinHali(),
              u"KOTA"_s);
    EXPECT_EQ(o.iste(UyapIslemi::dosyaEvraklar, {{u"dosyaId"_s, portal.dosyaId(0)}, {u"sayfa"_s, 2}})[u"code"]
                  .metinHali(),
              u"UYAP_ULASILAMADI"_s);

    GorevTutamaci tutamac;
    // An unreachable portal would let the stored list stand in. A cancelled search must end with
    // IptalEdildi all the same, and not with that list.
    portal.arizalar = {KurguPortal::ulasilamadi()};
    auto iptalEdilen = bekleyenArama(&tutamac);
    tutamac.iptalEt();
    kapi.coz();
    EXPECT_THROW(bekle(std::move(iptalEdilen)), IptalEdildi);
}

TEST_F(ArsivliUyapTesti, ADocumentIsAskedForOnceAndKeepsItsFirstFormat)
{
    listele();
    belge(1);
    // The new log-in brings new ids, so the copy has to be found again through the fresh lists and
    // not by the id it was fetched under.
    o.baglan(ayse);
    listele();
    EXPECT_EQ(belge(1)[u"onbellek"], JSONDegeri(true));
    EXPECT_EQ(portal.kacKez(UyapIslemi::belge), 1);

    // The pdf is asked of the portal although a udf copy is stored, and the caller gets its bytes.
    // Under the BAKIM limit the copy stands in, and it still holds the first bytes, not %PDFx.
    portal.arizalar = {YerelYanit::tamam(json(R"({"base64":"JVBERng="})")), KurguPortal::sinir(u"BAKIM"_s)};
    EXPECT_EQ(o.baytlar(belge(1, u"pdf"_s)), "%PDFx");
    const JSONDegeri yedek = belge(1, u"pdf"_s);
    EXPECT_EQ(o.baytlar(yedek), KurguPortal::icerik(ayse, 1));
    EXPECT_TRUE(yedek[u"uyari"].metinHali().startsWith(u"UYAP bakımda"_s));
}

TEST_F(ArsivliUyapTesti, StoresNothingUnusableOrWhileSwitchedOff)
{
    listele();
    // Makes the portal answer the next document request with the given base64. It must reach the
    // portal: were a copy served instead, the fault would stay in the queue for a later request.
    const auto gelir = [&](const QString& base64) {
        portal.arizalar = {YerelYanit::tamam(JSONDegeri::Nesne{{u"base64"_s, base64}})};
        belge(1);
    };
    // A blank inside the base64 and an empty text are both unusable as a document, so neither
    // leaves an entry behind.
    gelir(u"J VBERg=="_s);
    gelir({});
    o.hizmet->arsiv.ayarlariDegistir({.dosya = false});
    EXPECT_EQ(o.baytlar(belge(1)), KurguPortal::icerik(ayse, 1));
    EXPECT_EQ(o.saklananlar(k), QStringList());
    // Storing is on again for just this one answer and then off, so the single entry counted below
    // can come from nothing else.
    o.hizmet->arsiv.ayarlariDegistir({});
    gelir(u"U2lzdGVtIGJha8SxbWRh"_s);
    o.hizmet->arsiv.ayarlariDegistir({.dosya = false});
    EXPECT_EQ(o.saklananlar(k).size(), 1) << "of a text only that it came";
    EXPECT_EQ(o.baytlar(belge(1)), KurguPortal::icerik(ayse, 1)) << "and it is never given for the document";
    // Listed while storing is off, so after the disconnect nothing stands in for the closed cases.
    // The open list dates from listele(), when storing was on.
    o.dosyalar(false);
    o.kop();
    EXPECT_EQ(o.dosyalar(false)[u"ok"], JSONDegeri(false));
    EXPECT_EQ(o.dosyalar()[u"onbellek"], JSONDegeri(true)) << "what was kept still serves";
}

TEST_F(ArsivliUyapTesti, NeverAnswersOneDocumentWithAnothersBytes)
{
    // The Ek has no date, so little besides its kind and its place in the list tells it from
    // another Ek.
    evraklar() = {{10, u"Dilekçe"_s, u"dün"_s, {}, u"Davacı"_s}, {11, u"Ek"_s}};
    listele();
    belge(10);
    belge(11);
    EXPECT_EQ(belge(11)[u"onbellek"], JSONDegeri(true));
    // A second of that kind and day, and an attachment that takes the first one's place.
    evraklar().prepend({12, u"Dilekçe"_s, u"dün"_s, {}, u"Davalı"_s});
    evraklar().prepend({13, u"Ek"_s});
    listele();
    // The list now runs 13, 12, 10, 11. All four must come from the portal: 12 and 10 share kind
    // and day, and 13 stands where 11 was the first Ek.
    for (const int sira : {12, 10, 13, 11}) {
        const JSONDegeri yanit = belge(sira);
        EXPECT_EQ(o.baytlar(yanit), KurguPortal::icerik(ayse, sira));
        EXPECT_EQ(yanit[u"onbellek"], JSONDegeri(false)) << sira;
    }
    o.yenidenBaslat();
    for (const int sira : {13, 11})
        EXPECT_EQ(o.baytlar(belge(sira)), KurguPortal::icerik(ayse, sira));
    // Both were fetched a moment ago, yet without the portal there is no telling which of the two
    // a copy belongs to. The answer is then the missing session and not a guess.
    for (const int sira : {12, 10})
        EXPECT_EQ(belge(sira)[u"code"].metinHali(), u"OTURUM_YOK"_s);

    // The first one, whose copy was kept, is withdrawn.
    o.baglan(ayse);
    evraklar().removeIf([](const KurguPortal::Evrak& evrak) { return evrak.sira == 10; });
    listele();
    // Now 12 is the one Dilekçe left, and the copy kept from 10 would seem to fit it. The first
    // round must therefore go to the portal, and the second finds 12's own copy.
    for (const bool saklanan : {false, true}) {
        const JSONDegeri yanit = belge(12);
        EXPECT_EQ(o.baytlar(yanit), KurguPortal::icerik(ayse, 12));
        EXPECT_EQ(yanit[u"onbellek"], JSONDegeri(saklanan));
    }
}

TEST_F(ArsivliUyapTesti, ACopyOfTheDaysWhenEveryAnswerWasKeptCountsOnlyAsADocument)
{
    evraklar().append({8, u"Beyan"_s, u"dün"_s, {}, u"Davacı"_s});
    listele();
    belge(1);
    belge(8);
    const QStringList adlar = o.saklananlar(k);
    ASSERT_EQ(adlar.size(), 2);
    auto& arsiv = o.hizmet->arsiv;
    // Writes over both stored entries behind the archive's back, with a meta that holds nothing
    // but name, type and format, and returns how the archive then judges them. The same keyring is
    // used so that the archive can read what was written.
    const auto eskisiyle = [&](const QByteArray& veri) {
        for (const QString& ad : adlar) {
            const JSONDegeri meta = json(R"({"ad":"Karar","tur":"application/pdf","format":"udf"})");
            KasaSifreliDepo depo(arsiv.kok() + u'/' + k, o.kasa);
            depo.yaz(ad, veri);
            depo.yaz(ad + u".meta"_s, meta.veri());
        }
        return bekle(arsiv.kopyalar(k, {{adlar[0]}, {adlar[1]}}));
    };
    // A web page under a document's entry counts as no copy although its meta says pdf, so the
    // next request is answered live.
    EXPECT_EQ(eskisiyle("<html>Sistem bakımda</html>"), (QList{ArsivKopyasi::yok, ArsivKopyasi::yok}));
    EXPECT_EQ(belge(1)[u"onbellek"], JSONDegeri(false));
    // Bytes that begin as a PDF are accepted with the same sparse meta, and the request after this
    // gets them as they are.
    EXPECT_EQ(eskisiyle("%PDF eski"), (QList{ArsivKopyasi::kendisinin, ArsivKopyasi::kendisinin}));
    EXPECT_EQ(o.baytlar(belge(8)), "%PDF eski");
}

TEST_F(ArsivliUyapTesti, NumbersMayComeAsTexts)
{
    portal.dosyalar[ayse].append({u"2019/5"_s, {}, false});
    listele();
    const auto acikSayisi = [&] { return bekle(o.hizmet->arsivDosyalari(YargiTuru::hukuk, true)).size(); };
    // The status comes as a text here. Were the empty answer for "1" or "x" taken for the open
    // list, the one stored open case would go and the count would fall from 1 to 0.
    for (const QString& durum : {u"1"_s, u"x"_s}) {
        portal.arizalar = {YerelYanit::tamam(json(R"({"data":[]})"))};
        o.iste(UyapIslemi::dosyaAra, {{u"birim"_s, KurguPortal::birimKodu}, {u"dosyaDurumKod"_s, durum}});
        EXPECT_EQ(acikSayisi(), 1);
    }
    // A notice in the place of the rows takes nothing away.
    portal.arizalar = {YerelYanit::tamam(json(R"({"data":[{"mesaj":"Sorgunuz sıraya alındı."}]})"))};
    o.dosyalar();
    EXPECT_EQ(acikSayisi(), 1);
}

TEST_F(ArsivliUyapTesti, WhatARequestLeavesOpenIsTheFirstPageOfTheOpenCases)
{
    // Puts the same value into status, page number and page size, so each call tests the three
    // defaults together.
    const auto ara = [&](const JSONDegeri& deger) {
        return o.iste(UyapIslemi::dosyaAra, {{u"birim"_s, KurguPortal::birimKodu},
                                             {u"dosyaDurumKod"_s, deger},
                                             {u"pageNumber"_s, deger},
                                             {u"pageSize"_s, deger}});
    };
    ara(nullptr);
    o.kop();
    // What was stored for null must also be found for 0 and for the fixture's ordinary search; all
    // of them mean one and the same stored list.
    for (const JSONDegeri& deger : {JSONDegeri(), JSONDegeri(0)})
        EXPECT_EQ(ara(deger)[u"onbellek"], JSONDegeri(true));
    EXPECT_EQ(o.dosyalar()[u"onbellek"], JSONDegeri(true));
}

TEST_F(ArsivliUyapTesti, TwoCasesUnderOneNumberAreNotMixedUp)
{
    // The second case shares number, document kind, day and document number with the first, which
    // leaves the portal's ids to tell them apart.
    portal.dosyalar[ayse].append({u"2024/15"_s, {{5, u"Karar"_s, u"01.02.2024"_s, u"7"_s}}});
    listele();
    belge(1);
    o.evraklar(portal.dosyaId(1));
    EXPECT_EQ(o.baytlar(o.belge(portal.dosyaId(1), portal.evrakId(5))), KurguPortal::icerik(ayse, 5));
    // Without the portal the number 2024/15 fits two cases, so no stored document list is given
    // out for it.
    o.kop();
    EXPECT_EQ(o.evraklar(portal.dosyaId(0))[u"ok"], JSONDegeri(false));
}

TEST_F(ArsivliUyapTesti, AnAnswerThatOutlivesItsConnectionIsNobodys)
{
    // Asked while ayse is connected and answered after mehmet has taken over. The caller still
    // gets his 200, but the list must land in neither folder.
    auto arama = bekleyenArama();
    const QString digeri = o.baglan(mehmet);
    kapi.coz();
    EXPECT_EQ(bekle(std::move(arama)).durum, 200);
    for (const QString& klasor : {k, digeri})
        EXPECT_FALSE(bekle(o.hizmet->arsiv.oku(klasor, ArsivAdi::dosyalar)));
}

TEST_F(ArsivliUyapTesti, TheNextLawyerNeverGetsThePreviousOnesArchive)
{
    listele();
    // While it is being found out who has connected.
    portal.kapi = kapi;
    // Connects at the portal without waiting for a folder, so the question of who has connected is
    // still open when the requests below arrive.
    portal.baglan(mehmet);
    o.durul();
    // The limit would normally bring out the stored list. While the owner is unknown it must end
    // in 503, as the one list in storage is ayse's.
    portal.arizalar = {KurguPortal::sinir(u"KOTA"_s)};
    auto arama = kapsam.yurut(o.port->isle(UyapIslemi::dosyaAra, json(R"({"birim":"0920"})"), {}));
    auto dosyalar = kapsam.yurut(o.hizmet->arsivDosyalari(YargiTuru::hukuk, true));
    o.durul();
    kapi.coz();
    EXPECT_EQ(bekle(std::move(arama)).durum, 503);
    EXPECT_TRUE(bekle(std::move(dosyalar)).isEmpty());

    // When the keyring was locked at that moment and opens later.
    o.baglan(ayse);
    o.yenidenBaslat();
    // With an unreadable keyring the connection gets no folder, and ayse's must not stay in use in
    // its place.
    o.kasa.okumaz = true;
    EXPECT_EQ(o.baglan(mehmet), QString());
    o.kasa.okumaz = false;
    EXPECT_FALSE(bekle(o.hizmet->dosyaListesiBilgisi(ArsivTuru::avukat)));
    // This request makes the archive settle its owner after all, and the list is then stored under
    // mehmet's identity.
    o.dosyalar();
    EXPECT_EQ(bekle(o.hizmet->dosyaListesiBilgisi(ArsivTuru::avukat))->kimlik.ad, u"Mehmet"_s);
}

TEST_F(ArsivliUyapTesti, AFolderThatAFullDiskRefusedIsTriedAgainWithTheNextRequest)
{
    o.diskDolu = true;
    EXPECT_EQ(o.baglan(mehmet), QString());
    // Counts from here what is written without any request. It must stay 0, so a refused folder is
    // not tried over and over by itself.
    o.diskeYazilan = 0;
    o.durul();
    EXPECT_EQ(o.diskeYazilan, 0);
    o.diskDolu = false;
    // The next request is what tries the folder again. Both of mehmet's cases being stored proves
    // that it worked.
    o.dosyalar();
    EXPECT_EQ(bekle(o.hizmet->arsivDosyalari(YargiTuru::hukuk, true)).size(), 2);
}

TEST_F(ArsivliUyapTesti, ALateAnswerToWhoHasConnectedDoesNotCount)
{
    const Bekleyis<std::optional<ArsivKimligi>> gec;
    int sorulan = 0;
    o.hizmet->cozucu.kaynakKaydet(ArsivTuru::avukat, [&] {
        const Bekleyis<std::optional<ArsivKimligi>> hemen;
        hemen.coz(ArsivKimligi::tc(mehmet, {}, ArsivTuru::avukat));
        // The first question hangs until gec is released, and each later one is answered at once
        // with mehmet.
        return yanitiBekle(++sorulan == 1 ? gec : hemen);
    });
    // A second listener to the connection state. It must not cause questions of its own, so
    // sorulan stays at 2, one for each connection.
    auto ikinciDinleyen = o.port->durumAkisi();
    portal.baglan(ayse);
    const QString digeri = o.baglan(mehmet);
    // Names ayse when mehmet's connection is already settled. If this counted, the active folder
    // would switch back to hers.
    gec.coz(ArsivKimligi::tc(ayse, {}, ArsivTuru::avukat));
    o.durul();
    EXPECT_EQ(sorulan, 2);
    EXPECT_NE(digeri, k);
    EXPECT_EQ(bekle(o.hizmet->arsiv.etkinKlasor(ArsivTuru::avukat)), digeri);
    EXPECT_EQ(deneme::hazirOlan(ikinciDinleyen)->durum, BaglantiDurumu::bagli);
}

TEST_F(ArsivliUyapTesti, AListIsKeptForWhomThePortalNamesWhileItIsOnItsWay)
{
    std::optional<ArsivKimligi> kim;
    o.hizmet->cozucu.kaynakKaydet(ArsivTuru::avukat, [&]() -> Gorev<std::optional<ArsivKimligi>> {
        // The inner coroutine gets kim as a parameter, which is copied into its frame. A capture
        // would be gone with the temporary lambda once the coroutine is resumed.
        return [](auto kimlik) -> Gorev<std::optional<ArsivKimligi>> { co_return kimlik; }(kim);
    });
    portal.baglan(ayse);
    o.durul();
    auto arama = bekleyenArama();
    // The search is already waiting at the gate when its owner becomes known. Its list must still
    // be stored, which shows after the disconnect.
    kim = ArsivKimligi::tc(ayse, {}, ArsivTuru::avukat);
    o.hizmet->cozucu.sahipOgrenildi(ArsivTuru::avukat);
    o.durul();
    kapi.coz();
    bekle(std::move(arama));
    o.kop();
    EXPECT_EQ(o.dosyalar()[u"onbellek"], JSONDegeri(true));
}

TEST_F(ArsivliUyapTesti, TheStoredListIsNeitherCutByASmallPageNorKeepsPagesThatAreGone)
{
    // Asks for one page and returns what is stored afterwards: the number of cases and whether
    // some are known to be absent.
    const auto ara = [&](int boy, int sayfa) {
        o.iste(UyapIslemi::dosyaAra,
               {{u"birim"_s, KurguPortal::birimKodu}, {u"pageSize"_s, boy}, {u"pageNumber"_s, sayfa}});
        const auto liste = bekle(o.hizmet->arsivDosyalari(YargiTuru::hukuk, true));
        return std::pair(liste.size(), liste.eksik);
    };
    for (int i = 0; i < 500; ++i)
        portal.dosyalar[ayse].append({u"2020/%1"_s.arg(i)});
    // There are 501 open cases, the first one and the 500 added here. Page 1 brings 500, so the
    // list is marked as short until page 2 adds the last.
    EXPECT_EQ(ara(500, 1), std::pair(500ll, true)) << "its second page is not there yet";
    EXPECT_EQ(ara(500, 2), std::pair(501ll, false));
    EXPECT_EQ(ara(10, 1), std::pair(501ll, false));
    EXPECT_EQ(ara(10, 2), std::pair(501ll, false));
    // Takes out 498 of the 501 and leaves 3. A page of 10 that holds just three rows proves that
    // nothing follows, so the older rows must go.
    portal.dosyalar[ayse].remove(3, 498);
    EXPECT_EQ(ara(10, 1), std::pair(3ll, false));

    // One that gives fewer rows than it is asked for.
    portal.enCokSatir = 2;
    // Asked for 500, the portal gives 2 of its 3 rows. The short page must not be taken for the
    // end of the list.
    EXPECT_EQ(ara(500, 1), std::pair(2ll, true));
    EXPECT_EQ(ara(500, 2), std::pair(3ll, false));
    EXPECT_EQ(ara(500, 1), std::pair(3ll, false)) << "the second page is still good";
    portal.enCokSatir = 0;
    // Page 1 now brings all three rows by itself. Adding the stored second page with its one row
    // would make four.
    EXPECT_EQ(ara(500, 1), std::pair(3ll, false)) << "it says itself that there are three";
}

TEST_F(ArsivliUyapTesti, AStationsStoredListIsNotPassedOffOrKeptAsNew)
{
    listele();
    const JSONDegeri eski = json(R"({"ok":true,"onbellek":true,"ts":5,"data":[]})");
    // The same answer serves both requests below. It is marked as stored with the time 5, so the
    // caller gets it unchanged and the newer lists kept here stay in place.
    portal.arizalar = {YerelYanit::tamam(eski), YerelYanit::tamam(eski)};
    EXPECT_EQ(o.dosyalar(), eski);
    EXPECT_EQ(o.evraklar(portal.dosyaId(0)), eski);
    EXPECT_EQ(saklananVeri(eski)->zaman, 5);
    o.kop();
    EXPECT_NE(o.dosyalar()[u"data"], eski[u"data"]);
    EXPECT_NE(o.evraklar(portal.dosyaId(0))[u"data"], eski[u"data"]);
}

TEST_F(ArsivliUyapTesti, ACallerThatNamesAnotherCaseDoesNotReplaceItsDocuments)
{
    portal.dosyalar[ayse].append({u"2023/9"_s, {{3, u"Dilekçe"_s, u"05.06.2023"_s}}});
    listele();
    const JSONDegeri kendisi = o.evraklar(portal.dosyaId(0))[u"data"];
    // The id belongs to 2023/9 while the number names 2024/15. Stored by the number, the Dilekçe
    // would replace the documents of the wrong case.
    o.iste(UyapIslemi::dosyaEvraklar, {{u"dosyaId"_s, portal.dosyaId(1)},
                                       {u"birimId"_s, KurguPortal::birimId},
                                       {u"dosyaNo"_s, u"2024/15"_s}});
    // Right after a start no list has named the id yet.
    o.baglan(ayse);
    o.iste(UyapIslemi::dosyaEvraklar, {{u"dosyaId"_s, portal.dosyaId(1)},
                                       {u"birimId"_s, KurguPortal::birimId},
                                       {u"dosyaNo"_s, u"2024/15"_s}});
    // The lists come after the wrong claim this time, and what was answered before them must not
    // have damaged the stored documents either.
    o.dosyalar();
    o.kop();
    EXPECT_EQ(o.evraklar(portal.dosyaId(0))[u"data"], kendisi);
}

TEST_F(ArsivliUyapTesti, AnAnswerWithoutItsRowsReplacesNoStoredList)
{
    listele();
    belge(1);
    for (const char* veri : {"null", "{}", R"("")", R"({"message":"Bakım"})", R"({"tumEvraklar":{}})"}) {
        // Each body is used twice, for the case list and for the document list, since listele()
        // asks for both.
        const auto yanit = YerelYanit::tamam(JSONDegeri::Nesne{{u"ok"_s, true}, {u"data"_s, json(veri)}});
        portal.arizalar = {yanit, yanit};
        listele();
    }
    o.yenidenBaslat();
    EXPECT_EQ(o.baytlar(belge(1)), KurguPortal::icerik(ayse, 1));
    EXPECT_EQ(bekle(o.hizmet->arsivDosyalari(YargiTuru::hukuk, true)).size(), 1);

    // The last case was closed.
    portal.dosyalar[ayse].clear();
    o.baglan(ayse);
    // A proper list with no rows does replace the stored one, unlike the bodies above, so the
    // count goes from 1 to 0.
    o.dosyalar();
    EXPECT_EQ(bekle(o.hizmet->arsivDosyalari(YargiTuru::hukuk, true)).size(), 0);
}

TEST_F(ArsivliUyapTesti, ACaseInTheListsOfTwoSessionsIsOneCaseWithItsDocuments)
{
    portal.dosyalar[ayse] << KurguPortal::Dosya{u"2023/9"_s} << KurguPortal::Dosya{u"2023/9"_s};
    // Searches without a unit, and listele() searches with one after a new log-in, so the same
    // cases are stored in two lists under different ids.
    o.iste(UyapIslemi::dosyaAra, {});
    o.baglan(ayse);
    listele();
    belge(1);
    o.yenidenBaslat();
    const auto dosyalar = bekle(o.hizmet->arsivDosyalari(YargiTuru::hukuk, true));
    // Three is 2024/15 and the two 2023/9. Joining the lists by id would give more, and joining
    // rows of one list by number would give two.
    ASSERT_EQ(dosyalar.size(), 3) << "one list's two cases with one number stay two";
    EXPECT_EQ(o.baytlar(o.belge(dosyalar[0].id(), portal.evrakId(1))), KurguPortal::icerik(ayse, 1));
}

TEST_F(ArsivliUyapTesti, WhileThePortalRestsAStoredRowOpensItsStoredDocuments)
{
    portal.dosyalar[ayse] = {
        {u"2024/15"_s, {{1, u"Karar"_s, u"dün"_s, u"7"_s}, {3, u"Ek"_s, u"dün"_s, u"8"_s}}},
        {u"2019/5"_s, {{2, u"Beyan"_s, u"dün"_s, u"7"_s}, {4, u"Ek"_s, u"dün"_s, u"8"_s}}, false}};
    o.baglan(ayse);
    for (const int yer : {0, 1}) {
        o.dosyalar(yer == 0);
        o.evraklar(portal.dosyaId(yer));
    }
    o.belge(portal.dosyaId(1), portal.evrakId(2));

    // A limit leaves the closed cases to the archive.
    o.yenidenBaslat();
    // After this log-in the ids are new. The closed cases are not listed live again, so their
    // stored row still carries the old id.
    o.baglan(ayse);
    o.dosyalar();
    portal.arizalar = {KurguPortal::sinir(u"KOTA"_s)};
    const auto satir = AvukatDosyaAyristirici::dosyalar(o.dosyalar(false)[u"data"]).value(0);
    const auto evraklar =
        AvukatDosyaAyristirici::ayristir(satirdan(satir, UyapIslemi::dosyaEvraklar)[u"data"], 9);
    ASSERT_EQ(evraklar.value(0).tur, u"Beyan"_s);
    EXPECT_EQ(bekle(o.hizmet->arsivEvraklari(satir)), evraklar);
    EXPECT_EQ(o.baytlar(satirdan(satir, UyapIslemi::belge, evraklar[0].evrakId)),
              KurguPortal::icerik(ayse, 2));
    // Sending a document and reading the case history have no stored answer to fall back on, so
    // the portal's refusal of the old id comes through.
    for (const auto islem : {UyapIslemi::evrakGonder, UyapIslemi::dosyaSafahat})
        EXPECT_EQ(reddi(satirdan(satir, islem)), KurguPortal::eskiDosya);
}

TEST_F(ArsivliUyapTesti, AfterAStationsNewLogInThatNobodyHereHasSeenThePortalsRefusalIsTheAnswer)
{
    o.baglan(ayse);
    const JSONDegeri eskiden = o.dosyalar()[u"oturum"];
    // Taken before the log-in below, because afterwards the portal would hand out the new
    // session's ids.
    const QString dosya = portal.dosyaId(0), karar = portal.evrakId(1);
    o.evraklar(dosya);
    portal.yenidenGir();
    EXPECT_EQ(reddi(o.evraklar(dosya)), KurguPortal::eskiDosya) << "the stored ones would pass for new";
    EXPECT_EQ(o.belge(dosya, karar)[u"code"], u"BELGE_DEGIL"_s);
    EXPECT_EQ(reddi(o.iste(UyapIslemi::evrakGonder, {{u"dosyaId"_s, dosya}})), KurguPortal::eskiDosya);
    // The station's own archive has listed the new session by now.
    o.dosyalar();
    // The caller tells which session his id comes from. As the lists have moved on since, he is
    // told of the change and not given documents.
    EXPECT_EQ(o.iste(UyapIslemi::dosyaEvraklar, {{u"dosyaId"_s, dosya}, {u"oturum"_s, eskiden}})[u"code"],
              u"OTURUM_DEGISTI"_s);
    listele();
    EXPECT_EQ(o.baytlar(belge(1)), KurguPortal::icerik(ayse, 1));
}

// A screen hears of the new log-in a little later than the archive.
TEST_F(ArsivliUyapTesti, OneListWithoutAnAnswerIsNoReasonToGiveARowOfTheLogInBeforeItsStoredDocuments)
{
    const auto satir = AvukatDosyaAyristirici::dosyalar(o.dosyalar()[u"data"]).value(0);
    o.evraklar(satir.id());
    const QString karar = portal.evrakId(1);
    o.baglan(ayse);
    // The one fault is spent on the case list. The two requests after it reach a working portal,
    // which refuses the ids of the log-in before.
    portal.arizalar = {KurguPortal::ulasilamadi()};
    EXPECT_EQ(o.dosyalar()[u"onbellek"], JSONDegeri(true));
    EXPECT_EQ(reddi(satirdan(satir, UyapIslemi::dosyaEvraklar)), KurguPortal::eskiDosya);
    EXPECT_EQ(satirdan(satir, UyapIslemi::belge, karar)[u"code"], u"BELGE_DEGIL"_s);
}

TEST_F(ArsivliUyapTesti, AStoredListsDocumentComesUnderTheIdThatThisSessionGivesIt)
{
    portal.dosyalar[ayse] = {
        {u"2024/15"_s, {{1, u"Karar"_s, u"dün"_s, u"7"_s}, {2, u"Ek"_s, u"dün"_s, u"8"_s}}}};
    o.baglan(ayse);
    o.dosyalar();
    o.evraklar(portal.dosyaId(0));
    // The old id of the Ek. The new log-in below replaces it, but a stored list may still show it
    // to a caller.
    const QString eskiEk = portal.evrakId(2);
    o.baglan(ayse);
    o.dosyalar();

    // A limit leaves the list to the archive, and no document is guessed.
    const auto kota = KurguPortal::sinir(u"KOTA"_s);
    // One limit for the document list and one for the document itself. The Ek was not fetched
    // before, so no copy can stand in for it.
    portal.arizalar = {kota, kota};
    ASSERT_EQ(o.evraklar(portal.dosyaId(0))[u"onbellek"], JSONDegeri(true));
    EXPECT_EQ(o.belge(portal.dosyaId(0), eskiEk)[u"code"].metinHali(), u"KOTA"_s);
    EXPECT_EQ(portal.kacKez(UyapIslemi::belge), 0);
    // With the limits used up, the old id must lead to the Ek with sıra 2 and not to the Karar.
    // The new id then finds the same copy, which keeps the portal's count at 1.
    EXPECT_EQ(o.baytlar(o.belge(portal.dosyaId(0), eskiEk)), KurguPortal::icerik(ayse, 2));
    EXPECT_EQ(o.baytlar(o.belge(portal.dosyaId(0), portal.evrakId(2))), KurguPortal::icerik(ayse, 2));
    EXPECT_EQ(portal.kacKez(UyapIslemi::belge), 1) << "kept as what it is";
}
