/*
 * Sets up a text document whose layout is measured in units, udfBirimi to the point, and fills it
 * with a document's blocks. Loading first fixes the text width from the page, because images are
 * limited to it, then weighs the blocks against a layout budget and inserts either them or their
 * plain form. Replacing does the same inside one undo step, but falls back to loading when the old
 * or the new text is over budget.
 */
#include "Kovenar/Sayfalar/Udf/UdfMetni.h"

#include "Kovenar/Sayfalar/Udf/UdfBicimi.h"
#include "Kovenar/Sayfalar/Udf/UdfGorseli.h"
#include "Kovenar/Sayfalar/Udf/UdfMetinCozucu.h"

#include <QAbstractTextDocumentLayout>
#include <QMarginsF>

namespace kovenar::arayuz {

using namespace uyap;

UdfMetni::UdfMetni()
{
    // Pixel size, no hinting and design metrics keep glyph widths free of the screen's resolution,
    // so line breaks found once in units hold at every view scale.
    QFont yazi(UdfRun::varsayilanAile);
    yazi.setPixelSize(qRound(UdfRun::varsayilanPunto * udfBirimi));
    yazi.setHintingPreference(QFont::PreferNoHinting);
    yazi.setStyleStrategy(QFont::NoSubpixelAntialias);
    yazi.setStyleHint(QFont::Serif);
    // Turns ligatures off: "fi" would read as "fı".
    yazi.setLetterSpacing(QFont::AbsoluteSpacing, 0.02);
    setDefaultFont(yazi);
    setDocumentMargin(0);
    QTextOption secenek;
    secenek.setUseDesignMetrics(true);
    secenek.setWrapMode(QTextOption::WrapAtWordBoundaryOrAnywhere);
    secenek.setTabStopDistance(UdfBicimi::varsayilanSekme * udfBirimi);
    setDefaultTextOption(secenek);
    documentLayout()->registerHandler(UdfGorseli::nesneTuru, new UdfGorseli(this));
    connect(documentLayout(), &QAbstractTextDocumentLayout::documentSizeChanged, this,
            [this](QSizeF boyut) { bilinenBoy_ = boyut.height(); });
}

QMarginsF UdfMetni::kenarlar(const UdfSayfa& sayfa)
{
    // With 45% of the page side as the limit, two opposite margins leave at least a tenth for
    // text: 60 points of 600.
    const auto kenar = [](double deger, double boy) {
        return UdfBicimi::uzunluk(deger, 0, boy * 0.45) / udfBirimi;
    };
    return {kenar(sayfa.solKenar, sayfa.genislik()), kenar(sayfa.ustKenar, sayfa.yukseklik()),
            kenar(sayfa.sagKenar, sayfa.genislik()), kenar(sayfa.altKenar, sayfa.yukseklik())};
}

void UdfMetni::genislikAyarla(const UdfSayfa& sayfa)
{
    const QMarginsF kenar = kenarlar(sayfa);
    genislik_ = sayfa.genislik() - kenar.left() - kenar.right();
    setTextWidth(qRound(genislik_ * udfBirimi));
}

void UdfMetni::yukle(const QList<UdfBlok>& bloklar, const UdfSayfa& sayfa, DizgiButcesi butce)
{
    // Switching undo off also empties its history, so switching it on below starts afresh.
    setUndoRedoEnabled(false);
    // Switched on again, the layout goes step by step; an insertion would be laid out at once.
    setLayoutEnabled(false);
    clear();
    genislikAyarla(sayfa);
    QTextCursor imlec(this);
    yalin_ = !butce.yeter(bloklar);
    UdfMetinCozucu::ekle(imlec, yalin_ ? UdfMetinCozucu::yalin(bloklar) : bloklar, genislik_);
    setLayoutEnabled(true);
    setUndoRedoEnabled(true);
    setModified(false);
}

void UdfMetni::degistir(const QList<UdfBlok>& bloklar, const UdfSayfa& sayfa)
{
    if (yalin_ || !DizgiButcesi().yeter(bloklar)) {
        yukle(bloklar, sayfa);
        return;
    }
    genislikAyarla(sayfa);
    QTextCursor hepsi(this);
    hepsi.beginEditBlock();
    hepsi.select(QTextCursor::Document);
    hepsi.removeSelectedText();
    // Nothing of the old first paragraph.
    hepsi.setBlockFormat({});
    hepsi.setBlockCharFormat({});
    UdfMetinCozucu::ekle(hepsi, bloklar, genislik_);
    hepsi.endEditBlock();
    setModified(false);
}

} // namespace kovenar::arayuz
