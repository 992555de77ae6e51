/*
 * Checks that keys and clicks on their way to one place don't take effect in another that has just
 * appeared there. The fixture shows a window with a text field and a region, and sor opens a
 * question over it. Tests then type into whatever has the focus, or send events with made-up
 * times, and look at what the question accepted. The double-click interval sets how long a pause
 * must be: very long where none may count, zero where none is needed. Other tests cover where the
 * keyboard goes when windows change, held keys, double clicks and hidden fields.
 */
#include "Kovenar/Kit/Tema/GirdiBekcisi.h"

#include "Testler/Ciftler/EkranElleri.h"

#include "Kovenar/Kit/Kit.h"
#include "Kovenar/Kit/Tema/Tema.h"

#include <gtest/gtest.h>

#include <QApplication>
#include <QCheckBox>
#include <QCompleter>
#include <QMouseEvent>
#include <QShortcut>

using namespace kovenar;
using namespace kovenar::arayuz;
using namespace kovenar::deneme;

namespace {

// A question with a password field, a box to tick and two answers. evet accepts and hayir rejects,
// so result() tells which one was carried out.
class Soru : public SayfaPenceresi
{
public:
    explicit Soru(QWidget* ust)
        : SayfaPenceresi(ust, 300)
        , pin(parolaAlani(u"PIN"_s))
        , kutucuk(onayKutusu(u"Hatırla"_s, false))
        , evet(kasitliDugme(u"Evet"_s, [this] { accept(); }))
        , hayir(birincilDugme(u"Hayır"_s, [this] { reject(); }))
    {
        icerikAyarla(dikey(8, {pin, kutucuk, yatay(8, {evet, hayir})}));
        // The focus is set before the sheet is shown, so the field gets the keyboard once the
        // sheet is active. Without that, yaz after sor would miss it.
        pin->setFocus();
    }

    // Plain pointers: the sheet owns these through its layout, and they end with it.
    QLineEdit* pin;
    QCheckBox* kutucuk;
    Dugme *evet, *hayir;
};

// By its name, what a portal's page is: it takes text, but says so only outside its password fields.
class QQuickWidget : public QWidget
{
    Q_OBJECT
};

class GirdiBekcisiTesti : public testing::Test
{
protected:
    void SetUp() override
    {
        Tema::kur(GorunumTercihi::acik);
        alan = metinAlani(u"Ara"_s);
        pencere.reset(kutu(dikey(8, {alan, bolge = new Bolge})));
        pencere->show();
        donusuBekle();
    }
    // The interval belongs to the whole application, so a changed value would reach into the next
    // test.
    void TearDown() override { QApplication::setDoubleClickInterval(aralik); }

    // Opens a question over the window and returns once it is ready for keys. The caller owns it,
    // and resets it before the window below is used again.
    std::unique_ptr<Soru> sor()
    {
        auto soru = std::make_unique<Soru>(pencere.get());
        // Read before the sheet opens, which changes it. If another window is in use, the sheet
        // isn't expected to become active, and waiting for it would fail.
        const bool kullanimda = pencere->isActiveWindow();
        soru->open();
        // A window manager takes its time. Qt's own wait takes a sheet for active as soon as its window is.
        EXPECT_TRUE(!kullanimda || dondur([&] { return QApplication::activeWindow() == soru.get(); }));
        dondur();
        return soru;
    }
    // Puts the keyboard back into alan. A failed ASSERT here leaves this function but not the test
    // that called it.
    void donusuBekle()
    {
        pencere->activateWindow();
        ASSERT_TRUE(QTest::qWaitForWindowActive(pencere.get()));
        alan->setFocus();
    }
    // These go to whatever has the keyboard, as a user's do.
    static void tus(Qt::Key tus) { QTest::keyClick(QApplication::focusWidget(), tus); }
    static void yaz(const char* metin)
    {
        // The focus is looked up for each letter, because a letter may move it.
        for (; *metin; ++metin)
            QTest::keyClick(QApplication::focusWidget(), *metin);
    }
    // Both halves at once, each to what lies there by then.
    static void ciftTikla(QWidget* ilk, const std::function<QWidget*()>& ikinci)
    {
        // Event times are invented, in milliseconds, and kept between calls. Each call starts
        // 10,000 later, far beyond the interval of 400 that its test sets, so two calls can't
        // merge into one double click.
        static ulong zaman = 1'000'000;
        zaman += 10'000;
        // One point on the screen serves both halves. Each widget gets it in its own coordinates,
        // as with a mouse that doesn't move.
        const QPoint yer = ilk->mapToGlobal(ilk->rect().center());
        const auto bas = [&](QEvent::Type tur, QWidget* parca, Qt::MouseButtons dugmeler, ulong an) {
            QMouseEvent olay(tur, parca->mapFromGlobal(yer), yer, Qt::LeftButton, dugmeler, {});
            olay.setTimestamp(an);
            QApplication::sendEvent(parca, &olay);
        };
        bas(QEvent::MouseButtonPress, ilk, Qt::LeftButton, zaman);
        bas(QEvent::MouseButtonRelease, ilk, {}, zaman + 50);
        // The page may change here, between the halves. The second press follows 150 after the
        // first, well within 400.
        QWidget* sonra = ikinci();
        bas(QEvent::MouseButtonDblClick, sonra, Qt::LeftButton, zaman + 150);
        bas(QEvent::MouseButtonRelease, sonra, {}, zaman + 200);
    }

