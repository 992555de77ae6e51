/*
 * Two archiving ports are run here against a fake portal, to show what they keep while a session
 * lasts and what they answer once it is over. The fake gives back whatever body was last put into
 * yanit, or a 409 when nobody is logged in. Each fixture sets that body and asks through the port,
 * so a row or file still seen after logout must come from the archive. The archive service is
 * shared between the port and the checks, which often read it directly as well. Logging in
 * normally includes letting the started work settle; a few tests leave that out to catch the
 * moment in between.
 */
#include "KovenarHizmetler/Arsivli/ArsivliUetsPortu.h"
#include "KovenarHizmetler/Arsivli/ArsivliVatandasPortu.h"
#include "KovenarHizmetler/Tebligat/UetsKutusu.h"
#include "Testler/Ciftler/ArsivOrtami.h"
#include "Testler/Ciftler/HataBekle.h"
#include "Testler/Ciftler/Json.h"

#include <gtest/gtest.h>

using namespace kovenar;
using namespace kovenar::deneme;
using namespace kovenar::hizmet;

namespace {

const QString& ayse = KurguPortal::ayse;
const QString& mehmet = KurguPortal::mehmet;

// A portal that gives the same answer to everything while someone is logged in.
template <class Port, class Islem>
struct TekYanitli : Port
{
    // The end state is published only after tc and giris have changed, so whoever hears it already
    // finds the new session in oturum(). The counter also grows on logout, which gives two logins
    // of the same person different numbers.
    void gir(std::optional<QString> kim)
    {
        durumlar.yayinla({Bilesen::uets, BaglantiDurumu::baglaniyor, {}, false});
        tc = kim;
        ++giris;
        durumlar.yayinla({Bilesen::uets, kim ? BaglantiDurumu::bagli : BaglantiDurumu::kapali, {}, false});
    }
    // The operation and its body are ignored. Refused questions are counted too, so an unchanged
    // sorulan proves that the portal was not asked at all.
    Gorev<YerelYanit> isle(Islem, JSONDegeri, IstekBaglami) override
    {
        ++sorulan;
        co_return tc ? YerelYanit::tamam(yanit) : YerelYanit{409, json(R"({"ok":false})")};
    }
    Akis<BilesenOlayi> durumAkisi() override { return durumlar.akis(); }

    PortalOturumBilgisi oturum() const
    {
        return {tc ? BaglantiDurumu::bagli : BaglantiDurumu::kapali, giris, tc};
    }

    std::optional<QString> tc;
    int giris = 0;
    JSONDegeri yanit;
    int sorulan = 0;
    DurumYayini<BilesenOlayi> durumlar;
};

struct KurguUets : TekYanitli<UetsPortu, UetsIslemi>
{
    QStringList istenenler;

    // The id is noted before the suspension point, so even a request that is cancelled there
    // counts as having reached the portal. The session is checked after it, so a logout in between
    // ends in the 409 error.
    Gorev<JSONDegeri> tebligatDetayi(QString id, bool) override
    {
        istenenler << id;
        co_await iptalNoktasi();
        if (!tc)
            throw KovenarHatasi(u"UETS_OTURUM_YOK"_s, {}, 409);
        co_return JSONDegeri::Nesne{{u"id"_s, id}};
    }
    Gorev<UetsParcaIcerigi> tebligatParcasi(QString id, UetsParcasi parca) override
    {
        // Taking the way through tebligatDetayi() puts the id of a part's notification into
        // istenenler too, and makes a part fail in the same way without a session.
        co_await tebligatDetayi(id, true);
        if (parca.id.startsWith("not"_L1))
            co_return UetsParcaIcerigi{"not", u"text/plain"_s, std::nullopt};
        // The bytes name the inbox they came from: part "a" of notification "0" is "%PDF", then
        // the number of whoever is logged in, then "0a". Equal identifiers in two inboxes can
        // therefore be told apart.
        co_return UetsParcaIcerigi{(u"%PDF"_s + *tc + id + parca.id).toUtf8(), u"application/pdf"_s,
                                   u"Ek.pdf"_s};
    }
};

class ArsivliUetsTesti : public testing::Test
{
protected:
    ArsivliUetsTesti() { port.durumAkisi(); }
    void gir(std::optional<QString> tc)
    {
        uets.gir(tc);
        o.durul();
    }
    // Ids run from ilk to ilk + adet - 1, and toplam is the size of this one answer. So
    // listele(-20, 30) offers the ids -20 to 9 with a total of 30.
    JSONDegeri listele(int ilk, int adet, const char* suzgec = "{}")
    {
        JSONDegeri::Dizi ogeler;
        for (int i = ilk; i < ilk + adet; ++i)
            ogeler.append(JSONDegeri::Nesne{{u"id"_s, QString::number(i)}});
        uets.yanit =
            JSONDegeri::Nesne{{u"liste"_s, JSONDegeri::Nesne{{u"items"_s, ogeler}}}, {u"toplam"_s, adet}};
        return *bekle(port.isle(UetsIslemi::mesajlar, json(suzgec), {})).govde;
    }

