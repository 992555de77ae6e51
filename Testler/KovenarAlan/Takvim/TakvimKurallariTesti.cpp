// All of it on a computer west of UTC, whose clocks change on 9 March 2025.
#include "KovenarAlan/Takvim/EtkinlikFormu.h"
#include "KovenarAlan/Takvim/GunAnahtari.h"
#include "KovenarAlan/Takvim/OrnekGunleri.h"
#include "KovenarAlan/Takvim/TakvimParcasi.h"
#include "Testler/Ciftler/BaskaDilim.h"

#include <gtest/gtest.h>

using namespace kovenar;

namespace {

using G = TakvimGorunumu;
using F = EtkinlikFormu;

// GoogleTest builds a new fixture for each test, so dilim_ is in place before the body runs and is
// gone after it. A test here that used TEST instead of TEST_F would run in the machine's own zone.
class TakvimKurallari : public testing::Test
{
    deneme::BaskaDilim dilim_;
};

// "02 22:00", of March 2025 in Turkey.
qint64 an(const char* gunVeSaat)
{
    // The text must be a two-digit day, a space and HH:MM, because the result is dereferenced
    // without a check. "02 22:00" becomes 2025-03-02T22:00:00+03:00, which is 19:00 UTC.
    return *isoZamanCoz(u"2025-03-%1:00+03:00"_s.arg(QString::fromLatin1(gunVeSaat).replace(u' ', u'T')));
}

TakvimOrnegi ornek(const char* bas, const char* son, bool tumGun = false, const QString& baslik = {})
{
    // Sets the instants alone and leaves the date fields empty. For an all-day event the end is
    // the midnight after its last day, so "02 00:00" to "04 00:00" covers the 2nd and 3rd.
    return {.baslik = baslik, .tumGun = tumGun, .baslangic = an(bas), .bitis = an(son)};
}

F form()
{
    // The hours come from yeniden, and later tests count on 10:00 to 11:00. The blanks around the
    // title are there to be trimmed.
    F f = F::yeniden({u"2025-03-12"_s}, u"k"_s);
    f.baslik = u" Duruşma\n"_s;
    return f;
}

EtkinlikGirdisi girdisi(const F& f)
{
    // If the form is refused, std::get throws and the test fails there.
    return std::get<EtkinlikGirdisi>(f.girdiyeCevir());
}

TEST_F(TakvimKurallari, GunHesabiDilimdenBagimsizdir)
{
    // Impossible days roll over, 30 February becoming 2 March, and text of another shape gives
    // 1970-01-01. A month step stops at the month's last day, but the list view steps 30 days, so
    // 31 March goes back to 1 March. The month grid starts on a Monday; September 2025 starts on
    // one and still runs to 12 October, six full weeks. Midnight of 10 March is 21:00 UTC on the
    // 9th, whatever the computer's zone.
    const std::pair<QString, const char*> durumlar[] = {
        {gunEkle(u"2025-03-09", 1), "2025-03-10"},
        {gunEkle(u"2024-12-31", 1), "2025-01-01"},
        {gunEkle(u"2025-03-01", -1), "2025-02-28"},
        {gunEkle(u"2025-02-30", 0), "2025-03-02"},
        {gunEkle(u"2025/03/09", 0), "1970-01-01"},
        {ayEkle(u"2024-01-31", 1), "2024-02-29"},
        {haftaBasi(u"2025-03-09"), "2025-03-03"},
        {haftaBasi(u"2025-03-03"), "2025-03-03"},
        {odagiKaydir(u"2025-03-31", G::ay, -1), "2025-02-28"},
        {odagiKaydir(u"2025-03-31", G::liste, -1), "2025-03-01"},
        {odagiKaydir(u"2025-03-31", G::hafta, 1), "2025-04-07"},
        {gorunumGunleri(u"2025-03-31", G::ay).first(), "2025-02-24"},
        {gorunumGunleri(u"2025-09-15", G::ay).last(), "2025-10-12"},
        {yerelGunAnahtari(an("10 01:30")), "2025-03-10"},
        {isoZamanYaz(yerelGunTarihi(u"2025-03-10")), "2025-03-09T21:00:00.000Z"},
        {isoZamanYaz(F::zaman(u"2025-03-09", u"02:30")), "2025-03-08T23:30:00.000Z"},
        {aralikBasligi(u"2025-03-09", G::gun), "9 Mart 2025 Pazar"},
        {aralikBasligi(u"2025-03-05", G::hafta), "3–9 Mart 2025"},
        {aralikBasligi(u"2026-01-01", G::hafta), "29 Aralık – 4 Ocak 2026"},
        {aralikBasligi(u"2025-03-09", G::ay), "Mart 2025"},
        {aralikBasligi(u"2025-03-09", G::liste), "9 Mart – 8 Nisan 2025"},
        {gunBasligi(u"2025-13-01"), "1 Ocak 2026 Perşembe"}};
    for (const auto& [sonuc, beklenen] : durumlar)
        EXPECT_EQ(sonuc.toStdString(), beklenen);
    for (const auto* gecerli : {u"2024-02-29", u"1900-01-01", u"2200-12-31"})
        EXPECT_TRUE(gunAnahtariGecerli(gecerli));
    // Stricter than gunEkle, which accepts 30 February: a key needs zero padding, a real date and
    // a year from 1900 to 2200, with nothing after it.
    for (const auto* gecersiz : {u"2025-2-9", u"1899-12-31", u"2201-01-01", u"2025-02-29", u"",
                                 u"2025-03-09\n", u"99999999999-99999999999-99999999999"})
        EXPECT_FALSE(gunAnahtariGecerli(gecersiz)) << qPrintable(QString::fromUtf16(gecersiz));
}

TEST_F(TakvimKurallari, YazilanYalnizTamsaOkunur)
{
    QStringList gunler, saatler;
    // The closing bar adds an empty entry, which must also be refused. 1122025 is refused because
    // seven digits could be 1.12.2025 or 11.2.2025, whereas three digits of time are read as one
    // for the hour and two for the minutes, 130 giving 01:30.
    for (const QString& metin :
         u"9.3.2025|09032025| 09/03/2025|9.3.25|090325|1122025|30.02.2025|"_s.split(u'|'))
        gunler << yazilanGun(metin).value_or(u"-"_s);
    for (const QString& metin : u"9|930|0930|23.59|130|9:3|24|12:60|"_s.split(u'|'))
        saatler << yazilanSaat(metin).value_or(u"-"_s);
    EXPECT_EQ(gunler.join(u' ').toStdString(), "2025-03-09 2025-03-09 2025-03-09 2025-03-09 - - - -");
    EXPECT_EQ(saatler.join(u' ').toStdString(), "09:00 09:30 09:30 23:59 01:30 - - - -");
}

TEST_F(TakvimKurallari, OrnekDokunduguGunlerdeDurur)
{
    // The instants say 1 March while the dates say 20 February to 4 March. The dates must win, and
    // their last day is included, unlike an end given as an instant.
    TakvimOrnegi tarihli = ornek("01 00:00", "01 00:00", true);
    tarihli.baslangicTarih = u"2025-02-20"_s;
    tarihli.bitisTarih = u"2025-03-04"_s;
    // Texts for 2, 3 and 4 March, with "-" where the event is absent. An event ending at midnight
    // does not touch the new day, but one with no length, or with its end before its start, still
    // stands on its starting day. The day it ends on shows "…" and the end.
    const std::pair<TakvimOrnegi, const char*> durumlar[] = {
        {ornek("02 00:00", "04 00:00", true), "Tüm gün|Tüm gün|-"},
        {tarihli, "Tüm gün|Tüm gün|Tüm gün"},
        {ornek("02 22:00", "03 01:00"), "22:00–01:00|… 01:00|-"},
        {ornek("02 10:00", "03 00:00"), "10:00–00:00|-|-"},
        {ornek("03 00:00", "03 00:00"), "-|00:00–00:00|-"},
        {ornek("03 23:59", "03 00:00"), "-|23:59–00:00|-"},
        {ornek("04 23:59", "09 08:00"), "-|-|23:59–08:00"},
        {ornek("05 00:00", "05 01:00"), "-|-|-"}};
    for (const auto& [o, beklenen] : durumlar) {
        QStringList gunler;
        // The joined text depends on gunlereDagit returning an entry for each day asked for, empty
        // ones included and in the order given. gundeMi has to agree with it day by day.
        for (const auto& [gun, ornekler] :
             gunlereDagit({o}, {u"2025-03-02"_s, u"2025-03-03"_s, u"2025-03-04"_s})) {
            gunler << (ornekler.isEmpty() ? u"-"_s : ornekSaatMetni(o, gun));
            EXPECT_EQ(gundeMi(o, gun), !ornekler.isEmpty());
        }
        EXPECT_EQ(gunler.join(u'|').toStdString(), beklenen);
    }
}

TEST_F(TakvimKurallari, CiptekiDurusmaDosyasiylaBaslar)
{
    // Only the hearing's prefix gives way to the case number; an inspection keeps its whole title.
    EXPECT_EQ(cipBasligi({.baslik = u"Duruşma — 2025/412"_s}), u"2025/412"_s);
    EXPECT_EQ(cipBasligi({.baslik = u"Keşif — 2025/77"_s}), u"Keşif — 2025/77"_s);
}

TEST_F(TakvimKurallari, TumGunOlanlarOnceSonraSaatSonraTurkceAd)
{
    // The all-day events begin a day later and still come first. Ç before D needs Turkish
    // collation, since by code point Ç would follow D.
    QList ornekler{ornek("02 10:00", "02 11:00", false, u"A"_s), ornek("02 09:00", "02 11:00", false, u"B"_s),
                   ornek("03 00:00", "04 00:00", true, u"Duruşma"_s),
                   ornek("03 00:00", "04 00:00", true, u"Çağrı"_s)};
    ornekleriSirala(ornekler);
    QString sira;
    for (const auto& o : ornekler)
        sira += o.baslik[0];
    EXPECT_EQ(sira, u"ÇDBA"_s);
}

// Places are in minutes from midnight, clipped to 3 March. In the first case the 10:00 event takes
// column 0 again, as the 09:00 one has ended, and the whole overlapping chain shares a count of 2;
// the 11:00 event starts a new group. At equal starts the longer event goes first. Heights are at
// least 20, so 09:00–09:10 reaches 560 and overlaps 09:15 at 555, and 23:50 moves up from 1430 to
// 1420 to fit within 1440. All-day events are left out.
TEST_F(TakvimKurallari, CakisanlarYanYanaDizilir)
{
    // Top + height : column / columns
    const std::pair<QList<TakvimOrnegi>, const char*> durumlar[] = {
        {{ornek("03 11:00", "03 11:30"), ornek("03 09:30", "03 10:30"), ornek("03 09:00", "03 10:00"),
          ornek("03 10:00", "03 11:00")},
         "540+60:0/2 570+60:1/2 600+60:0/2 660+30:0/1"},
        {{ornek("03 09:00", "03 10:00"), ornek("03 09:15", "03 11:00"), ornek("03 09:30", "03 11:00"),
          ornek("03 10:00", "03 10:30")},
         "540+60:0/3 555+105:1/3 570+90:2/3 600+30:0/3"},
        {{ornek("03 09:00", "03 09:30"), ornek("03 09:00", "03 10:00")}, "540+60:0/2 540+30:1/2"},
        {{ornek("03 09:00", "03 09:10"), ornek("03 09:15", "03 09:30")}, "540+20:0/2 555+20:1/2"},
        {{ornek("02 22:00", "03 02:00"), ornek("03 23:50", "04 02:00")}, "0+120:0/1 1420+20:0/1"},
        {{ornek("03 23:59", "03 23:59"), ornek("03 23:59", "04 00:59")}, "1420+20:0/2 1420+20:1/2"},
        {{ornek("01 22:00", "05 02:00"), ornek("03 00:00", "04 00:00", true), ornek("04 00:00", "04 00:00")},
         "0+1440:0/1"}};
    for (const auto& [ornekler, beklenen] : durumlar) {
        QStringList yerler;
        for (const auto& p : gunSutunuYerlestir(ornekler, u"2025-03-03"))
            yerler << u"%1+%2:%3/%4"_s.arg(p.ust).arg(p.boy).arg(p.sutun).arg(p.sutunSayisi);
        EXPECT_EQ(yerler.join(u' ').toStdString(), beklenen);
    }
}

TEST_F(TakvimKurallari, SuruklemeVeBaslangicBitisiBelirler)
{
    const auto zamanlar = [](const F& f) {
        return u"%1 %2 %3 %4"_s.arg(f.basT.mid(8), f.basS, f.bitT.mid(8), f.bitS).toStdString();
    };
    const auto surukle = [](int bas, int son) {
        return F::yeniden(YeniEtkinlik::surukleyerek(u"2025-03-10"_s, bas, son), {});
    };
    // A click without movement gives an hour, cut off at midnight. Dragging upwards swaps the ends
    // and includes the quarter touched last: 855 is 14:15, so 13:00 to 14:30. A form opened at
    // 23:30 without a drag ends at 23:59 on the same day instead.
    EXPECT_EQ(zamanlar(surukle(540, 540)), "10 09:00 10 10:00");
    EXPECT_EQ(zamanlar(surukle(855, 780)), "10 13:00 10 14:30");
    EXPECT_EQ(zamanlar(surukle(1395, 1395)), "10 23:15 11 00:00");
    EXPECT_EQ(zamanlar(F::yeniden({u"2025-03-10"_s, u"23:30"_s}, {})), "10 23:30 10 23:59");

    // Moving the start carries the length along: two and a half hours from 22:30 end at 01:00 the
    // next day.
    F f = F::etkinlikten({.baslangic = an("10 23:00"), .bitis = an("11 01:30")});
    f.baslangicAyarla(u"2025-03-12"_s, u"22:30"_s);
    EXPECT_EQ(zamanlar(f), "12 22:30 13 01:00");
    // An end already before the start counts as no length, so both land on 08:00.
    f.bitT = u"2025-03-01"_s;
    f.baslangicAyarla(f.basT, u"08:00"_s);
    EXPECT_EQ(zamanlar(f), "12 08:00 12 08:00");
    // The end instant of the 13th means a last day of the 12th, so moving three days to the 20th
    // ends on the 22nd.
    f = F::etkinlikten({.tumGun = true, .baslangic = an("10 00:00"), .bitis = an("13 00:00")});
    f.baslangicAyarla(u"2025-03-20"_s, f.basS);
    // With hours that leave it its last day, should it stop being all-day.
    EXPECT_EQ(zamanlar(f), "20 10:00 22 11:00");
    // An occurrence of a series gives its day alone.
    f = F::etkinlikten({.baslangic = an("03 23:00"), .bitis = an("04 01:30")}, u"2025-03-17"_s);
    EXPECT_EQ(zamanlar(f), "17 23:00 18 01:30");
}

TEST_F(TakvimKurallari, FormIlkBozukKuraliSoyler)
{
    using Boz = void (*)(F&);
    // Each fault is added to those above it, and is told before them.
    const std::pair<Boz, const char*> durumlar[] = {
        {[](F& f) { f.url = u"javascript://https://"_s; }, "Bağlantı http:// ya da https:// ile başlamalı."},
        {[](F& f) {
             // The repeat ends on the 11th, one day before the 12th that form() starts on.
             std::tie(f.siklik, f.bitisTur, f.tekrarBitis) =
                 std::tuple(TekrarSikligi::gun, F::BitisTuru::tarih, u"2025-03-11"_s);
         },
         "Tekrar bitiş tarihi başlangıçtan önce olamaz."},
        {[](F& f) { f.tekrarBitis.clear(); }, "Tekrarın bitiş tarihini girin."},
        {[](F& f) { f.bitS = u"09:59"_s; }, "Bitiş zamanı başlangıçtan önce olamaz."},
        {[](F& f) { f.basS = u"24:00"_s; }, "Saatleri SS:DD biçiminde girin."},
        {[](F& f) { std::tie(f.tumGun, f.bitT) = std::tuple(true, u"2025-03-11"_s); },
         "Bitiş tarihi başlangıçtan önce olamaz."},
        {[](F& f) { f.basT = u"2025-02-30"_s; }, "Tarihleri kontrol edin."},
        {[](F& f) { f.baslik = u" \n"_s; }, "Başlık boş olamaz."}};
    // One form goes through the whole table without being reset, so the rows cannot be reordered
    // freely. Read from the bottom up, they give the order of the checks, starting with the title.
    F f = form();
    for (const auto& [boz, ileti] : durumlar) {
        boz(f);
        EXPECT_EQ(std::get<EtkinlikFormHatasi>(f.girdiyeCevir()).ileti.toStdString(), ileti);
    }
}

TEST_F(TakvimKurallari, FormGosterdiginiGonderir)
{
    F f = form();
    // Blank, non-numeric and repeated reminders are dropped and the rest keep their order, leaving
    // 30 and 0.
    f.hat = QStringList{{}, u"30"_s, u"abc"_s, u"30"_s, u"0"_s};
    f.konum = u"  "_s;
    f.url = u" HTTPS://ornek.example "_s;
    f.siklik = TekrarSikligi::hafta;
    // 12 March is a Wednesday, day 3, and toggling the start's own weekday still leaves it chosen.
    f.gunDegistir(3);
    EXPECT_EQ(girdisi(f), (EtkinlikGirdisi{.takvimId = u"k"_s,
                                           .baslik = u"Duruşma"_s,
                                           .baslangic = an("12 10:00"),
                                           .bitis = an("12 11:00"),
                                           .tekrar = TakvimTekrari{.gunler = QList<qint64>{3}},
                                           .hatirlatmalar = {30, 0},
                                           .url = u"HTTPS://ornek.example"_s}));
    f.gunDegistir(1);
    // Values entered on the form are capped at 99 and 999, in the summary and in what is sent
    // alike. The imported rule below goes back with its 180 and 5000 unchanged.
    std::tie(f.aralik, f.adet, f.bitisTur) = std::tuple(180, 5000, F::BitisTuru::adet);
    EXPECT_EQ(f.tekrarOzeti(), u"Her 99 haftada bir: Pzt, Çar · 999 kez"_s);
    EXPECT_EQ(girdisi(f).tekrar, (TakvimTekrari{.aralik = 99, .gunler = QList<qint64>{1, 3}, .adet = 999}));
    const TakvimTekrari kayitli{.siklik = TekrarSikligi::gun, .aralik = 180, .adet = 5000};
    const TakvimEtkinligi ithal{.takvimId = u"k"_s, .baslik = u"Haciz yenileme"_s, .tekrar = kayitli};
    EXPECT_EQ(girdisi(F::etkinlikten(ithal)).tekrar, kayitli);

    // The start's weekday moves with the start, also over a day that was chosen.
    for (const auto& [gun, beklenen] : {std::pair(u"2025-03-11"_s, QList<qint64>{1, 2}),
                                        {u"2025-03-10"_s, {1}},
                                        {u"2025-03-14"_s, {1, 5}}}) {
        // Each pass starts from the last one's days. Wednesday moves to Tuesday, giving 1 and 2,
        // then merges into the chosen Monday; going on to Friday must leave that Monday behind,
        // giving 1 and 5.
        f.baslangicAyarla(gun, f.basS);
        EXPECT_EQ(f.seciliGunler(), beklenen) << gun.toStdString();
    }
    std::tie(f.tumGun, f.siklik, f.aralik, f.bitisTur) =
        std::tuple(true, TekrarSikligi::ay, 0, F::BitisTuru::tarih);
    // The assignment inside the call makes the repeat end on its own starting day, which is
    // allowed. The unpadded "9:00" does no harm because an all-day event sends no hours.
    f.baslangicAyarla(f.tekrarBitis = u"2025-03-31"_s, u"9:00"_s);
    EXPECT_EQ(f.tekrarOzeti(),
              u"Her ay (31. günü olmayan aylar atlanır) · 31 Mart 2025 Pazartesi tarihine kadar"_s);
    const EtkinlikGirdisi girdi = girdisi(f);
    // An interval of 0 counts as 1, and the weekdays and the count left from before are not sent
    // with a monthly rule that ends on a date.
    EXPECT_EQ(girdi.tekrar, (TakvimTekrari{.siklik = TekrarSikligi::ay, .bitisTarih = f.basT}));
    EXPECT_TRUE(girdi.baslangicTarih == f.basT && girdi.bitisTarih == f.basT && !girdi.baslangic &&
                !girdi.bitis);

    QStringList etiketler;
    // The label uses the largest unit that divides evenly: 180 minutes are 3 hours, but 90 stay
    // minutes.
    for (const int dakika : {0, 90, 180, 4320, 10080})
        etiketler << hatirlatmaEtiketi(dakika);
    EXPECT_EQ(etiketler.join(u'|'), u"Etkinlik anında|90 dakika önce|3 saat önce|3 gün önce|1 hafta önce"_s);
}

} // namespace
