/*
 * Exercises the guards between the program and the portal: which addresses and endpoint paths are
 * accepted, how long to rest after an error, when an automatic log-in may be tried, how many
 * background requests pass in an hour, and how answers are cached. Time is milliseconds, either
 * passed in as an argument or taken from a clock that the test moves by hand, so limits are
 * checked to the millisecond. What has to outlive a restart goes through an in-memory store, which
 * the tests read back, corrupt or inspect. Several cases move the clock backwards, since stored
 * times may then lie in the future.
 */
#include "Deneme/Dongu.h"
#include "KovenarAlan/Hesap/KartPini.h"
#include "KovenarTemel/Zaman/IsoZaman.h"
#include "KovenarUyap/Avukat/UcTarifi.h"
#include "KovenarUyap/Avukat/UyapAdres.h"
#include "KovenarUyap/Avukat/UyapOnbellegi.h"
#include "KovenarUyap/Koruma/AracDurumDosyasi.h"
#include "KovenarUyap/Koruma/Tempo.h"
#include "Testler/Ciftler/BellekDeposu.h"
#include "Testler/Ciftler/ElleSaat.h"

#include <gtest/gtest.h>

using namespace kovenar;
using namespace kovenar::uyap;
using deneme::bekle;
using deneme::dondur;

namespace {

constexpr qint64 dakika = 60'000;
constexpr qint64 saat = 60 * dakika;
constexpr qint64 gun = 24 * saat;
// The cache test's stored "tahsilat" entry is stamped one second before this, so it starts out
// fresh.
constexpr qint64 simdi = 1'760'000'000'000;

PortalAdresleri adresler(const QString& uyap)
{
    // Stands in for the environment. A null argument means that the variable is not set at all;
    // any other value is handed over as the setting.
    return PortalAdresleri::ortamdan([&](const char* ad) -> std::optional<QString> {
        return QByteArrayView(ad) == "TZ_UYAP_KOKU" && !uyap.isNull() ? std::optional(uyap) : std::nullopt;
    });
}

} // namespace

TEST(PortalAdresleri, yanlisAyarGercekPortalaGoturmez)
{
    // A setting that is not a bare origin gives port 1 of the local machine, not the real portal.
    // Plain http passes for the loopback address but not for a named host; a user name, a path or
    // a missing scheme is refused too. A trailing slash is merely dropped.
    const struct
    {
        QString ayar;
        QString koken;
    } ornekler[] = {
        {u"http://127.0.0.1:5001/"_s, u"http://127.0.0.1:5001"_s},
        {u"https://ornek.invalid"_s, u"https://ornek.invalid"_s},
        {u""_s, u"http://127.0.0.1:1"_s},
        {u"http://ornek.invalid"_s, u"http://127.0.0.1:1"_s},
        {u"https://a:b@ornek.invalid"_s, u"http://127.0.0.1:1"_s},
        {u"https://ornek.invalid/yol"_s, u"http://127.0.0.1:1"_s},
        {u"127.0.0.1:5001"_s, u"http://127.0.0.1:1"_s},
    };
    for (const auto& o : ornekler) {
        const auto adres = adresler(o.ayar);
        EXPECT_EQ(adres.uyap, o.koken) << o.ayar.toStdString();
        // A refused setting still counts as one, so the address is not mistaken for the default.
        EXPECT_TRUE(adres.uyapAyarli);
    }
}

