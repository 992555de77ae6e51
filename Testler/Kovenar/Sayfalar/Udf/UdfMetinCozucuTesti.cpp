/*
 * Checks that a document loaded into the text editor can be read back as the same blocks, and that
 * selecting, inserting and undoing keep its structure. Blocks go into the shared `metin` and come
 * back through the converter, so a loss in either direction shows as an inequality. Other tests
 * look at the laid-out lines, because drawing may differ from the stored values as long as those
 * values survive.
 */
#include "Kovenar/Sayfalar/Udf/UdfMetinCozucu.h"

#include "Kovenar/Sayfalar/Udf/UdfBicimi.h"
#include "Kovenar/Sayfalar/Udf/UdfGorseli.h"
#include "Kovenar/Sayfalar/Udf/UdfMetni.h"
#include "Testler/Ciftler/UdfUretici.h"

#include <gtest/gtest.h>

#include <QAbstractTextDocumentLayout>
#include <QTextTable>

using namespace kovenar;
using namespace kovenar::arayuz;
using namespace kovenar::deneme;
using namespace kovenar::uyap;

namespace {

class UdfMetinCozucuTesti : public testing::Test
{
protected:
    QList<UdfBlok> gidipGel(const QList<UdfBlok>& bloklar)
    {
        metin.yukle(bloklar, {});
        return UdfMetinCozucu::bloklar(metin);
    }
    // Both searches start at the beginning of the document and take the first match, so the words
    // must be unique. The same word twice selects just that word.
    QTextCursor sec(const QString& bas, const QString& son)
    {
        QTextCursor imlec(&metin);
        imlec.setPosition(metin.find(bas).selectionStart());
        imlec.setPosition(metin.find(son).selectionEnd(), QTextCursor::KeepAnchor);
        return imlec;
    }

