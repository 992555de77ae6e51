/*
 * Checks how raw UETS answers become entries, details and errors in UetsKutusu, and how
 * YeniTebligatIzleyici decides which entries to announce. The inbox tests put prepared JSON into
 * HazirUets, run the coroutine and compare the typed result or the error. The watcher tests use a
 * fixture that is itself the notification port: a list goes in through listeGeldi, the event loop
 * runs, and the texts collected in duyurulan are compared. What was already seen lives in a
 * temporary folder, so the calls within one test build on each other and their order matters.
 */
#include "KovenarHizmetler/Tebligat/UetsKutusu.h"

#include "KovenarAlan/Bildirim.h"
#include "KovenarHizmetler/Tebligat/YeniTebligatIzleyici.h"
#include "Testler/Ciftler/ElleSaat.h"
#include "Testler/Ciftler/HataBekle.h"
#include "Testler/Ciftler/HazirOlan.h"
#include "Testler/Ciftler/Json.h"

#include <gtest/gtest.h>

#include <QTemporaryDir>

namespace kovenar::hizmet {
namespace {

using namespace deneme;
using enum TebligatDurumu;
using Tur = UetsTebligati::Tur;

// Answers from its fields, which a test changes between calls. isle() gives the session state for
// the operation durum and the prepared liste for any other.
struct HazirUets final : UetsPortu
{
    Gorev<YerelYanit> isle(UetsIslemi islem, JSONDegeri, IstekBaglami) override
    {
        co_return islem == UetsIslemi::durum ? YerelYanit::tamam(JSONDegeri::Nesne{{u"status"_s, durum}})
                                             : liste;
    }
    Gorev<JSONDegeri> tebligatDetayi(QString, bool) override
    {
        // Counted before the throw, so acilan records attempts, and zero proves that the port was
        // not reached.
        ++acilan;
        if (acilmaz)
            throw KovenarHatasi(*acilmaz);
        co_return json(R"({"detay":{},"parcalar":[{"ad":"x"},{"id":7,"boyut":12}]})");
    }
    Gorev<JSONDegeri> tebligatDelilleri(QString) override
    {
        co_return json(
            R"({"deliller":[{"event":"READ_TIMEOUT","time":"2025-03-08T20:59:59Z"},{"olay":"X"},{}]})");
    }

