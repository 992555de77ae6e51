/*
 * Exercises the shared interface parts in real windows with synthetic keys, clicks and
 * accessibility actions. Most tests lay their parts out through goster, which puts them in a
 * window the fixture owns, then send input and read back focus, text, geometry or the callbacks
 * that ran. dondur turns the event loop where an effect may come later; a check without it expects
 * the effect at once. Dialog tests start a coroutine in a GorevKapsami and wait for its sheet or
 * its answer. The last group needs no window and turns errors, colour texts and dates into what
 * the user sees.
 */
#include "Kovenar/Kit/Kit.h"

#include "Deneme/Dongu.h"
#include "Kovenar/Kit/Parca/HesapTuruSecici.h"
#include "Kovenar/Kit/Tema/OdakHalkasi.h"
#include "Kovenar/Kit/Tema/Tema.h"
#include "KovenarAlan/Yanit/BelirsizHata.h"

#include <gtest/gtest.h>

#include <QAccessible>
#include <QDialog>
#include <QFocusFrame>
#include <QFontInfo>
#include <QHelpEvent>
#include <QLibrary>
#include <QTest>
#include <QToolTip>

using namespace kovenar;
using namespace kovenar::arayuz;
using namespace kovenar::deneme;

namespace {

class KitTesti : public testing::Test
{
protected:
    void SetUp() override { Tema::kur(GorunumTercihi::acik); }

    // Takes over the layout and replaces the window of an earlier call, whose parts are deleted
    // with it. It waits for the window to become active, since keyboard focus cannot be checked in
    // one that is not.
    QWidget* goster(QLayout* duzen)
    {
        pencere_.reset(kutu(duzen));
        pencere_->resize(600, 400);
        pencere_->show();
        pencere_->activateWindow();
        EXPECT_TRUE(QTest::qWaitForWindowActive(pencere_.get()));
        return pencere_.get();
    }
    // Gives null while no sheet is visible, so the result serves directly as a condition for
    // dondur.
    static SayfaPenceresi* acikSayfa()
    {
        for (auto* ust : QApplication::topLevelWidgets()) {
            if (auto* sayfa = qobject_cast<SayfaPenceresi*>(ust); sayfa && sayfa->isVisible())
                return sayfa;
        }
        return nullptr;
    }
    static QPushButton* dugmeBul(QWidget* icinde, const QString& yazi)
    {
        for (auto* dugme : icinde->findChildren<QPushButton*>()) {
            if (dugme->text() == yazi)
                return dugme;
        }
        return nullptr;
    }
    // A focus frame can exist while hidden or lie around another control, so both its visibility
    // and its target are checked. It needs a window from goster.
    bool halkaVar(QWidget* parca) const
    {
        const auto halkalar = pencere_->findChildren<QFocusFrame*>();
        return std::ranges::any_of(halkalar, [&](auto* h) { return h->isVisible() && h->widget() == parca; });
    }

    std::unique_ptr<QWidget> pencere_;
};

// Holds a tag, an ampersand and quotes, so it would change visibly if it were read as rich text or
// if the ampersand became a shortcut mark.
const QString etiketli = u"<b>Dava</b> & <img src=x> \"ek\""_s;

} // namespace

TEST_F(KitTesti, textFromOutsideStaysText)
{
    auto* not_ = notKutusu(NotKutusu::Tur::hata, etiketli);
    auto* kutucuk = onayKutusu(etiketli, false);
    auto* dugmesi = dugme(etiketli, {});
    ipucuVer(dugmesi, etiketli);
    goster(dikey(8, {metin(etiketli)->secilebilir(), not_,
                     yonergeKutusu(YonergeKutusu::Ton::uyari, etiketli, etiketli, {etiketli}), kutucuk,
                     dugmesi}));
    const auto etiketler = pencere_->findChildren<QLabel*>();
    // One label for the plain text, one for the note and three for the instruction box; the
    // minimum keeps the loop below from passing over an empty list.
    EXPECT_GE(etiketler.size(), 5);
    for (const auto* etiket : etiketler)
        EXPECT_EQ(etiket->textFormat(), Qt::PlainText);
    // On a button a single ampersand marks a shortcut key, so the one in the text has to be
    // doubled to be shown.
    EXPECT_EQ(kutucuk->text().count(u"&&"), 1);
    EXPECT_EQ(dugmesi->text().count(u"&&"), 1);
    EXPECT_EQ(dugmesi->toolTip(), etiketli) << "screen readers read it";
    QHelpEvent ipucu(QEvent::ToolTip, {}, dugmesi->mapToGlobal(QPoint(4, 4)));
    QApplication::sendEvent(dugmesi, &ipucu);
    // The property keeps the raw text, while the popup is given escaped markup. Only a real
    // tooltip event shows the second, hence the one sent by hand.
    EXPECT_TRUE(QToolTip::text().contains(u"&lt;b&gt;"));
    QToolTip::hideText();
}

