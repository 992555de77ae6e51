/*
 * Drives the download plan as plain data: siradakiIs() names the next job, uygula() books its
 * result, and the time is passed in, so neither clock nor portal is needed. The plan also has to
 * survive being stored as JSON and keep to the request limits. Around it stand the choice of files
 * by scope and the sentences made from the counts.
 */
#include "KovenarAlan/Json/JSONKayit.h"
#include "KovenarHizmetler/Indirme/IndirmeKuyrugu.h"
#include "KovenarHizmetler/Indirme/IndirmeOzeti.h"

#include <gtest/gtest.h>

#include <QDateTime>

using namespace kovenar;
using namespace kovenar::hizmet;
using Durum = IndirmePlani::Durum;
using Is = IndirmePlani::Is::Tur;
using Sonuc = IndirmePlani::Sonuc;

namespace {

IndirmePlani::Dosya dosya(const QString& no, const QString& id = u"id"_s)
{
    return {id, u"1"_s, u"Birim"_s, no};
}

} // namespace

TEST(IndirmePlani, WorksThroughListsFilesAndDocumentsAndCountsEachOnce)
{
    IndirmePlani plan{
        .klasor = u"k-1"_s, .dosyalar = {dosya(u"A"_s)}, .taranacak = QStringList{u"x"_s, u"y"_s}};
    // damga marks the session: a list of documents booked under 1 is out of date for a job asked
    // for under 2.
    const auto adim = [&](Is beklenen, const Sonuc& sonuc, qint64 damga = 1) {
        const auto is = plan.siradakiIs(damga).value();
        EXPECT_EQ(is.tur, beklenen);
        plan.uygula(sonuc, is, 0, damga);
    };
    const Sonuc liste{.tur = Sonuc::Tur::liste, .liste = {{{u"1"_s, u"a"_s}, {u"2"_s, u"b"_s}}, 3, 1}};
    adim(Is::dosyaListesi, {Sonuc::Tur::hata});
    // Files are told apart by their number: A under another id is dropped, as are the one without
    // a number and the second B.
    adim(Is::dosyaListesi,
         {Sonuc::Tur::dosyalar, {dosya(u"A"_s, u"başka"_s), dosya({}), dosya(u"B"_s), dosya(u"B"_s)}});
    EXPECT_EQ(plan.dosyalar, (QList{dosya(u"A"_s), dosya(u"B"_s)}));
    adim(Is::evrakListesi, liste);
    // In another session the list is fetched again.
    adim(Is::evrakListesi, liste, 2);
    adim(Is::belge, {Sonuc::Tur::belgeIndirildi}, 2);
    // The list's two documents and its 3 and 1 make 6. Done are the 3, the 1 and the document just
    // downloaded, so 5. Booking the list twice has not doubled anything.
    EXPECT_EQ(IndirmeOzeti::plandan(plan).metin(), u"Evraklar indiriliyor: 5/6 · 2 dosya kaldı"_s);

    const JSONDegeri kayit = jsonYap(plan);
    EXPECT_EQ(kesinOku<IndirmePlani>(kayit), plan);
    // A plan read back fetches the list again even under the same mark, though the one in memory
    // would go on with a document.
    EXPECT_EQ(IndirmePlani::kayittan(kayit)->siradakiIs(2)->tur, Is::evrakListesi);
    EXPECT_FALSE(IndirmePlani::kayittan(kayit.birlestir({{u"durum"_s, u"uçuyor"_s}})));
    EXPECT_FALSE(IndirmePlani::kayittan(kayit.birlestir({{u"siradaki"_s, -1}})));

    adim(Is::belge, {Sonuc::Tur::hata}, 2);
    adim(Is::evrakListesi, {Sonuc::Tur::hata}, 2);
    EXPECT_FALSE(plan.siradakiIs(2));
    // Pausing a plan that has no job left must not hide that it is finished.
    plan.duraklat();
    EXPECT_EQ(IndirmeOzeti::plandan(plan).metin(), u"Tamamlandı: 1 evrak şifreli arşive indirildi, 2 evrak "
                                                   u"alınamadı, 1 dosyanın evrak listesi alınamadı, "
                                                   u"1 birimin dosya listesi tam alınamadı"_s);
}