TEST(UyapAdres, yalnizPortalinAdresleriniTanir)
{
    UyapAdres adres(adresler({}));
    const QString ilk = adres.guncel();
    // The portal check wants https, no user name, and a host below uyap.gov.tr matched at a dot,
    // so "sahteuyap.gov.tr" fails. The lawyer check is narrower: another host or port 8443 passes
    // the first but not the second.
    const struct
    {
        QString url;
        bool portal;
        bool avukat;
    } ornekler[] = {
        {u"https://avukat.uyap.gov.tr/x"_s, true, true},
        {u"https://AVUKATbeta.UYAP.gov.tr/"_s, true, true},
        {u"https://vatandas.uyap.gov.tr/"_s, true, false},
        {u"https://avukat.uyap.gov.tr:8443/"_s, true, false},
        {u"http://avukat.uyap.gov.tr/"_s, false, false},
        {u"https://a@avukat.uyap.gov.tr/"_s, false, false},
        {u"https://avukat.uyap.gov.tr.ornek.invalid/"_s, false, false},
        {u"https://sahteuyap.gov.tr/"_s, false, false},
    };
    for (const auto& o : ornekler) {
        EXPECT_EQ(adres.uyapAdresiMi(QUrl(o.url)), o.portal) << o.url.toStdString();
        EXPECT_EQ(adres.avukatKokeni(QUrl(o.url)).has_value(), o.avukat) << o.url.toStdString();
    }
    // Only the origin is kept, without path or query. The former address moves to the others, and
    // a portal address that is not a lawyer's is turned down.
    EXPECT_TRUE(adres.guncelle(QUrl(u"https://avukatbeta.uyap.gov.tr/giris?a=1"_s)));
    EXPECT_EQ(adres.guncel(), u"https://avukatbeta.uyap.gov.tr"_s);
    EXPECT_EQ(adres.digerleri(), QStringList(ilk));
    EXPECT_FALSE(adres.guncelle(QUrl(u"https://vatandas.uyap.gov.tr"_s)));

    const UyapAdres ayarli(adresler(u"http://127.0.0.1:5001"_s));
    EXPECT_TRUE(ayarli.digerleri().isEmpty());
    EXPECT_TRUE(ayarli.uyapAdresiMi(QUrl(u"http://127.0.0.1:5001/x"_s)));
    // The whole origin is compared: 5001 is a prefix of 50010, yet the port differs.
    EXPECT_FALSE(ayarli.uyapAdresiMi(QUrl(u"http://127.0.0.1:50010/x"_s)));
    EXPECT_FALSE(ayarli.uyapAdresiMi(QUrl(ilk)));
}

