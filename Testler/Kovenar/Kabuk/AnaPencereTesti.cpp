/*
 * Drives the main window, and in some tests the whole application, against preview services that
 * play a chosen scenario. A test opens a scenario, changes the model or the services or sends
 * keys, lets the event loop turn, and then reads what is visible: titles, labels, sidebar rows and
 * sheets. Work that waits for time needs the manual clock moved forward, followed by another turn
 * of the loop. Much of it is about order: which question comes first, what waits under a sheet,
 * and what is left when the account changes.
 */
#include "Deneme/Dongu.h"
#include "Deneme/Onizleme/OnizlemeKoku.h"
#include "Deneme/Onizleme/OnizlemeOrtami.h"
#include "Kovenar/Kabuk/KenarCubuguSatiri.h"
#include "Kovenar/Kabuk/KovenarUygulamasi.h"
#include "Kovenar/Kabuk/MenuCubuguIcerigi.h"
#include "Kovenar/Kit/Kit.h"
#include "Kovenar/Kit/Tema/Tema.h"
#include "Kovenar/Sayfalar/Editor/BelgeEditoruPenceresi.h"
#include "Kovenar/Sayfalar/Hesap/TurSecimiEkrani.h"
#include "Testler/Ciftler/ElleSaat.h"

#include <gtest/gtest.h>

#include <QApplication>
#include <QRadioButton>
#include <QScreen>
#include <QScrollBar>
#include <QTest>

using namespace kovenar;
using namespace kovenar::arayuz;
using namespace kovenar::deneme;
using namespace kovenar::ornekler;
using Senaryo = OnizlemeServisleri::Senaryo;

namespace {

struct AramaModeli
{
    QString aranan;
};

class AnaPencereTesti : public testing::Test
{
protected:
    void SetUp() override { Tema::kur(GorunumTercihi::acik); }
    void TearDown() override
    {
        // The focus ring remembers the keyboard over all windows.
        QFocusEvent fare(QEvent::FocusIn, Qt::MouseFocusReason);
        // Neither widget is shown; the event is sent by hand, as a focus that came from the mouse.
        QWidget parca, odak(&parca);
        QApplication::sendEvent(&odak, &fare);
    }
    // May be called several times in one test. The old window goes before the environment it was
    // built on, and hazirla runs before the new window exists and before the services start, so it
    // can shape the very first state.
    void ac(Senaryo senaryo, const std::function<void(OnizlemeOrtami&)>& hazirla = {})
    {
        pencere.reset();
        onizleme = std::make_unique<OnizlemeOrtami>(senaryo, &saat);
        if (hazirla)
            hazirla(*onizleme);
        pencere = std::make_unique<AnaPencere>(onizleme->ortam);
        pencere->show();
        onizleme->baslat();
        dondur();
    }
    QStringList metinler() const
    {
        QStringList liste;
        for (const auto* etiket : pencere->findChildren<QLabel*>()) {
            // Labels of hidden parts don't count as content.
            if (etiket->isVisible())
                liste.append(etiket->text());
        }
        return liste;
    }
    QList<SayfaPenceresi*> sayfaciklar() const
    {
        auto liste = pencere->findChildren<SayfaPenceresi*>();
        // A closed sheet can still be a child of the window, so only visible ones are counted.
        liste.removeIf([](auto* s) { return !s->isVisible(); });
        return liste;
    }
    KenarCubuguSatiri* satir(Sayfa sayfa) const
    {
        const auto hepsi = pencere->findChildren<KenarCubuguSatiri*>();
        const auto bulunan =
            std::ranges::find_if(hepsi, [sayfa](auto* s) { return s->sayfa() == sayfa && s->isVisible(); });
        // Null if the page has no visible row, which tests use to see that a page isn't offered.
        return bulunan == hepsi.end() ? nullptr : *bulunan;
    }

