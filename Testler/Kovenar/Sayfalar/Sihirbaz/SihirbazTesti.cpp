/*
 * Walks through the setup wizard on the preview services: which step it shows, when it goes on by
 * itself and when it waits for the user. baslat puts the model at a step, starts the environment
 * and then builds the screen, with the loop spun in between so that the first readings are in.
 * Tests change the services or click, spin the loop again and read the step back from the model.
 * Sign-in, connecting and retrying take time on the manual clock, so they finish when a test
 * advances it.
 */
#include "Kovenar/Sayfalar/Sihirbaz/SihirbazEkrani.h"

#include "Deneme/Dongu.h"
#include "Deneme/Onizleme/OnizlemeOrtami.h"
#include "Kovenar/Kit/Tema/Etiket.h"
#include "Kovenar/Kit/Tema/Tema.h"
#include "Kovenar/Sayfalar/Durum/OzelEkranlar.h"
#include "Kovenar/Sayfalar/Giris/GirisEkrani.h"
#include "Kovenar/Sayfalar/Hesap/TurSecimiEkrani.h"
#include "Testler/Ciftler/ElleSaat.h"

#include <gtest/gtest.h>

#include <QApplication>
#include <QPushButton>
#include <QTest>

using namespace kovenar;
using namespace kovenar::arayuz;
using namespace kovenar::deneme;
using namespace kovenar::ornekler;

namespace {

class SihirbazTesti : public testing::Test
{
protected:
    void SetUp() override { Tema::kur(GorunumTercihi::acik); }

    void baslat(SihirbazAdimi adim)
    {
        // The step is set before the environment and the screen start, so the wizard opens there
        // instead of moving to it.
        o.model.sihirbazAdimi.ata(adim);
        o.baslat();
        dondur();
        ekran = std::make_unique<SihirbazEkrani>(o.ortam);
        ekran->show();
        dondur();
    }
    QPushButton* dugme(const QString& yazi) const
    {
        // Returns null for an absent or hidden button, as several tests check that a button isn't
        // offered.
        for (auto* d : ekran->findChildren<QPushButton*>()) {
            if (d->text() == yazi && d->isVisible())
                return d;
        }
        return nullptr;
    }
    bool yaziyor(const QString& metin) const
    {
        // Needs the whole text of a visible label; part of a sentence doesn't count.
        const auto etiketler = ekran->findChildren<Etiket*>();
        return std::ranges::any_of(etiketler, [&](auto* e) { return e->isVisible() && e->text() == metin; });
    }
    template <class E>
    bool var() const
    {
        const auto* parca = ekran->findChild<E*>();
        return parca && parca->isVisible();
    }
    SihirbazAdimi adim() const { return *o.model.sihirbazAdimi; }

    // The order matters: the environment takes the clock's address, and the screen uses the
    // environment. Being last, the screen is destroyed first.
    ElleSaat saat;
    OnizlemeOrtami o{OnizlemeServisleri::Senaryo::ilkAcilis, &saat};
    std::unique_ptr<SihirbazEkrani> ekran;
};

} // namespace

TEST_F(SihirbazTesti, goesOnByItselfOnceTheAccountHasAKind)
{
    baslat(SihirbazAdimi::giris);
    EXPECT_TRUE(var<GirisEkrani>());
    EXPECT_FALSE(dugme(u"Devam"_s));
    // An account without a kind. Signing in isn't enough to leave the step; the wizard asks for
    // the kind first and moves on once it is set.
    o.servisler.girisYap(OnizlemeServisleri::ornekHesap({}));
    dondur();
    EXPECT_TRUE(var<TurSecimiEkrani>());
    EXPECT_EQ(adim(), SihirbazAdimi::giris);
    o.servisler.hesapTuruDegistir(HesapTuru::avukat);
    dondur();
    EXPECT_EQ(adim(), SihirbazAdimi::uyap);
    EXPECT_TRUE(dugme(u"UYAP'a bağlan"_s));
}

TEST_F(SihirbazTesti, returnGoesOnInTheNextStep)
{
    baslat(SihirbazAdimi::giris);
    // The card is connected beforehand because the connect button in the next step is disabled
    // without it.
    o.servisler.bilesenAyarla(Bilesen::eimza, BaglantiDurumu::bagli);
    ekran->activateWindow();
    ASSERT_TRUE(QTest::qWaitForWindowActive(ekran.get()));
    QTest::keyClicks(QApplication::focusWidget(), u"elif@sahinoglu.example"_s);
    QTest::keyClick(QApplication::focusWidget(), Qt::Key_Return);
    QTest::keyClicks(QApplication::focusWidget(), u"sifre1234"_s);
    QTest::keyClick(QApplication::focusWidget(), Qt::Key_Return);
    dondur();
    // Lets the sign-in started by the second Return finish.
    saat.ilerlet(900);
    dondur();
    ASSERT_EQ(adim(), SihirbazAdimi::uyap);
    auto* odak = QApplication::focusWidget();
    // The new step may leave the focus nowhere; the key then goes to the window itself.
    QTest::keyClick(odak ? odak : ekran.get(), Qt::Key_Return);
    dondur();
    EXPECT_EQ(adim(), SihirbazAdimi::uyap) << "Return must not press the link that leaves the step out";
    EXPECT_TRUE(o.model.mesgulBilesenler->contains(Bilesen::uyapAvukat));
}

