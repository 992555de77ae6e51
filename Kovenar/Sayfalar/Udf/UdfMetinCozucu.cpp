/*
 * Converts a document's blocks into a QTextDocument at a cursor, and a range of such a text back
 * into blocks. Writing and reading both recurse: a table hands each cell's contents to the
 * function that handles the whole body. The blocks that Qt demands around tables are marked as
 * filler when written and left out when read, so they don't turn into paragraphs of the document.
 * Both directions convert equal formats once and reuse the result. Two further functions work on
 * block lists alone, to simplify them or to get plain text.
 */
#include "Kovenar/Sayfalar/Udf/UdfMetinCozucu.h"

#include "Kovenar/Sayfalar/Udf/UdfBicimi.h"
#include "Kovenar/Sayfalar/Udf/UdfGorseli.h"
#include "KovenarTemel/SonYanitlar.h"

#include <QTextDocument>
#include <QTextTable>

#include <map>
#include <numeric>

namespace kovenar::arayuz {

using namespace uyap;

namespace {

constexpr QChar nesneYeri = QChar::ObjectReplacementCharacter;

// A span of zero or less counts as one column, and the upper limit keeps the sums and the later
// int casts in range. Counting, merging and filling must all use this value, or they would
// disagree about where a cell begins.
qint64 kapsam(const UdfHucre& hucre)
{
    return std::clamp<qint64>(hucre.yatay, 1, 1'000'000);
}

QList<double> sutunPaylari(const UdfTablo& tablo)
{
    QList<double> paylar = tablo.sutunlar;
    // Columns without a stated width get 0, which fails the test below and makes all columns
    // equal: widths 100 and 300 give 0.25 and 0.75, but in a table of three columns a third each.
    paylar.resize(UdfMetinCozucu::sutunSayisi(tablo), 0.0);
    // A NaN fails both comparisons, and the upper bound keeps the sum finite.
    const auto gecerli = [](double pay) { return pay > 0 && pay < 1e100; };
    if (!std::all_of(paylar.cbegin(), paylar.cend(), gecerli))
        paylar.fill(1);
    const double toplam = std::accumulate(paylar.cbegin(), paylar.cend(), 0.0);
    for (double& pay : paylar)
        pay /= toplam;
    return paylar;
}

class Yazma
{
public:
    explicit Yazma(QTextCursor& imlec)
        : imlec_(imlec)
    {}

    // The first paragraph goes into the block that the cursor stands in.
    void bloklar(const QList<UdfBlok>& liste, double genislik)
    {
        // Whether the cursor's block already holds a paragraph, so that the next one needs a block
        // of its own. After a table it doesn't: the block behind it is filler until a paragraph
        // takes it over.
        bool blokDolu = false;
        for (const UdfBlok& blok : liste) {
            if (const auto* p = std::get_if<UdfParagraf>(&blok)) {
                paragraf(*p, blokDolu, genislik);
                blokDolu = true;
                continue;
            }
            // Only a block that nothing was written to becomes filler; in the middle of a line the
            // text before the table keeps its format.
            if (!blokDolu && imlec_.atBlockStart())
                imlec_.mergeBlockFormat(UdfBicimi::dolgu(genislik));
            tablo(std::get<UdfTablo>(blok), genislik);
            imlec_.mergeBlockFormat(UdfBicimi::dolgu(genislik));
            blokDolu = false;
        }
    }

private:
    QTextCharFormat karakter(UdfRun run)
    {
        // Runs that differ only in their text share one cached format.
        run.metin = {};
        return karakterler_.al(run, UdfBicimi::karakter);
    }