    // Declared first and so destroyed last, since the environment holds a pointer to it. In the
    // same way the window goes before the environment.
    ElleSaat saat;
    std::unique_ptr<OnizlemeOrtami> onizleme;
    std::unique_ptr<AnaPencere> pencere;
};

// An operation that waits for the PIN.
Gorev<void> pinBekle(OnizlemeServisleri& servisler, QString& sonuc)
{
    try {
        sonuc = (co_await servisler.pinIste(u"Belge imzalamak için"_s)).pin;
    } catch (const KovenarHatasi& hata) {
        sonuc = hata.kod;
    }
}

} // namespace

TEST_F(AnaPencereTesti, StaysWithinReachWhenTheScreensChange)
{
    ac(Senaryo::olagan);
    QScreen* ekran = pencere->screen();
    const QRect alan = ekran->availableGeometry();
    // Once 60 pixels above the usable area, and once with only about 100 pixels of it left below
    // the window's top.
    for (const int ust : {alan.top() - 60, alan.bottom() - 100}) {
        pencere->move(alan.left(), ust);
        dondur();
        // The screen doesn't really change here, so its signal is sent by hand.
        Q_EMIT ekran->availableGeometryChanged(alan);
        EXPECT_TRUE(dondur([&] { return alan.contains(pencere->frameGeometry()); })) << ust;
    }
}

TEST_F(AnaPencereTesti, ContentFollowsTheState)
{
    ac(Senaryo::ilkAcilis);
    EXPECT_LE(pencere->height(), pencere->screen()->availableGeometry().height());
    EXPECT_EQ(pencere->windowTitle(), u"Kovenar");
    EXPECT_TRUE(metinler().contains(u"Hesabınızla giriş yapın"_s));
    EXPECT_FALSE(satir(Sayfa::durum));

    ac(Senaryo::eskiArac);
    EXPECT_TRUE(metinler().contains(u"Bu bilgisayarda Kovenar Aracı 3.2 açık. Yerini bu uygulama aldı; ikisi "
                                    u"aynı UYAP oturumunu kullanamaz."_s));
    QTest::keyClick(pencere.get(), Qt::Key_Return);
    dondur();
    // The clock stands still until it is moved; the sidebar is expected only after these 1200 ms
    // and another turn of the loop.
    saat.ilerlet(1200);
    dondur();
    EXPECT_TRUE(satir(Sayfa::durum)) << "the old program has gone";

    ac(Senaryo::baskaBilgisayar);
    EXPECT_EQ(pencere->windowTitle(), u"Durum") << "the pages stay usable";

    // Without a kind of account the window asks for it, but the settings can still be opened.
    ac(Senaryo::olagan, [](auto& o) { o.servisler.hesap->hesapTuru.reset(); });
    EXPECT_TRUE(pencere->findChild<TurSecimiEkrani*>());
    onizleme->model.secilenSayfa.ata(Sayfa::ayarlar);
    dondur();
    EXPECT_FALSE(pencere->findChild<TurSecimiEkrani*>());
    EXPECT_EQ(pencere->windowTitle(), u"Ayarlar");
}

TEST_F(AnaPencereTesti, ARemovedComputerSignsInWithTheKeyboardAlone)
{
    ac(Senaryo::kaldirildi);
    ASSERT_TRUE(QTest::qWaitForWindowActive(pencere.get()));
    // The last button that accepts the focus keeps it, and Return goes to that one.
    for (auto* dugme : pencere->findChildren<QPushButton*>())
        dugme->setFocus();
    QTest::keyClick(QApplication::focusWidget(), Qt::Key_Return);
    dondur();
    auto* alan = qobject_cast<QLineEdit*>(QApplication::focusWidget());
    ASSERT_TRUE(alan);
    EXPECT_EQ(alan->accessibleName(), u"E-posta");
}