TEST_F(SihirbazTesti, skippingOneStepDoesNotAimAtTheNext)
{
    o.servisler.girisYap();
    baslat(SihirbazAdimi::uyap);
    ekran->activateWindow();
    ASSERT_TRUE(QTest::qWaitForWindowActive(ekran.get()));
    // Both steps have a button with this text. If the focus passed to the second one, another key
    // press would skip that step as well.
    dugme(u"Bu adımı atla"_s)->setFocus();
    dugme(u"Bu adımı atla"_s)->click();
    dondur();
    ASSERT_EQ(adim(), SihirbazAdimi::yapayZeka);
    EXPECT_TRUE(dugme(u"Bu adımı atla"_s));
    EXPECT_FALSE(qobject_cast<QPushButton*>(QApplication::focusWidget()));
}

TEST_F(SihirbazTesti, waitsForTheUserWhereEverythingIsDoneAlready)
{
    o.servisler.girisYap();
    o.servisler.bilesenAyarla(Bilesen::uyapAvukat, BaglantiDurumu::bagli);
    baslat(SihirbazAdimi::giris);
    EXPECT_TRUE(yaziyor(u"elif@sahinoglu.example ile giriş yapıldı."_s));
    // A finished step that was opened as finished waits for this click, in contrast to one that is
    // completed while the user watches.
    dugme(u"Devam"_s)->click();
    dondur();
    EXPECT_EQ(adim(), SihirbazAdimi::uyap);
    EXPECT_TRUE(yaziyor(u"UYAP'a bağlandınız."_s));
}

TEST_F(SihirbazTesti, theLastPageNamesOnlyWhatTheAccountHas)
{
    for (const auto& [tur, avukat, vatandas] :
         {std::tuple(HesapTuru::avukat, true, false), {HesapTuru::vatandas, false, true}}) {
        o.servisler.girisYap(OnizlemeServisleri::ornekHesap(tur));
        // Called once per kind of account; the earlier screen is replaced, so its labels can't
        // satisfy these checks.
        baslat(SihirbazAdimi::hazir);
        EXPECT_EQ(yaziyor(bilesenAdi(Bilesen::uyapAvukat)), avukat);
        EXPECT_EQ(yaziyor(bilesenAdi(Bilesen::uyapVatandas)), vatandas);
        EXPECT_TRUE(yaziyor(bilesenAdi(Bilesen::uets)));
    }
}

TEST_F(SihirbazTesti, portalStepFollowsCardAndConnection)
{
    o.servisler.girisYap();
    baslat(SihirbazAdimi::uyap);
    EXPECT_FALSE(dugme(u"UYAP'a bağlan"_s)->isEnabled());
    o.servisler.bilesenAyarla(Bilesen::eimza, BaglantiDurumu::bagli);
    dondur();
    // With the signing application closed, the click ends in a notice and the button stays usable
    // for another attempt.
    o.servisler.uyap.adaletEimzaCalisiyor = false;
    dugme(u"UYAP'a bağlan"_s)->click();
    dondur();
    EXPECT_TRUE(yaziyor(u"Adalet E-İmza uygulaması kapalı"_s));
    o.servisler.uyap.adaletEimzaCalisiyor = true;
    o.servisler.eimza.pinHatirlaniyor = true;
    dugme(u"UYAP'a bağlan"_s)->click();
    dondur();
    EXPECT_FALSE(yaziyor(u"Adalet E-İmza uygulaması kapalı"_s));
    // Disabled now because the connection is under way, not for want of a card as at the start.
    EXPECT_FALSE(dugme(u"UYAP'a bağlan"_s)->isEnabled());
    saat.ilerlet(1800);
    dondur();
    EXPECT_NE(adim(), SihirbazAdimi::uyap);
}

TEST_F(SihirbazTesti, specialStatesOfferTheirWayOut)
{
    o.baslat();
    dondur();
    // Hides the wizard first, so that its return can be credited to the click.
    o.model.sihirbazGorunur.ata(false);
    o.model.ozelDurum.ata(OzelDurum{OzelDurum::Tur::baglantiKaldirildi, {}});
    BaglantiKaldirildiEkrani kaldirildi(o.ortam);
    kaldirildi.findChild<QPushButton*>()->click();
    EXPECT_FALSE(*o.model.ozelDurum);
    EXPECT_TRUE(*o.model.sihirbazGorunur);

    EskiAracEkrani eskiArac(o.ortam, u"Araç"_s);
    auto* yeniden = eskiArac.findChild<QPushButton*>();
    yeniden->click();
    EXPECT_FALSE(yeniden->isEnabled());
    saat.ilerlet(1200);
    dondur();
    EXPECT_TRUE(yeniden->isEnabled());

    o.model.eimza.ata(EimzaBilgisi{.ortakIstemci = true});
    // The name contains angle brackets and must appear literally, not be taken for markup.
    const std::unique_ptr<QWidget> kart(baskaBilgisayardaEtkinKarti(o.model, u"<Ev>"_s));
    const QString tanim = kart->findChildren<Etiket*>().at(1)->text();
    EXPECT_TRUE(tanim.startsWith(u"“<Ev>” üzerinde açıldı."));
    EXPECT_TRUE(tanim.endsWith(u"istasyonunuz bu bağlantıyı kullanıyorsa onu geri alır."));
    kart->findChild<QPushButton*>()->click();
    EXPECT_TRUE(o.model.mesgulBilesenler->contains(Bilesen::rele));
}