    void paragraf(const UdfParagraf& p, bool yeniBlok, double genislik)
    {
        // Without its runs, so that paragraphs of one look share a format; the width is part of
        // the key because blok depends on it.
        UdfParagraf kalip = p;
        kalip.runlar = {};
        const QTextBlockFormat bicim = paragraflar_.al(
            std::pair(kalip, genislik), [](const auto& k) { return UdfBicimi::blok(k.first, k.second); });
        // An empty line is typed on as it was written.
        const QTextCharFormat yazi =
            karakter(p.runlar.isEmpty() || p.runlar[0].gorsel ? UdfRun() : p.runlar[0]);
        // Either a new block, or the cursor's own taken over from its start. In the middle of a
        // line neither happens: the runs join that line and its paragraph keeps its look.
        if (yeniBlok) {
            imlec_.insertBlock(bicim, yazi);
        } else if (imlec_.atBlockStart()) {
            imlec_.mergeBlockFormat(bicim);
            imlec_.mergeBlockCharFormat(yazi);
        }
        for (const UdfRun& run : p.runlar) {
            if (run.gorsel)
                imlec_.insertText(QString(nesneYeri), UdfGorseli::bicim(run, genislik));
            else
                imlec_.insertText(UdfMetinCozucu::tekParagraf(run.metin), karakter(run));
        }
    }

    void tablo(const UdfTablo& t, double genislik)
    {
        const QList<double> paylar = sutunPaylari(t);
        const int sutunlar = int(paylar.size());
        const int satirlar = int(t.satirlar.size());
        // Qt makes no table without rows, so an empty one gets a single row.
        QTextTable* yeni = imlec_.insertTable(std::max(1, satirlar), sutunlar, UdfBicimi::cerceve(t, paylar));
        // Merging moves the cells' text, so it comes first.
        for (int satir = 0; satir < satirlar; ++satir) {
            int sutun = 0;
            for (const UdfHucre& hucre : t.satirlar[satir]) {
                if (kapsam(hucre) > 1)
                    yeni->mergeCells(satir, sutun, 1, int(kapsam(hucre)));
                sutun += int(kapsam(hucre));
            }
            // A row shorter than the table ends in one wide cell: with four columns and a single
            // cell of span 2, the last two are merged.
            if (sutunlar - sutun > 1)
                yeni->mergeCells(satir, sutun, 1, sutunlar - sutun);
        }
        for (int satir = 0; satir < satirlar; ++satir) {
            int sutun = 0;
            for (const UdfHucre& hucre : t.satirlar[satir]) {
                const auto ilk = paylar.begin() + sutun;
                // A cell is as wide as the columns it spans: shares of 0.25 and 0.25 in 450 points
                // make 225. The padding on both sides goes off, and being in units it is halved
                // into points: 8 units leave 217. The range can't pass the end, as sutunSayisi
                // counts the widest row.
                const double pay = std::accumulate(ilk, ilk + kapsam(hucre), 0.0);
                imlec_.setPosition(yeni->cellAt(satir, sutun).firstPosition());
                bloklar(hucre.bloklar, pay * genislik - 2 * yeni->format().cellPadding() / udfBirimi);
                sutun += int(kapsam(hucre));
            }
        }
        // Filling left the cursor inside a cell; this is the start of the block behind the table.
        imlec_.setPosition(yeni->lastPosition() + 1);
    }

    QTextCursor& imlec_;
    SonYanitlar<UdfRun, QTextCharFormat> karakterler_;
    SonYanitlar<std::pair<UdfParagraf, double>, QTextBlockFormat> paragraflar_;
};

// Reads what lies between two places of a text.
class Okuma
{
public:
    Okuma(int bas, int son)
        : bas_(bas)
        , son_(son)
    {}