    // Ten minutes in milliseconds: a pause that doesn't run out while a test is running.
    static constexpr int uzun = 600'000;
    // Read when the fixture is built, before a test can change it, so TearDown has the right value
    // to restore.
    const int aralik = QApplication::doubleClickInterval();
    std::unique_ptr<QWidget> pencere;
    QLineEdit* alan = nullptr;
    Bolge* bolge = nullptr;
};

} // namespace

TEST_F(GirdiBekcisiTesti, APasswordInAPortalsPageIsTypedUntilItIsSent)
{
    // Q_OBJECT gives this class a meta object of its own, so its name can be read at run time. The
    // moc include at the end belongs to that.
    auto* sayfa = new QQuickWidget;
    sayfa->setFocusPolicy(Qt::StrongFocus);
    bolge->goster(dikey(0, {sayfa}));
    dondur();
    sayfa->setFocus();
    yaz("gizli");
    // Text that hasn't been sent marks its window as the one being typed in; Return ends that, and
    // the answer is null.
    EXPECT_EQ(GirdiBekcisi::yazilanPencere(), pencere.get());
    tus(Qt::Key_Return);
    EXPECT_FALSE(GirdiBekcisi::yazilanPencere());
}

TEST_F(GirdiBekcisiTesti, ADialogTakesNothingThatWasOnItsWay)
{
    QApplication::setDoubleClickInterval(uzun);
    auto soru = sor();
    soru->kutucuk->setFocus();
    // Each of these would do something in an ordinary dialog: tick the box, answer, close or move
    // on. None may, as the pause is still running.
    for (const Qt::Key t : {Qt::Key_Space, Qt::Key_Return, Qt::Key_Escape, Qt::Key_Tab})
        tus(t);
    QTest::mouseClick(soru->evet, Qt::LeftButton);
    QTest::mouseClick(soru->kutucuk, Qt::LeftButton);
    EXPECT_TRUE(soru->isVisible());
    EXPECT_FALSE(soru->kutucuk->isChecked());
    soru->pin->setFocus();
    yaz("4821");
    // Tab was dropped above, but is obeyed after typing in the field, though the long interval
    // hasn't passed.
    tus(Qt::Key_Tab);
    EXPECT_TRUE(soru->kutucuk->hasFocus()) << "who types there has seen it";

    // The sheet was opened with open(), which blocks its window, so it must go before the window
    // can take the keyboard.
    soru.reset();
    donusuBekle();
    yaz("kira");
    // The page has changed meanwhile.
    pencere->setFocus();
    yaz("ci");
    soru = sor();
    // This continues "kira" and "ci" without a pause. It stays out of the field, and so does what
    // follows after the field is given the focus anew.
    yaz("lik ");
    soru->pin->setFocus();
    yaz("davasi");
    EXPECT_EQ(soru->pin->text(), u"") << "typed on without a pause";
}

