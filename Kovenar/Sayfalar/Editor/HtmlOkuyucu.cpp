/*
 * Turns foreign HTML into UDF blocks: htmlOku has htmlHazirla prepare it, lets Qt parse the result
 * into a throwaway document and walks that from its root frame. bloklar and tablo call each other
 * for nested frames and cells, paragraf builds a paragraph from a block, and paragrafEkle splits
 * off trailing line breaks. `govde` goes down the whole walk and settles whose typeface and colour
 * the text gets. Qt's lengths are in pixels, those of the blocks in points.
 */
#include "Kovenar/Sayfalar/Editor/HtmlOkuyucu.h"

#include "Kovenar/Sayfalar/Editor/HtmlHazirligi.h"
#include "Kovenar/Sayfalar/Udf/UdfBicimi.h"
#include "Kovenar/Sayfalar/Udf/UdfGorseli.h"

#include <QTextDocument>
#include <QTextTable>

#include <cmath>

namespace kovenar::arayuz {

using namespace uyap;

namespace {

// An inch has 96 pixels or 72 points: 16 px are 12 pt.
constexpr double pikselPuntosu = 0.75;
// Points for each level of a list: an item at depth 2 stands 36 pt further in.
constexpr double listeGirintisi = 18;

// After an empty answer Qt would open the path itself.
class KapaliMetin : public QTextDocument
{
protected:
    // Neither answer is empty: a one-pixel image, or a lone blank for a style sheet. gorsel takes
    // the real image out of the format's name.
    QVariant loadResource(int tur, const QUrl&) override
    {
        return tur == ImageResource ? QVariant(QImage(1, 1, QImage::Format_Mono)) : QVariant(u" "_s);
    }
};

double puntoyla(double piksel)
{
    return std::round(piksel * pikselPuntosu * 100) / 100;
}

// `govde`: the typeface, size and colour of the text around it; null for a text that keeps its own.
UdfRun yazi(const QTextCharFormat& bicim, const UdfRun* govde)
{
    UdfRun run = UdfBicimi::run(bicim);
    run.ustSimge = bicim.verticalAlignment() == QTextCharFormat::AlignSuperScript;
    run.altSimge = bicim.verticalAlignment() == QTextCharFormat::AlignSubScript;
    // Light text from a dark page would be filed unseen.
    if (run.renk && QColor::fromRgb(*run.renk).lightness() > 200)
        run.renk.reset();
    // Pixels are measured for a screen.
    const double piksel = govde ? 0 : bicim.intProperty(QTextFormat::FontPixelSize);
    // Rounded to half points: 15 px give 11.25 and so 11.5. With `govde` a size in pixels counts
    // for nothing, but one in points still replaces the surrounding size below.
    const double punto = std::round((piksel > 0 ? piksel * pikselPuntosu : bicim.fontPointSize()) * 2) / 2;
    if (govde)
        std::tie(run.punto, run.aile, run.renk) = std::tie(govde->punto, govde->aile, govde->renk);
    if (punto > 0)
        run.punto = punto != UdfRun::varsayilanPunto ? std::optional(punto) : std::nullopt;
    return run;
}

std::optional<UdfRun> gorsel(const QTextImageFormat& bicim, double genislik)
{
    const QString adres = bicim.name();
    const qsizetype veri = adres.indexOf(u";base64,");
    if (!adres.startsWith(u"data:") || veri < 0)
        return {};
    return UdfGorseli::yeniRun(QByteArray::fromBase64(adres.sliced(veri + 8).toLatin1()),
                               UdfBoyut{puntoyla(bicim.width()), puntoyla(bicim.height())}, genislik);
}

UdfHizalama hizalama(Qt::Alignment hiza)
{
    return hiza & Qt::AlignJustify   ? UdfHizalama::ikiYana
           : hiza & Qt::AlignHCenter ? UdfHizalama::orta
           : hiza & Qt::AlignRight   ? UdfHizalama::sag
                                     : UdfHizalama::sol;
}

UdfParagraf paragraf(const QTextBlock& blok, double genislik, const UdfRun* govde)
{
    const QTextBlockFormat bicim = blok.blockFormat();
    UdfParagraf p{.hizalama = hizalama(bicim.alignment()),
                  .solGirinti = puntoyla(std::max(0.0, bicim.leftMargin())),
                  .sagGirinti = puntoyla(std::max(0.0, bicim.rightMargin())),
                  .ilkSatirGirinti = puntoyla(bicim.textIndent()),
                  .ustBosluk = puntoyla(std::max(0.0, bicim.topMargin())),
                  .altBosluk = puntoyla(std::max(0.0, bicim.bottomMargin()))};
    // Only what exceeds single spacing is stored: 150 percent gives 0.5. Fixed heights and those
    // up to 100 percent are passed over.
    if (bicim.lineHeightType() == QTextBlockFormat::ProportionalHeight && bicim.lineHeight() > 100)
        p.satirAraligi = std::round(bicim.lineHeight() - 100) / 100;
    // The state is what the preparation packed into the item's style; a plain paragraph has -1,
    // which ac turns down. An item of kind `yok` gets no text but is still indented.
    if (const auto im = MaddeImi::ac(blok.userState())) {
        if (const QString metin = im->metin(); !metin.isEmpty()) {
            p.runlar.append(govde ? *govde : UdfRun());
            p.runlar.last().metin = metin;
        }
        p.solGirinti += listeGirintisi * im->derinlik;
    }
    // This has to follow the list's indent, which gives more room: with 18 pt on the left, a first
    // line of -30 becomes -18.
    p.ilkSatirGirinti = std::max(p.ilkSatirGirinti, -p.solGirinti);
    for (auto oge = blok.begin(); !oge.atEnd(); ++oge) {
        const QTextFragment parca = oge.fragment();
        if (!parca.charFormat().isImageFormat()) {
            p.runlar.append(yazi(parca.charFormat(), govde));
            p.runlar.last().metin = parca.text();
        } else if (const auto run = gorsel(parca.charFormat().toImageFormat(), genislik)) {
            // Qt joins equal neighbours into one fragment, so the same image twice in a row comes
            // with length 2 and needs two runs.
            p.runlar.insert(p.runlar.size(), parca.length(), *run);
        }
    }
    // An office program's empty line.
    if (p.runlar.size() == 1 && p.runlar[0].metin == u"\u00A0")
        p.runlar[0].metin.clear();
    return p;
}

// The line break that ends a paragraph isn't shown, and each before it leaves an empty line. In the file that
// is a paragraph, or nobody would see it.
void paragrafEkle(QList<UdfBlok>& hedef, UdfParagraf p)
{
    // `a` with two breaks behind it becomes the paragraph `a` and an empty one; with a single
    // break, just `a`. The empty ones copy the paragraph's format and the break's run, and so its
    // font.
    UdfParagraf bos = p;
    bos.ustBosluk = 0;
    qsizetype satirSonlari = 0;
    for (; !p.runlar.isEmpty() && p.runlar.last().metin.endsWith(QChar::LineSeparator); ++satirSonlari) {
        UdfRun& son = p.runlar.last();
        son.metin.chop(1);
        bos.runlar = {son};
        bos.runlar[0].metin.clear();
        // The last run stays even when emptied, as htmlOku takes paragraphs without runs for no
        // content.
        if (son.metin.isEmpty() && p.runlar.size() > 1)
            p.runlar.removeLast();
    }
    for (; satirSonlari > 1; --satirSonlari) {
        hedef.append(std::exchange(p, bos));
        std::get<UdfParagraf>(hedef.last()).altBosluk = 0;
    }
    hedef.append(p);
}

QList<UdfBlok> bloklar(QTextFrame::iterator oge, double genislik, const UdfRun* govde);

UdfTablo tablo(const QTextTable& cerceve, double genislik, const UdfRun* govde)
{
    UdfTablo t{.sutunlar = QList<double>(cerceve.columns(), 100)};
    const auto istenen = cerceve.format().columnWidthConstraints();
    const auto benzer = [&](const QTextLength& en) {
        return en.rawValue() > 0 && en.type() == istenen.first().type();
    };
    // Raw widths compare only within one unit, so a single column without a width, or with another
    // unit, leaves all at an equal 100.
    if (istenen.size() == t.sutunlar.size() && std::ranges::all_of(istenen, benzer))
        std::ranges::transform(istenen, t.sutunlar.begin(), &QTextLength::rawValue);
    for (int satir = 0; satir < cerceve.rows(); ++satir) {
        QList<UdfHucre>& hucreler = t.satirlar.emplace_back();
        for (int sutun = 0; sutun < cerceve.columns(); sutun += int(hucreler.last().yatay)) {
            const QTextTableCell hucre = cerceve.cellAt(satir, sutun);
            // Where a cell reaches down from a row above, an empty one of the same width takes its
            // place and keeps the columns in line. The span is at least 1, so the loop moves on.
            hucreler.append({{}, std::clamp(hucre.columnSpan(), 1, cerceve.columns() - sutun)});
            // No cell of the format spans rows.
            if (hucre.isValid() && hucre.row() == satir && hucre.column() == sutun)
                hucreler.last().bloklar = bloklar(hucre.begin(), genislik / cerceve.columns(), govde);
        }
    }
    return t;
}

QList<UdfBlok> bloklar(QTextFrame::iterator oge, double genislik, const UdfRun* govde)
{
    QList<UdfBlok> sonuc;
    for (bool cerceveSonrasi = false; !oge.atEnd();) {
        const QTextFrame* cerceve = oge.currentFrame();
        const QTextBlock blok = oge.currentBlock();
        // Moved on early, so that `oge` shows what follows the block. Qt keeps a block before and
        // after a table; an empty one beside a frame is dropped, while others stay as empty
        // paragraphs.
        ++oge;
        if (const auto* ic = qobject_cast<const QTextTable*>(cerceve))
            sonuc.append(tablo(*ic, genislik, govde));
        else if (cerceve)
            sonuc += bloklar(cerceve->begin(), genislik, govde);
        else if (blok.length() > 1 || !(cerceveSonrasi || oge.currentFrame()))
            paragrafEkle(sonuc, paragraf(blok, genislik, govde));
        cerceveSonrasi = cerceve != nullptr;
    }
    return sonuc;
}

} // namespace

Yapistirma::Alinan htmlOku(const QString& html, double genislik, const UdfRun& belgeYazisi)
{
    const auto hazir = htmlHazirla(html);
    if (!hazir)
        return {};
    KapaliMetin metin;
    metin.setUndoRedoEnabled(false);
    metin.setHtml(hazir->html);
    const UdfRun govde{.punto = belgeYazisi.punto, .aile = belgeYazisi.aile, .renk = belgeYazisi.renk};
    const QList<UdfBlok> sonuc =
        bloklar(metin.rootFrame()->begin(), genislik, hazir->ofisten ? nullptr : &govde);
    // A table counts as content even when its cells are empty.
    const bool bos = std::ranges::all_of(sonuc, [](const UdfBlok& blok) {
        const auto* p = std::get_if<UdfParagraf>(&blok);
        return p && p->runlar.isEmpty();
    });
    return {bos ? QList<UdfBlok>() : sonuc, hazir->gorselKaldi};
}

} // namespace kovenar::arayuz