TEST(IndirmePlani, KeepsTheGapAndTheHourlyCeiling)
{
    constexpr qint64 simdi = 10'000'000;
    IndirmePlani plan;
    EXPECT_EQ(plan.sonrakiIstek(simdi, 300), simdi);
    plan.istekKaydet(simdi - 3'599'000);
    // With the one that is a second short of an hour old, 599 of 600 are used. A single request
    // may go now, but one that weighs 2 waits 1000 ms until the oldest drops out.
    for (int i = 0; i < 598; ++i)
        plan.istekKaydet(simdi - 5000);
    EXPECT_EQ(plan.sonrakiIstek(simdi, 0), simdi);
    EXPECT_EQ(plan.sonrakiIstek(simdi, 0, 2), simdi + 1000);
    plan.istekKaydet(simdi - 5000);
    EXPECT_EQ(plan.sonrakiIstek(simdi, 0), simdi + 1000);
    plan.istekKaydet(simdi + 1000);
    EXPECT_EQ(plan.istekler.size(), 600);
    plan.istekler.clear();
    // The gap doesn't depend on the list just cleared: last request at +1000, plus 2000, plus the
    // extra 300, gives +3300.
    EXPECT_EQ(plan.sonrakiIstek(simdi + 1500, 300), simdi + 3300);

    // The computer's clock was a year ahead.
    for (int i = 0; i < 600; ++i)
        plan.istekKaydet(simdi + 365 * 86'400'000LL);
    // Stamps from the future must not block for a year, so the wait is cut to the normal gap, and
    // the next booking throws them out.
    EXPECT_EQ(plan.sonrakiIstek(simdi, 0), simdi + 2000);
    plan.istekKaydet(simdi);
    EXPECT_EQ(plan.istekler, QList{simdi});
}

TEST(IndirmeKuyrugu, TakesAScopesFilesFromTheArchiveAndNamesItsLists)
{
    // B stands in an open and a closed list but is taken once, open ones first. Z is left out, as
    // its key lacks the third part.
    const IndirmeKuyrugu::Listeler listeler{{u"1|kapali|tum"_s, {dosya(u"B"_s), dosya(u"C"_s)}},
                                            {u"2|acik|1101"_s, {dosya(u"A"_s), dosya(u"B"_s)}},
                                            {u"1|acik"_s, {dosya(u"Z"_s)}}};
    EXPECT_EQ(IndirmeKuyrugu::kapsamDosyalari(IndirmeKapsami::tumu, listeler),
              (QList{dosya(u"A"_s), dosya(u"B"_s), dosya(u"C"_s)}));
    EXPECT_EQ(IndirmeKuyrugu::kapsamDosyalari(IndirmeKapsami::kapali, listeler),
              (QList{dosya(u"B"_s), dosya(u"C"_s)}));
    const QStringList adlar = IndirmeKuyrugu::listeAnahtarlari(IndirmeKapsami::tumu);
    EXPECT_EQ(adlar.size(), 52);
    EXPECT_EQ(adlar.first(), u"1|acik|0920"_s);
    EXPECT_EQ(adlar.mid(26), IndirmeKuyrugu::listeAnahtarlari(IndirmeKapsami::kapali));
}

TEST(IndirmeOzeti, SaysWhereTheWorkStands)
{
    const QString bas = u"Arşivde 1.234 açık, 56 kapalı dosya"_s;
    // A fourth number above zero makes the fifth a lower limit: 3 and 7 give "en az 7", while 3
    // and 0 claim nothing.
    const std::pair<IndirmeTahmini, QString> tahminler[] = {
        {{0, 0, 5, 0, 5}, u"Arşivde dosya listesi yok; dosyalar önce UYAP'tan alınır."_s},
        {{1234, 56, 10, 0, 0}, bas + u"; bu dosyaların evrakları indirilmiş"_s},
        {{1234, 56, 10, 0, 7}, bas + u"; ~7 evrak indirilmemiş"_s},
        {{1234, 56, 10, 3, 7}, bas + u"; en az 7 evrak indirilmemiş"_s},
        {{1234, 56, 10, 3, 0}, bas},
        {{1234, 56, 10, 10, 0}, bas}};
    for (const auto& [tahmin, metin] : tahminler)
        EXPECT_EQ(tahmin.metin(), metin);

    const std::pair<IndirmeOzeti, QString> ozetler[] = {
        {{Durum::calisiyor, 1500, 20000, 42}, u"Evraklar indiriliyor: 1.500/20.000 · 42 dosya kaldı"_s},
        {{.tarama = {{3, 40}}}, u"Dosyalar UYAP'tan alınıyor: dosya listesi 3/40 birim"_s},
        {{.durum = Durum::sinirBekliyor, .sebep = u"KOTA"_s},
         u"UYAP sınırı (KOTA) — birazdan yeniden denenecek: 0/0 · 0 dosya kaldı"_s},
        {{.durum = Durum::tempoBekliyor, .bekleBitis = 1'767'265'500'000},
         u"Arka plan sınırı — 14:05'te sürecek: 0/0 · 0 dosya kaldı"_s}};
    for (const auto& [ozet, metin] : ozetler)
        EXPECT_EQ(ozet.metin(), metin);
    // The ending follows the last number spoken: the minutes, or the hour when they are 00. The
    // instant below is midnight in the time zone of the texts, so 50'700'000 ms later is 14:05.
    for (const QString& saat :
         u"14:30'da 14:40'ta 14:16'da 14:27'de 14:00'te 10:00'da 00:00'da"_s.split(u' ')) {
        const qint64 an = 1'767'214'800'000 + QTime::fromString(saat.left(5)).msecsSinceStartOfDay();
        EXPECT_EQ(IndirmeOzeti{.bekleBitis = an}.beklemeMetni(), saat);
    }
}