TEST_F(AnaPencereTesti, SidebarOpensPagesAndSpeaksTheirState)
{
    ac(Senaryo::kopuk);
    EXPECT_EQ(satir(Sayfa::uyap)->accessibleName(), u"UYAP, Kopuk");
    EXPECT_EQ(satir(Sayfa::hesabim)->accessibleName(), u"Hesabım, 1 yetki onayınızı bekliyor, Bağlı");
    // This account has no such page, so there must be no row for it.
    EXPECT_FALSE(satir(Sayfa::onayKutusu));
    satir(Sayfa::takvim)->setFocus();
    QTest::keyClick(satir(Sayfa::takvim), Qt::Key_Return);
    EXPECT_TRUE(dondur([this] { return pencere->windowTitle() == u"Takvim"; }));
    EXPECT_EQ(pencere->windowTitle(), u"Takvim");
    EXPECT_TRUE(satir(Sayfa::takvim)->secili());
    EXPECT_FALSE(satir(Sayfa::durum)->secili());
}

TEST_F(AnaPencereTesti, NewerPinRequestGetsAFreshSheet)
{
    ac(Senaryo::kopuk);
    GorevKapsami kapsam;
    QString ilk, ikinci;
    kapsam.baslat(pinBekle(onizleme->servisler, ilk));
    dondur();
    ASSERT_EQ(sayfaciklar().size(), 1);
    // Half a PIN in the older sheet; the field of the newer one has to be empty.
    sayfaciklar()[0]->findChild<QLineEdit*>()->setText(u"48"_s);

    kapsam.baslat(pinBekle(onizleme->servisler, ikinci));
    dondur();
    ASSERT_EQ(sayfaciklar().size(), 1);
    auto* alan = sayfaciklar()[0]->findChild<QLineEdit*>();
    EXPECT_EQ(alan->text(), u"");
    EXPECT_EQ(ilk, u"PIN_IPTAL");
    EXPECT_EQ(ikinci, u"") << "the older sheet must not cancel the newer request";

    QTest::keyClicks(alan, u"4821"_s);
    QTest::keyClick(alan, Qt::Key_Return);
    // A second Return, as from a double press, meets a request that is already answered and must
    // do no harm.
    QTest::keyClick(alan, Qt::Key_Return);
    dondur();
    EXPECT_EQ(ikinci, u"4821");
    EXPECT_TRUE(sayfaciklar().isEmpty());
}

TEST_F(AnaPencereTesti, PinIsAskedOverTheDocumentThatIsBeingSigned)
{
    ac(Senaryo::olagan);
    auto* belge = BelgeEditoruPenceresi::dosyaAc(onizleme->ortam, {}, std::nullopt, u"Beyan"_s);
    belge->model().baslat(belge->model().imzala());
    // The document has to be waiting for the card before the PIN is asked for, as that is what
    // makes the question its own. The main window must then show no sheet.
    ASSERT_TRUE(dondur([&] { return belge->model().kartBekler(); }));
    GorevKapsami kapsam;
    QString sonuc;
    kapsam.baslat(pinBekle(onizleme->servisler, sonuc));
    dondur();
    EXPECT_TRUE(sayfaciklar().isEmpty());
    auto* soru = belge->findChild<SayfaPenceresi*>();
    ASSERT_TRUE(soru && soru->isVisible());
    QTest::keyClick(soru, Qt::Key_Escape);
    dondur();
    EXPECT_EQ(sonuc, u"PIN_IPTAL");
}

TEST_F(AnaPencereTesti, TheTraysReconnectBringsTheWindowForwardForItsQuestion)
{
    ac(Senaryo::olagan);
    onizleme->servisler.bilesenAyarla(Bilesen::uyapAvukat, BaglantiDurumu::kopuk);
    dondur();
    int geldi = 0;
    // Replaces the real action with a counter, so the test sees that the window was called forward
    // exactly once.
    onizleme->model.pencereyiOneGetir = [&] { ++geldi; };
    MenuCubuguIcerigi icerik(onizleme->model);
    icerik.show();
    for (auto* dugme : icerik.findChildren<MenuDugmesi*>()) {
        if (dugme->text() == u"UYAP'a yeniden bağlan")
            dugme->click();
    }
    EXPECT_EQ(geldi, 1);
    EXPECT_TRUE(onizleme->model.mesgulBilesenler->contains(Bilesen::uyapAvukat));
}

