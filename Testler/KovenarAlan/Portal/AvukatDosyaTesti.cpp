/*
 * Checks how a lawyer's case files and documents are found in portal answers, searched in Turkish,
 * and gathered over many court units. The parser tests feed JSON of varying shapes and compare
 * what is found. The sweep tests run tumBirimlerdenGetir against a fake portal, with a cache and a
 * hand-moved clock, and look at the result, the requests made and the progress told. They also fix
 * when a list counts as incomplete, which errors end a sweep, and when cached units may stand in
 * for requests.
 */
#include "Deneme/Dongu.h"
#include "KovenarAlan/KovenarHatasi.h"
#include "KovenarAlan/Portal/AvukatDosyaAyristirici.h"
#include "KovenarAlan/Portal/AvukatDosyaKurallari.h"
#include "Testler/Ciftler/ElleSaat.h"
#include "Testler/Ciftler/Json.h"

#include <gtest/gtest.h>

using namespace kovenar;
using namespace kovenar::AvukatDosyaKurallari;
using kovenar::deneme::bekle;

namespace {

// Cuts the files down to their ids, so one comparison covers both which files came and in what
// order.
QStringList idler(const QList<AvukatDosyasi>& dosyalar)
{
    QStringList sonuc;
    for (const auto& dosya : dosyalar)
        sonuc.append(dosya.id());
    return sonuc;
}

AvukatDosyasi dosya(int id)
{
    AvukatDosyasi sonuc;
    sonuc.kimlik = id;
    return sonuc;
}

// The page is taken by value because the coroutine keeps its own copy; a reference could outlive
// the page it points to.
Gorev<std::optional<AvukatDosyaSayfasi>> sayfaVer(AvukatDosyaSayfasi sayfa)
{
    co_return sayfa;
}

// Has `adet` files in each unit type, numbered on from `ilk`; a unit with an error code fails.
class SahteKaynak : public AvukatDosyaKaynakPortu
{
public:
    // Tests fill this by position, as in {1, 2, code}, so the order of the fields must stay.
    struct Birim
    {
        int ilk = 0;
        int adet = 0;
        QString hata = {};
        // A row of the first page that is dropped.
        bool okunamayan = false;
        std::optional<SaklananVeri> saklanan = {};
    };
    // A code that isn't in here behaves as a unit without files, not as an error.
    QHash<QString, Birim> birimleri;
    // Holds "code:page" for each request in the order they came, failed ones included.
    QStringList istekler;
    // Runs after the request is noted and before it is answered, so a test can look at the last
    // request and change things in mid-flight.
    std::function<void()> istekte;

    Gorev<QList<YargiBirimi>> birimler(YargiTuru tur) override { co_return YargiBirimTablosu::birimler(tur); }
    Gorev<AvukatDosyaSayfasi> dosyaAra(YargiTuru, QString birimKodu, bool, int sayfa, int boyut) override
    {
        istekler.append(birimKodu + u':' + QString::number(sayfa));
        if (istekte)
            istekte();
        const Birim birim = birimleri.value(birimKodu);
        if (!birim.hata.isEmpty())
            throw KovenarHatasi(birim.hata, birimKodu, 502);
        QList<AvukatDosyasi> sonuc;
        // With 700 files and pages of 500, page 2 gives 500 to 699 and page 3 is empty.
        for (int i = (sayfa - 1) * boyut; i < std::min(sayfa * boyut, birim.adet); ++i)
            sonuc.append(dosya(birim.ilk + i));
        // Counted before a row is dropped: a page of 500 rows with one unreadable still reports
        // 500, so it is not mistaken for a short last page.
        const qsizetype satirSayisi = sonuc.size();
        if (birim.okunamayan && sayfa == 1)
            sonuc.removeFirst();
        // The 0 stands for a total the portal doesn't tell.
        co_return AvukatDosyaSayfasi{sonuc, satirSayisi, 0, birim.saklanan};
    }
    Gorev<AvukatEvrakListesi> evraklar(AvukatDosyasi) override { co_return {}; }
    Gorev<AvukatEvrakIcerigi> evrakIndir(AvukatEvraki, AvukatDosyasi) override { co_return {}; }
};

class AvukatTaramasi : public testing::Test
{
public:
    // Sweeps the units through the fixture's cache, so a second call in the same test is served
    // from what the first one stored.
    AvukatDosyaListesi tara(const QStringList& kodlar)
    {
        Tarama tarama;
        for (const QString& kod : kodlar)
            tarama.birimler.append({kod, kod});
        // Without a pause nobody has to move the clock while bekle waits for the sweep.
        tarama.beklemeMs = 0;
        tarama.ilerleme = [this](int biten, int toplam) {
            ilerleme.append(QString::number(biten) + u'/' + QString::number(toplam));
        };
        return bekle(tumBirimlerdenGetir(kaynak, tarama, &onbellek, saat));
    }
    // Gives the description of the error that ended the sweep, or an empty text if it went
    // through; other exceptions pass on to the test.
    QString taramaHatasi(const QStringList& kodlar)
    {
        try {
            tara(kodlar);
        } catch (const KovenarHatasi& hata) {
            return hata.description();
        }
        return {};
    }

