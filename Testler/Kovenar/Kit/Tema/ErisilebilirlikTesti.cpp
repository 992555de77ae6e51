/*
 * Checks which events and answers a screen reader gets from the kit's widgets. SetUp keeps the
 * handler it finds installed, puts kaydet in its place and runs erisimOlaylariniDuzelt again, so
 * that what passes the kept handler ends in kaydet. Tests build widgets, show them with goster and
 * pass events to that handler through yolla; news arrives without yolla, from the widgets
 * themselves. kaydet sorts what arrives into global lists, and the tests compare these with the
 * exact entries and order expected. Other tests skip the events and question the accessible
 * interfaces directly.
 */
#include "Kovenar/Kit/Tema/Erisilebilirlik.h"

#include "Kovenar/Kit/Kit.h"
#include "Kovenar/Kit/Tema/ErisimOlaylari.h"
#include "Kovenar/Kit/Tema/Tema.h"

#include <gtest/gtest.h>

#include <QAccessible>
#include <QApplication>
#include <QDialog>
#include <QRadioButton>
#include <QSpinBox>
#include <QTest>

using namespace kovenar;
using namespace kovenar::arayuz;

namespace {

// Globals, because an update handler is a plain function and can't carry the fixture along. They
// outlive a test, so SetUp must empty them.
QStringList haberler, alanOlaylari, odaklar, gorunmeler;

// One event may leave entries in more than one list: a focus adds its kind to alanOlaylari, for
// its order among text events, and its name to odaklar.
void kaydet(QAccessibleEvent* olay)
{
    const auto tur = olay->type();
    // The interface is asked for on a show alone; other kinds leave it null, and the role check
    // below is skipped.
    const auto* erisim = tur == QAccessible::ObjectShow ? olay->accessibleInterface() : nullptr;
    if (erisim && erisim->role() == QAccessible::Notification)
        haberler << erisim->text(QAccessible::Name);
    if (tur == QAccessible::Focus) {
        alanOlaylari << u"odak"_s;
        odaklar << olay->accessibleInterface()->text(QAccessible::Name);
    }
    if (tur == QAccessible::TextCaretMoved)
        alanOlaylari << u"imleç"_s;
    // News comes as ObjectShow too. The type check keeps objects that are no widgets out of this
    // list.
    if (tur == QAccessible::ObjectShow && olay->object()->isWidgetType())
        gorunmeler << u'+' + olay->object()->objectName();
    if (tur == QAccessible::ObjectHide)
        gorunmeler << u'-' + olay->object()->objectName();
    if (tur == QAccessible::NameChanged)
        alanOlaylari << u"ad"_s;
    // The text is stored as it came, so a password that was passed on unmasked would show up in
    // the list.
    if (tur == QAccessible::TextInserted)
        alanOlaylari << static_cast<QAccessibleTextInsertEvent*>(olay)->textInserted();
    if (tur == QAccessible::TextRemoved)
        alanOlaylari << static_cast<QAccessibleTextRemoveEvent*>(olay)->textRemoved();
}

// What a screen reader is told. Without a desktop Qt sends no events by itself: the tests do.
class ErisilebilirlikTesti : public testing::Test
{
protected:
    void SetUp() override
    {
        Tema::kur(GorunumTercihi::acik);
        // installUpdateHandler returns the handler it replaces. That one is kept for yolla, and
        // kaydet must be in place before the next call, which builds on what it finds installed.
        duzelten_ = QAccessible::installUpdateHandler(kaydet);
        erisimOlaylariniDuzelt();
        // Newer versions of Qt send events without a desktop too.
        QAccessible::installUpdateHandler(nullptr);
        // Clearing comes last, so that nothing reported during the set-up counts for the test.
        haberler.clear();
        alanOlaylari.clear();
        odaklar.clear();
        gorunmeler.clear();
    }
    void TearDown() override
    {
        // The widgets go before the handlers change. Whatever they report on the way out lands in
        // lists that the next SetUp clears.
        pencere_.reset();
        QAccessible::installUpdateHandler(nullptr);
        erisimOlaylariniDuzelt();
    }
    // Takes over the widgets of the layout, and deletes those of an earlier window. It waits until
    // the window is active, since a widget gets the focus only in an active window.
    void goster(QLayout* duzen)
    {
        pencere_.reset(kutu(duzen));
        pencere_->resize(400, 300);
        pencere_->show();
        pencere_->activateWindow();
        ASSERT_TRUE(QTest::qWaitForWindowActive(pencere_.get()));
    }
    // Builds the event on the stack and passes it on within the call, so the lists can be read
    // straight afterwards. The event is gone when yolla returns.
    template <class Olay, class... Arg>
    void yolla(Arg&&... arg)
    {
        Olay olay(std::forward<Arg>(arg)...);
        duzelten_(&olay);
    }

