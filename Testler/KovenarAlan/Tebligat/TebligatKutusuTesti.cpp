/*
 * Checks how live inbox entries and saved records are paired into rows, and what each row then
 * says about state, opening and service. Rows pass through joining, marking and filtering:
 * birlestir pairs the two sides, acilanlariIsaretle and gidenleriIsaretle correct the live side,
 * and suz picks rows by text and filter. State comes from the live side wherever there is one,
 * while dates prefer the saved side. The last tests cover the paging texts and the wording of
 * connection errors.
 */
#include "KovenarAlan/Tebligat/TebligatKutusu.h"

#include "KovenarAlan/Tebligat/TebligatBaglantisi.h"

#include <gtest/gtest.h>

namespace kovenar {
namespace {

using namespace TebligatKutusu;
using enum TebligatDurumu;

// The result is dereferenced unchecked, so pass only literals that isoZamanCoz can read.
qint64 an(QStringView iso)
{
    return *isoZamanCoz(iso);
}

// Writes each row as live identifier, slash, saved identifier, leaving a missing side empty: "3/"
// is live only, "/b" saved only and "1/a" a joined pair.
std::string kimlikler(const QList<TebligatSatiri>& satirlar)
{
    QStringList sonuc;
    for (const auto& s : satirlar)
        sonuc << (s.canli ? s.canli->id : QString()) + u'/' + (s.kayitli ? s.kayitli->id : QString());
    return sonuc.join(u' ').toStdString();
}

// The arrival day is not counted: 3 March plus five gives 8 March, up to 23:59:59 at +03:00. The
// hour of arrival plays no part, so 0:05 and 16:20 end alike, and 28 February 2025 runs over the
// month's end to 5 March.
TEST(TebligatKutusu, ServiceIsTheEndOfTheFifthDayWhetherOrNotItWasOpened)
{
    const auto satir = [](const QString& gelis, TebligatDurumu durum, const QString& acilis = {}) {
        return TebligatSatiri{UetsTebligati{.gonderim = gelis, .okunma = acilis, .durum = durum}, {}};
    };
    const qint64 sekizMart = an(u"2025-03-08T23:59:59+03:00"), dortMart = an(u"2025-03-04T09:00:00+03:00");
    // Each entry holds a row, its expected service time and its expected opening time. An opening
    // counts only if the state is okundu and its text is a usable date: "dün" fails, and so does
    // 02:00 on 1 January 1970, which is not past the epoch at +02:00 or +03:00. An impossible
    // arrival such as 30 February loses the service date but keeps the opening.
    const std::tuple<TebligatSatiri, std::optional<qint64>, std::optional<qint64>> durumlar[]{
        {satir(u" 3.03.2025 0:05 "_s, okunmadi), sekizMart, {}},
        {satir(u"28.02.2025 23:59:59"_s, okunmadi), an(u"2025-03-05T23:59:59+03:00"), {}},
        {satir(u"2025-03-03T16:20+0300"_s, okundu, u"04.03.2025 09:00"_s), sekizMart, dortMart},
        {satir(u"03.03.2025 16:20"_s, okundu, u"dün"_s), sekizMart, {}},
        {satir(u"03.03.2025 16:20"_s, okundu, u"01.01.1970 02:00"_s), sekizMart, {}},
        {satir(u"03.03.2025 16:20"_s, bilinmiyor, u"04.03.2025 09:00"_s), sekizMart, {}},
        {satir(u"30.02.2025 16:20"_s, okundu, u"04.03.2025 09:00"_s), {}, dortMart},
    };
    for (const auto& [s, sayilma, acilma] : durumlar) {
        EXPECT_EQ(s.tebligSayilma(), sayilma) << s.canli->gonderim->toStdString();
        EXPECT_EQ(s.acilma(), acilma) << s.canli->gonderim->toStdString();
    }
}

TEST(TebligatKutusu, TextsAndStateAreTheLiveOnesAndDatesTheSavedOnes)
{
    // The two sides disagree on purpose, so that each expectation shows which one was used. The
    // live merci is blank and must give way to the saved gonderen.
    TebligatSatiri satir{
        UetsTebligati{.konu = u" Karar "_s, .merci = u" "_s, .gonderim = u"01.01.2025 10:00"_s},
        Tebligat{.konu = u"Eski"_s,
                 .gonderen = u"Noter"_s,
                 .dosyaNo = u"2024/123"_s,
                 .tur = u"Dava"_s,
                 .dusme = an(u"2025-03-03T13:20:00Z"),
                 .durum = okundu}};
    EXPECT_EQ(satir.konu(), u"Karar"_s);
    EXPECT_EQ(satir.altBaslik(), u"Noter · 2024/123"_s);
    // The live state wins even when it is unknown and the saved one says okundu.
    EXPECT_EQ(satir.durum(), bilinmiyor);
    EXPECT_EQ(satir.tur(), UetsTebligati::Tur::dava);
    // Counted from the saved dusme, 13:20Z on 3 March, which gives 23:59:59 at +03:00 on 8 March.
    // The live date would have led to 6 January.
    EXPECT_EQ(satir.tebligSayilma(), an(u"2025-03-08T20:59:59Z"));
    // A saved service time is taken as it is and replaces the five-day count.
    satir.kayitli->tebligSayilma = 5;
    EXPECT_EQ(satir.tebligSayilma(), 5);
    EXPECT_EQ(TebligatSatiri().altBaslik(), u"—"_s);
}

TEST(TebligatKutusu, ACopyOfTheInboxLearnsOfOpeningsFromTheServerAlone)
{
    const qint64 dortMart = an(u"2025-03-04T09:00:00+03:00");
    for (const TebligatDurumu eski : {okunmadi, sayildi, bilinmiyor}) {
        for (const auto& okunma : {std::optional(dortMart), std::optional<qint64>()}) {
            const UetsTebligati kopya{
                .gonderim = u"03.03.2025 16:20"_s, .okunma = u"08.03.2025 23:59"_s, .durum = eski};
            // Three rows with the same live copy: one saved as okundu, one saved as sayildi, one
            // without a saved record. Only the first may change.
            QList<TebligatSatiri> satirlar{{kopya, Tebligat{.okunma = okunma, .durum = okundu}},
                                           {kopya, Tebligat{.durum = sayildi}},
                                           {kopya, {}}};
            acilanlariIsaretle(satirlar);
            EXPECT_EQ(satirlar[0].durum(), okundu);
            // The live copy's own okunma, 08.03.2025 23:59, must not come through. If the saved
            // record has no opening time, the row has none either.
            EXPECT_EQ(satirlar[0].acilma(), okunma) << "never a day that nobody has told";
            EXPECT_EQ(satirlar[1].durum(), eski);
            EXPECT_EQ(satirlar[2].durum(), eski);
        }
    }
}

TEST(TebligatKutusu, JoinsByBarcodeThenByIdentifierAndOrdersByArrival)
{
    // The expected orders follow dusme downwards, 9, 5, 3, 1, with the undated record last.
    const QList<Tebligat> kayitli{{.id = u"a"_s, .barkod = u"123456"_s, .dusme = 1},
                                  {.id = u"1"_s, .dusme = 9},
                                  {.id = u"2"_s, .barkod = u"yok"_s, .durum = okundu},
                                  {.id = u"b"_s, .dusme = 5},
                                  {.id = u"3"_s, .barkod = u"77"_s, .dusme = 3}};
    // "RR 123-456 TR" meets the saved "123456" on its digits, so live 1 joins a and not the saved
    // 1. "-" and "yok" hold no digits, which leaves the identifier to join 2 with 2. Barcodes 78
    // and 77 contradict each other, so the two 3s stay apart despite their equal identifiers.
    const QList<UetsTebligati> canli{{.id = u"3"_s, .barkod = u"78"_s, .durum = okunmadi},
                                     {.id = u"1"_s, .barkod = u"RR 123-456 TR"_s},
                                     {.id = u"2"_s, .barkod = u"-"_s, .durum = okundu},
                                     {.id = u"2"_s}};
    EXPECT_EQ(kimlikler(birlestir({}, kayitli)), "/1 /b /3 /a /2");
    // Live 3 has no date but leads because it is okunmadi. Saved 1 gets no row of its own, since
    // it has no barcode and shares its identifier with the live entry already joined to a. The
    // second live 2 adds no row either.
    EXPECT_EQ(kimlikler(birlestir(canli, kayitli)), "3/ /b /3 1/a 2/2")
        << "one that may be unread comes first";
    UetsGelenKutusu kutu{canli, {}, {}};
    EXPECT_EQ(canliBul({{}, kayitli[0]}, kutu), canli[1]);
    // Two live entries carry the identifier 2, and the first is returned.
    EXPECT_EQ(canliBul({{}, kayitli[2]}, kutu), canli[2]);
    EXPECT_EQ(canliBul({{}, kayitli[3]}, kutu), std::nullopt);
    EXPECT_EQ(canliBul({{}, kayitli[4]}, kutu), std::nullopt) << "another notification with this identifier";

    const UetsTebligati eski{.id = u"eski"_s, .durum = okunmadi};
    for (const bool tam : {false, true}) {
        // The inbox holds four entries. A total of 4 makes the list complete, while 5 means that
        // one entry was not delivered.
        kutu.toplam = canli.size() + (tam ? 0 : 1);
        QList<TebligatSatiri> satirlar{
            {eski, {}}, {{}, Tebligat{.id = u"b"_s, .durum = okunmadi}}, {canli[0], {}}};
        gidenleriIsaretle(satirlar, kutu);
        // Absence proves something only in a complete list: there the state drops to bilinmiyor,
        // otherwise okunmadi stays.
        EXPECT_EQ(satirlar[0].durum(), tam ? TebligatDurumu::bilinmiyor : okunmadi);
        EXPECT_EQ(satirlar[1].durum(), satirlar[0].durum());
        EXPECT_EQ(satirlar[2].durum(), okunmadi) << "it is there";
        // With an incomplete list the row's own live copy is still returned, although the inbox
        // does not hold it. With a complete one there is nothing to return.
        EXPECT_EQ(canliBul(satirlar[0], kutu).has_value(), !tam);
    }
}

TEST(TebligatKutusu, AListOfTheNewestIsWholeBackToItsOldestOne)
{
    const auto gelen = [](const QString& id, const QString& an) {
        return UetsTebligati{.id = id, .gonderim = an + u".03.2025 10:00"_s, .durum = okunmadi};
    };
    // Two of 450 entries, dated the 20th and the 10th, so the list can speak only for what arrived
    // after the 10th. The row of the 15th should have been in it, the one of the 10th may share
    // its minute with entries cut off, and the one of the 5th lies outside.
    const UetsGelenKutusu kutu{{gelen(u"1"_s, u"20"_s), gelen(u"2"_s, u"10"_s)}, 450, {}};
    QList<TebligatSatiri> satirlar{
        {gelen(u"3"_s, u"15"_s), {}}, {gelen(u"4"_s, u"10"_s), {}}, {gelen(u"5"_s, u"05"_s), {}}};
    gidenleriIsaretle(satirlar, kutu);
    EXPECT_EQ(satirlar[0].durum(), bilinmiyor) << "it has left the inbox";
    EXPECT_EQ(satirlar[1].durum(), okunmadi) << "it may be cut off";
    EXPECT_EQ(satirlar[2].durum(), okunmadi);
}

TEST(TebligatKutusu, SearchesInTurkishLetterCaseAndPages)
{
    // The first row is read live but unread in its saved record, which shows that the unread
    // filter looks at the live state.
    const QList<TebligatSatiri> satirlar{
        {UetsTebligati{.id = u"1"_s,
                       .konu = u"2025/88 Esas ödeme emri"_s,
                       .merci = u"9. İcra Dairesi"_s,
                       .durum = okundu},
         Tebligat{.durum = okunmadi}},
        {UetsTebligati{.id = u"2"_s, .tur = UetsTebligati::Tur::dava, .barkod = u"777"_s, .durum = okunmadi},
         {}}};
    EXPECT_EQ(kimlikler(suz(satirlar, u" İCRA "_s, TebligatFiltresi::tumu)), "1/");
    EXPECT_EQ(kimlikler(suz(satirlar, u"ICRA"_s, TebligatFiltresi::tumu)), "");
    // "Esas" and its short form "E." must find the same subject.
    for (const QString& konu : {u"2025/88 Esas ödeme emri"_s, u"esas ödeme"_s, u"2025/88 E. ödeme"_s})
        EXPECT_EQ(kimlikler(suz(satirlar, konu, TebligatFiltresi::tumu)), "1/") << konu.toStdString();
    // A query of blanks restricts nothing, so the filter alone decides.
    EXPECT_EQ(kimlikler(suz(satirlar, u"  "_s, TebligatFiltresi::okunmamis)), "2/");
    for (const TebligatDurumu durum : {sayildi, bilinmiyor})
        EXPECT_EQ(suz({{UetsTebligati{.durum = durum}, {}}}, {}, TebligatFiltresi::okunmamis).size(), 1)
            << "never opened, as far as anybody knows";
    EXPECT_EQ(kimlikler(suz(satirlar, u"77"_s, TebligatFiltresi::dava)), "2/");
    EXPECT_EQ(kimlikler(suz(satirlar, u"77"_s, TebligatFiltresi::icra)), "");

    EXPECT_EQ(ListeSayfasi(0, 5, 25).aralikMetni(), u"0 kayıt"_s);
    // Pages count from 1: 57 records at 25 a page put 51 to 57 on page 3. A page past the end
    // falls back to the last one, as page 9 of 50 records becomes 2.
    EXPECT_EQ(ListeSayfasi(57, 3, 25).aralikMetni(), u"51–57 / 57"_s);
    EXPECT_EQ(ListeSayfasi(50, 9, 25).sayfaMetni(), u"Sayfa 2 / 2"_s);
    EXPECT_EQ(toplamNotu(450, 300), u"UETS'te toplam 450 tebligat · en yeni 300 gösteriliyor"_s);
    EXPECT_EQ(toplamNotu(300, 300), std::nullopt);
}

TEST(TebligatKutusu, TellsAPinErrorFromOtherFailures)
{
    for (const QString& ileti : {u"PIN HATALI"_s, u"pin yanlış girildi"_s, u"Sürücü: Ckr_Pin_Locked"_s})
        EXPECT_TRUE(pinHatasiMi({}, ileti, false)) << ileti.toStdString();
    // A message needs both the word PIN and a sign of failure. The code in the first argument does
    // not make up for either.
    for (const QString& ileti : {u"Kart kilitli"_s, u"PIN bekleniyor"_s})
        EXPECT_FALSE(pinHatasiMi(u"ckr_pin_locked"_s, ileti, false)) << ileti.toStdString();
    // The flag alone is enough, without code or message.
    EXPECT_TRUE(pinHatasiMi({}, {}, true));
    EXPECT_TRUE(baglantiAciklamasi({}, u"Red."_s, u"Ağ yok."_s).startsWith(u"Red. “Bağlan”a"));
    // A blank second text gives way to the third, of which at most 240 characters are kept.
    EXPECT_EQ(baglantiAciklamasi({}, u" "_s, QString(300, u'x')).count(u'x'), 240);
}

} // namespace
} // namespace kovenar
