/*
 * Holds the parts of the document model that need code: the frame and blank page of a new
 * document, the copy stripped of what was kept from the file, and the reading and writing of a
 * single tab stop. The stripping walks header, body and footer alike and goes down through table
 * cells.
 */
#include "KovenarUyap/Udf/UdfBelge.h"

#include "KovenarTemel/Metin/SayiOkuma.h"

#include <algorithm>

namespace kovenar::uyap {

namespace {

void asliniAt(QList<UdfBlok>& bloklar)
{
    // This comes before the resets below: once `ara` is gone, a placeholder could no longer be
    // told from an ordinary empty paragraph.
    bloklar.removeIf(araMi);
    for (UdfBlok& blok : bloklar) {
        if (auto* paragraf = std::get_if<UdfParagraf>(&blok)) {
            paragraf->asil.reset();
            paragraf->satirSonu.reset();
            paragraf->ara.reset();
            for (UdfRun& run : paragraf->runlar)
                run.asil.reset();
            continue;
        }
        auto& tablo = std::get<UdfTablo>(blok);
        tablo.asil.reset();
        for (QList<UdfHucre>& satir : tablo.satirlar)
            for (UdfHucre& hucre : satir)
                asliniAt(hucre.bloklar);
    }
}

} // namespace

// True for a paragraph that merely stands in for an `ara` element. As soon as a run has text or an
// image it is a real paragraph, though it still carries the element before it.
bool araMi(const UdfBlok& blok)
{
    const auto* paragraf = std::get_if<UdfParagraf>(&blok);
    return paragraf && paragraf->ara && std::ranges::all_of(paragraf->runlar, [](const UdfRun& run) {
               return run.metin.isEmpty() && !run.gorsel;
           });
}

// Defined here because a table holds cells and cells hold tables: where the header declares it,
// UdfHucre is still incomplete.
bool UdfTablo::operator==(const UdfTablo& diger) const
{
    return satirlar == diger.satirlar && sutunlar == diger.sutunlar && kenarlikli == diger.kenarlikli &&
           satirYukseklikleri == diger.satirYukseklikleri && asil == diger.asil;
}

// These values also serve as the fallback when a file lacks the part in question, so changing them
// changes how such files are read.
UdfCerceve::UdfCerceve()
    : kok{{u"format_id"_s, u"1.8"_s}}
    , ogeler{{u"resolver"_s, u"hvl-default"_s}}
    , bicemler{{{u"name"_s, u"default"_s},
                {u"description"_s, u"Geçerli"_s},
                {u"family"_s, u"Dialog"_s},
                {u"size"_s, u"12"_s},
                {u"bold"_s, u"false"_s},
                {u"italic"_s, u"false"_s},
                {u"foreground"_s, u"-13421773"_s},
                {u"FONT_ATTRIBUTE_KEY"_s,
                 u"javax.swing.plaf.FontUIResource[family=Dialog,name=Dialog,style=plain,size=12]"_s}},
               {{u"name"_s, u"hvl-default"_s},
                {u"family"_s, u"Times New Roman"_s},
                {u"size"_s, u"12"_s},
                {u"description"_s, u"Gövde"_s}}}
{}

UdfBelge UdfBelge::bos()
{
    return {.bloklar = {UdfParagraf{.runlar = {UdfRun{}}}}};
}

UdfBelge UdfBelge::asilsiz() const
{
    UdfBelge sonuc = *this;
    for (QList<UdfBlok>* hepsi : {&sonuc.ustBilgi, &sonuc.bloklar, &sonuc.altBilgi})
        asliniAt(*hepsi);
    sonuc.sayfa.asil.reset();
    // This runs the default constructor, so the frame becomes that of a new document, not an empty
    // one.
    sonuc.cerceve = {};
    sonuc.yitenler = {};
    return sonuc;
}

std::optional<double> ilkSekmeDuragi(QStringView sekmeler)
{
    // The loop returns in its first round: "36.0:0:0" gives 36, while "0:36" gives nothing, as
    // later parts are not looked at.
    for (const QStringView parca : sekmeler.tokenize(u':', Qt::SkipEmptyParts)) {
        const auto deger = katiOndalik(parca);
        return deger && *deger > 0 ? deger : std::nullopt;
    }
    return {};
}

QString tekSekme(std::optional<double> durak)
{
    // One decimal is kept: 35.46 becomes "35.5:0:0". Absent, zero and negative stops all give an
    // empty string.
    return durak.value_or(0) > 0 ? QString::number(*durak, 'f', 1) + ":0:0"_L1 : QString();
}

} // namespace kovenar::uyap
