/*
 * Drives the calendar page with clicks, keys and a settable clock, and compares its model, its
 * visible texts and its accessible items with what a pretend server holds in defter. The tests
 * steer that server by request name: names in bozuklar fail, names in tutulacaklar wait in
 * tutulanlar until yanitla() or hataVer() settles them, and istekler logs what was asked. Held
 * requests keep their index after they are answered, so the numbers given to yanitla() run on
 * through a test. Opening the page again with sayfayiAc() stands for a later visit. Expected dates
 * rest on a clock that starts on Thursday, 9 October 2025, at 11:53.
 */
#include "TakvimTesti.h"

#include "Deneme/Sunucu/Takvim/OrnekTakvim.h"
#include "Kovenar/Kabuk/SayfaIcerigi.h"
#include "Kovenar/Sayfalar/Takvim/Gorunumler/SaatAlani.h"
#include "Kovenar/Sayfalar/Takvim/Gorunumler/TakvimAyGorunumu.h"
#include "Kovenar/Sayfalar/Takvim/Gorunumler/TakvimListeGorunumu.h"
#include "Kovenar/Sayfalar/Takvim/Gorunumler/TumGunSeridi.h"
#include "Kovenar/Sayfalar/Takvim/Kenar/MiniAyIzgarasi.h"
#include "Kovenar/Sayfalar/Takvim/Ust/AramaSonuclari.h"
#include "KovenarAlan/Yanit/BelirsizHata.h"

#include <QClipboard>
#include <QDesktopServices>
#include <QMimeData>
#include <QScrollBar>
#include <QToolTip>

using namespace kovenar;
using namespace kovenar::arayuz;
using namespace kovenar::deneme;