    QString durum = u"CONNECTED"_s;
    YerelYanit liste;
    int acilan = 0;
    std::optional<KovenarHatasi> acilmaz;
};

TEST(UetsKutusu, NeverCallsANotificationOpenedWithoutEvidence)
{
    // Delivery outranks readtime and stays okunmadi. Where the status does not settle it, as with
    // expiration, a believable read date is evidence enough for okundu. Filler dates such as year
    // 1, 1900, 9999 or midnight of 1 January 1970 prove nothing and must give bilinmiyor, as must
    // NON_DELIVERY, although it contains the word DELIVERY.
    const std::pair<const char*, TebligatDurumu> durumlar[]{
        {R"({"status":"RETRIEVAL"})", okundu},
        {R"({"durum":"read_timeout"})", sayildi},
        {R"({"status":"Delivery","readtime":1741000000000})", okunmadi},
        {R"({"status":"expiration","readtime":1741000000000})", okundu},
        {R"({"okunma":"04.03.2025 09:00"})", okundu},
        {R"({"status":"NON_DELIVERY"})", bilinmiyor},
        {R"({"status":3,"readtime":0})", bilinmiyor},
        {R"({"readtime":"-"})", bilinmiyor},
        {R"({"readtime":"0001-01-01T00:00:00"})", bilinmiyor},
        {R"({"readtime":"1970-01-01T00:00:00+03:00"})", bilinmiyor},
        {R"({"readtime":"0000-00-00 00:00:00"})", bilinmiyor},
        {R"({"readtime":"01/01/1900"})", bilinmiyor},
        {R"({"readtime":"9999-12-31"})", bilinmiyor},
        {R"({"readtime":"2025-03-04 09:00"})", okundu},
    };
    for (const auto& [oge, beklenen] : durumlar)
        EXPECT_EQ(UetsKutusu::ogeOzeti(json(oge)).durum, beklenen) << oge;
}

TEST(UetsKutusu, ReadsAuthorityAndCaseNumberFromTheSubject)
{
    // The identifier is 2^53 + 1, which a double would round, so it must stay an integer on its
    // way to text. 1741008000000 ms is 13:20 UTC and is shown as 16:20, three hours ahead. The
    // bracket stays in the subject, but the authority loses it and the case number loses its
    // blanks.
    EXPECT_EQ(UetsKutusu::ogeOzeti(json(R"({"messageId":9007199254740993,"inserttime":1741008000000,
        "subject":" İSTANBUL 9. İCRA DAİRESİ [2025 / 7781]","barcode":5001})")),
              (UetsTebligati{u"9007199254740993"_s,
                             u"İSTANBUL 9. İCRA DAİRESİ [2025 / 7781]"_s,
                             {},
                             u"İSTANBUL 9. İCRA DAİRESİ"_s,
                             u"2025/7781"_s,
                             Tur::icra,
                             u"5001"_s,
                             u"03.03.2025 16:20"_s,
                             {},
                             bilinmiyor}));
    EXPECT_EQ(UetsKutusu::ogeOzeti(json(R"({"konu":"ANKARA 3. İŞ MAHKEMESİ"})")).tur, Tur::dava);
    // The subject names no authority here, so merci falls back to the sender.
    const auto noter =
        UetsKutusu::ogeOzeti(json(R"({"subject":"İhtarname","sender":"BEYOĞLU 5. NOTERLİĞİ"})"));
    EXPECT_EQ(noter.tur, Tur::noter);
    EXPECT_EQ(noter.merci, noter.gonderen);
}

TEST(UetsKutusu, WhatIsNoLiveListNeverLooksLikeAnEmptyInbox)
{
    HazirUets uets;
    UetsKutusu kutu(uets, {nullptr, nullptr});
    // Each row must fail rather than yield zero entries: a message beside an empty list, an
    // unknown key in place of the list, a list marked onbellek, an entry without a recognised
    // identifier, and an error answer. One unreadable entry thus rejects the whole list.
    const std::tuple<int, const char*, const char*> hatalar[]{
        {200, R"({"liste":{"message":" Bakım ","items":[]}})", "UETS_HATA: Bakım"},
        {200, R"({"liste":{"baska":[]}})", "YANIT: Yanıt okunamadı."},
        {200, R"({"liste":[],"onbellek":true})", "YANIT: Yanıt okunamadı."},
        {200, R"({"liste":[{"tebligatNo":7,"subject":"Tensip"}]})", "YANIT: Yanıt okunamadı."},
        {503, R"({"ok":false,"code":"K","error":"Yok."})", "K: Yok."},
    };
    for (const auto& [durum, govde, beklenen] : hatalar) {
        uets.liste = {durum, json(govde)};
        EXPECT_EQ(hatasi(kutu.listele(20)).description().toStdString(), beklenen);
    }
    // liste still holds the 503 answer, yet the session state takes precedence over its code K.
    uets.durum = u"EXPIRED"_s;
    EXPECT_EQ(hatasi(kutu.listele(20)).kod, u"UETS_OTURUM_YOK"_s);
    // durum stays EXPIRED, but a readable list is accepted all the same. The message OK beside
    // entries is no error, the numeric id becomes text, and the padded " 450 " becomes a number.
    uets.liste = {200, json(R"({"liste":{"content":[{"id":1}],"message":"OK"},"toplam":" 450 "})")};
    EXPECT_EQ(bekle(kutu.listele(20)), (UetsGelenKutusu{{{.id = u"1"_s}}, 450, {}}));
}

TEST(UetsKutusu, OpensOnlyWithConsentAndPutsEvidenceIntoWords)
{
    HazirUets uets;
    UetsKutusu kutu(uets, {nullptr, nullptr});
    // Without consent the refusal has to come before the port is asked.
    EXPECT_EQ(hatasi(kutu.tebligatAc(u"5"_s, false)).httpDurum, 428);
    EXPECT_EQ(uets.acilan, 0);
    // The prepared detail has two parts: the one without an id is dropped, and the one without a
    // name is called Belge.
    EXPECT_EQ(bekle(kutu.tebligatAc(u"5"_s, true)),
              (UetsTebligatDetayi{{.id = u"5"_s}, {{u"7"_s, u"Belge"_s, 12, {}}}}));
    // 20:59:59Z is 23:59 at three hours ahead. The unknown event X keeps its name, a missing name
    // becomes Olay, and the numbers follow the position in the answer.
    EXPECT_EQ(bekle(kutu.deliller(u"5"_s)),
              (QList<UetsDelilOlayi>{{0, u"5. gün sonunda okunmuş sayıldı"_s, u"08.03.2025 23:59"_s},
                                     {1, u"X"_s, {}},
                                     {2, u"Olay"_s, {}}}));
    // Without a session the notification surely stayed closed, and the text says so. After
    // BELIRSIZ it may have been opened, so nothing is added.
    uets.acilmaz.emplace(u"UETS_OTURUM_YOK"_s, u"Oturum sona ermiş."_s, 409);
    EXPECT_EQ(hatasi(kutu.tebligatAc(u"5"_s, true)).ileti, u"Oturum sona ermiş. Tebligat açılmadı."_s);
    uets.acilmaz.emplace(u"BELIRSIZ"_s, u"Açılmış olabilir."_s, 500);
    EXPECT_EQ(hatasi(kutu.tebligatAc(u"5"_s, true)).ileti, u"Açılmış olabilir."_s);
}

TEST(UetsKutusu, OnlyAnUnfilteredListIsTheInbox)
{
    // Count, sorting and a null status narrow nothing, and folder "1" is the same as no folder.
    // Another folder, a status or a search term makes the list a partial one.
    const std::pair<const char*, bool> suzgecler[]{
        {"{}", true},
        {R"({"folderId":"1","count":300,"sort":"inserttime","order":"desc","status":null})", true},
        {R"({"folderId":2})", false},
        {R"({"folderId":1,"status":"DELIVERY"})", false},
        {R"({"search":"haciz"})", false},
    };
    for (const auto& [suzgec, gelenKutusu] : suzgecler)
        EXPECT_EQ(UetsKutusu::gelenKutusuMu(json(suzgec)), gelenKutusu) << suzgec;
}

// GoogleTest builds a new fixture for each test, so klasor starts empty and no flag carries over.
struct YeniTebligatlar : ::testing::Test, BildirimPortu
{
    Gorev<void> bildir(Bildirim bildirim) override
    {
        // The throw and the wait both come before the text is recorded, so duyurulan holds nothing
        // that failed or is still pending.
        if (bozuk)
            throw hazirDegil();
        if (masaustu)
            co_await *masaustu;
        duyurulan << bildirim.kimlik + u':' + bildirim.govde;
    }
    // With a new watcher each time, as after a restart. An identifier is its day of arrival.
    std::string gor(const QList<int>& gunler, TebligatDurumu durum = okunmadi,
                    std::optional<qint64> toplam = {}, bool enUzun = false)
    {
        QList<UetsTebligati> liste;
        for (const int gun : gunler)
            liste.append({.id = QString::number(gun),
                          .gonderen = u"G"_s,
                          .dosyaNo = u"2025/1"_s,
                          .gonderim = u"%1.03.2025 10:00:00"_s.arg(gun),
                          .durum = durum});
        YeniTebligatIzleyici izleyici(std::make_unique<DosyaGorulenTebligatDeposu>(klasor.path()), *this);
        izleyici.listeGeldi({liste, toplam, {}}, enUzun);
        dondur();
        // Emptied on return, so each call reports its own announcements and not earlier ones.
        return std::exchange(duyurulan, {}).join(u'|').toStdString();
    }

