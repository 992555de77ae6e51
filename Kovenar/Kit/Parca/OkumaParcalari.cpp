/*
 * Shows text in two ways: a selectable reading text that makes itself as high as its document, and
 * a search summary that paints its own lines, hits and ellipsis. Neither scrolls; both depend on
 * the width they are given to find their height. In the summary, measuring and painting share
 * `yerlestir`, so the reserved height and the drawn lines follow the same breaks.
 */
#include "Kovenar/Kit/Parca/OkumaParcalari.h"

#include "Kovenar/Kit/Parca/OkunanMetin.h"
#include "Kovenar/Kit/Tema/Tema.h"
#include "Kovenar/Kit/Tema/Yazi.h"
#include "KovenarAlan/Kaynak/VurguluMetin.h"

#include <QPainter>
#include <QRegularExpression>
#include <QTextBlock>
#include <QTextLayout>
#include <QWheelEvent>

namespace kovenar::arayuz {

namespace {

class OkumaMetni : public OkunanMetin
{
public:
    OkumaMetni(const QString& metin, int boyut)
    {
        setVerticalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
        document()->setDocumentMargin(0);
        document()->setDefaultFont(okumaTipi(boyut));
        setPlainText(metin);
        QTextBlockFormat bicim;
        // Adds space between lines in proportion to the type size: 15 gives 6.3, rounded to 6
        // pixels.
        bicim.setLineHeight(qRound(boyut * 0.42), QTextBlockFormat::LineDistanceHeight);
        QTextCursor imlec(document());
        imlec.select(QTextCursor::Document);
        // Changes the blocks that exist now, so it has to come after `setPlainText`.
        imlec.mergeBlockFormat(bicim);
        setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Fixed);
    }

protected:
    void resizeEvent(QResizeEvent* olay) override
    {
        QTextEdit::resizeEvent(olay);
        const int boy = qCeil(document()->size().height());
        // A fixed height also sets the maximum, so the resize that this call causes finds the two
        // equal and stops there instead of looping.
        if (boy != maximumHeight())
            setFixedHeight(boy);
    }
    // The page around it scrolls.
    void wheelEvent(QWheelEvent* olay) override { olay->ignore(); }
};

class VurguluOzet : public QWidget
{
public:
    VurguluOzet(const QString& yazi, int satir)
        : sinir_(satir)
    {
        // Line breaks, with the spaces around them, become one space, because the layout would
        // otherwise start a new line at U+2028.
        static const QRegularExpression satirSonu(u"\\s*[\\r\\n\\x{2028}\\x{2029}]\\s*"_s);
        const auto parcalar = VurguluMetin::coz(yazi).parcalar;
        for (const auto& parca : parcalar) {
            const QString duz = QString(parca.metin).replace(satirSonu, u" "_s);
            // The start is the length gathered so far, so the range is recorded before the part is
            // appended. For "ab<m>cd</m>" it starts at 2 with length 2.
            if (parca.vurgulu)
                vurgular_.append({int(metin_.size()), int(duz.size()), {}});
            metin_ += duz;
        }
        setFont(yaziTipi(Yazi::aciklama));
        setAccessibleName(metin_);
        QSizePolicy politika(QSizePolicy::Preferred, QSizePolicy::Fixed);
        politika.setHeightForWidth(true);
        setSizePolicy(politika);
    }
    QSize sizeHint() const override { return {320, heightForWidth(320)}; }
    QSize minimumSizeHint() const override { return {80, satirBoyu()}; }
    int heightForWidth(int genislik) const override
    {
        QTextLayout duzen(metin_, font());
        // Reserves one line at least, even if none was laid out.
        return std::max(1, yerlestir(duzen, genislik)) * satirBoyu();
    }

protected:
    void paintEvent(QPaintEvent*) override
    {
        QTextLayout duzen(metin_, font());
        const int adet = yerlestir(duzen, width());
        if (!adet)
            return;
        QPainter ressam(this);
        ressam.setPen(Tema::renk(metinRengi));
        auto vurgular = vurgular_;
        for (auto& vurgu : vurgular)
            vurgu.format.setBackground(vurguZemini());
        const QTextLine son = duzen.lineAt(adet - 1);
        const bool kesik = son.textStart() + son.textLength() < metin_.size();
        // Leaves the last line out of the first drawing, since it is drawn again with an ellipsis.
        // With 3 lines of 20 pixels, only the upper 40 are painted.
        if (kesik)
            ressam.setClipRect(0, 0, width(), (adet - 1) * satirBoyu());
        duzen.draw(&ressam, {0, 0}, vurgular);
        if (!kesik)
            return;
        // The last line lies wholly outside that clip and would stay invisible with it.
        ressam.setClipping(false);
        sonSatiriCiz(ressam, son, vurgular);
    }

private:
    int satirBoyu() const { return fontMetrics().height() + 2; }

    // Lays out the lines that are shown, and gives their number.
    int yerlestir(QTextLayout& duzen, int genislik) const
    {
        int adet = 0;
        duzen.beginLayout();
        // A line made beyond the limit would be drawn over the first.
        while (!sinir_ || adet < sinir_) {
            QTextLine satir = duzen.createLine();
            if (!satir.isValid())
                break;
            satir.setLineWidth(genislik);
            // Lines stand at a fixed pitch instead of their natural height, to match the product
            // in `heightForWidth`.
            satir.setPosition({0, double(adet++ * satirBoyu())});
        }
        duzen.endLayout();
        return adet;
    }

    void sonSatiriCiz(QPainter& ressam, const QTextLine& son, QList<QTextLayout::FormatRange> vurgular) const
    {
        // Starts from all the remaining text, not just this line's share, so that there is
        // something to cut and the ellipsis appears.
        const QString kalan =
            QFontMetricsF(font()).elidedText(metin_.sliced(son.textStart()), Qt::ElideRight, width());
        // Moves the hits into the shortened string: one at 50 on a line that starts at 40 goes to
        // 10. A hit begun on an earlier line gets a negative start.
        for (auto& vurgu : vurgular)
            vurgu.start -= son.textStart();
        // Drops hits that end before this line or start at its last character, the ellipsis, or
        // beyond.
        erase_if(vurgular,
                 [&](const auto& v) { return v.start + v.length <= 0 || v.start >= kalan.size() - 1; });
        QTextLayout duzen(kalan, font());
        duzen.beginLayout();
        // So wide that the text, already cut to fit, can't wrap again.
        duzen.createLine().setLineWidth(QWIDGETSIZE_MAX);
        duzen.endLayout();
        duzen.draw(&ressam, {0, son.y()}, vurgular);
    }

    QString metin_;
    QList<QTextLayout::FormatRange> vurgular_;
    int sinir_;
};

} // namespace

QColor vurguZemini()
{
    QColor altin = Tema::renk(sabitAltinRengi);
    altin.setAlphaF(0.45f);
    return altin;
}

QWidget* okumaMetni(const QString& metin, int boyut)
{
    return new OkumaMetni(metin, boyut);
}

QWidget* vurguluOzet(const QString& metin, int satir)
{
    return new VurguluOzet(metin, satir);
}

} // namespace kovenar::arayuz