    QAccessible::UpdateHandler duzelten_ = nullptr;
    std::unique_ptr<QWidget> pencere_;
};

} // namespace

TEST_F(ErisilebilirlikTesti, HeadingsAreHeadingsAndNewsIsSaidOnce)
{
    auto* basligi = baslik(u"Belgeler"_s);
    auto* satir = satirHatasi({});
    goster(dikey(8, {basligi, notKutusu(NotKutusu::Tur::tamam, u"Gönderildi"_s),
                     notKutusu(NotKutusu::Tur::bilgi, u"Bilgi"_s),
                     yonergeKutusu(YonergeKutusu::Ton::uyari, u"Açılırsa"_s, u"süre başlar"_s), satir}));
    // The line is empty when shown and adds no entry then; each text set later adds one. The bilgi
    // box is on the page as well, but is missing from the expected list.
    satir->ayarla(u"PIN hatalı"_s);
    satir->ayarla(u"Kart yok"_s);
    EXPECT_EQ(QAccessible::queryAccessibleInterface(basligi)->role(), QAccessible::Heading);
    EXPECT_EQ(haberler,
              (QStringList{u"Gönderildi"_s, u"Açılırsa\nsüre başlar"_s, u"PIN hatalı"_s, u"Kart yok"_s}));
}

TEST_F(ErisilebilirlikTesti, AScrollAreaHasNoChildBeyondItsLast)
{
    auto* alan = new KaydirmaAlani(new QWidget);
    goster(dikey(0, {alan}));
    const auto* erisim = QAccessible::queryAccessibleInterface(alan);
    // Children are numbered from 0 to childCount() - 1, so asking for childCount() is one too far
    // and must give null. With no children at all the check would prove little, hence this one
    // first.
    EXPECT_GT(erisim->childCount(), 0);
    EXPECT_FALSE(erisim->child(erisim->childCount()));
}

TEST_F(ErisilebilirlikTesti, ARegionShownAnewTellsOnlyWhatIsNew)
{
    auto* bolge = new Bolge;
    goster(dikey(0, {bolge}));
    // The second round puts up a new box with the old text and must stay silent: three boxes, two
    // entries.
    for (const QString& yazi : {u"Dosya kapalı"_s, u"Dosya kapalı"_s, u"Tür harçlı"_s})
        bolge->goster(dikey(0, {notKutusu(NotKutusu::Tur::uyari, yazi)}));
    EXPECT_EQ(haberler, (QStringList{u"Dosya kapalı"_s, u"Tür harçlı"_s}));
}

TEST_F(ErisilebilirlikTesti, AStateIsNewsOnceItHasChanged)
{
    auto* bolge = new Bolge;
    goster(dikey(0, {bolge}));
    for (const QString& durum : {u"Kapalı"_s, u"Kapalı"_s, u"Bağlı"_s, u"Bağlı"_s}) {
        auto* rozet = kutu(dikey(0, {metin(durum)}));
        // The expected entry is this name, not the shorter text on the badge.
        rozet->setAccessibleName(u"UYAP: "_s + durum);
        durumOlsun(rozet);
        bolge->goster(dikey(0, {rozet}));
    }
    // Hiding and showing the region again brings back a state already known, so it adds nothing.
    bolge->hide();
    bolge->show();
    // Another page.
    bolge->goster(dikey(0, {durumOlsun(metin(u"Claude"_s)), durumOlsun(metin(u"ChatGPT"_s))}));
    EXPECT_EQ(haberler, QStringList{u"UYAP: Bağlı"_s});
}

TEST_F(ErisilebilirlikTesti, AnOpeningDialogIsReadAsAWhole)
{
    auto* bolge = new Bolge;
    goster(dikey(0, {metin(u"Sayfa"_s)}));
    // The region has no window yet, so this warning is already in it when the dialog opens, and
    // isn't told apart from the dialog.
    bolge->goster(dikey(0, {notKutusu(NotKutusu::Tur::uyari, u"Süre işler"_s)}));
    QDialog soru(pencere_.get());
    soru.setLayout(dikey(0, {bolge}));
    soru.open();
    ASSERT_TRUE(QTest::qWaitFor([&] { return soru.isActiveWindow(); }));
    EXPECT_EQ(haberler, QStringList());
    // With the dialog open and in use, the same region does report what is put into it.
    bolge->goster(dikey(0, {notKutusu(NotKutusu::Tur::hata, u"Olmadı"_s)}));
    EXPECT_EQ(haberler, QStringList{u"Olmadı"_s});
}

