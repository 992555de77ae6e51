/*
 * Checks the status page and its cards against a model that the tests fill by hand. A test opens
 * the page with ac, writes into the model or publishes an event through servisler, and calls
 * dondur so that the page catches up before yazilar, dugme or ozetMetni is read. Time comes from
 * saat, which a test moves on with ilerlet instead of waiting. The first test does without the
 * page and builds single cards straight from the model.
 */
#include "Kovenar/Sayfalar/Durum/DurumEkrani.h"

#include "Kovenar/Kit/Parca/GecenSure.h"
#include "Kovenar/Sayfalar/Durum/BilesenKarti.h"
#include "Testler/Ciftler/EkranTesti.h"

using namespace kovenar;
using namespace kovenar::arayuz;
using namespace kovenar::deneme;
using enum BaglantiDurumu;

namespace {

class DurumEkraniTesti : public EkranTesti
{
protected:
    // Replaces the whole map, so a component left out of yeni has no entry afterwards and nothing
    // carries over from an earlier call. The entries are stamped with the present time of saat.
    void durumlar(const QMap<Bilesen, BaglantiDurumu>& yeni)
    {
        BilesenHaritasi harita;
        for (const auto& [bilesen, durum] : yeni.asKeyValueRange())
            harita.insert(bilesen, {durum, {}, saat.simdi()});
        model.bilesenler.ata(harita);
        dondur();
    }
};

} // namespace

TEST_F(DurumEkraniTesti, ACardOffersWhatFitsItsState)
{
    // A situation and the button expected for it. dolu says whether that button is the primary
    // one, and sorun goes into the model as kartSorunu.
    struct Durum
    {
        Bilesen bilesen;
        BaglantiDurumu durum, eimza;
        bool istasyonda;
        QString dugme; // empty: none
        bool dolu = false;
        std::optional<QString> sorun = {};
    };
    const Durum durumlari[] = {
        {Bilesen::rele, bagli, bagli, false, {}},
        {Bilesen::rele, baglaniyor, bagli, false, {}},
        {Bilesen::rele, desteklenmiyor, bagli, false, {}},
        {Bilesen::rele, kopuk, bagli, false, u"Yeniden bağlan"_s, true},
        {Bilesen::rele, kapali, bagli, false, u"Bağlan"_s},
        {Bilesen::eimza, kopuk, kopuk, false, u"Kartı takın"_s, true},
        {Bilesen::eimza, kopuk, kopuk, false, u"e-İmza'ya git"_s, true, u"Kart yanıt vermiyor"_s},
        {Bilesen::eimza, kapali, kapali, true, u"Ortak e-İmza"_s},
        {Bilesen::uyapAvukat, kopuk, kapali, false, u"Kartı takın"_s, true},
        {Bilesen::uyapAvukat, kopuk, bagli, false, u"Yeniden bağlan"_s, true},
    };
    for (const auto& [bilesen, durum, eimza, istasyonda, yazi, dolu, sorun] : durumlari) {
        SCOPED_TRACE(bilesenAdi(bilesen).toStdString() + " " + durumMetni(durum).toStdString());
        // When bilesen is eimza itself, the list holds the same key twice. The rows give both the
        // same state, so it does not matter which entry stays.
        model.bilesenler.ata(
            {{Bilesen::eimza, {eimza, {}, saat.simdi()}}, {bilesen, {durum, {}, saat.simdi()}}});
        EimzaBilgisi bilgi;
        bilgi.ortakIstemci = istasyonda;
        bilgi.kartSorunu = sorun;
        model.eimza.ata(bilgi);
        // The row before left its component marked busy, which would hide the button looked for
        // here.
        model.mesgulBilesenler.ata({});

        const std::unique_ptr<QWidget> kart(bilesenKarti(model, bilesen, saat.simdi()));
        const auto dugmeler = kart->findChildren<QPushButton*>();
        ASSERT_EQ(dugmeler.size(), yazi.isEmpty() ? 0 : 1);
        if (!yazi.isEmpty()) {
            EXPECT_EQ(dugmeler[0]->text(), yazi);
            EXPECT_EQ(dugmeler[0]->property("tur") == u"birincil"_s, dolu);
        }

        // The same card again while its component is busy: a waiting ring takes the place of the
        // button, whatever the state.
        model.mesgulBilesenler.ata({bilesen});
        const std::unique_ptr<QWidget> mesgul(bilesenKarti(model, bilesen, saat.simdi()));
        EXPECT_TRUE(mesgul->findChildren<QPushButton*>().isEmpty());
        EXPECT_TRUE(mesgul->findChild<BeklemeHalkasi*>());
    }
}