    // At each step the iterator stands either on a block or on a frame; the other one is then
    // invalid or null.
    QList<UdfBlok> bloklar(QTextFrame::iterator oge)
    {
        QList<UdfBlok> sonuc;
        bool oncekiBlok = false;
        for (bool ilk = true; !oge.atEnd(); ilk = false) {
            const QTextBlock blok = oge.currentBlock();
            const auto* cerceve = qobject_cast<QTextTable*>(oge.currentFrame());
            // Moved on before the element is judged, because the test for filler looks at what
            // follows.
            ++oge;
            // A block counts even when the range ends right at its start: with a selection from 3
            // to 10 and a block at 10, that paragraph comes out empty, and so the line break
            // before it is kept.
            if (cerceve && cerceve->lastPosition() >= bas_ && cerceve->firstPosition() <= son_) {
                sonuc.append(tablo(*cerceve, {0, 0, cerceve->columns(), cerceve->rows()}));
            } else if (blok.isValid() && blok.position() <= son_ && blok.position() + blok.length() > bas_) {
                // Stands alone before, between or after tables. The only block of a cell or text
                // is not alone in this sense and is kept, or an empty cell would lose its
                // paragraph.
                const bool yalniz = !oncekiBlok && (oge.atEnd() ? !ilk : oge.currentFrame() != nullptr);
                // A length of 1 is just the block's end. As soon as somebody types into filler it
                // is a paragraph like others.
                if (!yalniz || blok.length() > 1 || !UdfBicimi::dolguMu(blok.blockFormat()))
                    sonuc.append(paragraf(blok));
            }
            oncekiBlok = blok.isValid();
        }
        return sonuc;
    }

    UdfTablo tablo(const QTextTable& cerceve, QRect hucreler)
    {
        UdfTablo t = UdfBicimi::tablo(cerceve.format());
        // The rectangle has columns across and rows down. Of the widths only the chosen columns'
        // are kept; heights are dropped unless all rows are taken.
        if (hucreler.width() < cerceve.columns())
            t.sutunlar = t.sutunlar.mid(hucreler.left(), hucreler.width());
        if (hucreler.height() < cerceve.rows())
            t.satirYukseklikleri.clear();
        for (int satir = hucreler.top(); satir <= hucreler.bottom(); ++satir) {
            QList<UdfHucre>& yeni = t.satirlar.emplace_back();
            for (int sutun = hucreler.left(); sutun <= hucreler.right(); sutun += int(yeni.last().yatay)) {
                const QTextTableCell hucre = cerceve.cellAt(satir, sutun);
                // A merged cell may begin left of the rectangle or end right of it, so its span is
                // counted from here and cut at the edge: a cell over columns 0 to 3 in a choice of
                // 1 and 2 gives min(4, 3) - 1 = 2. At least 1, so that the loop moves on.
                const int son = std::min(hucre.column() + hucre.columnSpan(), hucreler.right() + 1);
                yeni.append({bloklar(hucre.begin()), std::max(1, son - sutun)});
            }
        }
        return t;
    }

private:
    UdfParagraf paragraf(const QTextBlock& blok)
    {
        const auto [yer, yeni] = paragraflar_.try_emplace(blok.blockFormatIndex());
        if (yeni)
            yer->second = UdfBicimi::paragraf(blok.blockFormat());
        UdfParagraf p = yer->second;
        // A selection that begins inside the paragraph doesn't take its break along.
        if (bas_ > blok.position())
            p.ara.reset();
        const UdfRun* onceki = nullptr;
        for (auto oge = blok.begin(); !oge.atEnd(); ++oge) {
            const QTextFragment parca = oge.fragment();
            const int konum = parca.position();
            // A fragment at 20 and a range from 25 to 30 give mid(5, 5). The lower bound of zero
            // matters behind the range: mid takes a negative length as "to the end".
            const int bas = std::max(0, bas_ - konum);
            QString metin = parca.text().mid(bas, std::max(0, son_ - konum - bas));
            const UdfRun& bicim = kalip(parca);
            if (bicim.gorsel && metin.contains(nesneYeri)) {
                // Equal neighbours are one fragment.
                p.runlar.insert(p.runlar.size(), metin.count(nesneYeri), bicim);
                // Text after an image begins a new run, even in the look of the one before.
                onceki = nullptr;
            }
            if (metin.contains(nesneYeri))
                metin.remove(nesneYeri);
            if (metin.isEmpty())
                continue;
            // Text typed beside an image may carry the image's format; it becomes plain text.
            const UdfRun& yazi = bicim.gorsel ? duz_ : bicim;
            // Neighbouring fragments may have different formats in Qt and still give equal runs,
            // which are joined here. The comparison uses the cached run, since the appended one
            // already has text.
            if (!onceki || (onceki != &yazi && *onceki != yazi))
                p.runlar.append(yazi);
            p.runlar.last().metin += metin;
            onceki = &yazi;
        }
        // A paragraph that is read back has at least one run.
        if (p.runlar.isEmpty())
            p.runlar.append(UdfRun{});
        return p;
    }