TEST_F(ErisilebilirlikTesti, AQuestionThatComesWhileSheTypesTellsOnceHowToAnswer)
{
    auto* alan = metinAlani(u"Ara"_s);
    goster(dikey(0, {alan}));
    // Types one last key, brings up a question and returns the news of that run. The key decides
    // the outcome: after a letter the hint is due, after Return it isn't.
    const auto sor = [&](Qt::Key sonTus) {
        haberler.clear();
        alan->setFocus();
        QTest::keyClick(alan, sonTus);
        QDialog soru(pencere_.get());
        soru.setLayout(dikey(0, {parolaAlani(u"PIN"_s)}));
        soru.show();
        // The dialog becomes active twice, with the window in between, yet the hint may come once
        // at most.
        for (QWidget* sirada : {static_cast<QWidget*>(&soru), pencere_.get(), static_cast<QWidget*>(&soru)}) {
            sirada->activateWindow();
            EXPECT_TRUE(QTest::qWaitFor([&] { return QApplication::activeWindow() == sirada; }));
            // Lets events already queued run, so that a late second hint would be caught.
            QTest::qWait(0);
        }
        return haberler;
    };
    EXPECT_EQ(sor(Qt::Key_K), QStringList{u"Yanıtlamak için Tab tuşuna basın."_s});
    EXPECT_EQ(sor(Qt::Key_Return), QStringList()) << "she has asked for it, and is in its field";
}

TEST_F(ErisilebilirlikTesti, APasswordIsNotSaidAloud)
{
    auto* pin = parolaAlani(u"PIN"_s);
    auto* ad = metinAlani(u"Ad"_s);
    goster(dikey(8, {pin, ad}));
    for (QLineEdit* alan : {pin, ad}) {
        alan->setFocus();
        yolla<QAccessibleTextInsertEvent>(alan, 0, u"47"_s);
        yolla<QAccessibleTextRemoveEvent>(alan, 1, u"7"_s);
    }
    // The focus is in ad by now. This removal from pin must leave no entry: five events are sent,
    // and four are expected.
    yolla<QAccessibleTextRemoveEvent>(pin, 0, u"4"_s);
    EXPECT_EQ(alanOlaylari, (QStringList{u"••"_s, u"•"_s, u"47"_s, u"7"_s}));
}

TEST_F(ErisilebilirlikTesti, ANewFieldTellsOfItsFocusBeforeItsCursor)
{
    auto* alan = metinAlani(u"Ad"_s);
    goster(dikey(8, {alan}));
    alan->setFocus();
    // This caret move comes ahead of the focus and must not be told ahead of it. Of the three
    // events sent, two get through: the focus, then a caret move.
    yolla<QAccessibleTextCursorEvent>(alan, 0);
    yolla<QAccessibleEvent>(alan, QAccessible::Focus);
    yolla<QAccessibleTextCursorEvent>(alan, 1);
    EXPECT_EQ(alanOlaylari, (QStringList{u"odak"_s, u"imleç"_s}));
}

// Readers speak as much of a line as its attributes cover.
TEST_F(ErisilebilirlikTesti, AFieldIsReadToItsLastLetter)
{
    auto* saat = metinAlani(u"Saat"_s, u"10:00"_s);
    auto* pin = parolaAlani(u"PIN"_s);
    pin->setText(u"12345"_s);
    goster(dikey(8, {saat, pin}));
    for (QLineEdit* alan : {saat, pin}) {
        auto* erisim = QAccessible::queryAccessibleInterface(alan);
        int bas = -1, son = -1;
        // Asks for the run of attributes around offset 2. Its bounds must enclose the whole text,
        // 0 to 5 for "10:00".
        erisim->textInterface()->attributes(2, &bas, &son);
        EXPECT_EQ(erisim->textInterface()->text(bas, son), alan->displayText());
        // displayText of the password field is its mask, so "12345" given out in clear would fail
        // here and above.
        EXPECT_EQ(erisim->text(QAccessible::Value), alan->displayText());
        EXPECT_EQ(bool(erisim->state().passwordEdit), alan == pin);
    }
}

