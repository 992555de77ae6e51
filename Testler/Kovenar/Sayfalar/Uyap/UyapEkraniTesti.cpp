/*
 * Drives the UYAP page through the model and checks which buttons, hints and error titles it
 * offers. The tests open the page with ac(), put states, card details or errors into the model,
 * and read the result back through dugme() and yazilar(). Presses made with bas() are judged by
 * what they change in the model, such as the chosen page.
 */
#include "Kovenar/Sayfalar/Uyap/UyapEkrani.h"

#include "Testler/Ciftler/EkranTesti.h"

using namespace kovenar;
using namespace kovenar::arayuz;
using namespace kovenar::deneme;
using enum BaglantiDurumu;

namespace {

class UyapEkraniTesti : public EkranTesti
{
protected:
    void durumlar(BaglantiDurumu uyap, BaglantiDurumu eimza)
    {
        // Both components are replaced in one assignment, so the page does not pass through a mix
        // of an old and a new state.
        model.bilesenler.ata(
            {{Bilesen::uyapAvukat, {uyap, {}, saat.simdi()}}, {Bilesen::eimza, {eimza, {}, saat.simdi()}}});
        dondur();
    }
};

const QString kartsiz = u"Önce e-İmza kartınızı takın"_s;
const QString adaletKapali = u"Adalet E-İmza uygulaması kapalı"_s;

} // namespace

TEST_F(UyapEkraniTesti, OffersWhatTheSessionAndTheCardAllow)
{
    ac<UyapEkrani>();
    durumlar(kopuk, kapali);
    EXPECT_FALSE(dugme(u"Yeniden bağlan"_s)->isEnabled());
    EXPECT_TRUE(yazilar().contains(kartsiz));
    bas(u"e-İmza'ya git"_s);
    EXPECT_EQ(*model.secilenSayfa, Sayfa::eimza);

    durumlar(kapali, bagli);
    EXPECT_TRUE(dugme(u"Bağlan"_s)->isEnabled());
    EXPECT_TRUE(yazilar().contains(u"Oturum açık değil."));
    // With the session open the missing card no longer matters, so the hint goes although the card
    // is still off.
    durumlar(bagli, kapali);
    EXPECT_FALSE(yazilar().contains(kartsiz));

    model.uyapHatasi.ata(KovenarHatasi(u"X"_s, u"Olmadı."_s, 500));
    // Signing out first drops the old error. While it runs, the waiting ring takes the place of
    // the button, which keeps it from being pressed twice.
    bas(u"Çıkış yap"_s);
    EXPECT_FALSE(*model.uyapHatasi);
    EXPECT_FALSE(dugme(u"Çıkış yap"_s)) << "busy";
    EXPECT_TRUE(pencere->findChild<BeklemeHalkasi*>());
}

TEST_F(UyapEkraniTesti, SendsAColleagueWithoutACardToTheStationsPage)
{
    ac<UyapEkrani>();
    EimzaBilgisi kart;
    kart.ortakIstemci = true;
    model.eimza.ata(kart);
    // With ortakIstemci set, neither an open nor a closed session brings back the buttons or the
    // card hint.
    for (const auto durum : {bagli, kapali}) {
        durumlar(durum, durum);
        EXPECT_FALSE(dugme(u"Çıkış yap"_s) || dugme(u"Bağlan"_s) || yazilar().contains(kartsiz));
    }
    bas(u"Ortak e-İmza'yı aç"_s);
    EXPECT_EQ(*model.secilenSayfa, Sayfa::ortakImza);
}

TEST_F(UyapEkraniTesti, GuidesOutOfTheLastError)
{
    ac<UyapEkrani>();
    struct Durum
    {
        QString kod, beklenen;
    };
    const QString olmadi = u"UYAP'a bağlanılamadı"_s;
    const QString gecti = u"PIN zamanında girilmedi"_s;
    // The title of an error wins over the notice that the Adalet application is closed: with
    // adaletAcik false, a PIN timeout still shows just its own title. The notice returns once the
    // error is cleared. A cancelled PIN expects none of the three titles, and an unlisted code
    // falls back to the general one.
    for (const bool adaletAcik : {true, false}) {
        model.uyap.ata({adaletAcik, {}});
        for (const auto& [kod, beklenen] : {Durum{HataKodlari::adaletEimzaKapali, adaletKapali},
                                            {HataKodlari::pinIptal, {}},
                                            {HataKodlari::pinZamanAsimi, gecti},
                                            {u"BASKA"_s, olmadi}}) {
            model.uyapHatasi.ata(KovenarHatasi(kod, u"İleti"_s, 500));
            dondur();
            for (const auto& baslik : {adaletKapali, gecti, olmadi})
                EXPECT_EQ(yazilar().contains(baslik), baslik == beklenen) << kod.toStdString();
        }
        model.uyapHatasi.ata(std::nullopt);
        dondur();
        EXPECT_EQ(yazilar().contains(adaletKapali), !adaletAcik);
    }
}

TEST_F(UyapEkraniTesti, ListsTheTwentyNewestOperations)
{
    UyapBilgisi uyap;
    // The list arrives in display order, so of 25 entries number 20 is the last one shown and 21
    // the first left out.
    for (int i = 1; i <= 25; ++i)
        uyap.sonIslemler.append({QUuid::createUuid(), saat.simdiMs(), u"İşlem %1."_s.arg(i), i % 2 == 0});
    servisler.uyap = uyap;
    ac<UyapEkrani>();
    EXPECT_TRUE(yazilar().contains(u"İşlem 20."));
    EXPECT_FALSE(yazilar().contains(u"İşlem 21."));
}
