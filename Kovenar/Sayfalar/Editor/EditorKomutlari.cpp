/*
 * Reads and changes the formatting at the cursor of a QTextEdit, and steps through table cells. A
 * character command fills a format with just the property it changes and merges that. A paragraph
 * command hands a small function to paragraflariDegistir, which reads a UdfParagraf from a
 * selected block, lets the function change it and merges the result back. Read-only is tested
 * before a change, so callers needn't do it.
 */
#include "Kovenar/Sayfalar/Editor/EditorKomutlari.h"

#include "Kovenar/Sayfalar/Udf/UdfBicimi.h"

#include <QTextEdit>
#include <QTextTable>

namespace kovenar::arayuz::EditorKomutlari {

using namespace uyap;

namespace {

constexpr double girintiAdimi = 18;

// Merged, never set: a cell's span is a property of its first character's format.
void karakterleriDegistir(QTextEdit& alan, const QTextCharFormat& fark)
{
    if (!alan.isReadOnly())
        alan.mergeCurrentCharFormat(fark);
}

QList<QTextBlock> seciliParagraflar(const QTextCursor& secim)
{
    QList<QTextBlock> sonuc;
    const auto ekle = [&](int bas, int son) {
        for (QTextBlock b = secim.document()->findBlock(bas); b.isValid() && b.position() <= son;
             b = b.next())
            sonuc.append(b);
    };
    if (!secim.hasComplexSelection()) {
        // A selection that ends before a paragraph's first letter doesn't touch it.
        const int son = secim.selectionEnd();
        const QTextBlock sonBlok = secim.document()->findBlock(son);
        // When the selection ends at 20 and a paragraph with text begins there, 19 is used, which
        // is the break before it. A block's length counts its break, so an empty last paragraph
        // has length 1 and still counts as touched.
        const bool degmez = secim.hasSelection() && sonBlok.position() == son && sonBlok.length() > 1;
        ekle(secim.selectionStart(), degmez ? son - 1 : son);
        return sonuc;
    }
    int satir = 0, satirlar = 0, sutun = 0, sutunlar = 0;
    secim.selectedTableCells(&satir, &satirlar, &sutun, &sutunlar);
    for (int y = satir; y < satir + satirlar; ++y) {
        for (int x = sutun; x < sutun + sutunlar; ++x) {
            const QTextTableCell hucre = secim.currentTable()->cellAt(y, x);
            // Within a row, cellAt gives a cell merged over columns once for each of them. It is
            // taken at its own first column, or at the selection's first one if it begins further
            // left.
            if (x == sutun || hucre.column() == x)
                ekle(hucre.firstPosition(), hucre.lastPosition());
        }
    }
    return sonuc;
}

template <class F>
void paragraflariDegistir(QTextEdit& alan, F degistir)
{
    if (alan.isReadOnly())
        return;
    const QTextCursor secim = alan.textCursor();
    const QTextCharFormat yazilacak = secim.charFormat();
    QTextCursor imlec(alan.document());
    imlec.beginEditBlock();
    for (const QTextBlock& blok : seciliParagraflar(secim)) {
        const UdfParagraf eski = UdfBicimi::paragraf(blok.blockFormat());
        UdfParagraf yeni = eski;
        degistir(yeni);
        // A paragraph that already has the value stays out of the edit.
        if (yeni == eski)
            continue;
        const double genislik = UdfBicimi::genislik(blok.blockFormat());
        const bool dolgu = UdfBicimi::dolguMu(blok.blockFormat());
        imlec.setPosition(blok.position());
        imlec.mergeBlockFormat(dolgu ? UdfBicimi::dolgu(genislik, yeni) : UdfBicimi::blok(yeni, genislik));
    }
    imlec.endEditBlock();
    // The format for the next typed letter was read before the blocks changed and is merged again
    // here. With a selection this would give the whole selected text one format.
    if (!secim.hasSelection())
        alan.mergeCurrentCharFormat(UdfBicimi::karakter(UdfBicimi::run(yazilacak)));
}

// Divided and formatted like the one above it.
void satirEkle(QTextTable& tablo)
{
    // Counted before the row is added, so it is the index of the new row, and yeni - 1 that of the
    // row above.
    const int yeni = tablo.rows();
    QTextCursor imlec(tablo.document());
    imlec.beginEditBlock();
    tablo.appendRows(1);
    // Goes from cell to cell, not column to column: above four columns merged as 2, 1, 1 it stops
    // at 0, 2 and 3.
    for (int sutun = 0; sutun < tablo.columns();) {
        const QTextTableCell ust = tablo.cellAt(yeni - 1, sutun);
        if (ust.columnSpan() > 1)
            tablo.mergeCells(yeni, sutun, 1, ust.columnSpan());
        const QTextCursor ornek = ust.firstCursorPosition();
        const QTextBlockFormat bicim = ornek.blockFormat();
        imlec.setPosition(tablo.cellAt(yeni, sutun).firstPosition());
        imlec.mergeBlockFormat(UdfBicimi::blok(UdfBicimi::devami(bicim), UdfBicimi::genislik(bicim)));
        // The new cell is empty, so the look of its future text has to stand in the block's own
        // character format.
        imlec.mergeBlockCharFormat(UdfBicimi::karakter(UdfBicimi::run(ornek.charFormat())));
        sutun += ust.columnSpan();
    }
    imlec.endEditBlock();
}

QTextCursor gecerliYer(const QTextEdit& alan)
{
    // A copy: moving it leaves the editor's caret and selection alone.
    QTextCursor imlec = alan.textCursor();
    if (imlec.hasSelection())
        imlec.setPosition(imlec.selectionStart());
    return imlec;
}

} // namespace

UdfRun gecerliOznitelikler(const QTextEdit& alan)
{
    // With only the "b" of "ab" selected, the cursor first stands behind the "a"; one step on, it
    // tells of the "b". At a paragraph's end that step would lead into the next paragraph, so it
    // isn't taken.
    QTextCursor imlec = gecerliYer(alan);
    // A cursor tells of the character before it.
    if (alan.textCursor().hasSelection() && !imlec.atBlockEnd())
        imlec.movePosition(QTextCursor::NextCharacter);
    return UdfBicimi::run(imlec.charFormat());
}

UdfParagraf gecerliParagrafStili(const QTextEdit& alan)
{
    return UdfBicimi::paragraf(gecerliYer(alan).blockFormat());
}

bool stilAcikMi(const QTextEdit& alan, Stil stil)
{
    const UdfRun run = gecerliOznitelikler(alan);
    // The order here must be that of the values in Stil, which serve as the index.
    return std::array{run.kalin, run.italik, run.altiCizili, run.ustuCizili}[size_t(stil)];
}

void aileAyarla(QTextEdit& alan, const QString& aile)
{
    QTextCharFormat fark;
    fark.setFontFamilies({aile});
    karakterleriDegistir(alan, fark);
}

void puntoAyarla(QTextEdit& alan, double punto)
{
    karakterleriDegistir(alan, UdfBicimi::punto(punto));
}

void stilAyarla(QTextEdit& alan, Stil stil, bool acik)
{
    // Switching off writes a value too, such as QFont::Normal: a merge can't take away a property
    // that is merely absent from the new format.
    QTextCharFormat fark;
    switch (stil) {
    case Stil::kalin:
        fark.setFontWeight(acik ? QFont::Bold : QFont::Normal);
        break;
    case Stil::italik:
        fark.setFontItalic(acik);
        break;
    case Stil::altiCizili:
        fark.setFontUnderline(acik);
        break;
    case Stil::ustuCizili:
        fark.setFontStrikeOut(acik);
        break;
    }
    karakterleriDegistir(alan, fark);
}

void hizalamaAyarla(QTextEdit& alan, UdfHizalama hizalama)
{
    paragraflariDegistir(alan, [=](UdfParagraf& p) { p.hizalama = hizalama; });
}

void girintiDegistir(QTextEdit& alan, bool artir)
{
    paragraflariDegistir(alan, [=](UdfParagraf& p) {
        // The left indent stops at 0: 12 less a step gives 0, not -6. The first line is then kept
        // from hanging out past the margin: left 18 with first line -18 becomes 0 and 0.
        p.solGirinti = std::max(0.0, p.solGirinti + (artir ? girintiAdimi : -girintiAdimi));
        p.ilkSatirGirinti = std::max(p.ilkSatirGirinti, -p.solGirinti);
    });
}

void ilkSatirGirintisiAyarla(QTextEdit& alan, double girinti)
{
    paragraflariDegistir(alan, [=](UdfParagraf& p) { p.ilkSatirGirinti = girinti; });
}

void satirAraligiAyarla(QTextEdit& alan, double aralik)
{
    paragraflariDegistir(alan, [=](UdfParagraf& p) { p.satirAraligi = std::max(0.0, aralik); });
}

bool hucreyeGec(QTextEdit& alan, bool geri)
{
    QTextCursor imlec = alan.textCursor();
    QTextTable* tablo = imlec.currentTable();
    if (!tablo || alan.isReadOnly())
        return false;
    const QTextTableCell buradaki = tablo->cellAt(imlec);
    int satir = buradaki.row();
    // Forward skips the columns a merged cell covers: from column 1 with a span of 2 to column 3.
    // Backward, cellAt finds the cell that covers the column before.
    int sutun = geri ? buradaki.column() - 1 : buradaki.column() + buradaki.columnSpan();
    if (sutun < 0 || sutun >= tablo->columns()) {
        satir += geri ? -1 : 1;
        sutun = geri ? tablo->columns() - 1 : 0;
    }
    // Before the first cell there is nowhere to go; true still tells the caller that the key has
    // been dealt with.
    if (satir < 0)
        return true;
    // Only a step forward from the last row gets here. The row must exist before cellAt is asked
    // for it.
    if (satir == tablo->rows())
        satirEkle(*tablo);
    const QTextTableCell hedef = tablo->cellAt(satir, sutun);
    imlec.setPosition(hedef.firstPosition());
    // The anchor stays at the cell's start, so what is typed next replaces its content.
    imlec.setPosition(hedef.lastPosition(), QTextCursor::KeepAnchor);
    alan.setTextCursor(imlec);
    return true;
}

} // namespace kovenar::arayuz::EditorKomutlari