TEST_F(GirdiBekcisiTesti, ADialogThatALetterHasOpenedTakesTextAtOnce)
{
    // In a document, say, before she went to the calendar by the task bar.
    yaz("kira");
    // Declares the last letter a command and not part of a text. Without it "kira" would count as
    // typing under way, as in the next test, and the digits would be lost.
    GirdiBekcisi::harfKomuttu();
    auto soru = sor();
    yaz("4821");
    EXPECT_EQ(soru->pin->text(), u"4821");
}

TEST_F(GirdiBekcisiTesti, ADialogThatComesWhileTheUserTypesGetsNoText)
{
    // Even with no pause required, text under way must not run on into the question. Tab then
    // shows that the user has turned to it, and the digits count.
    QApplication::setDoubleClickInterval(0);
    yaz("kira");
    EXPECT_EQ(GirdiBekcisi::yazilanPencere(), pencere.get());
    auto soru = sor();
    yaz("cilik");
    EXPECT_EQ(soru->pin->text(), u"");
    tus(Qt::Key_Tab);
    yaz("4821");
    EXPECT_EQ(soru->pin->text(), u"4821");

    // One that the user asked for is ready at once. A shortcut's press gets no further than its action.
    const QShortcut kaydet(QKeySequence::Save, pencere.get());
    // Both follow an "x" that is still fresh, so the difference from "kira" above lies in the last
    // key alone.
    for (const QKeyCombination istek : {QKeyCombination(Qt::Key_Return), Qt::CTRL | Qt::Key_S}) {
        soru.reset();
        donusuBekle();
        yaz("x");
        QTest::keyClick(QApplication::focusWidget(), istek.key(), istek.keyboardModifiers());
        soru = sor();
        yaz("48");
        EXPECT_EQ(soru->pin->text(), u"48");
    }

    // Nor was the text going on when she had left it to press a button.
    soru.reset();
    auto* notlar = uzunMetinAlani(u"Notlar"_s, {}, {});
    // The button opens the question from within its own click, so soru is filled by the time the
    // Space below returns.
    bolge->goster(dikey(0, {notlar, dugme(u"Sil"_s, [&] { soru = sor(); })}));
    donusuBekle();
    notlar->setFocus();
    yaz("kira");
    // Tab has to leave the long text. If it were written there, Space would be text too and no
    // question would open.
    tus(Qt::Key_Tab);
    tus(Qt::Key_Space);
    ASSERT_TRUE(soru);
    yaz("48");
    EXPECT_EQ(soru->pin->text(), u"48");
}

// As in the file dialog: the list has the keyboard until nothing matches, and gets what a quick hand types
// next.
TEST_F(GirdiBekcisiTesti, AListOfCompletionsTakesNoTextFromItsField)
{
    // Zero while the dialog opens, so that its opening holds nothing back. The long interval set
    // below then applies to the typing.
    QApplication::setDoubleClickInterval(0);
    QDialog soru(pencere.get());
    auto* ad = new QLineEdit(&soru);
    ad->setCompleter(new QCompleter({u"kira.udf"_s}, ad));
    soru.show();
    ASSERT_TRUE(QTest::qWaitForWindowActive(&soru));
    ad->setFocus();
    QApplication::setDoubleClickInterval(uzun);
    QWidget* alici = ad;
    for (const char harf : "kirikkale"_ba) {
        // "kir" matches "kira.udf" and the list opens; the next "i" matches nothing. alici still
        // points to the list after it has closed, so the later letters go there too and must reach
        // the field all the same.
        if (QWidget* liste = QApplication::activePopupWidget())
            alici = liste;
        QTest::keyClick(alici, harf);
        dondur();
    }
    EXPECT_EQ(ad->text(), u"kirikkale");
}

TEST_F(GirdiBekcisiTesti, HalfAPinIsNone)
{
    QApplication::setDoubleClickInterval(uzun);
    // Nothing takes the text between the press that asks for the question and the question.
    pencere->setFocus();
    yaz("48");
    const auto soru = sor();
    EXPECT_TRUE(soru->pin->hasFocus());
    // The first two digits went nowhere. If these were taken, the field would hold "21" and Return
    // would send half of "4821".
    yaz("21");
    tus(Qt::Key_Return);
    EXPECT_EQ(soru->pin->text(), u"");
    EXPECT_TRUE(soru->isVisible());
}

