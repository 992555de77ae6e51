/*
 * Shows the e-signature card screen in chosen states of card, driver and reader, and checks what
 * it says and offers. goster writes the state, opens the screen and hands it okuyucuOku as its way
 * to ask for the reader. Tests set okuyucu to choose the answer and read sorgu to count the
 * questions. Time passes by saat.ilerlet followed by dondur, which lets the screen react.
 */
#include "Kovenar/Sayfalar/Kart/EimzaEkrani.h"

#include "Testler/Ciftler/EkranTesti.h"

using namespace kovenar;
using namespace kovenar::arayuz;
using namespace kovenar::deneme;

namespace {

class EimzaEkraniTesti : public EkranTesti
{
protected:
    using Okuyucu = std::optional<OkuyucuGozcusu::Durum>;

    // The service and the model get the same state, so the screen finds no contradiction whichever
    // it reads. Set okuyucu before the call, because the screen asks for the reader as soon as it
    // opens.
    void goster(const EimzaBilgisi& eimza)
    {
        servisler.eimza = eimza;
        model.eimza.ata(eimza);
        ac<EimzaEkrani>([this] { return okuyucuOku(this); });
    }
    // A static coroutine with the fixture as a parameter: the pointer is copied into the
    // coroutine's frame, whereas captures of a lambda would be gone once the lambda object is.
    static Gorev<Okuyucu> okuyucuOku(EimzaEkraniTesti* test)
    {
        ++test->sorgu;
        co_return test->okuyucu;
    }

    // Empty means that the reader service gave no answer. A default Durum is an answer too, one
    // that reports no card.
    Okuyucu okuyucu = OkuyucuGozcusu::Durum{};
    int sorgu = 0;
};

const QString okuyucuAdi = u"ACS ACR39U"_s;

} // namespace

TEST_F(EimzaEkraniTesti, SaysWhatTheCardNeeds)
{
    // One row of the table: the two states to set up, texts that must be shown (var) and texts
    // that must not (yok).
    struct Durum
    {
        EimzaBilgisi eimza;
        std::optional<OkuyucuGozcusu::Durum> okuyucu;
        QStringList var, yok;
    };
    const QString bekler = u"Kartınızı takın; Kovenar otomatik algılar"_s;
    const QString adalet = u"Adalet e-İmza'yı açın"_s;
    EimzaBilgisi surucuVar;
    surucuVar.surucuAd = u"AKİS"_s;
    surucuVar.surucuYolu = u"/usr/lib/libakisp11.so"_s;
    // Each of these states is a copy of the one before with one more flag: driver found, card
    // inserted, architecture mismatch, Adalet e-İmza open. uygulamada starts from nothing instead,
    // so it has a card but no driver.
    EimzaBilgisi takili = surucuVar;
    takili.kartTakili = true;
    EimzaBilgisi uymayan = takili;
    uymayan.surucuMimariUyusmazligi = true;
    EimzaBilgisi adaletten = uymayan;
    adaletten.adaletEimzaAcik = true;
    EimzaBilgisi uygulamada;
    uygulamada.kartTakili = uygulamada.adaletEimzaAcik = true;
    EimzaBilgisi mesgul = surucuVar;
    mesgul.kartSorunu = u"Kart yanıt vermiyor"_s;
    // The rows fix which message wins. A card problem replaces the request to insert a card, and a
    // card that only the reader sees means a missing driver. A mismatch asks to open Adalet e-İmza
    // until it is open.
    const Durum durumlar[] = {
        {mesgul, {}, {*mesgul.kartSorunu}, {u"Kart takılı değil"_s, bekler}},
        {takili, {}, {u"Kart takılı"_s, u"Sürücü: AKİS"_s, *takili.surucuYolu}, {bekler, adalet}},
        {surucuVar, {}, {u"Kart takılı değil"_s, u"Sürücü: AKİS"_s, bekler}, {}},
        {{},
         {{okuyucuAdi, true}},
         {u"Kart görünüyor, sürücü eksik"_s, u"“ACS ACR39U” okuyucusundaki"_s},
         {bekler}},
        {{}, {{std::nullopt, true}}, {u"Okuyucudaki kart görünüyor"_s}, {}},
        {uymayan, {}, {u"Kart takılı"_s, adalet}, {}},
        {adaletten,
         {{okuyucuAdi, true}},
         {u"Okuyucu: ACS ACR39U"_s, u"İmza Adalet e-İmza üzerinden yapılır"_s},
         {adalet}},
        {uygulamada,
         {{okuyucuAdi, true}},
         {u"Kart takılı"_s, u"İmza Adalet e-İmza üzerinden yapılır"_s},
         {u"sürücü"_s, bekler}},
    };
    for (const auto& [eimza, okuyanDurum, var, yok] : durumlar) {
        okuyucu = okuyanDurum;
        goster(eimza);
        for (const auto& metin : var)
            EXPECT_TRUE(yazilar().contains(metin)) << metin.toStdString();
        for (const auto& metin : yok)
            EXPECT_FALSE(yazilar().contains(metin)) << metin.toStdString();
    }
}