TEST_F(AnaPencereTesti, PinComesBeforeAFailureAndCanBeRefused)
{
    ac(Senaryo::kopuk);
    GorevKapsami kapsam;
    QString sonuc;
    kapsam.baslat(pinBekle(onizleme->servisler, sonuc));
    dondur();
    // The failure comes while the PIN is being asked for. One sheet stays open, and the message
    // gets its turn after the PIN is refused.
    onizleme->model.hataIletisi.ata(u"<b>Olmadı</b>"_s);
    dondur();
    ASSERT_EQ(sayfaciklar().size(), 1);
    EXPECT_FALSE(pencere->close()) << "a question is open";
    QTest::keyClick(sayfaciklar()[0], Qt::Key_Escape);
    dondur();
    EXPECT_EQ(sonuc, u"PIN_IPTAL");
    ASSERT_EQ(sayfaciklar().size(), 1);
    // A second message while the first is still shown must not replace it: the loop below closes
    // them one by one, in the order they came.
    onizleme->model.hataIletisi.ata(u"Yine olmadı"_s);
    for (const QString& ileti : {u"<b>Olmadı</b>"_s, u"Yine olmadı"_s}) {
        dondur();
        ASSERT_EQ(sayfaciklar().size(), 1);
        // The tags come out as they were written, so the message is treated as plain text.
        EXPECT_EQ(sayfaciklar()[0]->accessibleName(), u"İşlem tamamlanamadı: "_s + ileti);
        QTest::keyClick(sayfaciklar()[0], Qt::Key_Return);
    }
    dondur();
    EXPECT_FALSE(*onizleme->model.hataIletisi);
}

TEST_F(AnaPencereTesti, GrantsAreNotAnnouncedAgainAtEachStart)
{
    ac(Senaryo::ilkAcilis, [](auto& o) {
        // Grant 1 was seen in an earlier run. After signing in it still counts in the badge, but
        // no notification may appear.
        o.tercihler.yaz(TercihAnahtari::sonGorulenYetki, 1);
        o.servisler.bilesenAyarla(Bilesen::hesap, BaglantiDurumu::baglaniyor);
    });
    onizleme->servisler.girisYap();
    dondur();
    EXPECT_EQ(*onizleme->ortakYetkiRozeti.bekleyen, 1);
    EXPECT_TRUE(onizleme->bildirimler.gosterilenler.isEmpty());
}

TEST_F(AnaPencereTesti, NothingOfOnePersonIsLeftForTheNext)
{
    ac(Senaryo::olagan);
    onizleme->modeller.al<AramaModeli>().aranan = u"kira"_s;
    auto hesap = *onizleme->servisler.hesap;
    hesap.ad = u"Elif Şahinoğlu"_s;
    // Another name under the same id is the same person, so the search text stays.
    onizleme->servisler.girisYap(hesap);
    dondur();
    EXPECT_EQ(onizleme->modeller.al<AramaModeli>().aranan, u"kira") << "the same person";

    // The answer to what she has ordered comes as she goes.
    const Bekleyis<void> yanit;
    bool acildi = false;
    // The awaited answer and the flag are parameters, so the coroutine has its own copy of the one
    // and a reference to the other when the closure is gone.
    onizleme->modeller.al<GorevKapsami>().baslat([](Bekleyis<void> y, bool& oldu) -> Gorev<void> {
        co_await y;
        oldu = true;
    }(yanit, acildi));
    // Answered before the account changes, but the loop hasn't turned yet. The waiting task
    // belongs to the person who leaves and must not go on.
    yanit.coz();
    auto sonraki = **onizleme->model.hesap;
    // Both copies get the new id, so the sign-in further down is for the person the model already
    // shows.
    sonraki.kullaniciId = hesap.kullaniciId = u"baska"_s;
    onizleme->model.hesap.ata(sonraki);
    dondur();
    EXPECT_FALSE(acildi);
    hesap.ozellikler = {u"vatandas"_s};
    onizleme->servisler.girisYap(hesap);
    dondur();
    EXPECT_EQ(onizleme->modeller.al<AramaModeli>().aranan, u"");
    EXPECT_EQ(onizleme->kaynakDeposu.hesap().kullaniciId, u"baska");
    onizleme->servisler.hesap.reset();
    onizleme->servisler.yayinla(HesapDegisti{});
    dondur();
    // After signing out the store is back at an empty account.
    EXPECT_EQ(onizleme->kaynakDeposu.hesap(), KaynakHesapBaglami());
}