TEST_F(KitTesti, tabGoesToTheChoiceThatIsMade)
{
    auto* once = dugme(u"Önce"_s, {});
    int secilen = -1;
    // The third choice, index 2, is set at the start. If Tab landed on the first one, Space would
    // report 0; as it lands on the chosen one, Space reports nothing and Left goes from 2 to 1.
    auto* serit = secimSeridi(u"Görünüm"_s, {u"Gün"_s, u"Hafta"_s, u"Ay"_s}, 2, [&](int s) { secilen = s; });
    goster(dikey(8, {once, serit, dugme(u"Sonra"_s, {})}));
    once->setFocus();
    QTest::keyClick(once, Qt::Key_Tab);
    QTest::keyClick(QApplication::focusWidget(), Qt::Key_Space);
    EXPECT_EQ(secilen, -1);
    QTest::keyClick(QApplication::focusWidget(), Qt::Key_Left);
    EXPECT_EQ(secilen, 1);
}

TEST_F(KitTesti, aDateThatSaysAllLetsTheNextPressThrough)
{
    int kaydedilen = 0;
    auto* kaydet = birincilDugme(u"Kaydet"_s, [&] { ++kaydedilen; });
    auto* alan = new VakitAlani(VakitAlani::Tur::gun, u"Gün"_s, u"2026-01-01"_s);
    // pencere_ is still empty in this test, so the dialog has no parent and is deleted by hand at
    // the end.
    auto* soru = new QDialog(pencere_.get());
    soru->setLayout(dikey(8, {alan, kaydet}));
    soru->show();
    dondur();
    kaydet->setDefault(true);
    alan->setFocus();
    alan->setText(u"3.2.2027"_s);
    // The field still has the focus and a freshly typed full date when the mouse goes down. The
    // one click has to take the focus from it and press the button as well.
    QTest::mouseClick(kaydet, Qt::LeftButton);
    EXPECT_EQ(kaydedilen, 1);
    delete soru;
}

TEST_F(KitTesti, focusRingComesWithTheKeyboardOnly)
{
    auto* ilk = dugme(u"İlk"_s, {});
    auto* acma = anahtar(u"Aç"_s, false);
    auto* alan = metinAlani(u"Ad"_s);
    goster(dikey(8, {ilk, acma, alan}));
    // From another control: the first one may have got the focus with the window, after an earlier keyboard.
    QTest::mouseClick(alan, Qt::LeftButton);
    QTest::mouseClick(ilk, Qt::LeftButton);
    EXPECT_FALSE(halkaVar(ilk));
    QTest::keyClick(ilk, Qt::Key_Tab);
    EXPECT_TRUE(halkaVar(acma));
    QTest::keyClick(acma, Qt::Key_Space);
    EXPECT_TRUE(acma->isChecked());
    // A field shows the focus with its own border.
    QTest::keyClick(acma, Qt::Key_Tab);
    EXPECT_TRUE(alan->hasFocus());
    EXPECT_FALSE(halkaVar(acma) || halkaVar(alan));
}

TEST_F(KitTesti, returnPressesTheMainButtonOrTheFocusedOne)
{
    int ana = 0, oteki = 0, simge = 0;
    auto* alan = metinAlani(u"Ad"_s);
    auto* otekiDugme = dugme(u"Vazgeç"_s, [&] { ++oteki; });
    auto* simgesi = simgeDugmesi(u"xmark"_s, u"Kapat"_s, [&] { ++simge; });
    auto* anaDugme = birincilDugme(u"Gönder"_s, [&] { ++ana; });
    goster(dikey(8, {alan, otekiDugme, simgesi, anaDugme}));
    alan->setFocus();
    QTest::keyClick(alan, Qt::Key_Return);
    EXPECT_EQ(ana, 1);
    otekiDugme->setFocus();
    QTest::keyClick(otekiDugme, Qt::Key_Return);
    EXPECT_EQ(oteki, 1);
    simgesi->setFocus();
    QTest::keyClick(simgesi, Qt::Key_Return);
    // The icon button's press is waited for, as it need not be reported within the key event
    // itself.
    EXPECT_TRUE(dondur([&] { return simge == 1; }));
    anaDugme->setEnabled(false);
    alan->setFocus();
    QTest::keyClick(alan, Qt::Key_Return);
    // With the main button disabled, Return in the field no longer reaches it and the count stays
    // at 1.
    EXPECT_EQ(ana, 1);
}