TEST_F(EimzaEkraniTesti, WatchesTheReaderOnlyWhileItIsShown)
{
    goster({});
    EXPECT_EQ(sorgu, 1);
    okuyucu = OkuyucuGozcusu::Durum{okuyucuAdi, true};
    // Each step of 3000 ms brings one more question to the reader, on top of the one asked on
    // opening.
    saat.ilerlet(3000);
    dondur();
    EXPECT_TRUE(yazilar().contains(u"Kart görünüyor, sürücü eksik"));
    // The service went away: what was seen last stays.
    okuyucu.reset();
    saat.ilerlet(3000);
    dondur();
    EXPECT_TRUE(yazilar().contains(u"Kart görünüyor, sürücü eksik"));
    // Closing the window must end the asking. The ten seconds after it would have room for three
    // more questions, yet the count stays at 3.
    pencere.reset();
    saat.ilerlet(10'000);
    dondur();
    EXPECT_EQ(sorgu, 3);
}

TEST_F(EimzaEkraniTesti, ThePinSwitchStaysOffUntilAPinIsRemembered)
{
    EimzaBilgisi eimza;
    eimza.kartTakili = true;
    goster(eimza);
    // The second time the portal is still being connected.
    for (int kez = 1; kez <= 2; ++kez) {
        // The click starts a connection, seen in the busy component, but the switch shows what is
        // remembered and not what was clicked. It must fall back to off in both rounds.
        pencere->findChild<Anahtar*>()->click();
        dondur();
        EXPECT_TRUE(model.mesgulBilesenler->contains(Bilesen::uyapAvukat));
        EXPECT_FALSE(pencere->findChild<Anahtar*>()->isChecked()) << kez;
    }
}

TEST_F(EimzaEkraniTesti, AStationsClientSeesTheStationAndItsOwnCardFolded)
{
    EimzaBilgisi eimza;
    eimza.kartTakili = true;
    // Comes before goster, so the screen opens as a client's and puts the local card behind a
    // button.
    onizleme.kaynakServisleri.ortakImzaPortu.istemciYap();
    goster(eimza);
    EXPECT_TRUE(yazilar().contains(u"Ortak e-İmza istasyonu üzerinden imzalanıyor"));
    EXPECT_FALSE(yazilar().contains(u"Kart takılı"));
    bas(u"Bu bilgisayardaki kart"_s);
    EXPECT_TRUE(yazilar().contains(u"Kart takılı"));
    eimza.kartTakili = false;
    // Written to the model alone, without goster, because the screen that is already open has to
    // follow. Without a card there is nothing to unfold, so the button goes too.
    model.eimza.ata(eimza);
    dondur();
    EXPECT_FALSE(dugme(u"Bu bilgisayardaki kart"_s));
    eimza.kartTakili = true;
    model.eimza.ata(eimza);
    dondur();
    EXPECT_FALSE(yazilar().contains(u"Kart takılı")) << "folded again when it comes back";
}