TEST(UcTarifi, kullanilamayanYollariAtar)
{
    const auto oku = [](const char* metin) { return UcTarifi::coz(UyapJSON::oku(metin)); };
    // No path here is usable, so there is no description at all: "//" would name another host, and
    // "..", a missing slash, a number and a space are refused as well.
    EXPECT_FALSE(oku(R"({"ep":{"a":"//ornek.invalid/x","b":"/a/../b","c":"x","d":5,"e":"/a b"}})"));
    EXPECT_FALSE(oku("[]"));
    // One good path is enough to keep the rest. The bad ones are dropped singly, both {suffix}
    // marks are filled in, and the download path loses its query.
    const auto tarif = oku(R"({"ep":{"a":"/a.ajx","b":"//x","evrakIndir":"/indir.uyap?x=1"},
        "malSablon":"/m/{suffix}/{suffix}","mal":{"egm":"e","kotu":"../x"},"surum":[1],"baska":1})");
    ASSERT_TRUE(tarif);
    EXPECT_EQ(tarif->yol(u"a"_s), u"/a.ajx"_s);
    EXPECT_EQ(tarif->yol(u"b"_s), u"undefined"_s);
    EXPECT_EQ(tarif->malYolu(u"egm"_s), u"/m/e/e"_s);
    EXPECT_FALSE(tarif->malYolu(u"kotu"_s));
    EXPECT_EQ(tarif->indirmeYolu(), u"/indir.uyap"_s);
    EXPECT_EQ(UcTarifi().indirmeYolu(), u"/download_document_brd.uyap"_s);
    EXPECT_EQ(UcTarifi::coz(tarif->jsonDegeri()), tarif);
}

TEST(Soguma, robotDenetimleriArttikcaUzar)
{
    Soguma s;
    EXPECT_FALSE(s.uygula(u"OTURUM"_s, simdi));
    EXPECT_TRUE(s.uygula(u"ROBOT"_s, simdi));
    EXPECT_EQ(s.bitis, simdi + 30 * dakika);
    // The rest is still running, so the series stays at 1, but the 30 minutes count anew from this
    // moment: 1 + 30 = 31.
    s.uygula(u"ROBOT"_s, simdi + dakika); // the same check once more
    EXPECT_EQ(s.robotSeri, 1);
    EXPECT_EQ(s.bitis, simdi + 31 * dakika);
    const qint64 sonra = simdi + 2 * saat;
    EXPECT_FALSE(s.aktifMi(sonra));
    // The first rest is over, so this is a second check in the series and the rest doubles to an
    // hour.
    s.uygula(u"ROBOT"_s, sonra);
    EXPECT_EQ(s.bitis, sonra + saat);
    // A shorter rest does not replace the longer one.
    EXPECT_FALSE(s.uygula(u"BAKIM"_s, sonra));
    EXPECT_EQ(s.kod, u"ROBOT"_s);

    EXPECT_EQ(Soguma(s.kayit()), s);
    Soguma kota;
    kota.uygula(u"KOTA"_s, simdi);
    EXPECT_TRUE(kota.aktifMi(simdi - 2'000)) << "the clock was put right by two seconds";
    // A rest that would begin two days in the future is not believed; otherwise a wrong clock
    // could block her for days.
    EXPECT_FALSE(s.aktifMi(sonra - 2 * gun)) << "the clock was set back";
    // Two days after the last check the series starts again at 1.
    s.uygula(u"ROBOT"_s, sonra + 2 * gun);
    EXPECT_EQ(s.robotSeri, 1);
    // Nineteen more checks, each just as the previous rest ends. The series stops at 10 and the
    // rest at one day.
    for (int i = 1; i < 20; ++i)
        s.uygula(u"ROBOT"_s, s.bitis);
    EXPECT_EQ(s.robotSeri, 10);
    EXPECT_EQ(s.bitis - s.robotSon, gun);
}

TEST(OtoBaglanDurumu, basarisizlikUzadikcaBekler)
{
    OtoBaglanDurumu d;
    qint64 an = simdi;
    // Minutes to wait after each failure in a row; the fifth stays at four hours. Each round
    // starts exactly when the last wait ends, which must already be allowed.
    for (const qint64 beklenen : {5, 15, 60, 240, 240}) {
        EXPECT_FALSE(d.bekliyor(an));
        d.denemeBasladi(an);
        d.basarisiz(UyapHatasi(u"X"_s, {}), an);
        EXPECT_TRUE(d.bekliyor(an + beklenen * dakika - 1));
        an += beklenen * dakika;
    }
    EXPECT_EQ(d.durumJSON(an - 1)[u"engel"], UyapJSON(u"BEKLEME"_s));
    // Success ends the waiting but does not clear the day's attempts: five failures and the five
    // starts below make ten.
    d.basarili(an);
    for (int i = 0; i < 5; ++i)
        d.denemeBasladi(an);
    EXPECT_TRUE(d.bekliyor(an + saat)) << "ten log-ins a day";
    EXPECT_FALSE(d.bekliyor(an + gun));

    // The clock had been a year ahead: neither more log-ins for that, nor a year without any.
    const qint64 dogrusu = an - 365 * gun;
    // Times in the future are pulled back to the present, and the result says whether anything
    // changed, so the second call has nothing to do. The day's limit then runs from the corrected
    // time.
    EXPECT_TRUE(d.saateUy(dogrusu));
    EXPECT_FALSE(d.saateUy(dogrusu));
    EXPECT_TRUE(d.bekliyor(dogrusu + gun - 1));
    EXPECT_FALSE(d.bekliyor(dogrusu + gun));
}

TEST(OtoBaglanDurumu, aColleaguesCardIsNoFailureOfHers)
{
    OtoBaglanDurumu d;
    const auto hata =
        UyapHatasi::hatadan(std::make_exception_ptr(baskaKartinPini(KartPini::otomatik(u"123456"_s, {}))));
    // Twenty rounds of fifteen minutes: more than the ten log-ins a day, and the wait never grows,
    // so these attempts are not counted.
    for (qint64 an = simdi; an < simdi + 5 * saat; an += 15 * dakika) {
        EXPECT_FALSE(d.bekliyor(an)) << "she may have put hers in again";
        d.denemeBasladi(an);
        d.basarisiz(hata, an);
        EXPECT_TRUE(d.bekliyor(an + 14 * dakika));
    }
    // She has pressed "connect" meanwhile.
    d = {};
    // The failure arrives after the state was reset. There is no attempt left to take back, and
    // the list must simply stay empty.
    d.basarisiz(hata, simdi);
    EXPECT_TRUE(d.d.denemeler.isEmpty());
}

TEST(AracDurumDosyasi, korumayiYenidenBaslatmayaTasir)
{
    deneme::BellekDeposu depo;
    EXPECT_EQ(AracDurumDosyasi::oku(depo), AracDurumDosyasi::Icerik());
    Soguma soguma;
    soguma.uygula(u"KOTA"_s, simdi);
    OtoBaglanDurumu::Kayit oto;
    oto.elleKesildi = true;
    oto.denemeler = {simdi};
    const AracDurumDosyasi::Icerik icerik{oto, soguma.kayit(), QList<qint64>{simdi}};
    AracDurumDosyasi::kaydet(icerik, depo);
    EXPECT_EQ(AracDurumDosyasi::oku(depo), icerik);
    // No robot check has happened, so the series is left out of the file.
    EXPECT_FALSE(depo.oku(u"arac-durum.json"_s).veri.contains("robotSeri"));
    // A file that cannot be parsed reads like a missing one.
    depo.yaz(u"arac-durum.json"_s, "{bozuk");
    EXPECT_EQ(AracDurumDosyasi::oku(depo), AracDurumDosyasi::Icerik());
}

TEST(Tempo, arkaPlanIsteginiBekletir)
{
    const qint64 ogle = *isoZamanCoz(u"2026-03-10T12:00:00+03:00"_s);
    const qint64 gece = *isoZamanCoz(u"2026-03-10T05:59:00+03:00"_s);
    const QString belge = u"/uyap/document"_s;
    Soguma soguma;
    Tempo tempo;
    // At 05:59 a search is held until 06:00. The third argument is the time of her last activity;
    // ten minutes ago lifts the night stop below.
    EXPECT_EQ(tempo.denetle(u"/uyap/dosya/ara"_s, gece, 0, soguma)->bitis,
              *isoZamanCoz(u"2026-03-10T06:00:00+03:00"_s));
    EXPECT_FALSE(tempo.denetle(belge, gece, gece - 10 * dakika, soguma)) << "someone is at work";
    // 299 documents here and one more below fill the hour's 300. The next is held until the first
    // of them is an hour old, while searches are not counted.
    for (int i = 0; i < 299; ++i)
        EXPECT_FALSE(tempo.denetle(belge, ogle + i, 0, soguma));
    EXPECT_FALSE(tempo.denetle(belge, ogle + 300, 0, soguma)) << "the night's document is forgotten";
    const auto engel = tempo.denetle(belge, ogle + 301, 0, soguma);
    ASSERT_TRUE(engel);
    EXPECT_EQ(engel->sebep, u"saatlik"_s);
    EXPECT_EQ(engel->bitis, ogle + saat);
    EXPECT_FALSE(tempo.denetle(u"/uyap/dosya/ara"_s, ogle + 301, 0, soguma));
    EXPECT_EQ(tempo.durumJSON(ogle + 301, 0, soguma)[u"sonSaat"], UyapJSON(300));
    const qint64 dun = ogle - gun;
    // The recorded requests now lie a day ahead, so the wait is measured from the present and
    // lasts an hour at most.
    EXPECT_EQ(tempo.denetle(belge, dun, 0, soguma)->bitis, dun + saat) << "the clock was set back";

    soguma.uygula(u"KOTA"_s, ogle);
    const auto yanit = tempo.denetle(u"/uyap/dosya/ara"_s, ogle, 0, soguma)->yanit();
    EXPECT_EQ(yanit.durum, 429);
    EXPECT_EQ(yanit.govde[u"sebep"], UyapJSON(u"soguma"_s));
    EXPECT_EQ(yanit.govde[u"bitis"], UyapJSON(u"2026-03-10T10:00:00.000Z"_s));
}

TEST(UyapOnbellegi, tazeOlaniVerirGerisiniSaklar)
{
    deneme::ElleSaat saatPortu(simdi);
    const auto depo = std::make_shared<deneme::BellekDeposu>();
    const QString ad = u"uyap-cache.json.enc"_s;
    // The "detay" entry is ages old and holds null, yet it is still given out; "safahat" below
    // expires after exactly one day.
    depo->yaz(ad, R"({"X|1|tahsilat":{"ts":1759999999000,"data":[1]},"X|1|detay":{"ts":5,"data":null}})");
    UyapOnbellegi o(saatPortu, depo);
    EXPECT_TRUE(o.oku(u"X"_s, u"1"_s, u"tahsilat"_s));
    EXPECT_TRUE(o.oku(u"X"_s, u"1"_s, u"detay"_s));
    EXPECT_FALSE(o.yaz(u"X"_s, u"1"_s, u"tahsilat"_s, 1));
    EXPECT_FALSE(o.yaz(u""_s, u"1"_s, u"safahat"_s, 1));
    EXPECT_TRUE(o.yaz(u"X"_s, u"1"_s, u"safahat"_s, u"s"_s));
    saatPortu.ilerlet(gun - 1);
    EXPECT_TRUE(o.oku(u"X"_s, u"1"_s, u"safahat"_s));
    saatPortu.ilerlet(1);
    EXPECT_FALSE(o.oku(u"X"_s, u"1"_s, u"safahat"_s));
    // Of the three entries only "detay" is still fresh. Stale ones stay in the count.
    EXPECT_EQ(o.ozet(), UyapJSON::oku(R"({"adet":3,"taze":1})"));
    saatPortu.ilerlet(-2 * gun);
    EXPECT_FALSE(o.oku(u"X"_s, u"1"_s, u"safahat"_s)) << "the clock was fast when it was kept";
    saatPortu.ilerlet(2 * gun);

    bekle(o.kaydet());
    EXPECT_EQ(UyapOnbellegi(saatPortu, depo).ozet(), o.ozet());
    bekle(o.temizle());
    EXPECT_FALSE(depo->var(ad));
    // An entry without a time stamp cannot be judged, so it is dropped, and the file with it.
    depo->yaz(ad, R"({"X|1|detay":{"data":1}})");
    EXPECT_EQ(UyapOnbellegi(saatPortu, depo).ozet()[u"adet"], UyapJSON(0));
    EXPECT_FALSE(depo->var(ad));
}

TEST(UyapOnbellegi, yazmalariBiriktirir)
{
    deneme::ElleSaat saatPortu(simdi);
    const auto depo = std::make_shared<deneme::BellekDeposu>();
    UyapOnbellegi o(saatPortu, depo);
    for (int i = 0; i < 8; ++i) {
        o.yaz(u"X"_s, QString::number(i), u"safahat"_s, i);
        dondur();
        EXPECT_EQ(depo->yazmaSayisi, 0);
        // Seven steps of 4 s and one of 2 s make 30 s since the first write. The save must come
        // then, though the last write is only 2 s old, and carry all eight entries at once.
        saatPortu.ilerlet(i == 7 ? 2'000 : 4'000); // the eighth comes 28 s after the first
    }
    EXPECT_TRUE(dondur([&] { return depo->yazmaSayisi == 1; }));
    EXPECT_EQ(UyapOnbellegi(saatPortu, depo).ozet()[u"adet"], UyapJSON(8));
}

TEST(UyapOnbellegi, baskaAvukatinYanitlariniUnutur)
{
    deneme::ElleSaat saatPortu(simdi);
    const auto depo = std::make_shared<deneme::BellekDeposu>();
    const auto oku = [](const UyapOnbellegi& o) { return o.oku(u"X"_s, u"1"_s, u"safahat"_s).has_value(); };
    {
        UyapOnbellegi o(saatPortu, depo);
        o.sahipAyarla(u"1"_s);
        o.yaz(u"X"_s, u"1"_s, u"safahat"_s, 1);
        // Without an owner the entries are hidden, not deleted; the same owner gets them back.
        o.sahipAyarla({});
        EXPECT_FALSE(oku(o)) << "not known yet whose session it is";
        o.sahipAyarla(u"1"_s);
        EXPECT_TRUE(oku(o));
        bekle(o.kaydet());
    }
    UyapOnbellegi o(saatPortu, depo);
    o.sahipAyarla(u"1"_s);
    EXPECT_TRUE(oku(o));
    // A different owner wipes the entries, and the stored file goes too.
    o.sahipAyarla(u"2"_s);
    EXPECT_FALSE(oku(o));
    EXPECT_TRUE(dondur([&] { return !depo->var(u"uyap-cache.json.enc"_s); }));
}