TEST_F(KitTesti, rebuiltPartKeepsTheFocus)
{
    Bolge* bolge = new Bolge;
    int basilma = 0;
    // A std::function, because the button's callback calls it again. The rebuild therefore starts
    // inside the click of a button that it replaces, and that button must last until its callback
    // has returned.
    std::function<void()> yenile = [&] {
        bolge->goster(yatay(8, {dugme(u"Sil"_s, {}), dugme(u"Yenile"_s, [&] {
                                    ++basilma;
                                    yenile();
                                })}));
    };
    yenile();
    goster(dikey(8, {bolge}));
    dugmeBul(bolge, u"Yenile"_s)->setFocus();
    for (int i = 1; i <= 2; ++i) {
        QTest::keyClick(QApplication::focusWidget(), Qt::Key_Space);
        dondur();
        EXPECT_EQ(basilma, i);
        ASSERT_TRUE(QApplication::focusWidget());
        EXPECT_EQ(qobject_cast<QPushButton*>(QApplication::focusWidget())->text(), u"Yenile");
    }
    // Two rebuilds later there are still just two buttons, so the replaced ones are really deleted
    // and not merely hidden.
    EXPECT_EQ(bolge->findChildren<QPushButton*>().size(), 2);

    // A click that spans a rebuild still counts.
    auto* dugmesi = dugmeBul(bolge, u"Yenile"_s);
    QTest::mousePress(dugmesi, Qt::LeftButton);
    // The pressed button is replaced before the mouse is released. It has to stay alive until
    // then, since the release goes to the old pointer and must still count as the third press.
    bolge->goster(yatay(8, {metin(u"Bitti"_s)}));
    QTest::mouseRelease(dugmesi, Qt::LeftButton);
    EXPECT_EQ(basilma, 3);
}

TEST_F(KitTesti, rebuiltPartKeepsTabOrderRowAndSelection)
{
    auto* bolge = new Bolge;
    Etiket* yazi = nullptr;
    QList<QWidget*> satirlar;
    // adet is handed to the region as the key of its content, and its absolute value is the number
    // of rows. So 2 and -2 build the same rows under different keys, which forces a rebuild
    // without changing the content.
    const auto kur = [&](int adet) {
        bolge->goster(adet, [&] {
            auto* duzen = dikey(0, {yazi = metin(u"2025/1234 Esas"_s)->secilebilir()});
            satirlar.clear();
            for (int i = 0; i < std::abs(adet); ++i)
                duzen->addWidget(satirlar.emplace_back(dugme(u"Kaldır"_s, {})));
            return duzen;
        });
    };
    auto* ilk = dugme(u"İlk"_s, {});
    auto* son = dugme(u"Son"_s, {});
    kur(2);
    auto* pencere = goster(dikey(0, {ilk, bolge, son}));
    const QPointer<QWidget> ikinci = satirlar[1];
    ikinci->setFocus();
    kur(2);
    dondur();
    // The same key again leaves the widgets as they are: the QPointer to the second button would
    // be null if they had been rebuilt.
    ASSERT_TRUE(ikinci && ikinci->hasFocus());

    // Rebuilt with as many rows, the focus goes to the button in the same row. All rows carry the
    // same text, so with three of them the match is unsure and the region itself takes the focus.
    kur(-2);
    EXPECT_EQ(pencere->focusWidget(), satirlar[1]);
    kur(3);
    EXPECT_EQ(pencere->focusWidget(), bolge) << "no row's button by chance";
    ilk->setFocus();
    // Position 5 and length 4 in "2025/1234 Esas" select "1234". yazi is set anew by the rebuild,
    // so the check reads the new label.
    yazi->setSelection(5, 4);
    kur(2);
    dondur();
    EXPECT_EQ(yazi->selectedText(), u"1234"_s);
    for (QWidget* beklenen : satirlar + QList<QWidget*>{son}) {
        QTest::keyClick(pencere->focusWidget(), Qt::Key_Tab);
        EXPECT_EQ(pencere->focusWidget(), beklenen);
    }
}