    // Must stand before the cache, which is built from it.
    deneme::ElleSaat saat;
    AvukatDosyaOnbellegi onbellek{saat};
    SahteKaynak kaynak;
    QStringList ilerleme;
};

} // namespace

TEST(AvukatDosyaAyristirici, findsTheCaseFilesWhereverTheyStand)
{
    // The number 123 and the text "123" are one id, so the file is taken once. One list nested in
    // another is opened, but two side by side are ambiguous and give nothing. A null dosyaId is
    // final: the dosyaID beside it is not tried.
    const std::pair<const char*, QStringList> ornekler[] = {
        {R"([{"dosyaId":123},{"dosyaID":"b"},{"dosyaId":"123"}])", {u"123"_s, u"b"_s}},
        {R"({"data":"x","rows":[{"dosyaId":1}]})", {u"1"_s}},
        {R"({"data":{"toplam":1,"list":[{"dosyaId":1}]}})", {u"1"_s}},
        {R"([[{"dosyaId":1}],1])", {u"1"_s}},
        {R"([[{"dosyaId":1}],[{"dosyaId":2}]])", {}},
        {R"({"data":[[{"dosyaId":1}],1]})", {}},
        {R"([{"dosyaId":null,"dosyaID":4},{"dosyaId":""},5])", {}},
        {"5", {}},
    };
    for (const auto& [yanit, beklenen] : ornekler)
        EXPECT_EQ(idler(AvukatDosyaAyristirici::dosyalar(json(yanit))), beklenen) << yanit;

    // This id is 2^53 + 1, which a double can't hold, so it must be read as an integer. The blank
    // file number gives way to esasNo.
    const auto dosyalar = AvukatDosyaAyristirici::dosyalar(json(
        R"([{"dosyaId":9007199254740993,"esasNo":2024,"dosyaNo":" ","birim":"B","dosyaDurum":0},{"dosyaId":2,"durum":" 1 "}])"));
    EXPECT_EQ(dosyalar.at(0), (AvukatDosyasi{9007199254740993, u"2024"_s, u"B"_s, {}, {}, {}, u"Açık"_s}));
    EXPECT_EQ(dosyalar.at(1).durum, u"Kapalı"_s);
}

