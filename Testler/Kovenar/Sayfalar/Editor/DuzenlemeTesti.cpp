/*
 * Drives the document editor by keys, clicks, clipboard and commands and compares the result with
 * the expected blocks. A test loads blocks with yeniBelge, places the caret with sec, sends input
 * to sayfa, and reads the outcome through bloklar, paragraf or metin. The document behind it,
 * reached through depo, carries the undo history, which several tests run back to its start.
 * Positions are those of QTextDocument, where an image and a paragraph's end take one character
 * each. Pasted HTML, the search bar and the spelling check follow in the later tests.
 */
#include "EditorTesti.h"
#include "Kovenar/Sayfalar/Editor/EditorKomutlari.h"
#include "Kovenar/Sayfalar/Editor/YazimDenetimi.h"
#include "Kovenar/Sayfalar/Udf/UdfBicimi.h"

#include <QClipboard>
#include <QMenu>
#include <QMimeData>
#include <QScrollBar>

#include <sys/stat.h>

using namespace kovenar;
using namespace kovenar::arayuz;
using namespace kovenar::deneme;
using namespace kovenar::uyap;
using namespace EditorKomutlari;

namespace {

class DuzenlemeTesti : public EditorTesti
{
protected:
    QTextEdit& alan() const { return *sayfa->alan(); }
    // Counts top-level blocks, a table being one. Past the end value() gives a default block, and
    // std::get throws if a table stands at that place.
    UdfParagraf paragraf(int sira = 0) const { return std::get<UdfParagraf>(bloklar().value(sira)); }
    // bas becomes the anchor and son the caret. Equal values leave a bare caret, and son may lie
    // before bas.
    void sec(int bas, int son) const
    {
        QTextCursor imlec(alan().document());
        imlec.setPosition(bas);
        imlec.setPosition(son, QTextCursor::KeepAnchor);
        alan().setTextCursor(imlec);
    }
    // With Return between the lines.
    void satirlariYaz(const QStringList& satirlar) const
    {
        // Starts at the end of the document, whatever was selected. No Return goes before the
        // first line, so {{}, x} means Return and then x.
        tus(Qt::Key_End, Qt::ControlModifier);
        for (qsizetype i = 0; i < satirlar.size(); ++i) {
            if (i > 0)
                tus(Qt::Key_Return);
            QTest::keyClicks(sayfa, satirlar[i]);
        }
    }
    // Matches the start of the accessible name, takes the first hit and gives null when there is
    // none.
    template <class P>
    P* parca(const QString& ad) const
    {
        for (auto* aday : editor->findChildren<P*>())
            if (aday->accessibleName().startsWith(ad))
                return aday;
        return nullptr;
    }
    void htmlYapistir(const QString& html, const QString& duz = {}) const
    {
        auto* veri = new QMimeData;
        veri->setHtml(html);
        if (!duz.isEmpty())
            veri->setText(duz);
        // The clipboard takes ownership of veri. As everything is selected first, the paste
        // replaces the whole document.
        QApplication::clipboard()->setMimeData(veri);
        tus(Qt::Key_A, Qt::ControlModifier);
        tus(Qt::Key_V, Qt::ControlModifier);
    }
};

TEST_F(DuzenlemeTesti, characterCommandsActOnTheSelectionOrOnWhatIsTypedNext)
{
    const UdfRun gorsel{.gorsel = pngYap(4, 4)};
    yeniBelge({UdfParagraf{.runlar = {{.metin = u"ab"_s}, gorsel, {.metin = u"cd"_s, .punto = 13.7}}}});
    // a, b, the image, c and d lie at 0 to 4, so this takes b, the image and c. Bold splits the
    // text at both ends and leaves the image's run as it was.
    sec(1, 4);
    tus(Qt::Key_B, Qt::ControlModifier);
    EXPECT_TRUE(parca<QToolButton>(u"Kalın"_s)->isChecked());
    sec(4, 5);
    EXPECT_FALSE(parca<QToolButton>(u"Kalın"_s)->isChecked());
    EXPECT_EQ(parca<QComboBox>(u"Yazı boyutu"_s)->currentText(), u"13,7"_s);

    sec(5, 5);
    // Setting an index from code does not send activated, so it is emitted by hand. With a bare
    // caret the font choices touch no existing text and wait for the e typed below; Ortala acts on
    // the paragraph at once.
    Q_EMIT parca<QComboBox>(u"Yazı boyutu"_s)->activated(3);
    Q_EMIT parca<QComboBox>(u"Yazı tipi"_s)->activated(1);
    tus(Qt::Key_U, Qt::ControlModifier);
    parca<QToolButton>(u"Ortala"_s)->click();
    tus(Qt::Key_E);
    EXPECT_TRUE(paragraf().runlar ==
                (QList<UdfRun>{{.metin = u"a"_s},
                               {.metin = u"b"_s, .kalin = true},
                               gorsel,
                               {.metin = u"c"_s, .kalin = true, .punto = 13.7},
                               {.metin = u"d"_s, .punto = 13.7},
                               {.metin = u"e"_s, .altiCizili = true, .punto = 10.5, .aile = u"Arial"_s}}));
    EXPECT_EQ(paragraf().hizalama, UdfHizalama::orta);
}

TEST_F(DuzenlemeTesti, paragraphCommandsActOnEveryTouchedParagraphInOneStep)
{
    UdfParagraf girintili = udfParagraf(u"bir"_s);
    girintili.solGirinti = 10;
    girintili.ilkSatirGirinti = 35.4;
    yeniBelge({girintili, udfParagraf(u"iki"_s), udfParagraf(u"üç"_s)});
    // The texts begin at 0, 4 and 8. The selection ends at 8, just before üç, and that paragraph
    // must not count as touched.
    sec(1, 8);
    // 10 less a step of 18 stops at 0.
    girintiDegistir(alan(), false);
    EXPECT_EQ(paragraf().solGirinti, 0);
    girintiDegistir(alan(), true);
    satirAraligiAyarla(alan(), 0.5);
    EXPECT_EQ(paragraf().ilkSatirGirinti, 35.4);
    EXPECT_EQ(paragraf(1).solGirinti, 18);
    EXPECT_EQ(paragraf(1).satirAraligi, 0.5);
    EXPECT_TRUE(paragraf(2) == udfParagraf(u"üç"_s));
    // One undo takes the spacing back from both paragraphs, so the sum falls from 0.5 + 0.5 to 0,
    // and redo brings it to 1 again.
    tus(Qt::Key_Z, Qt::ControlModifier);
    EXPECT_EQ(paragraf(0).satirAraligi + paragraf(1).satirAraligi, 0);
    tus(Qt::Key_Y, Qt::ControlModifier);
    EXPECT_EQ(paragraf(0).satirAraligi + paragraf(1).satirAraligi, 1);
    tus(Qt::Key_Z, Qt::ControlModifier);

    // The caret is behind bir. The second Return is pressed in an empty paragraph, and paragraf(2)
    // is the one it makes.
    sec(3, 3);
    tus(Qt::Key_Return);
    tus(Qt::Key_Return);
    EXPECT_EQ(bloklar().size(), 5);
    EXPECT_EQ(paragraf(2).ilkSatirGirinti, 35.4) << "Return in an empty paragraph keeps its format";
    tus(Qt::Key_Tab);
    EXPECT_EQ(paragraf(2).runlar[0].metin, u"\t"_s);
    // Tab writes into the text, so Ctrl+Tab has to be the way out by keyboard.
    tus(Qt::Key_Tab, Qt::ControlModifier);
    EXPECT_FALSE(sayfa->hasFocus());
}

TEST_F(DuzenlemeTesti, tabGoesFromCellToCellAndIntoANewRow)
{
    UdfTablo tablo = udfTablo({{u"a"_s, u"b"_s}, {u"c"_s, u"d"_s}});
    // Given to d alone, to see that the cell made below it takes the alignment over.
    std::get<UdfParagraf>(tablo.satirlar[1][1].bloklar[0]).hizalama = UdfHizalama::sag;
    const QList<UdfBlok> asil{udfParagraf(u"üst"_s), tablo, udfParagraf(u"alt"_s)};
    yeniBelge(asil);
    sec(5, 5);
    tus(Qt::Key_Tab);
    EXPECT_EQ(alan().textCursor().selectedText(), u"b"_s);
    // The first goes back to a; the second finds no earlier cell and stays there.
    tus(Qt::Key_Backtab, Qt::ShiftModifier);
    tus(Qt::Key_Backtab, Qt::ShiftModifier);
    EXPECT_EQ(alan().textCursor().selectedText(), u"a"_s);
    // Through b, c and d, and from the last cell into a row made for it.
    for (int i = 0; i < 4; ++i)
        tus(Qt::Key_Tab);
    QTest::keyClicks(sayfa, u"e"_s);
    tus(Qt::Key_Tab);
    QTest::keyClicks(sayfa, u"f"_s);
    EXPECT_EQ(metin(), u"üst\na\tb\nc\td\ne\tf\nalt"_s);
    const UdfHucre hucre = std::get<UdfTablo>(bloklar()[1]).satirlar[2][1];
    EXPECT_EQ(std::get<UdfParagraf>(hucre.bloklar[0]).hizalama, UdfHizalama::sag);
    // Undo has to take the added row away as well as the letters.
    while (belge->depo().isUndoAvailable())
        alan().undo();
    EXPECT_TRUE(bloklar() == asil);
}

TEST_F(DuzenlemeTesti, returnGoesOnWithTheNumbersOfAListAndOfNothingElse)
{
    // The text before, what is typed after Return, and the result. 10) after 9) goes on with 11),
    // and 2- is continued although a blank line and düz part it from 1-. A lone 3. with no 2.
    // before it, a date or a year stays ordinary text.
    const std::tuple<QString, QString, QString> durumlar[] = {
        {u"1. Vekâletname"_s, u"Fatura"_s, u"1. Vekâletname\n2. Fatura"_s},
        {u"9) dokuz\n10) on"_s, u"x"_s, u"9) dokuz\n10) on\n11) x"_s},
        {u"1- bir\n\ndüz\n2- iki"_s, u"x"_s, u"1- bir\n\ndüz\n2- iki\n3- x"_s},
        {u"• im"_s, u"x"_s, u"• im\n• x"_s},
        {u"3. Asliye Hukuk Mahkemesi"_s, u"x"_s, u"3. Asliye Hukuk Mahkemesi\nx"_s},
        {u"12.05.2025 günü"_s, u"x"_s, u"12.05.2025 günü\nx"_s},
        {u"2025 yılı"_s, u"x"_s, u"2025 yılı\nx"_s},
    };
    for (const auto& [once, yazilan, sonra] : durumlar) {
        QList<UdfBlok> paragraflar;
        for (const QString& satir : once.split(u'\n'))
            paragraflar.append(udfParagraf(satir));
        yeniBelge(paragraflar);
        satirlariYaz({{}, yazilan});
        EXPECT_EQ(metin(), sonra);
    }
    yeniBelge(QList<UdfBlok>{udfParagraf(u"1. bir"_s)});
    // Return writes the 2. as a step of its own, so undo leaves the new paragraph standing.
    satirlariYaz({{}, {}});
    tus(Qt::Key_Z, Qt::ControlModifier);
    EXPECT_EQ(metin(), u"1. bir\n"_s) << "the number alone is taken back";
    // Return after iki offers a 3., and Return on that empty item removes it without opening
    // another paragraph, so son lands right there.
    satirlariYaz({u"2. iki"_s, {}, u"son"_s});
    EXPECT_EQ(metin(), u"1. bir\n2. iki\nson"_s) << "an empty item ends the list";
    // At the very start Return just pushes the list down, and the new paragraph gets no number.
    tus(Qt::Key_Home, Qt::ControlModifier);
    tus(Qt::Key_Return);
    EXPECT_EQ(metin(), u"\n1. bir\n2. iki\nson"_s);

    yeniBelge(QList<UdfBlok>{udfParagraf(u"1. bir"_s)});
    // Return has already written 2., and the 2. typed by hand merges with it. 3.000 is an amount
    // and no item number, so it stays whole behind the 3. from Return.
    satirlariYaz({{}, u"2. iki"_s, u"3.000 TL"_s});
    EXPECT_EQ(metin(), u"1. bir\n2. iki\n3. 3.000 TL"_s) << "she has typed a number herself";
    // After an item whose number was left to Return, typed numbers count as text and stand beside
    // the automatic ones.
    satirlariYaz({{}, u"4. derece"_s, u"5. Asliye"_s});
    EXPECT_TRUE(metin().endsWith(u"\n4. 4. derece\n5. 5. Asliye"_s))
        << "she has left the third one to Return";

    yeniBelge(QList<UdfBlok>{udfParagraf(u"1. bir"_s)});
    // The typed 2. is swallowed at first. Undo brings it back, and it then stays, which gives 2.
    // 2. Asliye.
    satirlariYaz({{}, u"2. "_s});
    tus(Qt::Key_Z, Qt::ControlModifier);
    QTest::keyClicks(sayfa, u"Asliye"_s);
    EXPECT_EQ(metin(), u"1. bir\n2. 2. Asliye"_s);
}

TEST_F(DuzenlemeTesti, onlyWhatIsTypedIntoARaisedTextIsRaised)
{
    yeniBelge({UdfParagraf{.runlar = {{.metin = u"m"_s}, {.metin = u"23"_s, .ustSimge = true}}}});
    // Between the 2 and the 3, so the 4 falls inside the raised run and joins it. Text behind the
    // run goes back to normal.
    sec(2, 2);
    QTest::keyClicks(sayfa, u"4"_s);
    yaz(u" ve"_s);
    EXPECT_TRUE(
        paragraf().runlar ==
        (QList<UdfRun>{{.metin = u"m"_s}, {.metin = u"243"_s, .ustSimge = true}, {.metin = u" ve"_s}}));
}

TEST_F(DuzenlemeTesti, randomEditsCanBeSavedAndAreUndoneExactly)
{
    yeniBelge();
    // The clipboard is not emptied between rounds, so a paste can bring in content from an earlier
    // seed, and a failure may depend on the seeds before it.
    const std::function<void()> islemler[] = {
        [&] { tus(Qt::Key_X); },
        [&] { tus(Qt::Key_Return); },
        [&] { tus(Qt::Key_Backspace); },
        [&] { tus(Qt::Key_Delete); },
        [&] { alan().cut(); },
        [&] { alan().copy(); },
        [&] { alan().paste(); },
        [&] { stilAyarla(alan(), Stil::italik, true); },
        [&] { girintiDegistir(alan(), true); },
    };
    for (unsigned tohum = 0; tohum < 60; ++tohum) {
        UdfUretici uretici(tohum);
        const QList<UdfBlok> asil = uretici.belge().bloklar;
        belge->depo().yukle(asil, {});
        for (int adim = 0; adim < 10; ++adim) {
            // characterCount includes the closing paragraph end, so the last valid caret position
            // is boy - 1.
            const int boy = belge->depo().characterCount();
            const int bas = uretici.sayi(boy);
            // A nonzero draw leaves a bare caret. Otherwise a second position makes a selection,
            // which may run backwards.
            sec(bas, uretici.sayi(2) ? bas : uretici.sayi(boy));
            islemler[uretici.sayi(std::size(islemler))]();
        }
        // Whatever the edits have led to must come out as XML that the reader accepts. The seed is
        // printed to find the case again.
        ASSERT_TRUE(UdfBelgeOkuyucu::oku(UdfXmlYazici::yaz(belge->belge()))) << tohum;
        // Loading is no step in the history, so emptying it must end at asil exactly.
        while (belge->depo().isUndoAvailable())
            alan().undo();
        ASSERT_TRUE(bloklar() == asil) << tohum;
    }
}

TEST_F(DuzenlemeTesti, anotherVersionIsOneStepWhateverItHolds)
{
    yeniBelge();
    for (unsigned tohum = 0; tohum < 60; ++tohum) {
        const QList<UdfBlok> eski = UdfUretici(tohum).belge().bloklar;
        const QList<UdfBlok> yeni = UdfUretici(tohum + 1000).belge().bloklar;
        belge->depo().yukle(eski, {});
        // Unlike yukle, degistir goes into the undo history, and as exactly one step: after a
        // single undo there is nothing left to undo.
        belge->depo().degistir(yeni, {});
        ASSERT_TRUE(bloklar() == yeni) << tohum;
        alan().undo();
        ASSERT_TRUE(bloklar() == eski) << tohum;
        ASSERT_FALSE(belge->depo().isUndoAvailable());
        alan().redo();
        ASSERT_TRUE(bloklar() == yeni) << tohum;
    }
}

TEST_F(DuzenlemeTesti, aPauseEndsAnUndoStep)
{
    yeniBelge();
    // The time is made up and travels in the events, so nothing waits. Letters are 200 ms apart
    // and sentences 2200 ms, and the undo steps break at the longer gap.
    quint64 an = 0;
    for (const QString& cumle : {u"İlk cümle."_s, u" İkinci."_s, u" Son."_s}) {
        an += 2000;
        for (const QChar harf : cumle) {
            QKeyEvent olay(QEvent::KeyPress, 0, {}, harf);
            olay.setTimestamp(an += 200);
            QApplication::sendEvent(sayfa, &olay);
        }
    }
    // The space before İkinci was typed after the pause, so it goes together with its sentence.
    for (const QString& kalan : {u"İlk cümle. İkinci."_s, u"İlk cümle."_s, QString()}) {
        tus(Qt::Key_Z, Qt::ControlModifier);
        EXPECT_EQ(metin(), kalan);
    }
}

TEST_F(DuzenlemeTesti, copyAndPasteBetweenWindowsKeepsImagesSizesAndTables)
{
    const QList<UdfBlok> asil{
        UdfParagraf{.runlar = {{.metin = u"ek"_s, .punto = 10.5}, {.gorsel = pngYap(9, 9)}},
                    .solGirinti = 20},
        udfTablo({{u"a"_s, u"b"_s}}), udfParagraf(u"son"_s)};
    yeniBelge(asil);
    tus(Qt::Key_A, Qt::ControlModifier);
    tus(Qt::Key_C, Qt::ControlModifier);
    // As plain text the image vanishes and the cells are parted by tabs.
    EXPECT_EQ(QApplication::clipboard()->text(), u"ek\na\tb\nson"_s);
    yeniBelge();
    tus(Qt::Key_V, Qt::ControlModifier);
    EXPECT_TRUE(bloklar() == asil);

    // 2000 by 1000 pixels come in scaled down to a width of about 510.24, and the picture stands
    // behind son as the last run of that paragraph.
    QApplication::clipboard()->setImage(QImage::fromData(pngYap(2000, 1000)));
    tus(Qt::Key_V, Qt::ControlModifier);
    EXPECT_NEAR(paragraf(2).runlar.last().gorselBoyut.value().genislik, 510.24, 0.02);
}

TEST_F(DuzenlemeTesti, pastedHtmlBecomesWhatCanBeSavedAndOpensNoFile)
{
    // Opening the pipe would never return.
    const QString boru = klasor.filePath(u"boru"_s);
    ASSERT_EQ(::mkfifo(qPrintable(boru), 0600), 0);
    yeniBelge();
    // The pipe is named in a link, an import, an image and a table background, places from which
    // rich text may fetch something. gizli.png is a real picture under a file address. Of the
    // images, just the one carried inside the HTML may arrive.
    htmlYapistir(
        u"<link rel=stylesheet type='text/css' href='%1' /><style>@import url(%1);</style>"
        u"<p align=center><b style='font-size:13.7pt'>Başlık</b><img src='%1'><img src='file://%2'>"
        u"<img src='data:image/png;base64,%3'></p><ol><li>bir<li>iki</ol>"
        u"<table background='%1'><tr><td rowspan=2>a<td>b<tr><td>c<tr><td colspan=2>d</table>"_s.arg(
            boru, dosyaYaz(u"gizli.png"_s, pngYap(5, 5)), QString::fromLatin1(pngYap(6, 3).toBase64())));
    // Drawing forces the layout, so a file wanted no sooner than that would be opened here.
    editor->grab();
    // a reaches over two rows, so the second begins with an empty cell; d covers both columns and
    // stands alone.
    EXPECT_EQ(metin(), u"Başlık\n1. bir\n2. iki\na\tb\n\tc\nd"_s);
    EXPECT_EQ(paragraf().hizalama, UdfHizalama::orta);
    // 13.7 points are rounded to 13.5, the nearest half.
    EXPECT_TRUE(paragraf().runlar ==
                (QList<UdfRun>{{.metin = u"Başlık"_s, .kalin = true, .punto = 13.5},
                               {.gorsel = pngYap(6, 3), .gorselBoyut = UdfBoyut{6, 3}}}));

    // Small texts that would become huge documents: 3000 tables nested in one another, and 20,000
    // columns by 5001 rows, about 100 million cells. The HTML is given up for the plain text
    // beside it, whose \r\n becomes one line end.
    for (const QString& bomba : {u"<table><tr><td>"_s.repeated(3000) + u"x"_s,
                                 u"<table><tr><td colspan=20000>x"_s + u"<tr><td>x"_s.repeated(5000)}) {
        htmlYapistir(bomba, u"düz\r\nmetin"_s);
        EXPECT_EQ(metin(), u"düz\nmetin"_s);
    }
}

TEST_F(DuzenlemeTesti, pastedTextSaysWhatItSaidWhereItCameFrom)
{
    yeniBelge();
    // Item numbers are written out as text: start and value are followed, so 7 leads to 12 and
    // then 13, and type=a counts in letters. What the page hides drops out, be it by a class, by
    // the hidden attribute or by a style spelt with a capital D.
    htmlYapistir(u"<style>.y{color:red;display:none}</style>"
                 u"<ol start=7><li>yedi</li><li value='12'><p>on iki</p></li><li>on üç</li></ol>"
                 u"<ol type=a style='color:red'><li>bir<li>iki</ol><ul><li>im</li></ul>"
                 u"<p><del>otuz</del> on beş <strike>gü</strike>"
                 u"<span style='text-decoration-line: line-through'>n</span><span style='Display: "
                 u"none'>x<b>y</b></span>"
                 u"<span hidden>x</span><i class='z y'>x</i><img src='https://ornek.example/a.png'></p>"_s);
    EXPECT_EQ(metin(), u"7. yedi\n12. on iki\n13. on üç\na. bir\nb. iki\n• im\notuz on beş gün"_s);
    const QList<UdfRun> runlar = paragraf(6).runlar;
    // gü and n come from different tags, but both are struck out and join into one run, which
    // leaves otuz, on beş and gün.
    ASSERT_EQ(runlar.size(), 3);
    EXPECT_TRUE(runlar[0].ustuCizili && !runlar[1].ustuCizili && runlar[2].ustuCizili);
    // The picture on the web is left out, and a notice says so.
    EXPECT_TRUE(gorunur(u"İnternetteki görseller"_s));

    // A link leaves just its words behind, without underline or colour.
    htmlYapistir(u"<p>Bkz. <a href='https://ornek.example'>karar</a></p>"_s);
    EXPECT_TRUE(paragraf().runlar == (QList<UdfRun>{{.metin = u"Bkz. karar"_s}}));

    // Within the text this break is a real one. At the very end it is the mark a browser adds when
    // copying, and it must not make an empty paragraph.
    const QString satirSonu = u"<br class=\"Apple-interchange-newline\">"_s;
    htmlYapistir(u"<div>10.000"_s + satirSonu + u"500 TL</div>"_s + satirSonu);
    EXPECT_EQ(metin(), u"10.000\n500 TL"_s);
}

TEST_F(DuzenlemeTesti, pastedParagraphsKeepTheIndentsOfAnOfficeProgram)
{
    yeniBelge();
    // Lengths come in several units, and the class sits inside an HTML comment. Three margins mean
    // top 0, sides 0 and bottom 8 points; an inch has 72 points, so -.25in gives -18.
    htmlYapistir(
        u"<style><!-- p.M {margin:0cm;margin-left:36.0pt;font-size:11.0pt} --></style>"
        u"<p style='margin:0cm 0cm 8.0pt;text-indent:35.4pt'>bir</p>"
        u"<p class=M><o:p>&nbsp;</o:p></p>"
        u"<p class=M style='text-indent:-.25in'><span style='font-size:14pt'>1. <i>iki</i></span></p>"_s);
    EXPECT_NEAR(paragraf(0).ilkSatirGirinti, 35.4, 0.1);
    EXPECT_NEAR(paragraf(0).altBosluk, 8, 0.5);
    EXPECT_EQ(paragraf(0).ustBosluk, 0);
    // The paragraph with nothing but a no-break space comes in as an empty one.
    EXPECT_EQ(metin(), u"bir\n\n1. iki"_s);
    EXPECT_NEAR(paragraf(2).solGirinti, 36, 0.1);
    EXPECT_NEAR(paragraf(2).ilkSatirGirinti, -18, 0.1);
    // The number is part of the text here and makes a run of its own beside the italic word. The
    // span's 14 points win over the 11 of the class.
    ASSERT_EQ(paragraf(2).runlar.size(), 2);
    EXPECT_EQ(paragraf(2).runlar[1].punto, 14);
}

// As she reads it, and as the file holds it.
TEST_F(DuzenlemeTesti, pastedLinesAndTabsAreLaidOutAsWhereTheyCameFrom)
{
    const QString ofis = u"<meta name=\"generator\" content=\"LibreOffice 7.4.7.2 (Linux)\"/>\n\t<style>p { "
                         u"line-height: 115%; margin-bottom: 0.1in }</style></head>\n<body>"_s;
    const QString p = u"<p style=\"line-height: 100%; margin-bottom: 0in\">"_s;
    // A line end in the source becomes a space, as between Ayşe and Yılmaz. In the LibreOffice
    // rows a tab stays, but a line end with a tab in mid-text, as between bir and iki, makes one
    // space. On the other pages a tab stays under pre-wrap and otherwise turns into a space, as in
    // üç 4. A br at the end of a div adds no empty line of its own.
    const std::pair<QString, QString> durumlar[] = {
        {ofis + p + u"<b>DAVACI</b>\t: Ayşe\nYılmaz</p>\n"_s + p + u"<br/>\n\n</p>\n"_s + p +
             u"\n\tMüvekkil</p>"_s,
         u"DAVACI\t: Ayşe Yılmaz\n\n\tMüvekkil"_s},
        {ofis + u"<ul>\n\t<li>"_s + p + u"\tbir\n\tiki</p>\n</ul>"_s, u"• \tbir iki"_s},
        {u"<b style='font-weight:normal' id='docs-internal-guid-1'><p style='margin:0'><span "
         u"style='white-space:pre-wrap'>bir\t2</span></p><br /><br /><p style='margin:0'>iki</p></b><br "
         u"class='Apple-interchange-newline'>"_s,
         u"bir\t2\n\n\niki"_s},
        {u"<div dir=ltr>bir<div><br></div><div>iki<br></div><div>üç</div></div>"_s, u"bir\n\niki\nüç"_s},
        {u"<div>bir</div><br><div>iki<br><br></div><div>üç\t4</div>"_s, u"bir\n\niki\n\nüç 4"_s},
    };
    for (const auto& [html, beklenen] : durumlar) {
        yeniBelge();
        htmlYapistir(html);
        EXPECT_EQ(metin(), beklenen);
        // One paragraph for each line, so no line end hides inside a run.
        EXPECT_EQ(bloklar().size(), beklenen.count(u'\n') + 1);
        EXPECT_EQ(paragraf().ustBosluk + paragraf().altBosluk, 0);
        // Written as XML and read back, the document must still give the same text.
        const auto yazilan = UdfBelgeOkuyucu::oku(UdfXmlYazici::yaz({.bloklar = bloklar()}));
        EXPECT_EQ(UdfMetinCozucu::duzMetin(yazilan->bloklar), metin());
    }
}

TEST_F(DuzenlemeTesti, aWebPagesTextLooksLikeTheDocumentsAndAnOfficeProgramsLikeItsOwn)
{
    const UdfRun belgede{.metin = u"x"_s, .punto = 11, .aile = u"Arial"_s, .renk = 0x123456};
    const QString html = u"<p><span style='font-family:Verdana;color:#800000;font-size:14px'>bir "
                         u"<b>iki</b></span></p><ul><li>üç</ul>"_s;
    // Pastes over a document whose one run looks like belgede. With ek, the same clipboard goes in
    // a second time over everything, with that key held as well.
    const auto yapistir = [&](const QString& bas, Qt::KeyboardModifiers ek) {
        yeniBelge({UdfParagraf{.runlar = {belgede}}});
        htmlYapistir(bas + html, u"bir iki\nüç"_s);
        if (ek)
            tus(Qt::Key_A, Qt::ControlModifier), tus(Qt::Key_V, Qt::ControlModifier | ek);
    };
    const auto yazi = [](UdfRun bicim, const QString& metin, bool kalin = false) {
        bicim.metin = metin;
        bicim.kalin = kalin;
        return bicim;
    };
    yapistir({}, {});
    // From a web page the bold is kept, while font, size and colour are those of the text that was
    // replaced.
    EXPECT_TRUE(paragraf().runlar ==
                (QList<UdfRun>{yazi(belgede, u"bir "_s), yazi(belgede, u"iki"_s, true)}));
    EXPECT_TRUE(paragraf(1).runlar == (QList<UdfRun>{yazi(belgede, u"• üç"_s)}));
    yapistir(u"<meta name='Generator' content='Ofis'>"_s, {});
    // The Generator line marks an office program, whose look is kept. 14 pixels are 14 * 0.75 =
    // 10.5 points.
    const UdfRun kendi{.punto = 10.5, .aile = u"Verdana"_s, .renk = 0x800000};
    EXPECT_TRUE(paragraf().runlar == (QList<UdfRun>{yazi(kendi, u"bir "_s), yazi(kendi, u"iki"_s, true)}));
    // With Shift the plain text goes in, so even the bold is gone and a single run is left.
    yapistir({}, Qt::ShiftModifier);
    EXPECT_EQ(metin(), u"bir iki\nüç"_s);
    EXPECT_EQ(paragraf().runlar.size(), 1);
}

TEST_F(DuzenlemeTesti, whatTheFileCannotHoldIsReplacedBeforeHerEyes)
{
    dosyaAc(
        dosyaYaz(u"Beyan.udf"_s, zipYaz({{u"content.xml"_s, "<template><content><![CDATA[🔟 gün]]></content>"
                                                            "</template>"}})));
    EXPECT_EQ(metin(), u" gün"_s);
    QInputMethodEvent secilen;
    // The bold digits are characters of their own and become a plain 1 and 0; the face is dropped.
    secilen.setCommitString(u"𝟏𝟎 ay😀"_s);
    QApplication::sendEvent(sayfa, &secilen);
    dondur();
    EXPECT_EQ(metin(), u"10 ay gün"_s);
    // One undo takes back the input and its replacement together, and redo must not bring the raw
    // signs back either.
    tus(Qt::Key_Z, Qt::ControlModifier);
    EXPECT_EQ(metin(), u" gün"_s);
    tus(Qt::Key_Z, Qt::ControlModifier | Qt::ShiftModifier);
    dondur();
    EXPECT_EQ(metin(), u"10 ay gün"_s);
}

TEST_F(DuzenlemeTesti, aMenusKeyWritesNothingButTheLayoutsSignsDo)
{
    yeniBelge(QList<UdfBlok>{udfParagraf({})});
    // Alt is held in both. g is the key's own letter, so the press belongs to a menu; @ differs
    // from the letter on its key, so the layout has made it and it is written.
    QKeyEvent menu(QEvent::KeyPress, Qt::Key_G, Qt::AltModifier, u"g"_s);
    QKeyEvent isaret(QEvent::KeyPress, Qt::Key_Q, Qt::AltModifier, u"@"_s);
    for (QKeyEvent* olay : {&menu, &isaret})
        QApplication::sendEvent(sayfa, olay);
    EXPECT_EQ(metin(), u"@"_s);
}

TEST_F(DuzenlemeTesti, findsByTurkishCaseGoesRoundAndFollowsTheCaret)
{
    // İŞ matches iş, but ış with its dotless ı does not. The 150 lines between push the last hit
    // far down the page.
    yeniBelge(QList<UdfBlok>{udfParagraf(u"İŞ ış"_s)} + QList<UdfBlok>(150, udfParagraf(u"-"_s)) +
              QList<UdfBlok>{udfParagraf(u"iş"_s)});
    // 1 + 150 + 1 paragraphs, and the body has to grow with them.
    EXPECT_GT(sayfa->govde().height(), 152 * 13);
    tus(Qt::Key_F, Qt::ControlModifier);
    auto* aranan = parca<QLineEdit>(u"Belgede bul"_s);
    ASSERT_TRUE(aranan->hasFocus());
    aranan->setText(u"iş"_s);
    EXPECT_EQ(alan().textCursor().selectedText(), u"İŞ"_s);
    QTest::keyClick(aranan, Qt::Key_Return);
    EXPECT_EQ(alan().textCursor().selectedText(), u"iş"_s);
    dondur();
    EXPECT_GT(sayfa->verticalScrollBar()->value(), 1000);
    // Past the last hit the search starts again at the top, and with Shift it goes round the other
    // way.
    QTest::keyClick(aranan, Qt::Key_Return);
    EXPECT_EQ(alan().textCursor().selectedText(), u"İŞ"_s);
    QTest::keyClick(aranan, Qt::Key_Return, Qt::ShiftModifier);
    EXPECT_EQ(alan().textCursor().selectedText(), u"iş"_s);
    aranan->setText(u"yok("_s);
    EXPECT_TRUE(gorunur(u"Bulunamadı"_s));
    QTest::keyClick(aranan, Qt::Key_Escape);
    EXPECT_TRUE(sayfa->hasFocus());
    EXPECT_TRUE(alan().hasFocus()) << "its caret would stand still";
}

TEST_F(DuzenlemeTesti, replacesWhatItHasFoundOneByOneOrAllInOneStep)
{
    yeniBelge({udfParagraf(u"Iğdır ığdır"_s), udfTablo({{u"IĞDIR"_s}}), udfParagraf(u"-"_s)});
    tus(Qt::Key_F, Qt::ControlModifier);
    auto* aranan = parca<QLineEdit>(u"Belgede bul"_s);
    aranan->setText(u"ığdır"_s);
    auto* yerine = parca<QLineEdit>(u"Yerine yazılacak"_s);
    QTest::keyClick(aranan, Qt::Key_Tab);
    EXPECT_TRUE(yerine->hasFocus());
    yerine->setText(u"Kars, ığdır"_s);
    QTest::keyClick(yerine, Qt::Key_Return);
    EXPECT_EQ(metin(), u"Kars, ığdır ığdır\nIĞDIR\n-"_s);
    // The new text is 11 characters long and itself holds the word at 6. The next hit is therefore
    // at 12, behind the space.
    EXPECT_EQ(alan().textCursor().selectionStart(), 12) << "the next one, and not what was written";
    alan().undo();
    // Three hits: the word inside the text just written is not replaced again.
    tikla(u"Tümünü değiştir"_s);
    EXPECT_EQ(metin(), u"Kars, ığdır Kars, ığdır\nKars, ığdır\n-"_s);
    EXPECT_TRUE(gorunur(u"3 yerde değiştirildi"_s));
    alan().undo();
    EXPECT_EQ(metin(), u"Iğdır ığdır\nIĞDIR\n-"_s);
}

TEST_F(DuzenlemeTesti, aRightClickOnATypoOffersOtherWordsAndLearnsThisOne)
{
    const QString yazilan = u"Bu dilekce Özgökçeli'nin"_s;
    yeniBelge({udfParagraf(yazilan)});
    // Shared with the page, so a word learned through the menu is known here too.
    const auto yazim = YazimDenetimi::paylasilan();
    ASSERT_TRUE(dondur([&] { return yazim->hazirMi(); }, 60'000));
    ASSERT_EQ(yazim->yanlislar(yazilan).size(), 2);
    // Hides the fixture's own sec. It right-clicks two letters into the word and gives false when
    // the menu has no such line.
    const auto sec = [&](const QString& sozcuk, const QString& satir) {
        QTextCursor imlec(alan().document());
        imlec.setPosition(int(metin().indexOf(sozcuk)) + 2);
        // The body's corner is scaled by udfBirimi before the caret's place is added, and
        // mapFromScene then allows for the scrolling.
        const QPointF yer = sayfa->govde().topLeft() * udfBirimi + alan().cursorRect(imlec).center();
        const QPoint nokta = sayfa->mapFromScene(yer);
        QContextMenuEvent olay(QContextMenuEvent::Mouse, nokta, sayfa->mapToGlobal(nokta));
        QApplication::sendEvent(sayfa->viewport(), &olay);
        // Taking the menu over deletes it at the end; otherwise the next call could find this old
        // one.
        const std::unique_ptr<QMenu> menu(sayfa->findChild<QMenu*>());
        for (QAction* eylem : menu->actions()) {
            if (eylem->text() == satir) {
                eylem->trigger();
                return true;
            }
        }
        return false;
    };
    EXPECT_FALSE(sec(u"Bu"_s, u"Sözlüğe ekle"_s));
    EXPECT_TRUE(sec(u"dilekce"_s, u"dilekçe"_s));
    EXPECT_EQ(metin(), u"Bu dilekçe Özgökçeli'nin"_s);
    // The word is learned without its ending and kept in small letters, which is enough for
    // Özgökçeli'nin to pass.
    EXPECT_TRUE(sec(u"Özgökçeli"_s, u"Sözlüğe ekle"_s));
    EXPECT_TRUE(yazim->yanlislar(metin()).isEmpty());
    EXPECT_EQ(ortam.tercihler.liste(YazimDenetimi::sozcuklerAnahtari), QStringList{u"özgökçeli"_s});
}

TEST(YazimDenetimi, marksTyposButNotLegalWordsCapitalsOrEndings)
{
    YazimDenetimi yazim;
    ASSERT_TRUE(dondur([&] { return yazim.hazirMi(); }, 60'000));
    const QString metin = u"İSTANBUL Mahkemesi'ne vekâlet zamanaşımına müteselsilen tensip müzekkeresi işbu "
                          u"ihtarnamenin arabuluculuk Yargıtay Danıştay'ın saklı "
                          u"tanıklarımızın beyanlarımızdır istinafa 2025/12b dilekce mahkme'ye"_s;
    QStringList yanlislar;
    // Start and length of the marked part. Of mahkme'ye just the piece before the apostrophe is
    // marked, and 2025/12b is not marked at all.
    for (const auto [bas, boy] : yazim.yanlislar(metin))
        yanlislar.append(metin.mid(bas, boy));
    EXPECT_EQ(yanlislar.join(u' ').toStdString(), "dilekce mahkme");
}

} // namespace