TEST_F(KitTesti, regionsThatFillInTurnAreReachedInTheirOrder)
{
    auto* ust = new Bolge;
    auto* alt = new Bolge;
    auto* pencere = goster(dikey(0, {ust, alt}));
    auto* ilk = dugme(u"İlk"_s, {});
    auto* ikinci = dugme(u"İkinci"_s, {});
    // Both regions were empty when the window was shown, so their controls join the tab order only
    // now and must take their region's place in it.
    ust->goster(dikey(0, {ilk}));
    alt->goster(dikey(0, {ikinci}));
    ilk->setFocus();
    QTest::keyClick(ilk, Qt::Key_Tab);
    EXPECT_EQ(pencere->focusWidget(), ikinci);

    // Past a box with a sentence, too, and round to the first.
    alt->goster(dikey(0, {new OnayCumlesi({{u"Okudum"_s}}, false, {}), dugme(u"Son"_s, {})}));
    // Only the sentence's box has an accessible name among these stops. The two empty names are
    // the button after it and then, past the end, the first button of the window.
    for (const QString& sonraki : {u"Okudum"_s, u""_s, u""_s}) {
        QTest::keyClick(pencere->focusWidget(), Qt::Key_Tab);
        EXPECT_EQ(pencere->focusWidget()->accessibleName(), sonraki);
    }
    EXPECT_EQ(pencere->focusWidget(), ilk);
}

TEST_F(KitTesti, ringAndErrorsBelowTheFoldComeIntoView)
{
    auto* ilk = dugme(u"İlk"_s, {});
    auto* son = dugme(u"Son"_s, {});
    auto* hata = satirHatasi({});
    auto* bolge = new Bolge(dikey(0, {}));
    // The window is 400 high and the gaps are 900 each, so son, hata and the region all start out
    // of view. Without scrolling, their visible region would be empty.
    goster(
        dikey(0, {pay(ekranGovdesi(500, {ilk, bosluk(900), son, bosluk(900), hata, bosluk(900), bolge}))}));
    ilk->setFocus();
    QTest::keyClick(ilk, Qt::Key_Tab);
    dondur();
    EXPECT_TRUE(halkaVar(son));
    hata->ayarla(u"Olmadı."_s);
    dondur();
    EXPECT_FALSE(hata->visibleRegion().isEmpty());
    // Here the error already has its text when it is created inside a rebuilt region, unlike the
    // one above, whose text was set later. Both must scroll into view.
    bolge->goster(dikey(0, {hata = satirHatasi(u"Bu da olmadı."_s)}));
    dondur();
    EXPECT_FALSE(hata->visibleRegion().isEmpty());
}

TEST_F(KitTesti, sheetMovesWithItsWindow)
{
    auto* pencere = goster(dikey(0, {}));
    SayfaPenceresi sayfa(pencere, 200);
    sayfa.open();
    dondur();
    // The sheet has a position of its own on the screen, so it has to be moved along; the distance
    // between the two must be the same before and after.
    const QPoint fark = sayfa.pos() - pencere->pos();
    pencere->move(pencere->pos() + QPoint(70, 50));
    dondur();
    EXPECT_EQ(sayfa.pos() - pencere->pos(), fark);
}

TEST_F(KitTesti, rebuiltPartStandsInItsPlaceAtOnce)
{
    auto* bolge = new Bolge(dikey(0, {metin(u"Eski"_s)}));
    auto* alttaki = metin(u"Alttaki"_s);
    goster(dikey(8, {bolge, alttaki}));
    // Old and new text are one line each, so the label below should not move at all, not even for
    // a moment between removal and layout.
    const QPoint yer = alttaki->pos();
    auto* yeni = metin(u"Yeni"_s);
    bolge->goster(dikey(0, {yeni}));
    // Without a turn of the event loop: the next one may paint.
    EXPECT_EQ(yeni->mapTo(bolge, QPoint()), QPoint());
    EXPECT_EQ(alttaki->pos(), yer);
}