    ElleSaat saat;
    ArsivOrtami o{saat};
    KurguUets uets;
    // The session is handed over as a function, so the port can ask for the present one at any
    // time instead of keeping that of its construction.
    ArsivliUetsPortu port{uets, *o.hizmet, [this] { return uets.oturum(); }};
};

class ArsivliVatandasTesti : public testing::Test
{
protected:
    ArsivliVatandasTesti()
    {
        port.durumAkisi();
        o.hizmet->cozucu.kaynakKaydet(ArsivTuru::vatandas, [this] { return kim(); });
        gir(ayse);
    }
    // May be asked only while someone is logged in, since tc is dereferenced without a check.
    Gorev<std::optional<ArsivKimligi>> kim()
    {
        co_return ArsivKimligi::tc(*portal.tc, {}, ArsivTuru::vatandas);
    }
    void gir(std::optional<QString> tc)
    {
        portal.gir(tc);
        o.durul();
    }
    // The body is set whether or not there is a session. After logout the tests pass "0", which
    // cannot be confused with an archived answer.
    JSONDegeri iste(VatandasIslemi islem, const char* canli, const QString& evrakId = {})
    {
        portal.yanit = json(canli);
        return *bekle(
                    port.isle(islem, JSONDegeri::Nesne{{u"dosyaId"_s, u"d"_s}, {u"evrakId"_s, evrakId}}, {}))
                    .govde;
    }
    // Documents 2 and 3 share kind and day and differ in their name alone; the test against
    // mix-ups depends on that.
    void listele()
    {
        iste(VatandasIslemi::dosyalar, R"({"dosyalar":[{"dosyaId":"d","birimAdi":"B","esasNo":"2024/1"}]})");
        iste(VatandasIslemi::evraklar, R"({"evraklar":[{"evrakId":"1","tur":"Karar","tarih":"dün"},
            {"evrakId":"2","tur":"Zabıt","ad":"İlk","tarih":"dün"}, {"evrakId":"3","tur":"Zabıt","ad":"Son","tarih":"dün"}]})");
    }
    QByteArray evrak(const QString& id, const char* canli)
    {
        return o.baytlar(iste(VatandasIslemi::evrak, canli, id));
    }

    ElleSaat saat{1'700'000'000'000};
    ArsivOrtami o{saat};
    TekYanitli<VatandasPortu, VatandasIslemi> portal;
    ArsivliVatandasPortu port{portal, *o.hizmet};
};

} // namespace