TEST(AvukatDosyaAyristirici, takesEachDocumentOnce)
{
    // Document 3 repeats the number and kind of document 1, with 7 as text, and 2 comes back under
    // its own id. That leaves 1, 2 and 4.
    const auto gruplu = AvukatDosyaAyristirici::ayristir(
        json(R"({"tumEvraklar":{"a":[{"evrakId":1,"birimEvrakNo":7,"tur":"Karar"}],"b":[[{"evrakId":2}]]},)"
             R"("son20Evrak":[{"evrakId":3,"birimEvrakNo":"7","tur":"Karar"},{"evrakId":2},{"evrakId":4}]})"),
        1000);
    ASSERT_EQ(gruplu.size(), 3);
    EXPECT_EQ(gruplu.at(2).evrakId, u"4"_s);

    // Two of a kind and a date: one group's twins are two documents, and another group repeats them.
    const char* ikizler =
        R"({"tumEvraklar":[{"evrakId":1,"tur":"Beyan","onaylandigiTarih":5},)"
        R"({"evrakId":2,"tur":"Beyan","onaylandigiTarih":5}],)"
        R"("son20Evrak":[{"evrakId":2,"tur":"Beyan","onaylandigiTarih":5},)"
        R"({"evrakId":9,"tur":"Beyan","onaylandigiTarih":5},{"evrakId":3,"tur":"Ara karar"}]})";
    // Document 9 has a new id but is still dropped, since it matches the kind and date of the
    // first group's twins.
    const auto tekil = AvukatDosyaAyristirici::ayristir(json(ikizler), 1000);
    ASSERT_EQ(tekil.size(), 3);
    EXPECT_EQ(tekil.at(1).evrakId, u"2"_s);
    EXPECT_EQ(tekil.at(2).evrakId, u"3"_s);

    // Without the known groups the whole tree is walked, parents before what they hold, which
    // gives 1, 2, 3. The second argument caps the count, so 2 keeps the first two and 0 none.
    const JSONDegeri serbest = json(R"({"x":[{"evrakId":1,"ek":{"evrakID":2}}],"y":{"evrakId":3}})");
    EXPECT_EQ(AvukatDosyaAyristirici::ayristir(serbest, 1000).size(), 3);
    EXPECT_EQ(AvukatDosyaAyristirici::ayristir(serbest, 2).at(1).evrakId, u"2"_s);
    EXPECT_TRUE(AvukatDosyaAyristirici::ayristir(serbest, 0).isEmpty());
}

TEST(AvukatDosyaAyristirici, readsDatesAndAttachments)
{
    // A null approval date gives way to the sending date, and text that is no date is shown as it
    // came. The eleven zeros are too small a number to be taken for a time and stay digits, while
    // 1e300 is held at 10^15 ms.
    const std::pair<const char*, std::optional<QString>> tarihler[] = {
        {R"({"evrakId":1,"onaylandigiTarih":1700000000000})", u"15.11.2023 01:13"_s},
        {R"({"evrakId":1,"onaylandigiTarih":null,"sistemeGonderildigiTarih":"dün"})", u"dün"_s},
        {R"({"evrakId":1,"onaylandigiTarih":100000000000})", u"100000000000"_s},
        {R"({"evrakId":1,"onaylandigiTarih":1e300})", u"27.09.33658 04:46"_s},
        {R"({"evrakId":1,"onaylandigiTarih":true})", std::nullopt},
    };
    for (const auto& [yanit, beklenen] : tarihler)
        EXPECT_EQ(AvukatDosyaAyristirici::ayristir(json(yanit), 1).at(0).tarih, beklenen) << yanit;

    const auto evrak = AvukatDosyaAyristirici::ayristir(
        json(
            R"({"evrakId":1,"ekEvrakListesi":[{"sira":2,"tur":"b"},{"sira":1,"ekTuru":"a"},{"tur":" "},{"sira":3}]})"),
        1);
    // Sorted by "sira", not by arrival; entries with a blank or missing kind are left out.
    EXPECT_EQ(evrak.at(0).ekler, (QStringList{u"a"_s, u"b"_s}));
}

TEST(AvukatDosyaAyristirici, anErrorCodeMakesAnAnswerAnError)
{
    // A code is what makes an error, so "error" alone is none, and a code of 0 is none either. The
    // message is the first one that isn't blank, here the number 12 as text; with no message a
    // general sentence is used.
    const std::pair<const char*, std::optional<QString>> ornekler[] = {
        {"{}", std::nullopt},
        {R"({"errorCode":0,"hataKodu":5})", std::nullopt},
        {R"({"hataKodu":"X","error":" ","message":12})", u"12"_s},
        {R"({"errorCode":"X"})", u"UYAP isteği kabul etmedi."_s},
        {R"({"error":"x"})", std::nullopt},
    };
    for (const auto& [yanit, beklenen] : ornekler)
        EXPECT_EQ(AvukatDosyaAyristirici::veriHatasi(json(yanit)), beklenen) << yanit;
}