TEST_F(KitTesti, focusWaitsForAControlThatIsGoneForAWhile)
{
    auto* bolge = new Bolge;
    int atlanan = 0;
    // mesgul makes the connect button busy, so it cannot hold the focus; ic puts it one region
    // deeper. Every call creates new buttons, so the focus has to be found again by what the
    // button is and not by its pointer.
    const auto yenile = [&](bool mesgul, bool ic) {
        auto* baglan = dugme(u"Bağlan"_s, {}, {.mesgul = mesgul});
        bolge->goster(yatay(8, {dugme(u"Atla"_s, [&] { ++atlanan; }),
                                ic ? static_cast<QWidget*>(new Bolge(yatay(0, {baglan}))) : baglan}));
    };
    yenile(false, false);
    goster(dikey(8, {bolge}));
    dugmeBul(bolge, u"Bağlan"_s)->setFocus();
    yenile(true, false);
    {
        // A sheet that opens and closes meanwhile.
        QDialog sayfa(pencere_.get());
        sayfa.open();
        ASSERT_TRUE(QTest::qWaitForWindowActive(&sayfa));
        yenile(true, true);
    }
    ASSERT_TRUE(QTest::qWaitForWindowActive(pencere_.get()));
    // Return goes to whatever has the focus now. Had it slipped to the neighbouring button,
    // atlanan would be 1.
    QTest::keyClick(QApplication::focusWidget(), Qt::Key_Return);
    EXPECT_EQ(atlanan, 0);
    yenile(false, false);
    auto* baglan = qobject_cast<Dugme*>(QApplication::focusWidget());
    ASSERT_TRUE(baglan);
    EXPECT_EQ(baglan->text(), u"Bağlan");
    // The same where the button itself turns busy, or is disabled.
    baglan->mesgulAyarla(true);
    EXPECT_FALSE(qobject_cast<QPushButton*>(QApplication::focusWidget()));
    baglan->mesgulAyarla(false);
    EXPECT_TRUE(baglan->hasFocus());
    baglan->setEnabled(false);
    EXPECT_FALSE(qobject_cast<QPushButton*>(QApplication::focusWidget()));
    baglan->setEnabled(true);
    EXPECT_TRUE(baglan->hasFocus());
}

TEST_F(KitTesti, confirmationIsTrueForItsButtonOnly)
{
    struct Durum
    {
        const char* ad;
        std::function<void(SayfaPenceresi*)> eylem;
        bool sonuc;
    };
    // Each row gives a way to leave the sheet and the answer expected from it. Space on the
    // confirming button counts as consent, but Return does not, even with that button as its
    // target.
    const Durum durumlar[] = {
        {"its button", [](auto* s) { dugmeBul(s, u"Sil"_s)->click(); }, true},
        {"Space on it", [](auto* s) { QTest::keyClick(dugmeBul(s, u"Sil"_s), Qt::Key_Space); }, true},
        {"Return on it", [](auto* s) { QTest::keyClick(dugmeBul(s, u"Sil"_s), Qt::Key_Return); }, false},
        {"the other button", [](auto* s) { dugmeBul(s, u"Vazgeç"_s)->click(); }, false},
        {"Escape", [](auto* s) { QTest::keyClick(s, Qt::Key_Escape); }, false},
        {"closing", [](auto* s) { s->close(); }, false},
    };
    goster(dikey(8, {metin(u"Sayfa"_s)}));
    for (const Durum& durum : durumlar) {
        SCOPED_TRACE(durum.ad);
        std::optional<bool> yanit;
        GorevKapsami kapsam;
        // The lambda captures nothing and takes its data as parameters. Parameters are kept in the
        // coroutine's frame, while captures would die with the temporary lambda at the end of this
        // statement. yanit is declared before kapsam, so it outlives the task that writes to it.
        kapsam.baslat([](QWidget* ust, std::optional<bool>& y) -> Gorev<void> {
            y = co_await onayAl(ust, u"Silinsin mi? Geri alınamaz."_s, u"Sil"_s);
        }(pencere_.get(), yanit));
        ASSERT_TRUE(dondur([] { return acikSayfa(); }));
        durum.eylem(acikSayfa());
        ASSERT_TRUE(dondur([&] { return yanit.has_value(); }));
        EXPECT_EQ(*yanit, durum.sonuc);
        EXPECT_FALSE(acikSayfa());
    }
}

