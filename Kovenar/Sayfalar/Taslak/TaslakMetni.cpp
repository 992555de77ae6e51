/*
 * Shows a draft's parsed blocks as a formatted text document and opens its links outside the
 * program. The constructor parses the text once; doldur() builds the document from those blocks
 * and does so again when the theme turns dark or light. Each block's kind is stored in its format,
 * where paintEvent() finds it to draw quote bars and rules that the text itself does not contain.
 */
#include "Kovenar/Sayfalar/Taslak/TaslakMetni.h"

#include "Kovenar/Kit/Tema.h"
#include "Kovenar/Kit/Yazi.h"

#include <QAbstractTextDocumentLayout>
#include <QDesktopServices>
#include <QPainter>
#include <QScrollBar>
#include <QTextBlock>

namespace kovenar::arayuz {

namespace {

using TaslakYazimi::Blok;

constexpr int kenar = 16;
constexpr int maddeGirintisi = 28;
constexpr int turOzelligi = QTextFormat::UserProperty;

QTextBlockFormat blokBicimi(const Blok& blok, bool maddedenSonra)
{
    QTextBlockFormat bicim;
    bicim.setProperty(turOzelligi, int(blok.tur));
    bicim.setTopMargin(blok.tur == Blok::Tur::baslik ? 14 : 8);
    if (blok.tur == Blok::Tur::alinti)
        bicim.setLeftMargin(12);
    // A hanging indent: the first line starts 28 to the left of the margin, where the marker
    // stands, and wrapped lines begin at 28. An item following another item gets a gap of 2, the
    // first one 8.
    if (blok.tur == Blok::Tur::madde) {
        bicim.setTopMargin(maddedenSonra ? 2 : 8);
        bicim.setLeftMargin(maddeGirintisi);
        bicim.setTextIndent(-maddeGirintisi);
    }
    return bicim;
}

QTextCharFormat yaziBicimi(const Blok& blok, const TaslakYazimi::Parca& parca)
{
    const bool alinti = blok.tur == Blok::Tur::alinti;
    // Code wins over bold, and any heading level counts as bold. Levels 1 and 2 also get sizes 17
    // and 15; deeper ones keep the font's own.
    QFont yazi = yaziTipi(parca.kod ? Yazi::kod : parca.kalin || blok.duzey ? Yazi::baslik : Yazi::govde);
    if (blok.duzey == 1 || blok.duzey == 2)
        yazi.setPixelSize(blok.duzey == 1 ? 17 : 15);
    yazi.setItalic(parca.italik || alinti);
    yazi.setStrikeOut(parca.cizili);
    yazi.setUnderline(!parca.adres.isEmpty());
    QTextCharFormat bicim;
    bicim.setFont(yazi);
    bicim.setForeground(Tema::renk(alinti ? ikincilMetinRengi : metinRengi));
    if (!parca.adres.isEmpty()) {
        const QString adres = parca.adres.toString(QUrl::FullyEncoded);
        bicim.setAnchor(true);
        bicim.setAnchorHref(adres);
        // The tooltip is rich text, so the address is escaped to be shown literally.
        bicim.setToolTip(u"<p>%1</p>"_s.arg(adres.toHtmlEscaped()));
        bicim.setForeground(Tema::renk(markaRengi));
    }
    return bicim;
}

} // namespace

TaslakMetni::TaslakMetni(const QString& metin)
    : bloklar_(TaslakYazimi::bloklar(metin))
{
    setAccessibleName(u"Taslak metni"_s);
    setFrameShape(QFrame::NoFrame);
    // The browser must not load the target in place of the draft; anchorClicked passes it to the
    // desktop instead.
    setOpenLinks(false);
    viewport()->setAutoFillBackground(false);
    // Equal to the item indent, so the tab after a marker ends where the wrapped lines begin.
    setTabStopDistance(maddeGirintisi);
    connect(this, &QTextBrowser::anchorClicked, this,
            [](const QUrl& adres) { QDesktopServices::openUrl(adres); });
    // Connected before doldur(), so the first layout counts too. A height of 120.3 becomes 160,
    // 300.2 becomes 301, and 700 becomes 460 with scrolling.
    connect(document()->documentLayout(), &QAbstractTextDocumentLayout::documentSizeChanged, this,
            [this](QSizeF boyut) { setFixedHeight(std::clamp(int(std::ceil(boyut.height())), 160, 460)); });
    setFixedHeight(160);
    doldur();
}

void TaslakMetni::doldur()
{
    koyu_ = Tema::koyuMu();
    clear();
    document()->setDocumentMargin(kenar);
    QTextCursor imlec(document());
    imlec.beginEditBlock();
    QTextCharFormat ikincil = yaziBicimi({}, {});
    ikincil.setForeground(Tema::renk(ikincilMetinRengi));
    if (bloklar_.isEmpty())
        imlec.insertText(u"Metin boş."_s, ikincil);
    for (qsizetype i = 0; i < bloklar_.size(); ++i) {
        const Blok& blok = bloklar_[i];
        // An empty document already has one block, which the first entry uses.
        if (i > 0)
            imlec.insertBlock();
        imlec.setBlockFormat(blokBicimi(blok, i > 0 && bloklar_[i - 1].tur == Blok::Tur::madde));
        if (blok.tur == Blok::Tur::madde)
            imlec.insertText(blok.isaret + u'\t', ikincil);
        // A line separator breaks the line within the block; a plain newline would start a new
        // one.
        for (TaslakYazimi::Parca parca : TaslakYazimi::satirIci(blok.metin))
            imlec.insertText(parca.metin.replace(u'\n', QChar::LineSeparator), yaziBicimi(blok, parca));
    }
    imlec.endEditBlock();
    moveCursor(QTextCursor::Start);
}

// The formats hold colours.
void TaslakMetni::changeEvent(QEvent* olay)
{
    QTextBrowser::changeEvent(olay);
    // Refilling moves the view back to the start, so palette changes within the same theme are
    // ignored.
    if (olay->type() == QEvent::PaletteChange && koyu_ != Tema::koyuMu())
        doldur();
}

void TaslakMetni::paintEvent(QPaintEvent* olay)
{
    QTextBrowser::paintEvent(olay);
    QPainter ressam(viewport());
    // Starts at the block at the top of the viewport and stops below its lower edge, so hidden
    // blocks cost nothing.
    for (QTextBlock blok = cursorForPosition({}).block(); blok.isValid(); blok = blok.next()) {
        const QRectF yer = document()->documentLayout()->blockBoundingRect(blok).translated(
            0, -verticalScrollBar()->value());
        if (yer.top() > viewport()->height())
            break;
        // A block without the property reads as 0, the heading kind, and gets no decoration.
        const auto tur = Blok::Tur(blok.blockFormat().intProperty(turOzelligi));
        if (tur == Blok::Tur::alinti)
            ressam.fillRect(QRectF(kenar, yer.top(), 3, yer.height()), Tema::renk(kenarRengi));
        if (tur == Blok::Tur::ayrac)
            ressam.fillRect(kenar, int(yer.center().y()), viewport()->width() - 2 * kenar, 1,
                            Tema::renk(kenarRengi));
    }
}

} // namespace kovenar::arayuz