TEST(AvukatDosyaKurallari, searchInTurkish)
{
    AvukatDosyasi icra = dosya(1), ceza = dosya(2);
    icra.birimAdi = u"Ankara 3. İcra Dairesi"_s;
    icra.dosyaNo = u"2025/412"_s;
    ceza.durum = u"KAPALI"_s;
    const QList<AvukatDosyasi> hepsi{icra, ceza};
    EXPECT_EQ(dosyaAra(hepsi, u" \t"_s), hepsi);
    EXPECT_EQ(dosyaAra(hepsi, u" İCRA "_s), QList{icra});
    EXPECT_TRUE(dosyaAra(hepsi, u"ICRA"_s).isEmpty());
    EXPECT_EQ(dosyaAra(hepsi, u"kapalı"_s), QList{ceza});
    EXPECT_EQ(dosyaAra(hepsi, u"icra ankara"_s), QList{icra}) << "each word, where the whole text is nowhere";
    EXPECT_EQ(dosyaAra(hepsi, u"“icra, ankara”"_s), QList{icra});
    EXPECT_TRUE(dosyaAra(hepsi, u"icra izmir"_s).isEmpty());
    // A trailing "Esas", "E." or "e" after the number is ignored, but "eş" below is a word to be
    // found.
    for (const QString& no : {u"2025/412 Esas"_s, u"2025/412 E."_s, u"ankara 2025/412 e"_s})
        EXPECT_EQ(dosyaAra(hepsi, no), QList{icra}) << no.toStdString();
    EXPECT_TRUE(dosyaAra(hepsi, u"2025/412 eş"_s).isEmpty());

    AvukatEvraki evrak;
    evrak.ekler = {u"Vekâletname"_s, u"Harç"_s};
    // Attachment names are searched too, not only the document's own fields.
    EXPECT_EQ(evrakAra({evrak}, u"HARÇ"_s).size(), 1);
    EXPECT_EQ(evrak.gorunenAd(), u"Evrak"_s);
    evrak.birimEvrakNo = u"12"_s;
    EXPECT_EQ(evrak.gorunenAd(), u"Evrak 12"_s);
}

TEST_F(AvukatTaramasi, ReadsPagesUntilAShortOne)
{
    // Pages hold 500 rows. Unit a ends exactly on a full page, b has more than ten pages can hold,
    // and c loses one row of its first page.
    kaynak.birimleri = {{u"a"_s, {0, 500}}, {u"b"_s, {0, 5200}}, {u"c"_s, {.adet = 700, .okunamayan = true}}};
    const auto getir = [this](const QString& birim) {
        const auto liste = bekle(sayfalariGetir(kaynak, YargiTuru::hukuk, birim, true));
        return std::pair(liste.size(), liste.eksik);
    };
    EXPECT_EQ(getir(u"a"_s), std::pair(500ll, false));
    // A full first page can't show that it is the last, so a second, empty one is asked for.
    EXPECT_EQ(kaynak.istekler, (QStringList{u"a:1"_s, u"a:2"_s}));
    // Reading stops after ten pages of 500, and the 200 files left over make the list incomplete.
    EXPECT_EQ(getir(u"b"_s), std::pair(5000ll, true));
    EXPECT_EQ(kaynak.istekler.last(), u"b:10"_s);
    EXPECT_EQ(getir(u"c"_s), std::pair(699ll, false));

    EXPECT_FALSE(tara({u"a"_s, u"c"_s}).eksik);
    // One incomplete unit marks the whole sweep, and the next check shows that the cache remembers
    // the mark.
    EXPECT_TRUE(tara({u"a"_s, u"b"_s, u"c"_s}).eksik);
    EXPECT_TRUE(onbellektenGetir(onbellek, YargiTuru::hukuk, {{u"a"_s, {}}, {u"b"_s, {}}}, true)->eksik);
}