TEST_F(KitTesti, sheetGoesWithItsTaskAndTaskEndsWithItsWindow)
{
    goster(dikey(8, {metin(u"Sayfa"_s)}));
    const auto sor = [](QWidget* ust, std::optional<bool>& y) -> Gorev<void> {
        y = co_await onayAl(ust, u"Silinsin mi?"_s, u"Sil"_s);
    };
    std::optional<bool> yanit;
    {
        // Leaving this block cancels the waiting task: the sheet disappears and no answer is
        // written.
        GorevKapsami kapsam;
        kapsam.baslat(sor(pencere_.get(), yanit));
        ASSERT_TRUE(dondur([] { return acikSayfa(); }));
    }
    EXPECT_FALSE(acikSayfa());
    EXPECT_FALSE(yanit);

    GorevKapsami kapsam;
    kapsam.baslat(sor(pencere_.get(), yanit));
    ASSERT_TRUE(dondur([] { return acikSayfa(); }));
    // Losing the window is different from being cancelled: the task runs on and gets false as its
    // answer.
    pencere_.reset();
    ASSERT_TRUE(dondur([&] { return yanit.has_value(); }));
    EXPECT_FALSE(*yanit);
}

TEST_F(KitTesti, fieldsCutAtVisibleCharacters)
{
    // The limit of 3 counts what the user sees as characters. The emoji is several code points
    // joined into one, so a, b and the emoji fill the field and d is cut. Counting code units
    // would split the emoji.
    EtiketliAlan alan(u"No"_s, {}, {}, 3);
    alan.alan()->setText(u"ab👩‍⚖️d"_s);
    EXPECT_EQ(alan.alan()->text(), u"ab👩‍⚖️");
    alan.alan()->setText(u"abc"_s);
    QTest::keyClicks(alan.alan(), u"d"_s);
    EXPECT_EQ(alan.alan()->text(), u"abc");
}

TEST_F(KitTesti, labelsEndLongTextsInTheRightPlace)
{
    const QString yol = u"/home/elif/Belgeler/Dosyalar/2026-418 Ankara 3. Asliye Hukuk/dilekçe.udf"_s;
    auto* orta = metin(yol)->ortadanKisalt();
    // Twice the path on at most two lines: cut at a width of 260, whole at 1400. The plain label
    // may wrap as often as it needs, so it is never cut.
    auto* uc = metin(yol + u' ' + yol)->satirSiniri(2);
    auto* sarilan = metin(yol);
    auto* pencere = goster(dikey(8, {orta, uc, sarilan}));
    pencere->resize(260, 400);
    dondur();
    EXPECT_TRUE(orta->kesik());
    EXPECT_TRUE(uc->kesik());
    EXPECT_FALSE(sarilan->kesik());
    EXPECT_EQ(uc->heightForWidth(260), 2 * orta->heightForWidth(260));
    pencere->resize(1400, 400);
    dondur();
    EXPECT_FALSE(orta->kesik() || uc->kesik());
}

TEST_F(KitTesti, linesDoNotBreakWithinEImzaOrAnArticlesNumber)
{
    const std::unique_ptr<Etiket> satir(metin(u"kart"_s));
    const std::pair<QString, QString> yazilar[] = {{u"kart e-"_s, u"imza ile"_s},
                                                   {u"dayanağı m."_s, u"107 uyarınca"_s}};
    for (const auto& [once, sonra] : yazilar) {
        const std::unique_ptr<Etiket> yazi(metin(once + sonra));
        // Just wide enough for the second part. If a break after "e-" were allowed, "kart e-" and
        // "imza ile" would make two lines; as it is not, the text takes three: "kart", "e-imza",
        // "ile". The article's number does the same with "m. 107" in the middle.
        const int genislik = QFontMetrics(yazi->font()).horizontalAdvance(sonra) + 2;
        EXPECT_EQ(yazi->heightForWidth(genislik), 3 * satir->heightForWidth(genislik)) << sonra.toStdString();
    }
}

TEST_F(KitTesti, aConsentKeepsItsLineBreaks)
{
    const auto boy = [](const QString& beyan) {
        return OnayCumlesi({{beyan}}, false, {}).heightForWidth(500);
    };
    // With its breaks kept, the text has three lines, the empty one included, against one line
    // without them, and 3 is more than twice 1. If the breaks were folded into spaces, both
    // heights would be equal.
    EXPECT_GT(boy(u"Okudum.\n\nSorumluluk bana aittir."_s), 2 * boy(u"Okudum. Sorumluluk bana aittir."_s));
}

