/*
 * A label that breaks its text into lines itself, may limit their number, and paints them in a
 * theme colour. Height for width, the test for a cut and painting share the lines that satirlar()
 * keeps for each width, so they agree on the breaks. Selectable text without a limit is painted by
 * QLabel instead, with its colour put into the palette. The setters return the label for chaining,
 * and the functions at the end build labels in given styles.
 */
#include "Kovenar/Kit/Tema/Etiket.h"

#include "Kovenar/Kit/Tema/DuzIpucu.h"
#include "Kovenar/Kit/Tema/Tema.h"
#include "KovenarTemel/Metin/TurkceMetin.h"

#include <QEvent>
#include <QHelpEvent>
#include <QPainter>
#include <QRegularExpression>
#include <QTextLayout>
#include <QToolTip>

#include <cmath>

namespace kovenar::arayuz {

namespace {

// For finding the line breaks, sign for sign: "e-imza" and "m.107" stay whole.
QString bolunecek(QString paragraf)
{
    static const QRegularExpression cizgi(uR"((?<=\b[eE])-(?=\S))"_s), nokta(uR"((?<=\pL)\.(?=\d))"_s);
    // Each replacement is one sign long, as is what it replaces. So bol() can find the breaks in
    // this copy and cut the same positions out of the real paragraph.
    return paragraf.replace(cizgi, u"\u2011"_s).replace(nokta, u"\u00b7"_s);
}

} // namespace

Etiket::Etiket(const QString& metin, QFont yazi, Renk renk)
    : renk_(renk)
{
    setTextFormat(Qt::PlainText);
    setTextInteractionFlags(Qt::NoTextInteraction);
    setFont(yazi);
    setText(metin);
    setWordWrap(true);
    QSizePolicy politika(QSizePolicy::Preferred, QSizePolicy::Preferred);
    politika.setHeightForWidth(true);
    setSizePolicy(politika);
}

Etiket* Etiket::satirSiniri(int satir)
{
    sinir_ = satir;
    // The limit is not among the things satirlar() compares, so the lines kept under the old one
    // must be dropped here.
    bolunmus_ = {};
    updateGeometry();
    return this;
}

Etiket* Etiket::ortadanKisalt()
{
    ortadan_ = true;
    // kesik() reports a cut only where there is a limit, so shortening in the middle needs one
    // too.
    return satirSiniri(1);
}

Etiket* Etiket::sarma()
{
    setWordWrap(false);
    setSizePolicy(QSizePolicy::Fixed, QSizePolicy::Preferred);
    return this;
}

Etiket* Etiket::tabanda(Yazi yanindaki)
{
    // Lowers a smaller text to the baseline of a larger neighbour when both start at the same top.
    // Ascents of 20 and 12.4 differ by 7.6, which gives a top margin of 8; a smaller neighbour
    // gives 0.
    const double fark = QFontMetricsF(yaziTipi(yanindaki)).ascent() - QFontMetricsF(font()).ascent();
    setContentsMargins(0, std::max(0, qRound(fark)), 0, 0);
    return this;
}

Etiket* Etiket::secilebilir()
{
    setTextInteractionFlags(Qt::TextSelectableByMouse);
    // Must follow the change of flags: for text that cannot be selected it does nothing.
    renginiAl();
    return this;
}

Etiket* Etiket::ortala()
{
    setAlignment(Qt::AlignCenter);
    return this;
}

Etiket* Etiket::baslikOlsun()
{
    baslik_ = true;
    return this;
}

int Etiket::satirBoyu() const
{
    // As text layouts count it: whole pixels, rounded up.
    return int(std::ceil(QFontMetricsF(font()).height()));
}

int Etiket::boy(qsizetype satir) const
{
    return int(satir) * satirBoyu();
}

Etiket::Satirlar Etiket::satirlar(int genislik) const
{
    constexpr qsizetype enCok = 16;
    auto& b = bolunmus_;
    // A new text, font or wrapping makes all kept lines stale. Resizing adds a width each time, so
    // once 17 are kept the next call starts over.
    if (b.metin != text() || b.yazi != font() || b.sarar != wordWrap() || b.satirlar.size() > enCok)
        b = {text(), font(), wordWrap(), {}};
    const auto bilinen = b.satirlar.constFind(genislik);
    return bilinen != b.satirlar.cend() ? *bilinen : *b.satirlar.insert(genislik, bol(genislik));
}

Etiket::Satirlar Etiket::bol(int genislik) const
{
    const QFontMetricsF olcu(font());
    const QString tum = text();
    if (ortadan_) {
        const QString kisa = olcu.elidedText(tum, Qt::ElideMiddle, genislik);
        return {{kisa}, kisa != tum};
    }
    Satirlar sonuc;
    const auto paragraflar = tum.split(u'\n');
    for (qsizetype p = 0; p < paragraflar.size(); ++p) {
        const QString& paragraf = paragraflar[p];
        // Selectable text is broken by the label itself.
        const bool kendi = textInteractionFlags() == Qt::NoTextInteraction;
        QTextLayout duzen(kendi ? bolunecek(paragraf) : paragraf, font());
        // A long address has no blanks.
        QTextOption secenek;
        secenek.setWrapMode(QTextOption::WrapAtWordBoundaryOrAnywhere);
        duzen.setTextOption(secenek);
        duzen.beginLayout();
        for (QTextLine satir = duzen.createLine(); satir.isValid(); satir = duzen.createLine()) {
            // Without wrapping the line is given practically endless room, so a paragraph stays on
            // one line.
            satir.setLineWidth(wordWrap() ? genislik : double(QWIDGETSIZE_MAX));
            const int son = satir.textStart() + satir.textLength();
            const bool kalanVar = son < paragraf.size() || p + 1 < paragraflar.size();
            // The last allowed line takes the rest of its paragraph and is shortened to the width.
            // With a limit of 2 this happens when one line is stored and more text follows the
            // second. A limit of 0 never matches, so it means no limit.
            if (kalanVar && sonuc.metinler.size() + 1 == sinir_) {
                // If the paragraph ends here but others follow, the rest may fit and would show no
                // sign of the cut, so the dots are added by hand.
                const QString kalan =
                    paragraf.sliced(satir.textStart()) + (son < paragraf.size() ? u""_s : u" …"_s);
                sonuc.metinler << olcu.elidedText(kalan, Qt::ElideRight, genislik);
                sonuc.kesik = true;
                return sonuc;
            }
            sonuc.metinler << paragraf.sliced(satir.textStart(), satir.textLength());
        }
    }
    return sonuc;
}

bool Etiket::kesik() const
{
    return sinir_ && satirlar(contentsRect().width()).kesik;
}

QSize Etiket::sizeHint() const
{
    const QFontMetricsF olcu(font());
    double en = 0;
    const auto paragraflar = text().split(u'\n');
    for (const QString& paragraf : paragraflar)
        en = std::max(en, olcu.horizontalAdvance(paragraf));
    const auto adet = sinir_ ? std::min<qsizetype>(sinir_, paragraflar.size()) : paragraflar.size();
    // The height counts paragraphs, not wrapped lines: five paragraphs under a limit of 3 ask for
    // three lines. What wrapping adds comes from heightForWidth().
    return QSize(int(std::ceil(en)) + 1, boy(adet)).grownBy(contentsMargins());
}

QSize Etiket::minimumSizeHint() const
{
    const QSize tam = sizeHint();
    // A wrapping label may shrink to 40 pixels, so that a long text does not hold its window wide.
    return wordWrap() ? QSize(std::min(tam.width(), 40), satirBoyu()) : tam;
}

int Etiket::heightForWidth(int genislik) const
{
    const auto kenar = contentsMargins();
    // The margins come off first, so that lines are counted for the same width that paintEvent()
    // uses.
    const auto adet = satirlar(genislik - kenar.left() - kenar.right()).metinler.size();
    return boy(std::max<qsizetype>(1, adet)) + kenar.top() + kenar.bottom();
}

void Etiket::paintEvent(QPaintEvent* olay)
{
    if (textInteractionFlags() != Qt::NoTextInteraction && !sinir_) {
        QLabel::paintEvent(olay);
        return;
    }
    QPainter ressam(this);
    ressam.setPen(Tema::renk(isEnabled() ? renk_ : solukRenk));
    const QRect alan = contentsRect();
    const auto metinler = satirlar(alan.width()).metinler;
    // Without AlignTop the block of lines is centred in the height.
    int y = alan.top() + (alignment() & Qt::AlignTop ? 0 : (alan.height() - boy(metinler.size())) / 2);
    const int yon = int((alignment() & Qt::AlignHorizontal_Mask) | Qt::AlignTop | Qt::TextDontClip);
    for (const QString& satir : metinler) {
        // A wrapped line keeps the blank it was broken at, which would push centred or
        // right-aligned text aside.
        ressam.drawText(QRect(alan.left(), y, alan.width(), satirBoyu()), yon, satir.trimmed());
        y += satirBoyu();
    }
}

// Selectable text is painted by the label itself, from its palette.
void Etiket::renginiAl()
{
    if (textInteractionFlags() == Qt::NoTextInteraction)
        return;
    QPalette palet;
    palet.setColor(QPalette::WindowText, Tema::renk(renk_));
    // setPalette() sends a palette change, which leads back here through changeEvent(). The
    // comparison ends that circle.
    if (this->palette().color(QPalette::WindowText) != Tema::renk(renk_))
        setPalette(palet);
}

void Etiket::changeEvent(QEvent* olay)
{
    QLabel::changeEvent(olay);
    if (olay->type() == QEvent::PaletteChange || olay->type() == QEvent::ApplicationPaletteChange)
        renginiAl();
}

bool Etiket::event(QEvent* olay)
{
    // A tooltip set on the label goes first; the whole text is shown only where some of it is cut
    // off.
    if (olay->type() == QEvent::ToolTip && toolTip().isEmpty() && kesik()) {
        QToolTip::showText(static_cast<QHelpEvent*>(olay)->globalPos(), duzIpucu(text()), this);
        return true;
    }
    return QLabel::event(olay);
}

Etiket* metin(const QString& yazi, Yazi bicim, Renk renk)
{
    return new Etiket(yazi, yaziTipi(bicim), renk);
}

Etiket* aciklama(const QString& yazi, Yazi bicim)
{
    return metin(yazi, bicim, ikincilMetinRengi);
}

Etiket* aciklamaVarsa(const QString& yazi, Yazi bicim)
{
    // Null for an empty text, so check the result before chaining a setter to it.
    return yazi.isEmpty() ? nullptr : aciklama(yazi, bicim);
}

Etiket* baslik(const QString& yazi, Yazi bicim)
{
    return metin(yazi, bicim)->baslikOlsun();
}

Etiket* etiketMetni(const QString& yazi, Renk renk, int boyut)
{
    return new Etiket(trBuyuk(yazi), etiketTipi(boyut), renk);
}

void ipucuVer(QWidget* parca, const QString& yazi)
{
    parca->setToolTip(yazi);
}

QString dugmeYazisi(QString yazi)
{
    // A button takes a single & as the mark of a shortcut key and shows a doubled one as &: "A&B"
    // becomes "A&&B".
    return yazi.replace(u'&', u"&&"_s);
}

} // namespace kovenar::arayuz
