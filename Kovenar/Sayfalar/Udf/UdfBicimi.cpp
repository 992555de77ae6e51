/*
 * Turns the document's runs, paragraphs and tables into Qt's text formats and back. Qt's own
 * properties hold what is drawn, which is clamped, scaled and darkened and so can't be turned
 * back; user properties keep the source values beside them. `run`, `paragraf` and `tablo` read
 * those, so a new field has to be written on one side and read on the other. The stored paragraphs
 * and tables are templates without their runs and rows.
 */
#include "Kovenar/Sayfalar/Udf/UdfBicimi.h"

#include <algorithm>
#include <cmath>

namespace kovenar::arayuz {

using namespace uyap;

namespace {

// Keys of the values that Qt doesn't draw. `asilIziOzelligi` serves both character and block
// formats, the others one kind each.
enum Ozellik {
    puntoOzelligi = QTextFormat::UserProperty,
    ustSimgeOzelligi,
    altSimgeOzelligi,
    renkOzelligi,
    asilOzelligi,
    asilIziOzelligi,
    paragrafOzelligi,
    genislikOzelligi,
    dolguOzelligi,
    tabloOzelligi,
};

constexpr quint32 varsayilanYaziRengi = 0x333333;
constexpr double enKucukYazi = 6;
constexpr double enKucukSimge = 9; // drawn at two thirds of it

// Qt looks its formats up by a hash that is the same for all values of our own types.
int izi(const std::optional<UdfOznitelikler>& oznitelikler, const QString& ek = {})
{
    // Each name and value is mixed into the hash so far, so their order counts too. Missing
    // attributes give the same result as an empty set. Different sources can still share a number:
    // it helps to tell formats apart but doesn't prove them equal.
    size_t iz = qHash(ek);
    for (const auto& [ad, deger] : oznitelikler.value_or(UdfOznitelikler()))
        iz = qHashMulti(iz, ad, deger);
    return int(iz);
}

// Dark enough for white paper, in its own hue.
QColor okunur(quint32 renk)
{
    constexpr int enAcik = 120;
    QColor sonuc = QColor::fromRgb(renk);
    // Each step divides the brightness by 1.15, so the loop ends for any colour. White takes six
    // steps, down to a grey of about 110; black is left as it is.
    while (qGray(sonuc.rgb()) > enAcik)
        sonuc = sonuc.darker(115);
    return sonuc;
}

Qt::Alignment hiza(UdfHizalama hizalama)
{
    switch (hizalama) {
    case UdfHizalama::orta:
        return Qt::AlignHCenter;
    case UdfHizalama::sag:
        return Qt::AlignRight;
    case UdfHizalama::ikiYana:
        return Qt::AlignJustify;
    case UdfHizalama::sol:
        break;
    }
    return Qt::AlignLeft;
}

// "68.0:2:0,200.0:1:0": place, alignment and leader of each stop.
QList<QTextOption::Tab> duraklar(QStringView sekmeler)
{
    constexpr qsizetype enCokDurak = 64;
    QList<QTextOption::Tab> sonuc;
    // The limit is applied before sorting, so the first 64 in the text are kept, not the 64
    // nearest. A missing alignment reads as 0 and gives a left tab, and an unreadable place
    // becomes 0.
    for (const QStringView durak : sekmeler.split(u',').mid(0, enCokDurak)) {
        const auto alanlar = durak.split(u':');
        const int hiza = alanlar.value(1).toInt();
        sonuc.append({UdfBicimi::uzunluk(alanlar.first().toDouble()), hiza == 1   ? QTextOption::RightTab
                                                                      : hiza == 2 ? QTextOption::CenterTab
                                                                                  : QTextOption::LeftTab});
    }
    // The text may name its stops in any order; sorted, the nearest one is met first.
    std::ranges::sort(sonuc, {}, &QTextOption::Tab::position);
    return sonuc;
}

// Qt knows a tab interval only for the whole document.
QList<QTextOption::Tab> sekmeler(const UdfParagraf& paragraf)
{
    if (!paragraf.sekmeler.isEmpty())
        return duraklar(paragraf.sekmeler);
    QList<QTextOption::Tab> sonuc;
    if (!paragraf.sekmeDurak)
        return sonuc;
    // The lower limit of 6 also keeps the loop moving: with an interval of 0 `yer` would never
    // pass the end.
    const double aralik = UdfBicimi::uzunluk(*paragraf.sekmeDurak, 6);
    for (double yer = aralik; yer <= UdfBicimi::uzunluk(800); yer += aralik)
        sonuc.append({yer, QTextOption::LeftTab});
    return sonuc;
}

} // namespace

namespace UdfBicimi {

double uzunluk(double punto, double enAz, double enCok)
{
    // The limits are in the same unit as `punto` and apply before the conversion. NaN needs its
    // own branch, as `clamp` would hand it through, and it would then reach Qt's layout.
    return (std::isnan(punto) ? enAz : std::clamp(punto, enAz, enCok)) * udfBirimi;
}

QTextCharFormat punto(double punto)
{
    QTextCharFormat bicim;
    // The size is kept as it was given, while the drawn one is limited: 500 is drawn as 300 but
    // still read back as 500. Zero or less is drawn at the default size.
    bicim.setProperty(puntoOzelligi, punto);
    const double gorunen = punto > 0 ? punto : UdfRun::varsayilanPunto;
    bicim.setProperty(QTextFormat::FontPixelSize, qRound(uzunluk(gorunen, enKucukYazi, 300)));
    return bicim;
}

QTextCharFormat karakter(const UdfRun& run)
{
    QTextCharFormat bicim = punto(run.punto.value_or(UdfRun::varsayilanPunto));
    bicim.setFontFamilies({run.aile.value_or(UdfRun::varsayilanAile)});
    bicim.setFontWeight(run.kalin ? QFont::Bold : QFont::Normal);
    bicim.setFontItalic(run.italik);
    bicim.setFontUnderline(run.altiCizili);
    bicim.setFontStrikeOut(run.ustuCizili);
    // The true colour is kept here and a readable one is drawn. No colour and black are both
    // stored as 0, and `run` reads that as no colour.
    bicim.setProperty(renkOzelligi, run.renk.value_or(0));
    bicim.setForeground(okunur(run.renk.value_or(0)));
    // Two thirds of 9 is 6, the smallest type allowed, so a raised or lowered mark doesn't shrink
    // below it. `puntoOzelligi` still holds the true size.
    if (run.ustSimge || run.altSimge)
        bicim.setProperty(QTextFormat::FontPixelSize, std::max(bicim.intProperty(QTextFormat::FontPixelSize),
                                                               qRound(uzunluk(enKucukSimge))));
    bicim.setProperty(asilOzelligi, QVariant::fromValue(run.asil));
    bicim.setProperty(asilIziOzelligi, run.asil ? izi(run.asil->oznitelikler, run.asil->metin) : 0);
    bicim.setProperty(ustSimgeOzelligi, run.ustSimge);
    bicim.setProperty(altSimgeOzelligi, run.altSimge);
    // If both flags are set, subscript is the one drawn; both are stored above and come back from
    // `run`.
    bicim.setVerticalAlignment(run.altSimge   ? QTextCharFormat::AlignSubScript
                               : run.ustSimge ? QTextCharFormat::AlignSuperScript
                                              : QTextCharFormat::AlignNormal);
    return bicim;
}

std::optional<UdfOge> asil(const QTextCharFormat& bicim)
{
    return bicim.property(asilOzelligi).value<std::optional<UdfOge>>();
}

UdfRun run(const QTextCharFormat& bicim)
{
    UdfRun sonuc{.kalin = bicim.fontWeight() >= QFont::DemiBold,
                 .italik = bicim.fontItalic(),
                 .altiCizili = bicim.fontUnderline(),
                 .ustuCizili = bicim.fontStrikeOut(),
                 .ustSimge = bicim.boolProperty(ustSimgeOzelligi),
                 .altSimge = bicim.boolProperty(altSimgeOzelligi)};
    // Values equal to the default are left out, here as for family and colour. A run that named
    // none therefore comes back without them, and so does one that spelled the default out.
    if (bicim.hasProperty(puntoOzelligi) && bicim.doubleProperty(puntoOzelligi) != UdfRun::varsayilanPunto)
        sonuc.punto = bicim.doubleProperty(puntoOzelligi);
    const QString aile = bicim.fontFamilies().toStringList().value(0);
    if (!aile.isEmpty() && aile != UdfRun::varsayilanAile)
        sonuc.aile = aile;
    // A format that `karakter` didn't make has no stored colour, so the drawn one is taken. The
    // mask drops the alpha byte: 0xFF123456 becomes 0x123456.
    const quint32 renk = bicim.hasProperty(renkOzelligi) ? bicim.property(renkOzelligi).toUInt()
                                                         : bicim.foreground().color().rgb() & 0xFFFFFF;
    if (renk && renk != varsayilanYaziRengi)
        sonuc.renk = renk;
    sonuc.asil = asil(bicim);
    return sonuc;
}

QTextBlockFormat blok(const UdfParagraf& paragraf, double genislik)
{
    // The runs are emptied before storing, so `paragraf` gives back the paragraph's layout but
    // none of its text.
    UdfParagraf kalip = paragraf;
    kalip.runlar = {};
    QTextBlockFormat bicim;
    bicim.setProperty(paragrafOzelligi, QVariant::fromValue(kalip));
    bicim.setProperty(asilIziOzelligi, izi(paragraf.asil, paragraf.ara ? paragraf.ara->xml : QString()));
    bicim.setProperty(dolguOzelligi, false);
    bicim.setAlignment(hiza(paragraf.hizalama));
    bicim.setProperty(genislikOzelligi, genislik);
    // A quarter of the room stays for the text, and nothing stands left of the margin.
    double kalan = std::max(0.0, genislik * 0.75);
    // The left indent is served first and the right one gets what remains. With a width of 400,
    // 300 may be used: a left indent of 250 leaves 50, so a right one of 100 is cut to 50. The
    // first line may then reach back by 250 at most and can't go further in.
    const double sol = std::clamp(paragraf.solGirinti, 0.0, kalan);
    const double sag = std::clamp(paragraf.sagGirinti, 0.0, kalan -= sol);
    bicim.setLeftMargin(uzunluk(sol));
    bicim.setRightMargin(uzunluk(sag));
    bicim.setTextIndent(uzunluk(paragraf.ilkSatirGirinti, -sol, kalan - sag));
    bicim.setTopMargin(uzunluk(paragraf.ustBosluk));
    bicim.setBottomMargin(uzunluk(paragraf.altBosluk));
    // The spacing is added to a full line: 0 gives 100 per cent, 0.5 gives 150. `boy` in
    // DizgiButcesi.cpp has the same ceiling of 10; raising it here alone would make that height
    // estimate too low.
    const double aralik = paragraf.satirAraligi > 0 ? std::min(paragraf.satirAraligi, 10.0) : 0;
    bicim.setLineHeight(100 * (1 + aralik), QTextBlockFormat::ProportionalHeight);
    bicim.setTabPositions(sekmeler(paragraf));
    // A paragraph with `ara` is drawn with a rule across the full width.
    if (paragraf.ara)
        bicim.setProperty(QTextFormat::BlockTrailingHorizontalRulerWidth,
                          QTextLength(QTextLength::PercentageLength, 100));
    return bicim;
}

UdfParagraf paragraf(const QTextBlockFormat& bicim)
{
    // A format without the property gives a default paragraph, as `value` does for a missing
    // variant.
    return bicim.property(paragrafOzelligi).value<UdfParagraf>();
}

UdfParagraf devami(const QTextBlockFormat& bicim)
{
    UdfParagraf sonuc = paragraf(bicim);
    // The break belongs to the paragraph it came with; a copy that kept it would add a second one.
    sonuc.ara.reset();
    return sonuc;
}

double genislik(const QTextBlockFormat& bicim)
{
    return bicim.doubleProperty(genislikOzelligi);
}

QTextBlockFormat dolgu(double genislik, const UdfParagraf& paragraf)
{
    QTextBlockFormat bicim = blok(paragraf, genislik);
    // Has to follow `blok`, which sets the mark to false. Apart from it, a filler looks like any
    // block of this paragraph.
    bicim.setProperty(dolguOzelligi, true);
    return bicim;
}

bool dolguMu(const QTextBlockFormat& bicim)
{
    return bicim.boolProperty(dolguOzelligi);
}

QTextTableFormat cerceve(const UdfTablo& tablo, const QList<double>& paylar)
{
    // The rows are dropped as the runs are in `blok`: `tablo` gives back the table's own settings
    // without cells.
    UdfTablo kalip = tablo;
    kalip.satirlar = {};
    QTextTableFormat bicim;
    bicim.setProperty(tabloOzelligi, QVariant::fromValue(kalip));
    QList<QTextLength> genislikler;
    // The shares are fractions of the table's width, one for each column: 0.25 becomes 25 per
    // cent.
    for (const double pay : paylar)
        genislikler.append(QTextLength(QTextLength::PercentageLength, pay * 100));
    bicim.setColumnWidthConstraints(genislikler);
    bicim.setWidth(QTextLength(QTextLength::PercentageLength, 100));
    bicim.setCellSpacing(0);
    bicim.setCellPadding(uzunluk(4));
    // Collapsed, so that neighbouring cells share one line instead of drawing two side by side. A
    // table without borders gets a width of 0, whatever style and brush say below.
    bicim.setBorderCollapse(tablo.kenarlikli);
    bicim.setBorder(tablo.kenarlikli ? uzunluk(0.5) : 0);
    bicim.setBorderStyle(QTextFrameFormat::BorderStyle_Solid);
    bicim.setBorderBrush(Qt::black);
    return bicim;
}

UdfTablo tablo(const QTextTableFormat& bicim)
{
    return bicim.property(tabloOzelligi).value<UdfTablo>();
}

} // namespace UdfBicimi

} // namespace kovenar::arayuz