TEST(SayfalariGez, KnowsAWholeListFromAPart)
{
    const auto sayfa = [](int ilk, int adet, qint64 toplam = 0) {
        AvukatDosyaSayfasi s{{}, adet, toplam};
        for (int i = ilk; i < ilk + adet; ++i)
            s.dosyalar.append(dosya(i));
        return s;
    };
    // Each row is a run of pages. With a total told, short pages don't end the reading: 100, 100
    // and 50 make up 250. Without one, a page that brings nothing new ends it as incomplete. A
    // total that changes between pages means files may have shifted past the reader, so the list
    // is incomplete even if the numbers seem to fit.
    const struct
    {
        const char* ad;
        QList<AvukatDosyaSayfasi> sayfalar;
        bool eksik;
    } ornekler[] = {
        {"one", {sayfa(0, 3, 3)}, false},
        {"none", {sayfa(0, 0)}, false},
        {"none of forty", {sayfa(0, 0, 40)}, true},
        {"shorter ones than asked for",
         {sayfa(0, 100, 250), sayfa(100, 100, 250), sayfa(200, 50, 250)},
         false},
        {"a count that tells of more than there is", {sayfa(0, 3, 5), sayfa(0, 0, 5)}, false},
        {"always the same", {sayfa(0, 500), sayfa(0, 500)}, true},
        {"the last one again", {sayfa(0, 500, 500), sayfa(0, 500, 500)}, false},
        {"a case went, and the next slipped through", {sayfa(0, 500, 501), sayfa(0, 0, 500)}, true},
        {"a case came", {sayfa(0, 500, 501), sayfa(499, 2, 502)}, true},
    };
    for (const auto& ornek : ornekler) {
        int istenen = 0;
        const bool eksik = bekle(sayfalariGez(10, [&](int no) {
            istenen = no;
            return sayfaVer(ornek.sayfalar.value(no - 1));
        }));
        EXPECT_EQ(eksik, ornek.eksik) << ornek.ad;
        // Reading must stop at exactly the last prepared page, neither earlier nor with one
        // request more.
        EXPECT_EQ(istenen, ornek.sayfalar.size()) << ornek.ad;
    }
}

TEST_F(AvukatTaramasi, SkipsAUnitThatFailsButStopsWhenTheSessionIsInTrouble)
{
    kaynak.birimleri = {{u"a"_s, {1, 2}},
                        {u"b"_s, {2, 2}},
                        {u"x"_s, {0, 0, u"UYAP_HATA"_s}},
                        {u"y"_s, {0, 0, u"BASKA"_s}},
                        {u"kota"_s, {0, 0, u"KOTA"_s}},
                        {u"istasyon"_s, {0, 0, u"ORTAK_YETKI_ONAY_BEKLIYOR"_s}}};
    // Units a and b both hold file 2, which is listed once, and the failing x between them costs
    // nothing else.
    EXPECT_EQ(idler(tara({u"a"_s, u"x"_s, u"b"_s})), (QStringList{u"1"_s, u"2"_s, u"3"_s}));
    // A failed unit counts as done, so progress still reaches the end.
    EXPECT_EQ(ilerleme, (QStringList{u"1/3"_s, u"2/3"_s, u"3/3"_s}));
    ilerleme.clear();
    // When every unit fails there is nothing to show, and the first error is the one reported.
    EXPECT_EQ(taramaHatasi({u"x"_s, u"y"_s}), u"UYAP_HATA: x"_s);
    EXPECT_EQ(ilerleme.size(), 2);
    ilerleme.clear();
    // A used-up quota ends the sweep at once, although a had succeeded: b is never reached, and
    // progress stays at one.
    EXPECT_EQ(taramaHatasi({u"a"_s, u"kota"_s, u"b"_s}), u"KOTA: kota"_s);
    EXPECT_EQ(ilerleme.size(), 1);
    ilerleme.clear();
    EXPECT_EQ(taramaHatasi({u"istasyon"_s, u"b"_s}), u"ORTAK_YETKI_ONAY_BEKLIYOR: istasyon"_s);
    EXPECT_EQ(ilerleme.size(), 0);
}