// Qt's own answer never came for some of these.
TEST_F(ErisilebilirlikTesti, AFieldTellsTheWordAtEachPlace)
{
    auto* alan = metinAlani(u"Ara"_s);
    auto* pin = parolaAlani(u"PIN"_s);
    goster(dikey(8, {alan, pin}));
    const auto sozler = [](QLineEdit* nerede, const QString& yazi, QAccessible::TextBoundaryType sinir) {
        nerede->setText(yazi);
        QStringList sonuc;
        // Runs from -1 to one past the last letter, both of which a reader may ask for. For "(ab
        // c", with 5 letters, that makes 7 answers.
        for (int yer = -1; yer <= yazi.size(); ++yer) {
            int bas = -1, son = -1;
            const auto* metni = QAccessible::queryAccessibleInterface(nerede)->textInterface();
            const QString soz = metni->textAtOffset(yer, sinir, &bas, &son);
            // The bounds given back must enclose just the word that was returned.
            EXPECT_EQ(soz, metni->text(bas, son));
            sonuc << soz;
        }
        return sonuc.join(u'|');
    };
    const auto kelime = QAccessible::WordBoundary, cumle = QAccessible::SentenceBoundary;
    // Offset -1 answers like the end: "c". Then 0 gives the bracket, 1 and 2 "ab", 3 the space, 4
    // and 5 "c".
    EXPECT_EQ(sozler(alan, u"(ab c"_s, kelime), u"c|(|ab|ab| |c|c"_s);
    EXPECT_EQ(sozler(alan, u"A. B"_s, cumle), u"B|A. |A. |A. |B|B"_s);
    // An empty field is asked at -1 and 0, and two empty answers join to a single bar.
    EXPECT_EQ(sozler(alan, {}, kelime), u"|"_s);
    EXPECT_FALSE(sozler(pin, u"47"_s, kelime).contains(u'4'));
}

TEST_F(ErisilebilirlikTesti, AFocusIsToldWhereItIs)
{
    auto* gorunum = secimSeridi(u"Görünüm"_s, {u"Gün"_s, u"Ay"_s}, 1, {});
    auto* tekrar = secici(u"Tekrar"_s, {u"Yok"_s, u"Haftalık"_s}, 0);
    auto* adet = new QSpinBox;
    goster(dikey(8, {gorunum, tekrar, adet}));
    const auto gunler = gorunum->findChildren<QRadioButton*>();
    gunler[1]->setFocus();
    // The second button doesn't have the focus, so its event must be dropped: "Ay" is expected,
    // "Gün" isn't.
    for (QWidget* gun : {gunler[1], gunler[0]})
        yolla<QAccessibleEvent>(gun, QAccessible::Focus);
    tekrar->setFocus();
    tekrar->setCurrentIndex(1);
    // A changed value in the focused box is expected as a focus on the new entry, named
    // "Haftalık".
    yolla<QAccessibleValueChangeEvent>(tekrar, u"Haftalık"_s);
    adet->setFocus();
    yolla<QAccessibleTextCursorEvent>(adet->findChild<QLineEdit*>(), 0);
    // Gives a focus report that was put off the chance to arrive before the list is compared.
    QCoreApplication::processEvents();
    EXPECT_EQ(odaklar, (QStringList{u"Ay"_s, u"Haftalık"_s}));
}

TEST_F(ErisilebilirlikTesti, OnlyANewNameIsAnEvent)
{
    auto* kaydetDugmesi = dugme(u"Kaydet"_s, {});
    // Sent before the button is on show, this adds nothing. Of the three below, the second repeats
    // a name, which leaves two.
    yolla<QAccessibleEvent>(kaydetDugmesi, QAccessible::NameChanged);
    goster(dikey(8, {kaydetDugmesi}));
    for (const QString& ad : {u"Kaydet: dilekçe"_s, u"Kaydet: dilekçe"_s, u"Kaydet: ek"_s}) {
        kaydetDugmesi->setAccessibleName(ad);
        yolla<QAccessibleEvent>(kaydetDugmesi, QAccessible::NameChanged);
    }
    EXPECT_EQ(alanOlaylari.count(u"ad"_s), 2);
}

TEST_F(ErisilebilirlikTesti, APageComesAndGoesAsOne)
{
    QWidget* hata = metin(u"PIN hatalı"_s);
    QWidget* sayfa = kutu(dikey(0, {hata}));
    auto* bolge = kutu(dikey(0, {sayfa}));
    goster(dikey(0, {bolge}));
    sayfa->setObjectName(u"sayfa"_s);
    hata->setObjectName(u"hata"_s);
    sayfa->hide();
    // The reader comes later than the window.
    QAccessible::setActive(true);
    QAccessible::setActive(false);
    // The events below go hata, sayfa, hata. The first must not be told ahead of its page, so the
    // page is expected first and its content after it.
    sayfa->show();
    // In Qt's order.
    for (QWidget* parca : {hata, sayfa, hata})
        yolla<QAccessibleEvent>(parca, QAccessible::ObjectShow);
    hata->hide();
    yolla<QAccessibleEvent>(hata, QAccessible::ObjectHide);
    sayfa->hide();
    // hata was hidden and told by itself before, so its second event adds nothing and just the
    // page follows.
    for (QWidget* parca : {hata, sayfa})
        yolla<QAccessibleEvent>(parca, QAccessible::ObjectHide);
    EXPECT_EQ(gorunmeler, (QStringList{u"+sayfa"_s, u"+hata"_s, u"-hata"_s, u"-sayfa"_s}));
}