TEST_F(ArsivliUetsTesti, KeepsTheInboxOpenedNotificationsAndTheirParts)
{
    gir(ayse);
    EXPECT_EQ(listele(0, 995)[u"onbellek"], JSONDegeri(false));
    bekle(port.tebligatDetayi(u"7"_s, true));
    const auto parca = bekle(port.tebligatParcasi(u"7"_s, {u"a"_s}));
    // A text is kept when its length is the part's.
    for (const UetsParcasi& metin : {UetsParcasi{u"not"_s, {}, 3}, UetsParcasi{u"not2"_s}})
        EXPECT_EQ(bekle(port.tebligatParcasi(u"7"_s, metin)).veri, "not");
    // The ids 0 to 9 are known already, so 20 new ones join the 995, which makes 1015. The newest
    // answer goes in front and the list ends at 1000 rows: -20 to 9, then 10 to 979. That is why
    // row 30 below is "10", while the total stays that of this answer.
    listele(-20, 30, R"({"folderId":"1"})");
    EXPECT_FALSE(listele(5000, 1, R"({"folderId":2})").uye(u"onbellek"));
    // A good status with a message in place of the items is no inbox, so the archived one is given
    // instead.
    uets.yanit = json(R"({"liste":{"message":"Oturum doldu"}})");
    EXPECT_EQ((*bekle(port.isle(UetsIslemi::mesajlar, {}, {})).govde)[u"onbellek"], JSONDegeri(true));
    gir(std::nullopt);

    const JSONDegeri kutu = listele(0, 0);
    const auto ogeler = kutu[u"liste"][u"items"].dizi();
    ASSERT_EQ(ogeler.size(), 1000) << "where the live answer has them";
    EXPECT_EQ(ogeler[30], json(R"({"id":"10"})"));
    EXPECT_EQ(kutu[u"toplam"], JSONDegeri(30));
    EXPECT_EQ(kutu[u"kimlik"], json(R"({"tcMaske":"*******0146","ad":null})"));
    EXPECT_EQ(bekle(port.tebligatDetayi(u"7"_s, false))[u"id"], JSONDegeri(u"7"_s));
    EXPECT_THROW(bekle(port.tebligatDetayi(u"8"_s, true)), KovenarHatasi);
    EXPECT_EQ(bekle(port.tebligatParcasi(u"7"_s, {u"a"_s})), parca);
    EXPECT_EQ(bekle(port.tebligatParcasi(u"7"_s, {u"not"_s})).veri, "not");
    // Part "b" was never fetched, and "not2" was fetched without a length to check it against.
    for (const QString& yok : {u"b"_s, u"not2"_s})
        EXPECT_THROW(bekle(port.tebligatParcasi(u"7"_s, {yok})), KovenarHatasi);

    EXPECT_EQ(bekle(o.hizmet->tebligatListesi())->tebligatlar.at(0).id, u"-20"_s);
    EXPECT_TRUE(bekle(o.hizmet->tebligatDetayi(u"7"_s)));
    EXPECT_FALSE(bekle(o.hizmet->tebligatDetayi(u"8"_s)));
}

TEST_F(ArsivliUetsTesti, KeepsAlsoTheFirstInboxAndForgetsWhetherWhatHasLeftItWasRead)
{
    // The page asks as soon as there is a session, before its holder has a folder.
    uets.gir(ayse);
    uets.yanit = json(R"({"liste":{"items":[{"id":"giden","status":"DELIVERY"}]},"toplam":1})");
    bekle(port.isle(UetsIslemi::mesajlar, {}, {}));
    // Looks at the last row, where "giden" stays because later answers are put in front of it.
    const auto giden = [this] {
        const auto kutu = bekle(o.hizmet->tebligatListesi());
        return kutu ? std::optional(kutu->tebligatlar.constLast().durum) : std::nullopt;
    };
    EXPECT_EQ(giden(), TebligatDurumu::okunmadi);
    listele(1, 1, R"({"status":"RETRIEVAL"})");
    EXPECT_EQ(giden(), TebligatDurumu::okunmadi) << "a search tells nothing of what it left out";
    listele(1, 1);
    EXPECT_EQ(giden(), TebligatDurumu::bilinmiyor);
}

TEST_F(ArsivliUetsTesti, ThePageIsToldTheServicesOwnText)
{
    gir(ayse);
    listele(0, 1);
    // A row is archived by now, but with the status CONNECTED the message has to reach the page as
    // an error.
    uets.yanit = json(R"({"status":"CONNECTED","liste":{"message":"Bakım"}})");
    UetsKutusu kutu(port, {nullptr, nullptr});
    EXPECT_EQ(hatasi(kutu.listele(20)).ileti, u"Bakım"_s);
}

TEST_F(ArsivliUetsTesti, AnotherPersonsSessionNeitherTakesNorTouchesTheLawyersFolder)
{
    gir(ayse);
    listele(0, 1);
    bekle(port.tebligatParcasi(u"0"_s, {u"a"_s}));
    // Run for each order in which the two can arrive. Mehmet must get his own bytes although the
    // archive holds a part with the same identifiers, and the folder must still show Ayşe's mask,
    // her single row and no detail of "50".
    const auto sonra = [&](const char* adim) {
        listele(50, 5);
        bekle(port.tebligatDetayi(u"50"_s, true));
        EXPECT_EQ(bekle(port.tebligatParcasi(u"0"_s, {u"a"_s})).veri, (u"%PDF"_s + mehmet + u"0a"_s).toUtf8())
            << adim;
        const auto kutu = bekle(o.hizmet->tebligatListesi());
        EXPECT_EQ(kutu->kimlik.tcMaske, u"*******0146"_s) << adim;
        EXPECT_EQ(kutu->tebligatlar.size(), 1) << adim;
        EXPECT_FALSE(bekle(o.hizmet->tebligatDetayi(u"50"_s))) << adim;
    };
    o.baglan(ayse);
    gir(mehmet);
    sonra("the lawyer was there first");
    EXPECT_EQ(bekle(o.hizmet->arsiv.kimlikler()).size(), 1);
    o.kop();
    gir(mehmet);
    sonra("the lawyer has gone");
    o.baglan(ayse);
    sonra("the lawyer came later");
}