    UdfMetni metin;
};

TEST_F(UdfMetinCozucuTesti, generatedDocumentsComeBackEqualTwice)
{
    for (unsigned tohum = 0; tohum < 200; ++tohum) {
        const UdfBelge asil = UdfUretici(tohum).belge();
        UdfBelge belge = asil;
        // The second turn starts from what was written to XML and read again, so it also checks
        // that file round trip. The seed in the message is enough to build a failing document
        // again.
        for (int tur = 0; tur < 2; ++tur) {
            belge.bloklar = gidipGel(belge.bloklar);
            ASSERT_TRUE(belge == asil) << "tohum " << tohum;
            belge = *UdfBelgeOkuyucu::oku(UdfXmlYazici::yaz(belge));
        }
    }
}

TEST_F(UdfMetinCozucuTesti, theFillerBesideATableBecomesAParagraphOnceUsed)
{
    const UdfBlok tablo = udfTablo({{u"a"_s}});
    metin.yukle({tablo, tablo}, {});
    // A new cursor stands at the very start, in the empty block that Qt needs before a table.
    // Typing there makes it a real paragraph; the untouched block between the two tables must not
    // turn up in the result.
    QTextCursor imlec(&metin);
    imlec.insertText(u"önce"_s);
    imlec.movePosition(QTextCursor::End);
    imlec.insertBlock();
    EXPECT_TRUE(UdfMetinCozucu::bloklar(metin) ==
                (QList<UdfBlok>{udfParagraf(u"önce"_s), tablo, tablo, udfParagraf({}), udfParagraf({})}));
}

TEST_F(UdfMetinCozucuTesti, oddInputSplitsNoParagraphAndDropsNoCell)
{
    // Line and paragraph separators become spaces, since any of them would split the paragraph in
    // Qt. The two characters after "d" leave a single space together.
    EXPECT_TRUE(gidipGel({udfParagraf(u"a\nb\rc\u2029d\uFFFC"_s + QChar(0xFDD0))}) ==
                QList<UdfBlok>{udfParagraf(u"a b c d "_s)});
    UdfTablo tablo = udfTablo({{u"a"_s, u"b"_s, u"c"_s}});
    // The table has no column widths and a cell that spans zero columns, yet its three cells must
    // survive. The empty table after it adds nothing.
    tablo.sutunlar = {};
    tablo.satirlar[0][1].yatay = 0;
    EXPECT_EQ(UdfMetinCozucu::duzMetin(gidipGel({tablo, UdfTablo{}})), u"a\tb\tc\n"_s);
}

TEST_F(UdfMetinCozucuTesti, aCourtLettersTabStopsAreDrawnAndKept)
{
    UdfParagraf baslik = udfParagraf(u"\tT.C.\tsağda"_s);
    baslik.sekmeDurak = 68;
    baslik.sekmeler = u"68.0:2:0,400.0:1:0"_s;
    EXPECT_TRUE(gidipGel({baslik}) == QList<UdfBlok>{baslik});
    // Asking for the size makes Qt lay the document out; before that the block has no lines to
    // measure.
    ASSERT_GT(metin.size().height(), 0);
    const QTextLine satir = metin.begin().layout()->lineAt(0);
    // "T.C." lies between positions 1 and 5, so its middle has to be at the centred stop, 68.
    // Position 11 is the end of "sağda", which has to touch the right-aligned stop at 400.
    EXPECT_NEAR((satir.cursorToX(1) + satir.cursorToX(5)) / 2 / udfBirimi, 68, 1);
    EXPECT_NEAR(satir.cursorToX(11) / udfBirimi, 400, 1);
}

TEST_F(UdfMetinCozucuTesti, aWideImageIsDrawnToFit)
{
    const UdfSayfa yatay{.yatay = true, .solKenar = 56.7, .sagKenar = 56.7};
    metin.yukle({UdfParagraf{.runlar = {{.gorsel = pngYap(1000, 500)}}}}, yatay);
    const QSizeF boyut = UdfGorseli().intrinsicSize(&metin, 0, metin.begin().begin().fragment().charFormat());
    // A landscape A4 page is 841.89 points wide; less two margins of 56.7 this leaves 728.49. The
    // image is twice as wide as high, so its height becomes 364.245.
    EXPECT_NEAR(boyut.width() / udfBirimi, 728.49, 0.01);
    EXPECT_NEAR(boyut.height() / udfBirimi, 364.245, 0.01);
    EXPECT_GE(metin.size().height(), boyut.height());
}

TEST_F(UdfMetinCozucuTesti, textThatCouldHideIsDrawnAndItsValuesAreKept)
{
    // White or pale, tiny and pushed 600 to the side, such text could be in the document without
    // being seen. It must be drawn readably while the odd values come back unchanged.
    UdfParagraf gizli{.runlar = {{.metin = u"beyaz ve küçük"_s, .punto = 0.5, .renk = 0xFFFFFF},
                                 {.metin = u"simge"_s, .ustSimge = true, .punto = 2, .renk = 0xFFFF99}}};
    UdfParagraf ilkSatir = gizli, sagdan = gizli;
    gizli.solGirinti = ilkSatir.ilkSatirGirinti = sagdan.sagGirinti = 600;
    UdfTablo tablo = udfTablo({{u"a"_s, u"b"_s}});
    tablo.satirlar[0][1].bloklar = {gizli};
    const QList<UdfBlok> asil{gizli, ilkSatir, sagdan, tablo};
    EXPECT_TRUE(gidipGel(asil) == asil);

    ASSERT_GT(metin.size().height(), 0);
    // Walking by blocks also enters the table cell, so the hidden text in there is checked as
    // well.
    for (QTextBlock blok = metin.begin(); blok.isValid(); blok = blok.next()) {
        const QRectF yer = metin.documentLayout()->blockBoundingRect(blok);
        for (int i = 0; i < blok.layout()->lineCount(); ++i) {
            // The line's rectangle is relative to its block and has to be moved by the block's
            // place before it can be compared with the page.
            const QRectF satir = blok.layout()->lineAt(i).naturalTextRect().translated(yer.topLeft());
            EXPECT_GE(satir.left(), 0);
            EXPECT_LE(satir.right(), metin.textWidth() + 1);
        }
        for (auto oge = blok.begin(); !oge.atEnd(); ++oge) {
            const QTextCharFormat bicim = oge.fragment().charFormat();
            EXPECT_LT(qGray(bicim.foreground().color().rgb()), 130);
            EXPECT_GE(bicim.intProperty(QTextFormat::FontPixelSize), 6 * udfBirimi);
        }
    }
}

TEST_F(UdfMetinCozucuTesti, tablesThatCannotBeLaidOutAreShownAsPlainText)
{
    EXPECT_TRUE(gidipGel(icIceTablolar(8)) == icIceTablolar(8));
    // Sixty levels are too deep: the tables go, and what is left equals the same text with no
    // table around it.
    EXPECT_TRUE(gidipGel(icIceTablolar(60)) == icIceTablolar(0));
    UdfTablo genis = udfTablo(QList<QStringList>(500, {u"a"_s}));
    // A thousand columns by 500 rows would be half a million cells. It comes back as 500
    // paragraphs, one for each row.
    genis.sutunlar = QList<double>(1000, 1);
    EXPECT_EQ(gidipGel({genis}).size(), 500);
}

TEST_F(UdfMetinCozucuTesti, aSelectionGivesOnlyWhatItCovers)
{
    const UdfBlok tablo = udfTablo({{u"a1"_s, u"b1"_s, u"c1"_s}, {u"a2"_s, u"b2 uzun"_s, u"c2"_s}});
    metin.yukle({udfParagraf(u"bir iki"_s), tablo, udfParagraf(u"üç dört"_s)}, {});
    const auto secilen = [this](const QString& bas, const QString& son) {
        return UdfMetinCozucu::secilenBloklar(sec(bas, son));
    };
    EXPECT_TRUE(secilen(u"iki"_s, u"üç"_s) ==
                (QList<UdfBlok>{udfParagraf(u"iki"_s), tablo, udfParagraf(u"üç"_s)}));
    // Part of a single cell gives a plain paragraph without the table. A selection across cells
    // gives a smaller table of the covered rows and columns, as the next check shows.
    EXPECT_TRUE(secilen(u"uzun"_s, u"uzun"_s) == QList<UdfBlok>{udfParagraf(u"uzun"_s)});
    EXPECT_TRUE(secilen(u"b1"_s, u"c2"_s) ==
                QList<UdfBlok>{udfTablo({{u"b1"_s, u"c1"_s}, {u"b2 uzun"_s, u"c2"_s}})});
}

TEST_F(UdfMetinCozucuTesti, aPageBreakStaysTheOnlyOneWhateverIsPutThere)
{
    const auto sonlar = [](const QList<UdfBlok>& bloklar) {
        return UdfXmlYazici::yaz({.bloklar = bloklar}).count(u"<page-break/>"_s);
    };
    const UdfParagraf sayfaSonu{.runlar = {UdfRun{}}, .ara = UdfAra{u"<page-break/>"_s}};
    const QList<UdfBlok> eklenenler[] = {
        {udfParagraf(u"a"_s)}, {udfParagraf(u"a"_s), udfParagraf(u"b"_s)}, {udfTablo({{u"a"_s, u"b"_s}})}};
    // Position 3 is the end of "ilk", 4 the empty paragraph with the page break, and 5 the start
    // of "son". Inserting at any of them must neither lose the break nor copy it to the new
    // paragraphs.
    for (const int yer : {3, 4, 5}) {
        for (const QList<UdfBlok>& eklenen : eklenenler) {
            metin.yukle({udfParagraf(u"ilk"_s), sayfaSonu, udfParagraf(u"son"_s)}, {});
            QTextCursor imlec(&metin);
            imlec.setPosition(yer);
            UdfMetinCozucu::ekle(imlec, eklenen, 400);
            EXPECT_EQ(sonlar(UdfMetinCozucu::bloklar(metin)), 1) << yer << " / " << eklenen.size();
        }
    }
    EXPECT_EQ(sonlar(UdfMetinCozucu::secilenBloklar(sec(u"ilk"_s, u"son"_s))), 1);
}

TEST_F(UdfMetinCozucuTesti, whatIsPutIntoAParagraphIsUndoneInOneStep)
{
    UdfParagraf ortali = udfParagraf(u"baş ORTA son"_s);
    ortali.hizalama = UdfHizalama::orta;
    metin.yukle({ortali}, {});
    QTextCursor imlec = sec(u"ORTA"_s, u"ORTA"_s);
    const UdfBlok tablo = udfTablo({{u"a"_s}});
    UdfMetinCozucu::ekle(imlec, {udfParagraf(u"yeni"_s), tablo}, 400);

    UdfParagraf once = ortali, sonra = ortali;
    // The first inserted paragraph joins the text before the selection, and the table splits the
    // rest off. Both halves stay centred, and the second keeps its leading space.
    once.runlar[0].metin = u"baş yeni"_s;
    sonra.runlar[0].metin = u" son"_s;
    EXPECT_TRUE(UdfMetinCozucu::bloklar(metin) == (QList<UdfBlok>{once, tablo, sonra}));
    // A single undo has to take back the removal of "ORTA", the new text, the table and the split
    // together.
    metin.undo();
    EXPECT_TRUE(UdfMetinCozucu::bloklar(metin) == QList<UdfBlok>{ortali});
}

} // namespace