TEST_F(DurumEkraniTesti, SaysInOneSentenceHowManyConnectionsAreUp)
{
    auto* ekran = ac<DurumEkrani>();
    model.hesap.ata(std::nullopt); // all eight components
    // uets is still connecting, which counts neither as up nor as broken: 2 of 8, and no word of a
    // drop.
    durumlar({{Bilesen::hesap, bagli}, {Bilesen::rele, bagli}, {Bilesen::uets, baglaniyor}});
    EXPECT_EQ(ekran->ozetMetni(), u"8 bileşenden 2 tanesi bağlı.");
    // One kopuk entry is enough to push the count of connected ones out of the sentence.
    durumlar({{Bilesen::hesap, bagli}, {Bilesen::uets, kopuk}});
    EXPECT_EQ(ekran->ozetMetni(), u"Bir bağlantı kopuk.");
    EXPECT_TRUE(yazilar().contains(u"Bir bağlantı kopuk."));
    durumlar({{Bilesen::rele, kopuk}, {Bilesen::uets, kopuk}});
    EXPECT_EQ(ekran->ozetMetni(), u"2 bağlantı kopuk.");
    QMap<Bilesen, BaglantiDurumu> hepsi;
    for (const Bilesen bilesen : butunDegerler<Bilesen>())
        hepsi.insert(bilesen, bagli);
    durumlar(hepsi);
    EXPECT_EQ(ekran->ozetMetni(), u"Her şey yolunda.");
}

TEST_F(DurumEkraniTesti, TheEndOfTheCardsCertificateIsToldInTime)
{
    auto* ekran = ac<DurumEkrani>();
    QMap<Bilesen, BaglantiDurumu> hepsi;
    for (const Bilesen bilesen : butunDegerler<Bilesen>())
        hepsi.insert(bilesen, bagli);
    durumlar(hepsi);
    constexpr qint64 gun = 86'400'000;
    // Time left in milliseconds, the warning, and the summary. The warning begins at 30 days: 31 *
    // gun still gives the sentence that all is well, 30 * gun gives the count. At -1, one
    // millisecond past the end, the summary speaks of a broken connection although the components
    // are all bagli.
    const std::tuple<qint64, QString, QString> sureler[] = {
        {31 * gun, {}, u"Her şey yolunda."_s},
        {30 * gun, u"süresi 30 gün sonra doluyor"_s, u"7 bileşenden 7 tanesi bağlı."_s},
        {gun, u"süresi yarın doluyor"_s, u"7 bileşenden 7 tanesi bağlı."_s},
        {-1, u"süresi doldu"_s, u"Bir bağlantı kopuk."_s},
    };
    for (const auto& [kalan, uyari, ozet] : sureler) {
        EimzaBilgisi kart;
        kart.sertifika = SertifikaOzeti{u"Elif Şahinoğlu"_s, {}, saat.simdiMs() + kalan};
        model.eimza.ata(kart);
        dondur();
        EXPECT_EQ(yazilar().contains(u"e-İmza sertifikanızın"_s), !uyari.isEmpty());
        EXPECT_TRUE(yazilar().contains(uyari)) << uyari.toStdString();
        EXPECT_EQ(ekran->ozetMetni(), ozet);
    }
    EXPECT_TRUE(model.kartTakili()) << "the portal decides what an old card opens";
    EXPECT_FALSE(dugme(u"Kartı takın"_s));
}

TEST_F(DurumEkraniTesti, ATakenPortIsToldWithItsWayOut)
{
    ac<DurumEkrani>();
    const KovenarHatasi dolu(HataKodlari::portDolu, u"Port 7373 kullanımda."_s, 503);
    servisler.yayinla(SunucuHatasiDegisti{dolu});
    dondur();
    EXPECT_TRUE(yazilar().contains(dolu.ileti));
    bas(u"Yeniden dene"_s);
    // Pressing locks the button. No event follows, so the error stands, and after 1200 ms on the
    // test's clock the button has to open again, or there could be no second try.
    EXPECT_FALSE(dugme(u"Yeniden dene"_s)->isEnabled());
    saat.ilerlet(1200);
    dondur();
    EXPECT_TRUE(dugme(u"Yeniden dene"_s)->isEnabled()) << "the port is still taken";
    // An event without an error takes the button away.
    servisler.yayinla(SunucuHatasiDegisti{});
    dondur();
    EXPECT_FALSE(dugme(u"Yeniden dene"_s));
}