TEST_F(AnaPencereTesti, APageThatFitsNeverShowsAScrollBar)
{
    struct Gozcu : QObject
    {
        bool goruldu = false;
        bool eventFilter(QObject* nesne, QEvent* olay) override
        {
            // Watches for any scroll bar being painted, even for a moment. Looking at the window
            // afterwards would miss one that flashes up while the page is laid out.
            goruldu |= olay->type() == QEvent::Paint && qobject_cast<QScrollBar*>(nesne);
            return false;
        }
    } gozcu;
    ac(Senaryo::olagan);
    pencere->resize(1240, 900);
    onizleme->model.secilenSayfa.ata(Sayfa::uyap);
    dondur();
    // Installed only after the first page has settled, so that its painting doesn't count.
    qApp->installEventFilter(&gozcu);
    onizleme->model.secilenSayfa.ata(Sayfa::durum);
    dondur();
    EXPECT_FALSE(gozcu.goruldu);
    // The counter-check: in a lower window the same page does need a scroll bar, which shows that
    // the watcher would have seen one.
    pencere->resize(1240, 720);
    dondur();
    EXPECT_TRUE(gozcu.goruldu);
}

TEST_F(AnaPencereTesti, HiddenWindowKeepsNoPage)
{
    ac(Senaryo::olagan);
    EXPECT_TRUE(metinler().contains(u"Bağlantılarınız"_s));
    pencere->hide();
    dondur();
    const auto etiketler = pencere->findChildren<QLabel*>();
    // Looks at all labels and not only visible ones: the page has to be gone, not just hidden.
    EXPECT_FALSE(std::ranges::any_of(etiketler, [](auto* e) { return e->text() == u"Bağlantılarınız"; }));
    // Chosen while the window is hidden; the page has to be there when the window comes back.
    onizleme->model.secilenSayfa.ata(Sayfa::uyap);
    pencereyiGetir(pencere.get(), Gelis::istendi);
    dondur();
    EXPECT_EQ(pencere->windowTitle(), u"UYAP");
    EXPECT_TRUE(metinler().contains(u"Avukat Portalı"_s));
}

TEST_F(AnaPencereTesti, KindOfAccountIsAskedForAndSaved)
{
    ac(Senaryo::olagan, [](auto& o) { o.servisler.hesap->hesapTuru.reset(); });
    // Return before anything is chosen must give the hint and not save.
    QTest::keyClick(pencere.get(), Qt::Key_Return);
    EXPECT_TRUE(metinler().contains(
        u"Hesap türünüzü seçin: vatandaş, avukat, hâkim, savcı, arabulucu ya da bilirkişi."_s));
    for (auto* secenek : pencere->findChildren<QRadioButton*>()) {
        if (secenek->text() == u"Arabulucu")
            secenek->click();
    }
    QTest::keyClick(pencere.get(), Qt::Key_Return);
    dondur();
    // The screen is expected to go only after this time has passed on the manual clock.
    saat.ilerlet(600);
    dondur();
    EXPECT_FALSE(pencere->findChild<TurSecimiEkrani*>());
    EXPECT_EQ((*onizleme->model.hesap)->hesapTuru, HesapTuru::arabulucu);
}