    QTemporaryDir klasor;
    QStringList duyurulan;
    bool bozuk = false;
    std::optional<Bekleyis<void>> masaustu; // answers only then
};

TEST_F(YeniTebligatlar, EachIsAnnouncedOnceAndOldOnesNever)
{
    // Day 99 is no date.
    EXPECT_EQ(gor({10, 9, 99}), "");
    // The first list silently set the starting point. Against it 11 is newer than 10 and is
    // announced, while 1 and 2 are unseen but older, and 99 was already there.
    EXPECT_EQ(gor({1, 2, 9, 10, 11, 99}), "tebligat-11:G · 2025/1");
    EXPECT_EQ(gor({1, 2, 9, 10, 11}), "");
    // 12 is new but already read, so it is passed over and still remembered: further down it is
    // listed as unread and not counted.
    EXPECT_EQ(gor({12, 11}, okundu), "");
    // A failed announcement must not mark its entries as seen. The same list goes in again, and 13
    // to 16 are then announced in one summary.
    bozuk = true;
    EXPECT_EQ(gor({16, 15, 14, 13, 12}), "");
    bozuk = false;
    EXPECT_EQ(gor({16, 15, 14, 13, 12}), "tebligat-yeni:4 yeni tebligat ulaştı.");
    EXPECT_EQ(gor({17, 16}, sayildi), "tebligat-17:G · 2025/1") << "its limit runs already";
}

TEST_F(YeniTebligatlar, AShortListDoesNotHideWhatItLeftOut)
{
    EXPECT_EQ(gor({10}), "");
    // This list does not reach back to the known 10, so something may be missing below 12. The
    // next list shows it: 11 is announced although older than 12, while 9 lies before the starting
    // point.
    EXPECT_EQ(gor({12}), "tebligat-12:G · 2025/1");
    EXPECT_EQ(gor({12, 11, 10, 9}), "tebligat-11:G · 2025/1");
    // Four of 12 entries are listed and none is known, so a count would be a guess. The longer
    // list reaches the known 12, and 15 to 20 make exactly 6.
    EXPECT_EQ(gor({20, 19, 18, 17}, okunmadi, 12), "") << "nobody knows yet how many there are";
    EXPECT_EQ(gor({20, 19, 18, 17, 16, 15, 12, 11, 10, 9}, okunmadi, 12),
              "tebligat-yeni:6 yeni tebligat ulaştı.");
    // enUzun ends the waiting: 4 of 22 are listed with no known one among them, so the text can
    // promise no more than a minimum.
    EXPECT_EQ(gor({30, 29, 28, 27}, okunmadi, 22, true), "tebligat-yeni:En az 4 yeni tebligat ulaştı.")
        << "the service gives no longer list";
}

TEST_F(YeniTebligatlar, AnotherPersonsNotificationWithTheSameIdentifierHidesNone)
{
    // The entries share id 7 and the same minute, so the barcode alone tells them apart.
    const auto gelir = [&](const QStringList& barkodlar) {
        UetsGelenKutusu kutu;
        for (const QString& barkod : barkodlar)
            kutu.tebligatlar.append({.id = u"7"_s, .barkod = barkod, .gonderim = u"07.03.2025 10:00"_s});
        YeniTebligatIzleyici izleyici(std::make_unique<DosyaGorulenTebligatDeposu>(klasor.path()), *this);
        izleyici.listeGeldi(kutu);
        dondur();
        return std::exchange(duyurulan, {}).size();
    };
    EXPECT_EQ(gelir({u"RR1"_s}), 0);
    EXPECT_EQ(gelir({u"RR2"_s}), 1);
    // RR1 was absent from the list before, which must not make it new again.
    EXPECT_EQ(gelir({u"RR1"_s}), 0);
    EXPECT_EQ(gelir({u"RR1"_s, u"RR3"_s}), 1) << "it came in the same minute";
}

TEST_F(YeniTebligatlar, NoneIsAnnouncedToWhoeverComesNext)
{
    gor({1});
    // A copy of the handle is kept, since masaustu is reset before the answer is given through it.
    const auto yanit = masaustu.emplace();
    YeniTebligatIzleyici izleyici(std::make_unique<DosyaGorulenTebligatDeposu>(klasor.path()), *this);
    izleyici.listeGeldi({{{.id = u"2"_s}, {.id = u"3"_s}}, {}, {}});
    dondur();
    GorevKapsami kapsam;
    // Forgetting runs while bildir() cannot get past masaustu. The answer that follows must not
    // lead to a recorded text, and the stored entries must be gone, too.
    kapsam.baslat(izleyici.unut());
    dondur();
    masaustu.reset();
    yanit.coz();
    dondur();
    EXPECT_EQ(duyurulan, QStringList());
    EXPECT_EQ(gor({4}), "") << "a first list again";
}

TEST_F(YeniTebligatlar, TheFirstOneInAnEmptyInboxIsNew)
{
    // An empty list is a first list as well. If it were not remembered, 3 would become the
    // starting point and pass unannounced.
    EXPECT_EQ(gor({}), "");
    EXPECT_EQ(gor({3}, bilinmiyor), "tebligat-3:G · 2025/1");
}

TEST_F(YeniTebligatlar, AnInboxThatCannotBeReadIsNotCalledWatched)
{
    constexpr qint64 ara = 900'000;
    using enum BaglantiDurumu;
    ElleSaat saat;
    HazirUets uets;
    uets.liste = {403, json(R"({"ok":false,"code":"X","error":"Yasak"})")};
    YeniTebligatIzleyici izleyici(std::make_unique<DosyaGorulenTebligatDeposu>(klasor.path()), *this);
    const AkisYazari<BilesenOlayi> oturum;
    auto durumlar = izleyici.durumAkisi(oturum.akis());
    GorevKapsami kapsam;
    kapsam.baslat(izleyici.izle(uets, saat));
    // Lets the loop settle, then moves the clock one interval at a time with a loop run after
    // each, so that due looks can finish. Returns the last state reported since the previous call,
    // or nothing if there was none, because reading drains the stream.
    const auto bak = [&](int kez) {
        dondur();
        for (int i = 0; i < kez; ++i) {
            saat.ilerlet(ara);
            dondur();
        }
        std::optional<BaglantiDurumu> son;
        while (const auto olay = deneme::hazirOlan(durumlar))
            son = olay->durum;
        return son;
    };
    EXPECT_EQ(bak(3), std::nullopt) << "there is no session";
    oturum.yaz({Bilesen::uets, bagli, {}, false});
    // The 403 answer makes the look fail. One failure leaves the state at bagli; the second in a
    // row turns it to kopuk.
    EXPECT_EQ(bak(0), bagli) << "the first look, at once";
    bozuk = true;
    EXPECT_EQ(bak(1), kopuk);
    // The notice could not be delivered, so it is tried again. Across five more failed looks it
    // goes out once, and the state is not reported anew.
    bozuk = false;
    EXPECT_EQ(bak(5), std::nullopt);
    EXPECT_EQ(duyurulan.size(), 1) << duyurulan.join(u'|').toStdString();
    // A list that arrives from outside the watch loop restarts the count of failures, so the next
    // one gives bagli, the one after it kopuk, and a second notice goes out.
    izleyici.listeGeldi({});
    EXPECT_EQ(bak(1), bagli);
    EXPECT_EQ(bak(1), kopuk);
    EXPECT_EQ(duyurulan.size(), 2);
    // After the session closes, three more intervals bring no further notice.
    oturum.yaz({Bilesen::uets, kapali, {}, true});
    EXPECT_EQ(bak(3), kapali);
    EXPECT_EQ(duyurulan.size(), 2);
}

} // namespace
} // namespace kovenar::hizmet