TEST_F(DurumEkraniTesti, DroppedConnectionsComeFirstOnceTheAccountIsSettled)
{
    auto* ekran = ac<DurumEkrani>();
    // The model's own order, which holds while hesap is still connecting, even though two others
    // are kopuk.
    const auto sira = model.gorunurBilesenler();
    durumlar({{Bilesen::hesap, baglaniyor}, {Bilesen::uets, kopuk}, {Bilesen::eimza, kopuk}});
    EXPECT_EQ(ekran->siraliBilesenler(), sira);
    durumlar({{Bilesen::hesap, bagli}, {Bilesen::uets, kopuk}, {Bilesen::eimza, kopuk}});
    const auto yeni = ekran->siraliBilesenler();
    // The two kopuk ones move up, eimza before uets, and hesap follows as the first of the rest.
    // The size check below catches a component lost in the move.
    EXPECT_EQ(yeni.first(3), (QList{Bilesen::eimza, Bilesen::uets, Bilesen::hesap}));
    EXPECT_EQ(yeni.size(), sira.size());
}

TEST_F(DurumEkraniTesti, TheAccountCanBeTakenBackFromAnotherComputer)
{
    ac<DurumEkrani>();
    durumlar({{Bilesen::rele, bagli}});
    EXPECT_FALSE(dugme(u"Etkin yap"_s));
    model.ozelDurum.ata(OzelDurum{OzelDurum::Tur::baskaBilgisayardaEtkin, u"Ev dizüstü"_s});
    dondur();
    EXPECT_TRUE(yazilar().contains(u"“Ev dizüstü” üzerinde açıldı."));
    EXPECT_EQ(dugme(u"Etkin yap"_s)->property("tur"), u"birincil"_s);
    // Another special state replaces the first one, and the button has to go with it. The same
    // field now holds 2.0 and no computer's name.
    model.ozelDurum.ata(OzelDurum{OzelDurum::Tur::guncellemeGerekli, u"2.0"_s});
    dondur();
    EXPECT_FALSE(dugme(u"Etkin yap"_s));
}

TEST_F(DurumEkraniTesti, SkippedStepsLeadBackIntoTheWizard)
{
    ac<DurumEkrani>();
    durumlar({{Bilesen::hesap, bagli}});
    // uyap stands second here but comes first in the sentence and is the step at which the wizard
    // opens, so the order given here does not count.
    model.atlananAdimlar.ata({SihirbazAdimi::yapayZeka, SihirbazAdimi::uyap});
    dondur();
    EXPECT_TRUE(yazilar().contains(u"UYAP'a bağlanın · Yapay zekânızı bağlayın"));
    bas(u"Kurulumu sürdür"_s);
    EXPECT_TRUE(*model.sihirbazGorunur);
    EXPECT_EQ(*model.sihirbazAdimi, SihirbazAdimi::uyap);
}

TEST_F(DurumEkraniTesti, TheLastChangeGrowsOlderByItself)
{
    ac<DurumEkrani>();
    durumlar({{Bilesen::hesap, bagli}});
    EXPECT_FALSE(yazilar().contains(u"Son değişim 1 dakika önce"));
    // Nothing in the model changes; the clock alone moves by a minute, and the text has to follow.
    saat.ilerlet(60'000);
    dondur();
    EXPECT_TRUE(yazilar().contains(u"Son değişim 1 dakika önce"));

    using namespace std::chrono;
    // A time five minutes ahead reads as now and not as a negative age, 30 hours are already
    // yesterday, and 800 days make 2 years because the rest beyond 730 is dropped. Hours and days
    // convert to minutes without loss, so one column type is enough.
    const std::pair<minutes, QString> sureler[] = {
        {minutes(-5), u"şimdi"_s}, {minutes(59), u"59 dakika önce"_s}, {hours(23), u"23 saat önce"_s},
        {hours(30), u"dün"_s},     {days(6), u"6 gün önce"_s},         {days(8), u"geçen hafta"_s},
        {days(45), u"geçen ay"_s}, {days(800), u"2 yıl önce"_s},
    };
    for (const auto& [gecen, metin] : sureler)
        EXPECT_EQ(gecenSureMetni(saat.simdi() - gecen, saat.simdi()), metin);
}