TEST_F(KitTesti, pageAsksForSignInWithoutAnAccount)
{
    QString aciklamasi;
    int icerik = 0;
    // Both builders note their call and then return a widget by way of the comma. This shows that
    // the content is not built before there is an account, and not a second time when the same
    // state is set again.
    OturumKapisi kapi(
        u"Takvim"_s, [&] { return ++icerik, metin(u"içerik"_s); },
        [&](const QString& aciklama) { return aciklamasi = aciklama, metin(u"giriş"_s); }, false);
    EXPECT_EQ(aciklamasi, u"Takvim sayfası Kovenar hesabınızla açılır.");
    EXPECT_EQ(icerik, 0);
    kapi.hesapAyarla(true);
    kapi.hesapAyarla(true);
    EXPECT_EQ(icerik, 1);
}

TEST_F(KitTesti, logoEndsInACursorBar)
{
    // Both widths are 0.42 of the size. The height for 22 is 0.09 of it, or 1.98, but for 10 that
    // would give 0.9 where 1.5 is expected, so small sizes keep a minimum height.
    for (const auto& [boyut, en, boy] : {std::tuple(10.0, 4.2, 1.5), std::tuple(22.0, 9.24, 1.98)}) {
        const Logo logo(boyut);
        EXPECT_NEAR(logo.cubuk().width(), en, 1e-9);
        EXPECT_NEAR(logo.cubuk().height(), boy, 1e-9);
    }
    Logo yanan(20, false, true);
    yanan.show();
    ASSERT_TRUE(dondur([&] { return !yanan.gorunur(); }));
    // Stopped in its dark phase on purpose: the bar must come back and not stay hidden where the
    // blinking left it.
    yanan.yanarAyarla(false);
    EXPECT_TRUE(yanan.gorunur());
}

TEST_F(KitTesti, anAssistiveToolsChoiceIsHeard)
{
    QStringList secilenler;
    auto* gitti = secenek(u"gitti"_s, false, [&] { secilenler << u"gitti"_s; });
    auto* serit = secimSeridi(u"Görünüm"_s, {u"Gün"_s, u"Ay"_s}, 0,
                              [&](int sira) { secilenler << QString::number(sira); });
    auto* tur = new HesapTuruSecici({}, false);
    QObject::connect(tur, &HesapTuruSecici::secildi,
                     [&](HesapTuru secilen) { secilenler << hesapTuruAdi(secilen); });
    goster(dikey(8, {gitti, serit, tur}));
    // An assistive tool toggles through the accessibility interface, with no mouse or key event.
    // The strip's last widget is its index 1, and the selector's first is the citizen's account
    // type; each must still run its callback.
    for (QWidget* secilen : {static_cast<QWidget*>(gitti), serit->findChildren<QWidget*>().last(),
                             tur->findChildren<QWidget*>().first()})
        QAccessible::queryAccessibleInterface(secilen)->actionInterface()->doAction(
            QAccessibleActionInterface::toggleAction());
    EXPECT_EQ(secilenler, QStringList({u"gitti"_s, u"1"_s, hesapTuruAdi(HesapTuru::vatandas)}));
}

TEST_F(KitTesti, optionalDateHoldsADayText)
{
    IstegeBagliTarih tarih(u"Tarihten"_s, {});
    tarih.show();
    QStringList degerler;
    QObject::connect(&tarih, &IstegeBagliTarih::degisti, [&](const QString& deger) { degerler << deger; });
    dugmeBul(&tarih, u"Seç"_s)->click();
    ASSERT_EQ(degerler.size(), 1);
    EXPECT_TRUE(QDate::fromString(degerler[0], u"yyyy-MM-dd"_s).isValid());
    dondur();
    auto* alan = tarih.findChild<VakitAlani*>();
    // The field is cleared first, because keyClicks adds to what is there, and Return commits the
    // text.
    const auto yaz = [alan](const QString& metin) {
        alan->setText({});
        QTest::keyClicks(alan, metin);
        QTest::keyClick(alan, Qt::Key_Return);
    };
    yaz(u"01.03.2021"_s);
    EXPECT_EQ(tarih.deger(), u"2021-03-01");
    // The 31st of February does not exist. The field leaves the text as typed, while the value
    // stays at the last valid day.
    yaz(u"31.02.2021"_s);
    EXPECT_EQ(alan->text(), u"31.02.2021") << "no other day in its place";
    EXPECT_EQ(tarih.deger(), u"2021-03-01");
    for (auto* dugme : tarih.findChildren<QToolButton*>()) {
        if (dugme->accessibleName() == u"Tarihten temizle")
            dugme->click();
    }
    EXPECT_EQ(tarih.deger(), QString());
}