// Opening is legal service, and his notification may have the same identifier.
TEST_F(ArsivliUetsTesti, WhatWasToBeOpenedInOneInboxIsNotOpenedInTheNextPersons)
{
    gir(ayse);
    listele(0, 1);
    // Holds back the portal's answer about who the lawyer is, which keeps both openings below
    // waiting.
    const Bekleyis<void> kapi;
    o.portal.kapi = kapi;
    o.portal.baglan(ayse);
    o.durul();
    GorevKapsami kapsam;
    auto acma = kapsam.yurut(port.tebligatDetayi(u"0"_s, true));
    auto parca = kapsam.yurut(port.tebligatParcasi(u"0"_s, {u"a"_s}));
    o.durul();
    ASSERT_TRUE(uets.istenenler.isEmpty()) << "whose archive it is, is still being asked";
    // No settling here: the session has to change while the two requests still wait. Once the gate
    // opens they must fail without asking the portal, so istenenler stays empty.
    uets.gir(mehmet);
    kapi.coz();
    EXPECT_EQ(hatasi(std::move(acma)).kod, u"UETS_OTURUM_YOK"_s);
    EXPECT_EQ(hatasi(std::move(parca)).kod, u"UETS_OTURUM_YOK"_s);
    EXPECT_TRUE(uets.istenenler.isEmpty());
}

TEST_F(ArsivliVatandasTesti, AnswersListsAndDocumentsOnceTheSessionHasEnded)
{
    listele();
    EXPECT_EQ(evrak(u"1"_s, R"({"base64":"JVBERng=","mime":"image/tiff"})"), "%PDFx");
    EXPECT_EQ(iste(VatandasIslemi::yenile, R"({"dosyalar":[]})")[u"onbellek"], JSONDegeri(false));
    gir(std::nullopt);
    // Without the map the port has to find document "1" again from what is stored, not from what
    // it learned during the session.
    o.hizmet->vatandasHaritasi.temizle();

    const int sorulan = portal.sorulan;
    EXPECT_EQ(iste(VatandasIslemi::evrak, "0", u"1"_s),
              json(R"({"ad":"","mime":"image/tiff","boyut":5,"base64":"JVBERng=","ok":true,"onbellek":true,
                       "ts":1700000000000,"kimlik":{"tcMaske":"*******0146","ad":null}})"));
    EXPECT_EQ(portal.sorulan, sorulan);
    const JSONDegeri liste = iste(VatandasIslemi::dosyalar, "0");
    EXPECT_EQ(liste[u"dosyalar"].dizi().size(), 1);
    EXPECT_EQ(liste[u"status"].metinHali(), u"DISCONNECTED"_s);
    // 1,700,000,000,000 ms on the test clock is 22:13:20 UTC on 14 November 2023, written here
    // three hours ahead.
    EXPECT_EQ(liste[u"sonGuncelleme"].metinHali(), u"2023-11-15T01:13:20+03:00"_s);
    EXPECT_EQ(iste(VatandasIslemi::evraklar, "0")[u"evraklar"].dizi().size(), 3);
    // The session question is never answered from the archive; this is the body of the portal's
    // 409.
    EXPECT_EQ(iste(VatandasIslemi::oturum, "0"), json(R"({"ok":false})"));
}

TEST_F(ArsivliVatandasTesti, MixesUpNeitherTwoDocumentsOfOneDayNorTwoPeople)
{
    listele();
    // One that may be cut is shown, and asked for again.
    evrak(u"1"_s, R"({"base64":"AAECAw==","yarimOlabilir":true})");
    EXPECT_EQ(evrak(u"1"_s, R"({"base64":"JVBERng="})"), "%PDFx");
    evrak(u"2"_s, R"({"base64":"JVBERng="})");
    EXPECT_EQ(evrak(u"3"_s, R"({"base64":"JVBERnk="})"), "%PDFy");

    // His session gives the same ids another meaning.
    gir(mehmet);
    // Asked before his own lists are known, when id "1" could still be taken for Ayşe's document.
    // Neither this answer nor the one after his lists may be her "%PDFx".
    EXPECT_EQ(evrak(u"1"_s, R"({"base64":"JVBERno="})"), "%PDFz");
    listele();
    EXPECT_EQ(evrak(u"1"_s, R"({"base64":"JVBERnk="})"), "%PDFy");
}