TEST_F(AnaPencereTesti, LinksOfTheStartWaitForTheState)
{
    QTemporaryDir klasor;
    const QString takvim = u"kovenar://ac?sayfa=takvim"_s;
    for (const bool sihirbaz : {true, false}) {
        KullaniciTercihleri tercihler(klasor.path());
        // In the first pass the setup isn't finished, so the link must not open its page yet; in
        // the second it opens at once. Both passes write to the same folder, so the value is set
        // each time.
        tercihler.yaz(TercihAnahtari::sihirbazTamamlandi, !sihirbaz);
        OnizlemeKoku kok(Senaryo::olagan, saat);
        KovenarUygulamasi uygulama(kok, tercihler);
        uygulama.baslat({.adresler = {takvim}});
        dondur();
        EXPECT_EQ(*uygulama.ortam().model.secilenSayfa, sihirbaz ? Sayfa::durum : Sayfa::takvim);
        uygulama.pencere().hide();
        // A call without any link, as from a second start, brings the hidden window back.
        uygulama.isle({});
        EXPECT_TRUE(uygulama.pencere().isVisible());
    }
}

TEST_F(AnaPencereTesti, ThePageUnderASheetStays)
{
    QTemporaryDir klasor;
    KullaniciTercihleri tercihler(klasor.path());
    tercihler.yaz(TercihAnahtari::sihirbazTamamlandi, true);
    OnizlemeKoku kok(Senaryo::olagan, saat);
    KovenarUygulamasi uygulama(kok, tercihler);
    uygulama.baslat({});
    dondur();
    auto& model = uygulama.ortam().model;
    AnaPencere& ana = uygulama.pencere();
    // What comes by itself waits, and so does what she asked for elsewhere.
    const std::pair<std::function<void()>, Sayfa> gelenler[] = {
        {[&] { uygulama.isle({.adresler = {u"kovenar://ac?sayfa=tebligat"_s}}); }, Sayfa::tebligatlar},
        {[&] { model.bildirimGosterici.tiklandi(Bilesen::uets); }, Sayfa::tebligatlar},
        {[&] {
             kok.servisler.yayinla(
                 OzelDurumDegisti{OzelDurum{OzelDurum::Tur::baskaBilgisayardaEtkin, u"Ev"_s}});
         },
         Sayfa::durum}};
    for (const auto& [gelen, sayfa] : gelenler) {
        // Every round starts from the calendar, so the title shows whether the page changed too
        // early. After the sheet closes it has to become the page that was waiting.
        model.secilenSayfa.ata(Sayfa::takvim);
        dondur();
        SayfaPenceresi sayfacik(&ana, 300);
        sayfacik.open();
        dondur();
        gelen();
        dondur();
        EXPECT_EQ(ana.windowTitle(), u"Takvim");
        sayfacik.reject();
        EXPECT_TRUE(dondur([&] { return ana.windowTitle() == sayfaBilgisi(sayfa).baslik; }))
            << sayfaBilgisi(sayfa).baslik.toStdString();
    }
}

TEST_F(AnaPencereTesti, APageThatComesWhileSheTypesTakesNoKeys)
{
    for (const Sayfa sayfa : {Sayfa::ictihat, Sayfa::mevzuat}) {
        ac(Senaryo::olagan);
        ASSERT_TRUE(QTest::qWaitForWindowActive(pencere.get()));
        auto* parola = parolaAlani(u"Şifre"_s);
        // A field outside the pages, so it is still there when the page changes under the typing.
        pencere->centralWidget()->layout()->addWidget(parola);
        dondur();
        parola->setFocus();
        QTest::keyClicks(parola, u"giz"_s);
        onizleme->model.secilenSayfa.ata(sayfa);
        dondur();
        // Sent to whatever has the focus now. Neither these letters nor the Return may reach a
        // field of the new page.
        QTest::keyClicks(QApplication::focusWidget(), u"li"_s);
        QTest::keyClick(QApplication::focusWidget(), Qt::Key_Return);
        dondur();
        for (const auto* alan : pencere->findChildren<QLineEdit*>())
            EXPECT_TRUE(alan == parola || alan->text().isEmpty()) << alan->accessibleName().toStdString();
        // The focus waits on the central widget, where typed letters go nowhere.
        EXPECT_EQ(QApplication::focusWidget(), pencere->centralWidget());
    }
}