TEST_F(GirdiBekcisiTesti, HalfAPinIsNoneWhileTheWindowBelowStillHasTheKeyboard)
{
    QApplication::setDoubleClickInterval(uzun);
    bool kaydedildi = false;
    const QShortcut kaydet(QKeySequence::Save, pencere.get(), [&] { kaydedildi = true; });
    const auto soru = sor();
    // Sent to the native window and not to a widget, so the key takes the way through the
    // shortcuts. Neither the shortcut nor the field of the covered window may get it.
    QTest::keyClick(pencere->windowHandle(), Qt::Key_S, Qt::ControlModifier);
    EXPECT_FALSE(kaydedildi);
    QTest::keyClick(pencere->windowHandle(), '4');
    EXPECT_EQ(alan->text(), u"");
    soru->pin->setFocus();
    // The "4" was lost to the window below, so the other three digits must not stand alone in the
    // field.
    yaz("821");
    EXPECT_EQ(soru->pin->text(), u"");
}

TEST_F(GirdiBekcisiTesti, HalfAPinIsNoneHoweverLateItsKeysCome)
{
    QApplication::setDoubleClickInterval(400);
    // Sends a press with a given time, so that the moment of typing and the moment of arrival can
    // differ.
    const auto bas = [](QWidget* parca, QChar harf, ulong an) {
        QKeyEvent olay(QEvent::KeyPress, harf.unicode(), {}, harf);
        olay.setTimestamp(an);
        QApplication::sendEvent(parca, &olay);
    };
    pencere->setFocus();
    bas(pencere.get(), u'4', 1'000);
    bas(pencere.get(), u'8', 1'100);
    QTest::qWait(900);
    const auto soru = sor();
    QTest::qWait(900);
    // By their stamps these come 100 apart from the two before, one run of typing, though more
    // than 900 passed between their arrivals. The stamps must decide, not the clock.
    bas(soru->pin, u'2', 1'200);
    bas(soru->pin, u'1', 1'300);
    EXPECT_EQ(soru->pin->text(), u"");
    QTest::qWait(900);
    // From 1,300 to 3,000 is a gap of 1,700, longer than the interval of 400, so this is new
    // typing and both letters count.
    for (const ulong an : {3'000, 3'100})
        bas(soru->pin, u'7', an);
    EXPECT_EQ(soru->pin->text(), u"77");
}

TEST_F(GirdiBekcisiTesti, ASheetOverAWindowThatIsNotInUseLeavesTheKeyboard)
{
    QApplication::setDoubleClickInterval(0);
    QLineEdit baska;
    baska.show();
    baska.activateWindow();
    ASSERT_TRUE(QTest::qWaitForWindowActive(&baska));
    // Another window is active, so sor doesn't wait for the sheet to become active.
    const auto soru = sor();
    EXPECT_FALSE(soru->pin->hasFocus()) << "some do all the same";
    pencere->activateWindow();
    // Sent to the field directly, before the sheet has got the keyboard. The window is active
    // again, but covered, so nothing may be written.
    QTest::keyClicks(alan, u"4821"_s);
    EXPECT_EQ(alan->text(), u"");
    EXPECT_TRUE(dondur([&] { return soru->pin->hasFocus(); })) << "it comes with its window";
    pencere->activateWindow();
    dondur();
    EXPECT_TRUE(dondur([&] { return soru->pin->hasFocus(); })) << "and back after a click beside it";
}

TEST_F(GirdiBekcisiTesti, AClosedSheetGivesTheKeyboardToTheWindowBelow)
{
    const auto soru = sor();
    // As while a PIN is asked for.
    QLineEdit baska;
    // The other window is used first and the sheet last. When the sheet closes, the keyboard must
    // go to its parent and not back to the other window, which is still open.
    for (QWidget* sirada : {static_cast<QWidget*>(&baska), static_cast<QWidget*>(soru.get())}) {
        sirada->show();
        sirada->activateWindow();
        ASSERT_TRUE(dondur([&] { return QApplication::activeWindow() == sirada; }));
    }
    soru->reject();
    EXPECT_TRUE(dondur([&] { return QApplication::activeWindow() == pencere.get(); }));
}

TEST_F(GirdiBekcisiTesti, WhatCannotBeTakenBackNeedsADeliberateAct)
{
    QApplication::setDoubleClickInterval(0);
    const auto soru = sor();
    soru->hayir->setFocus();
    for (const Qt::Key t : {Qt::Key_Up, Qt::Key_Left, Qt::Key_Down, Qt::Key_Right}) {
        tus(t);
        EXPECT_TRUE(soru->hayir->hasFocus()) << "arrows lead to no other button";
    }
    soru->pin->setFocus();
    // The last argument marks the press as a repeat from a held key.
    QKeyEvent tutulan(QEvent::KeyPress, Qt::Key_Return, {}, {}, true);
    QApplication::sendEvent(soru->pin, &tutulan);
    EXPECT_TRUE(soru->isVisible()) << "a key that is held presses nothing";
    for (QWidget* parca : {static_cast<QWidget*>(soru->pin), static_cast<QWidget*>(soru->hayir)}) {
        // Here a repeat comes as a release and a press without that mark. The two share one time,
        // which no finger manages, and so the press must not count.
        for (const auto tur : {QEvent::KeyRelease, QEvent::KeyPress}) {
            QKeyEvent tekrar(tur, Qt::Key_Return, {});
            tekrar.setTimestamp(1'000);
            QApplication::sendEvent(parca, &tekrar);
        }
        EXPECT_TRUE(soru->isVisible()) << "nor when Qt takes the repeat for a new press";
    }
    soru->evet->setFocus();
    // The sheet closes, but with Rejected. evet would have accepted, so Return doesn't press it
    // even when it has the focus.
    tus(Qt::Key_Return);
    EXPECT_FALSE(soru->isVisible());
    EXPECT_EQ(soru->result(), QDialog::Rejected);
}

TEST_F(GirdiBekcisiTesti, ADoubleClickEndsWhereItBegan)
{
    QApplication::setDoubleClickInterval(400);
    QStringList basilanlar;
    // Puts a new button in the region, in place of what was there, and lets the layout settle so
    // that it can be clicked. The text is copied into the action, which outlives this call.
    const auto kur = [&](const QString& yazi) {
        auto* yeni = dugme(yazi, [&, yazi] { basilanlar << yazi; });
        bolge->goster(dikey(0, {yeni}));
        dondur();
        return yeni;
    };
    auto* kaydet = kur(u"Kaydet"_s);
    // The second half meets another button at the same point, and that one must not go off: one
    // entry, not two.
    ciftTikla(kaydet, [&] { return kur(u"Yalnız bu"_s); });
    EXPECT_EQ(basilanlar, QStringList{u"Kaydet"_s});
    basilanlar.clear();
    auto* sonraki = kur(u"Sonraki"_s);
    // On a button that stays, both halves count as presses.
    ciftTikla(sonraki, [&] { return sonraki; });
    EXPECT_EQ(basilanlar.size(), 2);
}

TEST_F(GirdiBekcisiTesti, WhatIsHiddenGetsNoKeys)
{
    alan->hide();
    QTest::keyClicks(alan, u"parola"_s);
    // Text from an input method comes without key presses, so it needs a check of its own.
    QInputMethodEvent giris;
    giris.setCommitString(u"parola"_s);
    QApplication::sendEvent(alan, &giris);
    EXPECT_EQ(alan->text(), u"");

    // Nor does a new page lose any before its layout has shown it.
    auto* yeni = metinAlani(u"Yeni"_s);
    pencere->layout()->addWidget(yeni);
    // Holds the case in place: the field is not hidden by anyone, just not laid out yet. If it
    // were visible already, the letter would prove nothing.
    ASSERT_FALSE(yeni->isVisible());
    QTest::keyClicks(yeni, u"n"_s);
    EXPECT_EQ(yeni->text(), u"n");
}

#include "GirdiBekcisiTesti.moc"
