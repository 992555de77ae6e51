/*
 * Lays a text out piece by piece, marks the search hits and keeps a footer widget below the end.
 * The constructor writes the first piece, and sira_ calls parcaDiz() for the others until dizilen_
 * reaches the length of the text; only then does dibeYerAc() make room for the footer. The footer
 * is a child of the viewport and no part of the document, so dibiYerlestir() moves it after
 * scrolling and changes of height. A new width has the room measured again through yerAcma_.
 */
#include "Kovenar/Sayfalar/Kaynak/UzunMetin.h"

#include "Kovenar/Kit/Parca/OkumaParcalari.h"
#include "Kovenar/Kit/Tema/Yazi.h"
#include "KovenarTemel/Metin/Metin.h"

#include <QAbstractTextDocumentLayout>
#include <QScrollBar>
#include <QTextFrame>

namespace kovenar::arayuz {

namespace {

constexpr int enGenis = 720;
constexpr int yanPay = 24;
constexpr int dikPay = 18;
constexpr int satirArasi = 6;
constexpr qsizetype parcaBoyu = 3000;
constexpr qsizetype enUzunParagraf = 12'000;

// How much of the text the next piece takes. A piece ends a paragraph, and a paragraph is laid out as a
// whole: one of many pages is broken after a sentence.
qsizetype parcaUzunlugu(QStringView kalan)
{
    const QStringView bas = kalan.left(enUzunParagraf);
    // The first line end at index 3000 or later closes the piece and belongs to it: with line ends
    // at 1200 and 3400 the piece has 3401 characters.
    if (const auto son = bas.indexOf(u'\n', parcaBoyu); son >= 0)
        return son + 1;
    if (bas.size() == kalan.size())
        return kalan.size();
    // No line end lies between 3000 and 12,000 here, so the last earlier one is taken, else the
    // last sentence end, else the last space.
    for (const QStringView ayrac : {QStringView(u"\n"), QStringView(u". "), QStringView(u" ")}) {
        if (const auto son = bas.lastIndexOf(ayrac); son >= 0)
            return son + ayrac.size();
    }
    // With no place to break, the cut is made at 12,000, or one before it so as not to split a
    // surrogate pair.
    return bas.size() - (bas.back().isHighSurrogate() ? 1 : 0);
}

} // namespace

UzunMetin::UzunMetin(QString metin, Isabetler isabetler)
    : metin_(std::move(metin))
    , isabetler_(std::move(isabetler))
{
    setAccessibleName(u"Metin"_s);
    setUndoRedoEnabled(false);
    setFocusPolicy(Qt::StrongFocus);
    // The lines stay as they are when the scroll bar comes.
    setLineWrapMode(FixedPixelWidth);
    setLineWrapColumnOrWidth(enGenis);
    document()->setDefaultFont(yaziTipi(Yazi::okuma));

    QTextFrameFormat cerceve;
    cerceve.setMargin(yanPay);
    cerceve.setTopMargin(dikPay);
    cerceve.setBottomMargin(dikPay);
    document()->rootFrame()->setFrameFormat(cerceve);
    QTextBlockFormat paragraf;
    paragraf.setLineHeight(satirArasi, QTextBlockFormat::LineDistanceHeight);
    QTextCursor(document()).setBlockFormat(paragraf);

    connect(document()->documentLayout(), &QAbstractTextDocumentLayout::documentSizeChanged, this,
            [this](QSizeF boyut) {
                boy_ = qCeil(boyut.height());
                dibiYerlestir();
            });
    connect(&sira_, &QTimer::timeout, this, &UzunMetin::parcaDiz);
    // Finding the end lays the whole text out: not at every step of a drag.
    yerAcma_.setSingleShot(true);
    yerAcma_.setInterval(metin_.size() > enUzunParagraf ? 200 : 0);
    connect(&yerAcma_, &QTimer::timeout, this, &UzunMetin::dibeYerAc);
    parcaDiz();
    // Inserting at the cursor has carried it to the end of the first piece. From the start it
    // stays put while later pieces are added.
    moveCursor(QTextCursor::Start);
    if (!hepsiDizildi())
        sira_.start(0);
}

void UzunMetin::parcaDiz()
{
    const QStringView kalan = QStringView(metin_).sliced(dizilen_);
    const QStringView parca = kalan.first(parcaUzunlugu(kalan));
    dizilen_ += parca.size();
    QTextCursor imlec(document());
    imlec.movePosition(QTextCursor::End);
    imlec.beginEditBlock();
    vurgulayarakYaz(imlec, parca.toString());
    // A piece cut inside a paragraph gets a block end of its own; otherwise the next one would
    // lengthen the same paragraph, which is laid out as a whole.
    if (!hepsiDizildi() && !parca.endsWith(u'\n'))
        imlec.insertBlock();
    imlec.endEditBlock();
    if (!hepsiDizildi())
        return;
    sira_.stop();
    dibeYerAc();
}

void UzunMetin::vurgulayarakYaz(QTextCursor& imlec, const QString& yazi) const
{
    QTextCharFormat vurgu;
    vurgu.setBackground(vurguZemini());
    int yazilan = 0;
    for (const auto& [bas, uzunluk] : isabetler_.bul(yazi)) {
        // A hit at 10 with length 5 gives 0 to 10 plain, 10 to 15 marked, and the rest from 15.
        // The empty format keeps the mark from spreading.
        imlec.insertText(yazi.sliced(yazilan, bas - yazilan), {});
        imlec.insertText(yazi.sliced(bas, uzunluk), vurgu);
        yazilan = bas + uzunluk;
    }
    imlec.insertText(yazi.sliced(yazilan), {});
}

void UzunMetin::dipAyarla(QWidget* dip)
{
    if (dip_) {
        dip_->hide();
        dip_->deleteLater();
    }
    dip_ = dip;
    if (!dip_)
        return;
    // setParent() hides the footer; dibeYerAc() shows it once the whole text is laid out.
    dip_->setParent(viewport());
    dip_->setCursor(Qt::ArrowCursor);
    for (auto* parca : dip_->findChildren<QWidget*>())
        parca->installEventFilter(this);
    dibeYerAc();
}

// An empty last paragraph is as high as what stands there.
void UzunMetin::dibeYerAc()
{
    if (!dip_ || !hepsiDizildi())
        return;
    const int en = lineWrapColumnOrWidth() - 2 * yanPay;
    dip_->resize(en, dip_->heightForWidth(en));
    QTextBlockFormat yer;
    yer.setLineHeight(dip_->height() + dikPay, QTextBlockFormat::FixedHeight);
    QTextCursor imlec(document());
    imlec.movePosition(QTextCursor::End);
    // The empty paragraph is inserted once and then only resized, or each new width would add
    // another.
    if (std::exchange(dipYeriVar_, true))
        imlec.setBlockFormat(yer);
    else
        imlec.insertBlock(yer);
    boy_ = qCeil(document()->size().height());
    dibiYerlestir();
    dip_->show();
}

void UzunMetin::dibiYerlestir()
{
    // With a document height of 5000, a footer of 200 and a scroll value of 4000, the footer
    // stands at 5000 - 18 - 200 - 4000 = 782.
    if (dip_)
        dip_->move(yanPay, boy_ - dikPay - dip_->height() - verticalScrollBar()->value());
}

void UzunMetin::resizeEvent(QResizeEvent* olay)
{
    if (const int en = std::min(enGenis, width()); en != lineWrapColumnOrWidth()) {
        setLineWrapColumnOrWidth(en);
        yerAcma_.start();
    }
    OkunanMetin::resizeEvent(olay);
}

void UzunMetin::scrollContentsBy(int dx, int dy)
{
    OkunanMetin::scrollContentsBy(dx, dy);
    dibiYerlestir();
}

bool UzunMetin::eventFilter(QObject* nesne, QEvent* olay)
{
    auto* parca = qobject_cast<QWidget*>(nesne);
    if (olay->type() == QEvent::FocusIn && dip_ && dip_->isAncestorOf(parca)) {
        // The lower edge of the focused part, with some room below. At 640 in a viewport of 600
        // the text scrolls 40 further; a part that already fits moves nothing.
        const int alt = parca->mapTo(viewport(), parca->rect().bottomLeft()).y() + dikPay;
        auto* cubuk = verticalScrollBar();
        cubuk->setValue(cubuk->value() + std::max(0, alt - viewport()->height()));
    }
    return OkunanMetin::eventFilter(nesne, olay);
}

} // namespace kovenar::arayuz
