/*
 * Measures, cuts and trims text by visible characters instead of UTF-16 units. say() does the
 * counting for both length and cut, and spares simple text the slower search for grapheme
 * boundaries.
 */
#include "KovenarTemel/Metin/GorunurMetin.h"

#include <QTextBoundaryFinder>

#include <algorithm>
#include <limits>

namespace kovenar {

namespace {

// adet counts visible characters, konum the UTF-16 units they take up.
struct Kesim
{
    qsizetype adet;
    qsizetype konum;
};

// Below U+0300 only a line break of two characters is one visible character.
bool tekTek(QStringView metin)
{
    return std::none_of(metin.begin(), metin.end(),
                        [](QChar c) { return c.unicode() >= 0x300 || c == u'\r'; });
}

Kesim say(QStringView metin, qsizetype enCok)
{
    // Looks one unit past the limit, because an accent there still belongs to the last character:
    // with a limit of 1, "e" and U+0301 must stay together.
    if (metin.size() <= enCok ? tekTek(metin) : tekTek(metin.first(enCok + 1))) {
        const qsizetype adet = std::min(metin.size(), enCok);
        return {adet, adet};
    }
    QTextBoundaryFinder sinir(QTextBoundaryFinder::Grapheme, metin);
    Kesim kesim{0, 0};
    while (kesim.adet < enCok && sinir.toNextBoundary() != -1)
        kesim = {kesim.adet + 1, sinir.position()};
    return kesim;
}

bool boslukMu(QChar c)
{
    return c == u'\t' || c.category() == QChar::Separator_Space;
}

} // namespace

qsizetype gorunurUzunluk(QStringView metin)
{
    return say(metin, std::numeric_limits<qsizetype>::max()).adet;
}

QStringView ilkGorunur(QStringView metin, qsizetype adet)
{
    // A text never has more visible characters than units, so a short one needs no counting.
    return metin.size() <= adet ? metin : metin.first(say(metin, adet).konum);
}

QStringView kenarBosluksuz(QStringView metin)
{
    while (!metin.isEmpty() && boslukMu(metin.front()))
        metin = metin.sliced(1);
    while (!metin.isEmpty() && boslukMu(metin.back()))
        metin.chop(1);
    return metin;
}

} // namespace kovenar
