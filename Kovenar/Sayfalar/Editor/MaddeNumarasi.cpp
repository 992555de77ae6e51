/*
 * Tells whether a paragraph begins like a list item and what the item after it should begin with.
 * bas() matches the blanks and the number or bullet at the start, and MaddeNumarasi::oku() turns
 * the match into its length and the following marker. A number other than 1 counts only if
 * oncekiVar() finds its predecessor.
 */
#include "Kovenar/Sayfalar/Editor/MaddeNumarasi.h"

#include "KovenarTemel/Metin/Metin.h"

#include <QRegularExpression>
#include <QTextBlock>

namespace kovenar::arayuz {

namespace {

QRegularExpressionMatch bas(const QTextBlock& paragraf)
{
    static const QRegularExpression desen(uR"(^(\s*)(?:(\d{1,3})(\.-|[.)\-–])|•)(\s+))"_s);
    return desen.match(paragraf.text());
}

bool oncekiVar(const QTextBlock& paragraf, const QRegularExpressionMatch& im)
{
    // The nearest numbered paragraph above decides, and unnumbered ones between are skipped: "2) "
    // needs "1) " there, since "1. " has another separator.
    for (QTextBlock blok = paragraf.previous(); blok.isValid(); blok = blok.previous())
        if (const auto onceki = bas(blok); onceki.hasCaptured(2))
            return onceki.capturedView(2).toInt() + 1 == im.capturedView(2).toInt() &&
                   onceki.capturedView(3) == im.capturedView(3);
    return false;
}

} // namespace

std::optional<MaddeNumarasi> MaddeNumarasi::oku(const QTextBlock& paragraf)
{
    const auto im = bas(paragraf);
    if (!im.hasMatch())
        return {};
    if (!im.hasCaptured(2))
        return MaddeNumarasi{im.capturedLength(), im.captured()};
    const int no = im.capturedView(2).toInt();
    if (no != 1 && !oncekiVar(paragraf, im))
        return {};
    return MaddeNumarasi{im.capturedLength(),
                         im.captured(1) + QString::number(no + 1) + im.captured(3) + im.captured(4)};
}

} // namespace kovenar::arayuz