    const UdfRun& kalip(const QTextFragment& parca)
    {
        const auto [yer, yeni] = kaliplar_.try_emplace(parca.charFormatIndex());
        if (yeni) {
            const QTextCharFormat bicim = parca.charFormat();
            yer->second =
                bicim.objectType() == UdfGorseli::nesneTuru ? UdfGorseli::run(bicim) : UdfBicimi::run(bicim);
        }
        return yer->second;
    }

    int bas_, son_;
    std::map<int, UdfParagraf> paragraflar_;
    // Keyed by the document's format numbers, so a reader serves one document. References to these
    // entries are held while others are added, which a std::map allows.
    std::map<int, UdfRun> kaliplar_;
    const UdfRun duz_;
};

} // namespace

namespace UdfMetinCozucu {

// The stated columns or the widest row, whichever is more, and at least one.
qint64 sutunSayisi(const UdfTablo& tablo)
{
    qint64 sayi = std::max<qint64>(1, tablo.sutunlar.size());
    for (const auto& satir : tablo.satirlar) {
        qint64 toplam = 0;
        for (const UdfHucre& hucre : satir)
            toplam += kapsam(hucre);
        sayi = std::max(sayi, toplam);
    }
    return sayi;
}

QList<UdfBlok> yalin(const QList<UdfBlok>& bloklar)
{
    constexpr qsizetype enUzun = 5'000;
    QList<UdfBlok> sonuc;
    for (const UdfBlok& blok : bloklar) {
        if (const auto* tablo = std::get_if<UdfTablo>(&blok)) {
            for (const auto& satir : tablo->satirlar)
                for (const UdfHucre& hucre : satir)
                    sonuc += yalin(hucre.bloklar);
            continue;
        }
        // The list always ends in a run for text, so last() is valid and never an image; that is
        // why each image is followed by an empty run.
        UdfParagraf p{.runlar = {UdfRun{}}};
        for (const UdfRun& run : std::get<UdfParagraf>(blok).runlar) {
            if (run.gorsel) {
                p.runlar += {run, UdfRun{}};
                continue;
            }
            // Millions of breaks would be as many lines.
            const QString duz = QString(run.metin).replace(QChar::LineSeparator, u' ').replace(u'\t', u' ');
            // A run of 12,000 characters comes in pieces of 5,000, 5,000 and 2,000. The paragraph
            // is closed once its last run is longer than 5,000, so this gives paragraphs of 10,000
            // and 2,000.
            for (QStringView metin = duz; !metin.isEmpty(); metin = metin.mid(enUzun)) {
                if (p.runlar.last().metin.size() > enUzun)
                    sonuc.append(std::exchange(p, {.runlar = {UdfRun{}}}));
                p.runlar.last().metin += metin.left(enUzun);
            }
        }
        sonuc.append(p);
    }
    return sonuc;
}

QString tekParagraf(QString metin)
{
    // At each of these characters insertText would begin a new block; the last two are Qt's own
    // marks for the edges of a frame. A line separator stays, being a break within the paragraph.
    const auto boler = [](QChar c) {
        return c == u'\n' || c == u'\r' || c == QChar::ParagraphSeparator || c == u'\xFDD0' || c == u'\xFDD1';
    };
    if (std::any_of(metin.cbegin(), metin.cend(), boler))
        std::replace_if(metin.begin(), metin.end(), boler, u' ');
    // A stray placeholder would be taken for an image's place.
    return metin.contains(nesneYeri) ? metin.remove(nesneYeri) : metin;
}

void ekle(QTextCursor& imlec, const QList<UdfBlok>& bloklar, double genislik)
{
    // All of it is one step to undo.
    imlec.beginEditBlock();
    imlec.removeSelectedText();
    // Text behind the cursor ends up in the last inserted paragraph's block; its own format is
    // kept here and given back at the end.
    const bool devamiVar = !imlec.atBlockEnd();
    const QTextBlockFormat devami = imlec.blockFormat();
    // A page break's own line stays above it.
    if (imlec.block().length() == 1 && UdfBicimi::paragraf(devami).ara)
        imlec.insertBlock(UdfBicimi::blok(UdfBicimi::devami(devami), genislik));
    Yazma(imlec).bloklar(bloklar, genislik);
    // Built anew by blok, since such a format sets all of its properties and so covers whatever
    // the inserted paragraph left there.
    if (devamiVar)
        imlec.mergeBlockFormat(UdfBicimi::blok(UdfBicimi::paragraf(devami), UdfBicimi::genislik(devami)));
    imlec.endEditBlock();
}

QList<UdfBlok> bloklar(const QTextDocument& metin)
{
    return Okuma(0, metin.characterCount()).bloklar(metin.rootFrame()->begin());
}

QList<UdfBlok> secilenBloklar(const QTextCursor& secim)
{
    const int bas = secim.selectionStart();
    const int son = secim.selectionEnd();
    if (secim.hasComplexSelection()) {
        int satir = 0, satirlar = 0, sutun = 0, sutunlar = 0;
        secim.selectedTableCells(&satir, &satirlar, &sutun, &sutunlar);
        // The bounds span the whole text, so that the rectangle alone decides and its cells are
        // read in full.
        return {Okuma(0, secim.document()->characterCount())
                    .tablo(*secim.currentTable(), {sutun, satir, sutunlar, satirlar})};
    }
    // The innermost cell that holds all of it.
    for (QTextFrame* cerceve = secim.currentFrame(); cerceve; cerceve = cerceve->parentFrame()) {
        // From the inside outwards. A selection within one cell gives that cell's paragraphs and
        // not the table around them.
        const auto* tablo = qobject_cast<QTextTable*>(cerceve);
        const QTextTableCell hucre = tablo ? tablo->cellAt(bas) : QTextTableCell();
        if (hucre.isValid() && hucre.lastPosition() >= son)
            return Okuma(bas, son).bloklar(hucre.begin());
    }
    return Okuma(bas, son).bloklar(secim.document()->rootFrame()->begin());
}

QString duzMetin(const QList<UdfBlok>& bloklar)
{
    QStringList satirlar;
    for (const UdfBlok& blok : bloklar) {
        if (const auto* paragraf = std::get_if<UdfParagraf>(&blok)) {
            QString& satir = satirlar.emplace_back();
            for (const UdfRun& run : paragraf->runlar)
                satir += run.gorsel ? QString() : run.metin;
            continue;
        }
        for (const auto& satir : std::get<UdfTablo>(blok).satirlar) {
            QStringList hucreler;
            // Cells are separated by tabs and rows by line breaks: two by two cells give "a", tab,
            // "b" and below it "c", tab, "d". Tables within cells go the same way.
            for (const UdfHucre& hucre : satir)
                hucreler.append(duzMetin(hucre.bloklar));
            satirlar.append(hucreler.join(u'\t'));
        }
    }
    return satirlar.join(u'\n').replace(QChar::LineSeparator, u'\n');
}

} // namespace UdfMetinCozucu

} // namespace kovenar::arayuz