TEST_F(AvukatTaramasi, StoredCasesTellTheirOwnDateAndWhyTheyStandIn)
{
    kaynak.birimleri = {{u"a"_s, {.ilk = 1, .adet = 1, .saklanan = SaklananVeri{{}, 20, u"Bakım"_s}}}};
    // Captures nothing, so the coroutine doesn't depend on the lambda object still being there
    // when it runs.
    const auto hepsi = []() -> Gorev<AvukatDosyaListesi> {
        co_return AvukatDosyaListesi({dosya(1), dosya(2)}, SaklananVeri{{}, 10});
    };
    const auto liste = bekle(tumBirimlerdenGetir(
        kaynak, {.birimler = {{u"a"_s, {}}}, .ilerleme = {}, .saklananlar = hepsi}, &onbellek, saat));
    // The unit itself gave one stored file, so the two here come from the full stored list that
    // replaces it.
    EXPECT_EQ(liste.size(), 2);
    // The date 10 belongs to the stored list that is shown, not the 20 of the unit's answer; only
    // the reason is taken from the unit.
    EXPECT_EQ(liste.saklanan, (SaklananVeri{{}, 10, u"Bakım"_s}));
}

TEST_F(AvukatTaramasi, ServesFreshUnitsFromTheCacheAndPausesOnlyForThePortal)
{
    kaynak.birimleri = {{u"a"_s, {1, 1}}, {u"b"_s, {2, 1}}};
    tara({u"a"_s});
    const QList<YargiBirimi> ikisi{{u"a"_s, {}}, {u"b"_s, {}}};
    // The cache answers for all the units asked or not at all, and b is not in it yet.
    EXPECT_FALSE(onbellektenGetir(onbellek, YargiTuru::hukuk, ikisi, true));

    GorevKapsami kapsam;
    bool bitti = false;
    // What the coroutine needs comes in as parameters, which live in its frame. Captures would be
    // gone with the temporary lambda while the sweep still waits.
    kapsam.baslat([](AvukatTaramasi& t, QList<YargiBirimi> birimler, bool& b) -> Gorev<void> {
        birimler.append({u"a"_s, {}});
        co_await tumBirimlerdenGetir(t.kaynak, {.birimler = birimler, .ilerleme = {}}, &t.onbellek, t.saat);
        b = true;
    }(*this, ikisi, bitti));
    deneme::dondur();
    EXPECT_FALSE(bitti);
    // Of the units a, b and a only b goes to the portal, which costs a single pause.
    EXPECT_EQ(saat.bekleyenSayisi(), 1u);
    saat.ilerlet(800);
    deneme::dondur();
    EXPECT_TRUE(bitti);
    EXPECT_EQ(kaynak.istekler, (QStringList{u"a:1"_s, u"b:1"_s}));

    EXPECT_EQ(onbellektenGetir(onbellek, YargiTuru::hukuk, ikisi, true)->size(), 2);
    // The last argument is part of the key: forgetting a under false leaves its entry under true,
    // as the next checks need.
    onbellek.unut(YargiTuru::hukuk, {u"a"_s}, false);
    // Unit a was stored at 0 and the clock is at 800, so this moves it to 899,000 ms. One second
    // later, at 900,000, the entry's fifteen minutes are over; the reads in between did not extend
    // them.
    saat.ilerlet(899'000 - 800);
    EXPECT_TRUE(onbellek.bul(YargiTuru::hukuk, u"a"_s, true));
    saat.ilerlet(1'000);
    EXPECT_FALSE(onbellek.bul(YargiTuru::hukuk, u"a"_s, true));
}

TEST_F(AvukatTaramasi, NeverMixesTheFilesOfTwoLawyers)
{
    kaynak.birimleri = {{u"a"_s, {1, 1}}, {u"b"_s, {2, 1}}};
    // The card changes while the second unit is on its way.
    kaynak.istekte = [this] {
        if (kaynak.istekler.last() == u"b:1"_s)
            onbellek.temizle();
    };
    // The sweep must end in an error here, since going on would join one card's files with
    // another's.
    EXPECT_TRUE(taramaHatasi({u"a"_s, u"b"_s}).startsWith(u"OTURUM"_s));
    EXPECT_FALSE(onbellek.bul(YargiTuru::hukuk, u"a"_s, true));
    // b's answer arrives after the cache was emptied and must not be stored, or the new card would
    // be shown the files of the one before.
    EXPECT_FALSE(onbellek.bul(YargiTuru::hukuk, u"b"_s, true));
}