// Everything that takes the focus by Tab gets it, in one round.
TEST_F(AnaPencereTesti, TabComesRoundOnEveryPage)
{
    ac(Senaryo::olagan);
    ASSERT_TRUE(QTest::qWaitForWindowActive(pencere.get()));
    for (const Sayfa sayfa : onizleme->model.izinliSayfalar()) {
        onizleme->model.secilenSayfa.ata(sayfa);
        dondur();
        QSet<const QWidget*> gorulen;
        // More steps than a round is expected to need; a page with more than 300 stops would fail
        // here.
        for (int adim = 0; adim < 300; ++adim) {
            QTest::keyClick(QApplication::focusWidget(), Qt::Key_Tab);
            gorulen << QApplication::focusWidget();
        }
        for (const auto* parca : pencere->findChildren<QWidget*>()) {
            // Tab stops only at the checked button of a radio group, so the others are left out.
            // So are widgets that hand their focus on to a proxy.
            const auto* secenek = qobject_cast<const QRadioButton*>(parca);
            if (parca->isVisible() && parca->isEnabled() && parca->focusPolicy() & Qt::TabFocus &&
                !parca->focusProxy() && !(secenek && !secenek->isChecked()))
                EXPECT_TRUE(gorulen.contains(parca))
                    << sayfaBilgisi(sayfa).baslik.toStdString() << ": " << parca->metaObject()->className()
                    << ' ' << parca->accessibleName().toStdString();
        }
    }
}

TEST_F(AnaPencereTesti, QuitsFromADocumentsWindowTooButNotFromASheet)
{
    ac(Senaryo::olagan);
    int istek = 0;
    QObject::connect(pencere.get(), &AnaPencere::cikisIstendi, [&] { ++istek; });
    QWidget belge;
    belge.show();
    belge.activateWindow();
    ASSERT_TRUE(QTest::qWaitForWindowActive(&belge));
    QTest::keyClick(&belge, Qt::Key_Q, Qt::ControlModifier);
    EXPECT_EQ(istek, 1);
    // A sheet blocks the shortcut over the main window as well as over a document, so the count
    // stays at 1.
    for (QWidget* ust : {static_cast<QWidget*>(pencere.get()), &belge}) {
        SayfaPenceresi sayfacik(ust, 300);
        sayfacik.open();
        sayfacik.activateWindow();
        ASSERT_TRUE(dondur([&] { return QApplication::activeWindow() == &sayfacik; }));
        QTest::keyClick(&sayfacik, Qt::Key_Q, Qt::ControlModifier);
        EXPECT_EQ(istek, 1) << "what was typed there would be gone";
        EXPECT_TRUE(sayfacik.isVisible());
    }
}

TEST_F(AnaPencereTesti, ProgramThatQuitsAsksForNothingMore)
{
    QTemporaryDir klasor;
    KullaniciTercihleri tercihler(klasor.path());
    OnizlemeKoku kok(Senaryo::olagan, saat);
    KovenarUygulamasi uygulama(kok, tercihler);
    uygulama.baslat({});
    dondur();
    ASSERT_TRUE(uygulama.pencere().isVisible());
    // Stands in for the real end of the program, so the test process goes on.
    uygulama.bitince = [](bool) {};
    uygulama.cikisIste(false);
    // A request made after quitting has to fail at once; a sheet would wait for an answer that
    // nobody can give.
    EXPECT_THROW(bekle(kok.servisler.pinIste(u"Belgeyi imzalamak için"_s)), KovenarHatasi);
    EXPECT_FALSE(uygulama.pencere().isVisible());
}