// The desktop's file dialog runs in this process, and opens the file of every font that fontconfig names.
TEST_F(KitTesti, ownFontsStayOutOfTheDesktopsDialogs)
{
    // The font must be usable in the program although fontconfig does not list it among the
    // application's own fonts.
    EXPECT_EQ(QFontInfo(yaziTipi(Yazi::govde)).family(), u"Noto Sans");
    const auto yaziTipleri = QLibrary::resolve(u"fontconfig"_s, 1, "FcConfigGetFonts");
    ASSERT_TRUE(yaziTipleri);
    constexpr int programinkiler = 1;
    // A null configuration means the current one, and a null result means that no font was added
    // to the application's set. The function is looked up by name at run time, so its signature
    // has to be given in the cast.
    EXPECT_FALSE(reinterpret_cast<void* (*)(void*, int)>(yaziTipleri)(nullptr, programinkiler));
}

TEST(PanelParcalariTesti, errorsBecomeTextsForTheUser)
{
    // A network error has its raw message replaced by a sentence for the user. Marked as uncertain
    // by belirsizSay, it keeps its own text despite the same code and status. Other codes, and
    // ordinary exceptions, show their message unchanged.
    EXPECT_EQ(panelHataMetni(KovenarHatasi(u"AG"_s, u"timeout"_s, 503)),
              u"Kovenar sunucusuna ulaşılamadı. İnternet bağlantınızı kontrol edin.");
    EXPECT_EQ(panelHataMetni(belirsizSay({u"AG"_s, u"Kaydedilmiş olabilir."_s, 503})),
              u"Kaydedilmiş olabilir.");
    EXPECT_EQ(panelHataMetni(KovenarHatasi(u"PIN_IPTAL"_s, u"İşlem iptal edildi."_s, 409)),
              u"İşlem iptal edildi.");
    EXPECT_EQ(panelHataMetni(std::runtime_error("Ağ yok")), u"Ağ yok");
}

TEST(PanelParcalariTesti, colourTextsAreReadOrBecomeTheBrand)
{
    const QRgb marka = 0xFF8E1B36;
    // Spaces and # signs around the digits are dropped and the result is always opaque: "FF" is
    // read as the number 255 and so becomes pure blue, 0xFF0000FF. A text that is empty, has other
    // characters such as a tab or 0x, or exceeds 32 bits, as 100000000 does, gives the brand
    // colour.
    const std::pair<QString, QRgb> durumlar[] = {{u"#1F7A4D"_s, 0xFF1F7A4D},
                                                 {u"1f7a4d"_s, 0xFF1F7A4D},
                                                 {u" # 1F7A4D # "_s, 0xFF1F7A4D},
                                                 {u"FF1F7A4D"_s, 0xFF1F7A4D},
                                                 {u"+1F7A4D"_s, 0xFF1F7A4D},
                                                 {u"FF"_s, 0xFF0000FF},
                                                 {{}, marka},
                                                 {u"#"_s, marka},
                                                 {u"0x1F7A4D"_s, marka},
                                                 {u"1F7A4G"_s, marka},
                                                 {u"100000000"_s, marka},
                                                 {u"\t1F7A4D"_s, marka}};
    for (const auto& [yazi, renk] : durumlar)
        EXPECT_EQ(hexRenk(yazi).rgba(), renk) << yazi.toStdString();
}

// Turkey is three hours ahead of UTC, so 21:30 on the 26th is already 00:30 on the 27th there; a
// date taken in UTC would be a day short.
TEST(PanelParcalariTesti, datesAreInTurkishTime)
{
    // 2026-12-26 21:30 UTC
    EXPECT_EQ(tarihMetni(andanMs(1798320600000)), u"27.12.2026");
}