namespace {

using G = TakvimGorunumu;

class TakvimEkraniTesti : public TakvimTesti
{
protected:
    // Counts occurrences in the model, not painted items, so the number does not depend on the
    // view or the window size. A hidden calendar gives 0.
    qsizetype gorunenSayisi(const QString& takvimId) const
    {
        return std::ranges::count(takvim().gorunurOrnekler(), takvimId, &TakvimOrnegi::takvimId);
    }
    // Moves the clock first and lets pending work run afterwards, so that this work already sees
    // the new time. A negative value sets the clock back.
    void ilerlet(qint64 ms)
    {
        saat.ilerlet(ms);
        dondur();
    }
};

TEST_F(TakvimEkraniTesti, YalnizSonAraliginYanitiSayilir)
{
    bozuklar << u"takvimleriGetir"_s;
    sayfayiAc();
    EXPECT_TRUE(yazilar().contains(agYok));
    bozuklar.clear();
    bas(u"Yeniden dene"_s);
    EXPECT_TRUE(yazilar().contains(u"Ekim 2025"));

    // Three moves with their answers held: October to March, on to April and back to October, as
    // requests 0, 1 and 2. Request 2 alone belongs to the range on screen, so the failure of 0
    // must neither show an error nor end the loading.
    tutulacaklar << u"etkinlikleriGetir"_s;
    for (const int adim : {5, 1, -6})
        takvim().kaydir(adim);
    yanitla(0, false);
    EXPECT_TRUE(takvim().yukleniyor() && !takvim().hata());
    // The answers arrive in the wrong order: April's comes after October's and must not replace
    // it.
    yanitla(2, true);
    yanitla(1, true);
    EXPECT_FALSE(takvim().yukleniyor());
    EXPECT_GT(gorunenSayisi(u"durusmalar"_s), 10);

    // Going to today asks again although October is already shown. When that fails, the error
    // appears beside the entries read before instead of emptying the page.
    takvim().buguneGit();
    yanitla(3, false);
    EXPECT_TRUE(yazilar().contains(agYok));
    EXPECT_GT(gorunenSayisi(u"durusmalar"_s), 10);
    bas(u"Tekrar dene"_s);
    yanitla(4, true);
    EXPECT_FALSE(yazilar().contains(agYok));
}

TEST_F(TakvimEkraniTesti, ReddedilenGizlemeYalnizKendiTakviminiGeriAlir)
{
    sayfayiAc();
    // Both changes wait on the server: index 0 hides Büro, index 1 Duruşmalar. The later one is
    // accepted first, so undoing the refused one by restoring a copy of the whole list would bring
    // Duruşmalar back as well.
    tutulacaklar << u"takvimGuncelle"_s;
    tikla(u"Büro görünsün"_s);
    tikla(u"Duruşmalar görünsün"_s);
    EXPECT_EQ(gorunenSayisi(u"buro"_s) + gorunenSayisi(u"durusmalar"_s), 0);
    yanitla(1, true);
    const KovenarHatasi ret(u"YETKI"_s, u"Bu takvim sizin değil."_s, 403);
    tutulanlar[0].hataVer(ret);
    dondur();
    EXPECT_TRUE(gorunen<QCheckBox>(ekran, u"Büro görünsün"_s)->isChecked());
    EXPECT_EQ(gorunenSayisi(u"durusmalar"_s), 0);
    // The notice lasts 3,500 ms: it is still there after 3,499 and gone one later.
    ilerlet(3'499);
    EXPECT_EQ(takvim().bildirim(), ret.ileti);
    ilerlet(1);
    EXPECT_FALSE(takvim().bildirim());

    // Two quick clicks leave in their order.
    tikla(u"Büro görünsün"_s);
    tikla(u"Büro görünsün"_s);
    // Two requests from above and one new: the second click waits until the first is answered, and
    // becomes index 3 after yanitla(2). Sent together, they could be saved in the wrong order and
    // leave Büro hidden.
    ASSERT_EQ(tutulanlar.size(), 3);
    yanitla(2, true);
    yanitla(3, true);
    EXPECT_TRUE(defter.takvimler[2].gorunur);
    // The one read is from opening the page; showing or hiding a calendar does not fetch the
    // events again.
    EXPECT_EQ(istekler.count(u"etkinlikleriGetir"_s), 1);
}

TEST_F(TakvimEkraniTesti, IsaretDahaEskiBirListeyleGeriGelmez)
{
    sayfayiAc();
    tutulacaklar << u"takvimleriGetir"_s;
    // Asks for the list before the click, so that its answer can arrive after the change and still
    // carry the state from before it.
    takvim().baslat();
    dondur();
    tikla(u"Duruşmalar görünsün"_s);
    // Checks that the server has saved the hiding, then puts the old value back just for answer 0.
    // The true value returns before answer 1 is given.
    ASSERT_FALSE(std::exchange(defter.takvimler[1].gorunur, true));
    yanitla(0, true);
    defter.takvimler[1].gorunur = false;
    EXPECT_EQ(gorunenSayisi(u"durusmalar"_s), 0);
    // The overtaken list is not simply dropped: the model has asked for a fresh one by itself,
    // which is index 1.
    ASSERT_EQ(tutulanlar.size(), 2);
    yanitla(1, true);
    EXPECT_EQ(gorunenSayisi(u"durusmalar"_s), 0);
}

TEST_F(TakvimEkraniTesti, InternetsizGizlenenGizliKalirVeSonraKaydedilir)
{
    sayfayiAc();
    bozuklar << u"takvimleriGetir"_s << u"etkinlikleriGetir"_s << u"takvimGuncelle"_s;
    tikla(u"Duruşmalar görünsün"_s);
    EXPECT_EQ(gorunenSayisi(u"durusmalar"_s), 0);
    sayfayiAc();
    EXPECT_EQ(gorunenSayisi(u"durusmalar"_s), 0) << "the next visit, too";
    EXPECT_FALSE(gorunen<QCheckBox>(ekran, u"Duruşmalar görünsün"_s)->isChecked());
    // The server knows nothing of the change yet, so the hiding seen on the second visit comes
    // from what was kept on this side.
    EXPECT_TRUE(defter.takvimler[1].gorunur);
    bozuklar.clear();
    takvim().baslat();
    dondur();
    EXPECT_FALSE(defter.takvimler[1].gorunur);
    // One failed attempt at the click and one that succeeded after the list could be read. Failed
    // requests are logged too, so a further attempt during the offline visit would make this 3.
    EXPECT_EQ(istekler.count(u"takvimGuncelle"_s), 2);
    tikla(u"Duruşmalar görünsün"_s);
    EXPECT_GT(gorunenSayisi(u"durusmalar"_s), 10);
}

TEST_F(TakvimEkraniTesti, KaydedilenGorunurlukInternetsizDonusteDeDurur)
{
    // The first pass hides the calendar, the second shows it again. Both directions matter: the
    // offline visit must follow the last saved choice and not the list as it was read before the
    // click.
    for (const bool gorunur : {false, true}) {
        bozuklar.clear();
        sayfayiAc();
        tikla(u"Duruşmalar görünsün"_s);
        EXPECT_EQ(defter.takvimler[1].gorunur, gorunur);
        bozuklar << u"takvimleriGetir"_s << u"etkinlikleriGetir"_s;
        sayfayiAc();
        EXPECT_EQ(gorunenSayisi(u"durusmalar"_s) > 0, gorunur);
    }
}

TEST_F(TakvimEkraniTesti, GorunumVeTatilSecimiSonrakiZiyareteKalir)
{
    sayfayiAc();
    // The month grid starts on Monday, 29 September, so index 30 is 29 October.
    const auto& yirmiDokuzu = takvim().gunler()[30];
    EXPECT_TRUE(yirmiDokuzu.gun == u"2025-10-29" && yirmiDokuzu.resmiTatilMi());
    tikla(u"Tatiller görünsün"_s);
    tikla(u"Liste"_s);
    sayfayiAc();
    EXPECT_EQ(takvim().gorunum(), G::liste);
    EXPECT_EQ(gorunenSayisi(u"tatiller"_s), 0);
    auto* liste = gorunen<TakvimListeGorunumu>(ekran);
    EXPECT_EQ(okunanlar(liste, u"Bugün · 9 Ekim 2025 Perşembe"_s).size(), 1);
    EXPECT_EQ(okunanlar(liste, u"Yarın · 10 Ekim"_s).size(), 1);
    // A row under the pinned header is out of reach.
    gorunen<QScrollBar>(liste->parentWidget()->parentWidget())->setValue(50);
    // The points are in the list's own coordinates. With 50 scrolled away, y 60 lies 10 below the
    // top of the visible part, under the header, and y 90 lies 40 below it.
    EXPECT_EQ(liste->hedefBul({50, 60}), -1);
    EXPECT_GT(liste->hedefBul({50, 90}), 0);
}

TEST_F(TakvimEkraniTesti, AyHucresiTasarVeGuneGirer)
{
    // A title that looks like markup: the cell has to read it out as it stands, and the tooltip,
    // which is rich text, has to escape it. Unescaped, Qt would render it as tags.
    defter.etkinlikler[0].baslik = u"<img src=x> & <b>"_s;
    sayfayiAc();
    auto* ay = gorunen<TakvimAyGorunumu>(ekran);
    const auto cip = okunanlar(ay, u"<img src=x> & <b>, 10:30–11:00"_s);
    ASSERT_EQ(cip.size(), 1);
    // Accessible rectangles are in screen coordinates, whereas the event wants the widget's
    // position first and the screen's second.
    QHelpEvent ipucu(QEvent::ToolTip, ay->mapFromGlobal(cip[0]->rect().center()), cip[0]->rect().center());
    QApplication::sendEvent(ay, &ipucu);
    EXPECT_EQ(QToolTip::text(), u"<p>&lt;img src=x&gt; &amp; &lt;b&gt;</p>"_s);
    QToolTip::hideText();

    // Cell 19 counted from 29 September is 18 October. The click lands 8 pixels inside its lower
    // left corner, and the form opens with that date and no time.
    QTest::mouseDClick(ay, Qt::LeftButton, {}, ay->hucre(19).bottomLeft() + QPoint(8, -8));
    EXPECT_EQ(takvim().pencere(), EtkinlikAcilisi(YeniEtkinlik{u"2025-10-18"_s}));
    tikla(u"Vazgeç"_s);

    takvim().kaydir(0);
    const auto fazla = okunanlar(ay, u"+4 daha"_s);
    ASSERT_EQ(fazla.size(), 1);
    ustuneTikla(ay, fazla[0]);
    EXPECT_EQ(takvim().gorunum(), G::gun);
    EXPECT_EQ(okunanlar(gorunen<SaatAlani>(ekran)).size(), 7);
}

TEST_F(TakvimEkraniTesti, AyHucresindeBosSatirlarUzunBasliklaraPaylasilir)
{
    // The numbers give three titles and the start times 10:00, 11:00 and 12:00, so the entries
    // differ and have a fixed order.
    const QString baslik = u"Duruşma — 2025/1%1 Ankara 12. Asliye Ticaret Mahkemesi"_s;
    defter.etkinlikler.clear();
    for (int i = 0; i < 3; ++i)
        defter.etkinlikler.append(
            etkinlikYap({u"durusmalar"_s, baslik.arg(i), 1, u"1%1:00"_s.arg(i), 30}, u"2025-10-09"_s, i + 1));
    sayfayiAc();
    auto* ay = gorunen<TakvimAyGorunumu>(ekran);
    // A chip counts as two-line when its accessible rectangle is higher than 30 pixels. In the
    // first window there is room to wrap one title; the taller window has room for all three.
    const auto ikiSatirli = [&] {
        return std::ranges::count_if(okunanlar(ay), [](const auto& o) {
            return o->text(QAccessible::Name).startsWith(u"Duruşma") && o->rect().height() > 30;
        });
    };
    EXPECT_EQ(ikiSatirli(), 1);
    pencere->resize(1000, 1100);
    dondur();
    EXPECT_EQ(ikiSatirli(), 3);
}

TEST_F(TakvimEkraniTesti, BosSaatteSuruklemeEtkinlikBaslatir)
{
    onizleme.tercihler.yaz(u"takvim.gorunum"_s, u"hafta"_s);
    sayfayiAc();
    auto* saatler = gorunen<SaatAlani>(ekran);
    // An hour is 48 pixels high, so 09:00 lies at 432, and the view starts 8 pixels above it, at
    // 424. y() is negative because the scrolled widget is moved up.
    EXPECT_EQ(-saatler->y(), 9 * 48 - 8) << "Monday's meeting, although it is noon";
    const int carsamba = saatler->sutunlar()[2].yer.center().x();
    // Press height, release height and expected form. A quarter of an hour is 12 pixels; the upper
    // end is rounded down and the lower one up: 437 gives 09:00 and 490 gives 10:15, also when
    // dragged upwards. A press without vertical movement gives one hour. -50 stops at 00:00, and
    // 5000 at midnight, which is written as 00:00 of the next day.
    const std::tuple<int, int, YeniEtkinlik> durumlar[] = {
        {437, 437, {u"2025-10-08"_s, u"09:00"_s, {}, u"10:00"_s}},
        {490, 437, {u"2025-10-08"_s, u"09:00"_s, {}, u"10:15"_s}},
        {100, -50, {u"2025-10-08"_s, u"00:00"_s, {}, u"02:15"_s}},
        {1100, 5000, {u"2025-10-08"_s, u"22:45"_s, u"2025-10-09"_s, u"00:00"_s}}};
    for (const auto& [ust, alt, beklenen] : durumlar) {
        QTest::mousePress(saatler, Qt::LeftButton, {}, {carsamba, ust});
        // The pointer also moves 200 pixels sideways; the day stays the one on which the button
        // was pressed.
        QTest::mouseMove(saatler, {carsamba + 200, alt});
        QTest::mouseRelease(saatler, Qt::LeftButton, {}, {carsamba + 200, alt});
        EXPECT_EQ(takvim().pencere(), EtkinlikAcilisi(beklenen));
        tikla(u"Vazgeç"_s);
    }
    QTest::mouseDClick(gorunen<TumGunSeridi>(ekran), Qt::LeftButton, {}, {carsamba, 45});
    EXPECT_EQ(takvim().pencere(),
              EtkinlikAcilisi(YeniEtkinlik{.baslangicTarih = u"2025-10-08"_s, .tumGun = true}));
    tikla(u"Vazgeç"_s);
    // A click on an existing block opens that event, not a form for a new one.
    ustuneTikla(saatler, okunanlar(saatler, u"Müvekkil görüşmesi, 14:00–15:00"_s).value(0));
    EXPECT_EQ(std::get<TakvimOrnegi>(*takvim().pencere()).id, u"e2"_s);
}

TEST_F(TakvimEkraniTesti, KisayollarYaziAlanlariniRahatBirakir)
{
    sayfayiAc();
    tusla(Qt::Key_Right);
    EXPECT_EQ(takvim().odak(), u"2025-11-09"_s);
    // With Ctrl held, H is not the shortcut for the week. The plain letter below is, in upper case
    // too, and after it the left arrow goes back 7 days, from 9 to 2 November, instead of a month.
    tusla(Qt::Key_H, Qt::ControlModifier);
    EXPECT_EQ(takvim().gorunum(), G::ay);
    yaz("H");
    tusla(Qt::Key_Left);
    EXPECT_EQ(takvim().odak(), u"2025-11-02"_s);

    tikla(u"Takvimde ara"_s);
    // These letters belong to the search field now: the view must not change, and the n must not
    // open a form.
    yaz("tgaln");
    EXPECT_TRUE(takvim().gorunum() == G::hafta && !takvim().pencere());
    tusla(Qt::Key_Escape);
    tusla(Qt::Key_Right);
    QApplication::setDoubleClickInterval(60'000);
    yaz("n");
    EXPECT_EQ(takvim().pencere(), EtkinlikAcilisi(YeniEtkinlik{u"2025-11-02"_s}));
    yaz("Kesif");
    // The form has taken the focus, and the n that opened it has not slipped into the title.
    EXPECT_EQ(qobject_cast<QLineEdit*>(QApplication::focusWidget())->text(), u"Kesif");
    // The interval holds for the whole application, so it must not stay at a minute for later
    // tests.
    QApplication::setDoubleClickInterval(0);
}

TEST_F(TakvimEkraniTesti, KucukAyOdagiIzlerVeUykudanSonraBugunDogrudur)
{
    sayfayiAc();
    auto* mini = gorunen<MiniAyIzgarasi>(ekran);
    EXPECT_TRUE(mini->isaretli(u"2025-10-05"_s));
    for (const auto& gun : {u"2025-10-09"_s, u"2025-10-29"_s, u"2025-10-11"_s})
        EXPECT_FALSE(mini->isaretli(gun) || mini->vurgulu(gun));
    // Leafing in the small month moves neither the page nor its focus date.
    tikla(u"Sonraki ay"_s);
    EXPECT_TRUE(mini->ay() == u"2025-11-01" && takvim().odak() == u"2025-10-09");

    ASSERT_TRUE(sekmeyleGit(u"Gün seçin"_s));
    // The keys start from 1 November, the first day of the month shown: up is 25 October, left is
    // 24 October, and Return opens that day. The small month then follows back to October.
    for (const auto tus : {Qt::Key_Up, Qt::Key_Left, Qt::Key_Return})
        tusla(tus);
    EXPECT_TRUE(takvim().odak() == u"2025-10-24" && takvim().gorunum() == G::gun);
    EXPECT_TRUE(mini->ay() == u"2025-10-01" && mini->vurgulu(u"2025-10-24"_s));

    tikla(u"Bugün"_s);
    tikla(u"Sonraki ay"_s);
    // The focus date is already today and does not change here, so the small month must return by
    // the press itself and not by a change of date.
    tikla(u"Bugün"_s);
    EXPECT_EQ(mini->ay(), u"2025-10-01"_s);

    // 11:53 plus 13 hours is 00:53 on the next day.
    ilerlet(13 * 3'600'000);
    EXPECT_EQ(takvim().bugun(), u"2025-10-10"_s);
    EXPECT_EQ(yerelSaat(takvim().simdi()), u"00:53"_s);
}

TEST_F(TakvimEkraniTesti, AcilanAraliginIlkEtkinligiGorunur)
{
    onizleme.tercihler.yaz(u"takvim.gorunum"_s, u"hafta"_s);
    // The week after that of 9 October has Keşif in the morning, and the one after it has an entry
    // a minute before midnight on 23 October. One needs the view near its top, the other at its
    // very bottom.
    const qint64 gece = EtkinlikFormu::zaman(u"2025-10-23", u"23:59");
    defter.etkinlikler = {etkinlikYap({u"kisisel"_s, u"Keşif"_s, 7, u"08:30"_s, 60}, u"2025-10-09"_s, 1)};
    defter.etkinlikler.append({.id = u"son"_s, .takvimId = u"kisisel"_s, .baslik = u"Temyiz süresi"_s});
    // Start and end are equal: an entry without length must be brought into view as well.
    defter.etkinlikler.last().baslangic = defter.etkinlikler.last().bitis = gece;
    sayfayiAc();
    auto* saatler = gorunen<SaatAlani>(ekran);
    auto* cubuk = gorunen<QScrollBar>(saatler->parentWidget()->parentWidget());
    // visibleRegion() leaves out what the scroll area clips, so a block counts when its centre is
    // on screen. A block that does not exist gives false too.
    const auto gorunur = [&](const QString& adi) {
        const auto blok = okunanlar(saatler, adi).value(0);
        return blok && saatler->visibleRegion().contains(
                           QRect(saatler->mapFromGlobal(blok->rect().center()), QSize(1, 1)));
    };
    // Starts at the far end, so that Keşif cannot be in view by chance.
    cubuk->setValue(cubuk->maximum());
    tusla(Qt::Key_Right);
    EXPECT_TRUE(gorunur(u"Keşif"_s));
    ilerlet(60'000);
    cubuk->setValue(cubuk->maximum());
    takvim().yenidenDene();
    dondur();
    EXPECT_FALSE(gorunur(u"Keşif"_s)) << "a reload leaves the view where it is";
    cubuk->setValue(0);
    tusla(Qt::Key_Right);
    EXPECT_TRUE(gorunur(u"Temyiz süresi"_s));
    // Not when she has scrolled on before it came.
    tusla(Qt::Key_Left);
    cubuk->setValue(0);
    tutulacaklar << u"etkinlikleriGetir"_s;
    tusla(Qt::Key_Right);
    // Qt emits actionTriggered() for this, as for a user's own step; setValue() does not.
    cubuk->triggerAction(QAbstractSlider::SliderSingleStepAdd);
    yanitla(0, true);
    EXPECT_FALSE(gorunur(u"Temyiz süresi"_s));
    tutulacaklar.clear();
    // A week that has been read opens so without internet, too.
    bozuklar << u"etkinlikleriGetir"_s;
    tusla(Qt::Key_Left);
    EXPECT_TRUE(takvim().hata() && gorunur(u"Keşif"_s));
    bozuklar.clear();

    defter.etkinlikler = ornekEtkinlikler(u"2025-10-09"_s);
    tikla(u"Liste"_s);
    tikla(u"Bugün"_s);
    auto* liste = gorunen<TakvimListeGorunumu>(ekran);
    auto* listeCubugu = gorunen<QScrollBar>(liste->parentWidget()->parentWidget());
    listeCubugu->setValue(300);
    // Makes sure the list is long enough to scroll this far; otherwise the 0 below would prove
    // nothing.
    ASSERT_EQ(listeCubugu->value(), 300);
    tikla(u"Bugün"_s);
    EXPECT_EQ(listeCubugu->value(), 0);
}

TEST_F(TakvimEkraniTesti, AcikKalanSayfaEskimez)
{
    sayfayiAc();
    // Exactly one, so an entry that a repeated read had added twice would fail as well.
    const auto gelen = [&](const QString& baslik) {
        const auto& ornekler = takvim().gorunurOrnekler();
        return std::ranges::count(ornekler, baslik, &TakvimOrnegi::baslik) == 1;
    };
    // Changes the server behind the page's back. The number grows with the list, so that two added
    // events do not share one.
    const auto ekle = [&](const QString& baslik, const QString& takvimId = u"durusmalar"_s) {
        defter.etkinlikler.append(etkinlikYap({takvimId, baslik, 1, u"11:00"_s, 30}, u"2025-10-09"_s,
                                              defter.etkinlikler.size() + 100));
    };
    ekle(u"Ertelenen"_s);
    QEvent donus(QEvent::WindowActivate);
    // Coming back to the window reads again only after some time: 30 seconds are too few, 61 in
    // total are enough.
    ilerlet(30'000);
    QApplication::sendEvent(ekran->window(), &donus);
    dondur();
    EXPECT_FALSE(gelen(u"Ertelenen"_s));
    ilerlet(31'000);
    QApplication::sendEvent(ekran->window(), &donus);
    EXPECT_TRUE(dondur([&] { return gelen(u"Ertelenen"_s); }));

    ekle(u"Yandaki pencereden bakılan"_s);
    // No activation this time: a page that merely stays open has to refresh by itself.
    ilerlet(15 * 60'000);
    EXPECT_TRUE(dondur([&] { return gelen(u"Yandaki pencereden bakılan"_s); }));

    // The clock was fast, and is put right.
    ekle(u"Sonradan gelen"_s);
    // The last read now lies in the future. A plain "now minus last read" would be negative and
    // hold back the refresh for three hours.
    ilerlet(-3 * 3'600'000);
    QApplication::sendEvent(ekran->window(), &donus);
    EXPECT_TRUE(dondur([&] { return gelen(u"Sonradan gelen"_s); }));

    // Neither the calendar nor its event has been read yet, so going to today must bring more than
    // the events of known calendars.
    defter.takvimler.append({u"keşifler"_s, u"Keşifler"_s, u"#15803D"_s, u"ozel"_s, true, 3});
    ekle(u"Yeni takvimdeki"_s, u"keşifler"_s);
    takvim().buguneGit();
    EXPECT_TRUE(dondur([&] { return gelen(u"Yeni takvimdeki"_s); }));

    ekle(u"Gece gelen"_s);
    // The steps so far put the clock at about 09:09, so 16 hours later it is past 01:00 on 10
    // October. The focus moves along with today, as the date of the new form shows.
    ilerlet(16 * 3'600'000);
    EXPECT_TRUE(dondur([&] { return gelen(u"Gece gelen"_s); }));
    yaz("n");
    EXPECT_EQ(takvim().pencere(), EtkinlikAcilisi(YeniEtkinlik{u"2025-10-10"_s}));
}

TEST_F(TakvimEkraniTesti, OkunmayanGunBosGorunmez)
{
    // Returns the whole spoken name of the day, where an unread day carries its mark; empty if the
    // day is not found.
    const auto ayinGunu = [&](const QString& gun) {
        const auto okunan = okunanlar(gorunen<TakvimAyGorunumu>(ekran), gun).value(0);
        return okunan ? okunan->text(QAccessible::Name) : QString();
    };
    const QString bilinmeyen = u"15 Kasım 2025 Cumartesi, bilinmiyor"_s;
    sayfayiAc();
    EXPECT_EQ(ayinGunu(u"15 Ekim"_s), u"15 Ekim 2025 Çarşamba"_s);
    tutulacaklar << u"etkinlikleriGetir"_s;
    takvim().kaydir(1);
    dondur();
    EXPECT_EQ(ayinGunu(u"15 Kasım"_s), bilinmeyen);
    EXPECT_EQ(ayinGunu(u"1 Kasım"_s), u"1 Kasım 2025 Cumartesi"_s) << "October's page showed it, too";
    yanitla(0, false);
    EXPECT_EQ(ayinGunu(u"15 Kasım"_s), bilinmeyen);
    tikla(u"Liste"_s);
    yanitla(1, false);
    // October's page reached to 9 November. The list covers 31 days from 1 November, so the unread
    // rest runs from the 10th to 1 December and is named as one range.
    EXPECT_EQ(okunanlar(gorunen<TakvimListeGorunumu>(ekran), u"10 Kasım – 1 Aralık: okunamadı"_s).size(), 1);

    // The small month asks for the days that the page doesn't show.
    tutulacaklar.clear();
    onizleme.tercihler.yaz(u"takvim.gorunum"_s, u"hafta"_s);
    sayfayiAc();
    auto* mini = gorunen<MiniAyIzgarasi>(ekran);
    EXPECT_TRUE(mini->isaretli(u"2025-10-02"_s) && !mini->isaretli(u"2025-10-03"_s));
    tikla(u"Sonraki ay"_s);
    EXPECT_TRUE(mini->isaretli(u"2025-11-17"_s) && !mini->isaretli(u"2025-11-18"_s));
    // A day that was read and is empty has a plain name, unlike 15 December below, whose read
    // fails.
    EXPECT_EQ(okunanlar(mini, u"18 Kasım 2025 Salı"_s)[0]->text(QAccessible::Name), u"18 Kasım 2025 Salı"_s);
    bozuklar << u"etkinlikleriGetir"_s;
    tikla(u"Sonraki ay"_s);
    EXPECT_EQ(okunanlar(mini, u"15 Aralık 2025 Pazartesi, bilinmiyor"_s).size(), 1);

    // Nothing has failed while the calendars are asked for.
    pencere.reset();
    saat.ilerlet(62 * 86'400'000LL);
    bozuklar.clear();
    tutulacaklar << u"takvimleriGetir"_s;
    onizleme.tercihler.yaz(u"takvim.gorunum"_s, u"liste"_s);
    sayfayiAc();
    EXPECT_EQ(okunanlar(gorunen<TakvimListeGorunumu>(ekran), u"10 Aralık – 9 Ocak: yükleniyor…"_s).size(), 1);
}

TEST_F(TakvimEkraniTesti, InternetsizdeOkunmusOlanGorunurVeHesapGelinceTazelenir)
{
    // Reports a new state of the account connection to the model, as a change of the network
    // would.
    const auto baglanti = [this](BaglantiDurumu durum) {
        model.bilesenler.ata({{Bilesen::hesap, {durum, {}, saat.simdi()}}});
        dondur();
    };
    bozuklar << u"takvimleriGetir"_s << u"etkinlikleriGetir"_s;
    sayfayiAc();
    // Still connecting is no reason to ask again: the button remains. Being connected starts the
    // read without it.
    baglanti(BaglantiDurumu::baglaniyor);
    EXPECT_TRUE(dugme(u"Yeniden dene"_s));
    bozuklar.clear();
    baglanti(BaglantiDurumu::bagli);
    EXPECT_GT(gorunenSayisi(u"durusmalar"_s), 10) << "nobody had to press anything";

    ilerlet(3'600'000);
    tutulacaklar << u"takvimleriGetir"_s;
    bozuklar << u"etkinlikleriGetir"_s;
    sayfayiAc();
    EXPECT_TRUE(yazilar().contains(u"Ekim 2025")) << "while the server is silent, too";
    yanitla(0, false);
    EXPECT_GT(gorunenSayisi(u"durusmalar"_s), 10);
    EXPECT_TRUE(yazilar().contains(agYok));
    // The page was first read at 11:53. An hour of 12 shows that it refreshed itself while it was
    // open; the minutes are left out of the check.
    EXPECT_TRUE(yazilar().contains(u"Takvim en son 09.10.2025 12:"));
    // January has not been read before, so there is nothing to show and no time of a last read to
    // name.
    takvim().kaydir(3);
    dondur();
    EXPECT_EQ(gorunenSayisi(u"durusmalar"_s), 0);
    EXPECT_FALSE(yazilar().contains(u"Takvim en son"));
    bozuklar.clear();
    tutulacaklar.clear();
    bas(u"Tekrar dene"_s);
    EXPECT_FALSE(yazilar().contains(agYok));
}

TEST_F(TakvimEkraniTesti, EskiVeEksikBilgiSoylenir)
{
    // The reference stays bound to the value inside the optional, so the assignment further down
    // changes what the second visit reads.
    qint64& sonDurusma = onizleme.panelServisleri.tebligatlar.esitleme.durusma.sonBasari.emplace();
    // 47 hours are not yet worth a warning. The 26 days below are, and lead from 9 October back to
    // 13 September at the same time of day.
    sonDurusma = saat.simdiMs() - 47 * 3'600'000;
    sayfayiAc();
    EXPECT_FALSE(yazilar().contains(u"eşitlendi") || yazilar().contains(u"okunamadı"));
    sonDurusma = saat.simdiMs() - 26 * 86'400'000LL;
    // An event without an id cannot be used. It is left out and counted in a notice, and does not
    // spoil the rest of the answer.
    defter.etkinlikler[0].id.clear();
    sayfayiAc();
    EXPECT_TRUE(yazilar().contains(u"Duruşmalar en son 13.09.2025 11:53 tarihinde eşitlendi"));
    EXPECT_TRUE(yazilar().contains(u"1 etkinlik okunamadı"));
    EXPECT_GT(gorunenSayisi(u"durusmalar"_s), 10) << "the others are there";
}

TEST_F(TakvimEkraniTesti, AydanListeyeGecinceAyinBasindanBaslar)
{
    sayfayiAc();
    // Another month's list starts on its first day, the current month's on today: two steps on
    // gives 1 December, two back gives 9 October and not the 1st.
    for (const auto& [adim, ilkGun] : {std::pair(2, u"2025-12-01"_s), {-2, u"2025-10-09"_s}}) {
        takvim().kaydir(adim);
        tikla(u"Liste"_s);
        EXPECT_EQ(takvim().gunler()[0].gun, ilkGun);
        tikla(u"Ay"_s);
    }
}

TEST_F(TakvimEkraniTesti, YanitiKaybolanDegisikliktenSonraListeYenidenOkunur)
{
    const auto yanitKaybolsun = [&] {
        // belirsizSay() marks the error as one with an unknown outcome: the server may have
        // carried out the request. The page must then read the state again instead of taking the
        // change as failed.
        tutulanlar.last().hataVer(belirsizSay(KovenarHatasi(u"AG"_s, u"Yanıt gelmedi."_s, 503)));
        dondur();
        EXPECT_TRUE(yazilar().contains(u"Yanıt gelmedi."));
    };
    sayfayiAc();
    tutulacaklar << u"takvimSil"_s << u"abonelikOlustur"_s;
    tikla(u"Büro düzenle"_s);
    tikla(u"Sil"_s);
    tikla(u"Evet, sil"_s);
    // The server has done the deletion although its answer is lost, so the missing checkbox must
    // come from a new read.
    defter.takvimSil(u"buro"_s);
    yanitKaybolsun();
    EXPECT_FALSE(gorunen<QCheckBox>(ekran, u"Büro görünsün"_s));

    // Lets the first link be made at once, so that there is an address on screen which the lost
    // answer can make doubtful.
    tutulacaklar.removeLast();
    tikla(u"Telefon takvimine bağla"_s);
    tikla(u"Bağlantı oluştur"_s);
    EXPECT_TRUE(yazilar().contains(u".ics"));
    tutulacaklar << u"abonelikOlustur"_s;
    tikla(u"Yeni bağlantı oluştur"_s);
    defter.abonelikOlustur();
    yanitKaybolsun();
    EXPECT_FALSE(yazilar().contains(u".ics")) << "the old address may be dead";
    EXPECT_TRUE(yazilar().contains(u"Bağlantı açık · "));
}

TEST_F(TakvimEkraniTesti, AramaDuraklayincaSorarVeHatayiGizlemez)
{
    sayfayiAc();
    tikla(u"Takvimde ara"_s);
    // Without the space this is a single letter, for which nothing is asked even after the pause.
    yaz(" t");
    ilerlet(250);
    yaz("opla");
    // The pause of 250 ms runs from the last key, so nothing is sent at 249.
    ilerlet(249);
    EXPECT_FALSE(istekler.contains(u"etkinlikAra"_s));
    bozuklar << u"etkinlikAra"_s;
    ilerlet(1);
    EXPECT_TRUE(yazilar().contains(agYok) && !yazilar().contains(u"Sonuç yok."));
    bozuklar.clear();
    yaz("x");
    ilerlet(250);
    EXPECT_TRUE(yazilar().contains(u"Sonuç yok.") && !yazilar().contains(agYok));
    tutulacaklar << u"etkinlikAra"_s;
    // Back to "topla", with its answer held: the result for "toplax" must not stand under the new
    // question.
    tusla(Qt::Key_Backspace);
    ilerlet(250);
    EXPECT_FALSE(yazilar().contains(u"Sonuç yok.")) << "that was the question before";
    yanitla(0, true);
    EXPECT_EQ(okunanlar(gorunen<AramaSonuclari>(ekran),
                        u"Haftalık büro toplantısı, 8 Eylül 2025 Pazartesi · 09:00 · tekrarlı (ilk tarih)"_s)
                  .size(),
              1);
    tusla(Qt::Key_Down);
    tusla(Qt::Key_Return);
    // A hit in a repeating series leads to the first date of the series, and its editor asks about
    // deleting the whole of it.
    EXPECT_EQ(takvim().odak(), u"2025-09-08"_s);
    EXPECT_FALSE(gorunen<AramaSonuclari>(ekran));
    tikla(u"Sil"_s);
    EXPECT_TRUE(yazilar(duzenleyici()).contains(u"Tekrarlayan serinin tamamı silinsin mi?"));
}

TEST_F(TakvimEkraniTesti, YanitiKaybolanTakvimSorulmadanIkiKezEklenmez)
{
    sayfayiAc();
    tikla(u"Takvim ekle"_s);
    tutulacaklar << u"takvimOlustur"_s;
    yaz("Kesif");
    tusla(Qt::Key_Return);
    // Counted before the answer is lost, so that the one extra read can be put down to the loss.
    const auto okunan = istekler.count(u"takvimleriGetir"_s);
    tutulanlar.last().hataVer(belirsizSay(KovenarHatasi(u"AG"_s, u"Yanıt gelmedi."_s, 503)));
    dondur();
    EXPECT_EQ(istekler.count(u"takvimleriGetir"_s), okunan + 1);
    EXPECT_TRUE(yazilar().contains(u"Takvim eklenmiş olabilir."));
    // Return alone does not send the calendar a second time while it may already exist; that takes
    // the button below.
    tusla(Qt::Key_Return);
    EXPECT_EQ(istekler.count(u"takvimOlustur"_s), 1);
    tikla(u"Yeniden ekle"_s);
    EXPECT_EQ(istekler.count(u"takvimOlustur"_s), 2);
}

TEST_F(TakvimEkraniTesti, TakvimKutusunuYalnizKendiKaydiKapatir)
{
    sayfayiAc();
    tikla(u"Takvim ekle"_s);
    yaz("  ");
    tusla(Qt::Key_Return);
    EXPECT_FALSE(istekler.contains(u"takvimOlustur"_s));
    tutulacaklar << u"takvimOlustur"_s;
    // Together with the two spaces typed before, the name is cut at 60 characters, which leaves 58
    // of the 70.
    yaz(QByteArray(70, 'x').constData());
    tusla(Qt::Key_Return);
    // A second Return while the first request is still under way must not create a second
    // calendar.
    tusla(Qt::Key_Return);
    // Another box is open by the time the new calendar is saved. The late answer must not close
    // it, although the list read after it fails.
    tikla(u"Büro düzenle"_s);
    bozuklar << u"takvimleriGetir"_s;
    yanitla(0, true);
    EXPECT_EQ(istekler.count(u"takvimOlustur"_s), 1);
    EXPECT_TRUE(defter.takvimler[3].ad == u"  "_s + QString(58, u'x') &&
                defter.takvimler[3].renk == u"#4B5563");
    ASSERT_TRUE(gorunen<QLineEdit>(ekran, u"Takvim adı"_s));
    // The list could not be read again: a range that loads does not hide that.
    takvim().kaydir(1);
    dondur();
    EXPECT_TRUE(yazilar().contains(agYok));
    bozuklar.clear();
    bas(u"Tekrar dene"_s);
    EXPECT_TRUE(!takvim().hata() && takvim().takvimler().deger()->size() == 4);

    bas(u"Sil"_s);
    // The first press merely asks; the calendars are still complete until the second confirms.
    EXPECT_EQ(defter.takvimler.size(), 4);
    bas(u"Evet, sil"_s);
    EXPECT_EQ(takvim().bildirim(), u"Takvim ve etkinlikleri silindi."_s);
    EXPECT_FALSE(gorunen<QLineEdit>(ekran, u"Takvim adı"_s) || gorunen<QCheckBox>(ekran, u"Büro görünsün"_s));
}

TEST_F(TakvimEkraniTesti, AbonelikDurumuBilinmedenYenisiOnerilmez)
{
    defter.besleme = {.var = true, .sonErisim = isoZamanCoz(u"2025-03-05T11:07:00Z")};
    bozuklar << u"abonelikGetir"_s;
    sayfayiAc();
    tikla(u"Telefon takvimine bağla"_s);
    EXPECT_TRUE(yazilar().contains(agYok));
    // With the state unknown, neither button may appear: a link may exist already, and making a
    // new one would end it.
    EXPECT_FALSE(dugme(u"Bağlantı oluştur"_s) || dugme(u"Yeni bağlantı oluştur"_s));
    bozuklar.clear();
    bas(u"Yeniden dene"_s);
    // 11:07 UTC is shown in local time, three hours ahead.
    EXPECT_TRUE(yazilar().contains(u"Bağlantı açık · son eşitleme 05.03.2025 14:07. "));

    bas(u"Yeni bağlantı oluştur"_s);
    tikla(u"Kopyala"_s);
    const QString adres = QApplication::clipboard()->text();
    EXPECT_TRUE(adres.startsWith(u"https://") && yazilar().contains(adres));
    // Asks clipboard managers that know this hint not to keep the address in their history.
    EXPECT_EQ(QApplication::clipboard()->mimeData()->data(u"x-kde-passwordManagerHint"_s), "secret");
    {
        // Everybody on the computer reads what a program was started with.
        const QTemporaryDir klasor;
        const QByteArray yol = qgetenv("PATH");
        // Puts the search path back even when an ASSERT leaves the block early.
        const auto geri = qScopeGuard([&] { qputenv("PATH", yol); });
        qputenv("PATH", klasor.path().toUtf8() + ':' + yol);
        QFile acici(klasor.filePath(u"xdg-open"_s));
        ASSERT_TRUE(acici.open(QIODevice::WriteOnly));
        // Stands in for the system's opener: it writes its argument to the error output and to a
        // file beside itself, then fails. The absent file shows that it was not run, and the
        // captured output that the address was not printed there.
        acici.write("#!/bin/sh\necho \"$1\" >&2\necho \"$1\" > \"$0.acilan\"\nexit 3\n");
        acici.setPermissions(QFile::ReadOwner | QFile::ExeOwner);
        acici.close();
        testing::internal::CaptureStderr();
        bas(u"Takvim uygulamasında aç"_s);
        EXPECT_TRUE(dondur([&] { return yazilar().contains(u"adresi kopyalayıp uygulamanıza yapıştırın"); }));
        EXPECT_FALSE(QFile::exists(acici.fileName() + u".acilan"_s));
        EXPECT_EQ(testing::internal::GetCapturedStderr().find(".ics"), std::string::npos);
    }
    sayfayiAc();
    tikla(u"Telefon takvimine bağla"_s);
    // The address is shown when it is made and not on later visits; then the page knows just the
    // state.
    EXPECT_TRUE(!yazilar().contains(adres) && yazilar().contains(u"henüz eşitlenmedi"));
    bas(u"Kapat"_s);
    EXPECT_TRUE(!defter.besleme.var && dugme(u"Bağlantı oluştur"_s));

    bozuklar << u"abonelikGetir"_s;
    // Before making a link the page asks for the state again, and while that fails it creates
    // nothing.
    bas(u"Bağlantı oluştur"_s);
    EXPECT_TRUE(yazilar().contains(agYok) && !defter.besleme.var);
    bozuklar.clear();
    defter.besleme = {.var = true, .sonErisim = isoZamanCoz(u"2025-03-05T11:07:00Z")};
    bas(u"Bağlantı oluştur"_s);
    EXPECT_TRUE(yazilar().contains(u"Bağlantı açık · son eşitleme 05.03.2025 14:07. "))
        << "her other computer has made it meanwhile";
    EXPECT_TRUE(defter.besleme.sonErisim) << "a new one would end it";
}

TEST_F(TakvimEkraniTesti, SonrakiHesapOncekininTakviminiGormez)
{
    const auto* sayfa = ac<SayfaIcerigi>(Sayfa::takvim);
    // Looks the screen up at each call, because the change of account may replace it and a kept
    // pointer would then be stale.
    const auto gorunenler = [&] { return gorunen<TakvimEkrani>(sayfa)->model().gorunurOrnekler(); };
    // Holidays belong to no account and may stay on screen, so they are not counted.
    const auto kendininki = [](const TakvimOrnegi& o) { return !o.tatilMi(); };
    ASSERT_TRUE(dondur([&] { return std::ranges::any_of(gorunenler(), kendininki); }));
    // The server has nothing left to give, so an entry seen after the change could only come from
    // what was kept for the first account.
    defter.etkinlikler.clear();
    auto hesap = **model.hesap;
    hesap.kullaniciId += u"2"_s;
    model.hesap.ata(hesap);
    EXPECT_TRUE(dondur([&] { return std::ranges::none_of(gorunenler(), kendininki); }));
}

} // namespace
